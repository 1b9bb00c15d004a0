/*
 * Shows the inner armour from the last card the server sent: its name, rank and level, the
 * properties it gives and its animated plate. Everything is filled in when the panel is shown, the
 * plate as soon as its animation data has loaded.
 */
import { CnTools } from '../../../app';
import { Config } from '../../../config';
import { armorGains, armorGainText } from '../../../data';
import { ProtoData } from '../../../proto';
import { Dialog, SpineData, SpineResLoad } from '../../../ui';
import type { UI_PanelRoleNeiJia } from '../../../ui/views/Main';

/** What the player of the last card wears under his clothes. */
export class PanelRoleNeiJia extends Dialog<UI_PanelRoleNeiJia> {
  protected override onShown() {
    super.onShown();
    const { body } = this.panel;
    const { tplId, level = 0, rank = 0 } = ProtoData.instance.getUserInfo?.info?.armor ?? {};
    // Without armour, or with an id the table does not know, the first armour of the table stands
    // in.
    const armor = Config.getArmor(tplId ?? 0) ?? Config.Data.Armor[0];
    body.tfNowUseName.setVars(armor.name);
    body.tfRank.setVars(CnTools.getNumStr(rank));
    body.tfLevel.setVars(CnTools.getNumStr(level));

    const gains = armorGains(Config.getArmorUpgrade(rank) ?? undefined, armor.id, level);
    // Properties of type 1 are left out; those missing from the table stay, as their type is
    // undefined.
    const shown = gains.filter(([property]) => Config.getIdStrPropertyName(property)?.type !== 1);
    const isAlone = shown.length === 1;
    body.listFightProperty.itemRenderer = (i, row) => {
      const [property] = shown[i];
      row.c_size.page = isAlone ? 'one' : 'mult';
      // A single property has a page named after its number, such as '7'. Among several, page '0'
      // serves them all.
      row.c_tab.page = isAlone ? `${property}` : '0';
      const { name = '' } = Config.getIdStrPropertyName(property) ?? {};
      row.tfValue.text = name + armorGainText(shown[i]);
    };
    body.listFightProperty.numItems = shown.length;

    const plate = body.comAni.comAni.component;
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_yaopai, (data) => {
      plate.setData(data);
      // Loading may take longer than the panel stays open, so the plate plays only while it is on
      // the stage.
      if (this.onStage) plate.play(`${armor.ani}_idle`, true);
    });
  }
}
