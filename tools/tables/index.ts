/** Checks the design tables and writes what the game needs of them: types, look-ups and the asset that it loads. */
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Known } from './kinds';
import { links } from './links';
import { readSchema, type Table } from './schema';
import { typesOf } from './types';

const project = fileURLToPath(new URL('../..', import.meta.url));

type Row = Record<string, unknown>;
/** Rows of a table, or the one object. */
type Content = Row[] | Row;

/** What is wrong is printed, and the process ends as failed; everything right is written all the same. */
export function generate() {
  const { problems } = build();
  for (const problem of problems) console.error(problem);
  if (problems.length) process.exitCode = 1;
}

export function build(root = project) {
  const tables = readSchema(join(root, 'src/config/tables.txt'));
  const folder = 'assets/resources/config';
  const files = new Map<string, string>();
  const contents = new Map<string, Content>();
  const problems: string[] = [];

  for (const name of existsSync(join(root, folder)) ? readdirSync(join(root, folder)).sort() : []) {
    const table = tables.find((table) => `${table.name}.json` === name);
    const path = `${folder}/${name}`;
    if (!table) {
      problems.push(`${path}: there is no such table.`);
      continue;
    }
    const text = readFileSync(join(root, path), 'utf8');
    try {
      const content = JSON.parse(text);
      if (Array.isArray(content) === table.isObject) throw new Error(table.isObject ? 'not an object' : 'not a list');
      files.set(table.name, text);
      contents.set(table.name, content);
    } catch (error) {
      problems.push(`${path}: ${(error as Error).message}.`);
    }
  }

  const known = references(root, tables, contents);
  for (const table of tables) {
    const path = `${folder}/${table.name}.json`;
    const content = contents.get(table.name) ?? (table.isObject ? {} : []);
    const say = (row: Row, problem: string) =>
      problems.push(`${path}${lineOf(files.get(table.name), table, row)}: ${problem}.`);
    if (Array.isArray(content)) checkRows(table, content, known, say);
    else checkObject(table, content, known, (problem) => problems.push(`${path}: ${problem}.`));
  }

  write(join(root, 'src/config/generated/tables.ts'), typesOf(tables, contents));
  write(join(root, '.cache/packages/resources/config/config.json'), JSON.stringify(assetOf(tables, contents)));
  return { problems };
}

function checkRows({ name, columns }: Table, rows: Row[], known: Known, say: (row: Row, problem: string) => void) {
  const [key] = columns.keys();
  const seen = new Set<unknown>();
  for (const row of rows) {
    if (row[key] === undefined) say(row, `a row has no ${key}`);
    else if (seen.has(row[key])) say(row, `${key} ${row[key]} stands twice`);
    seen.add(row[key]);
    let sound = true;
    for (const column in row) {
      const problem = columns.get(column)?.problem(row[column], known);
      if (columns.has(column) && !problem) continue;
      say(row, joined(column, problem ?? 'there is no such column'));
      sound = false;
    }
    for (const [table, id] of sound && links[name] ? links[name](whole(columns, row)) : [])
      if (table && !known.hasRow(table, id)) say(row, `${table} has no row ${id}`);
  }
}

/** The row with what it leaves out. */
const whole = (columns: Table['columns'], row: Row) =>
  Object.fromEntries(Array.from(columns, ([column, { empty }]) => [column, row[column] ?? empty]));

/** Keys beyond those of the list are welcome: texts whose key is formed in the game, for one. */
function checkObject({ columns }: Table, object: Row, known: Known, say: (problem: string) => void) {
  for (const [key, kind] of columns) {
    const problem = key in object ? kind.problem(object[key], known) : 'is missing';
    if (problem) say(joined(key, problem));
  }
}

const joined = (name: string, problem: string) => name + (problem.startsWith('[') ? problem : `: ${problem}`);

/** Rows stand one a line; the last one with that key is the one that was too much. */
function lineOf(text = '', { columns }: Table, row: Row) {
  const [key] = columns.keys();
  const at = text.lastIndexOf(`"${key}": ${JSON.stringify(row[key])},`);
  return at < 0 ? '' : `:${text.slice(0, at).split('\n').length}`;
}

function references(root: string, tables: Table[], contents: Map<string, Content>): Known {
  const memo = new Map<string, Set<unknown>>();
  const remember = (name: string, make: () => unknown[]) => {
    if (!memo.has(name)) memo.set(name, new Set(make()));
    return memo.get(name)!;
  };
  return {
    hasRow: (name, key) =>
      remember(name, () => {
        const table = tables.find((table) => table.name === name);
        if (!table) throw new Error(`tables.txt: there is no kind or table "${name}".`);
        const [column] = table.columns.keys();
        return (contents.get(name) as Row[] | undefined)?.map((row) => row[column]) ?? [];
      }).has(key),
    hasFile: (folder, name) => remember(`@${folder}`, () => namesIn(root, folder)).has(name),
  };
}

/** Names under which rows speak of files or pictures: "hero" also stands for hero_body and for the layers hero_01 … */
function namesIn(root: string, folder: string) {
  const files = join(root, 'assets/localRemoteRes', folder);
  if (!existsSync(files)) {
    const { images } = JSON.parse(readFileSync(join(root, 'assets/fgui', folder, 'atlas.json'), 'utf8'));
    return Object.keys(images);
  }
  return readdirSync(files).flatMap((file) => {
    const name = file.replace(/(@[\d.]+x)?\.\w+$/, '');
    return [file, name, name.replace(/_[^_]+$/, '')];
  });
}

/** Rows as lists of cells in the order of the columns. */
function assetOf(tables: Table[], contents: Map<string, Content>) {
  return Object.fromEntries(
    tables.map(({ name, columns }) => {
      const content = contents.get(name) ?? [];
      if (!Array.isArray(content)) return [name, content];
      return [name, content.map((row) => Object.values(whole(columns, row)))];
    }),
  );
}

function write(file: string, text: string) {
  if (existsSync(file) && readFileSync(file, 'utf8') === text) return;
  // In one piece: servers may be reading it, and another build may be writing it.
  mkdirSync(dirname(file), { recursive: true });
  const fresh = `${file}.${process.pid}.new`;
  writeFileSync(fresh, text);
  renameSync(fresh, file);
}
