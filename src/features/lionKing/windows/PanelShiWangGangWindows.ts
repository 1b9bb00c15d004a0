/*
 * Shows the names of those who have taken a gift and how many they are out of the whole number.
 * `setNames` only stores the server's answer; `update` draws from it.
 */
import type { GamerLionKingAssistIsGetInfoS2C } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelShiWangGangWindows } from '../../../ui/views/ShiWang';
import { emptyHeight, fitWindowToList } from '../../../widgets/fit';

/** Who of the guild has already taken a gift. */
export class PanelShiWangGangWindows extends Dialog<UI_PanelShiWangGangWindows> {
  private names: string[] = [];
  private all = 0;

  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => {
      row.tfName.plainText = this.names[i];
    };
  }

  setNames({ userName = [], num = 0 }: GamerLionKingAssistIsGetInfoS2C) {
    Object.assign(this, { names: userName, all: num });
  }

  override update() {
    const { body } = this.panel;
    // Three names and a `num` of 20 read as "3/20".
    body.tfNum.setVars(`${this.names.length}/${this.all}`);
    body.c_vacant.page = this.names.length ? 'no' : 'yes';
    body.list.numItems = this.names.length;
    // The window takes its height from the list, so this comes after the row count is set.
    fitWindowToList(body, body.list, emptyHeight);
  }
}
