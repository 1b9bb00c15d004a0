/*
 * Runs the screen of a match: the opposing players, the player's three crickets, the grass that
 * must be used before fighting, and the result at the end. `update` draws it all from `own()`,
 * while the server's answers call `showBoCaoEffect`, `showWinThree` and `showResultView` for the
 * moments in between. The automatic state is switched on by `fightOn` and off by `rest`, which
 * runs on showing, on failure and with the result.
 */
import { LongTools, toast } from '../../app';
import { Config, Const } from '../../config';
import { Datas } from '../../data';
import { storage } from '../../engine';
import { playOnce } from '../../kit';
import { ask } from '../../net';
import { BasePanel, openPanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelBoXiFight } from '../../ui/views/CuZhi';
import { PanelAlert } from '../../widgets/dialogs';
import { showFlag } from '../../widgets/head/showFlag';
import { dots, own, score, server } from './rules';

/** Kinds of grass that stir the crickets up, and their prices. */
const grasses = [
  [4020490, 'free'],
  [4020500, '100'],
  [4020510, '200'],
] as const;
/** From so many points on the handler fights for the player. */
const famous = 10_000;
/** Whoever has won so often in a row may do without the replays. */
const masterly = 5;
/** So many victories in a row heal. */
const healing = 3;

/** A match against another guild: its players, one after the other. */
export class PanelBoXiFight extends BasePanel<UI_PanelBoXiFight> {
  /**
   * True while the effect's data loads; a clip asked for meanwhile is dropped.
   */
  private isLoading = false;

  protected override onInit() {
    const { panel } = this;
    const raises = [panel.btnFaightBuff1, panel.btnFaightBuff2, panel.btnFaightBuff3];
    for (const [i, button] of raises.entries()) {
      const [grass, price] = grasses[i];
      button.c_tab.page = price;
      // The first grass is free, so only the other two show the diamond icon.
      if (i) button.comItemIcon.component.setIconByItemId(Const.ItemId.Diamond);
      [panel.comItem1, panel.comItem2, panel.comItem3][i].component.setItem_justID(grass);
      this.addStageClick(button, () => {
        // One for each match.
        if (!raises.some(({ isAtWork }) => isAtWork)) ask(button, 'cricketGamblingMatchRaise', grass);
      });
    }
    for (const control of [panel.btnBack, panel.comBtnEnd]) this.addStageClick(control, () => PanelBoXiFight.dispose());
    this.addStageClick(panel.btnOrd, () => openPanel('PanelBoXiRank'));
    this.addStageClick(panel.btnBag, () => openPanel('PaneloXiWarGift'));
    this.addStageClick(panel.btnFight, () => this.fightOn());
    this.addStageClick(panel.btnSkip, () => this.chooseReplays());
  }

  protected override onShown() {
    // The result view and the automatic state are cleared before the base class goes on with
    // showing.
    this.panel.c_end_to_no();
    this.rest();
    super.onShown();
  }

  /** The match has ended with an answer that got lost. */
  override lookAgain() {
    // With no players left in `matchInfo` there is no match to draw, so the panel closes.
    if (own().matchInfo?.length) this.update();
    else PanelBoXiFight.dispose();
  }

  override update() {
    const { panel } = this;
    const { matchInfo = [], gangName = '', MatchServerName = '', flag = 1, gangNum = 0, surplusNum = 0 } = own();
    panel.list.itemRenderer = (i, card) => card.component.setData(matchInfo[i]);
    panel.list.numItems = matchInfo.length;
    panel.tfName.plainText = gangName;
    panel.tfServer.plainText = MatchServerName;
    showFlag(panel.ldFlag, flag);
    Object.assign(panel.barPeople, { max: gangNum, value: surplusNum });
    panel.comHead.component.setData(Datas.allData.skin, Datas.role.base.realmId);
    panel.tfMineScore.setVars(score());
    for (const [i, slot] of this.slots.entries()) {
      const cricket = own().cricketInfo?.[i];
      slot.c_vessel.page = 'yes';
      // A slot without a cricket is only marked as empty; its component gets no data.
      slot.c_blank.page = cricket ? 'yes' : 'no';
      if (!cricket) continue;
      slot.component.setData(cricket);
      slot.component.setHP(cricket.endurance ?? 0, cricket.enduranceInit ?? 0);
    }
    panel.c_shop.page = own().matchRaiseLevel ? 'yes' : 'no';
    // A stored choice counts only while the player may skip, that is from five wins in a row on.
    panel.btnSkip.selected = this.maySkip && storage.get(this.skipKey) === '1';
    this.update_redPoint();
  }

  update_redPoint() {
    this.panel.btnBag.c_hint.page = dots.gift() ? 'yes' : 'no';
  }

  /** The grass works on all crickets. */
  showBoCaoEffect() {
    this.playOnSlots('bocao');
  }

  /** After a fight: each third victory in a row heals. */
  showWinThree() {
    const { winPersonalNum = 0 } = own();
    // Wins 3, 6 and 9 heal. Zero is shut out first, because 0 % 3 is 0 as well.
    const isHealed = winPersonalNum > 0 && winPersonalNum % healing === 0;
    this.panel.c_win.page = isHealed ? 'yes' : 'no';
    if (!isHealed) return;
    this.panel.t1.play();
    this.playOnSlots('huixue');
  }

  showResultView(killNum = 0, winScore = 0) {
    const { comBtnEnd, tfName } = this.panel;
    this.rest();
    this.panel.c_end_to_yes();
    comBtnEnd.tfFight.setVars(killNum);
    comBtnEnd.tfNumber.setVars(winScore);
    comBtnEnd.tfNumberGang.setVars(winScore);
    // What the player wins is shown as the other guild's loss, under the name that `update` wrote.
    comBtnEnd.tfFaction.setVars(tfName.text, `-${winScore}`);
  }

  private get slots() {
    return [this.panel.cricket_1, this.panel.cricket_2, this.panel.cricket_3];
  }

  /** The choice belongs to one run of the event. */
  private get skipKey() {
    // Start time and role id are part of the key, so another run or another role begins without a
    // stored choice.
    return `boxi_${LongTools.toNumber(server().startTime)}_${Datas.role.base.id}_isSelected`;
  }
  private get maySkip() {
    return (own().maxWinPersonalNum ?? 0) >= masterly;
  }

  private chooseReplays() {
    const { btnSkip } = this.panel;
    if (this.maySkip) return storage.set(this.skipKey, btnSkip.selected ? '1' : '0');
    // The tap has already selected the button, so it is set back when the choice is not allowed.
    btnSkip.selected = false;
    toast(`连胜次数不足${masterly}次`);
  }

  /** The handler fights all that are left, and the match is over. */
  private fightOn() {
    const { panel } = this;
    // Both conditions are checked before the question appears. A score of 9999 is refused and
    // 10000 passes.
    if (!own().matchRaiseLevel) return toast('您还未进行拨草，无法进行战斗！');
    if (score() < famous) return toast(`${famous}积分后开启`);
    PanelAlert.showWithKeyContentsArgs('DaMoYuanAutoTips', Config.Data.Lang.daMoYuanAutoTips, [], async () => {
      panel.c_automatic_to_yes();
      // Only a failed request ends the automatic state here; after a success `showResultView` does
      // it.
      if (!(await ask(panel.btnFight, 'cricketGamblingAutoFight'))) this.rest();
    });
  }

  private rest() {
    this.panel.c_automatic_to_no();
  }

  private playOnSlots(clip: 'bocao' | 'huixue') {
    const { panel } = this;
    // One effect for each cricket: with two crickets the third holder is left out.
    const holders = [panel.bocao_eff_1, panel.bocao_eff_2, panel.bocao_eff_3].slice(0, own().cricketInfo?.length);
    if (this.isLoading) return;
    this.isLoading = true;
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_cuzhibocao, (data) => {
      this.isLoading = false;
      for (const holder of holders) {
        // The panel may be closed while the data loads or a clip plays, so holders are checked
        // before they are touched.
        if (holder.isDisposed) return;
        holder.visible = true;
        holder.component.setData(data);
        playOnce(holder, clip, () => {
          if (!holder.isDisposed) holder.visible = false;
        });
      }
    });
  }
}
