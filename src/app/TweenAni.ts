import { tween } from '../engine';

/** Counts a shown number up or down. @contract */
export class TweenAni {
  private static inst?: TweenAni;

  static get instance() {
    TweenAni.inst ??= new TweenAni();
    return TweenAni.inst;
  }

  /** `update` gets the moving value in the field `v` on every frame. */
  tweenNumber(start: number, end: number, seconds: number, done?: () => void, update?: (now: { v: number }) => void) {
    const now = { v: start };
    tween(now)
      .to(seconds, { v: end })
      .call(() => done?.())
      .start(() => update?.(now));
  }
}
