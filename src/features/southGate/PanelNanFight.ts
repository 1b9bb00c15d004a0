/*
 * Draws the player's standing, the first three of the group and the opponents, and sends the
 * requests to refresh opponents or buy a fight. Both own and opponents read Datas.allData at each
 * call, because messages replace those records. Answers are not handled here: the message listener
 * stores them and refreshes the panel, which runs update.
 */
import { toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import type { BaseRoleDTO, CricketSouthGateMatchRankInfo } from '../../proto';
import { BasePanel, openPanel, PanelManager, shownPanel } from '../../ui';
import type { UI_PanelNanFight } from '../../ui/views/CuZhi';
import { PanelAlert, PanelInfo } from '../../widgets/dialogs';
import { oneFight } from '../../widgets/oneFight';
import { showRoleFigure, showTitle, withRealm } from '../../widgets/rank/roles';
import { goodsForFight, isSoldOut } from './goods';
import { hasFinishedTask, timeLeft } from './rules';

/** The six groups from 1 on: class and height. */
const groups = [
  ['2', '3'],
  ['2', '2'],
  ['2', '1'],
  ['1', '3'],
  ['1', '2'],
  ['1', '1'],
] as const;

/** The tournament for those who fight: the best of the group, and three whom the player may challenge. */
export class PanelNanFight extends BasePanel<UI_PanelNanFight> {
  protected override onInit() {
    const { panel } = this;
    panel.btnTopOrd.visible = false;
    // Set once, yet it draws the current opponents, since the list is fetched again for each row.
    panel.list.itemRenderer = (i, card) => card.component.setData(opponents()[i]);
    this.addStageClick(panel.btnBack, () => {
      PanelNanFight.dispose();
      // The other main screen may still be open; it goes too, so that the back button leaves the
      // tournament instead of uncovering it.
      if (shownPanel('PanelCuzhiNanMain')) PanelManager.disposePanelByKey('PanelCuzhiNanMain');
    });
    this.addStageClick(panel.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorNanmqx));
    this.addStageClick(panel.btnReady, () => openPanel('PanelReady', (lineup) => lineup.setReadyForType('NanMen')));
    this.addStageClick(panel.btnOrd, () => openPanel('PanelCuzhiNanRuanke'));
    this.addStageClick(panel.btnLogs, () => openPanel('PanelNanLogs'));
    this.addStageClick(panel.btnTask, () => openPanel('PanelCuzhiNanTask'));
    this.addStageClick(panel.btnAward, () => openPanel('PanelNanAward'));
    this.addStageClick(panel.btnAdd, () => {
      if (isSoldOut()) return toast(Config.Data.Lang.buyItemLimit);
      // The price is a pair of item and amount. The alert names the amount, and agreeing buys one.
      const { id, price, itemName } = goodsForFight();
      PanelAlert.showWithKeyContentsArgs(
        'QiuXingAtkTimeBuy',
        Config.Data.Lang.buyQiuXingTime,
        [price[1], itemName],
        () => ask(panel.btnAdd, 'shopBuy', id, 1),
      );
    });
    // With no refresh left the tap does nothing, which update announces by greying the button.
    this.addStageClick(panel.btnRefresh, () => {
      // A fight brings others by itself, and none can begin against those who leave.
      if (own().refreshTime) oneFight(panel.btnRefresh, () => ask(panel.btnRefresh, 'cricketSouthGateRefreshMatch'));
    });
    for (const place of [panel.comTop1, panel.comTop2, panel.comTop3])
      this.addStageClick(place, () => {
        // An empty place has no data, because drawTop clears it; such a place and a role without a
        // skin are not asked about.
        const role = place.data as BaseRoleDTO | undefined;
        if (role?.skin) ask(place, 'getUserInfo', role.id!);
      });
    this.tick('stageEnd', () => (panel.tfTime.text = timeLeft()), 1000, false);
  }

  override update() {
    const { panel } = this;
    const { refreshTime = 0, fightTime = 0, currentGroup = 0 } = own();
    const { myRank = 0, myScore = 0, matchRankInfo = [] } = Datas.allData.cricketSouthGateMatchInfo ?? {};
    // Groups count from 1: group 4 takes groups[3], so class 1 and height 3. Group 0, before the
    // server has told, finds nothing and keeps the pages as they are.
    if (groups[currentGroup - 1]) [panel.c_group.page, panel.c_grouplv.page] = groups[currentGroup - 1];
    panel.tfRank.setVars(myRank);
    panel.tfScore.setVars(myScore);
    panel.tfFightNumber.setVars(fightTime);
    panel.tfRefresh.setVars(refreshTime);
    panel.btnRefresh.grey = !refreshTime;
    panel.btnTask.c_hint.page = hasFinishedTask() ? 'yes' : 'no';
    panel.tfTime.text = timeLeft();
    // The ranking may hold fewer than three entries; the places left over get undefined and are
    // drawn empty.
    [panel.comTop1, panel.comTop2, panel.comTop3].forEach((place, i) => {
      drawTop(place, matchRankInfo[i]);
    });
    panel.list.numItems = opponents().length;
  }
}

/**
 * The empty record lets the panel draw zeros as long as the server has told nothing.
 */
const own = () => Datas.allData.cricketUserSouthGateInfo ?? {};
const opponents = () => Datas.allData.cricketSouthGateMatchInfo?.matchUserInfo ?? [];

function drawTop(place: UI_PanelNanFight['comTop1'], entry?: CricketSouthGateMatchRankInfo) {
  place.c_empty.page = entry ? 'no' : 'yes';
  // Written before the early return, or a tap on a place that has become empty would still ask for
  // the role that stood there.
  place.data = entry?.info;
  if (!entry) return;
  const role = withRealm(entry.info);
  place.c_type_to_number();
  place.tfName.setVars(role.name ?? '');
  place.tfValue.text = `${entry.score ?? 0}`;
  place.tfServerName.setVars(role.serverName ?? '');
  // The call fills the title loader, and its result also picks the page.
  place.c_title.page = showTitle(place.ldTitle, role) ? 'yes' : 'no';
  showRoleFigure(place.comTop1, role);
}
