import { log, type Skeleton, type SkeletonEvent } from '../../engine';
import { skeletonOf } from '../../kit';
import { clipsIn, type DescribedView, loadDescribed, textIn } from './loadDescribed';
import { onceEnded } from './onceEnded';

/** A figure with a list of clips that its layout describes. */
export abstract class SelfPlaying<V extends DescribedView> {
  readonly skeleton: Skeleton;
  loaded = false;
  /** The clip last asked for. */
  aniName = '';
  aniList: readonly string[] = [];

  constructor(readonly ui: V) {
    this.skeleton = skeletonOf(ui);
    const take = () => {
      this.aniName = textIn(ui.tfAni);
      this.aniList = clipsIn(ui.aniList);
    };
    loadDescribed(ui, take, (data) => {
      this.loaded = true;
      this.skeleton.data = data;
      this.arrived();
    });
  }

  /** The figure is loaded; without its files it is a placeholder that draws nothing, but ends its clips. */
  protected abstract arrived(): void;

  /** Without data the clip is only remembered. `onEnd` runs after the first pass, unless another clip ends before. */
  play(clip: string, loop = true, onEnd?: () => void, timeScale = 1) {
    const { skeleton } = this;
    this.aniName = clip;
    if (!skeleton.data) return;
    skeleton.timeScale = timeScale;
    if (onEnd) onceEnded(skeleton, clip, onEnd);
    skeleton.setClip(0, clip, loop);
  }

  playIdx(index: number, loop = true, onEnd?: () => void, timeScale = 1) {
    const clip = this.aniList[index];
    if (clip) this.play(clip, loop, onEnd, timeScale);
    else log.error('没有指定索引的动画', index);
  }

  /** One listener for all events: a later one takes its place. */
  setEventListener(name: string, callback: (event: SkeletonEvent) => void, once = true) {
    const { skeleton } = this;
    if (!skeleton.data) return;
    skeleton.onEvent = (_, event) => {
      if (event.name !== name) return;
      if (once) skeleton.onEvent = undefined;
      callback(event);
    };
  }

  /** In seconds; 0 for a clip that the figure lacks. @contract */
  getAniDuration(clip: string) {
    return this.skeleton.clipLength(clip);
  }
}
