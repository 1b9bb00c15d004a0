import { App } from '../../app';
import { Config } from '../../config';
import { log } from '../../engine';
import { findPicture } from '../../kit';
import { BaseComponent } from '../../ui';
import type { UI_ComPanelBg, UI_ComRemotBg } from '../../ui/views/Common';
import { Scenery } from './Scenery';

/** The landscape behind a screen, which names it by a key in the hidden text `bgKey`. */
export class ComPanelBg<V extends UI_ComPanelBg | UI_ComRemotBg = UI_ComPanelBg> extends BaseComponent<V> {
  bgKey = '';
  protected readonly scenery = new Scenery(this.ui.comScenery);

  protected override onShow() {
    const { bgKey: label } = this.ui;
    if (label.isDisposed || !label.text) return;
    this.bgKey = label.text;
    const image = (Config.Data.NormalBg as unknown as Record<string, string | undefined>)[this.bgKey];
    if (image) this.loadRemot(image);
    else log.error('缺少背景：', this.bgKey);
    label.dispose();
  }

  /**
   * Shows a landscape by the name of its picture, in place of the one that the layout names. Its animations are larger
   * files, and are loaded after the picture.
   */
  loadRemot(image: string) {
    const { bgKey, ld } = this.ui;
    const address = App.getBgPath(image);
    bgKey.dispose();
    ld.loadRemote(address);
    findPicture(address, () => {
      if (ld.url === address && !ld.isDisposed) this.scenery.show(image);
    });
  }
}
