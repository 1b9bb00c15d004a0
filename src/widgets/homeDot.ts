import { netEvents } from '../net';
import { type BasePanel, PanelEvents, PanelManager, PanelNames } from '../ui';
import type { UI_PanelMain } from '../ui/views/Main';

interface Dotted {
  readonly c_hint: { page: string };
}

type Dot = readonly [button: (home: UI_PanelMain) => Dotted, isWaiting: () => boolean];

const dots: Dot[] = [];

/** Puts a red dot on a button at home as long as something waits behind it. */
export function homeDot(...dot: Dot) {
  dots.push(dot);
  draw(dot);
}

const home = () => PanelManager.getPanel(PanelNames.PanelMain) as BasePanel<UI_PanelMain> | null;

function draw([button, isWaiting]: Dot) {
  const screen = home();
  if (screen) button(screen.panel).c_hint.page = isWaiting() ? 'yes' : 'no';
}

/** Updates all dots after each message of the server, and when a screen closes. */
export function watchHomeDots() {
  const drawAll = () => dots.forEach(draw);
  netEvents.on('heard', drawAll);
  PanelEvents.onAnyPanelClose(drawAll);
  PanelEvents.onPanelOpen(PanelNames.PanelMain, drawAll);
}
