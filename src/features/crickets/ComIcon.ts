import { App } from '../../app';
import { Config } from '../../config';
import type { UI_ComIcon } from '../../ui/views/CuZhi';

/** A cricket that waits for its turn; without one its jar is empty. */
export class ComIcon {
  _data?: { cricketId?: number } | null;

  constructor(readonly ui: UI_ComIcon) {}

  /** @contract */
  setData(cricket?: { cricketId?: number } | null) {
    this._data = cricket;
    this.ui.c_up.page = cricket ? 'no' : 'yes';
    const row = Config.getCricket(cricket?.cricketId ?? 0);
    if (row) this.ui.ldIconMen.url = App.resCuZhiImgPath(row.image);
  }
}
