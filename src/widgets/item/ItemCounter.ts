import { CnTools, GameEvents, type ItemChange, LongTools } from '../../app';
import { Config } from '../../config';
import { DataItem } from '../../data';
import { ease, stopTweens, tween } from '../../engine';
import type { Component, TextField } from '../../kit';
import { netEvents } from '../../net';
import { BaseComponent } from '../../ui';

/** Follows how many of an item the player has, while the view can be seen. */
export abstract class ItemCounter<V extends Component> extends BaseComponent<V> {
  itemId = -1;
  private followed = -1;

  /** A layout may name the item in the text of `label`. */
  constructor(
    ui: V,
    private readonly label?: TextField,
  ) {
    super(ui);
  }

  /** Shows the item and its count as they are now. */
  protected abstract showItem(): void;
  abstract onValueChange(change: ItemChange): void;

  protected override onShow() {
    this.readItemId();
    this.follow();
    this.showItem();
  }

  /** Only money and experience are so large that units are of use. */
  protected textOf(count: number) {
    const { YinLiang, YueLi } = Config.Data.ConstItemId;
    return [YinLiang, YueLi].includes(this.itemId) ? CnTools.formatNum(count) : `${count}`;
  }

  /** Takes the item out of the layout, unless there is one already. */
  private readItemId() {
    const { label } = this;
    const id = Number(label?.text);
    if (!label || this.itemId !== -1 || !(id > 0) || !Config.getItem(id)) return;
    this.itemId = id;
    label.text = '';
  }

  protected follow() {
    this.unfollow();
    if (this.itemId <= 0 || !this.ui.node.activeInHierarchy) return;
    this.followed = this.itemId;
    GameEvents.onItemChange(this.followed, this.onValueChange, this);
    netEvents.on('loginData', this.showItem, this);
  }

  private unfollow() {
    GameEvents.offItemChange(this.followed, this.onValueChange, this);
    netEvents.off('loginData', this.showItem, this);
  }

  protected override onHide() {
    this.unfollow();
  }

  protected override onDestroyed() {
    this.unfollow();
  }
}

/** A counter whose number is animated to each new count. */
export class RunningCounter<V extends Component & { tfNum: TextField }> extends ItemCounter<V> {
  /** The number that is seen. */
  readonly tweenNumObj = { v: 0 };

  onValueChange({ pre, now }: ItemChange) {
    this.tweenNum(LongTools.toNumber(pre), LongTools.toNumber(now));
  }

  /** Stops an animation that is running. */
  tweenNum(from: number, to: number) {
    const { tweenNumObj: number } = this;
    stopTweens(number);
    number.v = from;
    tween(number)
      .to(0.3, { v: to }, ease.sineInOut)
      .start(() => this.showNumber(Math.floor(number.v)));
  }

  protected showItem() {
    stopTweens(this.tweenNumObj);
    this.tweenNumObj.v = DataItem.getItemCountNum(this.itemId);
    this.showNumber(this.tweenNumObj.v);
  }

  protected showNumber(value: number) {
    this.ui.tfNum.text = this.textOf(value);
  }
}
