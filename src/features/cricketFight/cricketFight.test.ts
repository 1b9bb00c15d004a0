/*
 * These tests play cricket fights through `calls.cricketFight.show` and check what the ring, the
 * result panel and `onClose` do. Each test builds a report from the small helpers below and hands
 * it over. It then steps the shared clock with `until` until the screen reaches the state it wants
 * to check. The clock and the login data are set up again before every test, so the helpers must
 * read `time` when they run.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { calls } from '../../app';
import { Config } from '../../config';
import { runAccountChange, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import type { GamerCricketBattleRoundDTO } from '../../proto';
import { PanelManager } from '../../ui';
import { play } from '../../widgets/testing';

const [mine, his, third] = [4080001, 4080002, 4080003];
let time: HandClock;

beforeEach(async () => {
  ({ time } = await play('cricketFight', 'fight'));
  setLoginData({ role: { base: { id: 7, level: 20 } } });
});

/**
 * Death follows from endurance: 0 gives `isDead: true`, and 60 gives `false`.
 */
const state = (cricketId: number, endurance: number, momentum = 50) => ({
  cricketId,
  endurance,
  enduranceInit: 100,
  momentum,
  level: 12,
  isDead: !endurance,
});
/**
 * The change is signed, as a loss: `hurt(-40)` is told as 40 in the words. `as const` keeps the
 * attribute type a literal.
 */
const hurt = (changeValue: number) => ({ attributeType: 'ATTR_ENDURANCE', changeValue }) as const;
/**
 * One full bout in three events. The attacker loses 40 and flees, yet the defender ends with 0
 * endurance, so the attacker wins the bout.
 */
const bout = (round: number, atkID: number, defID: number): GamerCricketBattleRoundDTO[] => [
  { battleType: 'BT_ROUND_START', round, atk: state(atkID, 100), def: state(defID, 100) },
  {
    battleType: 'BT_ATTACK',
    atk: state(atkID, 60, 29),
    def: state(defID, 100, 71),
    atkAttrList: hurt(-40),
    AtkIsFlee: true,
  },
  { battleType: 'BT_ROUND_END', atk: state(atkID, 60), def: state(defID, 0) },
];
const lineup = (...ids: number[]) => ids.map((cricketId) => ({ cricketId }));
/**
 * The cast hides a missing panel, so call this only while the fight is open.
 */
const view = () => (PanelManager.getPanel('PanelFightCuZhi') as import('./PanelFightCuZhi').PanelFightCuZhi).panel;
const resultOf = (key: 'PanelFightWinItemGet' | 'PanelFightResFailGet') => PanelManager.getPanel(key);

/** Turns the clock until something holds; tells the seconds. */
function until(isSo: () => unknown, most = 60) {
  // The condition is checked before each step of 50 ms, so one that already holds returns 0 and
  // leaves the clock alone. After `most` seconds of played time it throws instead of hanging.
  for (let seconds = 0; seconds < most; seconds += 0.05) {
    if (isSo()) return seconds;
    time.advance(50);
  }
  throw new Error('It does not come');
}

test('a fight is played bout by bout, tells its result, and leads back once', () => {
  const onClose = vi.fn();
  const roundList = [{ battleType: 'BT_BEGIN' } as const, ...bout(1, mine, his), ...bout(2, mine, third)];
  calls.cricketFight!.show(
    { atkList: lineup(mine), defList: lineup(his, third), roundList, atkIsWin: true },
    { score: 12, onClose },
  );
  time.advance(100);
  until(() => view().c_ani_is_yes);
  // The first opponent has left his jar for the ring, so icon 4 is empty ('yes'), while the third
  // cricket still waits in icon 5 ('no').
  expect([view().c_time.page, view().comIcon4.c_up.page, view().comIcon5.c_up.page]).toEqual(['one', 'yes', 'no']);
  until(() => view().tfWords.text.includes('被追咬伤血40'));
  expect(view().barMoment.bar_ctrl.tfNumberBelow.text).toBe('28%');
  until(() => view().c_win_is_yes);
  expect([view().comIcon1.c_win.page, view().comIcon4.c_win.page]).toEqual(['yes', 'no']);
  until(() => view().c_ani_is_yes);
  expect(view().c_time.page).toBe('five');
  until(() => resultOf('PanelFightWinItemGet'));
  // `onClose` belongs to the end of the whole sequence: it must stay silent while the result is
  // open, and come exactly once when that is hidden.
  expect(onClose).not.toHaveBeenCalled();
  resultOf('PanelFightWinItemGet')!.hide();
  expect([PanelManager.getPanel('PanelFightCuZhi'), onClose.mock.calls.length]).toEqual([null, 1]);
});

test('a feature works on its own cricket, or as a curse on the other', () => {
  // A row without `buffTarget` counts as 0, a buff for its own side; 1 marks a curse.
  const [blessing, curse] = [0, 1].map(
    (side) => Config.Data.CricketBuff.find((row) => (row.buffTarget ?? 0) === side)!,
  );
  const roundList: GamerCricketBattleRoundDTO[] = [
    bout(1, mine, his)[0],
    {
      battleType: 'BT_TRIGGER_SKILL',
      atk: state(mine, 100, 80),
      def: state(his, 100, 20),
      atkTriggerSkill: { skillId: 1, buffList: [{ buffId: blessing.id }, { buffId: curse.id, round: 3 }] },
    },
    ...bout(1, mine, his).slice(1),
  ];
  calls.cricketFight!.show({ atkList: lineup(mine), defList: lineup(his), roundList, atkIsWin: true });
  const { listDown, listUp, barMoment, tfWords } = view();
  until(() => tfWords.text.includes(curse.name));
  until(() => listUp.numItems);
  // The attacker's skill carries both buffs, but they part: the blessing lands in the lower list,
  // the curse in the upper one with its 3 rounds written as a numeral.
  expect([listDown.numItems, listUp.childAt(0)!.tfTime.text, barMoment.value]).toEqual([1, '三', 80]);
  until(() => resultOf('PanelFightWinItemGet'));
});

test('of fights that come together each is seen to its result, unless the player leaves the game', () => {
  const closed: string[] = [];
  // All three are asked for before the clock moves, so the later ones have to wait for the fight
  // panel to close.
  for (const name of ['first', 'second', 'third']) {
    const report = { atkList: lineup(mine), defList: lineup(his), roundList: bout(1, mine, his), atkIsWin: true };
    calls.cricketFight!.show(report, { onClose: () => closed.push(name) });
  }
  for (const name of ['first', 'second']) {
    until(() => resultOf('PanelFightWinItemGet')?.isShowing);
    resultOf('PanelFightWinItemGet')!.hide();
    expect(closed.at(-1)).toBe(name);
  }
  until(() => resultOf('PanelFightWinItemGet')?.isShowing);
  // Leaving while the third result is open must clear it too, and a further second must bring no
  // panel back.
  runAccountChange(true);
  time.advance(1000);
  expect(PanelManager.panelList).toEqual([]);
});
