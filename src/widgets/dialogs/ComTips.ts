import { markup, root } from '../../kit';
import type { UI_ComTips } from '../../ui/views/Common';
import { fitView } from '../fit';

/** One toast, above all screens; touches go through it. */
export class ComTips {
  constructor(readonly ui: UI_ComTips) {
    ui.touchable = false;
  }

  /** The text may hold pictures and colours. */
  show(text: string, done: () => void) {
    const { ui } = this;
    root.tipLayer.addChild(ui);
    ui.tf.setVars(markup(text));
    fitView(ui, ui.tf, ui.tf.y);
    ui.t_ani.play(done);
  }

  dispose() {
    this.ui.t_ani.stop();
    this.ui.dispose();
  }
}
