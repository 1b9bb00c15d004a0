/*
 * Tests icons, drops and milestones by tapping them and looking at what the tap opened. Screens do
 * not really open: beforeEach replaces PanelManager.open with a recorder that writes to opened, as
 * the kungfu chip does, and tap adds the cards it finds on the stage. The tables are the real
 * ones, so many items are picked by type or quality. Effects wait until a test calls arrive.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { offer } from '../../app';
import { Config, type ItemRow } from '../../config';
import { useRealTables } from '../../config/testing';
import { setLoginData } from '../../data';
import { log, placeholderSkeleton } from '../../engine';
import { headless } from '../../engine/testing';
import { root, skeletonOf } from '../../kit';
import { finger } from '../../kit/testing';
import { PanelManager, PanelNames, SpineResLoad } from '../../ui';
import { UI_ComItemIcon, UI_ComItemIconDrop, UI_ComItemJInDo } from '../../ui/views/Common';
import { ComEquipPropertyTipCtrl } from '../equip/ComEquipPropertyTipCtrl';
import { useScreens } from '../testing';
import { ComItemIcon } from './ComItemIcon';

const long = (low: number) => ({ low, high: 0, unsigned: false });
const coins = 4010010;
const sword = 4030110;
let time: ReturnType<typeof headless>;
/** What taps have opened: a screen with its data, or a card. */
let opened: unknown[];
/** Lets the effects arrive that were asked for. */
let arrive: () => void;

beforeEach(async () => {
  time = headless();
  useRealTables();
  await useScreens('Bag');
  setLoginData({ role: { base: { id: 7, level: 30 } }, allinfo: { items: [{ tplId: coins, count: long(50) }] } });
  opened = [];
  // The callback gets an object whose two setters record their arguments behind the screen's key,
  // as in [PanelContents, id, 1].
  vi.spyOn(PanelManager, 'open').mockImplementation((key, then) => {
    const take = (...data: unknown[]) => void opened.push([key, ...data]);
    then?.({ setData: take, setItemId: take } as never);
  });
  // Loads are held back here, so that a test can change the item between the request and the
  // arrival of the light.
  const loads: (() => void)[] = [];
  arrive = () => {
    // splice empties the list as it hands it over, so a second call of arrive does not run the
    // same loads again.
    for (const load of loads.splice(0)) load();
  };
  vi.spyOn(SpineResLoad, 'loadBySpineData').mockImplementation(
    (entry, done) => void loads.push(() => done?.(placeholderSkeleton(entry))),
  );
  offer('kungfu', { showByChip: (_, id) => void opened.push(['kungfu', id]) });
});
afterEach(() => {
  // Tooltip and gear card are shared between icons and would otherwise last into the next test.
  ComItemIcon.disposeTip();
  ComEquipPropertyTipCtrl.dispose();
  vi.restoreAllMocks();
  time.restore();
});

function show<V extends UI_ComItemIcon | UI_ComItemIconDrop | UI_ComItemJInDo>(view: V) {
  root.addChild(view);
  return view;
}
/**
 * Takes the first row of a type; the tables must have one, or the callers fail on undefined.
 */
const itemOf = (type: number) => Config.Data.Item.find((item) => item.type === type)!;

/** Taps an object; a card that pops up counts as opened. */
function tap(view: Parameters<typeof finger.tapOn>[0]) {
  // A new array for each tap, so that a result returned earlier does not change.
  opened = [];
  finger.tapOn(view);
  // The cards are looked for before the second tap, which lands elsewhere to close them for the
  // next case.
  if (ComEquipPropertyTipCtrl.ins.ui.onStage) opened.push('gear');
  if (ComItemIcon.normalTip?.onStage) opened.push('tip');
  finger.tap(740, 1330);
  return opened;
}

test('a tap tells what an item is; in the bag it uses it', () => {
  const { PanelContents, PanelItemPerpertyUse, PanelItemPerpertyChoose, PanelItemPerpertyCombine, PanelItemDrawShow } =
    PanelNames;
  const icon = show(UI_ComItemIcon.createInstance());
  // Type 9 in the bag, for one, expects undefined: the tap opens nothing that is recorded here.
  const cases: [type: number, normal: unknown, bag: unknown][] = [
    [1, 'tip', 'tip'],
    [3, PanelContents, PanelItemPerpertyUse],
    [5, 'kungfu', 'kungfu'],
    [6, PanelContents, PanelItemPerpertyChoose],
    [7, 'tip', PanelItemPerpertyUse],
    [9, 'gear', undefined],
    [11, 'tip', PanelItemDrawShow],
    [12, 'tip', undefined],
    [20, 'tip', 'tip'],
  ];
  // An entry is either a word or an array headed by a key. Flattening brings both to their first
  // element: 'tip' stays 'tip', and [PanelContents, id, 1] gives PanelContents. If nothing opened,
  // the result is undefined.
  const whatOpens = () => [tap(icon)[0]].flat()[0];
  for (const [type, normal, bag] of cases) {
    icon.component.setItemId(itemOf(type).id);
    expect(whatOpens(), `type ${type}`).toBe(normal);
    icon.component.inPage = 'bag';
    expect(whatOpens(), `type ${type} in the bag`).toBe(bag);
    icon.component.inPage = 'combine';
    // Silences the tip of a normal icon but not the combine page, as the next two checks show.
    icon.component.clickTipAble = false;
    expect(whatOpens()).toBe(PanelItemPerpertyCombine);
    icon.component.inPage = 'normal';
    expect(whatOpens(), 'silenced').toBeUndefined();
    // The icon serves all cases, so the flag must be back before the next one; inPage is already
    // 'normal'.
    icon.component.clickTipAble = true;
  }
});

test('boxes show as many as there are, and one when nobody has counted', () => {
  const icon = show(UI_ComItemIcon.createInstance());
  const { id } = itemOf(3);
  icon.component.setItemId(id);
  // setItemId brings no count, so the screen is told 1.
  expect(tap(icon)).toEqual([[PanelNames.PanelContents, id, 1]]);
  icon.component.setItem([id, 12]);
  expect(icon.tfNum.text).toBe('12');
  expect(tap(icon)).toEqual([[PanelNames.PanelContents, id, 12]]);
});

test('an empty place and an unknown item answer no tap', () => {
  vi.spyOn(log, 'warn').mockImplementation(() => {});
  const icon = show(UI_ComItemIcon.createInstance());
  expect(icon.tfNum.text).toBe('');
  // Gives the icon an item first, so that -1 has something to clear away.
  icon.component.setData(coins, 5);
  icon.component.setItemId(-1);
  expect([icon.c_blank_is_yes, tap(icon)]).toEqual([true, []]);
  icon.component.setItemId(1);
  // An id without a row is not a blank place, yet its tap opens nothing either.
  expect([icon.c_blank_is_no, tap(icon)]).toEqual([true, []]);
  expect(log.warn).toHaveBeenCalledWith('缺少道具配置：', 1);
});

test('all icons share one tooltip, which shows for each item only what applies to it', () => {
  const icon = show(UI_ComItemIcon.createInstance());
  const tell = (id: number) => {
    icon.component.setItemId(id);
    finger.tapOn(icon);
    return ComItemIcon.normalTip!;
  };
  const tip = tell(coins);
  // The 50 comes from the login, and page 2 stands for quality 3, since pages count from 0.
  expect([tip.tfNum.text, tip.c_role_is_yes, tip.c_quality.selectedIndex]).toEqual(['50', false, 2]);
  const height = tip.height;
  expect(tell(4080001)).toBe(tip);
  // Each row runs from the base value to the one with all stars: the first starts at 20 and gains
  // 150.
  expect(tip.list.rows().map(({ tfAttr }) => tfAttr.text)).toEqual(['攻击+20 ～ +170', '气血+160 ～ +1360']);
  expect(tip.height).toBeGreaterThan(height);
  tell(itemOf(20).id);
  // The cricket before had switched the shared view to its own tab, so this also checks that the
  // tab is set back.
  expect([tip.c_tab_is_ordinary, tip.c_role_is_yes]).toEqual([true, true]);
  finger.tapOn(tip.btnShow);
  // The button's listener is added once, when the view is made, and reads the item's id at the
  // click, so it names the latest item.
  expect(opened.at(-1)).toEqual([PanelNames.PanelRoleShow, itemOf(20).id]);
  ComItemIcon.disposeTip();
  expect([tip.isDisposed, ComItemIcon.normalTip]).toEqual([true, undefined]);
});

test('precious tiles shine, in the colour of what they show when the light has come', () => {
  const rare = Config.Data.Item.find(({ quality }) => quality === 4)!;
  const best = Config.Data.Item.find(({ quality }) => quality === 5)!;
  const icon = show(UI_ComItemIcon.createInstance());
  const light = skeletonOf(icon.comAni);
  icon.component.setItemId(rare.id);
  // Replaces the first item while its light is still on the way; the animation must fit this one.
  icon.component.setItemId(best.id);
  arrive();
  expect([icon.comAni.visible, light.animation]).toEqual([true, 'loophuang']);
  icon.component.setItemId(rare.id);
  // The light is there by now, so the change takes effect without another arrive.
  expect(light.animation).toBe('loophong');
  icon.component.setItemId(coins);
  expect(icon.comAni.visible).toBe(false);
});

test('an item without a drawing shows its first character in a seal', () => {
  vi.spyOn(log, 'error').mockImplementation(() => {});
  const icon = show(UI_ComItemIcon.createInstance());
  const known = Config.getItem(coins)!;
  const getItem = vi.spyOn(Config, 'getItem');
  getItem.mockReturnValue({ ...known, name: '断岳刀', icon: 'itemIcon/nothing' } as ItemRow);
  icon.component.setItemId(1);
  // The same item a second time must not add a second seal.
  icon.component.setItemId(1);
  const seals = () =>
    icon.children.filter(({ name }) => name === 'ldIconSeal') as unknown as { title: { text: string } }[];
  expect(seals().map(({ title }) => title.text)).toEqual(['断']);
  getItem.mockReturnValue(known);
  icon.component.setItemId(coins);
  // With a drawing to show, the seal has to go.
  expect([seals().length, icon.ldIcon.url]).toEqual([0, 'ui://ZIcon/imgyinliang']);
});

test('drops and milestones have taps of their own', () => {
  const drop = show(UI_ComItemIconDrop.createInstance());
  const whatOpens = (type: number) => {
    drop.component.setItem([itemOf(type).id, 3]);
    return [tap(drop)[0]].flat()[0];
  };
  // Drops differ from normal icons: type 3 leads to the screen for use instead of the contents,
  // and type 20 opens nothing.
  expect([1, 3, 5, 6, 9, 20].map(whatOpens)).toEqual([
    'tip',
    PanelNames.PanelItemPerpertyUse,
    'kungfu',
    PanelNames.PanelItemPerpertyChoose,
    'gear',
    undefined,
  ]);
  const milestone = show(UI_ComItemJInDo.createInstance());
  milestone.component.setData([sword, 2], 100);
  // The threshold goes in as the number 100 and is shown as text.
  expect([milestone.tfNumber.text, milestone.tfProgressValue.text, tap(milestone)]).toEqual(['2', '100', ['tip']]);
  milestone.component.clickTipAble = false;
  expect(tap(milestone)).toEqual([]);
});
