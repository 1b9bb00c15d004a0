import { clock } from '../../../engine';
import { type Component, type KitObject, root } from '../../../kit';
import { PanelManager } from '../../../ui';
import type { UI_PanelGuideTip } from '../../../ui/views/Common';
import { GuideScreen } from './GuideScreen';
import { middleOf, offsetOf } from './placeOf';
import { Typewriter } from './Typewriter';
import { wordsOf } from './wordsOf';

/** The whole text stands there so long before a tap closes it, in ms. */
const readingTime = 1000;

interface Lifted {
  object: KitObject;
  home: Component;
  index: number;
  state: Pick<KitObject, 'x' | 'y' | 'touchable' | 'visible' | 'group'>;
}

/** Explains controls, which it lifts out of the dark. */
export class PanelGuideTip extends GuideScreen<UI_PanelGuideTip> {
  private lifted: Lifted[] = [];
  private completeAt = Number.POSITIVE_INFINITY;
  private readonly voice = new Typewriter((text) => {
    this.panel.tfInfo.text = text;
    if (!this.voice.isWriting) this.completeAt = Math.min(this.completeAt, clock.ticks());
  });

  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.comBg, () => {
      if (this.voice.isWriting) this.voice.complete();
      else if (clock.ticks() - this.completeAt > readingTime) PanelGuideTip.dispose();
    });
  }

  /** What it says, the controls that it is about, and where it stands. */
  setData(key: string, paths = '', anchor = '', offset = '') {
    for (const path of paths.split(',').filter(Boolean)) this.lift(PanelManager.getPanelTargetInfo(path)?.target);
    const { tfInfo } = this.panel;
    const place = middleOf(anchor);
    const [dx, dy] = offsetOf(offset);
    if (place) tfInfo.setXY(Math.max(0, Math.min(place.x + dx, root.width - tfInfo.width)), place.y + dy);
    // Above what has been lifted.
    this.panel.addChild(tfInfo);
    this.voice.write(wordsOf(key)[0] ?? '');
  }

  private lift(object?: KitObject) {
    const home = object?.parent;
    if (!object || !home) return;
    const { x, y, touchable, visible, group } = object;
    this.lifted.push({ object, home, index: home.indexOf(object), state: { x, y, touchable, visible, group } });
    const { x: left, y: top } = home._anchor;
    const place = this.panel.toLocal(home.toGlobal({ x: x - left, y: y - top }));
    this.panel.addChild(object);
    Object.assign(object, { group: null, ...place, touchable: false, visible: true });
  }

  protected override onHide() {
    this.voice.stop();
    // In the other order each finds its place among its neighbours again.
    for (const { object, home, index, state } of this.lifted.splice(0).reverse()) {
      if (object.isDisposed) continue;
      if (home.isDisposed) object.dispose();
      else Object.assign(home.addChildAt(object, index), state);
    }
    super.onHide();
  }
}
