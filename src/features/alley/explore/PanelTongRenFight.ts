/*
 * Runs the screen on which the player explores the alley. Its buttons send requests, while
 * `update` draws from the player's record and not from what a request returns. `Encounter` handles
 * whoever stands in the way and `Stall` the merchant's offers; both are built once in `onInit`,
 * work on this same panel and are updated from here. `countDown` runs as a tick and drives the
 * stall's clock along with the screen's own.
 */
import { CnTools, DateTimeTools, LongTools, toast } from '../../../app';
import { Config } from '../../../config';
import { Count, DataItem, Datas, ServerTime } from '../../../data';
import { ask, GameServerSenderNew } from '../../../net';
import { BasePanel, openPanel } from '../../../ui';
import type { UI_PanelTongRenFight } from '../../../ui/views/TongRen';
import { openChat } from '../../../widgets/chat/openChat';
import { PanelAlert } from '../../../widgets/dialogs';
import { notListed } from '../../../widgets/rank/rankings';
import { PanelPowUpAni } from '../../../widgets/spine/PanelPowUpAni';
import { openShop } from '../openShop';
import { canOpenBox, isGiftLeft, isNextOpen, isTeamWaiting } from '../rules';
import { maySkip, skipFights, skipsFights } from '../skip';
import { Encounter } from './Encounter';
import { eventNow, explorer, levelNow, mostStamina, stamina } from './rules';
import { Stall } from './Stall';

/**
 * By level id: the page of `c_level` and the title of the explore button. A level that is not
 * listed leaves both as they were.
 */
const levels = {
  100001: ['lv1', '叩 门'],
  100002: ['lv2', '历 练'],
  100003: ['lv3', '叩 门'],
} as const;

/** Of the question whether to go to the next level. */
const nextLevelKey = 'TongRenFightGoMap';

/** Deeper into the alley, one knock after the other. */
export class PanelTongRenFight extends BasePanel<UI_PanelTongRenFight> {
  private encounter!: Encounter;
  private stall!: Stall;
  /**
   * The power shown last, against which `showPower` measures a change.
   */
  private power = 0;

  protected override onInit() {
    const { panel } = this;
    const { btnBack, btnExplore, btnAdd, btnSkip, btnBag, btnAttribute, btnAnnouncement, comChatEnterLeft } = panel;
    this.stall = new Stall(this, panel);
    // The encounter gets a callback instead of the stall itself, so a merchant's arrival can open
    // the stall without either class knowing the other.
    this.encounter = new Encounter(this, panel, () => this.stall.open());
    this.addStageClick(btnBack, () => PanelTongRenFight.dispose());
    this.addStageClick(btnExplore, () => this.goOn());
    this.addStageClick(btnAdd, () => {
      const item = Config.getItem(stamina)!;
      if (DataItem.getItemCountNum(stamina)) openPanel('PanelItemPerpertyUseSmall', (panel) => panel.setData(item));
      else toast(`${item.name}不足`);
    });
    this.addStageClick(btnBag, openShop);
    this.addStageClick(btnAttribute, () => {
      openPanel('PanelTongRenAttribute');
    });
    this.addStageClick(btnAnnouncement, () => openPanel('PanelTongRenAnnouncement'));
    this.addStageClick(comChatEnterLeft, () => openChat(comChatEnterLeft, 'tongren'));
    this.addStageClick(btnSkip, () => this.chooseReplays());
    btnSkip.selected = skipsFights();
  }

  protected override onShown() {
    // Taken before the first drawing, so that opening the screen counts as no change. Left at 0, a
    // player with a power of 500 would see a gain of 500 each time he opened it.
    this.power = Count.getUserNowPower_tongren();
    super.onShown();
    this.tick('time', () => this.countDown());
    GameServerSenderNew.chatList('TongRenXiangChat');
  }

  /**
   * Redraws everything from the records and may run at any time, even before a level is known: the
   * name is then blank and the cost 0. Repeating it is harmless for the encounter, which lets the
   * same arrival in only once.
   */
  override update() {
    const { panel } = this;
    const { id, name } = levelNow() ?? {};
    const { personRank, personScore = 0 } = explorer();
    panel.tfFightNamber.text = name ?? '';
    const level = levels[id as keyof typeof levels];
    if (level) [panel.c_level.page, panel.btnExplore.title] = level;
    panel.comHead.component.setData(Datas.allData.skin, Datas.role.base.realmId);
    panel.tfRank.setVars(personRank || notListed);
    panel.tfNumber.setVars(personScore);
    panel.tfHp.setVars(levelNow()?.cost ?? 0);
    this.showPower();
    this.encounter.update();
    this.stall.update();
    this.trigTick();
  }

  updateRedPoint() {
    const { btnAnnouncement, btnBag } = this.panel;
    btnAnnouncement.c_hint.page = canOpenBox() || isTeamWaiting() ? 'yes' : 'no';
    btnBag.c_hint.page = isGiftLeft() ? 'yes' : 'no';
  }

  /**
   * Any difference plays the animation, a loss too: going from 500 to 480 passes 500 and -20. The
   * new value is stored afterwards, so that the same change is not played again at the next
   * update.
   */
  private showPower() {
    const power = Count.getUserNowPower_tongren();
    if (power !== this.power) PanelPowUpAni.show(this.power, power - this.power);
    this.power = power;
    this.panel.comPow.tfPow.text = CnTools.formatNum(power);
  }

  /**
   * Time left is the recorded moment minus the server's clock, not the device's. At zero or below
   * the text is emptied.
   */
  private countDown() {
    const { power = 0, powerRecoverTime } = explorer();
    const left = LongTools.toNumber(powerRecoverTime) - ServerTime.getServerTime();
    this.stall.tick();
    this.panel.tfDurability.text = `${power}/${mostStamina()}`;
    this.panel.tfExploreTime.text = left > 0 ? DateTimeTools.getSecFormatHHmmss(left) : '';
  }

  /** A step; whoever knows the way to the next level may rather go there. */
  private goOn() {
    // A merchant whom he could not pass by himself, because the line was gone.
    if (eventNow()) return void ask(this.panel.btnExplore, 'tongRenXiangForward');
    // Who wants to hear no more of the next level stays in this one.
    if (!isNextOpen() || PanelAlert.noAlertMap[nextLevelKey]) return this.step();
    // Going to the next level means closing this screen; the other choice takes the ordinary step.
    // The key is the one looked up in `noAlertMap` above, so the two must stay the same.
    const leave = () => PanelTongRenFight.dispose();
    PanelAlert.choose(Config.Data.Lang.daMoYuanNextLevelTips, [], leave, () => this.step(), nextLevelKey);
  }

  /**
   * The cost is checked before anything is sent, and having exactly enough will do. With a power
   * of 15 and a cost of 20 no request goes out: the player is offered his stamina item, or, if he
   * holds none, told so and shown where it comes from.
   */
  private step() {
    const { power = 0 } = explorer();
    if (power >= (levelNow()?.cost ?? 0)) return void ask(this.panel.btnExplore, 'tongRenXiangForward1');
    const item = Config.getItem(stamina)!;
    if (DataItem.getItemCountNum(stamina))
      return openPanel('PanelItemPerpertyUseSmall', (panel) => panel.setData(item));
    toast(`${item.name}不足`);
    openPanel('PanelItemFrom', (panel) => panel.setItemId(stamina));
  }

  /**
   * Selecting is refused while `maySkip()` is false: the button is set back first, so the value
   * stored below is false as well. Deselecting needs no permission.
   */
  private chooseReplays() {
    const { btnSkip } = this.panel;
    if (btnSkip.selected && !maySkip()) {
      btnSkip.selected = false;
      toast(Config.Data.Lang.daMoYuanUnSkipTips);
    }
    skipFights(btnSkip.selected);
  }
}
