import { Config } from '../../config';
import type { UI_ComItemIconNoFrame } from '../../ui/views/Common';
import { showItem } from './picture';

/** An item's bare picture, for buttons and lines of text. */
export class ComItemIconNoFrame {
  constructor(readonly ui: UI_ComItemIconNoFrame) {}

  setIconByItemId(id: number) {
    showItem(this.ui.ldIcon, Config.getItem(id));
  }
}
