import { EventBus, log } from '../../engine';
import type { ControllerData } from '../data';
import type { Component } from './component';
import { KitEvent } from './events';
import type { KitObject } from './object';
import type { Steer } from './steer';

/** A button that selects a page and is selected while the page is. */
export interface Link {
  controller: Controller;
  page: number;
}

type Changed = (event: KitEvent) => void;

const warned = new Set<string>();

/** The pages of a component: one is selected, and steers what its children show. */
export class Controller<Page extends string = string> {
  readonly name: string;
  previousIndex = -1;
  private readonly pages: string[];
  private index: number;
  private events?: EventBus<{ changed: [KitEvent] }>;
  readonly _steers: Steer[] = [];
  readonly _buttons: { button: KitObject & { selected?: boolean }; page: number }[] = [];

  constructor(
    private readonly owner: Component,
    private readonly data: ControllerData,
  ) {
    this.name = data.name;
    this.pages = data.pages;
    this.index = data.start ?? 0;
  }

  get pageCount() {
    return this.pages.length;
  }

  get selectedIndex() {
    return this.index;
  }
  /** Clamped to the pages; selecting the selected page does nothing. */
  set selectedIndex(value) {
    const page = Math.max(0, Math.min(Math.floor(value), this.pages.length - 1));
    if (page === this.index || Number.isNaN(page) || this.owner.isDisposed) return;
    this.previousIndex = this.index;
    this.index = page;
    this._show();
    // A handler has selected another page meanwhile, and that has told everybody.
    if (this.index !== page) return;
    const transition = this.data.plays?.[page];
    if (transition) this.owner.transition(transition)?.play();
    this.events?.emit('changed', new KitEvent('changed', this.owner));
  }

  /** Name of the selected page; an unknown name keeps the page. */
  get page(): Page {
    return (this.pages[this.index] ?? '') as Page;
  }
  set page(name: Page) {
    const index = this.pages.indexOf(`${name}`);
    if (index >= 0) this.selectedIndex = index;
    else this.warn(name);
  }

  hasPage(name: string): name is Page {
    return this.pages.includes(`${name}`);
  }

  on(type: 'changed', callback: Changed, owner?: object) {
    this.events ??= new EventBus();
    this.events.on(type, callback, owner);
  }

  off(type: 'changed', callback: Changed, owner?: object) {
    this.events?.off(type, callback, owner);
  }

  /** By index or by name. */
  _select(page: number | string) {
    if (typeof page === 'number') this.selectedIndex = page;
    else this.page = page as Page;
  }

  /** A linked button was clicked; a check button that is unchecked selects another page than its own. */
  _clicked(button: KitObject & { selected?: boolean }, page: number, flipped: boolean) {
    if (flipped && !button.selected) this.selectedIndex = page ? 0 : 1;
    else this.selectedIndex = page;
  }

  /** Brings children and linked buttons to the selected page. */
  _show(animated = true) {
    const page = this.index;
    for (const steer of this._steers) {
      if (this.index !== page) return;
      steer.apply(page, animated);
    }
    for (const { button, page: own } of this._buttons) button.selected = own === this.index;
  }

  private warn(page: string) {
    const text = `${this.owner._source?.name ?? 'component'}: controller ${this.name} has no page "${page}"`;
    if (warned.has(text)) return;
    warned.add(text);
    log.warn(text);
  }
}
