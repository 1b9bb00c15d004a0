import { App } from '../../app';
import { Config } from '../../config';
import { Dialog, SpineResLoad } from '../../ui';
import type { UI_PanelRoleShow } from '../../ui/views/Bag';

/** Shows what the player would look like with an item that changes his looks. */
export class PanelRoleShow extends Dialog<UI_PanelRoleShow> {
  private itemId = 0;

  protected override onInit() {
    super.onInit();
    this.panel.body.list.itemRenderer = (_, row) => {
      row.component.setData(this.itemId, 1);
      row.comIcon.component.clickTipAble = false;
    };
  }

  setData(itemId: number) {
    this.itemId = itemId;
    const { list, tfAdd, comRoleAni, comBgAni } = this.panel.body;
    const look = Config.Data.CharacterImage.find(({ group, limit }) => group === boughtLook && limit === itemId);
    const res = look && Config.getCharacterRes(look.resId);
    tfAdd.text = look?.unlockAttributePrompt ?? '';
    list.numItems = 1;
    if (!res) return;
    SpineResLoad.loadSpine(App.resRolePath, res.h_res, (data) => {
      if (comRoleAni.isDisposed) return;
      const figure = comRoleAni.comAni.component;
      figure.setResConf(res);
      figure.setData(data);
      figure.setScale(res.h_s[0], res.h_s[1]);
      figure.play(res.r_rank, true);
    });
    if (!look.bgSpinePath) return;
    SpineResLoad.loadSpine(App.spineEffectPath, look.bgSpinePath, (data) => {
      if (comBgAni.isDisposed) return;
      comBgAni.comAni.component.setData(data);
      comBgAni.comAni.component.play('start', true);
    });
  }
}

/** Looks of this group belong to an item; `limit` of others is a realm or a martial art. */
const boughtLook = 3;
