/*
 * Checks when changed settings leave for the server, and what becomes of those that could not. The
 * tests change `GameSeting`, move the clock by hand and compare what `sendSettings` has gathered
 * in `sent`. `connected` and `isTaken` choose its answer: without a connection nothing is
 * recorded, while a refusal is recorded and still answers undefined. The setup leaves role 1 in
 * use with only `bgm` set, so that whole objects can be compared.
 */
import { beforeEach, expect, test } from 'vitest';
import { offer } from '../app';
import { useTables } from '../config/testing';
import { hostEvents, storage } from '../engine';
import { type HandClock, headless } from '../engine/testing';
import type { GamerSettings } from '../proto';
import { DataLocal, GameSeting, registerData, setLoginData } from '.';

let time: HandClock;
/** What has left for the server, and whether that takes it. */
let sent: GamerSettings[];
let connected: boolean;
let isTaken: boolean;

const login = (id: number, settings: GamerSettings = {}) =>
  setLoginData({ role: { base: { id, level: 30 } }, settings });

/** The server answers. */
const pass = async (ms: number) => {
  // The clock only fires the timers. The answer comes through promises, so one turn of the real
  // event loop has to pass before it has been taken in.
  time.advance(ms);
  await new Promise(setImmediate);
};

beforeEach(() => {
  time = headless();
  useTables({ ConstClient: { forgeAutoOpen: 30 } });
  // A change may still wait from the test before. It is sent here, into the old list; were `sent`
  // emptied first, the new list would begin with it.
  GameSeting.onChangeAccount();
  sent = [];
  connected = isTaken = true;
  offer('net', {
    async sendSettings(settings) {
      if (connected) sent.push({ ...settings });
      return connected && isTaken ? {} : undefined;
    },
  });
  // Role 0 comes between, because a repeated login of the same role carries over what has not been
  // sent.
  login(0);
  login(1, { bgm: true });
});

test('three changes in a row go out once, a second after the last', () => {
  GameSeting.kungfuGetJumpAni = true;
  time.advance(200);
  GameSeting.fightPlaySpeed = 2;
  time.advance(200);
  GameSeting.kungfuGetJumpAni = false;
  // The last change came at 400 ms and began the second anew: nothing has left at 1399, everything
  // leaves at 1400.
  time.advance(999);
  expect(sent).toEqual([]);
  time.advance(1);
  expect(sent).toEqual([{ bgm: true, kungfuGetJumpAni: false, fightPlaySpeed: 2 }]);
  time.advance(5000);
  expect(sent.length).toBe(1);
});

test('what was set last is kept when the game is closed at once', () => {
  registerData();
  GameSeting.autoSell = true;
  DataLocal.data.needRechargeQuery = true;
  DataLocal.save();
  // Both have to be written within the emit, as the clock does not move before they are compared.
  hostEvents.emit('pause');
  expect([sent, storage.get('gameSetting_1')]).toEqual([
    [{ bgm: true, autoSell: true }],
    expect.stringContaining('"needRechargeQuery":true'),
  ]);
  hostEvents.emit('pause');
  time.advance(5000);
  expect(sent.length).toBe(1);
});

test('settings go out only as those of their own role', () => {
  GameSeting.autoJingLian = true;
  GameSeting.onChangeAccount();
  expect(sent).toEqual([{ bgm: true, autoJingLian: true }]);

  // Screens that close with the account still save what they show.
  GameSeting.show_baozhu = true;
  // No role is in use now, so this change may neither be sent nor turn up in the data of role 2.
  time.advance(5000);
  login(2, { sound: true });
  time.advance(5000);
  expect(sent.length).toBe(1);
  expect(GameSeting.data).toEqual({ sound: true });
});

test('what was changed without a connection holds, and follows after the next login', () => {
  connected = false;
  GameSeting.autoSell = true;
  time.advance(5000);
  connected = true;
  // Another device has silenced the music meanwhile.
  login(1, { bgm: false, autoSell: false });
  // The two sides are merged by key: the unsent `autoSell` wins over the server's false, while
  // `bgm`, untouched here, takes the server's value.
  expect(GameSeting.autoSell).toBe(true);
  time.advance(1000);
  expect(sent).toEqual([{ bgm: false, autoSell: true }]);
});

test('what the server has refused, or lost with the line, follows after the next login', async () => {
  isTaken = false;
  GameSeting.autoSell = true;
  await pass(1000);
  expect(sent).toEqual([{ bgm: true, autoSell: true }]);
  isTaken = true;
  // The first login sends the kept change again, which makes two; that one is taken, so the second
  // login adds nothing.
  for (const count of [2, 2]) {
    login(1, { bgm: true });
    await pass(1000);
    expect(sent).toHaveLength(count);
  }
});

test('the automatic forging starts with its own values, later with what was stored', () => {
  expect(GameSeting.autoForgeData).toMatchObject({
    needEquipPowUp: true,
    autoSell: false,
    autoForgeOpen: true,
    foodNum: 1,
  });
  expect(GameSeting.autoForgeOpen).toBe(false);

  login(1, { autoSell: false });
  const { foodNum, ...flags } = GameSeting.autoForgeData;
  expect(foodNum).toBe(1);
  expect(flags).toMatchObject({ needEquipPowUp: false, changeFoodNum: false, autoSell: false, autoForgeOpen: false });

  // Writing back equal values is no change and sends nothing, even from a new object.
  GameSeting.autoForgeData = { ...GameSeting.autoForgeData };
  time.advance(5000);
  expect(sent).toEqual([]);
  const forge = GameSeting.autoForgeData;
  forge.foodNum = 3;
  GameSeting.autoForgeData = forge;
  time.advance(1000);
  expect(sent).toMatchObject([{ forge_foodNum: 3, forge_property1AtkProp: 'P_None', autoForgeOpen: false }]);
});

test('selling what is taken off has one switch', () => {
  GameSeting.autoSell = true;
  const forge = GameSeting.autoForgeData;
  GameSeting.fightPlaySpeed = 1;
  expect(forge.autoSell).toBe(true);
  GameSeting.autoSell = false;
  // `forge` was fetched while the switch was on. Writing it back must not turn the switch on
  // again.
  GameSeting.autoForgeData = forge;
  expect(GameSeting.autoSell).toBe(false);
});
