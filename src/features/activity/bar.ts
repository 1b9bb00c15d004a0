import { DateTimeTools } from '../../app';
import { type ActivityListRow, Config } from '../../config';
import { Datas, DatasActivity, ServerTime } from '../../data';
import { log, timer } from '../../engine';
import { atWork } from '../../kit';
import { PlatformCommon } from '../../platform';
import { madePanel, shownPanel } from '../../ui';
import type { UI_ComActivityEnter } from '../../ui/views/Main';
import { type ActivityEntry, activityEntries, type BarButton, barButtons } from '../../widgets/event/activityEntry';

/** Activities of one name, behind one picture. */
interface Item {
  name: string;
  /** `hdName` of its first row, by which the guide finds it. */
  key: string;
  order: number;
  isSpecial: boolean;
  entries: ActivityEntry[];
  isWaiting: boolean;
  end: number;
}

/** The two groups: their buttons, the page that unfolds them, the name in `ActivityList`. */
const groups = [
  { button: 'btnFuLi', unfolds: 'c_fuliShow', name: 'BigFuLi' },
  { button: 'btnHuoDong', unfolds: 'c_activityShow', name: 'BigHuoDong' },
] as const;

const single: readonly BarButton[] = ['btnXianShi', 'btnWuXue', 'btnShouChong', 'btnShangCheng'];

/** Where nothing may be sold, only these are left. */
const free = [10030, 10040];
const day = 86400;
/** How many stand between two marks of the list, and how many a page of `c_number` is made for. */
const mark = 6;
const pageful = 7;

const bar = () => (Datas.allData ? madePanel('PanelMain')?.panel.comActivityEnter : undefined);

/** Entries that cannot tell are left out, and named once. */
const broken = new Set<string>();

function safely<Answer>(what: string, ask: () => Answer, otherwise: Answer): Answer {
  try {
    return ask();
  } catch (error) {
    if (!broken.has(what)) log.error('活动入口出错', what, error);
    broken.add(what);
    return otherwise;
  }
}

function isOpen({ id }: ActivityListRow) {
  const entry = activityEntries.get(id);
  return !!entry?.isHeldAnyway?.() || DatasActivity.isActivityBaseOpen(id);
}

/** What is open in a group now, for this role, in its order. */
function openItems(group: string): Item[] {
  const items = new Map<string, Item>();
  for (const row of Config.Data.ActivityList) {
    const { id, showName, hdName, hdBigName, showOrd, showSpecial } = row;
    if (hdBigName !== group || !showName || (PlatformCommon.needHidePayEntry && !free.includes(id))) continue;
    safely(
      showName,
      () => {
        if (!isOpen(row)) return;
        const item = items.get(showName) ?? {
          name: showName,
          key: hdName,
          order: showOrd,
          isSpecial: showSpecial === 1,
          entries: [],
          isWaiting: false,
          end: 0,
        };
        items.set(showName, item);
        item.order = Math.min(item.order, showOrd);
        const entry = activityEntries.get(id);
        if (!entry || entry.isShown?.() === false) return;
        if (!item.entries.length) item.key = hdName;
        item.entries.push(entry);
        item.isWaiting ||= safely(`${showName}·`, () => !!entry.isWaiting?.(), false);
        item.end = entry.end?.() ?? item.end;
      },
      undefined,
    );
  }
  return [...items.values()].filter(({ entries }) => entries.length).sort((a, b) => a.order - b.order);
}

let shown: Item[] = [];
/** When the first of the things in sight ends, and the minute for which the bar stands. */
let nextEnd = 0;
let minute = 0;

/** Minutes turn a second late: by then the server has turned the hour, too. */
const minuteNow = () => Math.floor((ServerTime.getServerTime() - 1) / 60);

/** Draws the bar from the player state; cheap enough for every message of the server. */
export function updateBar() {
  const view = bar();
  if (!view) return;
  const ends: number[] = [];
  for (const name of single) drawButton(name, ends);
  for (const { button, unfolds, name } of groups) {
    const items = openItems(name);
    view[button].visible = items.length > 0;
    view[button].c_hint.page = items.some(({ isWaiting }) => isWaiting) ? 'yes' : 'no';
    view[button].c_unfold.page = view[unfolds].page;
    ends.push(...items.map(({ end }) => end));
    if (view[unfolds].page === 'yes') shown = items;
  }
  const isFolded = groups.every(({ unfolds }) => view[unfolds].page === 'no');
  if (isFolded) shown = [];
  view.listActivityEnter.numItems = shown.length;
  view.c_number.selectedIndex = Math.min(5, Math.ceil(shown.length / pageful));
  const now = ServerTime.getServerTime();
  nextEnd = Math.min(...ends.filter((end) => end > now));
  minute = minuteNow();
  countDown();
}

function drawButton(name: BarButton, ends: number[]) {
  const button = bar()![name];
  const entry = barButtons.get(name);
  button.visible = !PlatformCommon.needHidePayEntry && !!entry && safely(name, () => entry.isShown?.() ?? true, false);
  if (!entry || !button.visible) return;
  button.c_hint.page = safely(name, () => entry.isWaiting?.(), false) ? 'yes' : 'no';
  const end = entry.end?.() ?? 0;
  button.c_tame.page = end > 0 ? 'yes' : 'no';
  ends.push(end);
}

/** The times that are left, once a second. */
function countDown() {
  const view = bar()!;
  const now = ServerTime.getServerTime();
  view.listActivityEnter.rows().forEach((row, i) => {
    const { end } = shown[i];
    row.tfLessTm.visible = end > 0 && end - now < day;
    row.tfLessTm.text = DateTimeTools.getSecFormatHHmmss(Math.max(0, end - now));
  });
  for (const name of single) {
    const { visible, c_tame, tfLessTm } = view[name];
    if (!visible || c_tame.page === 'no') continue;
    tfLessTm.text = DateTimeTools.getSecFormatHHmmssByDayHour(Math.max(0, barButtons.get(name)!.end!() - now));
  }
}

/** What is open changes with the hour, the day and the end of an event: nobody has to tell the bar. */
function tick() {
  if (!bar() || !shownPanel('PanelMain')) return;
  if (ServerTime.getServerTime() >= nextEnd || minuteNow() !== minute) updateBar();
  else countDown();
}

/** A tap on a group unfolds it and folds the other one. */
function turn(group: (typeof groups)[number]) {
  const view = bar()!;
  const isFolded = view[group.unfolds].page === 'no';
  for (const { unfolds } of groups) view[unfolds].page = 'no';
  if (isFolded) view[group.unfolds].page = 'yes';
  updateBar();
}

/** Without a look at what is open, which might ask the server for a role that leaves. */
export function foldBar() {
  const view = bar();
  if (!view) return;
  for (const { button, unfolds } of groups) {
    view[unfolds].page = 'no';
    view[button].c_unfold.page = 'no';
  }
  shown = [];
  view.listActivityEnter.numItems = 0;
}

let ticking = 0;
let alive: UI_ComActivityEnter | undefined;

/** Brings the bar to life, once home stands. */
export function startBar() {
  const view = madePanel('PanelMain')?.panel.comActivityEnter;
  if (!view || view === alive) return;
  alive = view;
  timer.cancel(ticking);
  ticking = timer.every(1000, tick);
  for (const group of groups) view[group.button].on('click', () => turn(group));
  for (const name of single) view[name].on('click', () => barButtons.get(name)?.open());
  const list = view.listActivityEnter;
  list.itemRenderer = (i, row) => {
    const { name, key, isSpecial, isWaiting, entries } = shown[i];
    row.data = i;
    row.name = `hd${key}`;
    row.icon = `ui://Common/${entries[0].icon ?? 'icon_lantern'}`;
    row.tfName.text = name;
    row.c_show.page = (i + 1) % mark === 0 || i === shown.length - 1 ? 'yes' : 'no';
    row.c_hint.page = isWaiting ? 'yes' : 'no';
    row.c_state.page = isSpecial ? 'yes' : 'no';
    if (isSpecial && !row.t_ani.playing) row.t_ani.play();
  };
  list.on('itemClick', (row) => {
    const opening = shown[row.data as number].entries[0].open();
    if (opening instanceof Promise) opening.finally(atWork(row));
  });
  updateBar();
}
