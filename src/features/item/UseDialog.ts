import type { ItemRow } from '../../config';
import { DataItem } from '../../data';
import type { KitObject } from '../../kit';
import { netEvents } from '../../net';
import { Dialog } from '../../ui';
import type {
  UI_PanelItemPerpertyChoose,
  UI_PanelItemPerpertyCombine,
  UI_PanelItemPerpertyUse,
} from '../../ui/views/Bag';

type View = UI_PanelItemPerpertyChoose | UI_PanelItemPerpertyCombine | UI_PanelItemPerpertyUse;

/** A dialog that uses up items. It closes when the server has done that, and follows the bag until then. */
export abstract class UseDialog<V extends View> extends Dialog<V> {
  conf!: ItemRow;
  /** How many the player had when they were drawn last. */
  private held = 0;

  /** The item that is used up. */
  protected get usedId() {
    return this.conf.id;
  }

  /** `use` asks the server, or returns nothing when nothing is chosen. */
  protected useBy(button: KitObject, use: () => Promise<unknown> | undefined) {
    this.addStageClick(button, async () => {
      const answer = use();
      if (!answer) return;
      if (await answer) this.close();
      else if (this.onStage) this.lookAgain();
    });
    this.addStageEvent(netEvents, 'items', () => button.isAtWork || this.lookAgain());
  }

  /** What is chosen stays when more have come. Fewer may mean that a request has used them whose reply was lost. */
  override lookAgain() {
    const count = DataItem.getItemCountNum(this.usedId);
    if (count !== this.held) this.setData(this.conf, count > this.held);
  }

  setData(conf: ItemRow, _keepsChoice = false) {
    this.conf = conf;
    this.held = DataItem.getItemCountNum(this.usedId);
  }
}
