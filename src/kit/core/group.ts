/*
 * Passes position, alpha and visibility on to the siblings that name this object as their group,
 * and can line them up in a row or column. Members stay children of the group's parent and are
 * looked up there on each use. Changes run both ways: the overrides here write to members, and
 * members report back through memberChanged, which arranges them again. The flag `arranging` keeps
 * these two directions from setting each other off.
 */
import type { ChildData, GroupData } from '../data';
import { KitObject } from './object';

/** Siblings that are shown, hidden and moved together; not their parent. */
export class Group<Member extends KitObject = KitObject> extends KitObject {
  private layout?: GroupData;
  private arranging = false;

  override setup(data: ChildData) {
    super.setup(data);
    this.layout = data.groupLayout;
  }

  /** The members, in child order. */
  getIncludeList(): Member[] {
    return (this.parent?.children.filter((child) => child.group === this) ?? []) as Member[];
  }

  override setXY(x: number, y: number) {
    const moveX = x - this._x;
    const moveY = y - this._y;
    super.setXY(x, y);
    if (this.arranging) return;
    this.arranging = true;
    for (const member of this.getIncludeList()) member.setXY(member.x + moveX, member.y + moveY);
    this.arranging = false;
  }

  /** Members of a plain group have constraints of their own; a group with a layout moves its members. */
  override _follow(...way: Parameters<KitObject['_follow']>) {
    const { arranging } = this;
    // Raised for a plain group so that setXY leaves the members alone; they follow by themselves
    // and would otherwise move twice.
    this.arranging ||= !this.layout;
    super._follow(...way);
    this.arranging = arranging;
  }

  override _move(x: number, y: number) {
    super._move(x, y);
    for (const member of this.getIncludeList()) member._move(x, y);
  }

  override get alpha() {
    return super.alpha;
  }
  override set alpha(value) {
    super.alpha = value;
    for (const member of this.getIncludeList()) member.alpha = value;
  }

  override _updateShown() {
    super._updateShown();
    for (const member of this.getIncludeList()) member._updateShown();
  }

  override _hit() {
    return undefined;
  }

  /** A member came, went, grew, moved, or changed between shown and hidden. */
  memberChanged() {
    if (!this.layout || this.arranging || !this.parent || this.parent._isBuilding || !this._shown) return;
    this.arranging = true;
    this.arrange(this.layout);
    this.arranging = false;
  }

  private arrange({ flow, gap = 0, align = 'start' }: GroupData) {
    const [place, size] = flow === 'row' ? (['x', 'width'] as const) : (['y', 'height'] as const);
    const members = this.getIncludeList().filter((member) => member._shown);
    // Starts at -gap because a gap is added after each member: three of 30 with gap 10 give 110.
    const length = members.reduce((sum, member) => sum + member[size] + gap, -gap);
    const free = this[size] - Math.max(length, 0);
    // Two members of 30 with gap 10 need 70; in a centred group of 110 the free 40 shifts the
    // start by 20. This write carries no members along, as memberChanged has raised `arranging`.
    this[place] += align === 'start' ? 0 : align === 'center' ? free / 2 : free;
    this[size] = length;
    let at = this[place];
    for (const member of members) {
      // A member with an anchor is placed by that point, so its offset is added to the edge.
      member[place] = at + member._anchor[place];
      at += member[size] + gap;
    }
  }
}
