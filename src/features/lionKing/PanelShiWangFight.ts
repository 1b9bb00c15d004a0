/*
 * Lets the player strike at the defenders of a guild's lion, or at the official lion, and plays
 * each blow as the server reports it. setTarget has to come before the screen is shown. attack
 * sends the blow, play turns the reply into a chain of strikes through fell, and the end of the
 * chain redraws the guild and shows the rewards. While isStriking is set, neither a new blow nor a
 * fresh look at the target may change what is on the screen.
 */
import { App, CnTools, DateTimeTools, LongTools, toast } from '../../app';
import { type CharacterResRow, Config } from '../../config';
import { ConfigTools, DataItem, Datas, ServerTime } from '../../data';
import { timer } from '../../engine';
import { playOnce } from '../../kit';
import { ask, GameServerSenderNew, showRewards } from '../../net';
import type { GamerLionKingFightS2C, GamerLionKingSelectGangS2C, LionKingBattleRoleInfoDTO } from '../../proto';
import { BasePanel, openPanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComSpineFrameScale } from '../../ui/views/Common';
import type { UI_BarLion, UI_PanelShiWangFight } from '../../ui/views/ShiWang';
import { showFlag } from '../../widgets/head/showFlag';
import { showItem } from '../../widgets/item/picture';
import { healthOf, setGangStar } from './lions';
import { tellAfter } from './prize';
import { isEnding } from './rules';
import { constant, member } from './windows/rules';

type Defender = LionKingBattleRoleInfoDTO;

const officialLion = 192160;
/** What pays for a blow. */
const kinds = { strength: 1, tokens: 2 };
/** In ms: until a blow lands, and until the next defender comes forward. */
const [reach, change] = [500, 1000];

const numberOf = LongTools.toNumber;
/**
 * Each entry reads: from how many blows on, which item, how many of it.
 */
const prices = () => constant(4).value2;
/**
 * The realm decides the looks; where the record has none, it is worked out from the role.
 */
const looksOf = ({ skin, base = {} }: Defender) =>
  ConfigTools.getCharacterResByBaseRoleDTO(skin, base.realmId || ConfigTools.getRealmIdByRole(base), base.id);

/** The player strikes at whoever stands before the lion of a guild. */
export class PanelShiWangFight extends BasePanel<UI_PanelShiWangFight> {
  private target: GamerLionKingSelectGangS2C = {};
  /** Nobody strikes while a blow is shown. */
  private isStriking = false;

  protected override onInit() {
    const { btnBack, btnRefresh, btnAdd, ld, comAniScaleMonsterEffect: effect } = this.panel;
    btnRefresh.clickItv = btnAdd.clickItv = 1000;
    this.addStageClick(btnBack, () => {
      PanelShiWangFight.dispose();
      // The board behind gets its update from this reply, since the blows have changed what it
      // shows.
      GameServerSenderNew.lionKingEnterFight(0);
    });
    this.addStageClick(btnAdd, () => openPanel('PanelShiWangGift'));
    this.addStageClick(btnRefresh, () => this.attack());
    const token = Config.getItem(prices()[0]?.[1]);
    if (token) showItem(ld, token);
    effect.visible = false;
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_yueyaquanjibai, (data) => {
      // The figure may come after the player has left, when there is nothing left to put it on.
      if (!effect.isDisposed) effect.comAni.component.setData(data);
    });
    this.tick('strength', () => this.drawStrength());
  }

  setTarget(target: GamerLionKingSelectGangS2C) {
    this.target = target;
  }

  protected override onShown() {
    super.onShown();
    const { panel, target } = this;
    panel.c_boss.page = target.isSystem ? 'yes' : 'no';
    panel.tfDeductHp.text = '';
    panel.tfPlayName.plainText = Datas.role.base.name;
    panel.tfMonsterPow.tfPow.text = LongTools.toFormatString(Datas.role.base.power);
    stand(panel.comAniScaleRole, ConfigTools.getCharacterRes());
    this.drawGuild();
    this.drawDefender(target.roleInfo);
  }

  override update() {
    this.trigTick();
  }

  private drawStrength() {
    const { c_hp, tfDurability, tfExploreTime } = this.panel;
    const { power = 0, powerRecoverTime } = member();
    const [, item, count] = nextPrice();
    const held = DataItem.getItemCountNum(item);
    // Strength goes first; tokens are shown only when it is used up and some are held. With no
    // power, 3 tokens and a price of 2 the text is 3/2; with no tokens either it stays at 0
    // strength and counts down to the next.
    const paysWithTokens = !power && held > 0;
    c_hp.page = paysWithTokens ? 'no' : 'yes';
    tfDurability.text = paysWithTokens ? `${held}/${count}` : `${power}/${constant(9).value}`;
    const left = numberOf(powerRecoverTime) - ServerTime.getServerTime();
    tfExploreTime.visible = !paysWithTokens && left > 0;
    tfExploreTime.setVars(DateTimeTools.getSecFormatHHmmss(left));
  }

  private drawGuild() {
    const { flag, tfGangName, tfMemberName, barGangHp, comlv } = this.panel;
    const { gangInfo: lion } = this.target;
    if (!lion) return;
    showFlag(flag, lion.flag);
    tfGangName.plainText = lion.name ?? '';
    tfMemberName.plainText = lion.serverName ?? '';
    fill(barGangHp, healthOf(lion));
    setGangStar(lion.lv, comlv);
  }

  /** Who stands there now, before the next blow. */
  private drawDefender(defender?: Defender) {
    const { panel, target } = this;
    // More than a picture: attack reads this page and refuses to strike once nobody stands before
    // a guild's lion.
    panel.c_end.page = defender || target.isSystem ? 'no' : 'yes';
    if (target.isSystem) return stand(panel.comAniScaleMonster, looksOf({ base: { id: officialLion } }));
    // An empty bar is all that changes; the one who fell last stays in view.
    if (!defender) return fill(panel.barHp, { max: 1, value: 0 });
    const { name = '', ...base } = defender.base ?? {};
    panel.tfPlayNameRight.plainText = name;
    panel.tfRealm.text = Config.getRealmTable(base.realmId || ConfigTools.getRealmIdByRole(base))?.name ?? '';
    fill(panel.barHp, { max: numberOf(defender.hp), value: numberOf(defender.fightSurplusHp) });
    stand(panel.comAniScaleMonster, looksOf(defender));
  }

  private async attack() {
    const { btnRefresh, c_end_is_yes: isOver } = this.panel;
    if (this.isStriking || isOver) return;
    const [, item, count] = nextPrice();
    // Any strength left pays for the blow, whatever tokens are held. The price in tokens matters
    // only at zero.
    const kind = member().power ? kinds.strength : kinds.tokens;
    if (kind === kinds.tokens && DataItem.getItemCountNum(item) < count) {
      toast('体力不足');
      return openPanel('PanelShiWangGift');
    }
    const { isSystem, roleInfo, gangInfo } = this.target;
    const defender = isSystem ? 0 : (roleInfo?.base?.id ?? 0);
    // The official lion has no defender and no guild, so both go out as 0.
    const guild = (!isSystem && gangInfo?.gangId) || LongTools.numberToLong(0);
    const result = await ask(btnRefresh, 'lionKingFight', defender, kind, guild);
    // The blow counted even if the player left while waiting, so he still gets to see his rewards.
    if (this.isDisposed) return showRewards(result?.rewards);
    if (result) this.play(result);
    else this.lookAgain();
  }

  /** Others strike, too: unseen while the line is down, and before a blow that is refused. */
  override async lookAgain() {
    const { isSystem, gangInfo } = this.target;
    if (isSystem || !gangInfo || isEnding()) return;
    const target = await ask('lionKingSelectGang', gangInfo.gangId!);
    // A blow may have begun while this was on its way. Its reply is newer, and drawing over it
    // would spoil the strike being shown.
    if (!target || this.isDisposed || this.isStriking) return;
    this.target = target;
    this.drawGuild();
    this.drawDefender(target.roleInfo);
  }

  private play(result: GamerLionKingFightS2C) {
    const { gangInfo, roleInfo, isSystem, rewards, killRoleInfo: fallen = [] } = result;
    this.isStriking = true;
    // The new state is kept at once, though the lion's health is drawn only when the last blow has
    // landed.
    this.target = { ...this.target, gangInfo, roleInfo, isSystem };
    const tell = tellAfter('PanelShiWangFight', () => showRewards(rewards));
    const end = () => {
      this.isStriking = false;
      this.drawGuild();
      tell();
    };
    // The official lion loses no defenders; the harm shown is simply the player's power.
    if (isSystem) this.strike(Datas.role.base.power, end);
    else this.fell([...fallen], roleInfo, end);
  }

  /** One after the other falls; who comes after them may still be hit. */
  private fell([first, ...others]: Defender[], last: Defender | undefined, end: () => void) {
    const { comAniScaleMonster: monster, barHp } = this.panel;
    const next = first ?? last;
    this.drawDefender(next);
    if (!next) return end();
    // drawDefender has shown the health before the blow, from fightSurplusHp; this is what remains
    // after it.
    const drawWounds = () => fill(barHp, { max: numberOf(next.hp), value: numberOf(next.surplusHp) });
    if (!first && !numberOf(next.damage)) {
      drawWounds();
      return end();
    }
    this.strike(next.damage, () => {
      drawWounds();
      if (!first) return end();
      playOnce(monster.comAni, looksOf(first).f_lose, () => {});
      timer.once(change, () => !this.isDisposed && this.fell(others, last, end));
    });
  }

  /** A blow of the player lands. */
  private strike(harm: Defender['damage'], done: () => void) {
    const { comAniScaleRole: role, comAniScaleMonster: monster, comAniScaleMonsterEffect: effect } = this.panel;
    const { tfDeductHp } = this.panel;
    // His blade lands with the wound.
    const { skeleton, resConf } = role.comAni.component;
    const blow = skeleton.data?.clip(resConf?.f_atk[0] ?? '')?.events.find(({ name }) => name === resConf?.e_atkToHit);
    // The swing starts early enough to land at 500 ms: with its hit 0.3 s into the clip it begins
    // at 200 ms. Without such an event, or with one later than 0.5 s, it begins at once.
    timer.once(reach - 1000 * Math.min(0.5, blow?.time ?? 0.5), () => !this.isDisposed && act(role, 'f_atk'));
    timer.once(reach, () => {
      if (this.isDisposed) return;
      tfDeductHp.text = `-${CnTools.formatNum(numberOf(harm))}`;
      effect.visible = true;
      playOnce(effect.comAni, 'start', () => {
        if (!effect.isDisposed) effect.visible = false;
      });
      // done waits for the end of this movement, so the next defender cannot step in while this
      // one still reels.
      act(monster, 'f_hit', () => {
        if (this.isDisposed) return;
        tfDeductHp.text = '';
        done();
      });
    });
  }
}

/** From how many blows on, which item, and how many of it. */
function nextPrice() {
  const { useNum = 0 } = member();
  // The last entry already reached, so the table has to be in rising order: with steps from 0, 5
  // and 10, the seventh blow costs what stands at 5. Before the first step its price is taken, and
  // without a table nothing.
  return prices().findLast(([from]) => from <= useNum) ?? prices()[0] ?? [0, 0, 0];
}

/** Less than one per cent is not nothing. */
function fill(bar: UI_BarLion, { max, value }: { max: number; value: number }) {
  Object.assign(bar, { max, value });
  // 3 of 1000 would round down to nothing although the defender still stands; a true 0 is left
  // alone.
  if (value > 0 && value < max / 100) bar.title = '1%';
}

/** Somebody stands there and breathes, as soon as his figure has come. */
function stand(holder: UI_ComSpineFrameScale, looks: CharacterResRow) {
  const { component } = holder.comAni;
  // The same figure is not loaded twice. If it is still on its way, the load under way will start
  // it.
  if (component.sign === looks) return void (component.loaded && component.play(looks.f_idle, true));
  component.sign = looks;
  SpineResLoad.loadSpine(App.resRolePath, looks.f_res, (data) => {
    // Another figure may have been called for meanwhile; the sign tells which one is wanted now,
    // and a late one is dropped.
    if (holder.isDisposed || component.sign !== looks) return;
    component.setResConf(looks);
    component.setData(data);
    component.play(looks.f_idle, true);
  });
}

/** Does it once and goes on breathing. */
function act({ comAni }: UI_ComSpineFrameScale, deed: 'f_atk' | 'f_hit', done?: () => void) {
  const { component } = comAni;
  const { resConf } = component;
  // done is called even if the figure is gone by then, so callers have to check for themselves
  // whether the screen still exists.
  playOnce(comAni, resConf?.[deed][0] ?? '', () => {
    if (resConf && !comAni.isDisposed) component.play(resConf.f_idle, true);
    done?.();
  });
}
