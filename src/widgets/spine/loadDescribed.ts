import { App } from '../../app';
import { bundles, type SkeletonData, timer } from '../../engine';
import type { Component, KitObject } from '../../kit';
import { SpineResLoad } from '../../ui';

/** Hidden texts that a layout fills: path of the skeleton under the resource base, first clip, list of clips. */
export interface DescribedView extends Component {
  tfSpinePath: KitObject;
  tfAni: KitObject;
  aniList?: KitObject;
  imgPos: KitObject;
}

export const textIn = (field?: KitObject) => field?.text.replace(/\s/g, '') ?? '';

export function clipsIn(field?: KitObject) {
  const clips = textIn(field);
  return clips ? clips.split(/[,，]/) : [];
}

/**
 * Loads the figure that the view's layout names: 100 ms after the call, so that code may still write the texts, and not
 * before the local bundle is loaded. `take` reads the texts before they are disposed. Nothing is called for a view that
 * is disposed meanwhile.
 */
export function loadDescribed(view: DescribedView, take: () => void, arrived: (data: SkeletonData) => void) {
  const wait = timer.every(100, () => {
    if (App.resBasePath.startsWith('bundle://') && !bundles.get('localRemoteRes')) return;
    timer.cancel(wait);
    const path = textIn(view.tfSpinePath);
    take();
    for (const field of [view.tfSpinePath, view.tfAni, view.aniList, view.imgPos]) field?.dispose();
    if (!path) return;
    SpineResLoad.loadSpineByFullPath(`${App.resBasePath}/${path}`, (data) => {
      if (!view.isDisposed) arrived(data);
    });
  });
  view.node.on('destroyed', () => timer.cancel(wait));
}
