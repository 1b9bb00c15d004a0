import type protobuf from 'protobufjs';
import { decode, encode } from '../src/proto/codec';
import { readSchema } from '../tools/proto';
import { sample, seeded } from '../tools/proto/sample';

const message = 'GamerLoginGetDataS2C';
const longLists: Record<string, number> = { equips: 150, items: 200, guides: 60, zhenQiList: 20 };

/** The login data of a rich account, against the library that writes its code at run time: below 1 is faster. */
export default async function codec() {
  const type = readSchema().messages.find(({ name }) => name === message) as protobuf.Type;
  const account = sample(type, { random: seeded(1), lengthOf: (list) => longLists[list] ?? 3, everyday: true });
  const bytes = encode(message, account);
  const record = decode(message, bytes);
  const theirs = type.decode(bytes);
  const size = `${Math.round(bytes.length / 1000)} KB`;
  return [
    compare(
      'decode',
      size,
      () => decode(message, bytes),
      () => type.decode(bytes),
    ),
    compare(
      'encode',
      size,
      () => encode(message, record),
      () => type.encode(theirs).finish(),
    ),
  ];
}

/** Takes turns, so that other work on the machine slows both, and tells the middle of all turns. */
function compare(name: string, size: string, ours: () => void, theirs: () => void) {
  const turns = Array.from({ length: 80 }, () => [time(ours), time(theirs)]).slice(20);
  const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1];
  const ratio = middle(turns.map(([our, their]) => our / their));
  const [our, their] = [0, 1].map((side) => middle(turns.map((turn) => turn[side])).toFixed(2));
  return `${name}: ${ratio.toFixed(2)} (${size}: ${our} ms, protobufjs ${their} ms)`;
}

function time(work: () => void) {
  const start = performance.now();
  for (let i = 0; i < 20; i++) work();
  return (performance.now() - start) / 20;
}
