/*
 * Presents new crickets from a queue, one per click. setData fills the queue and calls next, which
 * hides the close button, shrinks the parts to nothing and starts both a skeleton load and a
 * timer; whichever is done first calls enter. That grows the parts and then shows the button,
 * without which clicks are ignored.
 */
import { App, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { ease, stopTweens, timer, tween } from '../../engine';
import type { GamerCricketInfo } from '../../proto';
import { BasePanel, SpineResLoad } from '../../ui';
import type { UI_PanelCuZhiItemGat } from '../../ui/views/CuZhi';

const size = 2.2;
const seconds = 0.3;
/** Whoever waits longer than this for a cricket, in ms, reads its name without it. */
const patience = 3000;

/** New crickets present themselves, one after the other. */
export class PanelCuZhiItemGat extends BasePanel<UI_PanelCuZhiItemGat> {
  private waiting: readonly GamerCricketInfo[] = [];
  private presented?: GamerCricketInfo;
  private late = 0;

  protected override onInit() {
    const { comBg, btnClose } = this.panel;
    for (const target of [comBg, btnClose]) this.addStageClick(target, () => btnClose.visible && this.next());
  }

  setData(crickets: readonly GamerCricketInfo[]) {
    this.waiting = crickets;
    this.next();
  }

  protected override onHide() {
    super.onHide();
    timer.cancel(this.late);
  }

  private next() {
    const [cricket, ...rest] = this.waiting;
    // When the queue is empty the lookup uses id 0, and a missing row closes the panel.
    const row = Config.getCricket(cricket?.cricketId ?? 0);
    if (!row) return PanelCuZhiItemGat.dispose();
    const { comAni, tfName, c_CuZhiType, btnClose } = this.panel;
    this.waiting = rest;
    this.presented = cricket;
    // It comes when there is somebody to be seen.
    btnClose.visible = false;
    for (const part of [comAni, tfName]) {
      // A tween left running would grow the part again and could show the button too early.
      stopTweens(part);
      part.setScale(0, 0);
    }
    // Quality counts from 1 and the index from 0, so quality 3 picks index 2.
    c_CuZhiType.selectedIndex = row.quality - 1;
    tfName.text = row.name;

    timer.cancel(this.late);
    this.late = timer.once(patience, () => this.enter());
    SpineResLoad.loadSpine(App.resCuZhiSpinePath, row.composeAnimation, (skeleton) => {
      // Once the timer has fired, the player can move on before the load ends; a late skeleton
      // must not appear under another cricket's name.
      if (this.isDisposed || this.presented !== cricket) return;
      const { component } = comAni.comAni;
      component.setData(skeleton);
      component.setSlotAttachmentBySkin(row.image);
      component.play('idle', true);
      timer.cancel(this.late);
      this.enter();
    });
  }

  private enter() {
    const { comAni, tfName, btnClose } = this.panel;
    SoundPlayer.playEffect('cuzhiJiao');
    tween(comAni).to(seconds, { scaleX: size, scaleY: size }, ease.backOut).start();
    tween(tfName)
      .to(seconds, { scaleX: 1, scaleY: 1 }, ease.backOut)
      .call(() => {
        btnClose.visible = true;
      })
      .start();
  }
}
