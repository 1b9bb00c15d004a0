/*
 * Fills the loaders that a view already contains with the page pictures of one agreement.
 * Everything is hidden first, because the list of pages arrives later from a JSON file.
 */
import { App } from '../app';
import { loadAddress, log } from '../engine';
import type { Component, Group, Loader, TextField } from '../kit';

/** Lists of pages in "xieyi/conf": privacy, and terms of use. */
export type Agreement = 'ysxy_wx' | 'yhxy_wx';

interface Pages extends Component {
  readonly ldList: Group;
  readonly tfFailed: TextField;
}

/** Shows the pages of an agreement, one below the other. */
export function showAgreement(name: Agreement, view: Pages) {
  const loaders = view.ldList.getIncludeList() as Loader[];
  for (const loader of loaders) {
    loader.visible = false;
    loader.setNeedDisposeTexture();
  }
  view.tfFailed.visible = false;
  view.scroll?.toTop();
  loadAddress(App.getResPath('xieyi/conf', '.json'), 'json', (_, lists?: Record<Agreement, string[]>) => {
    // The view may have been closed while the list was loading.
    if (view.isDisposed) return;
    // A failed load and an unlisted name both end as an empty list, which shows `tfFailed`.
    const pages = lists?.[name] ?? [];
    view.tfFailed.visible = !pages.length;
    if (pages.length > loaders.length) log.error(`协议"${name}"有${pages.length}页，只能显示${loaders.length}页`);
    pages.slice(0, loaders.length).forEach((page, i) => {
      loaders[i].visible = true;
      loaders[i].loadRemote(App.getResPath(`xieyi/${page}`, '.jpg'));
    });
  });
}
