import { log, storage, timer } from '../engine';

/** A record that the device keeps for each role. It is read at the first use and written a moment after the last change. */
export class RoleStore<T extends object> {
  /** Id of the role in use; the player state sets it. */
  static roleId = 0;

  private record?: T;
  private roleId = 0;
  private saveTmoId = 0;

  constructor(
    private readonly key: string,
    private readonly delay: number,
    /** Gives what is missing in a stored record. */
    private readonly complete: (stored: Partial<T>) => T,
  ) {}

  get data(): T {
    if (this.record && this.roleId === RoleStore.roleId) return this.record;
    this.clear();
    this.roleId = RoleStore.roleId;
    this.record = this.complete(read(this.key + this.roleId));
    return this.record;
  }

  save() {
    if (!this.record) return;
    timer.cancel(this.saveTmoId);
    this.saveTmoId = timer.once(this.delay, () => this.write());
  }

  /** For a change of the role: writes pending changes now, and reads again at the next use. */
  clear() {
    this.saveNow();
    this.record = undefined;
  }

  /** Changes wait no longer. */
  saveNow() {
    if (this.saveTmoId) this.write();
  }

  private write() {
    timer.cancel(this.saveTmoId);
    this.saveTmoId = 0;
    storage.set(this.key + this.roleId, JSON.stringify(this.record));
  }
}

function read(key: string) {
  try {
    return JSON.parse(storage.get(key) ?? '{}') ?? {};
  } catch (error) {
    log.warn(`"${key}" 无法读取,重新开始:`, error);
    return {};
  }
}
