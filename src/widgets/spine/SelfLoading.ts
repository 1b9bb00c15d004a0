import { App } from '../../app';
import { bundles, log, type Skeleton, type SkeletonData, type SkeletonEvent, timer } from '../../engine';
import { type Component, type KitObject, skeletonOf } from '../../kit';
import { SpineResLoad } from '../../ui';
import { onceEnded } from './onceEnded';

/** Hidden texts that a layout fills: path of the skeleton under the resource base, first clip, list of clips. */
interface SetupView extends Component {
  tfSpinePath: KitObject;
  tfAni: KitObject;
  aniList?: KitObject;
  imgPos: KitObject;
}

const withoutBlanks = (field?: KitObject) => field?.text.replace(/\s/g, '') ?? '';

/** A figure that its layout describes. It reads that 100 ms after it was made, so that code may still write the texts. */
export abstract class SelfLoading<V extends SetupView> {
  readonly skeleton: Skeleton;
  loaded = false;
  /** The clip last asked for. */
  aniName = '';
  aniList: readonly string[] = [];

  constructor(readonly ui: V) {
    this.skeleton = skeletonOf(ui);
    const wait = timer.every(100, () => {
      if (App.resBasePath.startsWith('bundle://') && !bundles.get('localRemoteRes')) return;
      timer.cancel(wait);
      this.load();
    });
    ui.node.on('destroyed', () => timer.cancel(wait));
  }

  /** The figure is there; without its files it is a stand-in that draws nothing but ends its clips. */
  protected abstract arrived(): void;

  private load() {
    const { ui } = this;
    const path = withoutBlanks(ui.tfSpinePath);
    this.aniName = withoutBlanks(ui.tfAni);
    const clips = withoutBlanks(ui.aniList);
    this.aniList = clips ? clips.split(/[,，]/) : [];
    for (const setup of [ui.tfSpinePath, ui.tfAni, ui.aniList, ui.imgPos]) setup?.dispose();
    if (!path) return;
    SpineResLoad.loadSpineByFullPath(`${App.resBasePath}/${path}`, (data: SkeletonData) => {
      if (ui.isDisposed) return;
      this.loaded = true;
      this.skeleton.data = data;
      this.arrived();
    });
  }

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

  /** In seconds; 0 for a clip that the figure lacks. */
  getAniDuration(clip: string) {
    return this.skeleton.clipLength(clip);
  }
}
