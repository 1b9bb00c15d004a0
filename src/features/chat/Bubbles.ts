import { LongTools, TextFiledSize } from '../../app';
import { Datas } from '../../data';
import { Component, type KitObject, packages } from '../../kit';
import type { ChatData } from '../../proto';
import { isSameHelp } from '../../widgets/chat/DataChat';
import { type Bubble, drawBubble, pictureOf, widestLine } from './drawBubble';

/** While people talk the column gets so long before its beginning is cut off, all at once. */
const longest = 110;
const kept = 100;
/** What a text of one line takes less than one of two. */
const shorter = 24;

/** The layout that shows a message. */
function kindOf(message: ChatData) {
  const { msgType, from } = message;
  const side = from === Datas.role.base.id ? 'Right' : 'Left';
  if (msgType === 'BountyType') return `ComDialogHelp${side}`;
  if (msgType !== 'CommonType') return 'ComDialogVipLeft';
  return pictureOf(message) ? `ComDialogEmoji${side}` : `ComDialogText${side}`;
}

const isBubble = (child: KitObject): child is Bubble => 'c_time' in child;

function emptyPlace(y: number, height: number) {
  const place = new Component();
  place.setSize(1, height);
  place.setXY(0, y);
  return place;
}

/** What is said, one bubble below the other. Where nobody looks an empty place of the same height stands for it. */
export class Bubbles {
  /** What each child of the column stands for. */
  private messages: ChatData[] = [];
  private readonly free = new Map<string, Bubble[]>();
  /** A finger is on the column: somebody reads, or is about to tap what must not slip away. */
  private isHeld = false;

  constructor(private readonly column: Component) {
    column.on('scroll', this.fill, this);
    column.on('touchBegin', () => (this.isHeld = true));
    for (const end of ['touchEnd', 'touchCancelled'] as const) column.on(end, () => (this.isHeld = false));
  }

  /** Begins anew, with the newest in view. */
  show(messages: readonly ChatData[]) {
    this.isHeld = false;
    this.cut(this.messages.length);
    this.add(messages);
  }

  add(messages: readonly ChatData[]) {
    const { column } = this;
    for (const message of messages) {
      const last = column.children.at(-1);
      this.messages.push(message);
      column.addChild(emptyPlace(last ? last.y + last.height : 0, this.heightOf(message)));
    }
    if (!this.isHeld) {
      if (this.messages.length > longest) this.cut(this.messages.length - kept);
      column.scroll!.toBottom();
    }
    this.fill();
  }

  /** A call for help has moved on. */
  change(message: ChatData) {
    const place = this.messages.findIndex((other) => isSameHelp(other, message));
    if (place < 0) return;
    this.messages[place] = message;
    const bubble = this.column.children[place];
    if (isBubble(bubble) && 'comTjl' in bubble)
      bubble.comTjl.component.setData(message.helpInfo!, LongTools.toNumber(message.time));
  }

  /** Puts bubbles where somebody looks, and takes those that have left. */
  private fill() {
    const { column, messages } = this;
    const top = column.scroll!.y;
    const isInView = ({ y, height }: KitObject) => y < top + column.height && y + height > top;
    const children = [...column.children];
    for (const child of children) {
      if (isBubble(child) && !isInView(child)) this.replace(child, emptyPlace(child.y, child.height));
    }
    for (const [i, child] of children.entries()) {
      if (isBubble(child) || !isInView(child)) continue;
      const bubble = this.take(kindOf(messages[i]));
      bubble.setXY(0, child.y);
      bubble.height = child.height;
      drawBubble(bubble, messages[i], messages[i - 1]);
      this.replace(child, bubble);
    }
  }

  private replace(old: KitObject, next: KitObject) {
    this.column.addChildAt(next, this.column.indexOf(old));
    this.remove(old);
  }

  private remove(child: KitObject) {
    if (isBubble(child)) this.giveBack(child);
    else child.dispose();
  }

  /** Forgets the oldest. */
  private cut(count: number) {
    const { children } = this.column;
    const rest = children.slice(count);
    const height = rest[0]?.y ?? 0;
    for (const child of children.slice(0, count)) this.remove(child);
    for (const child of rest) child.y -= height;
    this.messages.splice(0, count);
  }

  private take(kind: string) {
    return this.free.get(kind)?.pop() ?? (packages.create('Chat', kind) as Bubble);
  }

  private giveBack(bubble: Bubble) {
    const kind = bubble._source!.name;
    bubble.removeFromParent();
    this.free.set(kind, [...(this.free.get(kind) ?? []), bubble]);
  }

  private heightOf(message: ChatData) {
    const kind = kindOf(message);
    const { height } = packages.defaultSize('Chat', kind);
    if (!kind.startsWith('ComDialogText')) return height;
    const bubble = this.take(kind);
    this.giveBack(bubble);
    const { lines } = TextFiledSize.count(
      'tfContent' in bubble ? bubble.tfContent : undefined,
      widestLine,
      message.msg!,
    );
    return lines.length > 1 ? height : height - shorter;
  }
}
