import type protobuf from 'protobufjs';
import { decode, encode } from '../src/proto/codec';
import { readGamerLoginGetDataS2C } from '../src/proto/generated/readers';
import { writeGamerLoginGetDataS2C } from '../src/proto/generated/writers';
import { byTurns, figure } from '../tools/figure';
import { readSchema } from '../tools/proto';
import { sample, seeded } from '../tools/proto/sample';

const longLists: Record<string, number> = { equips: 150, items: 200, guides: 60, zhenQiList: 20 };

function timeOf<T>(work: () => T): [ms: number, result: T] {
  const start = performance.now();
  const result = work();
  return [performance.now() - start, result];
}

/**
 * The login data of a rich account, against the library that writes its code at run time. A player waits for the first
 * decoding; the others tell what the code can do.
 */
export default async function codec() {
  const type = readSchema().messages.find(({ name }) => name === 'GamerLoginGetDataS2C') as protobuf.Type;
  const account = sample(type, { random: seeded(1), lengthOf: (list) => longLists[list] ?? 3, everyday: true });
  const bytes = encode(writeGamerLoginGetDataS2C, account);
  const [first, record] = timeOf(() => decode(readGamerLoginGetDataS2C, bytes));
  const [theirFirst, theirs] = timeOf(() => type.decode(bytes));
  const size = `${Math.round(bytes.length / 1000)} KB`;
  return [
    figure('first decode', size, first, theirFirst, 'protobufjs'),
    figure(
      'decode',
      size,
      ...byTurns(
        () => decode(readGamerLoginGetDataS2C, bytes),
        () => type.decode(bytes),
      ),
      'protobufjs',
    ),
    figure(
      'encode',
      size,
      ...byTurns(
        () => encode(writeGamerLoginGetDataS2C, record),
        () => type.encode(theirs).finish(),
      ),
      'protobufjs',
    ),
  ];
}
