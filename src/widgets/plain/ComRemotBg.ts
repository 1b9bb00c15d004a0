import type { UI_ComRemotBg } from '../../ui/views/Common';
import { ComPanelBg } from './ComPanelBg';

/** A landscape that gives its pictures back when its screen goes. */
export class ComRemotBg extends ComPanelBg<UI_ComRemotBg> {
  constructor(ui: UI_ComRemotBg) {
    super(ui);
    ui.ld.setNeedDisposeTexture();
  }

  protected override onDestroyed() {
    this.scenery.release();
  }
}
