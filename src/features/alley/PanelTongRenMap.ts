/*
 * Draws the levels as places on a map and decides how the player may enter them. A tap goes
 * through pick: levels he has reached are entered, the next one opens a window with two ways in, a
 * beaten master or a paid item. That window works on the level kept in next, and update redraws or
 * closes it when the player's record changes. Entering is a request; the listener opens the fight
 * panel when the answer comes.
 */
import { App, toast } from '../../app';
import { Config } from '../../config';
import { DataItem } from '../../data';
import { clock, log, storage } from '../../engine';
import type { KitObject } from '../../kit';
import { ask } from '../../net';
import { BasePanel, openPanel, SpineResLoad } from '../../ui';
import type { UI_ComBtnMapLevel, UI_PanelTongRenMap } from '../../ui/views/TongRen';
import { PanelAlert } from '../../widgets/dialogs';
import { showItem } from '../../widgets/item/picture';
import { canPayFor, canUnlock, isFreeOf, killsOf, type Level, lastLevel, masterOf, nextLevel, player } from './rules';

/** Crossed blades, where the player stands. */
const figure = 'Fx_ui_kezhandou';

/** The courts of the alley: where the player stands, and what opens the next one. */
export class PanelTongRenMap extends BasePanel<UI_PanelTongRenMap> {
  /** Whose door is looked at. */
  private next?: Level;

  protected override onInit() {
    super.onInit();
    const { btnBack, comHintBg, comWindows } = this.panel;
    const { btnFight, btnPay } = comWindows;
    this.addStageClick(btnBack, () => PanelTongRenMap.dispose());
    this.addStageClick(comHintBg, () => this.panel.c_hint_to_no());
    // Places and rows of BronzeMenLevel belong together by index, here as in update, so their
    // order must stay the same.
    for (const [i, place] of this.places.entries())
      this.addStageClick(place, () => this.pick(Config.Data.BronzeMenLevel[i], place));
    this.addStageClick(btnFight, () => this.meetMaster());
    this.addStageClick(btnPay, () => {
      // Nothing can be paid for until showDoor has chosen a level.
      if (!this.next) return;
      if (canPayFor(this.next)) this.enter(btnPay, this.next.id, true);
      else toast('道具不足');
    });
  }

  private get places() {
    const { comLevel1, comLevel2, comLevel3 } = this.panel;
    return [comLevel1, comLevel2, comLevel3] as UI_ComBtnMapLevel[];
  }

  override update() {
    const { configId, maxConfigId = 0 } = player() ?? {};
    this.places.forEach((place, i) => {
      const level = Config.Data.BronzeMenLevel[i];
      // There are three places; one without a row in the config is hidden and not filled.
      place.visible = !!level;
      if (!level) return;
      place.tfName.text = level.name;
      place.c_head.page = level.id === configId ? 'yes' : 'no';
      place.c_hint.page = canUnlock(level) ? 'yes' : 'no';
      // Ids grow with depth. With a maxConfigId of 100002, levels 100001 and 100002 are 'open',
      // and 100003 is 'next' if nextLevel returns it.
      place.c_state.page = level.id <= maxConfigId ? 'open' : level === nextLevel() ? 'next' : 'shut';
      this.showWhereHeStands(place, level.id === configId);
    });
    // Items come and go while somebody reads.
    if (this.panel.c_hint_is_yes && this.next && this.next === nextLevel()) this.showDoor(this.next);
    else this.panel.c_hint_to_no();
    // Comes last, when the places and the window already show the new state.
    this.tellOfDoor();
  }

  private async enter(button: KitObject, level: number, isPaid = false) {
    // The window closes after a successful answer; if the request fails it stays, and the player
    // can try the other way.
    if (await ask(button, 'tongRenXiangEnter', isPaid, level)) this.panel.c_hint_to_no();
  }

  private showWhereHeStands({ comAni }: UI_ComBtnMapLevel, isHere: boolean) {
    const { component } = comAni.comAni;
    comAni.visible = isHere;
    if (!isHere || component.sign) return;
    // Set before loading begins, so that further updates in the meantime do not load the figure
    // again.
    component.sign = figure;
    SpineResLoad.loadSpine(App.spineEffectPath, figure, (data) => {
      // The map may have been closed while the figure was loading.
      if (comAni.isDisposed) return;
      component.setData(data);
      component.play('start', true);
    });
  }

  private pick(level: Level, place: UI_ComBtnMapLevel) {
    // A player without a record counts as having reached nothing, so his taps end at the next
    // level or at the toast.
    const { configId, maxConfigId = 0 } = player() ?? {};
    const next = nextLevel();
    const enter = () => this.enter(place, level.id);
    if (level.id <= maxConfigId) {
      // The last level is checked first, before any question is put, since there is no way back
      // from it. In his own level the player goes on without being asked; any other reached level
      // needs a yes.
      if (configId === lastLevel && level.id < lastLevel) toast('不能从最高关卡进入低阶关卡');
      else if (level.id === configId) enter();
      else PanelAlert.showMsg(`是否要进入${level.name}`, enter, () => {});
    } else if (level === next) this.showDoor(level);
    else toast(`请先解锁${next?.name ?? ''}`);
  }

  /** The two ways through the door of a level. */
  private showDoor(level: Level) {
    const master = masterOf(level);
    if (!master) return log.error('No master guards the level', level.id, 'in the realm', player()?.realmId);
    // Both buttons of the window act on this field, so it is set before the window is shown.
    this.next = level;
    const { comWindows } = this.panel;
    const { c_goMid, c_goTop, comHead, tfEnemyTask, tfEnemyNumber, tfIconNumber, ld, btnFight, btnPay } = comWindows;
    // open2 holds an item and how many of it the door costs; the second number of open1 is how
    // often the master must be beaten.
    const [key, count] = level.open2;
    const item = Config.getItem(key);
    tfEnemyTask.text = `击败${master.name}`;
    tfEnemyNumber.text = `${killsOf(level)}/${level.open1[1]}`;
    comHead.component.setData(null, Config.getMonster(master.monsterId)?.realm, master.monsterId);
    c_goMid.page = isFreeOf(level) ? 'yes' : 'no';
    btnFight.title = isFreeOf(level) ? '入内' : '去会他';
    btnFight.c_state.page = isFreeOf(level) ? 'jade' : 'iron';
    showItem(ld, item);
    tfIconNumber.setVars(item?.name ?? '', `${DataItem.getItemCountNum(key)}/${count}`);
    c_goTop.page = canPayFor(level) ? 'yes' : 'no';
    btnPay.c_state.page = canPayFor(level) ? 'jade' : 'iron';
    this.panel.c_hint_to_yes();
  }

  /** Behind a master who is beaten the way is free; else it leads to him. */
  private meetMaster() {
    const level = this.next;
    const master = level && masterOf(level);
    if (!master) return;
    const { btnFight } = this.panel.comWindows;
    // Three cases: the door is free and the level itself is entered; the player already stands in
    // the master's level and the fight panel opens without a request; or he is sent to that level
    // first.
    if (isFreeOf(level)) this.enter(btnFight, level.id);
    else if (player()?.configId === master.levelId) openPanel('PanelTongRenFight');
    else this.enter(btnFight, master.levelId);
  }

  /** Once a day for each level, and not to somebody who is deeper in the alley. */
  private tellOfDoor() {
    // Under another panel the message would cover what is being read, so it waits for an update
    // with the map on top.
    if (!this.onTop) return;
    const level = nextLevel();
    // Nothing is said unless a master is found and one of the two ways is really open.
    if (!level || !masterOf(level) || !(isFreeOf(level) || canPayFor(level))) return;
    const ending = `_${level.id}`;
    // The key is the local date followed by the level, such as a date and then _100002, so each
    // level has its own mark for the day.
    const key = clock.date().toLocaleDateString() + ending;
    if (storage.get(key)) return;
    // Those of other days begin with a date; keys of others may end in the same number.
    for (const old of storage.keys()) if (/^\d/.test(old) && old.endsWith(ending)) storage.remove(old);
    // Written before the message is shown, so later updates on the same day stop at the check
    // above.
    storage.set(key, '1');
    PanelAlert.showMsg(`可以进入${level.name}`);
  }
}
