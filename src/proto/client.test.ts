/*
 * Checks both directions of the client's messages. Frames go through `decodeS2C`, whose effects
 * show in `told`, in the slots of `ProtoData` and in the log; envelopes go through `encodeC2S`,
 * the request methods or `logRequest`. Importing './server' calls `learnMessages`, without which
 * the client has nothing to read or write messages with. The event bus and the slots are shared,
 * so they are emptied after each test.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { host } from '../engine';
import {
  type C2S,
  decodeS2C,
  encodeC2S,
  logRequest,
  ProtoData,
  ProtoEvents,
  ProtoEventTarget,
  Requests,
  type S2C,
} from '.';
import { encode } from './codec';
import { writeS2C } from './generated/writers';
import './server';

const bytesOf = (hex: string) => Uint8Array.from(Buffer.from(hex.replaceAll(' ', ''), 'hex'));
/**
 * Each envelope is encoded by itself and the bytes are joined, so a member can occur twice and the
 * caller sets the order. The encoding is not lean and keeps `error: 0` and empty records.
 */
const frameOf = (...envelopes: S2C[]) =>
  Uint8Array.from(envelopes.flatMap((envelope) => [...encode(writeS2C, envelope)]));

let told: unknown[];
let logged: () => string;
beforeEach(() => {
  told = [];
  const lines = vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  logged = () => JSON.stringify(lines.mock.calls);
  for (const name of ['Error', 'Key', 'ServerTime', 'Rename', 'Login'] as const)
    ProtoEventTarget.on(ProtoEvents[name], (record) => told.push([name, record]));
});
afterEach(() => {
  ProtoEventTarget.clear();
  ProtoData.clear();
  vi.restoreAllMocks();
});

describe('a frame of the server', () => {
  const rename = { rename: { name: '铁匠' } };

  test('is told member by member, each with its slot filled', () => {
    ProtoEventTarget.on('Rename', (record) => expect(ProtoData.instance.rename).toBe(record));
    decodeS2C(frameOf({ rename: { name: 'a' } }, { key: 'k', serverTime: {} }, { rename: { name: 'b' } }));
    expect(told).toEqual([
      ['Rename', { name: 'a' }],
      ['Key', 'k'],
      ['ServerTime', {}],
      ['Rename', { name: 'b' }],
    ]);
    expect(ProtoData.instance).toEqual({ key: 'k', serverTime: {}, rename: { name: 'b' } });
  });

  // Each row gives a frame, the events it causes and the slots it leaves. Code 5 is stored, told
  // and ends the frame. 6026 is in `ignoredErrorCodes`: it is stored but not told, and reading
  // goes on, as it does after 0. The bytes 56 and 9 are field 7 with the value 9.
  test.each<[string, Uint8Array, unknown[], S2C]>([
    ['nothing', frameOf(), [], {}],
    ['an error ends the frame', frameOf({ error: 5 }, rename), [['Error', 5]], { error: 5 }],
    [
      'what stands before an error counts',
      frameOf(rename, { error: 5 }),
      [
        ['Rename', rename.rename],
        ['Error', 5],
      ],
      { ...rename, error: 5 },
    ],
    [
      'a silent error leaves the rest',
      frameOf({ error: 6026 }, rename),
      [['Rename', rename.rename]],
      { ...rename, error: 6026 },
    ],
    ['0 is no error', frameOf({ error: 0 }, rename), [['Rename', rename.rename]], { ...rename, error: 0 }],
    ['unknown fields are passed over', Uint8Array.of(56, 9, ...frameOf(rename)), [['Rename', rename.rename]], rename],
    ['a zero ends the frame', Uint8Array.of(0, ...frameOf(rename)), [], {}],
  ])('%s', (_, frame, events, slots) => {
    decodeS2C(frame);
    expect(told).toEqual(events);
    expect(ProtoData.instance).toEqual(slots);
  });

  test('reaches the others when one listener fails', () => {
    // The listener from `beforeEach` would add its own entry to `told`.
    ProtoEventTarget.clear('Rename');
    ProtoEventTarget.on('Rename', () => {
      throw new Error('a broken screen');
    });
    ProtoEventTarget.on('Rename', () => told.push('second'));
    decodeS2C(frameOf(rename, { serverTime: {} }));
    expect(told).toEqual(['second', ['ServerTime', {}]]);
  });

  test('has told what stood before the damage', () => {
    expect(() => decodeS2C(frameOf({ serverTime: {} }, rename).slice(0, -1))).toThrow('Broken message');
    // 300 takes two bytes, ac 02. With the second cut off it would read as 44, but `membersOf`
    // passes over each member before reading it and notices that this one leaves the frame, so no
    // error is told.
    expect(() => decodeS2C(frameOf({ serverTime: {} }, { error: 300 }).slice(0, -1))).toThrow('Broken message');
    expect(told).toEqual([
      ['ServerTime', {}],
      ['ServerTime', {}],
    ]);
  });
});

// An empty record still travels, as its tag and the length 0. A negative `gid` is extended to 64
// bits and takes ten bytes. The writer fixes the order, which follows neither the object nor the
// field numbers: in the last row field 218846 goes before 160024.
test.each<[C2S, string]>([
  [{}, ''],
  [{ serverTimeC2S: { id: 1 } }, 'f2 ed 6a 02 08 01'],
  [{ gamerLoginC2S: {} }, 'ba f3 b6 01 00'],
  [{ gamerNewQiYaoEventInfoC2S: {} }, '9a ce 07 00'],
  [{ gamerRankListC2S: {} }, 'ca dd e7 03 00'],
  [{ gid: -1 }, '10 ff ff ff ff ff ff ff ff ff 01'],
  [{ gid: 5, key: 'ab' }, '0a 02 61 62 10 05'],
  [{ gamerSubChatChannelC2S: {}, serverTimeC2S: {} }, 'f2 ed 6a 00 c2 91 4e 00'],
])('%j goes out as %s', (envelope, bytes) => {
  expect(encodeC2S(envelope)).toEqual(bytesOf(bytes));
});

test('a request carries the role in use and its arguments by name', () => {
  const sent: C2S[] = [];
  class Sender extends Requests {
    static role = 7;
    /**
     * A getter, so each request takes the role of the moment: 7 for the chat, 8 after the change.
     */
    protected static override get roleId() {
      return this.role;
    }
    protected static override send(envelope: C2S) {
      sent.push(envelope);
    }
  }
  Sender.chat(0, '侠', 'LionKingChat');
  Sender.role = 8;
  Sender.mailRead([5]);
  Sender.pVPStateSync();
  expect(sent).toEqual([
    { gamerChatC2S: { id: 7, server: 0, msg: '侠', channel: 'LionKingChat' } },
    { gamerMailReadC2S: { id: 8, list: [5] } },
    { gamerPVPStateSyncC2S: { id: 8 } },
  ]);
});

test('the log names messages and never holds a secret', () => {
  const secret = 'geheim';
  decodeS2C(
    frameOf({
      login: { main: { name: '铁匠', session: secret, pvpSession: secret, loginIP: secret, createIp: secret } },
    }),
  );
  logRequest({ gamerLoginC2S: { id: 7, session: secret, resession: secret } });
  logRequest({ gamerGiftPackRedeemCodeC2S: { id: 7, code: secret } });
  logRequest({ gamerConsumePaymentC2S: { id: 7, token: secret } });
  logRequest({ gamerUploadWXInfoC2S: { id: 7, wxInfo: { openId: secret, unionId: secret } } });
  logRequest({ serverTimeC2S: { id: 7 } });
  // '铁匠' shows that values are logged here, so the secret is absent because it was held back.
  // `resession=` shows that a name stays when its value is blanked.
  for (const part of ['【S2C←】', 'Login', '铁匠', '【C2S】GamerLoginC2S', 'resession='])
    expect(logged()).toContain(part);
  expect(logged()).not.toContain(secret);
  expect(logged()).not.toContain('ServerTime');
});

test('outside browsers the log has no values of messages', () => {
  host.pretend({ kind: 'android' });
  decodeS2C(frameOf({ login: { main: { name: '铁匠' } } }));
  logRequest({ gamerMailReadC2S: { id: 7, list: [54321] } });
  // Undone before the checks, so that a failing one does not leave later tests pretending.
  host.pretend();
  expect(logged()).toMatch(/Login.*GamerMailReadC2S/);
  expect(logged()).not.toMatch(/铁匠|54321/);
});
