import { App } from './app';
import { registerData } from './data';
import { bringCode, frame, log, reload, startRenderer } from './engine';
import { join } from './generated/login';
import { createRoot } from './kit';
import { registerLogin } from './login';
import { outsideNotice } from './login/outsideNotice';
import { NewLoginRunnerCtrl, registerNet } from './net';
import { beginWithSdk } from './platform/beginWithSdk';
import { PanelManager } from './ui';

Object.assign(globalThis, { bringCode });

/** Starts the login; `game.ts` loads behind it. */
const screen = startRenderer();
createRoot(screen);
// The page has a glow of its own until there is a screen to draw; an empty picture would only hold that up.
screen.stage.visible = false;
const stop = frame.on('layout', () => {
  if (!PanelManager.panelList.length) return;
  if (screen.stage.visible) {
    stop();
    document.body.classList.add('open');
  }
  screen.stage.visible = true;
});
join();
registerData();
registerNet();
let game: Promise<void> | undefined;
registerLogin(() => {
  game ??= import('./game').then(({ registerGame }) => registerGame());
  game.catch(() => {
    game = undefined;
  });
  return game;
});
log.info('版本', App.getClientVersion());
// Not within this module's own run: with its tools open a browser reads all code again at the first request in there.
queueMicrotask(() => beginWithSdk(() => NewLoginRunnerCtrl.runInstance()));
screen.ready.catch(() => outsideNotice(['提示', '这台设备画不出游戏画面，请换一个浏览器试试', '重新载入'], reload));
