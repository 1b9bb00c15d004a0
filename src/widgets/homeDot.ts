import { clock, timer } from '../engine';
import { netEvents } from '../net';
import { madePanel, PanelEvents } from '../ui';
import type { UI_ComBottomTabs, UI_PanelMain } from '../ui/views/Main';

interface Dotted {
  readonly c_hint: { page: string };
  readonly c_sysOpen?: { selectedIndex: number };
}

type Dot = () => void;
type Tab = 'btnBiwu' | 'btnForge' | 'btnGroup' | 'btnJianghulu' | 'btnMain';

/** Each of these home screens has its own bar of tabs. */
const screens = ['PanelMain', 'PanelGang', 'PanelForgeEquip', 'PanelShiJing', 'PanelJiangHu'] as const;
/** Time budget of one batch of dots, in ms; the others follow after a pause. */
const share = 0.3;
const pause = 30;

const dots: Dot[] = [];
/** Queue of dots that have to be updated. */
const due: Dot[] = [];
let wait = 0;

/** Puts a red dot on a button at home as long as something waits behind it. */
export function homeDot(button: (home: UI_PanelMain) => Dotted, isWaiting: () => boolean) {
  watch(() => {
    const home = madePanel('PanelMain');
    if (home) setDot(button(home.panel), isWaiting());
  });
}

/** The same on a tab, which stands at the foot of five screens. */
export function tabDot(tab: Tab, isWaiting: () => boolean) {
  watch(() => {
    if (!madePanel('PanelMain')) return;
    const isLit = isWaiting();
    for (const bench of benches()) setDot(bench[tab], isLit);
  });
}

/** The tabs at the foot of each home screen. */
export const benches = () =>
  screens.flatMap((key) => ((madePanel(key)?.panel ?? {}) as { comTabs?: UI_ComBottomTabs }).comTabs ?? []);

/** Buttons of locked features have no dot. */
function setDot({ c_hint, c_sysOpen }: Dotted, isLit: boolean) {
  c_hint.page = isLit && c_sysOpen?.selectedIndex !== 0 ? 'yes' : 'no';
}

/** For dots elsewhere: draws them again whenever something may have changed. */
export function watch(dot: Dot) {
  dots.push(dot);
  dot();
}

/**
 * Queues an update of all dots, done in batches. Waiting dots keep their place, so that frequent messages starve none.
 */
export function updateDots() {
  due.push(...dots.filter((dot) => !due.includes(dot)));
  timer.cancel(wait);
  drawSome();
}

function drawSome() {
  const start = clock.ticks();
  while (due.length && clock.ticks() - start < share) due.shift()!();
  wait = due.length ? timer.once(pause, drawSome) : 0;
}

/** After each message of the server, when a screen closes, and when one with tabs opens. */
export function watchHomeDots() {
  netEvents.on('heard', updateDots);
  PanelEvents.onAnyPanelClose(updateDots);
  for (const key of screens) PanelEvents.onPanelOpen(key, updateDots);
}

/** What each dot takes, in ms, the longest first: for measurements. */
export function measureDots(times = 200) {
  const spent = dots.map((dot) => {
    const start = clock.ticks();
    for (let i = 0; i < times; i++) dot();
    return (clock.ticks() - start) / times;
  });
  return spent.sort((a, b) => b - a);
}
