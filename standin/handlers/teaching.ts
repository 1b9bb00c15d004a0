/** Arts that teach in the schools, and prayers. */
import { type EventName, events, mustBeHeld } from '../events';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  type Items,
  known,
  long,
  numberIn,
  type Player,
  push,
  spend,
  store,
  type World,
} from '../game';
import { contestFor, wonSoFar } from '../standings';
import { unknownArt } from './kungfu';
import { leftBehind, reward, sendOn } from './mail';
import { beginTasks, Deed, did, leftOf } from './tasks';

/** Tasks of each day, and those of teaching, which a run of the event brings. */
const [daily, ofTeaching] = [8, 9];
/**
 * Handed to leftOf, which gives nothing to a player below this activity's showLevel.
 */
const activity = 30120;
/** Of the best neighbour, and from one to the next. */
const [best, step] = [5760, 180];
/** After so many prayers one of the rare things comes. */
const patience = 30;
/** Why nothing can be collected. */
const noScore = 19019;

/**
 * lastLesson starts at the current lesson, not at zero, so a new record is not paid for the time
 * before it was made.
 */
const anew = (player: Player) => ({
  /** The beginning of the run that it belongs to. */
  run: 0,
  score: 0,
  waiting: 0,
  lastLesson: lessonNow(player.world),
  /** Most arts that have taught at a time. */
  mostArts: 0,
  schoolInfo: [] as { school: number; skills: { key: number; val: number }[] }[],
  prayLimit: [] as { key: number; val: number }[],
  near: patience,
});
const records = store(anew);

/** Nothing is left of the run before. */
function schools(player: Player) {
  const record = records(player);
  const { isOpen, start: run } = events(player.world).zhaoShi;
  // While the event is closed the old record comes back untouched, so newDay can still pay its
  // score. Once a run with another start is open, the first call from anywhere resets the record.
  if (!isOpen || record.run === run) return record;
  beginTasks(player, ofTeaching);
  // Object.assign changes the stored object itself, so references that callers already hold see
  // the new run as well.
  return Object.assign(record, anew(player), { run });
}

/** What waits in the schools counts, too: it is paid at the end. */
const contest = contestFor({
  own: (player) => schools(player).score + teach(player).waiting,
  // The rival's score grows with the run. Place 10 ends at 5760 - 180 * 10 = 3960, and stands at
  // 1980 when wonSoFar gives 0.5.
  rival: (place, { world }, isOver) =>
    Math.round((isOver ? 1 : wonSoFar(world, events(world).zhaoShi)) * (best - step * place)),
});

/** When the last lesson was given; each day the first one begins at midnight. None is given when the event is over. */
function lessonNow(world: World) {
  const { isOpen, end } = events(world).zhaoShi;
  // After the run time stops at its end, so later calls find no further lessons to pay.
  const time = isOpen ? world.now() : Math.min(world.now(), end);
  const { preAddScoreSec } = Config.Data.ZhaoShiConst;
  // Rounds down to a whole lesson counted from midnight. With preAddScoreSec at 600, 1500 seconds
  // after midnight gives today + 1200.
  return world.today + Math.floor((time - world.today) / preAddScoreSec) * preAddScoreSec;
}

/** What all arts bring in a lesson. */
function lessonScore(player: Player) {
  const rows = schools(player).schoolInfo.flatMap(({ school, skills }) =>
    skills.map(({ val }) => {
      const { quality, schoolId } = Config.getKungFu(val) ?? {};
      const row = Config.Data.ZhaoShiSchoolKungfuAddScore.find((each) => each.quality === quality);
      // A seat whose art matches no row brings 0. The rate applies only where an art teaches in
      // its own school: with score 10 and scoreRate 2 it brings 20 there and 10 elsewhere.
      return (row?.score ?? 0) * (schoolId === school ? (row?.scoreRate ?? 1) : 1);
    }),
  );
  return rows.reduce((sum, score) => sum + score, 0);
}

/** Lessons that were given meanwhile. */
function teach(player: Player) {
  // All lessons passed are paid by the arts that sit there now. Handlers that change the seats
  // therefore call this first, or the new arts would be paid for old lessons.
  const record = schools(player);
  const lesson = lessonNow(player.world);
  const { preAddScoreSec, scoreAddMax } = Config.Data.ZhaoShiConst;
  // Never below zero, so a lesson time that lies before lastLesson takes nothing away.
  const passed = Math.max(0, Math.round((lesson - record.lastLesson) / preAddScoreSec));
  // What exceeds scoreAddMax is lost. With 90 waiting, three lessons of 20 and a limit of 120, the
  // result is 120, not 150.
  record.waiting = Math.min(scoreAddMax, record.waiting + passed * lessonScore(player));
  record.lastLesson = lesson;
  return record;
}

/**
 * The score counts twice over: in the record for the ranking, and as an item the player receives.
 * The caller has to clear waiting itself if the score came from there.
 */
function collect(player: Player, score: number) {
  const record = schools(player);
  record.score += score;
  const items = give(player, [[Config.Data.ConstItemId.ShouYeJiFen, score]]);
  return { rank: contest.list(player).rank, rewards: score ? [{ items }] : [] };
}

/** One answer; what is rare comes in its time. */
function pray(player: Player) {
  const record = schools(player);
  const count = (id: number) => record.prayLimit.find(({ key }) => key === id);
  // An item without a limit stays open for good; a limited one drops out once prayLimit holds as
  // many as its limit.
  const open = Config.Data.ZhaoShiPrayItemsPool.filter(({ id, limit }) => !limit || (count(id)?.val ?? 0) < limit);
  const rare = open.filter(({ limit }) => limit);
  // The counter falls with each prayer, so from 30 the thirtieth in a row without a limited item
  // is due. If all limited items are used up, nothing is due and the counter goes on below zero.
  const isDue = --record.near <= 0 && rare.length > 0;
  const found = player.world.oneOf(isDue ? rare : open, ({ limit }) => (limit ? 3 : 13));
  if (found.limit) {
    // A limited item found by luck also starts the count again, not just one that was due.
    record.near = patience;
    const known = count(found.id);
    if (known) known.val++;
    else record.prayLimit.push({ key: found.id, val: 1 });
  }
  return { items: give(player, found.item as Items) };
}

export function start(player: Player) {
  for (const group of [daily, ofTeaching]) beginTasks(player, group);
}

export function newDay(player: Player) {
  const { zhaoShi } = events(player.world);
  // This has to come before beginTasks, which replaces the list that leftOf reads.
  if (zhaoShi.told) sendOn(player, leftBehind, () => leftOf(player, daily, activity));
  beginTasks(player, daily);
  // The ranking is paid on the first new day that finds the run closed, not on the days within it.
  if (zhaoShi.isOpen) return;
  // Arts that were left in the schools by a run before have taught nothing.
  if (records(player).run !== zhaoShi.start) return;
  const record = teach(player);
  const { score, waiting } = record;
  if (score + waiting) reward(player, 'MT_ZHAOSHI_AWARD', contest.final(player), Config.Data.ZhaoShiRankAward);
  // Cleared only after the reward is worked out, because the contest reads both fields. With both
  // at zero the next day pays nothing, though run still matches.
  Object.assign(record, { score: 0, waiting: 0 });
}

export function over(player: Player, event: EventName) {
  // leftOf marks what it takes as drawn, so daily rewards sent here are not sent again by newDay.
  const tasks = [daily, ofTeaching].map((group) => () => leftOf(player, group, activity));
  if (event === 'zhaoShi') sendOn(player, leftBehind, ...tasks);
}

export const handlers = {
  zhaoShiInfo(player) {
    const { score, waiting, schoolInfo, prayLimit, near } = teach(player);
    const { datas: rankList, rank } = contest.list(player);
    return { rankList, rank, score: long(score), scores: long(waiting), schoolInfo, prayLimit, prayBaseLimit: near };
  },

  zhaoShiUnlockSchoolPosition(player, { school = 0 }) {
    mustBeHeld(player, 'ZHAOSHI');
    const record = teach(player);
    const known = record.schoolInfo.find((each) => each.school === school);
    // The next position is one more than those held in this school, so they open strictly in
    // order. After the last one no row fits and the request fails.
    const pos = (known?.skills.length ?? 0) + 1;
    const position =
      Config.Data.ZhaoShiSchoolPosition.find((row) => row.school === school && row.pos === pos) ?? fail('ErrParam');
    spend(player, position.cost as Items);
    // A val of 0 means that no art sits here yet.
    const mat = { key: position.id, val: 0 };
    if (known) known.skills.push(mat);
    else record.schoolInfo.push({ school, skills: [mat] });
    return { school, index: position.id };
  },

  zhaoShiAddSkill(player, { skillId = 0, index }) {
    mustBeHeld(player, 'ZHAOSHI');
    const record = teach(player);
    const mats = record.schoolInfo.flatMap(({ skills }) => skills);
    const mat = known(mats.find(({ key }) => key === index));
    if (!player.allinfo.skill.skills.some(({ tplId }) => tplId === skillId)) fail(unknownArt);
    // An art teaches in one place at a time: it leaves its old seat, in whatever school, before it
    // takes the new one.
    for (const each of mats) if (each.val === skillId) each.val = 0;
    mat.val = skillId;
    const arts = mats.filter(({ val }) => val).length;
    // Only a rise above the old maximum counts. Going from 2 to 3 arts adds 1; taking one out and
    // seating it again adds nothing.
    if (arts > record.mostArts) did(player, Deed.teaching, arts - record.mostArts);
    record.mostArts = Math.max(arts, record.mostArts);
    return { skillId, index };
  },

  zhaoShiScore(player) {
    mustBeHeld(player, 'ZHAOSHI');
    const record = teach(player);
    const waiting = record.waiting || fail(noScore);
    // Emptied before collect adds the same amount to score, otherwise the contest would count it
    // in both fields.
    record.waiting = 0;
    return collect(player, waiting);
  },

  /** An hour at once. */
  zhaoShiFastBuyScore(player) {
    mustBeHeld(player, 'ZHAOSHI');
    const score = lessonScore(player) || fail('ErrParam');
    spend(player, [Config.Data.ZhaoShiConst.buyScoreCost]);
    // Goes straight to score, so neither waiting nor scoreAddMax matters. With 10 a lesson and
    // preAddScoreSec at 600 it is 10 * 7200 / 600 = 120.
    return collect(player, Math.round((score * 7200) / Config.Data.ZhaoShiConst.preAddScoreSec));
  },

  zhaoShiPray(player, { times = 1 }) {
    mustBeHeld(player, 'ZHAOSHI');
    if (![1, 6].includes(times)) fail('ErrParam');
    spend(player, [[Config.Data.ConstItemId.BuBi, times]]);
    // The prayers run one after the other on the same record. With near at 3, the third of six is
    // the one that is due.
    const rewards = Array.from({ length: times }, () => pray(player));
    const { prayLimit, near } = schools(player);
    return { rewards, prayLimit, prayBaseLimit: near };
  },
} satisfies Handlers;

export const commands: Record<string, Command> = {
  GmLessons: {
    page: '活动',
    rows: () => [{ name: '授业', tips: '各派都讲过这么多课了', param: '6', choices: [['六课', '6']] }],
    run(player, lessons) {
      const record = teach(player);
      // The sum may pass scoreAddMax here, but zhaoShiInfo below runs teach, which cuts it back
      // before it is sent.
      record.waiting += numberIn(lessons) * lessonScore(player);
      push(player, { zhaoShiInfo: handlers.zhaoShiInfo(player) });
    },
  },
};
