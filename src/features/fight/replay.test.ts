/*
 * Plays whole battles from made-up reports and checks the steps they take through the graph, what
 * the panel shows and how they end. `watch` starts a battle and spies on the runner, so that each
 * handler it passes to is noted by the number of its slot: '8' is h8, the start of a turn. The
 * tests turn the clock until a step or the result, then compare steps, data, clips or sounds. The
 * numbers are those of the table in core/graph.ts, so a changed path there changes the expected
 * roads here.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LongTools, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { Datas, GameSeting, runAccountChange, setLoginData } from '../../data';
import { bundles, hostEvents } from '../../engine';
import type { HandClock } from '../../engine/testing';
import type {
  BattleActionResultDTO,
  BattleBuffDTO,
  BattleResultDTO,
  BattleSkillDTO,
  SkillEffectDTO,
} from '../../proto';
import { PanelManager, PanelNames, SpineResLoad } from '../../ui';
import { play } from '../../widgets/testing';
import { FightRunnerCtrl } from './FightRunnerCtrl';
import { PanelFightMain } from './PanelFightMain';

const long = LongTools.numberToLong;
/** Rows of the table `KungFuBuff`. */
const [burning, frozen, shield, follow, rising] = [1, 2, 5, 21, 24];
let time: HandClock;

beforeEach(async () => {
  ({ time } = await play('fight'));
  bundles.load('localRemoteRes', (_, bundle) => bundles.register('localRemoteRes', bundle!));
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1160 } }, allinfo: { stage: { stageId: 2004 } } });
  // Most battles are fought so fast that they are over in few frames.
  Config.Data.ConstClient.fightPlaySpeed = [1, 6];
  // Picks the second speed, 6. Tests that watch single moments set 0 instead and get speed 1,
  // where the seconds of a clip equal those of the clock.
  GameSeting.fightPlaySpeed = 1;
  time.advance(200);
});
afterEach(() => vi.restoreAllMocks());

const hit = (actorId: number, val: number, left: number, more: SkillEffectDTO = {}): SkillEffectDTO => ({
  actorId,
  hpVal: { type: 'P_Hp', val: long(-val), finalVal: long(left) },
  ...more,
});
/**
 * A blow that the shield takes: val is what the shield loses and finalVal what is left of it, not
 * of the health.
 */
const broken = (actorId: number, val: number, left: number): SkillEffectDTO => ({
  actorId,
  hpVal: { type: 'p_Shield', val: long(-val), finalVal: long(left) },
});
const blow = (actorId: number, ...effects: SkillEffectDTO[]): BattleActionResultDTO => ({
  actorId,
  skill: [{ effects }],
});
const counter = (actorId: number, ...effects: SkillEffectDTO[]) => ({ ...blow(actorId, ...effects), fightBack: true });
const art = (actorId: number, skillId: number, more: BattleSkillDTO): BattleActionResultDTO => ({
  actorId,
  skill: [{ skillId, ...more }],
});
/**
 * Unlike in hit, the sign stays as given: -20 is a loss and 40 a gain.
 */
const change = (type: 'P_Hp' | 'p_Shield', val: number, left: number) => ({
  changeVal: [{ type, val: long(val), finalVal: long(left) }],
});

/**
 * Each further argument is the list of turns of one round. Without any, the battle has fighters
 * but no rounds.
 */
const battle = (win: boolean, ...rounds: BattleActionResultDTO[][]): BattleResultDTO => ({
  win,
  attacker: {
    id: 7,
    name: '沈砚秋',
    skin: {},
    level: 30,
    maxHp1: long(100),
    skills: [{ tplId: 1011 }, { tplId: 2014 }],
  },
  defender: { id: 1, name: '偷炭老贼', monsterId: 11001, maxHp1: long(90) },
  rounds: rounds.map((turns) => ({ turns })),
});

const turnUntil = (what: string, isSo: () => boolean) => time.until(what, isSo, { most: 30_000, step: 20 });

/** Begins a battle and notes the steps that it takes, how it ends, and after how many seconds. */
function watch(report: BattleResultDTO) {
  const runner = FightRunnerCtrl.instance;
  // Turns the record around, from handler to slot. It works by identity, since several slots hold
  // handlers of the same class.
  const slots = new Map(Object.entries(runner.nodes).map(([slot, node]) => [node, slot]));
  const steps: string[] = [];
  vi.spyOn(runner, 'passTo').mockImplementation((node) => {
    // Drops the h, so h15 is noted as 15. A branch that ends has no next handler and leaves no
    // entry.
    if (node) steps.push(slots.get(node)!.slice(1));
    // The method of the class is fetched from the prototype, because runner.passTo is the spy
    // itself and would call itself without end.
    Object.getPrototypeOf(runner).passTo.call(runner, node);
  });
  const seen = { end: '', seconds: 0 };
  const end = (how: string) => () => {
    // Appends instead of setting, so that a result which came twice would read 'wonwon' and fail
    // the test.
    seen.end += how;
  };
  FightRunnerCtrl.replay(report, 1, { onWin: end('won'), onLose: end('lost') });
  return {
    data: runner.data,
    steps,
    seen,
    /** Until the report has come to a step, or to its end. */
    until(step?: string) {
      const from = time.ticks();
      time.until(
        step ? `step ${step} of the battle` : 'the end of the battle',
        () => seen.end || (step && steps.includes(step)),
        { most: 40_000 },
      );
      seen.seconds += (time.ticks() - from) / 1000;
      // Allows chaining from watch. Called bare, after it was taken out of the object, until
      // returns undefined, so such calls use only what was taken out before.
      return this;
    },
    /** From the first turn to the result. */
    get road() {
      // Computed anew on each reading, so destructuring it fixes the road at that moment, which
      // has to be after until.
      return steps.slice(steps.indexOf('8')).join(' ');
    },
  };
}

test('a battle enters, takes its road, and comes to its result', () => {
  GameSeting.fightPlaySpeed = 0;
  const { steps, seen } = watch(battle(true, [blow(7, hit(1, 90, 0))])).until();
  // h4 splits into two branches, so both entrances mix: 45 and 3 begin one after the other, then 1
  // ends the defender's branch while 6 leads the attacker's on to the first round.
  const setUp = '0 92 2 89 86 4 45 3 1 6 5 35 7 87 36';
  // The blow takes all 90 points, so 29 goes to 30. h58 lets this branch run out before it starts
  // the other at 24, and with no round left 40 leads to 71.
  const turn = '8 34 37 20 84 42 19 96 99 15 50 61 58 29 30 24 54 55 38 95 32 41 40 71';
  expect([steps.join(' '), seen.end]).toEqual([`${setUp} ${turn}`, 'won']);
});

const entry = '8 34 37 20 84 42 19';
const next = '38 95 32 41';
/**
 * A blow that the target survives unstunned: 29 and 25 both take outFalse, and 18 plays the hit.
 * 24, 54 and 55 are the second branch of h58.
 */
const plain = '50 61 58 29 25 18 24 54 55';
const dodged = '50 61 60 22 54';
const roads: Record<string, [BattleActionResultDTO[], road: string]> = {
  'a dodge, then the blow of who has dodged': [
    [blow(7, { actorId: 1, dodge: true }), blow(1, hit(7, 10, 90))],
    `${entry} 96 99 15 ${dodged} ${next} ${entry} 101 97 ${plain}`,
  ],
  'a parried blow and what answers it': [
    [blow(7, hit(1, 5, 85)), counter(1, hit(7, 10, 90))],
    `${entry} 96 99 100 ${plain} ${next} ${entry} 44 ${plain}`,
  ],
  'an art of three blows, the last of which stuns': [
    [art(7, 1011, { effects: [hit(1, 9, 81), hit(1, 9, 72), hit(1, 9, 63, { confuse: true })] })],
    `${entry} 98 88 47 ${plain} ${plain} 50 61 58 29 25 76 24 54 55`,
  ],
  'an art of one blow that strikes three times, and fells with the last stroke': [
    [art(7, 1014, { effects: [hit(1, 100, 0)] })],
    `${entry} 98 88 47 ${plain} ${plain} 50 61 58 29 30 24 54 55 38`,
  ],
  'an art of one blow that strikes three times, and leaves the foe stunned': [
    [art(7, 1014, { effects: [hit(1, 10, 80)], postBuffs: [{ actorId: 1, buffId: frozen }] })],
    `${entry} 98 88 47 ${plain} ${plain} 50 61 58 29 25 76 24 54 55 38`,
  ],
  'an art of more blows than strokes': [
    [art(7, 1014, { effects: [9, 8, 7, 6].map((tens) => hit(1, 10, 10 * tens - 10)) })],
    `${entry} 98 88 47 ${plain} ${plain} ${plain} ${plain} 38`,
  ],
  'a shield that bursts before the blow': [
    [blow(7, broken(1, 20, 0), hit(1, 10, 80))],
    `${entry} 96 99 15 ${plain} ${plain}`,
  ],
  'somebody who comes to himself': [[{ actorId: 1 }], `${entry} 80 32 41 40`],
  'two blows in one turn': [
    [{ actorId: 7, skill: [{ effects: [hit(1, 9, 81)] }, { effects: [hit(1, 9, 72)] }] }],
    `${entry} 96 99 15 ${plain} 38 95 32 84 42 19 96 99 15 ${plain}`,
  ],
  'buffs without a blow': [
    [{ actorId: 7, skill: [{ postBuffs: [{ actorId: 7, buffId: shield }] }] }],
    `${entry} ${next}`,
  ],
};

test.each(Object.entries(roads))('%s', (_, [turns, road]) => {
  const { road: taken, seen } = watch(battle(false, turns)).until();
  // The table gives only the beginning of a road, so the road taken is cut to that length. Its
  // last five characters, '40 71', prove that the battle came to an end, and 'lost' follows from
  // win being false, even where the foe was felled.
  expect([taken.slice(0, road.length), taken.slice(-5), seen.end]).toEqual([road, '40 71', 'lost']);
  expect(seen.seconds).toBeLessThan(10);
});

test('of a parried blow that goes through a shield the harm is seen', () => {
  const { data } = watch(battle(false, [blow(7, broken(1, 20, 0), hit(1, 5, 85)), counter(1, hit(7, 10, 90))])).until(
    '44',
  );
  expect([data.rightHpNow, data.rightHuDun]).toEqual([85, 0]);
});

test('a blow is heard where it lands, a parried one where the weapons meet, of a missed art one, and nothing under the result', () => {
  let heard: string[] = [];
  vi.spyOn(SoundPlayer, 'playEffect').mockImplementation((name = '') => {
    if (/^(sd_|blow)/.test(name)) heard.push(name.replace('sd_', ''));
  });
  // The art would strike three times.
  const missed = art(7, 1011, { effects: [{ actorId: 1, dodge: true }] });
  const blows = [blow(7, hit(1, 5, 85)), counter(1, hit(7, 10, 90)), missed, blow(7, hit(1, 85, 0))];
  const { data } = watch(battle(true, blows));
  turnUntil('the result', () => data.isPlayComplete);
  // The first swing is parried with a block, the answer lands as a blow, the missed art gives a
  // single swing for its three strokes, and the last blow is followed by the fall.
  expect(heard.join(' ')).toBe('land swing block swing blow swing swing blow fall');
  heard = [];
  time.advance(3000);
  expect(heard).toEqual([]);
});

test('an art from afar that is dodged flies past, and the fight goes on when both stand again', () => {
  GameSeting.fightPlaySpeed = 0;
  const missed = art(7, 2014, { effects: [{ actorId: 1, dodge: true }] });
  const { data, steps, until } = watch(battle(true, [missed, blow(1, hit(7, 10, 90))])).until('22');
  const { leftRole, rightRole } = data;
  // Its next stroke would fall now.
  time.advance(200);
  expect([leftRole!.art!.isDisposed, steps.includes('38')]).toEqual([true, false]);
  const secondsLeft = Math.max(...[leftRole!, rightRole!].map(({ ani }) => ani.skeleton.timeLeft));
  const from = time.ticks();
  until('38');
  // One decimal means a difference of less than 0.05 seconds between the wait and the longer of
  // the two clips.
  expect((time.ticks() - from) / 1000).toBeCloseTo(secondsLeft, 1);
});

test('who strikes after a dodge is parried when his blow falls', () => {
  GameSeting.fightPlaySpeed = 0;
  const dodged = blow(1, { actorId: 7, dodge: true });
  const { data } = watch(battle(true, [dodged, blow(7, hit(1, 5, 85)), counter(1, hit(7, 10, 90))]));
  let frames = 0;
  let [parried, harmed] = [0, 0];
  vi.spyOn(SoundPlayer, 'playEffect').mockImplementation((name) => {
    if (name === 'sd_block') parried = frames;
  });
  turnUntil('the harm', () => {
    frames++;
    // Holds the first frame with the harm, as the health stays at 85 for the frames after it.
    if (data.rightHpNow === 85) harmed ||= frames;
    return !!parried && !!harmed;
  });
  // A frame is one step of 20 ms, so sound and harm may lie 40 ms apart at the most.
  expect(Math.abs(parried - harmed)).toBeLessThan(3);
});

const withBuffs = (buffs: BattleBuffDTO[], turns: BattleActionResultDTO[] = []): BattleResultDTO => ({
  ...battle(false),
  rounds: [{ buffs, turns }, { turns: [blow(7, hit(1, 1, 89))] }],
});

test('buffs are worn, pile up, are dispersed and run out; what they cost shows', () => {
  GameSeting.fightPlaySpeed = 0;
  const burn: BattleBuffDTO = { actorId: 1, fromId: 7, buffId: burning };
  const { data } = watch({
    ...battle(true),
    buffs: [{ actorId: 7, buffId: shield, ...change('p_Shield', 40, 40) }],
    rounds: [
      {
        buffs: [{ actorId: 1, buffId: follow, ...change('P_Hp', -20, 70) }],
        turns: [
          {
            actorId: 7,
            leftBuffs: [shield],
            skill: [{ effects: [hit(1, 10, 60)], postBuffs: [burn, burn, { ...burn, buffId: frozen }] }],
          },
          { actorId: 1, leftBuffs: [burning] },
          {
            actorId: 7,
            leftBuffs: [],
            skill: [{ effects: [hit(1, 10, 50)], disperseBuffs: [{ key: 1, val: burning }] }],
          },
          { actorId: 1 },
        ],
      },
    ],
  }).until('86');
  const worn = () => {
    const { listBuffLeft, listBuffRight } = data.panel;
    return [listBuffLeft, listBuffRight].map((list) =>
      list
        .rows()
        .map(({ tf, tfCount }) => tf.text + tfCount.text)
        .join(),
    );
  };
  const lasting = () => [data.leftRole!, data.rightRole!].map((role) => role.delayBuffAniList.length);
  const at = (turn: number) => {
    turnUntil(`turn ${turn}`, () => data.curTurnIdx >= turn || data.isPlayComplete);
    return [...worn(), data.rightHpNow];
  };
  turnUntil('a shield', () => data.leftHuDun > 0);
  expect(worn()).toEqual(['盾', '']);
  expect(data.leftHpBar.barHuDun.visible).toBe(true);
  // Two burns pile up to 火2, and 60 is left: 90, less 20 for the buff of the round and 10 for the
  // blow.
  expect(at(1)).toEqual(['盾', '火2', 60]);
  expect(lasting()).toEqual([1, 2]);
  time.advance(600);
  expect(lasting()).toEqual([0, 1]);
  // By then turn 2 has left actor 7 without buffs and dispersed the burning of actor 1, and its
  // blow took 10 more.
  expect(at(3)).toEqual(['', '', 50]);
});

test('whoever rises again has fallen before, and stands before the fight goes on', () => {
  GameSeting.fightPlaySpeed = 0;
  const rise: BattleBuffDTO = { actorId: 1, buffId: rising, revive: true, ...change('P_Hp', 30, 30) };
  const fatal = { actorId: 7, skill: [{ effects: [hit(1, 90, 0)], postBuffs: [rise] }] };
  const { data, until, seen } = watch(battle(true, [fatal], [blow(7, hit(1, 30, 0))])).until('86');
  const clips = new Map<string, number>();
  turnUntil('the second round', () => {
    const { animation, timeLeft } = data.rightRole!.ani.skeleton;
    // A Map keeps a key where it was first put, so the order is that in which clips first
    // appeared, while the value is the time left when each was last seen.
    clips.set(animation, timeLeft);
    return data.curRoundIdx > 0;
  });
  expect([...clips.keys()].slice(-2)).toEqual(['f_lose', 'f_revive']);
  // He stands before anybody acts.
  expect(clips.get('f_revive')).toBeLessThan(0.05);
  expect(data.rightHpNow).toBe(30);
  until();
  expect(seen.end).toBe('won');
});

test('who dies of his wounds falls once, and the other one enjoys his victory', () => {
  const wounded: BattleResultDTO = {
    ...battle(true),
    rounds: [{ buffs: [{ actorId: 1, buffId: burning, ...change('P_Hp', -90, 0) }], turns: [] }],
  };
  const { data, until } = watch(wounded).until('86');
  const clips = [data.leftRole!, data.rightRole!].map(({ ani }) => vi.spyOn(ani.skeleton, 'setClip'));
  until();
  // The second argument of setClip is the name of the clip; other clips are filtered out, so a
  // second fall would show as a second entry.
  const ends = clips.map(({ mock }) => mock.calls.map(([, clip]) => clip).filter((clip) => /f_win|f_lose/.test(clip)));
  expect(ends).toEqual([['f_win'], ['f_lose']]);
});

const odd: Record<string, BattleResultDTO> = {
  'no rounds': { ...battle(false), rounds: undefined },
  'nobody to fight': { ...battle(false, [blow(7, hit(1, 1, 89))]), defender: undefined },
  'unknown arts, buffs and fighters': battle(
    false,
    [
      art(7, 99999, {
        effects: [hit(1, 1, 89)],
        preBuffs: [{ buffId: 98765, actorId: 1 }],
        postBuffs: [{ buffId: 98765 }],
      }),
    ],
    [blow(55, hit(66, 1, 89))],
  ),
  'turns without anything': battle(false, [{}, { actorId: 1, skill: [{}] }, { actorId: 7, fightBack: true }]),
  'rounds of buffs alone': withBuffs([{ actorId: 7, buffId: follow, ...change('P_Hp', -100, 0) }]),
  'what no report may hold': battle(false, [null as never], [blow(7, null as never)]),
};

test.each(Object.entries(odd))('a report with %s has its result within seconds', (_, report) => {
  const { seen } = watch(report).until();
  expect(seen.end).toBe('lost');
  expect(seen.seconds).toBeLessThan(16);
});

test('figures that lack their clips fight all the same', () => {
  const report = battle(
    true,
    [blow(7, hit(1, 10, 80)), blow(1, hit(7, 10, 90))],
    [art(7, 1011, { effects: [hit(1, 80, 0)] })],
  );
  const { data, seen, until } = watch(report);
  until('86');
  // The figures exist by step 86. Removing keys during the walk is allowed for a Map, and f_idle
  // alone remains.
  for (const role of [data.leftRole!, data.rightRole!])
    for (const clip of role.ani.skeleton.data!.clips.keys())
      if (clip !== 'f_idle') role.ani.skeleton.data!.clips.delete(clip);
  until();
  expect(seen.end).toBe('won');
  expect(seen.seconds).toBeLessThan(16);
});

test('a battle waits for a player who looks elsewhere, and goes on where it stood', () => {
  const shown = watch(battle(true, [blow(1, hit(7, 10, 90)), blow(7, hit(1, 90, 0))])).until('8');
  const isAway = vi.spyOn(hostEvents, 'isAway', 'get').mockReturnValue(true);
  time.advance(2000);
  // A copy, because the list itself would grow along and equal itself in any case.
  const stood = [...shown.steps];
  time.advance(6000);
  expect(shown.steps).toEqual(stood);
  isAway.mockReturnValue(false);
  hostEvents.emit('resume');
  // The spaces around 8 keep 58 and 98 from passing for a second turn.
  expect(shown.until().road).toMatch(/^8 .* 8 .* 71$/);
});

const full = battle(
  true,
  [blow(7, hit(1, 10, 80)), blow(1, { actorId: 7, dodge: true })],
  [art(7, 1011, { effects: [hit(1, 80, 0)] })],
);

test.each(['92', '2', '3', '22', '47', '95'])('a battle is over at step %s when it is skipped there', (step) => {
  const { seen, until } = watch(full);
  until(step);
  FightRunnerCtrl.skip();
  FightRunnerCtrl.skip();
  time.advance(1000);
  expect(seen.end).toBe('won');
});

test('another battle, or another player, leaves nothing of a battle behind', () => {
  const first = watch(full).until('15');
  const second = watch(battle(false, [blow(1, hit(7, 10, 90))]));
  const { data } = second;
  expect(data.fightData!.win).toBe(false);
  second.until();
  expect([first.seen.end, second.seen.end]).toEqual(['', 'lost']);
  PanelFightMain.hide();
  expect([data.fightData, data.isInFightScene, SpineResLoad.recordResList]).toEqual([null, false, []]);

  const music = vi.spyOn(SoundPlayer.inst, 'play');
  // Once while the battle is being set up and once when its result is due; in both cases no
  // callback may come any more.
  for (const step of ['2', '71']) {
    const { seen, until } = watch(full);
    until(step);
    runAccountChange(true);
    expect(music.mock.lastCall).toEqual([SoundPlayer._bg]);
    time.advance(2000);
    expect([seen.end, PanelManager.getPanel(PanelNames.PanelFightMain), data.fightData]).toEqual(['', null, null]);
  }
});

test('the bar of a boss shows how far it is to the next reward, and how much a shield is worth', () => {
  const { data } = watch({ ...battle(false, [blow(7, hit(1, 1, 89))]), type: 'BT_CJG' }).until('7');
  vi.spyOn(Config.Data, 'CjgDrop', 'get').mockReturnValue([100, 200, 300].map((hp) => ({ hp })) as never);
  data.updateHpMax(1000, 1);
  const bar = () => [data.rightHpBar.title, data.cjgBoxIdx];
  data.updateHpNow(750, 0, 1);
  // Of 1000 points 250 are gone: 100 paid for the first reward and 150 of the 200 for the next, so
  // 50 are still to go and the index is 1.
  expect(bar()).toEqual(['50/200', 1]);
  data.updateHpNow(100, 0, 1);
  // 900 lost is more than all 600, so nothing is left to go and the index stops behind the last
  // reward.
  expect(bar()).toEqual(['0/300', 3]);
  data.updateHpNow(800, 500, 1);
  // Health and shield together make 1300 of 1000, and the bar is not capped at 1.
  expect([data.rightHpBar.max, data.rightHpBar.barHuDun.fillAmount]).toEqual([1000, 1.3]);
});

test('what may be skipped depends on the kind of the battle and on the player', () => {
  const { data } = FightRunnerCtrl.instance;
  const least = (type: BattleResultDTO['type'], level: number) => {
    data.fightData = { type };
    Datas.role.base.level = level;
    return data.getSkipFightNeedRound();
  };
  // In the arena the round sinks from 3 to 2 between levels 9 and 10 and to 1 by level 30; a
  // battle without a type stays at 3.
  expect([least('BT_ARENA', 30), least('BT_ARENA', 10), least('BT_ARENA', 9), least(undefined, 30)]).toEqual([
    1, 2, 3, 3,
  ]);
});

test('the fight of a story needs nobody: no curtain, no numbers, and its screen closes by itself', () => {
  const report = battle(true, [blow(7, hit(1, 90, 0))]);
  const { data } = FightRunnerCtrl.createInstance();
  Object.assign(data, { fightData: report, isGuide: true, speed: 6 });
  FightRunnerCtrl.runInstance();
  const seen = new Set<string>();
  turnUntil('the end of the story', () => {
    if (PanelManager.getPanel(PanelNames.PanelAniNormal)?.onStage) seen.add('curtain');
    if (data.flyTfMap.cuting.length) seen.add('number');
    if (PanelManager.getPanel(PanelNames.PanelFightMain)?.onStage) seen.add('battle');
    return !data.isInFightScene;
  });
  // The set collects what was on the screen in any of the checks, so 'battle' alone rules out
  // curtain and numbers. Speed and report are still as they were set.
  expect([...seen, data.speed, data.fightData === report]).toEqual(['battle', 6, true]);
  expect(PanelManager.getPanel(PanelNames.PanelFightMain)).toBeNull();
  // The next battle is the player's own again.
  expect(watch(report).until().seen.end).toBe('won');
});
