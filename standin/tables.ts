import { readFileSync, statSync } from 'node:fs';
import { type Key, keyMap, Lookups, type Tables } from '../src/config/generated/tables';

const file = new URL('../.cache/packages/resources/config/config.json', import.meta.url);

type Row = Record<string, unknown>;

/** The design tables as the client gets them: `Config.getItem(id)`. They follow every `npm run gen`. */
export class Config extends Lookups {
  private static tables?: Tables;
  /** The rows of each table that was asked for, by their keys. */
  private static readonly rows = new Map<string, Map<string, Row>>();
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
        Config.rows.clear();
        Config.tables = Object.fromEntries(
          Object.entries(JSON.parse(readFileSync(file, 'utf8'))).map(([name, table]) => [name, recordsOf(name, table)]),
        ) as unknown as Tables;
      }
    }
    return Config.tables!;
  }

  protected static override first<T>(table: string, key: Key) {
    const all = Config.Data[table as keyof Tables] as unknown as Row[];
    const [column] = keyMap[table];
    const known = Config.rows.get(table);
    // The first of equal keys counts.
    const rows = known ?? new Map(all.toReversed().map((row) => [String(row[column]), row]));
    if (!known) Config.rows.set(table, rows);
    return (rows.get(String(key)) as T | undefined) ?? null;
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
