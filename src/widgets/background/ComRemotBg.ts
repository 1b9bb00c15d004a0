/*
 * Extends the shared landscape so that its memory goes with the view: the loader is told to
 * dispose of the picture, and Scenery releases the skeletons.
 */
import { App } from '../../app';
import { log } from '../../engine';
import type { UI_ComRemotBg } from '../../ui/views/Common';
import { ComPanelBg } from './ComPanelBg';

/** A landscape that releases its textures with its screen. */
export class ComRemotBg extends ComPanelBg<UI_ComRemotBg> {
  constructor(ui: UI_ComRemotBg) {
    super(ui);
    ui.ld.setNeedDisposeTexture();
  }

  override loadRemot(image: string) {
    log.info('加载远程背景：', App.getBgPath(image));
    super.loadRemot(image);
  }

  protected override onDestroyed() {
    this.scenery.release();
  }
}
