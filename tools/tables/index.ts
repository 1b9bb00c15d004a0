/** Checks the design tables and writes what the game needs of them: types, look-ups and the asset that it loads. */
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Known } from './kinds.ts';
import { checks, links, needed } from './links.ts';
import { readSchema, type Table } from './schema.ts';
import { typesOf } from './types.ts';

const project = fileURLToPath(new URL('../..', import.meta.url));

type Row = Record<string, unknown>;
/** Rows of a table, or the one object. */
type Content = Row[] | Row;

/** A file with rows of a table, or with keys of the one object. */
interface Source {
  path: string;
  text: string;
  content: Content;
}

/** What is wrong is printed, and the process ends as failed; everything right is written all the same. */
export function generate() {
  const { problems } = build();
  for (const problem of problems) console.error(problem);
  if (problems.length) process.exitCode = 1;
}

export function build(root = project) {
  const tables = readSchema(join(root, 'src/config/tables.txt'));
  const folder = 'assets/resources/config';
  const sources = new Map(tables.map(({ name }) => [name, [] as Source[]]));
  const problems: string[] = [];

  for (const path of filesIn(root, folder)) {
    const table = tables.find(({ name }) => `${name}.json` === basename(path));
    if (!table) {
      problems.push(`${path}: there is no such table.`);
      continue;
    }
    const text = readFileSync(join(root, path), 'utf8');
    try {
      const content = JSON.parse(text, (_, value) => dateOf(value));
      if (Array.isArray(content) === table.isObject) throw new Error(table.isObject ? 'not an object' : 'not a list');
      sources.get(table.name)!.push({ path, text, content });
    } catch (error) {
      problems.push(`${path}: ${(error as Error).message}.`);
    }
  }

  const contents = new Map(
    Array.from(sources, ([name, files]): [string, Content] => {
      const parts = files.map(({ content }) => content);
      return [name, parts.every(Array.isArray) ? parts.flat() : Object.assign({}, ...parts)];
    }),
  );
  const known = references(root, tables, contents);
  for (const table of tables) {
    const files = sources.get(table.name)!;
    if (table.isObject) {
      const usual = `${folder}/${table.name}.json`;
      checkObject(table, files, known, (problem, path = usual) => problems.push(`${path}: ${problem}.`));
    } else {
      const rows = contents.get(table.name) as Row[];
      const place = (row: Row) => placeOf(row, files, table);
      checkRows(table, rows, known, place, (problem) => problems.push(`${problem}.`));
      for (const id of needed[table.name] ?? [])
        if (!known.hasRow(table.name, id)) problems.push(`${folder}/${table.name}.json: row ${id} is missing.`);
    }
  }

  write(join(root, 'src/config/generated/tables.ts'), typesOf(tables, contents));
  write(join(root, '.cache/packages/resources/config/config.json'), JSON.stringify(assetOf(tables, contents)));
  return { problems };
}

/** The rows of a table as they stand in its files, those of features included. */
export const rowsOf = (name: string): Row[] =>
  filesIn(project, 'assets/resources/config')
    .filter((path) => basename(path) === `${name}.json`)
    .flatMap((path) => JSON.parse(readFileSync(join(project, path), 'utf8')));

/** Festivals by the half of the year to which they belong, as its first month, and their usual day. */
const festivals = { newYear: { from: 11, usual: [2, 6] }, midAutumn: { from: 5, usual: [9, 22] } } as const;

/**
 * "newYear+3" stands for the third day of that festival. It begins with the build if that is its half of the year, so
 * that one festival can be played whenever the game is built, and else on its usual day.
 */
export function dateOf(value: unknown, now = new Date()) {
  const [, name, days] = (typeof value === 'string' && /^(newYear|midAutumn)([+-]\d+)$/.exec(value)) || [];
  if (!name) return value;
  const { from, usual } = festivals[name as keyof typeof festivals];
  const isNow = (now.getMonth() + 13 - from) % 12 < 6;
  const year = now.getFullYear();
  const date = isNow ? new Date(now) : new Date(year, usual[0] - 1, usual[1]);
  if (date < now && !isNow) date.setFullYear(year + 1);
  date.setDate(date.getDate() + Number(days));
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()];
}

/** What all features share comes first, then their own folders by name: that is also the order of the rows. */
function filesIn(root: string, folder: string): string[] {
  if (!existsSync(join(root, folder))) return [];
  const entries = readdirSync(join(root, folder), { withFileTypes: true });
  const paths = (wanted: typeof entries) => wanted.map(({ name }) => `${folder}/${name}`).sort();
  return [
    ...paths(entries.filter((entry) => entry.isFile())),
    ...paths(entries.filter((entry) => entry.isDirectory())).flatMap((inner) => filesIn(root, inner)),
  ];
}

function checkRows(
  { name, columns }: Table,
  rows: Row[],
  known: Known,
  place: (row: Row) => string,
  report: (problem: string) => void,
) {
  const [key] = columns.keys();
  const seen = new Map<unknown, Row>();
  for (const row of rows) {
    const reportRow = (problem: string) => report(`${place(row)}: ${problem}`);
    const twin = seen.get(row[key]);
    if (row[key] === undefined) reportRow(`a row has no ${key}`);
    else if (twin) reportRow(`${key} ${row[key]} stands twice, also in ${place(twin)}`);
    else seen.set(row[key], row);
    let sound = true;
    for (const column in row) {
      const problem = columns.get(column)?.problem(row[column], known);
      if (columns.has(column) && !problem) continue;
      reportRow(joined(column, problem ?? 'there is no such column'));
      sound = false;
    }
    if (!sound) continue;
    const given = whole(columns, row);
    for (const [table, id] of links[name]?.(given) ?? [])
      if (table && !known.hasRow(table, id)) reportRow(`${table} has no row ${id}`);
    for (const problem of checks[name]?.(given, known) ?? []) reportRow(problem);
  }
}

/** The row with what it leaves out. */
const whole = (columns: Table['columns'], row: Row) =>
  Object.fromEntries(Array.from(columns, ([column, { empty }]) => [column, row[column] ?? empty]));

/** Keys beyond those of the list are welcome: texts whose key is formed in the game, for one. */
function checkObject(
  { columns }: Table,
  files: Source[],
  known: Known,
  report: (problem: string, path?: string) => void,
) {
  const seen = new Map<string, string>();
  for (const { path, content } of files) {
    for (const [key, value] of Object.entries(content)) {
      const problem = seen.has(key)
        ? `stands twice, also in ${seen.get(key)}`
        : columns.get(key)?.problem(value, known);
      if (problem) report(joined(key, problem), path);
      seen.set(key, path);
    }
  }
  for (const key of columns.keys()) if (!seen.has(key)) report(joined(key, 'is missing'));
}

const joined = (name: string, problem: string) => name + (problem.startsWith('[') ? problem : `: ${problem}`);

/** The file and line of a row; rows stand one a line and begin with their key. */
function placeOf(row: Row, files: Source[], { columns }: Table) {
  const [key] = columns.keys();
  const { path, text, content } = files.find(({ content }) => (content as Row[]).includes(row))!;
  const twins = (content as Row[]).filter((other) => other[key] === row[key]);
  const start = `"${key}": ${JSON.stringify(row[key])},`;
  const lines = text.split('\n').flatMap((line, i) => (line.includes(start) ? [i + 1] : []));
  const line = lines[twins.indexOf(row)];
  return line ? `${path}:${line}` : path;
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
        const content = contents.get(name) ?? [];
        // Of one object the values are what rows name.
        if (!Array.isArray(content)) return Object.values(content);
        const [column] = table.columns.keys();
        return content.map((row) => row[column]);
      }).has(key),
    hasFile: (folder, name) => remember(`@${folder}`, () => namesIn(root, folder)).has(name),
    hasPart: (part, skeleton, name) => remember(`${part} ${skeleton}`, () => partsOf(root, skeleton)[part]).has(name),
  };
}

/** Names under which rows speak of files or pictures: "hero" also stands for hero_body and for the layers hero_01 … */
function namesIn(root: string, folder: string) {
  const files = join(root, 'assets/localRemoteRes', folder);
  if (!existsSync(files)) {
    const pictures = join(root, 'assets/fgui', folder);
    if (!existsSync(pictures)) return [];
    const atlases = readdirSync(pictures, { recursive: true, encoding: 'utf8' }).filter((file) =>
      /atlas.json$/.test(file),
    );
    return atlases.flatMap((file) => Object.keys(JSON.parse(readFileSync(join(pictures, file), 'utf8')).images));
  }
  return readdirSync(files).flatMap((file) => {
    const name = file.replace(/(@[\d.]+x)?\.\w+$/, '');
    return [file, name, name.replace(/_[^_]+$/, '')];
  });
}

const skeletons = new Map<string, Record<'skin' | 'clip', string[]>>();

function partsOf(root: string, skeleton: string) {
  const file = join(root, 'assets/localRemoteRes', `${skeleton}.json`);
  const known = skeletons.get(file);
  if (known) return known;
  const { skins = [], animations = {} } = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {};
  const parts = { skin: skins.map(({ name }: { name: string }) => name), clip: Object.keys(animations) };
  skeletons.set(file, parts);
  return parts;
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
