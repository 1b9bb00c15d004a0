/*
 * Writes an art's name in two lines on its seal and remembers the id.
 */
import { Config } from '../../config';
import type { UI_ComKungFuIcon } from '../../ui/views/Common';

/** The seal of a martial art in use. */
export class ComKungFuIcon {
  /** 0 after `clearData`. */
  kungfuId = 0;

  constructor(readonly ui: UI_ComKungFuIcon) {}

  setData(id: number) {
    this.kungfuId = id;
    const letters = [...(Config.getKungFu(id)?.name ?? '')];
    // Rounding up gives the first line the extra character: five split into three and two.
    const middle = Math.ceil(letters.length / 2);
    this.ui.tfName.text = [letters.slice(0, middle), letters.slice(middle)].map((line) => line.join('')).join('\n');
  }

  /**
   * Forgets the id only; the text stays.
   */
  clearData() {
    this.kungfuId = 0;
  }
}
