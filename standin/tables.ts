import { readFileSync, statSync } from 'node:fs';
import { type Key, keyMap, Lookups, type Tables } from '../src/config/generated/tables';

const file = new URL('../.cache/packages/resources/config/config.json', import.meta.url);

type Row = Record<string, unknown>;

/** The design tables as the client gets them: `Config.getItem(id)`. They follow every `npm run gen`. */
export class Config extends Lookups {
  private static tables?: Tables;
  private static readAt = 0;
  /** One look at the file lasts a second: tables are asked all the time. */
  private static lookedAt = Number.NEGATIVE_INFINITY;

  static get Data() {
    const now = performance.now();
    if (!Config.tables || now > Config.lookedAt + 1000) {
      Config.lookedAt = now;
      const { mtimeMs } = statSync(file);
      if (Config.readAt !== mtimeMs) {
        Config.readAt = mtimeMs;
        Config.tables = Object.fromEntries(
          Object.entries(JSON.parse(readFileSync(file, 'utf8'))).map(([name, table]) => [name, recordsOf(name, table)]),
        ) as unknown as Tables;
      }
    }
    return Config.tables!;
  }

  protected static override first<T>(table: string, key: Key) {
    return Config.all<T>(table, keyMap[table][0], key)[0] ?? null;
  }

  protected static override all<T>(table: string, column: string, value: Key) {
    const rows = Config.Data[table as keyof Tables] as unknown as Row[];
    return rows.filter((row) => String(row[column]) === String(value)) as T[];
  }
}

const recordsOf = (name: string, table: unknown) =>
  Array.isArray(table)
    ? table.map((row: unknown[]) => Object.fromEntries(keyMap[name].map((column, index) => [column, row[index]])))
    : table;
