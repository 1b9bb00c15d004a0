import type { Table } from './schema.ts';

/** The types of all tables, their columns and their look-ups. */
export function typesOf(tables: Table[], contents: ReadonlyMap<string, object>) {
  const ofRows = tables.filter(({ isObject }) => !isObject);
  return [
    '// Written by `npm run gen` from tables.txt and the tables in assets/resources/config.',
    ...tables.flatMap((table) => [
      ...doc(table.doc),
      `export interface ${typeName(table)} {`,
      ...(table.isObject ? keysOf(table, contents.get(table.name) ?? {}) : columnsOf(table)),
      '}',
    ]),
    '/** All tables by name. */',
    'export interface Tables {',
    ...tables.map((table) => `  ${table.name}: ${typeName(table)}${table.isObject ? '' : '[]'};`),
    '}',
    '/** The columns of each table of rows, in the order of the asset. The first is the key. */',
    'export const keyMap: Readonly<Record<string, readonly string[]>> = {',
    ...ofRows.map(({ name, columns }) => `  ${name}: ${JSON.stringify([...columns.keys()])},`),
    '};',
    '/** A number and its text are the same key. */',
    'export type Key = number | string;',
    '/** The look-ups of each table. The store says how a row is found. */',
    'export abstract class Lookups {',
    '  protected static first<T>(_table: string, _key: Key): T | null { return null; }',
    '  protected static all<T>(_table: string, _column: string, _value: Key): T[] { return []; }',
    ...ofRows.flatMap((table) => [
      `  static get${table.name}(${[...table.columns.keys()][0]}: Key) { return this.first<${typeName(table)}>('${table.name}', ${[...table.columns.keys()][0]}); }`,
      ...table.lookups.map(
        (column) =>
          `  static get${table.name}_${column}(${column}: Key) { return this.all<${typeName(table)}>('${table.name}', '${column}', ${column}); }`,
      ),
    ]),
    '}',
    '',
  ].join('\n');
}

const typeName = ({ name, isObject }: Table) => name[0].toUpperCase() + name.slice(1) + (isObject ? '' : 'Row');

const columnsOf = ({ columns }: Table) => Array.from(columns, ([column, { type }]) => `  ${column}: ${type};`);

/** Texts stand beside their keys, so that an editor shows them where code names the key. */
function keysOf({ columns }: Table, object: object) {
  const types = new Map(Array.from(columns, ([key, { type }]) => [key, type]));
  return [...new Set([...columns.keys(), ...Object.keys(object)])].flatMap((key) => {
    const value = (object as Record<string, unknown>)[key];
    const texts = [value].flat().filter((each) => typeof each === 'string');
    return [...doc(texts.join(' | '), '  '), `  ${JSON.stringify(key)}: ${types.get(key) ?? typeOf(value)};`];
  });
}

function typeOf(value: unknown): string {
  if (!Array.isArray(value)) return typeof value;
  return `(${[...new Set(value.map(typeOf))].join(' | ') || 'never'})[]`;
}

const doc = (text: string, indent = '') =>
  text ? [`${indent}/** ${text.replace(/\s+/g, ' ').replaceAll('*/', '')} */`] : [];
