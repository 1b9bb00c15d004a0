/*
 * Fills the newer layout of a player's card. RoleCard supplies the data, the common part of the
 * drawing and the opening of further screens; added here are head, realm pictures, title and the
 * cricket bonuses. An update may come for a different player, so values the server left out fall
 * back to defaults.
 */
import { App } from '../../../app';
import { Config } from '../../../config';
import { DataCuZhi } from '../../../data';
import type { UI_PanelRoleInfoNew } from '../../../ui/views/Main';
import { PanelRolePropertyInfo } from '../../../widgets/dialogs';
import { RoleCard } from './RoleCard';

const iconSize = 80;

/** The card of a player, as the server sent it last. */
export class PanelRoleInfoNew extends RoleCard<UI_PanelRoleInfoNew> {
  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    for (const icon of body.listEquip.rows()) icon.setSize(iconSize, iconSize);
    this.addStageClick(body.btnInfo, () => this.openProperties());
    this.addStageClick(body.btnKungfu, () => this.openKungfu());
    this.addStageClick(body.btnNeijia, () => this.openArmor());
    // Counted from the info of the card's owner when tapped, not from the player's own data.
    this.addStageClick(body.btnCuZhi, () => PanelRolePropertyInfo.show().setData(DataCuZhi.bonuses(this.info)));
  }

  override update() {
    const { body } = this.panel;
    const { realm } = this;
    const { base: { level = 1, appellationId = 0 } = {}, skin, skill, armor } = this.info;
    super.update();
    body.tfLv.setVars(realm?.name ?? '', level);
    body.tfPow.setVars(this.power);
    body.comHead.component.setData(skin, realm?.id ?? 0);
    if (realm) {
      const { castingSword } = Config.Data;
      // The first sword whose list contains the realm's level is taken, otherwise the last in the
      // table.
      const sword = castingSword.find(({ realmLevel }) => realmLevel.includes(realm.level)) ?? castingSword.at(-1);
      body.ldRealm.url = App.getRealmImg(realm.bigRealm);
      body.ldBg.loadRemote(App.getRealmBgImg(realm.realmIdx, false));
      if (sword) body.ld.url = App.getZhuJianIcon(sword.icon);
    }
    const title = Config.getAppellationList(appellationId);
    // An empty url takes away the title of a player shown before.
    body.ldTitle.url = title ? App.getResPath(title.show) : '';
    // Grey under the same condition on which openKungfu does nothing; the next line matches
    // openArmor in the same way.
    body.btnKungfu.grey = !skill?.groups?.length;
    body.btnNeijia.grey = !armor?.tplId;
  }
}
