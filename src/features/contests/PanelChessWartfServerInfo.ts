/*
 * Shows server names in a dialog: setData only stores them, while update sets the row count and
 * the renderer from onInit reads each name by its index.
 */
import { Dialog } from '../../ui';
import type { UI_PanelChessWartfServerInfo } from '../../ui/views/ChessWar';
import { fitWindowToList } from '../../widgets/fit';

/** The servers that take part in a contest. */
export class PanelChessWartfServerInfo extends Dialog<UI_PanelChessWartfServerInfo> {
  private names: readonly string[] = [];

  protected override onInit() {
    super.onInit();
    this.panel.body.list.itemRenderer = (i, { tfServer }) => {
      tfServer.plainText = this.names[i];
    };
  }

  setData(names: readonly string[]) {
    this.names = names;
  }

  override update() {
    const { body } = this.panel;
    // The rows come before the fit, which takes the list.
    body.list.numItems = this.names.length;
    fitWindowToList(body, body.list);
  }
}
