/*
 * Holds what the two player cards share: reading the last getUserInfo answer, drawing name, gang,
 * figure and gear, and opening the detail screens. Each update also asks for the properties of the
 * card's owner, after dropping the old ones. Until that answer comes tempProp is null and
 * openProperties does nothing. The getters read ProtoData every time, so a newly arrived card
 * shows with the next update.
 */
import { App, LongTools } from '../../../app';
import { Config } from '../../../config';
import { ConfigTools, Datas } from '../../../data';
import { log } from '../../../engine';
import { ask } from '../../../net';
import { type BaseRoleDTO, type EquipDTO, type OtherInfoDTO, ProtoData } from '../../../proto';
import { Dialog, openPanel, SpineResLoad } from '../../../ui';
import type { UI_PanelRoleInfo, UI_PanelRoleInfoNew } from '../../../ui/views/Main';
import { PanelAttribute } from './PanelAttribute';
import { PanelRoleKungfu } from './PanelRoleKungfu';
import { PanelRoleNeiJia } from './PanelRoleNeiJia';

/** What both cards of a player have in common. They show what the server has sent last. */
export abstract class RoleCard<V extends UI_PanelRoleInfo | UI_PanelRoleInfoNew> extends Dialog<V> {
  /**
   * Who stands in a ranking: a player's card comes as soon as the server has sent it, a monster shows its properties.
   * @contract
   */
  static showRankItem({ id = 0, skin }: BaseRoleDTO) {
    // Having a skin is what tells a player from a monster here.
    if (skin) return void ask('getUserInfo', id);
    // A monster's properties come from the config and take the place of a server answer, so they
    // must be set before the panel is shown.
    ProtoData.instance.tempProp = { props: ConfigTools.getMonsterPropertyListById(id) ?? [] };
    PanelAttribute.show();
  }

  protected get info(): OtherInfoDTO {
    return ProtoData.instance.getUserInfo?.info ?? {};
  }

  protected get trueQi() {
    return ProtoData.instance.getUserInfo?.zhenQiList ?? [];
  }

  protected get realm() {
    // The realm is worked out from the base data, and can be missing in the table; callers have to
    // allow for that.
    return Config.getRealmTable(ConfigTools.getRealmIdByRole(this.info.base ?? {}));
  }

  protected get power() {
    return LongTools.toFormatString(this.info.base?.power);
  }

  /** It shows what the server has sent, which is the same. */
  override lookAgain() {}

  override update() {
    const { body } = this.panel;
    const { base: { id = 0, name = '' } = {}, gangData, serverName = '', equips } = this.info;
    body.tfName.setVars(name);
    body.tfServer.setVars(serverName);
    body.tfPlace.text = '';
    body.c_hasGang.page = gangData?.id ? 'yes' : 'no';
    if (gangData?.id) body.tfGangName.setVars(gangData.name ?? '');
    this.showFigure();
    this.showEquips(equips);
    // The old ones are another player's.
    ProtoData.instance.tempProp = null;
    // While this is set, an arriving answer is kept without opening PanelAttribute. It has to be
    // set before the request goes out.
    Datas.cardAsksProps = true;
    ask('tempProp', id).then(() => {
      Datas.cardAsksProps = false;
    });
  }

  protected openProperties() {
    // The list is null between the drawing of a card and the answer to its question.
    if (ProtoData.instance.tempProp) PanelAttribute.show();
  }

  protected openKungfu() {
    if (this.info.skill?.groups?.length) PanelRoleKungfu.show().setKungfuData(this.info.skill);
  }

  protected openArmor() {
    if (this.info.armor?.tplId) PanelRoleNeiJia.show();
  }

  protected openMeridians() {
    const { trueQi } = this;
    if (trueQi.length) openPanel('PanelMeridiansProperty', (totals) => totals.updateView_others(trueQi));
  }

  private showFigure() {
    const { skin, base = {} } = this.info;
    const look = ConfigTools.getCharacterResByBaseRoleDTO(skin, ConfigTools.getRealmIdByRole(base));
    const figure = this.panel.body.comRoleAni.comAni.component;
    // Marks which look was wanted last, for the check after loading.
    figure.sign = look;
    SpineResLoad.loadSpine(App.resRolePath, look.h_res, (data) => {
      // If another look was asked for meanwhile, the late data would put the wrong figure on the
      // card.
      if (figure.ui.isDisposed || figure.sign !== look) return;
      figure.setResConf(look);
      figure.setData(data);
      figure.play(look.r_rank, true);
    });
  }

  /** Each part of the body has its place. */
  private showEquips(equips: readonly EquipDTO[] = []) {
    const worn = new Map<number | undefined, EquipDTO>();
    // A piece without a group counts as group 0 and is not worn.
    for (const equip of equips.filter(({ group = 0 }) => group > 0)) {
      const row = Config.getEquip(equip.tplId ?? 0);
      if (!row) log.error('装备配置不存在', equip.tplId);
      // Of two pieces for the same part the later one wins. A piece unknown to the config goes
      // under undefined, which no icon looks up.
      worn.set(row?.part, equip);
    }
    this.panel.body.listEquip.rows().forEach((icon, i) => {
      // Parts count from 1, icons from 0. An empty part still passes undefined on, so that the
      // icon is set anew for this player.
      const equip = worn.get(i + 1);
      if (!equip) log.info('玩家部位装备数据异常，partId：', i + 1);
      icon.component.setData(equip, false);
    });
  }
}
