/*
 * Checks which entries at home carry a dot for a given player state. `dotsOf` logs in a player for
 * whom nothing waits, lays the state of one case over him, opens home and returns the names of the
 * lit entries. The table below then compares these names exactly, so a dot too many fails as much
 * as a missing one.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, setLoginData } from '../../../data';
import type { AllInfoDTO, GamerLoginGetDataS2C } from '../../../proto';
import { BasePanel, openPanel, type PanelKey, registerPanels, shownPanel } from '../../../ui';
import { updateDots } from '../../../widgets/homeDot';
import { play } from '../../../widgets/testing';

const long = LongTools.numberToLong;
/**
 * These panels get bare classes, without any behaviour of their own.
 */
const built: PanelKey[] = ['PanelFriends', 'PanelGang', 'PanelYwt', 'PanelYxl', 'PanelTongJiLing'];
built.push('PanelFightCjg', 'PanelFightNyg', 'PanelZxlNew', 'PanelFightLjf');

let time: { advance(ms: number): void };
beforeEach(async () => {
  ({ time } = await play('main', 'world', 'item', 'kungfu', 'mail', 'meridians'));
  for (const PanelKey of built) registerPanels({ [PanelKey]: class extends BasePanel {} });
}, 60_000);

/** The dots at home of a player for whom nothing waits but this. */
function dotsOf({ allinfo, role, ...more }: GamerLoginGetDataS2C, level = 1) {
  // A case may override id, level and realm through `role.base`.
  const base = { id: 7, level, realmId: 1010, ...role?.base };
  const gangdata = { gang: { level: 1 }, records: [{ id: 7 }], info: { buyCount: 1 } };
  const numberRecord = { bookAdCount: 3 };
  // Free goods count as already bought up to their limit, so that none of them is left to fetch.
  const free = Config.getShopItems_type(3).filter(({ payType }) => !payType);
  // The order of the spreads matters: what a case brings replaces the quiet defaults before it.
  // `base` comes after `role`, or the case's bare base would push out the merged one.
  setLoginData({
    time: { timestamp: long(1_800_000_000) },
    numberRecord,
    ShopInfo: free.map(({ id, limitNum }) => ({ key: id, val: limitNum })),
    ...more,
    role: { mainTask: { taskId: 1001 }, ...role, base },
    allinfo: { gangdata, ...allinfo },
  });
  Datas.mailList = [];
  openPanel('PanelMain');
  time.advance(500);
  updateDots();
  const { comTabs, comRankLevel, ...home } = shownPanel('PanelMain')!.panel;
  const { btnLevel, btnBag, btnGongFa, btnFriends, btnJingmai, btnMailEnter } = home;
  const { btnMain, btnGroup, btnBiwu, btnJianghulu } = comTabs;
  // The order here is the order of the result: home entries first, then the tabs. Expected lists
  // must keep to it.
  const all = { btnLevel, btnBag, btnGongFa, btnFriends, btnJingmai, btnMailEnter, btnTupo: comRankLevel.btnTupo };
  const lit = Object.entries({ ...all, btnMain, btnGroup, btnBiwu, btnJianghulu }).filter(
    ([, { c_hint }]) => c_hint.page === 'yes',
  );
  return lit.map(([name]) => name);
}

const items = (...ids: number[]): AllInfoDTO => ({ items: ids.map((tplId) => ({ tplId, count: long(1) })) });

// Columns are the title, the login data, the level and the lit entries. Many rows come in pairs
// that differ in one thing: a token of 4020220 lights nothing in the arena at level 11, but does
// at 12.
test.each<[string, GamerLoginGetDataS2C, number, string[]]>([
  ['nothing', {}, 1, []],
  ['a chapter is through', { allinfo: { stage: { stageId: 2005 } } }, 1, ['btnLevel']],
  ['its reward is taken', { allinfo: { stage: { stageId: 2005, chepterRewards: [2005] } } }, 1, []],
  ['an invitation for companions', { allinfo: items(4020250) }, 9, ['btnFriends', 'btnMain']],
  ['a meeting for an advertisement', { numberRecord: { bookAdCount: 2 } }, 9, ['btnFriends', 'btnMain']],
  ['breath to gather', { allinfo: items(4020230) }, 11, ['btnJingmai', 'btnMain']],
  ['a trial is done', { role: { realmTasks: [{ taskId: 2011, progress: long(9999) }] } }, 1, ['btnTupo', 'btnMain']],
  ['the trial is paid', { role: { realmTasks: [{ taskId: 2011, progress: long(9999), drawed: true }] } }, 1, []],
  ['the main task is done', { role: { mainTask: { taskId: 1001, progress: long(3) } } }, 1, ['btnMain']],
  ['a full box', { Exercise: { GainItemCount: [{ key: 4010040, val: 88 }] } }, 1, []],
  ['no guild', { allinfo: { gangdata: {} } }, 10, ['btnMain', 'btnGroup']],
  // At these levels the entries for events at home have dots, too.
  ['a token before the arena opens', { allinfo: items(4020220) }, 11, ['btnMain']],
  ['a token for the arena', { allinfo: items(4020220) }, 12, ['btnMain', 'btnBiwu']],
  ['bounties', {}, 20, ['btnMain', 'btnBiwu']],
])('%s', (_, state, level, lit) => {
  expect(dotsOf(state, level)).toEqual(lit);
});
