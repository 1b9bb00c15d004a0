import { timer } from '../../engine';
import type { KitObject, Slider } from '../../kit';
import type { BasePanel } from '../../ui';

/** Auto-repeat of a held button: delay and interval, in ms. */
const rest = 500;
const pace = 100;

/** One step for a tap, auto-repeat while the button is held. The result stops it before the finger leaves. */
export function stepWhileHeld(panel: BasePanel, button: KitObject, step: () => void) {
  let repeating = 0;
  let repeats = 0;
  const stop = () => timer.cancel(repeating);
  panel.addStageEvent(button, 'touchBegin', () => {
    stop();
    repeats = 0;
    repeating = timer.once(rest, () => {
      repeating = timer.every(pace, () => {
        if (!button.onStage) return stop();
        repeats++;
        step();
      });
    });
  });
  panel.addStageEvent(button, 'touchEnd', stop);
  panel.addStageEvent(button, 'touchCancelled', stop);
  panel.addStageClick(button, () => repeats || step());
  return stop;
}

interface Counting {
  readonly sliderNum: Slider;
  readonly btnCut: KitObject;
  readonly btnAdd: KitObject;
}

/** Less and more beside a slider. */
export function connectSlider(panel: BasePanel, { sliderNum, btnCut, btnAdd }: Counting, changed?: () => void) {
  const change = (by: number) => {
    sliderNum.value = Math.min(Math.max(sliderNum.value + by, 1), sliderNum.max);
    changed?.();
  };
  stepWhileHeld(panel, btnCut, () => change(-1));
  stepWhileHeld(panel, btnAdd, () => change(1));
  if (changed) panel.addStageChanged(sliderNum, changed);
}

/** Requests count in 32 bits. */
export const mostAtOnce = 2 ** 31 - 1;

/** With a maximum of 1 the slider begins at 0, so that it still has two ends. */
export function setMost(slider: Slider, most: number, value: number) {
  slider.max = Math.min(most, mostAtOnce);
  slider.min = most > 1 ? 1 : 0;
  slider.value = Math.min(value, mostAtOnce);
}
