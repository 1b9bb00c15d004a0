import { type Component, skeletonOf } from '../../kit';
import { type SpineEntry, SpineResLoad } from '../../ui';

/** Lets light run around a tile. `clip` is called when the effect is loaded: the tile may show another item by then. */
export function shine(holder: Component, effect: SpineEntry, clip: () => string | undefined) {
  const skeleton = skeletonOf(holder);
  const play = () => {
    const name = clip();
    if (name && name !== skeleton.animation) skeleton.setClip(0, name, true);
  };
  if (skeleton.data) return play();
  SpineResLoad.loadBySpineData(effect, (data) => {
    if (holder.isDisposed) return;
    skeleton.data ??= data;
    play();
  });
}
