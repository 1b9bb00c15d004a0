import { Graphics, GraphicsContext, type PointData } from 'pixi.js';
import { frame } from '../engine';
import { colorOf, type KitObject } from '../kit';

/** Length of a trail in frames. */
const length = 14;

/** Effects that are hung on things that move. */
export class Prefabs {
  private static made?: Prefabs;
  /** One drawing for all sparks, so that they go to the screen in one batch. */
  private readonly spark = new GraphicsContext().circle(0, 0, 14).fill({ color: colorOf('gold'), alpha: 0.5 });

  static get instance() {
    Prefabs.made ??= new Prefabs();
    return Prefabs.made;
  }

  /** Sparks that stay behind while the object flies, and go out; they last as long as the object. */
  PrefabFlyDrag(object: KitObject) {
    const sparks = Array.from({ length }, (_, age) => {
      const spark = new Graphics(this.spark);
      spark.scale = 1 - age / length;
      spark.alpha = 1 - age / length;
      return spark;
    });
    object.display.addChild(...sparks);
    let places: PointData[] = [];
    const stop = frame.on('layout', () => {
      if (!object.onStage) {
        places = [];
        return;
      }
      const now = object.toGlobal({ x: 0, y: 0 });
      places = [now, ...places.slice(0, length - 1)];
      sparks.forEach((spark, age) => {
        const { x, y } = places[age] ?? now;
        spark.position.set(x - now.x, y - now.y);
      });
    });
    object.node.on('destroyed', stop);
  }
}
