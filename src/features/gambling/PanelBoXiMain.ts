import { DateTimeTools, LongTools, toast } from '../../app';
import { Config } from '../../config';
import { ServerTime } from '../../data';
import { ask } from '../../net';
import { openPanel } from '../../ui';
import type { UI_PanelBoXiMain } from '../../ui/views/CuZhi';
import { ContestMain } from '../../widgets/contest/ContestMain';
import { canChallenge, dots, isIn, own, server, stages } from './rules';

/** For what players of the event pay with their points. */
const exchange = 30;

/** The garden where guilds of several servers bet on their crickets. */
export class PanelBoXiMain extends ContestMain<UI_PanelBoXiMain> {
  protected override readonly chat = 'boxi';
  protected override readonly rules = Config.Data.LangInfo.intorCricketFight;
  protected override get contest() {
    return server();
  }

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    this.addStageClick(panel.btnAward, () => openPanel('PanelBoXiAward'));
    this.addStageClick(panel.btnOrd, () => openPanel('PanelBoXiRank'));
    this.addStageClick(panel.btnBag, () => openPanel('PaneloXiWarGift'));
    this.addStageClick(panel.btnComplete, () => openPanel('PanelBoXiComplete'));
    this.addStageClick(panel.btnAnnouncement, () => openPanel('PanelBoXiAnnouncement'));
    this.addStageClick(panel.btnQiYuan, () => openPanel('PanelAcCuZhiQiuMing'));
    this.addStageClick(panel.btnFighting, () => openPanel('PanelBoXiFight'));
    this.addStageClick(panel.btnConvertibility, () =>
      openPanel('PanelExchangeShop', (shop) => shop.setShopItemType(exchange)),
    );
    this.addStageClick(panel.btnReady, () => {
      if (server().isJoin) openPanel('PanelReady', (screen) => screen.setReadyForType('BoXi'));
      else toast('暂无参赛资格，无需备战！');
    });
    this.addStageClick(panel.btnFight, () => ask(panel.btnFight, 'cricketGamblingMatch'));
    this.addStageClick(panel.btnMoreRank, () => ask(panel.btnMoreRank, 'cricketGamblingJoinGang'));
    this.tick('token', () => {
      const left = LongTools.toNumber(own().matchTokenRestoreNextTimestamp) - ServerTime.getServerTime();
      if (left < 0) panel.tfTime.text = '';
      else if (server().isJoin) panel.tfTime.text = `${DateTimeTools.getSecFormatHHmmss(left)}后恢复1次`;
    });
  }

  override update() {
    super.update();
    const { panel } = this;
    const { stage, isJoin } = server();
    const { matchTokenCount = 0, matchInfo = [] } = own();
    const page = Object.entries(stages).find(([, number]) => number === stage)?.[0];
    if (page) panel.c_state.page = page as keyof typeof stages;
    panel.c_rise.page = isJoin ? 'yes' : 'no';
    panel.c_fight.page = matchInfo.length ? 'yes' : 'no';
    panel.comTenNeed.tfNeedNum.setVars(matchTokenCount, Config.getCricketFightConst(1)!.value);
    panel.btnReady.c_state.page = isIn('ready') ? 'gold' : 'jade';
    panel.btnBag.visible = !!isJoin && isIn('fight');
    this.update_redPoint();
  }

  update_redPoint() {
    const { btnAward, btnBag, btnReady, btnComplete, btnAnnouncement, btnQiYuan } = this.panel;
    const hints: [Pick<typeof btnBag, 'c_hint'>, boolean][] = [
      [btnAward, dots.award()],
      [btnBag, dots.gift()],
      [btnReady, dots.ready()],
      [btnComplete, dots.task()],
      [btnAnnouncement, canChallenge()],
      [btnQiYuan, dots.pass()],
    ];
    for (const [{ c_hint }, isOn] of hints) c_hint.page = isOn ? 'yes' : 'no';
  }
}
