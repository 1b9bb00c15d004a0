import { Config } from '../../../config';
import { type KitObject, root } from '../../../kit';
import { UI_ComBoxInnerItemTip } from '../../../ui/views/Faction';

let view: UI_ComBoxInnerItemTip | undefined;

/** What a box of the guild holds; closes at the next touch elsewhere. */
export class ComBoxInnerItemTip {
  static show(taskId: number, anchor: KitObject) {
    if (!view || view.isDisposed) view = UI_ComBoxInnerItemTip.createInstance();
    const award = Config.getTask(taskId)?.award ?? [];
    for (const [i, slot] of [view.comItem1, view.comItem2].entries()) {
      slot.visible = !!award[i];
      if (award[i]) slot.component.setItem(award[i]);
    }
    root.openPopup(view, anchor, 'above');
  }
}
