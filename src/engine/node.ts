import type { Container } from 'pixi.js';
import { EventBus } from './events';

/** Whether it is rendered: neither it nor an ancestor is hidden or culled below another screen. */
export const isDrawn = (container: Container | null): boolean =>
  !container || (container.localDisplayStatus === 7 && isDrawn(container.parent));

/**
 * Tells whether an object can be seen: it and all its ancestors are visible, and the top one is the stage.
 * The object that owns it writes `visible` and `parent`.
 */
export class ActivityNode {
  valid = true;
  private ownVisible = true;
  private ownParent: ActivityNode | null = null;
  private children?: Set<ActivityNode>;
  private announced: boolean;
  private events?: EventBus;

  constructor(private readonly isStage = false) {
    this.announced = isStage;
  }

  get activeInHierarchy(): boolean {
    return this.valid && this.ownVisible && (this.isStage || !!this.ownParent?.activeInHierarchy);
  }

  /** The object's own part: visible by itself, by its group and by its pages. */
  get visible() {
    return this.ownVisible;
  }
  set visible(value: boolean) {
    if (this.ownVisible === value) return;
    this.ownVisible = value;
    this.announce();
  }

  get parent() {
    return this.ownParent;
  }
  set parent(value: ActivityNode | null) {
    if (this.ownParent === value) return;
    this.ownParent?.children?.delete(this);
    this.ownParent = value;
    if (value) {
      value.children ??= new Set();
      value.children.add(this);
    }
    this.announce();
  }

  /** "active": `activeInHierarchy` has changed; "destroyed": the object is gone for good. */
  on(name: 'active' | 'destroyed', callback: () => void, owner?: object) {
    this.events ??= new EventBus();
    this.events.on(name, callback, owner);
  }

  off(name: 'active' | 'destroyed', callback: () => void, owner?: object) {
    this.events?.off(name, callback, owner);
  }

  destroy() {
    if (!this.valid) return;
    this.parent = null;
    this.valid = false;
    this.announce();
    this.events?.emit('destroyed');
    this.events?.clear();
  }

  /** Once for each node whose state has really changed, ancestors first. */
  private announce() {
    const active = this.activeInHierarchy;
    if (active === this.announced) return;
    this.announced = active;
    this.events?.emit('active');
    for (const child of this.children ?? []) child.announce();
  }
}
