/*
 * Takes teams through founding, applying, admitting, marking a foe, helping and robbing. The cases
 * share one world whose clock is moved by hand, so their order counts: the team of 10001 and 10002
 * and the separate team of 10003, both built in the first case, are used again by later ones. The
 * handlers act, and the outcome is read back from the team, the records and the news pushed to a
 * player.
 */
import { expect, test, vi } from 'vitest';
import { countTokens, recordOf, teamOf, teamSize, teams, tokensOf } from './alley';
import { guardOf, lootOf, rivalOf } from './alleyFights';
import { events } from './events';
import { Config, long, number } from './game';
import { enter as comeBack, handlers, live } from './handlers/alleyTeams';
import { outfit } from './outfit';
import type { Player } from './player';
import { countPower } from './power';
import { refusal, someone, stillWorld } from './testing';

const world = stillWorld();
function enter(id: number) {
  const player = someone(true, world, id);
  outfit(player);
  countPower(player);
  return player;
}

test('a team is found, joined, and helps its members', () => {
  const [leader, friend, third] = [10001, 10002, 10003].map(enter);
  events(world).tongRenXiang.enter(1);
  expect(refusal(() => handlers.tongRenXiangCreateTeam(leader, { teamName: ' ' }))).toBe(19003);
  expect(handlers.tongRenXiangCreateTeam(leader, { teamName: '试炉队' }).playerInfo.teamId).toBe(leader.id);
  expect(refusal(() => handlers.tongRenXiangCreateTeam(friend, { teamName: '试炉队' }))).toBe(19004);

  for (const player of [friend, third]) handlers.tongRenXiangApplyJoinTeam(player, { teamId: leader.id });
  expect(refusal(() => handlers.tongRenXiangTeamOperation(friend, { gid: friend.id, operationType: 1 }))).toBe(867);
  // He founds a team of his own while his application still stands, so admitting him below gives
  // status 2 instead of 1.
  handlers.tongRenXiangCreateTeam(third, { teamName: '另一队' });
  const admit = ({ id }: Player) => handlers.tongRenXiangTeamOperation(leader, { gid: id, operationType: 1 }).status;
  expect([friend, third].map(admit)).toEqual([1, 2]);
  expect(refusal(() => handlers.tongRenXiangQuitTeam(leader))).toBe(874);

  events(world).tongRenXiang.enter(3);
  expect(refusal(() => handlers.tongRenXiangQuitTeam(friend))).toBe(873);
  teamOf(leader)!.mark(leader, guardOf(1101));
  expect(refusal(() => handlers.tongRenXiangMarkAwardReceive(leader))).toBe(883);
  // The win costs the friend one of his 5 helps and opens the leader's reward, which was refused
  // with 883 before it.
  const { battle, rewards } = handlers.tongRenXiangHelpBattle(friend, { gid: leader.id });
  expect([battle.win, rewards.length, recordOf(friend).helpNum]).toEqual([true, 1, 4]);
  expect(refusal(() => handlers.tongRenXiangHelpBattle(friend, { gid: leader.id }))).toBe(882);
  expect(handlers.tongRenXiangMarkAwardReceive(leader).rewards).toHaveLength(1);
  expect(refusal(() => handlers.tongRenXiangMarkAwardReceive(leader))).toBe(717);
});

test('who is not beaten at once stays wounded, and the same friend has to rest', () => {
  const [leader, friend] = [10001, 10002].map((id) => world.players.get(id)!);
  const team = teamOf(leader)!;
  team.mark(leader, guardOf(1103));
  expect(handlers.tongRenXiangHelpBattle(friend, { gid: leader.id }).battle.win).toBe(false);
  const [mark] = team.marks;
  // `hp` counts what the foe has lost, not what he has left: if `strike` finds 1000 in full and
  // does a harm of 300, it stores 300, and the next fight starts from 700.
  expect(number(mark.hp)).toBeGreaterThan(0);
  expect(refusal(() => handlers.tongRenXiangHelpBattle(friend, { gid: leader.id }))).toBe(881);
});

test('neighbours in his team wear down whom a player cannot beat', () => {
  const owner = enter(10006);
  const host = [...teams(world).values()].find(({ isMinded, members }) => isMinded && members.length === 2)!;
  host.join(owner);
  host.mark(owner, guardOf(1103));
  // Rounded up to a multiple of 20, so 1005 becomes 1020. The loop goes on in steps of 20 seconds
  // for six hours at most, which is 1080 calls of `live`, and stops once the foe is beaten.
  const start = Math.ceil(world.now() / 20) * 20;
  for (let time = start; time < start + 6 * 3600 && !host.marks[0].isKill; time += 20) {
    world.setClock(time);
    live(world);
  }
  expect(host.marks[0].isKill).toBe(true);

  // They call for him, too, where he has been.
  recordOf(owner).configId = 100_001;
  // Rounded up again, so 4000 becomes 4500. The neighbour's call is then read as the second mark,
  // because `mark` pushes new ones behind the owner's.
  world.setClock(Math.ceil(world.now() / 900) * 900);
  live(world);
  const [, call] = host.marks;
  expect(handlers.tongRenXiangHelpBattle(owner, { gid: call.baseRole!.id }).battle.rounds).not.toHaveLength(0);
});

test('who is beaten by another player reads who it was, and his team what it has lost', () => {
  const [leader, friend, third] = [10001, 10002, 10003].map((id) => world.players.get(id)!);
  countTokens(leader, 30);
  const { id } = Config.Data.BronzeMenEvent.find(
    ({ type, realmId }) => type === 4 && realmId === recordOf(third).realmId,
  )!;
  friend.news.length = 0;
  // This needs no fight: `lootOf` finds the loser through `teamBlob` and robs him at once. `rob`
  // sends the new total to both members of his team, but his record to him alone, so the friend
  // gets a single notice.
  lootOf(third, rivalOf(id, leader));
  const left = tokensOf(leader);
  expect(left).toBeLessThan(30);
  expect(recordOf(leader).recordList!.at(-1)?.role?.id).toBe(third.id);
  expect(friend.news).toMatchObject([{ tongRenXiangNotifyTongRenLing: { newNum: { low: left } } }]);
});

test('whom a friend has beaten for somebody is robbed once', () => {
  const [leader, friend, victim] = [10001, 10002, 10003].map((id) => world.players.get(id)!);
  const { id } = Config.Data.BronzeMenEvent.find(
    ({ type, realmId }) => type === 4 && realmId === recordOf(victim).realmId,
  )!;
  countTokens(victim, 100);
  const { recordList } = recordOf(victim);
  // Emptied in place, so that `recordList` is still the array to which `remember` pushes. The case
  // before has left this player's own loot in it.
  recordList!.length = 0;
  const strength = ['P_Attack', 'P_Defend', 'P_Hp', 'P_Speed'] as const;
  friend.allinfo.playerProps = strength.map((type) => ({ type, val: long(1_000_000) }));
  teamOf(leader)!.mark(leader, rivalOf(id, victim));
  expect(handlers.tongRenXiangHelpBattle(friend, { gid: leader.id }).battle.win).toBe(true);
  const left = tokensOf(victim);
  expect(handlers.tongRenXiangMarkAwardReceive(leader).rewards).toHaveLength(1);
  // He was robbed when the friend won. Collecting the reward must take nothing more, so his tokens
  // stay the same and the one entry names the friend, not the leader.
  expect([tokensOf(victim), recordList!.map(({ role }) => role!.id)]).toEqual([left, [friend.id]]);
});

test('whoever comes back hears that somebody wants to join his team, until he has looked', () => {
  const [guest, founder] = [10014, 10015].map(enter);
  events(world).tongRenXiang.enter(1);
  handlers.tongRenXiangCreateTeam(founder, { teamName: '候客队' });
  handlers.tongRenXiangApplyJoinTeam(guest, { teamId: founder.id });
  const heard = () => {
    founder.news.length = 0;
    comeBack(founder);
    return founder.news.length;
  };
  expect(heard()).toBe(1);
  // Looking at the list is what ends the notice: the same return brings one message before it and
  // none after.
  handlers.tongRenXiangApplyJoinTeamList(founder);
  expect(heard()).toBe(0);
});

test('whoever still waits at the door of a team when the prizes are out comes too late for them', () => {
  const [leader, late] = [10021, 10022].map(enter);
  const { tongRenXiang } = events(world);
  for (const stage of [0, 7]) tongRenXiang.enter(stage);
  handlers.tongRenXiangCreateTeam(leader, { teamName: '收官队' });
  handlers.tongRenXiangApplyJoinTeam(late, { teamId: leader.id });
  // Stage 8 lies past 7, the last of `fights`, so `followAlley` empties the applicants of the
  // teams.
  tongRenXiang.enter(8);
  expect(handlers.tongRenXiangApplyJoinTeamList(leader).roles).toEqual([]);
  expect(refusal(() => handlers.tongRenXiangTeamOperation(leader, { gid: late.id, operationType: 1 }))).toBe(871);
});

test('a team of the neighbours takes in who is still free when it answers', () => {
  // Faked before anybody applies, so that the answer of the neighbours waits for `runAllTimers`.
  // In between the founder gets a team of his own and is no longer free.
  vi.useFakeTimers();
  const [guest, founder] = [10004, 10005].map(enter);
  events(world).tongRenXiang.enter(1);
  const host = [...teams(world).values()].find(({ isMinded, members }) => isMinded && members.length < teamSize)!;
  for (const player of [founder, guest]) handlers.tongRenXiangApplyJoinTeam(player, { teamId: host.id });
  handlers.tongRenXiangCreateTeam(founder, { teamName: '自立门户' });
  vi.runAllTimers();
  vi.useRealTimers();
  expect([founder, guest].map((player) => teamOf(player)?.name)).toEqual(['自立门户', host.name]);
  // `join` ends with `tell`, whose `infoOf` writes the team's name into `allinfo`.
  expect(guest.allinfo.tongRenXiangPlayerInfo?.teamName).toBe(host.name);
});
