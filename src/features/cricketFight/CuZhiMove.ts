import { random, tween } from '../../engine';
import type { KitObject } from '../../kit';
import type { UI_PanelFightCuZhi } from '../../ui/views/CuZhi';

interface Place {
  x: number;
  y: number;
}

const radians = Math.PI / 180;
const from = ({ x, y }: Place, distance: number, angle: number) => ({
  x: x + distance * Math.cos(angle),
  y: y + distance * Math.sin(angle),
});
const distance = (a: Place, b: Place) => Math.hypot(a.x - b.x, a.y - b.y);
/** The direction in which one sees the other. */
const towards = (a: Place, b: Place) => Math.atan2(b.y - a.y, b.x - a.x);

/** How crickets run across the ring. Where they meet is left to chance, and decides nothing. */
export class CuZhiMove {
  static _speed = 1;
  static center: Place = { x: 0, y: 0 };
  static sceneRadio = 0;
  /** From the place of a bite to each cricket. */
  static atkRadio = 0;
  /** Half of what a chaser keeps from the one that flees. */
  static fleeAtkRadio = 0;
  /** Bites happen so far from the centre. */
  static randomRadio = 0;
  /** Degrees by which they meet askew. */
  static readonly nextRotationRandom = [-30, 30];
  static readonly atkMoveTm = 0.5;
  static readonly fleeMoveDis = 180;
  static readonly fleeMoveTm = 0.4;
  static readonly followDelay = 0.3;

  /** Takes the ring as it lies on this phone. */
  static measure({ pos_o, pos_sceneSide, pos_atkRadio, pos_fleeRadio, pos_randomRadio }: UI_PanelFightCuZhi) {
    CuZhiMove.center = { x: pos_o.x, y: pos_o.y };
    CuZhiMove.sceneRadio = distance(pos_o, pos_sceneSide);
    CuZhiMove.atkRadio = distance(pos_o, pos_atkRadio);
    CuZhiMove.fleeAtkRadio = distance(pos_o, pos_fleeRadio);
    CuZhiMove.randomRadio = distance(pos_o, pos_randomRadio);
  }

  /** Both run at each other; `done` comes when the defender has arrived. */
  static atkMove(defender: KitObject, attacker: KitObject, done: () => void) {
    const { center, randomRadio, atkRadio, nextRotationRandom, atkMoveTm } = CuZhiMove;
    const meeting = from(center, randomRadio, 2 * Math.PI * random());
    const [least, most] = nextRotationRandom;
    const middle = { x: (attacker.x + defender.x) / 2, y: (attacker.y + defender.y) / 2 };
    const heading = towards({ x: 0, y: 0 }, middle) / radians + least + (most - least) * random();
    const stagger = 0.2 + 0.3 * random();
    const isAttackerFirst = distance(attacker, meeting) < distance(defender, meeting);
    const run = (one: KitObject, wait: number, angle: number, turn: number, then?: () => void) =>
      CuZhiMove.run(one, wait, atkMoveTm, from(meeting, atkRadio, angle * radians), turn, then);
    run(attacker, isAttackerFirst ? 0 : stagger, heading, heading - 90);
    run(defender, isAttackerFirst ? stagger : 0, heading + 180, heading + 90, done);
  }

  /** One flees, the other is after it; `done` comes when that one has arrived. */
  static fleeMove(first: KitObject, second: KitObject, isFirst: boolean, done: () => void) {
    const { fleeMoveTm, followDelay, fleeAtkRadio } = CuZhiMove;
    const [runner, chaser] = isFirst ? [first, second] : [second, first];
    const { parent } = chaser;
    if (parent && parent.indexOf(chaser) < parent.indexOf(runner)) parent.setIndex(runner, parent.indexOf(chaser));
    const { refuge, angle } = CuZhiMove.refuge(runner, towards(chaser, runner));
    const back = towards(refuge, chaser);
    CuZhiMove.run(runner, 0, fleeMoveTm, refuge, angle / radians + 90);
    const behind = from(refuge, 2 * fleeAtkRadio, back);
    CuZhiMove.run(chaser, followDelay, fleeMoveTm, behind, back / radians + 270, done);
  }

  /** Straight ahead, or as little aside as keeps the cricket in the ring. */
  private static refuge(runner: Place, ahead: number) {
    const { center, sceneRadio, fleeMoveDis } = CuZhiMove;
    const at = (angle: number) => ({ refuge: from(runner, fleeMoveDis, angle), angle });
    const straight = at(ahead);
    if (distance(straight.refuge, center) <= sceneRadio) return straight;
    for (let step = 1; step <= 18; step++) {
      const side = random() < 0.5 ? 1 : -1;
      for (const sign of [side, -side]) {
        const way = at(ahead + sign * step * 10 * radians);
        if (distance(way.refuge, center) < sceneRadio) return way;
      }
    }
    const refuge = from(center, sceneRadio, towards(center, straight.refuge));
    return { refuge, angle: towards(runner, refuge) };
  }

  /** Moves and turns a cricket, the short way round. */
  static run(one: KitObject, wait: number, seconds: number, { x, y }: Place, turn: number, done?: () => void) {
    const { _speed } = CuZhiMove;
    const rotation = CuZhiMove.fixTweenRotation(one.rotation, turn);
    tween(one)
      .wait(wait / _speed)
      .to(seconds / _speed, { x, y, rotation })
      .call(() => done?.())
      .start();
  }

  /** The target, by whole turns the nearest to `current`. */
  static fixTweenRotation(current: number, target: number) {
    const turned = target % 360;
    if (turned < current) return turned + 360 * Math.ceil((current - turned - 180) / 360);
    return turned - 360 * Math.ceil((turned - current - 180) / 360);
  }
}
