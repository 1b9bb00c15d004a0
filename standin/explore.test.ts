/*
 * Plays the alley by calling the server's handlers directly, with no client. enter() gives a
 * player a team while the event is in stage 3; from there a test either walks by chance or uses
 * lead() to put a chosen encounter before him. Refused calls are caught by refusal(), which gives
 * the code to compare.
 */
import { expect, test } from 'vitest';
import { infoOf, recordOf, restore, Team } from './alley';
import { events } from './events';
import { Config, count, give, number, type Player } from './game';
import { commands, handlers, live } from './handlers/explore';
import { handlers as items } from './handlers/item';
import { outfit } from './outfit';
import { countPower } from './power';
import { refusal, someone } from './testing';

const [silver, key, tonic, score] = [4020640, 4020600, 4020570, 4010180];

/** Somebody with a team, in the first court. */
function enter() {
  const player = someone(true);
  const { world } = player;
  outfit(player);
  countPower(player);
  events(world).tongRenXiang.enter(3);
  new Team(player, '试炉队');
  recordOf(player).configId = Config.Data.BronzeMenLevel[0].id;
  return player;
}
const lead = (player: Player, ...who: string[]) => commands.GmAlleyMeet.run(player, ...who);

test('steps cost strength and lead to all kinds; nobody passes who still stands before somebody', () => {
  const player = enter();
  const met = new Set<number>();
  // Chance decides who is met, so 150 steps are taken to see all five types. Strength is added in
  // each round, or the walk would end early.
  for (let steps = 0; steps < 150; steps++) {
    restore(player, 5);
    const { eventId } = handlers.tongRenXiangForward1(player).playerInfo;
    met.add(Config.getBronzeMenEvent(eventId!)!.type);
    expect(refusal(() => handlers.tongRenXiangForward1(player))).toBe(877);
    // Leaves the encounter behind; without it the next step would be refused with 877 as well.
    handlers.tongRenXiangForward(player);
  }
  expect([...met].sort()).toEqual([1, 2, 3, 4, 5]);
  // Takes away exactly what is left. Five tonics then pay for one step and no more, as the 0 after
  // it shows.
  restore(player, -recordOf(player).power!);
  expect(refusal(() => handlers.tongRenXiangForward1(player))).toBeTruthy();
  give(player, [[tonic, 5]]);
  items.itemUse(player, { tplId: tonic, count: 5 });
  expect(handlers.tongRenXiangForward1(player).playerInfo.power).toBe(0);
  player.isInGame = true;
  // 301 seconds bring back one point of strength, once live() has run.
  player.world.setClock(player.world.now() + 301);
  live(player.world);
  expect(recordOf(player).power).toBe(1);
});

test('who is beaten lets the player pass; who is marked waits for the team', () => {
  const player = enter();
  lead(player, 'man');
  const { indexId } = infoOf(player);
  // One fight need not decide it, so he fights until nobody stands before him.
  while (recordOf(player).eventId) handlers.tongRenXiangFight(player);
  expect([count(player, score) > 0, recordOf(player).battleInfo]).toEqual([true, undefined]);
  lead(player, 'rival');
  expect(number(infoOf(player).indexId)).toBe(number(indexId) + 1);
  const { playerInfo } = handlers.tongRenXiangMark(player);
  // Marking clears the way at once and leaves one entry in the team's list.
  expect([playerInfo.eventId, player.allinfo.tongRenXiangTeamInfo!.helpList!.length]).toEqual([0, 1]);
});

test('a box without a key comes along, and opens once when the key is found', () => {
  const player = enter();
  lead(player, 'box', '1');
  expect(refusal(() => handlers.tongRenXiangOpenBox(player, { boxId: silver }))).toBeTruthy();
  handlers.tongRenXiangForward(player);
  // Two keys, so that the one left at the end proves that the refused second opening has cost
  // nothing.
  give(player, [[key, 2]]);
  // The last fights are over; until the alley closes he can still look into it.
  events(player.world).tongRenXiang.enter(8);
  expect(handlers.tongRenXiangOpenBox(player, { boxId: silver }).rewards[0].items.length).toBeGreaterThan(2);
  expect(refusal(() => handlers.tongRenXiangOpenBox(player, { boxId: silver }))).toBe(884);
  expect(count(player, key)).toBe(1);
});
