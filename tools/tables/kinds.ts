/** What a cell may refer to. */
export interface Known {
  hasRow(table: string, key: unknown): boolean;
  hasFile(folder: string, name: string): boolean;
  /** Of a skeleton below `localRemoteRes`. */
  hasPart(part: 'skin' | 'clip', skeleton: string, name: string): boolean;
}

/** What a cell may hold. */
export interface Kind {
  /** Its TypeScript type. */
  type: string;
  /** What stands in the asset where a row leaves it out. */
  empty: unknown;
  /** What is wrong with a value, if anything. */
  problem(value: unknown, known: Known): string | undefined;
}

const short: Record<string, string> = { item: '[Item,number]' };

/** Reads a kind as it stands in the list of tables: `text`, `Item*`, `[number,KungFu]*` … */
export function kindOf(text: string): Kind {
  if (text.endsWith('*')) return list(kindOf(text.slice(0, -1)));
  if (text.startsWith('[')) return tuple(text.slice(1, -1).split(',').map(kindOf));
  if (text.startsWith('@')) return file(text.slice(1));
  if (text.includes('|')) return choice(text.split('|'));
  return simple[text] ?? (short[text] ? kindOf(short[text]) : reference(text));
}

const simple: Record<string, Kind> = {
  number: { type: 'number', empty: 0, problem: (value) => wrong('a number', value, Number.isFinite(value)) },
  text: { type: 'string', empty: '', problem: (value) => wrong('a text', value, typeof value === 'string') },
  picture: {
    type: 'string',
    empty: '',
    problem: (value, known) => {
      const [, folder, name] = /^ui:\/\/(\w+)\/(.+)$/.exec(`${value}`) ?? [];
      if (value !== '' && !name) return wrong('"ui://package/name"', value);
      return value === '' || known.hasFile(folder, name) ? undefined : `there is no "${name}" in ${folder}`;
    },
  },
  any: { type: 'string | number', empty: 0, problem: () => undefined },
};

const list = (item: Kind): Kind => ({
  type: item.type.includes(' | ') ? `(${item.type})[]` : `${item.type}[]`,
  empty: [],
  problem: (value, known) =>
    Array.isArray(value) ? inside(value, (each) => item.problem(each, known)) : wrong('a list', value),
});

/** Readers take most of them apart or hand them on as they are, so equal kinds make a plain list. */
function tuple(kinds: Kind[]): Kind {
  const types = kinds.map(({ type }) => type);
  return {
    type: new Set(types).size === 1 ? `${types[0]}[]` : `[${types.join(', ')}]`,
    empty: [],
    problem: (value, known) =>
      Array.isArray(value) && (value.length === kinds.length || !value.length)
        ? inside(value, (each, i) => kinds[i].problem(each, known))
        : wrong(`${kinds.length} values in a list`, value),
  };
}

const reference = (table: string): Kind => ({
  ...simple.number,
  problem: (key, known) =>
    simple.number.problem(key, known) ??
    (key === 0 || known.hasRow(table, key) ? undefined : `${table} has no row ${key}`),
});

const file = (folder: string): Kind => ({
  ...simple.text,
  problem: (name, known) =>
    simple.text.problem(name, known) ??
    // The folder of a picture in a package is only for people.
    (name === '' || known.hasFile(folder, name as string) || known.hasFile(folder, (name as string).split('/').at(-1)!)
      ? undefined
      : `there is no "${name}" in ${folder}`),
});

/** One of these words or numbers; nothing and 0 mean none. */
const choice = (values: readonly string[]): Kind => {
  const kind = simple[values.every((value) => Number(value)) ? 'number' : 'text'];
  return {
    ...kind,
    problem: (value, known) =>
      kind.problem(value, known) ??
      (!value || values.includes(`${value}`) ? undefined : wrong(`one of ${values.join(', ')}`, value)),
  };
};

/** The first problem of a list's values, with their place. */
function inside(values: unknown[], problemOf: (value: unknown, i: number) => string | undefined) {
  for (const [i, value] of values.entries()) {
    const problem = problemOf(value, i);
    if (problem) return problem.startsWith('[') ? `[${i}]${problem}` : `[${i}]: ${problem}`;
  }
}

const wrong = (expected: string, value: unknown, right = false) =>
  right ? undefined : `expected ${expected}, found ${JSON.stringify(value)}`;
