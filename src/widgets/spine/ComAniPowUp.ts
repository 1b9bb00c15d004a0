import { CnTools } from '../../app';
import { type Skeleton, stopTweens, timer, tween } from '../../engine';
import { playOnce, skeletonOf } from '../../kit';
import type { UI_ComAniPowUp } from '../../ui/views/Common';
import { clipsIn, loadDescribed } from './loadDescribed';

const mostRetries = 3;

/** The combat power as it changes: the old value stands there, the change flies in, and both become the new value. */
export class ComAniPowUp {
  readonly skeleton: Skeleton;
  loaded = false;
  /** The clip for a fall, and that for a rise. */
  readonly aniNameList: readonly string[];
  private readonly count = { value: 0 };
  private stop = () => {};

  constructor(readonly ui: UI_ComAniPowUp) {
    this.skeleton = skeletonOf(ui);
    this.aniNameList = clipsIn(ui.tfAni);
    ui.visible = false;
    loadDescribed(
      ui,
      () => {},
      (data) => {
        this.loaded = true;
        this.skeleton.data = data;
        this.skeleton.pin('root/zi01', ui.tfValue);
        this.skeleton.pin('root/zi02', ui.tfChangeAdd);
        this.skeleton.pin('root/zi03', ui.tfChangeCut);
      },
    );
  }

  /** `done` runs when the popup is over, or could not be shown; a later call replaces one that still plays. */
  play(old: number, change: number, done: () => void, retry = 0) {
    const { ui, skeleton } = this;
    this.stop();
    stopTweens(this.count);
    if (!skeleton.data) {
      if (retry >= mostRetries || ui.isDisposed) return done();
      const wait = timer.once(300, () => this.play(old, change, done, retry + 1));
      this.stop = () => timer.cancel(wait);
      return;
    }
    const { tfValue, tfChangeAdd, tfChangeCut } = ui;
    const texts = [tfValue, tfChangeAdd, tfChangeCut];
    const rises = change > 0;
    const amount = CnTools.formatNum(Math.abs(change));
    tfValue.setVars(CnTools.formatNum(old));
    tfChangeAdd.text = rises ? `+${amount}` : '';
    tfChangeCut.text = rises ? '' : `-${amount}`;
    for (const text of texts) text.visible = false;

    skeleton.onEvent = (_, { name }) => {
      if (name === 'show') for (const text of texts) text.visible = true;
      if (name === 'show') tfChangeAdd.alpha = tfChangeCut.alpha = 1;
      if (name === 'change') this.run(old, change);
    };
    ui.visible = true;
    this.stop = playOnce(ui, this.aniNameList[rises ? 1 : 0], () => {
      ui.visible = false;
      done();
    });
  }

  /** The value counts up or down to the new one, while the change fades. */
  private run(old: number, change: number) {
    const { count, ui } = this;
    count.value = old;
    tween(count)
      .to(0.1, { value: old + change })
      .start(() => {
        const shown = Math.trunc(count.value);
        ui.tfValue.setVars(CnTools.formatNum(shown));
        (change > 0 ? ui.tfChangeAdd : ui.tfChangeCut).alpha = (old + change - shown) / change;
      });
  }
}
