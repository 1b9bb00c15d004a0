import { App } from '../../../app';
import type { CharacterResRow } from '../../../config';
import { ease, stopTweens, tween } from '../../../engine';
import { playOnce } from '../../../kit';
import { SpineResLoad } from '../../../ui';
import type { ComSpineRole } from '../../../widgets/spine/ComSpineRole';

/** The clip in which every role swings his weapon once. */
const swing = 'hit';

/** Shows a look. A figure that stands there already turns on the spot, and has changed when it faces the player again. */
export function showFigure(figure: ComSpineRole, res: CharacterResRow) {
  if (figure.sign === res) return;
  figure.sign = res;
  SpineResLoad.loadSpine(App.resRolePath, res.h_res, (data) => {
    // Another look may have been chosen meanwhile.
    if (figure.ui.isDisposed || figure.sign !== res) return;
    const [x, y] = res.h_s;
    const change = () => {
      figure.setResConf(res);
      figure.setData(data);
      figure.play(res.r_rank, true);
    };
    stopTweens(figure.ui);
    if (!figure.loaded) {
      figure.setScale(x, y);
      return change();
    }
    tween(figure.ui)
      .to(0.12, { scaleX: 0 }, ease.sineIn)
      .call(change)
      .to(0.2, { scaleX: x, scaleY: y }, ease.sineOut)
      .start();
  });
}

/** A swing of the weapon, in what was just put on. */
export function flourish(figure: ComSpineRole) {
  const { resConf } = figure;
  if (resConf && figure.getAniDuration(swing)) playOnce(figure.ui, swing, () => figure.play(resConf.r_rank, true));
}
