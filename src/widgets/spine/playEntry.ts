import { playOnce } from '../../kit';
import { type SpineEntry, SpineResLoad } from '../../ui';
import type { UI_ComSpineFrame } from '../../ui/views/Common';

/** Plays a clip once; `done` runs also when its figure cannot be loaded. */
export function playEntry(holder: UI_ComSpineFrame, entry: SpineEntry, clip: string, done = () => {}, timeScale = 1) {
  const start = () => playOnce(holder, clip, done, { timeScale });
  if (holder.component.loaded) return void start();
  SpineResLoad.loadBySpineData(entry, (data) => {
    holder.component.setData(data);
    start();
  });
}
