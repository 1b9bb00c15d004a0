import type { SkeletonData } from '../../../engine';
import { playOnce } from '../../../kit';
import { SpineData, SpineResLoad } from '../../../ui';
import type { UI_PanelTongRenFight } from '../../../ui/views/TongRen';

const doors: Record<number, keyof typeof SpineData.instance | undefined> = {
  100001: 'Fx_ui_tongrenxiangdoorfightTrxFight',
  100003: 'Fx_ui_tongrenxiangdoorfightTrxFight3',
};
export type Figures = 'Fx_ui_tongrenxiangshijian' | 'Fx_ui_tongrenxiangzhujue';

/** The gate of a level, and who or what comes out of it. What is played anew ends what went before. */
export class Gate {
  private turn = 0;

  constructor(private readonly panel: UI_PanelTongRenFight) {}

  /** Nobody is there; the door waits. */
  async rest(level: number) {
    const turn = ++this.turn;
    const { comBg, ldEnemy } = this.panel;
    ldEnemy.visible = false;
    comBg.visible = !!doors[level];
    const door = doors[level] && (await this.load(doors[level]!, turn));
    if (!door) return;
    comBg.comAni.component.setData(door);
    comBg.comAni.component.play('idle', true);
  }

  /** Opens the door, where there is one, and lets somebody out. False: something else has begun meanwhile. */
  async open(level: number, clip: 'open' | 'open2') {
    const turn = ++this.turn;
    this.panel.ldEnemy.visible = false;
    this.panel.comBg.visible = !!doors[level];
    return !doors[level] || this.play(this.panel.comBg.comAni, doors[level]!, clip, turn);
  }

  hasDoor(level: number) {
    return !!doors[level];
  }

  /** Plays a clip of the figure to its end. */
  show(figures: Figures, clip: string) {
    this.panel.ldEnemy.visible = true;
    return this.play(this.panel.ldEnemy, figures, clip, this.turn);
  }

  private load(name: keyof typeof SpineData.instance, turn: number) {
    return new Promise<SkeletonData | undefined>((resolve) => {
      SpineResLoad.loadBySpineData(SpineData.instance[name], (data) =>
        resolve(turn === this.turn && !this.panel.isDisposed ? data : undefined),
      );
    });
  }

  private async play(
    holder: UI_PanelTongRenFight['ldEnemy'],
    name: keyof typeof SpineData.instance,
    clip: string,
    turn: number,
  ) {
    const data = await this.load(name, turn);
    if (!data) return false;
    holder.component.setData(data);
    return new Promise<boolean>((resolve) =>
      playOnce(holder, clip, (how) => resolve(how !== 'gone' && turn === this.turn)),
    );
  }
}
