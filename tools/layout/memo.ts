/** Results that remember what they were made from, and are made again only when that has changed. */
export class Memo<Remark> {
  private readonly cells = new Map<string, Cell<Remark>>();
  private readonly open: Cell<Remark>[] = [];
  private revision = 1;

  /** Something from outside, such as a file: results that used another value under this key are made again. */
  set(key: string, value: unknown) {
    const cell = this.cells.get(key);
    if (cell ? cell.value === value : value === undefined) return;
    this.cells.set(key, { ...empty(key), value, changed: ++this.revision });
  }

  read<T>(key: string): T | undefined {
    const cell = this.cells.get(key) ?? this.add(empty(key));
    this.open.at(-1)?.uses.add(key);
    return cell.value as T | undefined;
  }

  /** The result under the key. Those who use it stay as they are while a new one is the `same`. */
  get<T>(key: string, make: () => T, same: (a: T, b: T) => boolean = Object.is): T {
    const cell = this.cells.get(key) ?? this.add({ ...empty(key), make, same: same as Cell<Remark>['same'] });
    const begun = this.open.indexOf(cell);
    if (begun >= 0) {
      for (const each of this.open.slice(begun)) each.uses.add(always);
      throw new Circle(key);
    }
    this.refresh(cell);
    this.open.at(-1)?.uses.add(key);
    return cell.value as T;
  }

  /** Keeps a remark with the result that is being made. */
  note(remark: Remark) {
    this.open.at(-1)?.remarks.push(remark);
  }

  remarks(key: string): Remark[] {
    return this.cells.get(key)?.remarks ?? [];
  }

  private add(cell: Cell<Remark>) {
    this.cells.set(cell.key, cell);
    return cell;
  }

  private refresh(cell: Cell<Remark>) {
    if (!cell.make || cell.checked === this.revision) return;
    if (!cell.checked || !this.allHold(cell)) {
      const fresh = !cell.checked;
      cell.uses = new Set();
      cell.remarks = [];
      this.open.push(cell);
      try {
        const value = cell.make();
        if (fresh || !cell.same!(cell.value, value)) cell.changed = this.revision;
        cell.value = value;
      } finally {
        this.open.pop();
      }
    }
    cell.checked = this.revision;
  }

  private allHold({ uses, checked }: Cell<Remark>) {
    for (const key of uses) if (!this.holds(key, checked)) return false;
    return true;
  }

  /** Whether the value under the key is still the one that it was at that revision. */
  private holds(key: string, revision: number) {
    if (key === always) return false;
    const cell = this.cells.get(key)!;
    this.refresh(cell);
    return cell.changed <= revision;
  }
}

/** A result that needs itself. */
export class Circle extends Error {}

/** Stands among the uses of results that came out of a circle: they are made again every time. */
const always = '*';

interface Cell<Remark> {
  key: string;
  value: unknown;
  /** Keys of what it was made from. */
  uses: Set<string>;
  /** The revision at which the value was last known to be right, and the one at which it changed. */
  checked: number;
  changed: number;
  remarks: Remark[];
  make?: () => unknown;
  same?: (a: unknown, b: unknown) => boolean;
}

const empty = (key: string) => ({
  key,
  value: undefined,
  uses: new Set<string>(),
  checked: 0,
  changed: 0,
  remarks: [],
});
