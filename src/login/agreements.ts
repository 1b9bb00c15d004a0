import { App } from '../app';
import { loadAddress } from '../engine';
import type { Loader } from '../kit';

/** Lists of pages in "xieyi/conf". */
export type Agreement = 'ysxy_wx' | 'yhxy_wx';

/** Shows the pages of an agreement in these loaders, one below the other. `failed` runs when they cannot be had. */
export function showAgreement(name: Agreement, loaders: Loader[], failed: () => void) {
  for (const loader of loaders) {
    loader.visible = false;
    loader.setNeedDisposeTexture();
  }
  loadAddress(App.getResPath('xieyi/conf', '.json'), 'json', (_, lists?: Record<Agreement, string[]>) => {
    const pages = lists?.[name];
    if (!pages) return failed();
    loaders.forEach((loader, i) => {
      if (loader.isDisposed || !pages[i]) return;
      loader.visible = true;
      loader.loadRemote(App.getResPath(`xieyi/${pages[i]}`, '.jpg'));
    });
  });
}
