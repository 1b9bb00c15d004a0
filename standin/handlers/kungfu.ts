/** Martial arts: draws, ranks, levels, places and secret manuals. */
import type { ItemDTO, SkillDrawDTO, SkillDTO, SkillGroupDTO } from '../../src/proto/server';
import {
  type Command,
  Config,
  count,
  fail,
  give,
  type Handlers,
  known,
  long,
  numberIn,
  type Player,
  push,
  rewardsOf,
  spend,
  sum,
} from '../game';
import { announce } from '../gossip';
import { essence, essenceOf, isComplete, turned } from '../pages';
import { countPower } from '../power';
import { countTurn } from './luminaries';
import { Deed, reached } from './tasks';

export const unknownArt = 550;
const highest = 551;
const tooFewPages = 552;

const insight = 4010040;
const swordToken = 4020300;

/** Where arts of each type stand; the first place is the main one. */
const places: Record<number, (keyof SkillGroupDTO)[] | undefined> = {
  1: ['mainSword', 'sword1', 'sword2'],
  2: ['jueji', 'jueji1', 'jueji2'],
  3: ['neigong'],
  4: ['shenfa'],
};

/** So many pages make a book. */
const book = 10;
const insightFound = 200;

/**
 * Hands out the record in the player's own state, so what a caller sets on it is kept.
 */
const artOf = ({ allinfo }: Player, id = 0) =>
  allinfo.skill.skills.find(({ tplId }) => tplId === id) ?? fail(unknownArt);
const rowOf = (id = 0) => Config.getKungFu(id) ?? fail(unknownArt);

const valueIn = (list: readonly { key?: number; val?: number }[], group: number) =>
  list.find(({ key }) => key === group)?.val ?? 0;
/**
 * Changes the list that is passed in, so callers hand over the player's own list and need not
 * store it again.
 */
function setIn(list: { key?: number; val?: number }[], group: number, val: number) {
  const entry = list.find(({ key }) => key === group);
  if (entry) entry.val = val;
  else list.push({ key: group, val });
}

/** The quality that the draw with this number brings for certain, as the screen has promised it. */
function promised(group: number, drawn: number) {
  // The argument drawn is the number of draws made before this one. With steps of 50 and 200, a
  // count of 49 brings the first promise and 199 the second. Past the last step its length
  // repeats, so 399 brings the second again.
  const { outNumNew: steps, qualitysNew: qualities } = Config.getKungFuBannerBaodi(group)!;
  const next = steps.findIndex((step) => step > drawn);
  const step = next < 0 ? steps.length - 1 : next;
  return (drawn + 1) % steps[step] ? undefined : qualities[step][0];
}

/** Odds in hundredths of a percent: a page of each quality, a whole book of each, and insight. */
function drawOne(player: Player, group: number, drawn: number): SkillDrawDTO {
  const { showRate, kungfuType } = Config.getKungFuBannerGoupName(group)!;
  const certain = promised(group, drawn);
  // Indexes 0 to 4 stand for a page of quality 1 to 5, 5 to 9 for a whole book of the same, and 10
  // for insight. A promise of quality q becomes 4 + q, so it is a book: quality 3 gives 7, and 7 %
  // 5 + 1 is 3 again.
  const found = certain ? 4 + certain : player.world.oneOf([...showRate.keys()], (i) => showRate[i]);
  if (found === 10) return { item: give(player, [[insight, insightFound]]) };
  const quality = (found % 5) + 1;
  const pages = found < 5 ? 1 : book;
  const arts = Config.Data.KungFu.filter((art) => art.type === kungfuType && art.quality === quality);
  const { id, multiLevelUpNeedPropId: page } = player.world.oneOf(arts);
  // Pages of an art that is complete are of no more use, so their worth in essence is given
  // instead.
  if (!isComplete(player, id)) return { item: give(player, [[page, pages]]) };
  const gain: ItemDTO[] = give(player, [[essence, pages * essenceOf[quality - 1]]]);
  // The second entry is only part of the answer, to show which pages were drawn; they are not
  // given to the player.
  return { item: [...gain, { tplId: page, count: long(pages), count2: long(pages) }] };
}

/** Takes what the draws cost: tokens, and for those that are missing their price in the shop. */
function pay(player: Player, token: number, times: number, mayBuy: boolean) {
  const missing = Math.max(0, times - count(player, token));
  // Without leave to buy, the full number of tokens is asked for, even if there are too few.
  if (!missing || !mayBuy) return spend(player, [[token, times]]);
  // Six draws with four tokens in hand cost the four tokens and twice the shop's price.
  const { price } = Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === token)!;
  spend(player, [
    [token, times - missing],
    [price[0], price[1] * missing],
  ]);
}

/** Once more today, if that is allowed. */
function countToday(used: { key?: number; val?: number }[], limits: readonly (readonly number[])[], group: number) {
  const before = valueIn(used, group);
  // A group without a row among the limits has a limit of 0 and is refused at once.
  if (before >= (limits.find(([id]) => id === group)?.[1] ?? 0)) fail('ErrTimesUsedUp');
  setIn(used, group, before + 1);
}

/** Arts that are known, in places of their type; each once. */
function tidy({ allinfo }: Player, group: SkillGroupDTO): SkillGroupDTO {
  const tidied: SkillGroupDTO = {};
  for (const [type, names] of Object.entries(places)) {
    // Copies by the names in the table of places, so any other key that a client sends is left
    // out.
    for (const name of names!) {
      const id = group[name];
      const isKnown = allinfo.skill.skills.some(({ tplId }) => tplId === id);
      if (!id || !isKnown || Config.getKungFu(id)?.type !== Number(type)) continue;
      // The first place in the table's order keeps an art that is named twice: the main sword
      // before sword1.
      if (!Object.values(tidied).includes(id)) tidied[name] = id;
    }
  }
  return tidied;
}

function useGroup(player: Player, group: SkillGroupDTO) {
  // Replaces the whole list by one tidied group. The power is counted afterwards, as it must see
  // the new places.
  player.allinfo.skill.groups = [tidy(player, group)];
  countPower(player);
  return { group: player.allinfo.skill.groups[0] };
}

/** The record as it is now: the client keeps what it is sent. */
function changed(player: Player, skill: SkillDTO) {
  countPower(player);
  return { skill: { ...skill } };
}

export const handlers = {
  skillDraw(player, { groupId = 0, times = 1, drawType = 3, useType }) {
    const { spendItemId } = Config.getKungFuBannerGoupName(groupId) ?? fail('ErrParam');
    const { kungfuDrawFreeLimit, kungfuDrawAdLimit } = Config.Data.ConstServer;
    const { kungFuFreeCount, kungFuAdCount } = player.numberRecord;
    // Has to be a deep copy and taken before countToday, which raises the numbers inside these
    // same lists. The counts from before the draw are what the client is sent below.
    const before = structuredClone({ kungFuFreeCount, kungFuAdCount });
    // Free draws come singly; six at once have to be paid for.
    if (![1, 6].includes(times) || (drawType !== 3 && times !== 1)) fail('ErrParam');
    if (drawType === 1) countToday(kungFuFreeCount, kungfuDrawFreeLimit, groupId);
    else if (drawType === 2) countToday(kungFuAdCount, kungfuDrawAdLimit, groupId);
    else pay(player, spendItemId, times, useType === 1);

    const { drawLogs } = player.allinfo.skill;
    const drawn = valueIn(drawLogs, groupId);
    // Each draw has its own number, so a promise can fall in the middle of six: after 47 draws,
    // with a step at 50, the third one keeps it.
    const reward = Array.from({ length: times }, (_, i) => drawOne(player, groupId, drawn + i));
    setIn(drawLogs, groupId, drawn + times);
    player.numberRecord.linMoCount += times;
    countTurn(player, groupId + 1, times);
    // The client counts what is free today by itself.
    push(player, { notifyNumberRecord: { numberRecord: { ...player.numberRecord, ...before } } });

    const targets = player.allinfo.skillDrawAchievement;
    const open = targets.find(({ id, isAward }) => id === groupId && !isAward);
    if (open) open.drawNum = (open.drawNum ?? 0) + times;
    else if (Config.getKungfuGachaTarget(groupId)) targets.push({ id: groupId, drawNum: times });
    return { reward, groupId, count: drawn + times, drawType, achievementList: targets };
  },

  skillDrawAchievementAward(player, { achieveId = 0, itemId }) {
    const { target, rewardShow } = Config.getKungfuGachaTarget(achieveId) ?? fail('ErrParam');
    const targets = player.allinfo.skillDrawAchievement;
    // The entry stays open after an award, so it can bring another as soon as the target is
    // reached again. With a target of 100 and 130 drawn, 30 remain.
    const open = targets.find(({ id, isAward }) => id === achieveId && !isAward) ?? fail('ErrTaskNotFinished');
    if ((open.drawNum ?? 0) < target) fail('ErrTaskNotFinished');
    if (!rewardShow.some(([id]) => id === itemId)) fail('ErrParam');
    // What was drawn beyond the target counts for the next one.
    open.drawNum = open.drawNum! - target;
    return { rewards: rewardsOf(player, [[itemId!, book]]), achievementList: targets };
  },

  /** Learns an art, or raises its rank; universal pages fill up what is missing of a known one. */
  skillRankUp(player, { skillId }) {
    const { id, multiLevelUpNeedPropId: page, multiLevelUpNeedPropNumNew: steps, wztsUse } = rowOf(skillId);
    const { skills } = player.allinfo.skill;
    const skill = skills.find(({ tplId }) => tplId === id);
    // The first step is the price of learning, so a known art of rank 0 pays steps[1] to reach
    // rank 1. Past the end of the list there is no higher rank.
    const need = steps[skill ? (skill.rank ?? 0) + 1 : 0] ?? fail(highest);
    const missing = Math.max(0, need - count(player, page));
    // Universal pages cannot teach a new art. With 30 needed and 22 in hand, a known one takes 8
    // of them, and if there are fewer the call fails before anything is spent.
    if (missing && (!skill || !wztsUse || count(player, wztsUse) < missing)) fail(tooFewPages);
    spend(player, [[page, need - missing], ...(missing ? [[wztsUse, missing]] : [])]);
    if (skill) skill.rank = (skill.rank ?? 0) + 1;
    else {
      skills.push({ tplId: id, level: 0, rank: 0 });
      announce(player, 'art', id);
    }
    reached(player, Deed.arts, skills.length);
    // At the last rank what is left over turns into essence.
    for (const item of [page, wztsUse]) {
      // Some arts name no universal page; for them there is nothing to look up.
      const left = item ? count(player, item) : 0;
      if (!turned(player, item, left)) continue;
      spend(player, [[item, left]]);
      give(player, [[item, left]]);
    }
    return changed(player, artOf(player, id));
  },

  skillUp(player, { skillId, onekey }) {
    const { type, levelRangeNew: caps, levelUpNeedYlNew: costs } = rowOf(skillId);
    const skill = artOf(player, skillId);
    const realm = Config.getRealmTable(player.role.base.realmId)!.level;
    // The cap goes by the player's realm; a realm without a row of its own gets the cap of the
    // last row.
    const [, cap] = caps.find(([level]) => level === realm) ?? caps.at(-1)!;
    if (type > 4) fail('ErrParam');
    let level = skill.level ?? 0;
    if (level >= cap) fail('ErrRealmLevelLimit');
    // The first level is always tried. With onekey it goes on as long as the cap and the insight
    // allow: costs of 10, 20 and 30 with 35 insight bring two levels and leave 5. The index is the
    // level before the step.
    do {
      spend(player, [[insight, costs[level]]]);
      level++;
    } while (onekey && level < cap && count(player, insight) >= costs[level]);
    skill.level = level;
    return changed(player, skill);
  },

  /** Gives back all insight; from the fiftieth level on that takes a remedy. */
  skillDecompose(player, { skillId }) {
    const skill = artOf(player, skillId);
    const { level = 0 } = skill;
    if (!level) fail('ErrParam');
    const remedies = Config.Data.ConstServer.kongFuLvRemake;
    // Level 50 still falls under the first entry, 51 to 100 under the second, and anything higher
    // under the third.
    const [remedy, need] = remedies[level <= 50 ? 0 : level <= 100 ? 1 : 2];
    if (need) spend(player, [[remedy, need]]);
    skill.level = 0;
    // The sum of the costs below this level is just what skillUp has asked for on the way: at
    // level 3 the entries 0, 1 and 2.
    const rewards = rewardsOf(player, [[insight, sum(rowOf(skillId).levelUpNeedYlNew.slice(0, level))]]);
    return { ...changed(player, skill), rewards };
  },

  /** Takes the first free place of its type; where none is free, the main one. */
  skillUse(player, { skillId, bDeploy }) {
    const names = places[rowOf(skillId).type] ?? fail('ErrParam');
    const group = { ...player.allinfo.skill.groups[0] };
    // Called only because it fails for an art the player has not learned.
    artOf(player, skillId);
    // Clears the art from its present place first. That is all there is to do when taking it off,
    // and it keeps a deployed art from standing in two places.
    for (const name of names) if (group[name] === skillId) group[name] = 0;
    if (bDeploy) group[names.find((name) => !group[name]) ?? names[0]] = skillId;
    return useGroup(player, group);
  },

  // The client sends the whole group here; tidy, inside useGroup, drops what he does not know or
  // what stands in a wrong place.
  skillBatchUse: (player, { group = {} }) => useGroup(player, group),
  skillBatchUse1: (player, { group = {} }) => useGroup(player, group),

  skillConfidentialUp(player, { skillId }) {
    const skill = artOf(player, skillId);
    const next = (skill.lv ?? 0) + 1;
    // Steps are found by the level they lead to, so a missing row means that the highest level is
    // reached or that the art has no such steps.
    const [, item, need] = Config.getKungFuConfidential(skillId!)?.upGrade.find(([lv]) => lv === next) ?? fail(highest);
    spend(player, [[item, need]]);
    skill.lv = next;
    return changed(player, skill);
  },

  skillConfidentialReset(player, { skillId }) {
    const { kungfuConfidentialReset: price, kungfuConfidentialResetDailyFrequency: limit } = Config.Data.ConstServer;
    const { numberRecord } = player;
    const skill = artOf(player, skillId);
    const { lv = 0 } = skill;
    // The rows up to the present level are those that have been paid. None of them means there is
    // nothing to give back.
    const spent = Config.getKungFuConfidential(skillId!)?.upGrade.filter(([level]) => level <= lv) ?? [];
    if (!spent.length) fail('ErrParam');
    if ((numberRecord.resetNum ?? 0) >= limit) fail('ErrTimesUsedUp');
    // The price grows with the level: at level 3 it is three times the single one.
    spend(player, [[price[0], price[1] * lv]]);
    numberRecord.resetNum = (numberRecord.resetNum ?? 0) + 1;
    push(player, { notifyNumberRecord: { numberRecord } });
    skill.lv = 0;
    // Everything comes back as the item of the first step, so this relies on the steps of one art
    // sharing one item.
    const rewards = rewardsOf(player, [[spent[0][1], sum(spent.map(([, , cost]) => cost))]]);
    return { ...changed(player, skill), rewards };
  },
} satisfies Handlers;

/** The master's first book is almost whole, and six tokens open the way to others. */
export function start(player: Player) {
  const [{ multiLevelUpNeedPropId: page }] = Config.Data.KungFu;
  if (player.isRich) return;
  give(player, [
    [page, book],
    [insight, 100],
    [swordToken, 6],
  ]);
}

export function newDay(player: Player) {
  const { numberRecord } = player;
  // Fresh lists rather than emptied ones; the count of all draws, linMoCount, goes on over the
  // days.
  Object.assign(numberRecord, { kungFuFreeCount: [], kungFuAdCount: [], resetNum: 0 });
  push(player, { notifyNumberRecord: { numberRecord } });
}

/** So many of each art are known: none, or all at a rank and level. */
function know(player: Player, rank?: number) {
  const { skill } = player.allinfo;
  const { KungFu } = Config.Data;
  skill.skills =
    rank === undefined
      ? []
      : KungFu.map(({ id, type, multiLevelUpNeedPropNumNew: { length } }) => ({
          tplId: id,
          level: type > 4 ? 0 : player.role.base.level,
          rank: Math.min(rank, length - 1),
        }));
  // Runs after the skills are replaced, so that arts no longer known leave their places and the
  // power is counted anew.
  useGroup(player, skill.groups[0] ?? {});
  reached(player, Deed.arts, skill.skills.length);
}

export const commands: Record<string, Command> = {
  GmArts: {
    page: '武学',
    rows: () => [
      {
        name: '武学',
        tips: '门门都会，或从头学起；可填重数',
        param: '3',
        choices: [
          ['一门不会', ''],
          ['门门初学', '0'],
          ['门门圆满', '6'],
        ],
      },
    ],
    // The empty choice forgets everything, while '0' is a text with something in it and so means
    // rank 0.
    run: (player, rank) => know(player, rank ? numberIn(rank) : undefined),
  },
  GmPages: {
    page: '武学',
    rows: () => [
      {
        name: '残章',
        tips: '每门武学都有这么多页',
        param: '10',
        choices: [
          ['凑齐', '10'],
          ['用尽', '0'],
        ],
      },
    ],
    run(player, pages) {
      const wanted = numberIn(pages);
      for (const { multiLevelUpNeedPropId: page } of Config.Data.KungFu)
        give(player, [[page, wanted - count(player, page)]]);
    },
  },
  GmDraws: {
    page: '武学',
    rows: ({ allinfo }) => [
      {
        name: '机缘',
        tips: '每组已求过这么多次，今日的免费机会重来',
        param: `${valueIn(allinfo.skill.drawLogs, 1)}`,
        choices: [
          ['从头', '0'],
          ['下次必得精品', '49'],
          ['下次必得绝品', '199'],
        ],
      },
    ],
    run(player, drawn) {
      const wanted = numberIn(drawn);
      // Sets how many draws have been made, so 49 makes the next one the fiftieth. Then newDay
      // opens today's free draws again.
      for (const { id } of Config.Data.KungFuBannerGoupName) setIn(player.allinfo.skill.drawLogs, id, wanted);
      newDay(player);
    },
  },
  GmManuals: {
    page: '武学',
    rows: () => [
      {
        name: '秘要',
        tips: '有秘要的武学都参到这一级',
        param: '1',
        choices: [
          ['未参', '0'],
          ['圆满', '99'],
        ],
      },
    ],
    run(player, level) {
      const wanted = numberIn(level);
      for (const skill of player.allinfo.skill.skills) {
        const steps = Config.getKungFuConfidential(skill.tplId!)?.upGrade;
        // Arts without such steps are left as they are, and a level like 99 ends at the last step.
        if (steps) skill.lv = known(Math.min(wanted, steps.length));
      }
      // Counted once, after all levels are set.
      countPower(player);
    },
  },
};
