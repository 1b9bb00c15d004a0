import { App } from '../../app';
import { bundles, type SkeletonData } from '../../engine';
import { skeletonOf } from '../../kit';
import { SpineResLoad } from '../../ui';
import type { UI_ComScenery } from '../../ui/views/Common';

/** Skeletons from back to front, each with the clip in which it rests. */
type Layers = [path: string, clip: string][];

const inDuels = (name: string): Layers => [
  [`spine/fightScene/${name}_03`, 'idle'],
  [`spine/fightScene/${name}_02`, 'idle'],
  [`spine/fightScene/${name}_01`, 'kph_start_idle'],
];
const others: Record<string, Layers> = {
  forge: [['spine/effect/scene_forge', 'idle']],
  stage: inDuels('mapbg01'),
};

/** The height of the longest phone for which the landscapes are drawn. */
const drawnHeight = 1624;

/** Lays animations over the picture of a landscape of the same name: mist drifts, embers rise. */
export class Scenery {
  private name = '';
  private keys: string[] = [];

  constructor(private readonly ui: UI_ComScenery) {}

  /** Where not all of its skeletons are in the local bundle, the picture stays alone. */
  show(name: string) {
    if (name === this.name) return;
    this.name = name;
    const layers = others[name] ?? inDuels(name);
    const local = bundles.get('localRemoteRes');
    if (!layers.every(([path]) => local?.has(path, 'skeleton'))) return this.put([], []);
    const found: SkeletonData[] = [];
    let open = layers.length;
    layers.forEach(([path], i) => {
      SpineResLoad.loadSpineByFullPath(`${App.resBasePath}/${path}`, (data) => {
        found[i] = data;
        if (!--open && this.name === name) this.put(layers, found);
      });
    });
  }

  /** All layers at once, so that no half landscape is seen. */
  private put(layers: Layers, found: SkeletonData[]) {
    const { ui } = this;
    if (ui.isDisposed) return;
    this.keys = layers.map(([path]) => `${App.resBasePath}/${path}`);
    const scale = Math.max(1, ui.height / drawnHeight);
    [ui.aniFar, ui.aniNear, ui.aniFront].forEach((holder, i) => {
      holder.setScale(scale, scale);
      const skeleton = skeletonOf(holder);
      skeleton.data = found[i];
      if (found[i]) skeleton.setClip(0, layers[i][1], true);
    });
  }

  /** Releases the textures, unless others show them. */
  release() {
    for (const key of this.keys) SpineResLoad.releaseSpineByKey(key);
  }
}
