import { DateTimeTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, ServerTime } from '../../../data';
import { ask } from '../../../net';
import { PlatformCommon, RewardAd } from '../../../platform';
import { BasePanel, ListRender, openPanel } from '../../../ui';
import type { UI_PanelFightCjg } from '../../../ui/views/FightCjg';
import { roundLimit, roundsMade } from '../rules';

/** After so many rounds of the day the next one costs an advertisement, where there are any. */
const forAdvertisement = [4, 5];
/** What is sure to come does not grow any more after this round. */
const lastReward = 8;

/** The Scripture Pavilion: its keeper cannot be beaten, but whoever hurts him may open caskets. */
export class PanelFightCjg extends BasePanel<UI_PanelFightCjg> {
  protected override onInit() {
    super.onInit();
    const { btnBack, btnDayRank, btnRankReward, btnFight, btnAdGet } = this.panel;
    this.addStageClick(btnBack, () => PanelFightCjg.dispose());
    this.addStageClick(btnDayRank, () => ask(btnDayRank, 'cjgRank'));
    this.addStageClick(btnRankReward, () => openPanel('PanelFightCjgRankReward'));
    this.addStageClick(btnFight, () => ask(btnFight, 'cjgAttack'));
    this.addStageClick(btnAdGet, () => RewardAd.show((watched) => watched && ask(btnAdGet, 'cjgAttack')));
    // Each thing once, where it is found first.
    const contents = new Set(Config.Data.CjgDrop.flatMap(({ dropItemIds }) => dropItemIds));
    ListRender.render_UI_ComItemIcon_new(this.panel.listReward, [...contents]);
  }

  protected override onShown() {
    super.onShown();
    this.tick('closing', () => this.countDown());
  }

  override update() {
    const { panel } = this;
    const [made, limit] = [roundsMade(), roundLimit()];
    // A card that has ended takes its rounds along.
    const left = Math.max(0, limit - made);
    panel.tfFightCount.setVars(left, limit);
    panel.btnFight.enabled = left > 0;
    panel.btnFight.c_hint.page = left > 0 ? 'yes' : 'no';
    panel.c_video.page = forAdvertisement.includes(made) && !PlatformCommon.needHideAdEntry ? 'yes' : 'no';
    panel.c_vip.page = Datas.isMonthVip ? 'no' : 'yes';
    const sure = Config.getCjgDropMust(Math.min(made + 1, lastReward));
    ListRender.render_UI_ComItemIcon(panel.listBoundReward, sure ? [sure.reward as [number, number]] : []);
  }

  /** The rounds of a day end with the day of the server. */
  private countDown() {
    this.panel.tfEndTmTip.setVars(...DateTimeTools.getSecHHmmssList(ServerTime.getDayRemainTime()));
  }
}
