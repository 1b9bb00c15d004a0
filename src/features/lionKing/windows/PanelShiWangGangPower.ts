/*
 * Lists the gifts that the guild's payments unlock, each with its progress and state, and lets the
 * player take one or see who has taken it. Rows join the config with the lion's payment count and
 * the member's taken ids. Each row keeps its gift id in `data`, which a tap sends to the server. A
 * ticking clock shows the time left.
 */
import { DateTimeTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, ServerTime } from '../../../data';
import { ask } from '../../../net';
import { Dialog, ListRender, openPanel } from '../../../ui';
import type { UI_PanelShiWangGangPower } from '../../../ui/views/ShiWang';
import { PanelInfo } from '../../../widgets/dialogs';
import { openAfter } from '../../../widgets/present';
import { lion, member } from './rules';

/** Payments of all members together bring gifts to each of them. */
export class PanelShiWangGangPower extends Dialog<UI_PanelShiWangGangPower> {
  protected override onInit() {
    const { btnRefresh, btnInfo, list, tfTime } = this.panel.body;
    this.addStageClick(btnRefresh, () => openPanel('PanelShiWangGift'));
    this.addStageClick(btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorGangAssistance));
    list.itemRenderer = (i, row) => {
      const { id, toNextNeed, rewards } = Config.Data.LionKingAssist[i];
      // Progress stops at the need: 12 payments for a need of 10 read as 10 of 10, and the
      // equality then marks the gift as ready. Whether it is already taken is asked first, as a
      // taken gift has its need met too.
      const paid = Math.min(lion().payNum ?? 0, toNextNeed);
      row.data = id;
      row.c_state.page = member().assistIds?.includes(id) ? 'geted' : paid >= toNextNeed ? 'waitGet' : 'notComplete';
      row.tfTitle.setVars(id);
      row.tfNumber.setVars(paid, toNextNeed);
      ListRender.render_UI_ComItemIcon(row.listRewards, [rewards]);
    };
    this.addStageListItemClick(list, ({ btnGet, btnInfo, data }, { initiator }) => {
      if (initiator === btnGet) ask(btnGet, 'lionKingAssistAward', data);
      if (initiator !== btnInfo) return;
      openAfter(ask(btnInfo, 'lionKingAssistIsGetInfo', data), (reply) => {
        // The answer may come after the player has left this panel; the window must not open over
        // another screen then.
        if (this.onStage) openPanel('PanelShiWangGangWindows', (panel) => panel.setNames(reply));
      });
    });
    this.tick('end', () => {
      // The last time in the list is the end, less one second: an end of 1000 at time 900 leaves
      // 99 seconds.
      const end = LongTools.toNumber(Datas.allData.lionKingServerInfo?.timeList?.at(-1));
      tfTime.setVars(DateTimeTools.getSecFormatHHmmss(end - 1 - ServerTime.getServerTime()));
    });
  }

  override update() {
    const { tfName, nobody, list } = this.panel.body;
    tfName.plainText = (lion().userName ?? []).join(' ');
    // Read back from the field filled just before, so the two lines must keep their order.
    nobody.visible = !tfName.text;
    list.numItems = Config.Data.LionKingAssist.length;
  }
}
