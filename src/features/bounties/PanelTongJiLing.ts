/*
 * Shows one of two boards, chosen by DataTongJiLing.moment: the player's bounties, drawn at once
 * from the shared state, or the servers' places, drawn when the ranking arrives. Taps send
 * requests, and the message handlers write the answers into the shared state and call back into
 * update or updateOnQieCuoMomment. Every way of exchanging the bounties runs through changeBoard,
 * which waits for pending acceptances and protects rare ones. The list renderers read the shared
 * data by index, so sorting has to precede setting numItems.
 */
import { CnTools, LongTools, toast } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { stopTweens, timer, tween } from '../../engine';
import { atWork, type Button } from '../../kit';
import { ask } from '../../net';
import { RewardAd } from '../../platform';
import {
  type AreaBountyDataDTO,
  type BountyBaseDTO,
  type BountyRefresh,
  type BountyStatus,
  encodeBountyStatus,
  ProtoData,
} from '../../proto';
import { BasePanel, ListRender, openPanel, PanelEvents } from '../../ui';
import type { UI_ComWantedFight, UI_ComWantedItem, UI_PanelTongJiLing } from '../../ui/views/TongJiLing';
import { PanelAlert, PanelInfo } from '../../widgets/dialogs';
import { oneFight } from '../../widgets/oneFight';
import { openAfter } from '../../widgets/present';
import { DataTongJiLing } from './DataTongJiLing';
import { drawWanted } from './drawWanted';

const pages = {
  New: 'new',
  Accepted: 'accepted',
  Attacked: 'help',
  Published: 'helped',
  Dead: 'reward',
  Awarded: 'complete',
} as const satisfies Record<BountyStatus, string>;

/** From here on nobody throws a bounty away by mistake. */
const rare = 4;
/** Each server has so many places, and each of them can be attacked once. */
const places = 10;

/** One tap means one bounty: so long, in ms, the next tap at the same place means nothing. */
const nextPause = 2000;

/**
 * A bounty without a status counts as new.
 */
const stateOf = ({ Status = 'New' }: BountyBaseDTO) => Status;
const ownServer = () => Datas.roleBase.lsid;

/** The board: bounties of the day, or the places for which the servers fight. */
export class PanelTongJiLing extends BasePanel<UI_PanelTongJiLing> {
  /**
   * How many bounties are no longer new. It is counted when the board is drawn and read by the
   * daily clock, which writes it next to the remaining time.
   */
  acceptedNum = 0;
  /** The server whose places are shown. */
  nowlsId = 0;
  /**
   * The places of the chosen server, ordered by rank. drawPlace takes index 0 for rank 1, so the
   * ranks have to run without gaps.
   */
  areaRank: AreaBountyDataDTO[] = [];
  /**
   * Set anew by each update and read while the cards are drawn, so only a call with true makes
   * them fade in.
   */
  private needShowUpdateAni = false;
  /** Bounties that the player is taking on. */
  private readonly accepting = new Set<Promise<unknown>>();

  protected override onInit() {
    const { panel } = this;
    const { btnFreeRefresh, btnRefresh, btnAdRefresh, btnRank, btnAward, btnAssist, btnLogs, btnInfo, btnBack } = panel;
    panel.c_fight.page = DataTongJiLing.moment ? 'yes' : 'no';
    panel.listSelfXuanShang.itemRenderer = (i, card) => this.drawTask(card, Datas.TongJiLingInfo.bountyList[i], i);
    panel.listFight.itemRenderer = (i, slot) => this.drawPlace(slot, i);
    panel.listArea.itemRenderer = (i, tab) => {
      const { lsId = 0, serverName = '' } = this.areas[i];
      const attacks = this.attacks.filter((attack) => attack.lsId === lsId);
      tab.title = serverName;
      tab.data = lsId;
      tab.c_server.page = lsId === ownServer() ? 'yes' : 'no';
      // The hint marks other servers that still have places to attack, and only if the player
      // stands among the places of his own server: 9 attacks keep it, the tenth removes it.
      tab.c_hint.page = lsId !== ownServer() && panel.c_top_is_yes && attacks.length < places ? 'yes' : 'no';
    };
    this.addStageListItemClick(panel.listArea, ({ data }) => {
      this.nowlsId = data;
      this.updateOnQieCuoMomment();
    });
    this.addStageClick(btnBack, () => PanelTongJiLing.dispose());
    this.addStageClick(btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorTjl));
    this.addStageClick(btnFreeRefresh, () =>
      this.changeBoard(btnFreeRefresh, () => this.askForOthers(btnFreeRefresh, 'Free')),
    );
    this.addStageClick(btnRefresh, () => this.changeBoard(btnRefresh, () => this.askForOthers(btnRefresh, 'Pay')));
    // The request goes out only if the advertisement was watched to the reward; the questions of
    // changeBoard come before it, so nobody watches in vain when no new bounty is left.
    this.addStageClick(btnAdRefresh, () =>
      this.changeBoard(btnAdRefresh, () =>
        RewardAd.show((watched) => watched && this.askForOthers(btnAdRefresh, 'AD')),
      ),
    );
    this.addStageClick(btnRank, () => openPanel('PanelTongJiLingRank'));
    this.addStageClick(btnAward, () => openPanel('PanelTongJiLingAward'));
    // The answer may come after the player has opened something else, so the next panel opens only
    // if this one is still on top.
    this.addStageClick(btnAssist, () =>
      openAfter(ask(btnAssist, 'bountyPublishList'), () => this.onTop && openPanel('PanelTongJiLingAssist')),
    );
    this.addStageClick(btnLogs, () =>
      openAfter(ask(btnLogs, 'bountyFightRecord'), () => this.onTop && openPanel('PanelTongJiLingFight')),
    );
  }

  protected override onShown() {
    // Each showing starts with the player's own server, whatever tab was chosen before.
    this.nowlsId = ownServer();
    super.onShown();
    // Both panels can change what the hints depend on. onHide takes these listeners off again and
    // needs the same function and owner for it.
    for (const key of ['PanelTongJiLingAssist', 'PanelTongJiLingRank'] as const)
      PanelEvents.onPanelClose(key, this.updateHints, this);
    this.tick('day', () => {
      const left = ServerTime.getDayRemainTimeHHmmss();
      this.panel.tfXuanShangUpdateTm.setVars(this.acceptedNum, Datas.TongJiLingInfo.bountyList.length, left);
      this.panel.tfFightLessTm.setVars(left);
    });
  }

  protected override onHide() {
    super.onHide();
    for (const key of ['PanelTongJiLingAssist', 'PanelTongJiLingRank'] as const)
      PanelEvents.offPanelClose(key, this.updateHints, this);
    // A fade cut short would leave its card half transparent, so each one is stopped and made
    // fully visible.
    for (const card of this.panel.listSelfXuanShang.rows()) show(card);
  }

  /** `isNew`: others are wanted now, and come one by one. */
  override update(isNew = false) {
    this.needShowUpdateAni = isNew;
    if (DataTongJiLing.moment) {
      this.panel.c_fight_to_yes();
      // Only the page is switched here; the places are drawn by updateOnQieCuoMomment once the
      // BountyAreaRank message has come.
      ask('bountyAreaRank');
    } else this.updateOnXuanShangMomment();
    this.updateHints();
  }

  private updateHints() {
    this.panel.btnAssist.c_hint.page = DataTongJiLing.isHelpWanted ? 'yes' : 'no';
    this.updateBtnRankRed();
  }

  updateBtnRankRed() {
    this.panel.btnRank.c_hint.page = DataTongJiLing.hasWeekendAward ? 'yes' : 'no';
  }

  // Bounties

  updateOnXuanShangMomment() {
    const { panel } = this;
    const { bountyList, FreeCount, PayCount, ADCount } = Datas.TongJiLingInfo;
    const { bountyRefreshTaskFreeLimit, bountyRefreshTaskLimit, bountyRefreshTaskPlayLimit, bountyRefreshTaskCost } =
      Config.Data.ConstServer;
    panel.c_fight_to_no();
    this.acceptedNum = bountyList.filter((task) => stateOf(task) !== 'New').length;
    panel.c_free.page = FreeCount < bountyRefreshTaskFreeLimit ? 'yes' : 'no';
    panel.tfRefreshNumLimit.setVars(bountyRefreshTaskLimit - PayCount, bountyRefreshTaskLimit);
    const [[item, price]] = bountyRefreshTaskCost;
    panel.comDiamond.component.setData(item, price);
    const adsLeft = bountyRefreshTaskPlayLimit - ADCount;
    panel.tfAdLessCount.setVars(adsLeft, bountyRefreshTaskPlayLimit);
    panel.btnAdRefresh.visible = panel.tfAdLessCount.visible = adsLeft > 0;
    // This reorders the shared list itself, by status and, within the same status, by the boss's
    // remaining health, lowest first. Drawing by index relies on it.
    bountyList.sort((a, b) => encodeBountyStatus[stateOf(a)] - encodeBountyStatus[stateOf(b)] || hpOf(a) - hpOf(b));
    panel.listSelfXuanShang.numItems = bountyList.length;
    // The clock text contains acceptedNum, which has just been counted anew.
    this.trigTick();
  }

  private drawTask(card: UI_ComWantedItem, task: BountyBaseDTO, index: number) {
    const { TaskId } = task;
    const row = drawWanted(card, task);
    card.data = TaskId;
    card.c_state.page = pages[stateOf(task)];
    // A card may still be fading from an earlier drawing, so it is reset before a new fade can
    // begin.
    show(card);
    // The page set above decides: only new bounties fade in. Each starts 0.1 later than the one
    // before, so index 0 begins at once and index 3 after 0.3.
    if (this.needShowUpdateAni && card.c_state_is_new) {
      card.alpha = 0;
      tween(card)
        .wait(0.1 * index)
        .to(0.3, { alpha: 1 })
        .start();
    }
    ListRender.render_UI_ComItemIcon(card.list, row?.taskAwards ?? []);
    ListRender.render_UI_ComItemIcon(card.listHurt, [[Config.Data.ConstItemId.XuanShangLingJiF, row?.score ?? 0]]);
    const { btnRecive, btnFight, btnHelp, btnReward } = card;
    this.addStageClick(btnRecive, () => {
      const answer = ask(btnRecive, 'bountyAccept', TaskId);
      // The request stays in this set until it is answered; changeBoard waits for all of them
      // before it judges which bounties are still new.
      this.accepting.add(answer);
      answer.then(() => this.accepting.delete(answer));
    });
    this.addStageClick(btnFight, () => oneFight(btnFight, () => this.fight(btnFight, TaskId)));
    this.addStageClick(btnReward, () => ask(btnReward, 'bountyAward', TaskId));
    // The next card may come to stand here.
    btnRecive.clickItv = btnFight.clickItv = btnHelp.clickItv = nextPause;
    this.addStageClick(btnHelp, async () => {
      const isHeard = await ask(btnHelp, 'bountyPublish', TaskId);
      // The guild hears of it, too.
      if (isHeard && Datas.allData.gangdata.gang) ask('chat', 0, '', 'UnionChat', 'BountyType', TaskId);
    });
  }

  /** Until the fight covers the card, it still offers it. */
  private async fight(button: Button, bounty?: number) {
    const fight = await ask(button, 'bountyAttack', bounty);
    // Without a fight the tap is given back at once, instead of being blocked for the rest of
    // nextPause.
    if (!fight) button.resetClickItv();
    return fight;
  }

  /** Other bounties take the place of those that nobody has taken on; the best of them are not given away unasked. */
  private async changeBoard(button: Button, go: () => void) {
    const { btnFreeRefresh, btnRefresh, btnAdRefresh } = this.panel;
    // Who comes next may be worth keeping.
    if ([btnFreeRefresh, btnRefresh, btnAdRefresh].some(({ isAtWork }) => isAtWork)) return;
    // Whoever is just taken on may be the last.
    if (this.accepting.size) {
      // The button is shown as busy during the wait, which also makes the check above turn away
      // taps on any of the three buttons.
      const rest = atWork(button);
      await Promise.all(this.accepting);
      rest();
      // The player may have moved on during the wait, and then neither a question nor a request
      // should follow.
      if (!this.onTop) return;
    }
    // This is read after the wait, since the answers change the status. With no new bounty left
    // there is only a message; one of quality 4 or more brings up the question, while quality 3
    // and below is exchanged directly.
    const left = Datas.TongJiLingInfo.bountyList.filter((task) => stateOf(task) === 'New');
    const isRare = ({ TaskId = 0 }: BountyBaseDTO) => (Config.getTongJiLingTask(TaskId)?.quality ?? 0) >= rare;
    if (!left.length) toast(Config.Data.Lang.tipTongJiLingAllFinished);
    else if (left.some(isRare)) PanelAlert.showWithContents(Config.Data.Lang.bountyReceivingPrompt, go, () => {});
    else go();
  }

  private askForOthers(button: Button, how: BountyRefresh) {
    ask(button, 'refreshBounty', how);
  }

  // Fights of the servers

  private get areas() {
    return ProtoData.instance.bountyAreaRank?.data ?? [];
  }
  private get attacks() {
    return ProtoData.instance.bountyAreaRank?.selfAtk?.value ?? [];
  }

  updateOnQieCuoMomment() {
    const { panel, areas } = this;
    panel.c_fight_to_yes();
    // Without a ranking there is nothing to draw. The getter is read again after 500 ms, and the
    // panel closes if the ranking is still empty then.
    if (!areas.length) return void timer.once(500, () => this.areas.length || PanelTongJiLing.dispose());
    const isOther = ({ lsId }: { lsId?: number }) => Number(lsId !== ownServer());
    // The own server comes first and the others follow by id: with 7 as the own one, 9, 7, 3
    // becomes 7, 3, 9. The stored ranking itself is reordered, so the tabs can read it by index.
    areas.sort((a, b) => isOther(a) - isOther(b) || (a.lsId ?? 0) - (b.lsId ?? 0));
    const own = areas.find((area) => !isOther(area));
    // This must be set before the lists are filled, because both the hints on the tabs and the
    // state of free places depend on it.
    panel.c_top.page = own?.data?.some(({ info }) => info?.id === Datas.role.base.id) ? 'yes' : 'no';
    panel.listArea.numItems = areas.length;
    // A server that is not in the ranking gives -1, which is raised to the first tab.
    panel.listArea.selectedIndex = Math.max(
      areas.findIndex(({ lsId }) => lsId === this.nowlsId),
      0,
    );
    const shown = areas.find(({ lsId }) => lsId === this.nowlsId)?.data ?? [];
    this.areaRank = [...shown].sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0));
    // All ten places are drawn even if fewer are taken; the rest appear as empty.
    panel.listFight.numItems = places;
  }

  private drawPlace(slot: UI_ComWantedFight, index: number) {
    const { nowlsId: server } = this;
    const rank = index + 1;
    const { info, personScore = 0, personRank = 0 } = this.areaRank[index] ?? {};
    const isOwn = server === ownServer();
    // An attack belongs to a server and a rank, not to a person, so its result stays with the
    // place even if somebody else stands there now.
    const attack = this.attacks.find((each) => each.lsId === server && each.rank === rank);
    slot.data = rank;
    slot.tfRank.setVars(CnTools.getNumStr(rank));
    // The order matters: the player's own place comes first, then the result of an attack already
    // made. Only a place without either can offer a fight, and only to a player who is among his
    // own server's places.
    if (isOwn && info?.id === Datas.role.base.id) slot.c_state_to_oneself();
    else if (attack) slot.c_state.page = attack.win ? 'win' : 'lose';
    else slot.c_state.page = this.panel.c_top_is_yes ? 'Fight' : 'nofight';
    slot.c_isEmpty.page = info ? 'no' : isOwn ? 'yes_selfArea' : 'yes_otherArea';
    slot.c_hasRank.page = personRank ? 'yes' : 'no';
    slot.tfTargetWin.setVars(personScore, personRank);
    const { comHead, btnFight } = slot;
    if (info) {
      comHead.component.setData(info.skin, info.realmId, info.id);
      slot.tfName.plainText = info.name ?? '';
    }
    // On an empty place `info` is undefined and the tap asks for nothing.
    this.addStageClick(comHead, () => info && ask(comHead, 'getUserInfo', info.id));
    this.addStageClick(btnFight, () => oneFight(btnFight, () => ask(btnFight, 'bountyAreaRankAtk', server, rank)));
  }
}

const hpOf = ({ BossHp }: BountyBaseDTO) => LongTools.toNumber(BossHp);

function show(card: UI_ComWantedItem) {
  stopTweens(card);
  card.alpha = 1;
}
