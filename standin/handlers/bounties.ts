/** Bounties: who is wanted today, what a fight has left of him, and calls for help. */
import type { BattleResultDTO, BountyBaseDTO, BountyPublishDTO } from '../../src/proto/server';
import { attack, fightersRank, placesFor, recordsOf, serversRank } from '../areaFights';
import { duel, fighterOf, harmIn, monster } from '../battle';
import type { EventName } from '../events';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  type Items,
  known,
  long,
  number,
  numberIn,
  type Player,
  push,
  rewardsOf,
  spend,
  store,
  sum,
  type World,
} from '../game';
import { callsForHelp, helpChanged, somebody } from '../gossip';
import { doneBetween } from '../neighbours';
import { contestFor } from '../standings';
import { reward, sendOn } from './mail';

const tasksOfDay = 5;
/** Points of the best neighbour at the end of a week, and from one to the next. */
const [most, step] = [3000, 90];
/** On Sunday the servers fight again. */
const fightDay = 7;
/** How likely a bounty is of each quality, in percent. */
const chances = [40, 30, 17, 9, 4];
/** In ms: so often somebody comes to help. */
const pace = 15_000;

const rowOf = ({ TaskId }: BountyBaseDTO) => Config.getTongJiLingTask(TaskId!)!;
const lifeOf = (task: BountyBaseDTO) => Config.getMonster(rowOf(task).monsterId)!.hp;
const isOpen = ({ Status = 'New' }: BountyBaseDTO) => Status === 'New';

/** Somebody whom the player may be able to beat, as he stands on the board. */
function wanted({ world, role }: Player): BountyBaseDTO {
  const quality = world.oneOf([1, 2, 3, 4, 5], (each) => chances[each - 1]);
  const own = Config.getRealmTable(role.base.realmId)!.level;
  const level = Math.max(1, own - Math.floor(2 * world.random()));
  const { id } = Config.Data.TongJiLingTask.find((row) => row.realm === level && row.quality === quality)!;
  const task: BountyBaseDTO = { TaskId: id, Status: 'New' };
  task.BossHp = long(lifeOf(task));
  return task;
}

/** No two of them are the same. */
function hang(player: Player, kept: BountyBaseDTO[] = []) {
  const list = [...kept];
  while (list.length < tasksOfDay) {
    const task = wanted(player);
    if (!list.some(({ TaskId }) => TaskId === task.TaskId)) list.push(task);
  }
  player.Bounty.bountyList = list;
}

const taskOf = ({ Bounty }: Player, id?: number, ...states: BountyBaseDTO['Status'][]) => {
  const task = Bounty.bountyList.find(({ TaskId }) => TaskId === id) ?? fail('ErrTaskNotFound');
  if (!states.includes(task.Status ?? 'New')) fail('ErrParam');
  return task;
};

/** Fights somebody who bears the wounds of earlier fights; his life brings as much as his notice says. */
function fight(player: Player, task: BountyBaseDTO) {
  const { monsterId, lifeAwardsMax, lifeScoreMax } = rowOf(task);
  const life = lifeOf(task);
  const before = number(task.BossHp);
  const foe = { ...monster(monsterId), hp: before };
  const battle: BattleResultDTO = duel(player.world, fighterOf(player), foe, 'BT_BOUNTY');
  const after = battle.win ? 0 : Math.max(before - harmIn(battle), 1);
  battle.defender!.maxHp1 = long(life);
  task.BossHp = long(after);
  const rest = (most: number, hp: number) => Math.floor((most * Math.floor((1000 * hp) / life)) / 1000);
  const gain = (most: number) => rest(most, before) - rest(most, after);
  const items = (lifeAwardsMax as Items).map(([id, most]) => [id, gain(most)]).filter(([, count]) => count);
  return { battle, rewards: rewardsOf(player, items), Score: gain(lifeScoreMax) };
}

/** Points for help count in the ranking; the record of the player's own hunt leaves them out. */
const helped = store(() => ({ score: 0 }));

/** All calls for help in this world, the neighbours' among them. */
const calls = store((_: World) => ({ list: [] as BountyPublishDTO[], next: 1 }));

function call(caller: Player, base: BountyBaseDTO) {
  const { world, id: pId, main } = caller;
  const { list, next } = calls(world);
  const help: BountyPublishDTO = {
    base,
    BountyId: long(next),
    lsId: main.lsid,
    pId,
    name: caller.role.base.name,
    time: long(world.now() * 1000),
    helps: [],
  };
  calls(world).next++;
  list.push(help);
  callsForHelp(world).push(inChat(help));
  return help;
}

/** Calls for help end with their day. */
const callsOfToday = (world: World) => calls(world).list.filter(({ time }) => number(time) / 1000 >= world.today);

/** As it is told in the guild. */
const inChat = ({ base, ...help }: BountyPublishDTO) => ({
  ...help,
  base: { TaskId: base!.TaskId, BossHp: base!.BossHp, Status: 'HelpPublished' as const },
});

/** What has become of it reaches all who have heard the call. */
function spread(caller: Player, help: BountyPublishDTO) {
  const all = callsForHelp(caller.world);
  const place = all.findIndex(({ BountyId }) => number(BountyId) === number(help.BountyId));
  if (place >= 0) all[place] = inChat(help);
  helpChanged(caller, inChat(help));
}

/** Others come one by one, until he is down. */
function awaitHelp(player: Player, help: BountyPublishDTO) {
  const { base } = help;
  const timer = setInterval(() => {
    const isWaiting = player.Bounty.bountyList.includes(base!) && number(base!.BossHp) > 0;
    if (isWaiting) wound(player, help, 0.25 + 0.25 * player.world.random());
    if (!isWaiting || !number(base!.BossHp)) clearInterval(timer);
  }, pace);
  timer.unref();
}

function wound(player: Player, help: BountyPublishDTO, share: number) {
  const base = help.base!;
  help.helps!.push(somebody(player).id);
  base.BossHp = long(Math.max(0, Math.floor(number(base.BossHp) - share * lifeOf(base))));
  if (!number(base.BossHp)) base.Status = 'Dead';
  spread(player, help);
  push(player, { notifyBountyInfo: { info: player.Bounty } });
}

/** Some neighbours have met somebody stronger than themselves: one more than the player can still help today. */
function callsOfOthers(player: Player) {
  const left = Config.Data.ConstServer.bountyTaskHelpLimit - player.Bounty.HelpCount;
  const realm = Config.getRealmTable(player.role.base.realmId!)?.level ?? 0;
  const canHelp = ({ pId, base, helps }: BountyPublishDTO) =>
    pId !== player.id && number(base!.BossHp) > 0 && !helps!.includes(player.id) && rowOf(base!).realm <= realm;
  for (let waiting = callsOfToday(player.world).filter(canHelp).length; left > 0 && waiting <= left; waiting++) {
    const task = wanted(player);
    task.Status = 'Published';
    task.BossHp = long(Math.ceil(lifeOf(task) * (0.3 + 0.6 * player.world.random())));
    call(somebody(player), task);
  }
}

const caughtOf = ({ Bounty }: Player) => Bounty.bountyList.filter(({ Status }) => Status === 'Dead');

/** From Monday on, in seconds: on Sunday the servers fight, and nobody can be hunted. */
const hunt = 6 * 86_400;

/** How the hunters of the week stand; neighbours hunt at an even pace. Whoever is caught counts at once. */
const hunters = contestFor({
  own: (player) => player.Bounty.Score + helped(player).score + sum(caughtOf(player).map((task) => rowOf(task).score)),
  rival: (place, { world }, isOver) =>
    Math.round((isOver ? 1 : doneBetween(world, world.monday, world.monday + hunt)) * (most - step * place)),
});

/** The share of all who live on his server in what it has won, once; who is too young for the board knows nothing of it. */
function claimForServer(player: Player): Items {
  const { Bounty, main, role } = player;
  const { showLevel } = Config.getActivityList(Config.Data.ConstActivityId.TongJiLinQieChuo)!;
  if (Bounty.bountyState === 2 || !Bounty.openFight || role.base.level < showLevel) fail('ErrSundryUnOpen');
  if (Bounty.weekendAwarded) fail('ErrRewardDrawn');
  const place = serversRank(player).find(({ areaId }) => areaId === main.lsid)?.rank ?? 0;
  Bounty.weekendAwarded = 1;
  return (
    Config.Data.TongJiLingZFRankReward.find(({ minRank, rank }) => place >= minRank && place <= rank)?.rewards ?? []
  );
}

export const handlers = {
  refreshBounty(player, { type = 'Free' }) {
    const { Bounty } = player;
    const { bountyRefreshTaskFreeLimit, bountyRefreshTaskPlayLimit, bountyRefreshTaskLimit, bountyRefreshTaskCost } =
      Config.Data.ConstServer;
    const [name, limit] = (
      {
        Free: ['FreeCount', bountyRefreshTaskFreeLimit],
        AD: ['ADCount', bountyRefreshTaskPlayLimit],
        Pay: ['PayCount', bountyRefreshTaskLimit],
      } as const
    )[type];
    if (Bounty[name] >= limit) fail('ErrTimesUsedUp');
    if (!Bounty.bountyList.some(isOpen)) fail('ErrParam');
    if (type === 'Pay') spend(player, bountyRefreshTaskCost);
    Bounty[name]++;
    hang(
      player,
      Bounty.bountyList.filter((task) => !isOpen(task)),
    );
    return { info: Bounty };
  },

  bountyAccept(player, { taskId }) {
    taskOf(player, taskId, 'New').Status = 'Accepted';
    return { taskId };
  },

  bountyAttack(player, { taskId }) {
    const task = taskOf(player, taskId, 'Accepted');
    const result = fight(player, task);
    task.Status = number(task.BossHp) ? 'Attacked' : 'Dead';
    player.Bounty.Score += result.Score;
    return { info: { ...task }, ...result };
  },

  bountyPublish(player, { taskId }) {
    const task = taskOf(player, taskId, 'Attacked');
    task.Status = 'Published';
    awaitHelp(player, call(player, task));
    return { info: { ...task } };
  },

  bountyAward(player, { taskId }) {
    const task = taskOf(player, taskId, 'Dead');
    const { taskAwards, score } = rowOf(task);
    task.Status = 'Awarded';
    player.Bounty.Score += score;
    return { info: { ...task }, rewards: rewardsOf(player, taskAwards), Score: score };
  },

  bountyPublishList(player) {
    callsOfOthers(player);
    return { infoList: callsOfToday(player.world) };
  },

  bountyHelp(player, { BountyId }) {
    const { Bounty, id, world } = player;
    const help =
      calls(world).list.find((each) => number(each.BountyId) === number(BountyId)) ?? fail('ErrTaskNotFound');
    if (Bounty.HelpCount >= Config.Data.ConstServer.bountyTaskHelpLimit) fail('ErrTimesUsedUp');
    // Others may have been faster.
    if (!number(help.base!.BossHp)) fail('ErrTaskNotFound');
    if (help.pId === id || help.helps!.includes(id)) fail('ErrParam');
    Bounty.HelpCount++;
    const result = fight(player, help.base!);
    help.helps!.push(id);
    helped(player).score += result.Score;
    if (!number(help.base!.BossHp)) help.base!.Status = 'Dead';
    const caller = world.players.get(help.pId!);
    if (caller) push(caller, { notifyBountyInfo: { info: caller.Bounty } });
    spread(caller ?? player, help);
    return { info: help, ...result };
  },

  bountyRank(player) {
    const { datas, rank, score } = hunters.list(player);
    return { datas, rank, score: number(score) };
  },

  bountyPersonFightRank(player) {
    const { datas, rank, score } = fightersRank(player);
    return { rankList: datas, rank, score: number(score) };
  },

  bountyAreaFightRank: (player) => ({ rankList: serversRank(player) }),
  bountyAreaRank: placesFor,
  bountyAreaRankAtk: (player, { lsId = 0, rank = 0 }) => attack(player, lsId, rank),
  bountyFightRecord: (player) => ({ fightRecord: { records: recordsOf(player) } }),

  bountyWeekendFightAward: (player) => ({ rewards: rewardsOf(player, claimForServer(player)) }),
} satisfies Handlers;

export function start(player: Player) {
  hang(player);
}

/** Who has fought for his server is paid when the fights are over. */
export function over(player: Player, event: EventName) {
  if (event === 'bounty')
    reward(player, 'MT_BOUNTY_PERSON_WEEKLY', fightersRank(player).rank, Config.Data.TongJiLingGRRankReward);
}

/** The week is paid on Monday; rewards that wait for somebody come by letter before their time is over. */
export function newDay(player: Player) {
  const { Bounty, world } = player;
  const caught = caughtOf(player);
  const place = world.isNewWeek ? hunters.final(player) : undefined;
  const letter = {
    type: 'MT_BOUNTY_WEEKLY',
    subject: '未领的赏金',
    context: '昨日拿下的人犯，赏金替你留着。',
  } as const;
  sendOn(player, letter, ...caught.map((task) => () => rowOf(task).taskAwards));
  for (const task of caught) Bounty.Score += rowOf(task).score;
  if (world.weekday === fightDay) {
    const letter = { type: 'MT_BOUNTY_AREA_WEEKLY', context: '上回切磋，州府人人有份；你那一份，替你留着。' } as const;
    sendOn(player, letter, () => claimForServer(player));
  }
  reward(player, 'MT_BOUNTY_WEEKLY', place, Config.Data.TongJiLingTJRankReward);
  if (world.isNewWeek) Bounty.Score = helped(player).score = 0;
  beginDay(player);
}

function beginDay(player: Player) {
  Object.assign(player.Bounty, { FreeCount: 0, ADCount: 0, PayCount: 0, HelpCount: 0 });
  hang(player);
  push(player, { notifyBountyInfo: { info: player.Bounty } });
}

export const commands: Record<string, Command> = {
  GmBounties: {
    page: '悬赏',
    rows: () => [
      {
        name: '悬赏',
        tips: '榜上五人都到这一步',
        choices: [
          ['新榜', '0'],
          ['已揭', '1'],
          ['打伤', '2'],
          ['待领赏', '4'],
        ],
      },
    ],
    run(player, step) {
      const Status = known((['New', 'Accepted', 'Attacked', 'Published', 'Dead', 'Awarded'] as const)[numberIn(step)]);
      beginDay(player);
      const share = { Attacked: 0.4, Published: 0.4, Dead: 0, Awarded: 0 }[Status as 'Dead'] ?? 1;
      for (const task of player.Bounty.bountyList)
        Object.assign(task, { Status, BossHp: long(Math.floor(lifeOf(task) * share)) });
    },
  },
};
