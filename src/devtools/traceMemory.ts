import { runAccountChange } from '../data';
import { log, picturesInMemory, timer } from '../engine';
import { NewLoginRunnerCtrl, NewLoginRunnerTrigNames } from '../net';
import { PanelEvents, shownPanel } from '../ui';

const look = 100;

/** Of all pictures that the graphics card holds, in MB. */
const pictureMemory = () => [...picturesInMemory()].reduce((sum, { bytes }) => sum + bytes, 0) / 2 ** 20;

const enterGame = () => NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames.LoginServer);

/** Runs once the pictures take less than so many MB. */
function below(limit: number, then: () => void) {
  if (pictureMemory() < limit) then();
  else timer.once(look, () => below(limit, then));
}

/**
 * Goes in and out of the game without end, and watches the memory of its pictures. It must fall below `low` at the login,
 * and is never to pass `high`.
 */
export function startTraceMemory(high = 105, low = 40) {
  let rounds = 0;
  const watching = timer.every(look, () => {
    const now = pictureMemory();
    log.info('纹理内存:', now.toFixed(1));
    if (now <= high) return;
    timer.cancel(watching);
    log.warn('纹理内存超出:', now.toFixed(1));
  });
  PanelEvents.onAnyPanelOpen((key) => {
    log.info('【打开】', key);
    if (key === 'PanelLogin')
      below(low, () =>
        timer.once(2000, () => {
          enterGame();
          log.info('登录次数:', ++rounds);
        }),
      );
    else if (key === 'PanelMain')
      below(high, () => {
        for (const { url, bytes } of picturesInMemory()) log.info(url, bytes);
        timer.once(2600, () => runAccountChange(true));
      });
  });
  timer.once(2000, () => (shownPanel('PanelMain') ? runAccountChange(true) : enterGame()));
}
