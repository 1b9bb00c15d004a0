import { LongTools } from '../../../app';
import { root } from '../../../kit';
import type { CjgInfoMsg, ItemDTO } from '../../../proto';
import { BasePanel, ListRender } from '../../../ui';
import type { UI_PanelFightWinCjg } from '../../../ui/views/FightCjg';

/** How a round in the pavilion went: the damage, and what lay in the caskets that it has opened. */
export class PanelFightWinCjg extends BasePanel<UI_PanelFightWinCjg> {
  private leave?: () => void;

  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    const close = () => PanelFightWinCjg.dispose();
    this.addStageClickBeside(comBg, close);
    this.addStageClick(body, ({ initiator }) => {
      // Not on a thing that tells about itself.
      if ([body, body.list].includes(initiator as typeof body) && !root.hasClosedPopup) close();
    });
  }

  protected override onHide() {
    super.onHide();
    const { leave } = this;
    this.leave = undefined;
    leave?.();
  }

  /** `leave` runs when the player has seen it. */
  setResult({ currHurt, maxHurt, packCount = 0 }: CjgInfoMsg, items: readonly ItemDTO[] = [], leave?: () => void) {
    const { body } = this.panel;
    const [now, best] = [currHurt, maxHurt].map(LongTools.toNumber);
    this.leave = leave;
    body.tfHurt.setVars(LongTools.toFormatString(currHurt));
    body.tfTopHurt.setVars(LongTools.toFormatString(maxHurt));
    body.tfBag.setVars(packCount);
    body.c_New.page = now > 0 && now >= best ? 'yes' : 'no';
    ListRender.render_UI_ComItemIcon(
      body.list,
      items.map(({ tplId = 0, count }) => [tplId, LongTools.toNumber(count)]),
    );
  }
}
