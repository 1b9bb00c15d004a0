/*
 * Queues labels and lets them rise one at a time. pushShowList adds to waiting and checkShowList
 * takes the first; when that label has risen, its end calls checkShowList again until the queue is
 * empty.
 */
import { tween } from '../../engine';
import { UI_ComCuzhitf, type UI_ComTf, UI_ComTfHpCut } from '../../ui/views/CuZhi';
import { CuZhiMove } from './CuZhiMove';

interface Label {
  showStr: string;
  showType: 'buff' | 'cutHP';
}

const views = { buff: UI_ComCuzhitf, cutHP: UI_ComTfHpCut };
const rise = 100;

/** Words and numbers that rise from a cricket, one after the other. */
export class ComTf {
  private waiting: readonly Label[] = [];
  private isFloating = false;

  constructor(readonly ui: UI_ComTf) {
    for (const { tf } of [ui.comTfHpadd, ui.comTfHpCut, ui.tfName]) tf.text = '';
  }

  pushShowList(...labels: Label[]) {
    this.waiting = [...this.waiting, ...labels];
    this.checkShowList();
  }

  /** One that floats already is seen to its end. */
  cleanShowList() {
    this.waiting = [];
  }

  checkShowList() {
    const [next, ...rest] = this.waiting;
    // With a label in the air nothing is lost by returning, as its end comes back here.
    if (!next || this.isFloating || this.ui.isDisposed) return;
    this.waiting = rest;
    this.isFloating = true;
    const label = views[next.showType].createInstance();
    label.tf.plainText = next.showStr;
    this.ui.addChild(label);
    label.setScale(1.8, 1.8);
    tween(label).to(0.12, { scaleX: 1, scaleY: 1 }).start();
    const end = () => {
      // Has to be reset before checkShowList, which would otherwise return at once and leave the
      // queue standing.
      this.isFloating = false;
      label.dispose();
      this.checkShowList();
    };
    // At a speed of 2 the label rises its 100 in half a second.
    tween(label)
      .by(1 / CuZhiMove._speed, { y: -rise })
      .call(end)
      .start();
  }
}
