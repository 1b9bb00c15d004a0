/*
 * Draws the armour screen from DataArmor.now and turns taps into requests. Taps on the buttons
 * change no armour state themselves: the server's answer does, and its listener then calls update,
 * lookAgain or showLevelUpEffect. A full redraw runs from updateData to updateNowChooseItemData
 * and on to updateLevelUpNeed, while smaller changes enter that chain further down. Two things
 * live only here: the armour being looked at, and whether the player turned to it by himself,
 * which keeps update from taking him back to the worn one.
 */
import { App, CnTools } from '../../app';
import { type ArmorRow, Config } from '../../config';
import { type ArmorGain, armorGains, armorGainText, DataArmor, DataItem, GameSeting } from '../../data';
import { timer } from '../../engine';
import { type List, playOnce } from '../../kit';
import { ask, netEvents } from '../../net';
import { Dialog, openPanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComYaoPaiInfo, UI_PanelNeijia } from '../../ui/views/Main';
import { ComTipsCtrl } from '../../widgets/dialogs';

/** Inner armour: five to choose from, which rise together. */
export class PanelNeijia extends Dialog<UI_PanelNeijia> {
  /**
   * Holds the very row object of the config table, not a copy: the tap handler compares it with
   * === and updateData looks it up with indexOf, which would give -1 for a copy.
   */
  nowChooseItemData: ArmorRow = Config.Data.Armor[0];
  /** The player has turned to another armour since he bought or put on one. */
  private isReading = false;
  private barTimer = 0;

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    this.addStageClick(body.btnInfo, () => openPanel('PanelNeijiaUpgrade', (info) => info.setArmor(this.chosenId)));
    for (const [button, request] of [
      [body.btnBuy, 'armorBuy'],
      [body.btnUse, 'armorUse'],
    ] as const)
      this.addStageClick(button, () => {
        // Cleared before the request, so that the answer may show the armour that is then worn. If
        // the player taps another one while waiting, the flag is set again and his choice stays.
        this.isReading = false;
        ask(button, request, this.chosenId);
      });
    this.addStageClick(body.btnJinjie, () => {
      const { jinjieNeedItem } = DataArmor.now.row;
      if (!DataItem.isItemEnough_need(jinjieNeedItem)) ComTipsCtrl.showItemLess(jinjieNeedItem[0]);
      else ask(body.btnJinjie, 'armorUp', 1);
    });
    this.addStageClick(body.btnLevelUp, () => {
      // Zero means there is nothing to spend, and the player is told which item he lacks instead
      // of sending an empty request.
      const count = this.countToSpend();
      if (count) ask(body.btnLevelUp, 'armorUp', count);
      else ComTipsCtrl.showItemLess(DataArmor.now.item);
    });
    this.addStageClick(body.checkQuickLevelUp, () => {
      // The amount to spend depends on this setting, so the cost has to be drawn again.
      GameSeting.armorQuickLevelUp = body.checkQuickLevelUp.selected;
      this.updateLevelUpNeed();
    });
    body.listIcon.itemRenderer = (i, icon) => {
      const row = Config.Data.Armor[i];
      const { list, tplId } = DataArmor.now;
      // The tap handler below gets its armour back from this field.
      icon.data = row;
      icon.icon = App.getResArmorIcon(row.icon);
      icon.title = row.name;
      icon.c_geted.page = list.includes(row.id) ? 'yes' : 'no';
      icon.c_useing.page = row.id === tplId ? 'yes' : 'no';
    };
    this.addStageListItemClick(body.listIcon, ({ data }) => {
      // A tap on the armour already in view leaves isReading as it was, so it does not count as
      // turning away.
      if (data === this.nowChooseItemData) return;
      this.nowChooseItemData = data;
      this.isReading = true;
      this.updateNowChooseItemData();
    });
    // Threads and silk can come or go while the screen is open; the cost and both hints depend on
    // them.
    this.addStageEvent(netEvents, 'items', () => this.updateLevelUpNeed());
  }

  /** Whoever comes for the first time gets the first armour, and puts on what he has. */
  protected override onShown() {
    super.onShown();
    const { list, tplId } = DataArmor.now;
    if (!list.length) ask(this.panel.body.btnBuy, 'armorBuy', Config.Data.Armor[0].id);
    else if (!tplId) ask('armorUse', list[0]);
  }

  protected override onHide() {
    super.onHide();
    this.isReading = false;
    // A pending timer would otherwise still set the bar after the screen has gone.
    timer.cancel(this.barTimer);
  }

  private get chosenId() {
    return this.nowChooseItemData.id;
  }

  /** So many threads go into the next level: one, or all that it needs, as far as there are any. */
  private countToSpend() {
    // With need 30, exp 4 and 12 threads, the quick way gives min(26, 12) = 12 and the slow way 1.
    // Without threads both give 0.
    const { item, need, exp } = DataArmor.now;
    return Math.min(GameSeting.armorQuickLevelUp ? need - exp : 1, DataItem.getItemCountNum(item));
  }

  /** Shows the armour that is worn, unless the player is reading about another one. */
  override update() {
    // False while the player is reading, and empty when no armour is worn; in both cases the
    // armour in view stays.
    const worn = !this.isReading && Config.getArmor(DataArmor.now.tplId);
    this.updateData(worn || this.nowChooseItemData);
    this.updateNowChooseItemData();
  }

  /**
   * Redraws everything but never changes the armour in view, whether or not the player is reading.
   */
  override lookAgain() {
    this.updateData(this.nowChooseItemData);
    this.updateNowChooseItemData();
  }

  private updateData(chosen: ArmorRow) {
    const { body } = this.panel;
    const { rank, level } = DataArmor.now;
    // Comes first, because the selected index below is worked out from it.
    this.nowChooseItemData = chosen;
    body.listIcon.numItems = Config.Data.Armor.length;
    body.listIcon.selectedIndex = Config.Data.Armor.indexOf(this.nowChooseItemData);
    body.tfRank.setVars(CnTools.getNumStr(rank));
    body.tfLevel.setVars(level);
    this.updateBar();
    body.checkQuickLevelUp.selected = GameSeting.armorQuickLevelUp;
    body.checkQuickLevelUp.visible = rank > 0;
  }

  private updateBar() {
    const { state, exp, need } = DataArmor.now;
    // At the very end the bar is shown full whatever exp says: rank 9, level 10 with exp 0 still
    // fills it.
    Object.assign(this.panel.body.bar, { max: need, value: state === 'max' ? need : exp });
  }

  updateNowChooseItemData() {
    const { body } = this.panel;
    const { id, name, openNeedItem, ani } = this.nowChooseItemData;
    const { tplId, list, level, row, next, state } = DataArmor.now;
    // Goes by the level alone, not by the bar. At level 10 of 10 with exp 4 the state is still
    // levelUp, but the preview already speaks of the next rank.
    const isLastLevel = level >= row.levelLimit;
    body.c_nowUse.page = id === tplId ? 'yes' : 'no';
    body.c_buy.page = list.includes(id) ? 'yes' : 'no';
    const { comNeed } = body.btnBuy;
    // An armour without a price has no list or an empty one; the cost is then hidden and its
    // entries are not read.
    comNeed.visible = !!openNeedItem?.length;
    if (comNeed.visible) comNeed.component.setData(openNeedItem[0], openNeedItem[1]);
    body.c_state.page = state;
    body.c_isTopRank.page = next ? 'no' : 'yes';
    body.c_rankLastLevel.page = next && isLastLevel ? 'yes' : 'no';
    body.c_nextPropertyTitle.page = next && isLastLevel ? 'rank' : 'level';
    this.updateLevelUpNeed();
    body.tfNowUseName.text = name;
    showGains(body.listFightProperty, armorGains(row, id, level));
    // Below the limit the preview is one level up. At the limit it is level 0 of the next rank,
    // and without a next rank it repeats the present values, so both lists agree.
    const then = isLastLevel
      ? next
        ? armorGains(next, id, 0)
        : armorGains(row, id, level)
      : armorGains(row, id, level + 1);
    showGains(body.listNewFightProperty, then);
    this.withPlate((plate) => plate.play(`${ani}_idle`, true));
  }

  /** What the next step costs, and whether the player can pay a whole one. */
  updateLevelUpNeed() {
    const { comNeedLevelUp, btnLevelUp, comNeedRankUp, btnJinjie } = this.panel.body;
    const { item, need, row } = DataArmor.now;
    // Shows at least 1, so that a player without threads still sees a cost.
    comNeedLevelUp.component.setData(item, Math.max(this.countToSpend(), 1));
    // Measured against the whole need, not what is left of it: with need 10, exp 4 and 6 threads
    // the hint stays off, though the button would spend them.
    btnLevelUp.c_hint.page = DataItem.isItemEnough(item, need) ? 'yes' : 'no';
    comNeedRankUp.component.setData(row.jinjieNeedItem[0], row.jinjieNeedItem[1]);
    btnJinjie.c_hint.page = DataItem.isItemEnough_need(row.jinjieNeedItem) ? 'yes' : 'no';
  }

  showLevelUpEffect(isRankUp: boolean) {
    const { bar, comAni } = this.panel.body;
    // Must run before ani is read, since it may bring another armour into view.
    this.update();
    const { ani } = this.nowChooseItemData;
    this.withPlate((plate) =>
      playOnce(comAni.comAni, `${ani}${isRankUp ? '_jinjjie' : '_shenji'}`, (how) => {
        // By the end of the effect the player may have turned to another armour, so the name is
        // read afresh. If the effect is gone, the plate is left alone.
        if (how !== 'gone') plate.play(`${this.nowChooseItemData.ani}_idle`, true);
      }),
    );
    // The update above has already set the bar to the new exp. It is filled for a moment and then
    // set back by the timer; cancelling the old timer keeps an earlier rise from cutting this one
    // short.
    bar.value = bar.max;
    timer.cancel(this.barTimer);
    this.barTimer = timer.once(200, () => this.updateBar());
  }

  /**
   * Runs use at once if the plate has its data, otherwise after loading. Several calls can wait
   * for the same load, so only the first to come back sets the data, and a screen closed meanwhile
   * is not touched.
   */
  private withPlate(use: (plate: UI_PanelNeijia['body']['comAni']['comAni']['component']) => void) {
    const plate = this.panel.body.comAni.comAni.component;
    if (plate.loaded) return use(plate);
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_yaopai, (data) => {
      if (!plate.loaded) plate.setData(data);
      if (this.onStage) use(plate);
    });
  }
}

function showGains(list: List<UI_ComYaoPaiInfo>, gains: readonly ArmorGain[]) {
  // A single gain gets the large form and a page named after its property number; several share
  // page 0.
  const isAlone = gains.length === 1;
  list.itemRenderer = (i, row) => {
    row.c_size.page = isAlone ? 'one' : 'mult';
    row.c_tab.page = isAlone ? `${gains[i][0]}` : '0';
    row.tfValue.text = `${Config.getIdStrPropertyName(gains[i][0])?.name ?? ''}${armorGainText(gains[i])}`;
  };
  // Set after the renderer, so that the rows are drawn with the new gains.
  list.numItems = gains.length;
}
