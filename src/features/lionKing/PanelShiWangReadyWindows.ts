/*
 * Lists the lions that can still be struck and sends a firecracker at the one whose button is
 * tapped. setTargets keeps the filtered and sorted lions, update sets the row count from them, and
 * the renderer leaves each guild's id in its row for the click to send.
 */
import { ask } from '../../net';
import type { LionKingGangBattleInfoToClient } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelShiWangReadyWindows } from '../../ui/views/ShiWang';
import { showFlag } from '../../widgets/head/showFlag';
import { healthOf } from './lions';

/** Picks the lion that a firecracker is meant for. */
export class PanelShiWangReadyWindows extends Dialog<UI_PanelShiWangReadyWindows> {
  private targets: LionKingGangBattleInfoToClient[] = [];

  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (place, row) => {
      const lion = this.targets[place];
      const { value, max } = healthOf(lion);
      row.data = lion.gangId;
      showFlag(row.flag, lion.flag);
      row.tfName.plainText = lion.name ?? '';
      row.tfServer.plainText = lion.serverName ?? '';
      row.tfRank.text = `${place + 1}`;
      row.tfHurt.text = `${((value / max) * 100).toFixed(2)}%`;
    };
    // A tap on the row outside btnFight does nothing.
    this.addStageListItemClick(list, ({ btnFight, data }, { initiator }) => {
      if (initiator === btnFight) ask(btnFight, 'lionKingTwoFight', data);
    });
  }

  /** Those that still stand, the best first. */
  setTargets(lions: readonly LionKingGangBattleInfoToClient[]) {
    // filter makes a new array, so sort leaves the caller's list in its order. A lion without a
    // rank counts as 0 and comes first. The rows number themselves by place: ranks 2, 5 and 7 show
    // as 1, 2 and 3.
    this.targets = lions
      .filter((lion) => healthOf(lion).value)
      .sort((one, other) => (one.rank ?? 0) - (other.rank ?? 0));
  }

  override update() {
    const { list, c_empty } = this.panel.body;
    c_empty.page = this.targets.length ? 'no' : 'yes';
    list.numItems = this.targets.length;
  }
}
