/*
 * Logs in numbered accounts one by one, gives each the items for its draws, sends the draws and
 * goes on to the next index. `start` calls itself from the login callback with one account less
 * until none is left; a login that fails ends the row there.
 */
import { log, timer } from '../engine';
import { GameServerSenderNew } from '../net';
import { addItem, finished, guideSeries } from './boost';
import { PlatformWebToolLogin } from './PlatformWebToolLogin';

const grass = 4020410;
const paid = 3;
const pause = 20;

/** Lets a row of accounts draw crickets, to see what comes of many draws. */
export class PlatformWebToolCuzhi {
  批量账号抽取促织(serverId: number, prefix: string, first: number, count: number, draws: number) {
    this.start(serverId, prefix, first, count, draws);
  }

  start(serverId: number, prefix: string, index: number, count: number, draws: number) {
    if (count <= 0) {
      log.warn('==========执行完成========');
      return PlatformWebToolLogin.logout();
    }
    const account = `${prefix}${index}`;
    log.warn('执行账号：', account);
    PlatformWebToolLogin.login(account, serverId, () => {
      GameServerSenderNew.execGm('CloseOpenModule', '1');
      for (const key of guideSeries()) GameServerSenderNew.setGuideId({ key, val: finished });
      timer.once(pause, () => addItem(grass, draws));
      // Runs 20 ms after the items were asked for, so that the draws are sent behind them.
      timer.once(2 * pause, () => {
        draw(draws);
        this.start(serverId, prefix, index + 1, count - 1, draws);
      });
    });
  }
}

/** Six at a time, as long as more are left. */
function draw(left: number) {
  for (let times = 0; left > 0; left -= times) {
    // The comparison is strict: 13 goes out as 6, 6, 1, but 6 as six single draws.
    times = left > 6 ? 6 : 1;
    GameServerSenderNew.cricketDraw(times, paid);
  }
}
