/*
 * Holds the generated readers and writers, and the codec beneath them, to the wire format of
 * Protocol Buffers. Fixed examples pin down the bytes, sample records built from the schema go
 * through this codec and through protobufjs in both directions, and damaged frames must end in a
 * record or in the codec's own error. The last tests cover plain numbers for 64 bits, the lean
 * encoding of the server and its reading of requests.
 */
import type protobuf from 'protobufjs';
import { describe, expect, test } from 'vitest';
import { readSchema } from '../../tools/proto';
import { sample, seeded } from '../../tools/proto/sample';
import * as codec from './codec';
import * as readers from './generated/readers';
import type { Messages } from './generated/types';
import * as writers from './generated/writers';
import { decodeC2S, encodeS2C } from './server';

type Name = keyof Messages;
/**
 * Copies of the modules' exports, in which `decode` and `encode` find a function by a name put
 * together at run time.
 */
const { ...read }: Record<string, unknown> = readers;
const { ...write }: Record<string, unknown> = writers;
const decode = <M extends Name>(message: M, bytes: Uint8Array) =>
  codec.decode(read[`read${message}`] as codec.Read<Messages[M]>, bytes);
const encode = <M extends Name>(message: M, record: Messages[M]) =>
  codec.encode(write[`write${message}`] as codec.Write<Messages[M]>, record);

const bytesOf = (hex: string) => Uint8Array.from(Buffer.from(hex.replaceAll(' ', ''), 'hex'));
const hexOf = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');
const long = (low: number, high = 0) => ({ low, high, unsigned: false });
/**
 * 64 bits in groups of seven: nine bytes carry 63 of them, the tenth the last one. Negative 32-bit
 * numbers take the same ten bytes.
 */
const minusOne = 'ff ff ff ff ff ff ff ff ff 01';

type Example = [message: Name, bytes: string, record: object];

/**
 * Tag 08 is field 1 as a number, and 96 01 is 22 + 1 * 128 = 150. Zeros, `false` and empty lists
 * are written too, as `encode` is lean only on request. The run behind `0a 0b` has 11 bytes: one
 * for 1 and ten for -1.
 */
const bothWays: Example[] = [
  ['Material', '', {}],
  ['GamerBlack', '08 96 01', { id: 150 }],
  ['GamerBlack', `08 ${minusOne}`, { id: -1 }],
  ['GamerBlack', '08 00', { id: 0 }],
  ['ItemDTO', `10 ${minusOne}`, { count: long(-1, -1) }],
  ['MailDTO', '08 09 10 04 1a 01 61 1a 01 62 38 00', { id: long(9), type: 'MT_GM', params: ['a', 'b'], readed: false }],
  ['PVPResult', '0a 02 05 06', { posKillCntList: [5, 6] }],
  ['PVPResult', `0a 0b 01 ${minusOne}`, { posKillCntList: [1, -1] }],
  ['PVPResult', '0a 00', { posKillCntList: [] }],
  ['ChatData', '32 00', { gamerInfo: {} }],
  ['GamerSettings', 'e8 13 01 f8 01 00 f8 13 02', { autoForgeOpen: true, zhanBuAniSkip: false, fightPlaySpeed: 2 }],
  ['GamerChatC2S', '08 05 1a 06 e6 ad a6 e4 be a0 20 00', { id: 5, msg: '武侠', channel: 'GamerChat' }],
  ['GamerPVPSyncC2S', '1a 05 ff ff ff ff 0f', { inputList: [2 ** 32 - 1] }],
];

/**
 * Forms that the writer does not produce, such as list numbers with a tag each, so these rows are
 * only read. A boolean looks at the whole number: 80 02 is 256 and true, 80 00 is a zero in two
 * bytes and false.
 */
const onlyRead: Example[] = [
  ['PVPResult', '08 05 08 06', { posKillCntList: [5, 6] }],
  ['Int32Array', '0a 02 01 02 08 03', { values: [1, 2, 3] }],
  ['ServerTime', '10 e8 0f a2 01 02 aa bb 18 05', { year: 2024, month: 5 }],
  ['GamerSystemOpenAwardS2C', `10 ${minusOne}`, { awardMask: 2 ** 32 - 1 }],
  ['GamerSettings', '08 02 10 80 00 18 80 02', { bgm: true, sound: false, vibration: true }],
  // The last value counts; records do not melt into each other.
  ['GamerBlack', '08 01 08 02', { id: 2 }],
  ['RankDataDTO', '22 02 08 07 22 00', { info: {} }],
  // A number without a name is no value, and takes an earlier one away; in a list it keeps its place.
  ['DivineEventInfoDTO', '08 63 10 05', { updateTime: long(5) }],
  ['ChatData', '20 01 20 3f', {}],
  ['QiYaoServerInfoDTO', '3a 03 01 63 02', { eventType: ['QiYaoTypeGold', undefined, 'QiYaoTypeSword'] }],
  // Field number 0 ends its record, and only that.
  ['GamerBlack', '00 08 05', {}],
  ['ChatData', '32 04 00 08 09 09 08 07', { gamerInfo: {}, from: 7 }],
  // What does not fit its field is passed over, whatever its wire type.
  ['GamerBlack', '0a 02 08 09 0d 01 02 03 04 09 01 02 03 04 05 06 07 08 08 03', { id: 3 }],
];

describe('messages', () => {
  test.each([...bothWays, ...onlyRead])('%s reads %s', (message, bytes, record) => {
    // Strict, so a field that is present but undefined does not pass for an absent one.
    expect(decode(message, bytesOf(bytes))).toStrictEqual(record);
  });

  test.each(bothWays)('%s writes %s', (message, bytes, record) => {
    expect(hexOf(encode(message, record))).toBe(bytes.replaceAll(' ', ''));
  });
});

describe('every message', () => {
  const { messages } = readSchema();
  const plain = messages.filter(({ name }) => !['C2S', 'S2C'].includes(name));
  // The seed depends on the name alone, so each run builds the same records.
  const full = (type: protobuf.Type) => sample(type, { random: seeded(type.name.length), lengthOf: () => 2 });

  test('survives a round trip with every field set', () => {
    for (const type of plain) {
      const record = full(type);
      const name = type.name as Name;
      expect(decode(name, encode(name, record)), name).toStrictEqual(record);
    }
  });

  test('is understood by other software of the same schema, and the other way round', () => {
    for (const type of plain) {
      const record = full(type);
      const name = type.name as Name;
      // The records hold the names of enumeration values, so protobufjs is asked for names instead
      // of numbers. `toEqual` ignores classes, which lets its objects equal plain ones.
      const theirs = type.toObject(type.decode(encode(name, record)), { enums: String });
      expect(theirs, name).toEqual(record);
      expect(decode(name, type.encode(type.fromObject(record)).finish()), name).toEqual(record);
    }
  });
});

describe('broken messages', () => {
  // A number cut off at the end reads on into zeros: '08' first gives 0, and only `next` sees that
  // position 2 is past the end at 1. The length f6 ff ff ff 0f would be -10 if signed and lead
  // back; unsigned it is 4294967286 and exceeds what is left.
  test.each([
    ['ends within a number', 'GamerBlack', '08 96', 'field 1 runs past its end'],
    ['ends behind a tag', 'GamerBlack', '08', 'field 1 runs past its end'],
    ['holds an endless number', 'GamerBlack', '08 ff ff ff ff ff ff ff ff ff ff 01', 'more than ten bytes'],
    ['tells a length behind its end', 'MailDTO', '1a 05 61', 'a part of 5 bytes begins 1 bytes before the end'],
    ['tells a length that would lead back', 'MailDTO', '1a f6 ff ff ff 0f 61', 'a part of 4294967286 bytes'],
    ['ends within a tag', 'GamerBlack', '08 01 80', 'field 0 runs past its end'],
    ['has a part that leaves the one around it', 'ChatData', '32 02 08 96 01 08 07', 'field 1 runs past its end'],
    ['has a run that ends within a number', 'PVPResult', '0a 01 96 01', 'field 1 runs past its end'],
    ['ends within an unknown field', 'GamerBlack', 'a2 01 05 61', 'a part of 5 bytes'],
    ['has an unknown wire type', 'GamerBlack', 'a3 01 05 61', 'no wire type 3'],
  ] as const)('one that %s fails', (_, message, bytes, reason) => {
    expect(() => decode(message, bytesOf(bytes))).toThrow(reason);
  });

  test('texts keep what can be read of them', () => {
    const text = (hex: string) => {
      const bytes = bytesOf(hex);
      return decode('Notice', Uint8Array.of(10, bytes.length, ...bytes)).language;
    };
    expect(text('e4 be a0 ff 41')).toBe('侠\ufffdA');
    expect(text('41 e4 be')).toBe('A\ufffd');
    expect(text('ef bb bf 41')).toBe('\ufeffA');
    // Half a surrogate pair has no UTF-8, so `encodeInto` writes the three bytes of U+FFFD for it.
    expect(hexOf(encode('Notice', { language: '\ud83d' }))).toBe('0a03efbfbd');
  });

  test('random damage ends in an error or a record', () => {
    const random = seeded(7);
    const type = readSchema().messages.find(({ name }) => name === 'GamerLoginGetDataS2C') as protobuf.Type;
    const whole = encode('GamerLoginGetDataS2C', sample(type, { random, lengthOf: () => 1 }));
    let read = 0;
    for (let i = 0; i < 1500; i++) {
      // About half of the frames keep their full length. `slice` copies, so damage does not add up
      // from one round to the next.
      const frame = whole.slice(0, random() < 0.5 ? whole.length : random() * whole.length);
      for (let hits = random() * 5; hits > 0; hits--) frame[Math.floor(random() * frame.length)] = random() * 256;
      try {
        decode('GamerLoginGetDataS2C', frame);
        read++;
      } catch (error) {
        // An out-of-bounds RangeError from DataView would not match: the margin behind the bytes
        // has to keep each load inside the buffer.
        expect(String(error)).toMatch(/^RangeError: Broken message at byte/);
      }
    }
    // Without this, a reader that refused everything would pass.
    expect(read).toBeGreaterThan(100);
  });
});

test('a name that its enumeration lacks is refused by record and field', () => {
  expect(() => encode('MailDTO', { type: 'MT_Nobody' as never })).toThrow('MailDTO.type cannot be "MT_Nobody"');
});

test('plain numbers stand for 64 bits in requests', () => {
  // -1 becomes low -1 and high -1, since `long` rounds down; cutting off the fraction instead
  // would give high 0, which reads as 4294967295.
  for (const value of [0, 7, -1, 2 ** 40 + 5, -(2 ** 40)]) {
    const { equipid } = decode('GamerEquipSelectC2S', encode('GamerEquipSelectC2S', { equipid: value }));
    const { low, high } = equipid as { low: number; high: number };
    expect(high * 2 ** 32 + (low >>> 0)).toBe(value);
  }
});

test('a server leaves out what is zero or empty', () => {
  const frame = encodeS2C({
    error: 0,
    mailList: {
      error: 0,
      mails: [{ id: long(0), type: 'MT_System', subject: '', readed: false, params: [], items: [{}] }],
    },
    gangRoles: {},
  });
  // An empty record is no zero and still travels, in a list or alone. `frame` survives this second
  // use of the shared writer because `write` returns a copy.
  const bare = encode('S2C', { mailList: { mails: [{ items: [{}] }] }, gangRoles: {} });
  expect(hexOf(frame)).toBe(hexOf(bare));
});

test('the stand-in reads what the client has sent', () => {
  const envelope = { gid: -1, gamerLoginC2S: { id: 7, session: 's' } };
  expect(decodeC2S(encode('C2S', envelope))).toEqual(envelope);
});
