import { App, CnTools } from '../../app';
import { Config } from '../../config';
import { ConfigTools } from '../../data';
import type { KitEvent } from '../../kit';
import { ask } from '../../net';
import type { SkinDTO } from '../../proto';
import { SpineResLoad } from '../../ui';
import type { UI_ComUserHead, UI_ComUserMonsterHead } from '../../ui/views/Common';

/** Frames are drawn for a head of this size. */
const frameSize = 132;

/** The head of a player or a monster, with the realm and the frame that its owner wears. */
export class ComUserHead {
  /** Skeleton and clip of the frame that was asked for last. */
  private frame = '';

  constructor(readonly ui: UI_ComUserHead | UI_ComUserMonsterHead) {}

  /** Without a skin it is the monster of that id. */
  setData(skin: SkinDTO | null | undefined, realmId = 0, id?: number) {
    const { g_lv, tfLv } = this.ui;
    this.ui.ldHead.url = ConfigTools.getHeadUrl(skin, realmId, id);
    g_lv.visible = true;
    tfLv.setVars(CnTools.getNumStr(Config.getRealmTable(realmId)?.level ?? 0));
    this.updateRectData(skin?.avatarFrame ?? 0);
  }

  updateHeadData(headId: number) {
    this.ui.ldHead.url = App.getResRoleHeadImage_Round_headID(headId);
  }

  /** Puts the frame on as soon as it is there; those who have none, or one that is unknown, wear the first. */
  updateRectData(frameId: number) {
    const { comAniScale, c_frameShowStype, width } = this.ui;
    const row = Config.getCharacterAvatarFrame(frameId) ?? Config.Data.CharacterAvatarFrame[0];
    if (!row) return;
    const clip = c_frameShowStype.page;
    const frame = `${row.spineName} ${clip}`;
    if (frame === this.frame) return;
    this.frame = frame;
    comAniScale.visible = false;
    SpineResLoad.loadSpine(App.headRectAniPath, row.spineName, (data) => {
      if (frame !== this.frame || comAniScale.isDisposed) return;
      // Loading has failed: the next call retries.
      if (!data.slots.length) this.frame = '';
      comAniScale.visible = true;
      comAniScale.setScale(width / frameSize, width / frameSize);
      comAniScale.comAni.component.setData(data);
      comAniScale.comAni.component.play(clip, true);
    });
  }

  /** Any picture, which has no realm. @contract */
  setHeadUrl(url: string) {
    this.ui.ldHead.url = url;
    this.ui.tfLv.text = '';
    this.ui.g_lv.visible = false;
  }

  /** A tap asks for the card of this player. */
  openClickShowUserInfo(roleId: number) {
    this.ui.data = roleId;
    this.ui.on('click', this.onClickHead, this);
  }

  onClickHead({ sender }: KitEvent) {
    if (sender.data > 0) ask(sender, 'getUserInfo', sender.data);
  }
}
