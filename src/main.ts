import { registerData } from './data';
import { frame, pictureAt, reload, startRenderer, want } from './engine';
import { join } from './generated/login';
import { createRoot } from './kit';
import { registerLogin } from './login';
import { outsideNotice } from './login/outsideNotice';
import { NewLoginRunnerCtrl, registerNet } from './net';
import { beginWithSdk } from './platform/beginWithSdk';
import { PanelEvents } from './ui';

/** Starts the login; `game.ts` loads behind it. */
// Decoding takes longest: what the page has asked for already goes first.
for (const link of document.querySelectorAll('link[rel=preload][href$=".webp"]'))
  want(pictureAt(link.getAttribute('href')!.slice(2)));
const screen = startRenderer();
createRoot(screen);
// The page has a glow of its own until the first screen is drawn; an empty picture would only hold that up.
screen.stage.visible = false;
PanelEvents.eventTarget.once(PanelEvents.SHOW, () => {
  screen.stage.visible = true;
  const stop = frame.on('draw', () => {
    stop();
    document.body.classList.add('open');
  });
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
beginWithSdk(() => NewLoginRunnerCtrl.runInstance());
screen.ready.catch(() => outsideNotice(['提示', '这台设备画不出游戏画面，请换一个浏览器试试', '重新载入'], reload));
