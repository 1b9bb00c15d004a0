/*
 * Fills the older layout of a player's card from the data RoleCard reads out of the last server
 * answer. The base class draws name, gang, figure and gear; added here are level, realm, power,
 * members, the entrances to meridians and inner armour, and the icons of the arts. Taps lead to
 * the open methods of the base class, which do nothing where there is nothing to show.
 */
import { Config } from '../../../config';
import type { KungfuSlot } from '../../../data';
import type { UI_PanelRoleInfo } from '../../../ui/views/Main';
import { RoleCard } from './RoleCard';

/** The arts on the card, in their order. */
const slots: readonly KungfuSlot[] = ['mainSword', 'neigong', 'jueji', 'shenfa'];

/** The older card of a player. @contract */
export class PanelRoleInfo extends RoleCard<UI_PanelRoleInfo> {
  protected override onInit() {
    super.onInit();
    const { btnPropertyXiang, listKongfu, comJingmaiEnter, comNeijiaEnter } = this.panel.body;
    this.addStageClick(btnPropertyXiang, () => this.openProperties());
    this.addStageListItemClick(listKongfu, () => this.openKungfu());
    this.addStageClick(comJingmaiEnter, () => this.openMeridians());
    this.addStageClick(comNeijiaEnter, () => this.openArmor());
  }

  override update() {
    const { body } = this.panel;
    const { base: { level = 1 } = {}, skill, armor, gangData } = this.info;
    super.update();
    body.tfLv.setVars(level);
    body.tfRealm.setVars(this.realm?.name ?? '');
    body.comPow.tfPow.setVars(this.power);
    body.tfMemberNum.setVars(gangData?.members ?? 0, Config.getGangLevel(gangData?.level ?? 0)?.maxMember ?? '');
    body.comJingmaiEnter.c_sysOpen.page = this.trueQi.length ? 'yes' : 'no';
    body.comNeijiaEnter.c_sysOpen.page = armor?.tplId ? 'yes' : 'no';
    // The first group is the one shown; without skills it is undefined and the icons below
    // disappear.
    const [group] = skill?.groups ?? [];
    body.listKongfu.rows().forEach((icon, i) => {
      // The icon's index picks the slot, so the third icon shows jueji. An empty slot gives 0 and
      // is hidden.
      const art = group?.[slots[i]] ?? 0;
      icon.visible = art > 0;
      icon.component.setData(art);
    });
  }
}
