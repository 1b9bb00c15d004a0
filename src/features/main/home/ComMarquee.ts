import { StrExt } from '../../../app';
import { Config } from '../../../config';
import { tween } from '../../../engine';
import type { NoticeData } from '../../../proto';
import type { UI_ComMarquee } from '../../../ui/views/Main';

/** A busy server tells more than anybody reads: only the newest wait. */
const longest = 50;

/** What passes by when others succeed, by the type of the notice; nothing for what is not worth telling. */
const texts: Record<number, ((notice: NoticeData) => readonly [template?: string, name?: string]) | undefined> = {
  1: ({ role }) => [Config.Data.Lang.lanternRealmUp, Config.getRealmTable(role?.realmId ?? 0)?.name],
  2: ({ skillId = 0 }) => [Config.Data.Lang.lanternLearnKongfu, Config.getKungFu(skillId)?.name],
  3({ skillId = 0 }) {
    const { catchCricketOrange, catchCricketRed } = Config.Data.Lang;
    const { quality = 0, name } = Config.getCricket(skillId) ?? {};
    return [{ 4: catchCricketOrange, 5: catchCricketRed }[quality], name];
  },
};

/** News of other players, one after the other. */
export class ComMarquee {
  /** Units a second. */
  readonly speed = 100;
  tobeShowMsg: string[] = [];

  constructor(readonly ui: UI_ComMarquee) {
    ui.visible = false;
  }

  addMsg(type = 0, notices: readonly NoticeData[] = []) {
    for (const notice of notices) {
      const [template, name = ''] = texts[type]?.(notice) ?? [];
      if (template) this.tobeShowMsg.push(StrExt.replacePlaceholder(template, [notice.role?.name ?? '', name]));
    }
    this.tobeShowMsg = this.tobeShowMsg.slice(-longest);
    this.startShowMsg();
  }

  private startShowMsg(goOn = false) {
    const { ui } = this;
    if (ui.visible && !goOn) return;
    const message = this.tobeShowMsg.shift();
    ui.visible = !!message;
    if (!message) return;
    const { tf } = ui;
    tf.plainText = message;
    tf.x = ui.width;
    tween(tf)
      .to((tf.width + ui.width) / this.speed, { x: -tf.width })
      .call(() => this.startShowMsg(true))
      .start();
  }
}
