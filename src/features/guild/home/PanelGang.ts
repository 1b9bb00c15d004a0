/*
 * Shows the guild's home and leads from its buttons to the other guild screens. `update` fills in
 * the guild's record and ends with the red dots, while a ticker keeps the two countdowns running
 * apart from it. The dots can also be refreshed alone through `updateRed`, which the guild's
 * registration calls whenever a message is heard or a panel closes.
 */
import { DateTimeTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, DatasTask, ServerTime } from '../../../data';
import { ask, GameServerSenderNew } from '../../../net';
import { BasePanel, openPanel } from '../../../ui';
import type { UI_PanelGang } from '../../../ui/views/Faction';
import { showFlag } from '../../../widgets/head/showFlag';
import { DataGang } from '../DataGang';
import { openHunt } from '../openHunt';

/** The guild's home: its flag, and the ways to all that its members do together. */
export class PanelGang extends BasePanel<UI_PanelGang> {
  protected override onInit() {
    const { panel } = this;
    // The request is tied to the button, and the ranking opens with the answer; who has left this
    // panel by then is not followed by it.
    this.addStageClick(panel.btnOrd, () => ask(panel.btnOrd, 'gangList'));
    for (const way of [panel.comHall, panel.btnHall]) this.addStageClick(way, () => openPanel('PanelGangHall'));
    this.addStageClick(panel.btnApply, () => openPanel('PanelGangApplyFor'));
    this.addStageClick(panel.btnTask, () => openPanel('PanelGangTask'));
    this.addStageClick(panel.btnSecretShop, () => openPanel('PanelGangSecretShop'));
    this.addStageClick(panel.btnShop, () => {
      GameServerSenderNew.shopInfo();
      openPanel('PanelGangShop');
    });
    this.addStageClick(panel.btnFIght, openHunt);
  }

  protected override onShown() {
    super.onShown();
    this.tick('gangSecretLessTm', () => this.countDown());
  }

  override update() {
    const { gang } = Datas.allData.gangdata;
    // The record may already be without a guild when the panel is drawn; then what was shown stays
    // as it was.
    if (!gang) return;
    const { comHall, c_tab } = this.panel;
    showFlag(comHall.flag, gang.flag);
    comHall.tfName.plainText = gang.name ?? '';
    comHall.tfMemberNum.setVars(gang.members ?? 0, Config.getGangLevel(gang.level ?? 0)?.maxMember ?? '');
    comHall.tfValue.tfPow.text = LongTools.toFormatString(gang.power);
    c_tab.page = DataGang.isLeader ? 'yes' : 'no';
    this.updateRed();
  }

  /**
   * Called from outside as well, so it checks for the guild itself and does not rely on `update`.
   */
  updateRed() {
    if (!DataGang.gang) return;
    const { btnApply, btnShop, btnSecretShop, btnTask, btnFIght } = this.panel;
    btnApply.c_hint.page = DataGang.gangHasReqPeople ? 'yes' : 'no';
    btnShop.c_hint.page = DataGang.gangShopHasFree ? 'yes' : 'no';
    btnSecretShop.c_hint.page = DataGang.gangSecretCanCtrl ? 'yes' : 'no';
    btnTask.c_hint.page = DatasTask.gangHasCanGetedTask ? 'yes' : 'no';
    const { gangHasLimit, gangHasFightCount, gangBossHasReward } = DataGang;
    // A fight or a reward that waits gives no dot while the hunt is closed to the player.
    btnFIght.c_hint.page = !gangHasLimit && (gangHasFightCount || gangBossHasReward) ? 'yes' : 'no';
  }

  /** The secret shop opens anew at midnight; the boss has his hours. */
  private countDown() {
    const { tfSecretShopLessTm, tfFightLessTm } = this.panel;
    tfSecretShopLessTm.setVars(...DateTimeTools.getSecHHmmssList(ServerTime.getDayRemainTime()));
    const { gangChallengeOpenWeekDay: weekdays, gangChallengeOpenDayTime: times } = Config.Data.ConstServer;
    const passed = ServerTime.getDayPassSec();
    // The start is included and the end is not: with 3600 and 7200 the text shows from second 3600
    // to second 7199 of the day.
    tfFightLessTm.visible = weekdays.includes(ServerTime.getDayOfWeek()) && passed >= times[0] && passed < times[1];
    // Set even while hidden. Past the end the difference is negative, but then the line above has
    // hidden the text.
    tfFightLessTm.setVars(DateTimeTools.getSecFormatHHmmss(times[1] - passed));
  }
}
