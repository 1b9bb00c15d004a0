/*
 * Calls the kung fu handlers directly on a fresh player and checks their replies against his items
 * and the config tables. Gm commands and `give` set up the state, from which the handlers then
 * spend. `draw` turns rewards into the kind numbers that index `showRate`, so that a long run can
 * be held against the shown odds.
 */
import { expect, test } from 'vitest';
import type { SkillDrawDTO } from '../src/proto/server';
import { Config, count, give, number, type Player } from './game';
import { commands, handlers } from './handlers/kungfu';
import { essence } from './pages';
import { someone, stillWorld } from './testing';

const group = Config.Data.KungFuBannerGoupName[0];
const newcomer = () => someone(false, stillWorld(7));

function draw(player: Player, times: number) {
  const drawn: SkillDrawDTO[] = [];
  // Rewards are counted, not calls; the six items put in before each call replace whatever the
  // player held.
  while (drawn.length < times) {
    player.allinfo.items = [{ tplId: group.spendItemId, count: { low: 6, high: 0, unsigned: false } }];
    drawn.push(...handlers.skillDraw(player, { groupId: group.id, times: 6, drawType: 3, useType: 2 }).reward);
  }
  return drawn.map(({ item: [first] = [] }) => {
    const art = Config.Data.KungFu.find(({ multiLevelUpNeedPropId }) => multiLevelUpNeedPropId === first.tplId);
    if (!art) return 10;
    // An art of quality 3 gives kind 2 for a single page and kind 7 for several; an item that no
    // art needs is kind 10.
    return art.quality - 1 + (number(first.count) > 1 ? 5 : 0);
  });
}

test('draws keep the odds and the promises that the screens show', () => {
  const times = 12_000;
  const drawn = draw(newcomer(), times);
  for (const at of [50, 100, 200, 400]) expect(drawn[at - 1]).toBe(at === 50 ? 7 : at === 100 ? 8 : 9);
  for (const [kind, rate] of group.showRate.entries()) {
    // Rates are parts of 10,000. The tolerance of 0.015 means 180 draws out of 12,000.
    const share = drawn.filter((each) => each === kind).length / times;
    // Certain finds come on top.
    expect(Math.abs(share - rate / 10_000), `kind ${kind}`).toBeLessThan(0.015);
  }
});

test('a player pays for what he gets, and arts stand only where they belong', () => {
  const player = newcomer();
  const [sword, other] = Config.Data.KungFu;
  expect(() => handlers.skillRankUp(player, { skillId: sword.id })).toThrow();
  commands.GmPages.run(player, '30');
  handlers.skillRankUp(player, { skillId: sword.id });
  handlers.skillRankUp(player, { skillId: sword.id });
  handlers.skillRankUp(player, { skillId: other.id });
  const { skills } = player.allinfo.skill;
  // The first rank-up brings the art itself at rank 0, the second lifts it to 1.
  expect(skills.map(({ rank }) => rank)).toEqual([1, 0]);
  expect(handlers.skillUse(player, { skillId: sword.id, bDeploy: true }).group).toEqual({ mainSword: sword.id });
  const { group } = handlers.skillBatchUse(player, {
    group: { mainSword: other.id, sword1: other.id, jueji: sword.id },
  });
  expect(group).toEqual({ mainSword: other.id });
});

test('pages that no art takes any more turn into essence, wherever they come from', () => {
  const player = newcomer();
  const { id, multiLevelUpNeedPropId: page, wztsUse: universal } = Config.Data.KungFu[0];
  const held = () => [page, universal, essence].map((item) => count(player, item));
  commands.GmArts.run(player, '6');
  const [skill] = player.allinfo.skill.skills;
  // Taking one rank back leaves a use for pages, so `give` keeps them as they are; once the art is
  // full again it turns them into essence at once.
  skill.rank!--;
  give(player, [
    [page, 1000],
    [universal, 2],
  ]);
  expect(held()).toEqual([1000, 2, 0]);
  handlers.skillRankUp(player, { skillId: id });
  const [, , gained] = held();
  expect([held().slice(0, 2), gained > 0]).toEqual([[0, 0], true]);
  const [{ tplId2, count2 }] = give(player, [[page, 10]]);
  expect([tplId2, count(player, essence)]).toEqual([essence, gained + number(count2)]);
});
