import { clock, type Done, timer } from '../../engine';
import { type FileSource, files, useFiles } from '../../engine/files';
import { type ApmClient, post, requestInfo } from './ApmClient';
import type { Fields } from './Bridge';
import { logAddress } from './services';

/** Reports go out at most so often, in ms. */
const pause = 2000;
/** Until the next one goes out, only so many downloads wait for it. */
const most = 200;

/** Times every download of the game, and reports those that come over a secure line. */
export function watchDownloads(apm: ApmClient) {
  const source = files;
  let waiting: Fields[] = [];
  let isBlocked = false;

  function report(url: string, ms: number, error?: Error) {
    const { gameId, gameVersion: version, env = '', apmPostArea = 0 } = apm.game;
    const address = logAddress(apmPostArea, env !== 'Prod');
    if (!address) return;
    waiting = [
      ...waiting.slice(1 - most),
      {
        type: error ? 'down-err' : 'down-req',
        requestInfo: requestInfo('', 'downloadTimes'),
        ext: { url: url.replace(/[?#].*/, ''), msg: error?.message ?? '' },
        ts: ms,
      },
    ];
    if (isBlocked) return;
    const user = { userId: apm.userId };
    post(address, { game: { gameId, version, env }, client: apm.client, user, logs: waiting });
    waiting = [];
    isBlocked = true;
    timer.once(pause, () => {
      isBlocked = false;
    });
  }

  function timed<T>(load: (url: string, done: Done<T>) => void) {
    return (url: string, done: Done<T>) => {
      const started = clock.ticks();
      load(url, (error, asset) => {
        if (url.startsWith('https')) report(url, Math.round(clock.ticks() - started), error);
        done(error, asset);
      });
    };
  }

  const { text, bytes, image, audio } = source;
  useFiles({ text: timed(text), bytes: timed(bytes), image: timed(image), audio: timed(audio) } satisfies FileSource);
}
