/** Design tables for tests in Node. */
import { readFileSync } from 'node:fs';
import { readSchema } from '../../tools/tables/schema';
import { Config } from './Config';
import type { Tables } from './generated/tables';

type Some = { [T in keyof Tables]?: Tables[T] extends (infer Row)[] ? Partial<Row>[] : Partial<Tables[T]> };

/** Only these rows and keys. Columns left out are 0, "" or an empty list, tables left out are empty. */
export function useTables(some: Some) {
  const tables = readSchema(new URL('tables.txt', import.meta.url)).map(({ name, columns, isObject }) => {
    const content = some[name as keyof Tables];
    if (isObject) return [name, content ?? {}];
    const rows = (content ?? []) as Record<string, unknown>[];
    return [name, rows.map((row) => Array.from(columns, ([column, kind]) => row[column] ?? kind.empty))];
  });
  Config.setData(Object.fromEntries(tables));
}

/** The game's own tables, as `npm run gen` has built them. */
export function useRealTables() {
  const asset = new URL('../../.cache/packages/resources/config/config.json', import.meta.url);
  Config.setData(JSON.parse(readFileSync(asset, 'utf8')));
}
