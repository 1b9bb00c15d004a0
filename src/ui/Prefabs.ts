import { BufferImageSource, MeshRope, Point, Texture } from 'pixi.js';
import { frame } from '../engine';
import type { KitObject } from '../kit';

/** Length of a trail in frames. */
const length = 12;

/** Texture of the trail: gold, transparent at its left end and soft at both edges. */
function drawStreak() {
  const [width, height] = [64, 32];
  const pixels = new Uint8Array(width * height * 4);
  for (let i = 0; i < width * height; i++) {
    const along = ((i % width) + 0.5) / width;
    const across = Math.sin((Math.PI * (Math.floor(i / width) + 0.5)) / height);
    const light = along ** 2 * across ** 2;
    pixels.set([255 * light, 170 * light, 60 * light, 255 * light], i * 4);
  }
  const source = new BufferImageSource({ resource: pixels, width, height, alphaMode: 'premultiplied-alpha' });
  return new Texture({ source });
}

/** Effects that are attached to moving objects. */
export class Prefabs {
  private static made?: Prefabs;
  private readonly streak = drawStreak();

  static get instance() {
    Prefabs.made ??= new Prefabs();
    return Prefabs.made;
  }

  /** Adds a trail of light behind the object, until the object is destroyed. */
  PrefabFlyDrag(object: KitObject) {
    // The last point is where the object is.
    const points = Array.from({ length }, () => new Point());
    const rope = new MeshRope({ texture: this.streak, points });
    rope.blendMode = 'add';
    object.display.addChild(rope);
    let last: Point | undefined;
    const stop = frame.on('layout', () => {
      if (!object.onStage) {
        last = undefined;
        return;
      }
      const now = new Point().copyFrom(object.toGlobal({ x: 0, y: 0 }));
      const [dx, dy] = last ? [now.x - last.x, now.y - last.y] : [0, 0];
      points.forEach((point, i) => {
        const next = points[i + 1];
        if (!last || !next) point.set(0, 0);
        else point.set(next.x - dx, next.y - dy);
      });
      last = now;
    });
    object.node.on('destroyed', stop);
  }
}
