/*
 * Draws the state of the guild's hunt and sends the player's two moves to the server. What is left
 * of drums, blows and courage is not stored here: getters work it out at each use from the
 * server's data, the limits in ConstServer and the server clock. update() redraws everything,
 * while the tick repeats only countDown(), the part that changes by time alone. Both moves check
 * their daily limit here first, so a used-up one ends in a toast without a request.
 */
import { App, DateTimeTools, downwards, LongTools, SoundPlayer, toast } from '../../../app';
import { Config } from '../../../config';
import { Datas, ServerTime } from '../../../data';
import { log } from '../../../engine';
import { ask } from '../../../net';
import { Dialog, openPanel } from '../../../ui';
import type { UI_PanelGangFight } from '../../../ui/views/Faction';
import { PanelAlert } from '../../../widgets/dialogs';
import { DataGang } from '../DataGang';

/**
 * Looked up at each call, so a value that changes in the config after import is still seen.
 */
const rules = () => Config.Data.ConstServer;

/** The hunt of the guild: its members drum up courage for each other, and strike at one beast. */
export class PanelGangFight extends Dialog<UI_PanelGangFight> {
  protected override onInit() {
    const { btnInspire, btnInfo, btnFight, btnOrd, btnAward } = this.panel.body;
    this.addStageClick(btnInspire, () => this.drum());
    this.addStageClick(btnFight, () => this.fight());
    this.addStageClick(btnInfo, () => ask(btnInfo, 'gangBossInspireList'));
    this.addStageClick(btnOrd, () => ask(btnOrd, 'gangBossAttackList'));
    this.addStageClick(btnAward, () => openPanel('PanelGangAward'));
  }

  protected override onShown() {
    super.onShown();
    this.tick('gangFight', () => this.countDown());
  }

  private async drum() {
    const { btnInspire, t_drum } = this.panel.body;
    if (!this.drumsLeft) return toast(Config.Data.Lang.gangInspireCountLess);
    // The answer may come after the player has left the screen, so sound and movie need both a
    // success and a panel still on stage.
    if (!(await ask(btnInspire, 'gangBossInspire')) || !this.onStage) return;
    SoundPlayer.inst.playOneShot(App.getSoundPath('wardrum.mp3'));
    t_drum.play();
  }

  private fight() {
    const { btnFight } = this.panel.body;
    const { gangBossFightCountLess, gangBossBuffNotFull } = Config.Data.Lang;
    if (!this.blowsLeft) return toast(gangBossFightCountLess);
    const go = () => ask(btnFight, 'gangBossChallenge');
    // With 4 of 10 courage the request waits for a yes in the alert; with 10 it goes at once.
    // courage is capped at this same limit, so it can't exceed it.
    if (this.courage < rules().gangChallengeOverlay)
      PanelAlert.showWithLangConf('gangBossBuffNotFull', gangBossBuffNotFull, go, () => {});
    else go();
  }

  private get drumsLeft() {
    // Clamped, so a count above the limit reads as 0 left.
    return Math.max(rules().gangRoalCount - DataGang.deeds.inspireBoss, 0);
  }

  private get blowsLeft() {
    return Math.max(rules().gangChallengeCount - DataGang.deeds.cgBossCount, 0);
  }

  /** Seconds until the drums are forgotten. */
  private get echo() {
    const { inspireExpiredTime } = Datas.allData.gangdata.boss ?? {};
    return Math.max(LongTools.toNumber(inspireExpiredTime) - ServerTime.getServerTime(), 0);
  }

  /** How many times the drums count now. */
  private get courage() {
    // The stored count may outlive its time, so it counts only while echo is above 0. A stored 12
    // with a limit of 10 gives 10.
    return this.echo ? Math.min(Datas.allData.gangdata.boss?.inspire ?? 0, rules().gangChallengeOverlay) : 0;
  }

  override update() {
    const { tfName, tfGuwuCount, tfNumber, btnFight, btnInspire, btnAward } = this.panel.body;
    const { level, bossName } = DataGang.boss;
    // A mismatch is only logged; drawing goes on with the row that DataGang.boss gives.
    if (level !== Datas.allData.gangdata.boss?.gangLevel) log.error('没有boss配置,使用最后一个展示');
    tfName.text = downwards(bossName);
    tfGuwuCount.text = `${this.drumsLeft}`;
    tfNumber.text = `${this.blowsLeft}`;
    btnFight.c_hint.page = this.blowsLeft > 0 ? 'yes' : 'no';
    btnInspire.c_hint.page = this.drumsLeft > 0 ? 'yes' : 'no';
    btnAward.c_hint.page = DataGang.gangBossHasReward ? 'yes' : 'no';
    this.countDown();
  }

  private countDown() {
    const { c_inActivityTm, tfTime2, tfTimeRemaining, tfProperty, tfOverlay } = this.panel.body;
    const [start, end] = rules().gangChallengeOpenDayTime;
    // Seconds until today's closing: 1800 at 20:30 when it closes at 21:00. From closing on, the
    // rest of the day plus the opening second is shown instead: at 22:00 with an opening at 20:00,
    // 2 h + 20 h = 22:00:00.
    const left = end - ServerTime.getDayPassSec();
    c_inActivityTm.page = left > 0 ? 'yes' : 'no';
    tfTime2.text = DateTimeTools.getSecFormatHHmmss(left > 0 ? left : ServerTime.getDayRemainTime() + start);
    tfTimeRemaining.text = DateTimeTools.getSecFormatHHmmss(this.echo);
    tfProperty.text = `${this.courage}`;
    tfOverlay.setVars(this.courage, rules().gangChallengeOverlay);
  }
}
