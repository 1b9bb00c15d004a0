import { App } from '../../app';
import { Config } from '../../config';
import type { UI_ComItemIconNoFrame } from '../../ui/views/Common';
import { showPicture } from './picture';

/** An item's bare picture, for buttons and lines of text. */
export class ComItemIconNoFrame {
  constructor(readonly ui: UI_ComItemIconNoFrame) {}

  setIconByItemId(id: number) {
    const item = Config.getItem(id);
    if (item) showPicture(this.ui.ldIcon, App.getResPath(item.icon), item.name);
  }
}
