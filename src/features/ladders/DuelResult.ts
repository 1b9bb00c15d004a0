import { type Component, type KitObject, List, root } from '../../kit';
import { ResultPanel } from '../../widgets/dialogs/ResultPanel';

/** How a duel ended; a tap on anything but the items goes on. */
export abstract class DuelResult<V extends Component & { comBg: KitObject; body: Component }> extends ResultPanel<V> {
  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.body, ({ initiator }) => {
      if (!isItem(initiator) && !root.hasClosedPopup) this.hide();
    });
  }
}

const isItem = (object: KitObject | null): boolean =>
  !!object && (object.parent instanceof List || isItem(object.parent));
