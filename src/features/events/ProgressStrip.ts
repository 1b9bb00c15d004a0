import type { KitEvent } from '../../kit';
import { ask } from '../../net';
import { BaseComponent, ListRender } from '../../ui';
import { type UI_ComLinMoProContent, UI_ComLinMoProItem, type UI_ComWuDeProContent } from '../../ui/views/Activity';

export interface Step {
  id: number;
  /** What it takes. */
  count: number;
  awards: readonly (readonly number[])[];
}

/** Units from one step to the next. */
const pitch = 100;
/** The tip of the bar stands here, from the top of the view. */
const tip = 0.7;

/**
 * A way up with a gift at each step. It may have many: only those in view have a cell, and cells that scroll out come in
 * again on the other side.
 */
export abstract class ProgressStrip extends BaseComponent<UI_ComLinMoProContent | UI_ComWuDeProContent> {
  private readonly cells = new Map<number, UI_ComLinMoProItem>();
  private spare: UI_ComLinMoProItem[] = [];
  /** The count at which the player has been shown the tip; without one the next drawing goes there. */
  seen?: number;

  constructor(ui: UI_ComLinMoProContent | UI_ComWuDeProContent) {
    super(ui);
    ui.on('scroll', () => this.updateOnScroll());
  }

  protected abstract get steps(): readonly Step[];
  protected abstract get now(): number;
  /** Id of the highest step whose gift is taken. */
  protected abstract get taken(): number;
  protected abstract readonly request: 'getLinMoAward' | 'cricketVirtuesReward';

  update() {
    const { bar, scroll } = this.ui;
    const total = this.steps.length * pitch;
    const height = this.getHeightByScore(this.now);
    Object.assign(bar, { height: total, max: total, value: height });
    if (this.seen !== this.now) scroll!.set(0, bar.y + total - height - tip * scroll!.viewHeight);
    this.seen = this.now;
    this.updateOnScroll(true);
  }

  /** How high a count fills the bar: a whole pitch for each step, and a part of the next one. */
  getHeightByScore(score: number) {
    const reached = this.steps.findLastIndex(({ count }) => count <= score);
    const next = this.steps[reached + 1];
    const before = this.steps[reached]?.count ?? 0;
    return (reached + 1 + (next ? (score - before) / (next.count - before) : 0)) * pitch;
  }

  /** Brings cells to the steps in view; `force` draws all of them again. */
  updateOnScroll(force = false) {
    const { ui, cells, steps } = this;
    const { y, viewHeight } = ui.scroll!;
    const foot = ui.bar.y + steps.length * pitch;
    const from = Math.max(0, Math.floor((foot - y - viewHeight) / pitch) - 1);
    const to = Math.min(steps.length, Math.ceil((foot - y) / pitch) + 1);
    for (const [place, cell] of cells) {
      if (place >= from && place < to) continue;
      cells.delete(place);
      cell.visible = false;
      this.spare.push(cell);
    }
    for (let place = from; place < to; place++) {
      const isNew = !cells.has(place);
      if (isNew) cells.set(place, this.spare.pop() ?? this.make());
      if (isNew || force) this.draw(cells.get(place)!, place, foot);
    }
  }

  private make() {
    const cell = UI_ComLinMoProItem.createInstance();
    cell.on('click', (_: KitEvent) => cell.c_state_is_yes && ask(cell, this.request));
    this.ui.addChild(cell);
    return cell;
  }

  private draw(cell: UI_ComLinMoProItem, place: number, foot: number) {
    const { id, count, awards } = this.steps[place];
    const middle = this.ui.width / 2;
    const isRight = place % 2 === 0;
    cell.visible = true;
    cell.c_style.page = isRight ? 'left' : 'right';
    cell.x = isRight ? middle : middle - cell.width;
    cell.y = foot - (place + 1) * pitch;
    cell.tfNeed.setVars(count);
    cell.c_state.page = id <= this.taken ? 'geted' : count <= this.now ? 'yes' : 'no';
    ListRender.render_UI_ComFundIcon(cell.listReward, awards);
    // A tap anywhere on a gift that can be taken takes it.
    cell.listReward.touchable = !cell.c_state_is_yes;
  }
}
