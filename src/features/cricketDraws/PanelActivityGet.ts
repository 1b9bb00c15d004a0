import { LongTools, SoundPlayer } from '../../app';
import { stopTweens, tween } from '../../engine';
import type { GamerCricketDrawS2C, ItemDTO } from '../../proto';
import { BasePanel, openInTurn, SpineData } from '../../ui';
import type { UI_ComBagInnerItemWhite, UI_PanelActivityGet } from '../../ui/views/Common';
import { PanelPowUpAni } from '../../widgets/spine/PanelPowUpAni';
import { playEntry } from '../../widgets/spine/playEntry';

/** Seconds from one thing to the next, and until one has turned into another, whatever its light does. */
const [pace, turning] = [0.15, 2];

/** What a search has brought, one thing after the other; then come the new crickets. */
export class PanelActivityGet extends BasePanel<UI_PanelActivityGet> {
  private drawn?: GamerCricketDrawS2C;
  private shownCount = 0;

  protected override onInit() {
    const { comBg, body } = this.panel;
    // Whoever does not wait for the last thing finds his crickets in the collection.
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => PanelActivityGet.dispose());
  }

  setDrawData(drawn: GamerCricketDrawS2C) {
    const { list } = this.panel.body;
    const { reward = [] } = drawn;
    this.drawn = drawn;
    this.shownCount = 0;
    list.itemRenderer = (i, cell) => this.drawCell(cell, reward[i], pace * i);
    list.numItems = reward.length;
    if (!reward.length) this.present();
  }

  protected override onShown() {
    super.onShown();
    SoundPlayer.playEffect('itemGet');
  }

  protected override onHide() {
    super.onHide();
    for (const cell of this.panel.body.list.rows()) stopTweens(cell);
    PanelPowUpAni.stopCachePow();
  }

  private drawCell(cell: UI_ComBagInnerItemWhite, { tplId = 0, count, tplId2, count2 }: ItemDTO, seconds: number) {
    const { component, comAniChange } = cell;
    comAniChange.visible = false;
    component.setData(tplId, LongTools.toNumber(count));
    cell.setScale(0, 0);
    const turn = () => {
      if (cell.isDisposed || !tplId2) return;
      comAniChange.visible = false;
      component.setData(tplId2, LongTools.toNumber(count2));
    };
    const appear = () => {
      cell.setScale(1, 1);
      if (tplId2) {
        comAniChange.visible = true;
        playEntry(comAniChange, SpineData.instance.Fx_ui_daojuzhuanhuan, 'start', turn);
      }
      if (++this.shownCount === this.drawn?.reward?.length) this.present();
    };
    stopTweens(cell);
    tween(cell).wait(seconds).call(appear).wait(turning).call(turn).start();
  }

  /** The new crickets have their turn, once, and the power its word. */
  private present() {
    const { cricketInfo = [] } = this.drawn ?? {};
    this.drawn = undefined;
    if (cricketInfo.length) openInTurn('PanelCuZhiItemGat', (stage) => stage.setData(cricketInfo));
    PanelPowUpAni.stopCachePow();
  }
}
