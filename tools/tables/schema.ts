import { readFileSync } from 'node:fs';
import { type Kind, kindOf } from './kinds.ts';

export interface Table {
  name: string;
  /** What the comment above it says. */
  doc: string;
  /** Columns of a table of rows, keys of an object. */
  columns: Map<string, Kind>;
  /** Columns by which rows are looked up, besides the key. */
  lookups: string[];
  isObject: boolean;
}

/** The list of all design tables. */
export function readSchema(file: URL | string): Table[] {
  const tables: Table[] = [];
  let doc = '';
  for (const [i, line] of readFileSync(file, 'utf8').split('\n').entries()) {
    const [, name, columns, kind, rest] = /^(\w+)(?:\(([\w,]+)\))?(?: \{(\S+)\})? (.+)$/.exec(line) ?? [];
    if (name) {
      const parts = rest.split(' ').map((part) => /^(\w+)(?::(\S+))?$/.exec(part));
      if (parts.includes(null)) throw new Error(`tables.txt:${i + 1}: columns are written as name or name:kind.`);
      tables.push({
        name,
        doc,
        columns: new Map(parts.map((part) => [part![1], kindOf(part![2] ?? kind ?? 'number')])),
        lookups: columns?.split(',') ?? [],
        isObject: kind !== undefined,
      });
    } else if (line && !line.startsWith('#'))
      throw new Error(`tables.txt:${i + 1}: this is neither table nor comment.`);
    doc = line.startsWith('# ') && !line.startsWith('# ---') ? line.slice(2) : '';
  }
  return tables;
}
