import { clock, log, timer } from '../engine';
import { GameServerSenderNew } from '../net';
import { PlatformWeb } from '../platform';
import type { GamerTestAttackS2C } from '../proto';

/** Between two looks at how a series goes, in ms. */
const pause = 1000;

/** Fights one monster again and again, and tells how often the player wins. */
export class TestFight {
  start = true;
  now = 0;
  win = 0;
  fail = 0;
  preLogTm = 0;
  private readonly itvId: number;

  /** One series at a time; a fight every so many ms. */
  static run(monsterId: number, total: number, period = 5) {
    TestFight.stop();
    PlatformWeb.testFight = new TestFight(monsterId, total, period);
  }

  static stop() {
    const { testFight } = PlatformWeb;
    if (testFight instanceof TestFight) timer.cancel(testFight.itvId);
    if (testFight) testFight.start = false;
  }

  private constructor(
    monsterId: number,
    readonly total: number,
    period: number,
  ) {
    this.itvId = timer.every(period, () => {
      if (this.now < total) return GameServerSenderNew.testAttack(monsterId);
      // Answers that are still on their way are counted, too.
      timer.cancel(this.itvId);
      log.warn('测试结束，胜利次数:', this.win, '失败次数:', this.fail, '失败率:', this.rate(total));
    });
  }

  count(answer: GamerTestAttackS2C) {
    this.now++;
    if (!answer.battle) return log.warn('战报错误，缺失数据:', JSON.stringify(answer));
    if (answer.battle.win) this.win++;
    else this.fail++;
    if (clock.now() - this.preLogTm <= pause) return;
    this.preLogTm = clock.now();
    const counts = ['胜利次数:', this.win, '失败次数:', this.fail, '失败率:', this.rate(this.now)];
    log.info('战斗次数:', `${this.now}/${this.total}`, ...counts);
  }

  private rate(fights: number) {
    return `${((100 * this.fail) / fights).toFixed(2)}%`;
  }
}
