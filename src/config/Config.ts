import { bundles, log, timer } from '../engine';
import { type Key, keyMap, Lookups, type Tables } from './generated/tables';

const retryMs = 1000;

/** Rows by the text of their value. */
type Index = Map<string, object[]>;

/** The design tables: everything that the makers of the game decide and the code only reads. */
export class Config extends Lookups {
  /** The tables by name. Unset until they are loaded; never longer or shorter afterwards. */
  static Data: Tables;
  /** @contract */
  static readonly keyMap = keyMap;

  /** By table for its key, by table and column for the others; made at the first look-up. */
  private static indexes: Record<string, Index> = {};

  /** Loads the tables, again and again until it works; `onFailed` hears of each failure. */
  static loadFromResource(onLoaded: () => void, path = 'config/config', onFailed?: (error?: Error) => void) {
    const failed = (error?: Error) => {
      log.error('配置加载失败', error);
      timer.once(retryMs, () => Config.loadFromResource(onLoaded, path, onFailed));
      onFailed?.(error);
    };
    bundles.load('resources', (error, bundle) => {
      if (!bundle) return failed(error);
      bundle.load(path, 'json', (error, tables?: object) => {
        if (!tables) return failed(error);
        Config.setData(tables);
        onLoaded();
      });
    });
  }

  /** Rows come as lists of cells; objects stay as they are. */
  static setData(tables: object) {
    const data: Record<string, unknown> = {};
    for (const name in keyMap) data[name] = [];
    for (const [name, table] of Object.entries(tables)) {
      const columns = keyMap[name];
      if (Array.isArray(table) && !columns) log.warn('没有列名的配置表:', name);
      if (Array.isArray(table) && columns) defineLate(data, name, () => recordsOf(table, columns));
      else data[name] = table;
    }
    Config.Data = data as unknown as Tables;
    Config.indexes = {};
  }

  /** A text whose key is formed in the game, such as "tipStage" with a realm. */
  static getLang(key: string) {
    return (Config.Data.Lang as unknown as Record<string, string | string[] | undefined>)[key];
  }

  protected static override first<T>(table: string, key: Key) {
    Config.indexes[table] ??= indexOf(table, keyMap[table][0]);
    return (find(Config.indexes[table], key)?.[0] ?? null) as T | null;
  }

  /** Returns a new list of the shared rows. */
  protected static override all<T>(table: string, column: string, value: Key) {
    const name = `${table}.${column}`;
    Config.indexes[name] ??= indexOf(table, column);
    return [...(find(Config.indexes[name], value) ?? [])] as T[];
  }
}

/** Defines a member that is made when it is first read: most sessions need only some of the tables. */
function defineLate(data: object, name: string, make: () => unknown) {
  const settle = (value: unknown) => {
    Object.defineProperty(data, name, { value, writable: true });
    return value;
  };
  Object.defineProperty(data, name, { configurable: true, enumerable: true, get: () => settle(make()), set: settle });
}

function recordsOf(rows: unknown[][], columns: readonly string[]) {
  return rows.map((row) => {
    const record: Record<string, unknown> = {};
    for (let i = 0; i < columns.length; i++) record[columns[i]] = row[i];
    return record;
  });
}

function indexOf(table: string, column: string) {
  const index: Index = new Map();
  for (const row of Config.Data[table as keyof Tables] as object[]) {
    const value = String((row as Record<string, unknown>)[column]);
    const same = index.get(value);
    if (same) same.push(row);
    else index.set(value, [row]);
  }
  return index;
}

/** " 07" is the number 7, too. */
const find = (index: Index, value: Key) => index.get(String(value)) ?? index.get(String(Number(value)));
