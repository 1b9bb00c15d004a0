import { clock } from '../../engine';
import { createComponent } from '../core/build';
import { Component } from '../core/component';
import type { EventArguments, EventType, KitEvent } from '../core/events';
import { findComponent } from '../core/library';
import type { KitObject } from '../core/object';
import { endWorkIn } from '../core/works';
import type { ChildData, ListData } from '../data';
import { Button } from './button';
import { type Places, placeRows } from './rows';
import { ScrollPane } from './scroll';

/** A row; buttons among them show whether they are selected. */
type Row = Component & { selected?: boolean };

/** Virtual lists build rows this far outside the view, so that none is missing while a finger moves. */
const margin = 20;

type ListEvents<View> = Omit<EventArguments, 'itemClick'> & { itemClick: [row: View, event: KitEvent] };

/** Rows of one component, drawn by a function, or written by hand in the layout. */
export class List<View extends Component = Component> extends Component {
  /** Draws a row; `index` is that of the data. */
  itemRenderer?(index: number, row: View): void;
  declare scroll?: ScrollPane;
  private layout: ListData = { flow: 'column' };
  private count = 0;
  /** When it had fewer rows than before, in ms. */
  shrunkAt = Number.NEGATIVE_INFINITY;
  private isVirtual = false;
  /** The rows of a virtual list by their place; in an endless one places go on in both directions. */
  private readonly built = new Map<number, Row>();
  private readonly pool: Row[] = [];
  private places?: Places;
  /** Heights and widths that rows of a virtual list took when they were drawn. */
  private sizes: { width: number; height: number }[] = [];
  private rowSize = { width: 0, height: 0 };
  private readonly selection = new Set<number>();
  /** Rows are being drawn or placed: layout waits until that is over. */
  private isBusy = false;
  private wanted?: { index: number; animated: boolean };

  override setup(data: ChildData) {
    this.layout = data.list ?? this.layout;
    const { item, scroll, virtual = false, loop = false, rows } = this.layout;
    super.setup(data);
    if (scroll) {
      this.scroll = new ScrollPane(this, scroll, () => this.settled);
      this.scroll.endless = loop;
      this.scroll.moved = () => (this.isVirtual ? this.fillView() : this.leaveOutFarRows());
    }
    this._contentChanged = () => this.rowsChanged();
    if (item) this.rowSize = findComponent(item)?.data ?? this.rowSize;
    if (rows) this.addWritten(rows);
    this.virtual = virtual;
  }

  private addWritten(rows: NonNullable<ListData['rows']>) {
    this.isBusy = true;
    for (const { of = this.layout.item ?? '', name = '', text, icon, ...settings } of rows) {
      const { width: w = 0, height: h = 0 } = findComponent(of)?.data ?? {};
      const child = { kind: 'use', name, x: 0, y: 0, w, h, text, icon, use: { of, ...settings } } as const;
      this.addRow(createComponent(of, child));
    }
    this.count = rows.length;
    this.isBusy = false;
    this.rowsChanged();
  }

  // Rows

  get numItems() {
    return this.isVirtual ? this.count : this.children.length;
  }
  /** Draws all rows within the call, also when their number stays; each keeps its index. */
  set numItems(value) {
    if (this.isDisposed) return;
    const count = Math.max(0, Math.floor(value) || 0);
    this.wanted = undefined;
    if (count !== this.count) this.sizes = [];
    if (count < this.count) this.shrunkAt = clock.ticks();
    this.count = count;
    if (!this.isVirtual) {
      this.whileBusy(() => {
        while (this.children.length > count) this.giveBack(this.children.at(-1) as Row);
        for (let index = 0; index < count; index++) this.draw(index, (this.children[index] as Row) ?? this.take());
      });
    }
    this.redraw();
  }

  /** Only rows in view exist: for long lists. */
  get virtual() {
    return this.isVirtual;
  }
  set virtual(value) {
    if (value === this.isVirtual) return;
    this.isVirtual = value;
    this.built.clear();
    if (value) {
      this.count = this.children.length;
      this.children.forEach((row, index) => {
        row.display.culled = false;
        this.built.set(index, row as Row);
      });
    }
    this.rowsChanged();
  }

  /** The rows that exist now. */
  rows<T extends View = View>(): T[] {
    return this.children.slice() as KitObject[] as T[];
  }

  override child<T extends KitObject = View>(name: string) {
    return super.child<T>(name);
  }

  override childAt<T extends KitObject = View>(index: number) {
    return super.childAt<T>(index);
  }

  override on<T extends EventType>(type: T, callback: (...args: ListEvents<View>[T]) => void, owner?: object) {
    super.on(type, callback as (...args: EventArguments[T]) => void, owner);
  }

  /** Draws the rows in view again. */
  redraw() {
    if (this.isVirtual) {
      this.whileBusy(() => this.eachRow((row, index) => index < this.count && this.draw(index, row)));
    }
    this.rowsChanged();
    const { wanted } = this;
    this.wanted = undefined;
    if (wanted) this.scrollTo(wanted.index, wanted.animated);
  }

  /** Adds a row, from the pool if there is one there; it looks as it was left. */
  take(): Row {
    return this.addRow(this.pool.pop() ?? (createComponent(this.layout.item ?? '') as Row));
  }

  /** Takes the row off the list into the pool. */
  giveBack(row: KitObject) {
    if (row.parent === this) this.removeChild(row);
    if (!row.isDisposed && !this.pool.includes(row as Row)) this.pool.push(row as Row);
  }

  private addRow(row: Row) {
    row._isRow = true;
    row.display.culled = false;
    return this.addChild(row);
  }

  /** A row that code took away is built again when its place is filled next. */
  protected override childRemoved(child: KitObject) {
    for (const [place, row] of this.built) if (row === child) this.built.delete(place);
  }

  /** The rows that exist, with the index of their data. */
  private eachRow(work: (row: Row, index: number) => void) {
    if (this.isVirtual) for (const [place, row] of this.built) work(row, this.indexAt(place));
    else for (const [index, row] of this.children.entries()) work(row as Row, index);
  }

  private draw(index: number, row: Row) {
    if (this.selects && row.selected !== undefined) row.selected = this.selection.has(index);
    const { data } = row;
    this.itemRenderer?.(index, row as Component as View);
    if (isName(data) && isName(row.data) && data !== row.data) endWorkIn(row);
  }

  private whileBusy(work: () => void) {
    const wasBusy = this.isBusy;
    this.isBusy = true;
    try {
      work();
    } finally {
      this.isBusy = wasBusy;
    }
  }

  // Places

  private get isEndless() {
    return this.isVirtual && !!this.layout.loop && this.count > 0;
  }

  private indexAt(place: number) {
    return this.isEndless ? ((place % this.count) + this.count) % this.count : place;
  }

  /** The layout of all rows, cached until one of them changes. */
  private get settled(): Places {
    this.places ??= placeRows(
      this.isVirtual ? this.count : this.children.length,
      this.isVirtual ? (index) => this.sizes[index] ?? this.rowSize : (index) => shownSize(this.children[index]),
      this.layout,
      { width: this._width, height: this._height },
      this.isEndless,
    );
    return this.places;
  }

  /** Rows came, went, grew, or changed between shown and hidden. */
  private rowsChanged() {
    if (this.isBusy || this.isDisposed) return;
    this.places = undefined;
    this.scroll?.contentChanged();
    if (this.isVirtual) {
      this.eachRow((row, index) => this.keepSize(index, row));
      // Brings the content back from past its new end, where that has moved.
      void this.scroll?.y;
      this.fillView();
    } else this.whileBusy(() => this.placeChildren());
  }

  protected override sizeChanged() {
    super.sizeChanged();
    if (this.scroll || this.children.length) this.rowsChanged();
  }

  /** How much room the first rows take. */
  _lengthOf(rows: number) {
    const { ys, height } = this.settled;
    return rows in ys ? ys[rows] : height;
  }

  private placeChildren() {
    const { xs, ys } = this.settled;
    this.children.forEach((row, index) => {
      row.setXY(xs[index] + row._anchor.x, ys[index] + row._anchor.y);
    });
    this.leaveOutFarRows();
  }

  /** Culling: rows far from the view exist, but are not rendered. */
  private leaveOutFarRows() {
    for (const row of this.children) row.display.culled = !!this.scroll && !this.isNearView(row);
  }

  /** Whether the row took another size than it was thought to have. */
  private keepSize(index: number, row: Row) {
    const { width, height } = this.sizes[index] ?? this.rowSize;
    if (row.width === width && row.height === height) return false;
    this.sizes[index] = { width: row.width, height: row.height };
    this.places = undefined;
    this.scroll?.contentChanged();
    return true;
  }

  /** Virtual lists: recycles rows that have left the view for those that have come into it. */
  private fillView() {
    if (this.isBusy) return;
    this.whileBusy(() => {
      let isDone = false;
      while (!isDone) isDone = this.fillOnce();
      for (const [place, row] of this.built) this.placeRow(place, row);
    });
  }

  /** False when a row took another size when it was drawn, so that others may be in view now. */
  private fillOnce() {
    const [first, end] = this.placesInView();
    const outside = [...this.built.keys()].filter((place) => place < first || place >= end);
    // A row just outside stays until it is needed elsewhere: it may come back with the next movement.
    const isRow = (place: number) => place < this.count || this.isEndless;
    const free = outside.filter((place) => isRow(place) && this.scroll && this.isNearView(this.built.get(place)!));
    const kept = free.length;
    free.push(...outside.filter((place) => !free.includes(place)));

    let isDone = true;
    for (let place = first; place < end && isDone; place++) {
      if (this.built.has(place)) continue;
      const row = free.length ? this.release(free.pop()!) : this.take();
      this.built.set(place, row);
      let below = 0;
      for (const other of this.built.keys()) if (other < place) below++;
      this.setIndex(row, below);
      this.placeRow(place, row);
      const index = this.indexAt(place);
      this.draw(index, row);
      isDone = !this.keepSize(index, row);
    }
    for (const place of free.slice(kept)) this.giveBack(this.release(place));
    return isDone;
  }

  private release(place: number) {
    const row = this.built.get(place)!;
    this.built.delete(place);
    return row;
  }

  /** Whether the row is less than its own length away from the view. */
  private isNearView(row: KitObject) {
    const scroll = this.scroll!;
    const [start, length, from, view] = this.runsDown
      ? [row.y - row._anchor.y, row.height, scroll.y, scroll.viewHeight]
      : [row.x - row._anchor.x, row.width, scroll.x, scroll.viewWidth];
    return start + 2 * length > from && start - length < from + view;
  }

  private placeRow(place: number, row: Row) {
    const { xs, ys, width, height } = this.settled;
    const index = this.indexAt(place);
    const round = this.isEndless ? Math.floor(place / this.count) : 0;
    const isDown = this.runsDown;
    const x = xs[index] + (isDown ? 0 : round * width);
    const y = ys[index] + (isDown ? round * height : 0);
    row.setXY(x + row._anchor.x, y + row._anchor.y);
  }

  private get runsDown() {
    return this.layout.flow === 'column' || this.layout.flow === 'grid';
  }

  /** The first place whose row is in view, and the one after the last. */
  private placesInView(): [first: number, end: number] {
    const { scroll, count } = this;
    if (!scroll || !count) return [0, count];
    const { xs, ys, width, height } = this.settled;
    const [starts, length] = this.runsDown ? [ys, height] : [xs, width];
    if (!length) return [0, 0];
    const from = (this.runsDown ? scroll.y : scroll.x) - margin;
    const to = from + (this.runsDown ? scroll.viewHeight : scroll.viewWidth) + 2 * margin;
    const startOf = (place: number) =>
      this.isEndless ? starts[this.indexAt(place)] + Math.floor(place / count) * length : starts[place];

    let low = this.isEndless ? Math.floor(from / length) * count : 0;
    let high = this.isEndless ? low + 2 * count : count;
    // The last row that starts before the view, then back to the first one in its line.
    while (high - low > 1) {
      const middle = (low + high) >> 1;
      if (startOf(middle) <= from) low = middle;
      else high = middle;
    }
    while ((low > 0 || this.isEndless) && startOf(low - 1) === startOf(low)) low--;
    let end = low;
    while ((this.isEndless || end < count) && startOf(end) < to) end++;
    return [low, end];
  }

  // Scrolling

  /** The row becomes the first one in view, as far as the content allows. */
  scrollTo(index: number, animated = false) {
    if (this.isBusy) {
      this.wanted = { index, animated };
      return;
    }
    const { scroll, runsDown } = this;
    if (!scroll || !(index in this.settled.xs)) return;
    const [left, top] = this.layout.scroll?.padding ?? [0, 0];
    // Rows that take their height only now may move this one.
    for (let tries = 0; tries < 10; tries++) {
      const { settled } = this;
      const x = runsDown ? scroll.x : settled.xs[index] - left;
      const y = runsDown ? settled.ys[index] - top : scroll.y;
      scroll.set(x, y, animated);
      if (animated || this.settled === settled) break;
    }
  }

  scrollToTop() {
    this.wanted = undefined;
    this.scroll?.set(0, 0);
  }

  // Selection

  private get selects() {
    return (this.layout.select ?? 'none') !== 'none';
  }

  /** -1 for none. Written by code it raises no event. */
  get selectedIndex() {
    for (const index of this.selection) if (index < this.numItems) return index;
    return -1;
  }
  set selectedIndex(value) {
    this.selection.clear();
    if (value >= 0) this.selection.add(value);
    this.showSelection();
  }

  get selectedRow(): View | undefined {
    const selected = this.selectedIndex;
    let found: Row | undefined;
    this.eachRow((row, index) => {
      if (index === selected) found = row;
    });
    return found as Component as View;
  }

  /** A tap selects the row, or toggles it in a list with multiple selection. False without selection. */
  _choose(row: KitObject) {
    const index = this.indexOfRow(row);
    if (!this.selects || index < 0) return false;
    if (this.layout.select === 'single') this.selectedIndex = index;
    else {
      if (!this.selection.delete(index)) this.selection.add(index);
      this.showSelection();
    }
    return true;
  }

  private showSelection() {
    if (!this.selects) return;
    this.eachRow((row, index) => {
      if (row.selected !== undefined) row.selected = this.selection.has(index);
    });
  }

  private indexOfRow(row: KitObject) {
    let found = -1;
    this.eachRow((other, index) => {
      if (other === row) found = index;
    });
    return found;
  }

  override _childClicked(row: KitObject, event: KitEvent) {
    // Buttons have asked for it before their own handlers ran.
    if (!(row instanceof Button)) this._choose(row);
    this._emit('itemClick', row, event);
  }

  override dispose() {
    if (this.isDisposed) return;
    super.dispose();
    for (const row of this.pool) row.dispose();
  }
}

const shownSize = (row: KitObject) => (row._shown ? { width: row.width, height: row.height } : undefined);

/** Values that identify what a row shows; an object may be a new copy of the same record. */
const isName = (data: unknown) => typeof data === 'number' || typeof data === 'string';
