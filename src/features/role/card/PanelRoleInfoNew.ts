import { App, CnTools, LongTools, toast } from '../../../app';
import { Config } from '../../../config';
import { ConfigTools, DataCuZhi, Datas } from '../../../data';
import { log } from '../../../engine';
import { ask } from '../../../net';
import { type BaseRoleDTO, type EquipDTO, type OtherInfoDTO, ProtoData } from '../../../proto';
import { Dialog, openPanel, SpineResLoad } from '../../../ui';
import type { UI_PanelRoleInfoNew } from '../../../ui/views/Main';
import { PanelRolePropertyInfo } from '../../../widgets/dialogs';
import { PanelAttribute } from './PanelAttribute';
import { PanelRoleKungfu } from './PanelRoleKungfu';
import { PanelRoleNeiJia } from './PanelRoleNeiJia';

const iconSize = 80;

/** The card of a player, as the server sent it last. */
export class PanelRoleInfoNew extends Dialog<UI_PanelRoleInfoNew> {
  /** Who stands in a ranking: a player's card comes as soon as the server has sent it, a monster shows its properties. */
  static showRankItem({ id = 0, skin }: BaseRoleDTO) {
    if (skin) return void ask('getUserInfo', id);
    ProtoData.instance.tempProp = { props: ConfigTools.getMonsterPropertyListById(id) ?? [] };
    PanelAttribute.show();
  }

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    for (const icon of body.listEquip.rows()) icon.setSize(iconSize, iconSize);
    this.addStageClick(body.btnInfo, () => ProtoData.instance.tempProp && PanelAttribute.show());
    this.addStageClick(body.btnKungfu, () => {
      if (body.btnKungfu.grey) toast('此人尚未展露武学');
      else PanelRoleKungfu.show().setKungfuData(this.info.skill!);
    });
    this.addStageClick(body.btnNeijia, () => {
      if (body.btnNeijia.grey) toast('此人尚无内甲护身');
      else PanelRoleNeiJia.show();
    });
    this.addStageClick(body.btnJingmai, () => {
      const { zhenQiList = [] } = ProtoData.instance.getUserInfo ?? {};
      if (body.btnJingmai.grey) toast('此人经脉中尚无真气');
      else openPanel('PanelMeridiansProperty', (totals) => totals.updateView_others(zhenQiList));
    });
    this.addStageClick(body.btnCuZhi, () => PanelRolePropertyInfo.show().setData(DataCuZhi.bonuses(this.info)));
  }

  private get info(): OtherInfoDTO {
    return ProtoData.instance.getUserInfo?.info ?? {};
  }

  /** It shows what the server has sent, which is the same. */
  override lookAgain() {}

  override update() {
    const { body } = this.panel;
    const { base = {}, skin, skill, armor, gangData, serverName = '', equips } = this.info;
    const { id = 0, name = '', level = 1, power, appellationId = 0 } = base;
    const realmId = ConfigTools.getRealmIdByRole(base);
    const realm = Config.getRealmTable(realmId);
    body.tfName.setVars(name);
    body.tfLv.setVars(realm?.name ?? '', level);
    body.tfServer.setVars(serverName);
    body.tfPlace.text = '';
    body.tfPow.setVars(CnTools.formatNum(LongTools.toNumber(power)));
    body.comHead.component.setData(skin, realmId);
    body.c_hasGang.page = gangData?.id ? 'yes' : 'no';
    if (gangData?.id) body.tfGangName.setVars(gangData.name ?? '');
    if (realm) {
      const { castingSword } = Config.Data;
      const sword = castingSword.find(({ realmLevel }) => realmLevel.includes(realm.level)) ?? castingSword.at(-1);
      body.ldRealm.url = App.getRealmImg(realm.bigRealm);
      body.ldBg.loadRemote(App.getRealmBgImg(realm.realmIdx, false));
      if (sword) body.ld.url = App.getZhuJianIcon(sword.icon);
    }
    const title = Config.getAppellationList(appellationId);
    body.ldTitle.url = title ? App.getResPath(title.show) : '';
    body.btnKungfu.grey = !skill?.groups?.length;
    body.btnNeijia.grey = !armor?.tplId;
    body.btnJingmai.grey = !ProtoData.instance.getUserInfo?.zhenQiList?.length;
    this.showFigure();
    this.showEquips(equips);
    // The old ones are another player's.
    ProtoData.instance.tempProp = null;
    Datas.cardAsksProps = true;
    ask('tempProp', id).then(() => {
      Datas.cardAsksProps = false;
    });
  }

  private showFigure() {
    const { skin, base = {} } = this.info;
    const look = ConfigTools.getCharacterResByBaseRoleDTO(skin, ConfigTools.getRealmIdByRole(base));
    const figure = this.panel.body.comRoleAni.comAni.component;
    figure.sign = look;
    SpineResLoad.loadSpine(App.resRolePath, look.h_res, (data) => {
      if (figure.ui.isDisposed || figure.sign !== look) return;
      figure.setResConf(look);
      figure.setData(data);
      figure.play(look.r_rank, true);
    });
  }

  /** Each part of the body has its place. */
  private showEquips(equips: readonly EquipDTO[] = []) {
    const worn = new Map<number | undefined, EquipDTO>();
    for (const equip of equips.filter(({ group = 0 }) => group > 0)) {
      const row = Config.getEquip(equip.tplId ?? 0);
      if (!row) log.error('装备配置不存在', equip.tplId);
      worn.set(row?.part, equip);
    }
    this.panel.body.listEquip.rows().forEach((icon, i) => {
      const equip = worn.get(i + 1);
      if (!equip) log.info('玩家部位装备数据异常，partId：', i + 1);
      icon.component.setData(equip, false);
    });
  }
}
