/*
 * Gathers the name, slogan, notice, flag and quick-join choice of a new guild and sends them as
 * gangCreate once the cost is covered and no text is blank. choose() keeps the flag in
 * chooseFlagId together with its picture; the flag screen reads that field to mark the flag in
 * use, so it has to stay public.
 */
import { toast } from '../../../app';
import { Config } from '../../../config';
import { ConfigTools, DataItem } from '../../../data';
import { ask } from '../../../net';
import { Dialog, openPanel, refreshPanel } from '../../../ui';
import type { UI_PanelGangCreate } from '../../../ui/views/Faction';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { showFlag } from '../../../widgets/head/showFlag';

/** Founds a guild. Who closes it finds the name again that he had thought of. */
export class PanelGangCreate extends Dialog<UI_PanelGangCreate> {
  chooseFlagId = 0;

  protected override onInit() {
    const { btnChangeFlag, btnCreate, comCreateNeed } = this.panel.body;
    const [item, count] = Config.Data.ConstServer.gangCreateCost;
    comCreateNeed.component.setData(item, count);
    this.addStageClick(btnCreate, () => this.found());
    this.addStageClick(btnChangeFlag, () =>
      openPanel('PanelGangFlag', (panel) => {
        // The choice comes first and the refresh second: the flag screen takes its mark from
        // chooseFlagId and would otherwise redraw the old one.
        panel.onSelectFlag = (flag) => {
          this.choose(flag);
          refreshPanel('PanelGangFlag');
        };
      }),
    );
  }

  protected override onShown() {
    super.onShown();
    const { iptSlogan, iptNotice, iptName, ckAllowQuickJoin } = this.panel.body;
    const { gangCreateNameEmpty, gangCreateSloganEmpty, gangCreateNoticeEmpty } = Config.Data.Lang;
    // The name gets only a prompt and must be typed, while slogan and notice get real text that
    // can be sent as it is. Showing the panel again resets those two, the tick and the flag, but
    // leaves the name.
    iptName.prompt = gangCreateNameEmpty;
    iptSlogan.text = gangCreateSloganEmpty;
    iptNotice.text = gangCreateNoticeEmpty;
    ckAllowQuickJoin.selected = true;
    // The first unlocked flag, or 0 when there is none.
    this.choose(ConfigTools.getFactionUnlockFlag()[0]?.id ?? 0);
  }

  protected override close() {
    // Hides the panel instead of disposing of it, which keeps the input fields alive.
    this.hide();
  }

  private choose(flag: number) {
    this.chooseFlagId = flag;
    showFlag(this.panel.body.ldFlag, flag);
  }

  private found() {
    const { iptName, iptSlogan, iptNotice, ckAllowQuickJoin, btnCreate } = this.panel.body;
    const [item, count] = Config.Data.ConstServer.gangCreateCost;
    if (!DataItem.isItemEnough(item, count)) return ComTipsCtrl.showItemLess(item);
    const { gangCreateNameEmpty, gangCreateSloganEmpty, gangCreateNoticeEmpty } = Config.Data.Lang;
    const inputs = [iptName, iptSlogan, iptNotice];
    const [name, claim, notice] = inputs.map(({ text }) => text.trim());
    // Finds the first blank text, or -1 when all are filled. A name of two spaces is trimmed to
    // nothing and gives 0, so the toast and the focus go to the name; the three lists must
    // therefore keep the same order.
    const missing = [name, claim, notice].indexOf('');
    if (missing < 0)
      return void ask(btnCreate, 'gangCreate', this.chooseFlagId, name, claim, notice, ckAllowQuickJoin.selected);
    toast([gangCreateNameEmpty, gangCreateSloganEmpty, gangCreateNoticeEmpty][missing]);
    inputs[missing].focus();
  }
}
