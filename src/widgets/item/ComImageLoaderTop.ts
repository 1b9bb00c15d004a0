import { App } from '../../app';
import { BaseComponent } from '../../ui';
import type { UI_ComImageLoaderTop } from '../../ui/views/Common';

/** A picture whose path below the resource base stands in the layout. */
export class ComImageLoaderTop extends BaseComponent<UI_ComImageLoaderTop> {
  url = '';

  protected override onShow() {
    const { url, ld } = this.ui;
    if (url.isDisposed || !url.text) return;
    this.url = url.text;
    url.dispose();
    ld.url = `${App.resBasePath}/${this.url}`;
  }
}
