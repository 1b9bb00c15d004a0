import type protobuf from 'protobufjs';
import { decode, encode, learnMessages } from '../src/proto/codec';
import * as schema from '../src/proto/generated/table';
import { byTurns, figure } from '../tools/figure';
import { readSchema } from '../tools/proto';
import { sample, seeded } from '../tools/proto/sample';

const message = 'GamerLoginGetDataS2C';
const longLists: Record<string, number> = { equips: 150, items: 200, guides: 60, zhenQiList: 20 };

/** The login data of a rich account, against the library that writes its code at run time: below 1 is faster. */
export default async function codec() {
  learnMessages(schema);
  const type = readSchema().messages.find(({ name }) => name === message) as protobuf.Type;
  const account = sample(type, { random: seeded(1), lengthOf: (list) => longLists[list] ?? 3, everyday: true });
  const bytes = encode(message, account);
  const record = decode(message, bytes);
  const theirs = type.decode(bytes);
  const size = `${Math.round(bytes.length / 1000)} KB`;
  return [
    figure(
      'decode',
      size,
      ...byTurns(
        () => decode(message, bytes),
        () => type.decode(bytes),
      ),
      'protobufjs',
    ),
    figure(
      'encode',
      size,
      ...byTurns(
        () => encode(message, record),
        () => type.encode(theirs).finish(),
      ),
      'protobufjs',
    ),
  ];
}
