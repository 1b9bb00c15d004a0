import { expect, test } from 'vitest';
import type { SkillDrawDTO } from '../src/proto/server';
import { Config, number, type Player } from './game';
import { commands, handlers } from './handlers/kungfu';
import { someone, stillWorld } from './testing';

const group = Config.Data.KungFuBannerGoupName[0];
const newcomer = () => someone(false, stillWorld(7));

function draw(player: Player, times: number) {
  const drawn: SkillDrawDTO[] = [];
  while (drawn.length < times) {
    player.allinfo.items = [{ tplId: group.spendItemId, count: { low: 6, high: 0, unsigned: false } }];
    drawn.push(...handlers.skillDraw(player, { groupId: group.id, times: 6, drawType: 3, useType: 2 }).reward);
  }
  return drawn.map(({ item: [first] = [] }) => {
    const art = Config.Data.KungFu.find(({ multiLevelUpNeedPropId }) => multiLevelUpNeedPropId === first.tplId);
    if (!art) return 10;
    return art.quality - 1 + (number(first.count) > 1 ? 5 : 0);
  });
}

test('draws keep the odds and the promises that the screens show', () => {
  const times = 12_000;
  const drawn = draw(newcomer(), times);
  for (const at of [50, 100, 200, 400]) expect(drawn[at - 1]).toBe(at === 50 ? 7 : at === 100 ? 8 : 9);
  for (const [kind, rate] of group.showRate.entries()) {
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
  expect(skills.map(({ rank }) => rank)).toEqual([1, 0]);
  expect(handlers.skillUse(player, { skillId: sword.id, bDeploy: true }).group).toEqual({ mainSword: sword.id });
  const { group } = handlers.skillBatchUse(player, {
    group: { mainSword: other.id, sword1: other.id, jueji: sword.id },
  });
  expect(group).toEqual({ mainSword: other.id });
});
