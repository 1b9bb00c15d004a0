/*
 * Draws the step of seats on which the player stands, from the state that the message listener has
 * stored. DataLunjianfeng names the opponent, and update measures each seat against him before it
 * draws the title and the award. Taps just send requests; the answer changes the stored state, and
 * the listener then refreshes this panel. Figures arrive later than the drawing, so play notes
 * which one a place is waiting for.
 */
import { App, downwards } from '../../../app';
import { Config, type SwordMonsterRow } from '../../../config';
import { ConfigTools, Datas } from '../../../data';
import { log } from '../../../engine';
import { ask } from '../../../net';
import { ProtoData } from '../../../proto';
import { BasePanel, SpineData, SpineResLoad } from '../../../ui';
import type { UI_ComSpineFrame } from '../../../ui/views/Common';
import type { UI_ComLjfRole, UI_PanelFightLjf } from '../../../ui/views/FightLjf';
import { PanelInfo } from '../../../widgets/dialogs';
import { DataLunjianfeng } from './DataLunjianfeng';
import { PanelLjfMonsterInfo } from './PanelLjfMonsterInfo';

/** Sword Peak: five seats in each realm, won from the lowest upwards. Another player may hold the last one. */
export class PanelFightLjf extends BasePanel<UI_PanelFightLjf> {
  /** What was loaded for this screen alone. */
  private readonly figures = new Set<string>();

  protected override onInit() {
    super.onInit();
    const { btnClose, btnFight, btnInfo, btnAward } = this.panel;
    this.addStageClick(btnClose, () => PanelFightLjf.dispose());
    this.addStageClick(btnFight, () => ask(btnFight, 'swordChallenge'));
    this.addStageClick(btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorSwordMonster));
    this.addStageClick(btnAward, () => {
      // Taps before the award is earned, or after it was taken, send nothing.
      if (btnAward.c_state_is_yes) ask(btnAward, 'swordDailyAwardReceive');
    });
    this.places.forEach((place, i) => {
      this.addStageClick(place, () => {
        // Looked up at the tap and not in onInit, because the step changes when the player moves
        // up a realm.
        const seat = DataLunjianfeng.step[i];
        // A champion can hold the last place alone; for the others the table speaks.
        if (seat) PanelLjfMonsterInfo.show().setData(seat, i === this.places.length - 1 ? this.champion : undefined);
      });
    });
  }

  protected override onDestroy() {
    super.onDestroy();
    // Gives back the keys that play has gathered, also those of figures that were replaced
    // meanwhile.
    for (const key of this.figures) SpineResLoad.releaseSpineByKey(key);
  }

  /** Others fight for the last seat. */
  override lookAgain() {
    super.lookAgain();
    // The answer runs through the SwordInfo handler, which stores the new holder and refreshes
    // this panel.
    ask('swordInfo');
  }

  override update() {
    const target = DataLunjianfeng.currentFightConf;
    if (!target) return log.error('论剑峰-未找到当前战斗配置');
    const { tfTupo, ldTitle } = this.panel;
    const realm = Config.getRealmTable(target.realmShow);
    if (realm) tfTupo.text = downwards(realm.name);
    else log.error('论剑峰-未找到当前战斗配置的境界显示:', target.realmShow);

    const { step } = DataLunjianfeng;
    this.places.forEach((place, i) => {
      // A step with fewer than five rows leaves the places behind it hidden.
      place.visible = !!step[i];
      if (step[i]) this.drawSeat(place, step[i], target);
    });
    // The title belongs to the highest seat of the step, as the rows are sorted by id. Without one
    // the picture is hidden.
    const title = Config.getAppellationList(step.at(-1)?.TitleId ?? 0);
    ldTitle.visible = !!title;
    if (title) ldTitle.url = App.getResPath(title.show);
    this.drawAward();
  }

  private get places() {
    const { comLjfRole1, comLjfRole2, comLjfRole3, comLjfRole4, comLjfRole5 } = this.panel;
    return [comLjfRole1, comLjfRole2, comLjfRole3, comLjfRole4, comLjfRole5];
  }

  /** The player who holds the last seat, if it is one. */
  private get champion() {
    const { serverSwordInfo } = ProtoData.instance.swordInfo ?? {};
    // A monster in the seat and no word from the server both give undefined, so callers have one
    // case to test for the figure of the table.
    return serverSwordInfo?.isMonsters ? undefined : (serverSwordInfo ?? undefined);
  }

  private drawSeat(place: UI_ComLjfRole, seat: SwordMonsterRow, target: SwordMonsterRow) {
    const champion = place === this.places.at(-1) ? this.champion : undefined;
    const { skin, realmId = 0, name, serverName } = champion?.info ?? {};
    const monster = Config.getMonster(seat.monsterId);
    // An opponent of the table has no skin or realm of his own here; his monster id stands where a
    // player's id would.
    const look = champion
      ? ConfigTools.getCharacterResByBaseRoleDTO(skin, realmId, champion.id)
      : ConfigTools.getCharacterResByBaseRoleDTO(null, 0, seat.monsterId);
    place.tfName.plainText = downwards(champion ? name : monster?.name);
    place.tfServer.plainText = downwards(serverName);
    place.c_role.page = champion ? 'yes' : 'no';
    // Relies on ids that rise along the way. With the third seat as target, the first two show
    // win, the third fight and the last two notFight. The target is compared as an object, so both
    // must come from the same table rows.
    place.c_state.page = seat === target ? 'fight' : seat.id < target.id ? 'win' : 'notFight';
    this.play(place.comAni.comAni, App.luanJianFengRoleAniPath, look.lunjianfeng, 'idle');
    place.comAniZhanDou.visible = seat === target;
    if (seat === target) this.play(place.comAniZhanDou.comAni, App.spineEffectPath, 'Fx_ui_kezhandou', 'start');
  }

  private drawAward() {
    const { btnAward } = this.panel;
    const { dailyAward, challengeNum = 0 } = Datas.allData.swordInfo ?? {};
    // What was taken counts before what was earned, since challengeNum may still be above 0
    // afterwards.
    btnAward.c_state.page = dailyAward ? 'geted' : challengeNum > 0 ? 'yes' : 'no';
    const clip = { no: 'close', yes: 'open', geted: 'used' }[btnAward.c_state.page];
    this.play(btnAward.comAniAward, App.spineEffectPath, 'Fx_ui_kabaoxianglunjf', clip);
  }

  /** Of two figures in one place the one that was asked for last stays. */
  private play(holder: UI_ComSpineFrame, folder: string, name: string, clip: string) {
    const { component } = holder;
    const sign = `${name} ${clip}`;
    // update runs often; without this the same clip would be loaded and started again each time.
    if (component.sign === sign) return;
    component.sign = sign;
    // Noted before loading starts, so onDestroy also knows of a figure that is still on its way.
    // The set keeps a key once, even if several seats show the same figure.
    this.figures.add(SpineResLoad.parseKey(SpineData.find(name) ?? folder, name));
    SpineResLoad.loadSpine(folder, name, (data) => {
      // By now the place may be gone, or a later call may have written another sign; then this
      // figure is dropped.
      if (holder.isDisposed || component.sign !== sign) return;
      component.setData(data);
      component.play(clip, true);
    });
  }
}
