import { type SpineEntry, SpineResLoad } from '../../ui';
import type { UI_ComSpineFrame } from '../../ui/views/Common';

/** Loops a clip of an effect, which is loaded on first use; one that plays already goes on. */
export function playEffect(
  { component: figure }: UI_ComSpineFrame,
  entry: SpineEntry,
  clip: string,
  arrived = () => {},
) {
  if (figure.loaded) {
    if (figure.skeleton.animation !== clip) figure.play(clip, true);
    return;
  }
  const isLoading = figure.sign !== undefined;
  figure.sign = clip;
  if (isLoading) return;
  SpineResLoad.loadBySpineData(entry, (data) => {
    if (figure.ui.isDisposed) return;
    figure.setData(data);
    arrived();
    figure.play(`${figure.sign}`, true);
  });
}
