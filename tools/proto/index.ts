/** Writes what the client needs of the protocol, from the one schema `proto/game.proto`, into `src/proto/generated/`. */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import protobuf from 'protobufjs';

const root = new URL('../../', import.meta.url);

/** The schema, in the order in which it is written. */
export function readSchema() {
  const source = readFileSync(new URL('proto/game.proto', root), 'utf8');
  const schema = protobuf.parse(source, { keepCase: true, alternateCommentMode: true }).root.resolveAll();
  const parts = (schema.lookup('game') as protobuf.Namespace).nestedArray;
  return {
    enums: parts.filter((part) => part instanceof protobuf.Enum),
    messages: parts.filter((part) => part instanceof protobuf.Type),
  };
}

type Schema = ReturnType<typeof readSchema>;

export function generate() {
  const schema = readSchema();
  const folder = new URL('src/proto/generated/', root);
  mkdirSync(folder, { recursive: true });
  const files = {
    enums: enums(schema),
    types: types(schema),
    readers: readers(schema),
    writers: writers(schema),
    events: events(schema),
    requests: requests(schema),
  };
  for (const [name, lines] of Object.entries(files))
    writeFileSync(
      new URL(`${name}.ts`, folder),
      `// Written by \`npm run gen\` from proto/game.proto.\n${lines.join('\n')}\n`,
    );
}

/** Each enumeration as type, as set of its members, and as maps between names and wire numbers. */
function enums({ enums }: Schema) {
  return enums.flatMap(({ name, values, comment, comments }) => {
    const members = Object.entries(values);
    const doc = (member: string) => (comments[member] ? `  /** ${comments[member]} */\n` : '');
    return [
      `export const ${name} = {\n${members.map(([member]) => `${doc(member)}  ${member}: '${member}',\n`).join('')}} as const;`,
      ...docLines(comment),
      `export type ${name} = keyof typeof ${name};`,
      `export const encode${name}: Readonly<Record<${name}, number>> = { ${members.map(([member, number]) => `${member}: ${number}`).join(', ')} };`,
      `export const decode${name}: Readonly<Record<number, ${name} | undefined>> = { ${members.map(([member, number]) => `${number}: '${member}'`).join(', ')} };`,
    ];
  });
}

const scalars: Record<string, string> = {
  int32: 'number',
  uint32: 'number',
  int64: 'Int64',
  bool: 'boolean',
  string: 'string',
  bytes: 'Uint8Array',
};

/** A request may carry plain numbers where the wire has 64 bits. */
function typeOf(field: protobuf.Field) {
  const isRequest = field.parent!.name.endsWith('C2S');
  const type = isRequest && field.type === 'int64' ? 'Int64 | number' : (scalars[field.type] ?? field.type);
  if (!field.repeated) return type;
  return type.includes(' ') ? `(${type})[]` : `${type}[]`;
}

function types({ enums, messages }: Schema) {
  return [
    `import type { ${enums.map(({ name }) => name).join(', ')} } from './enums';`,
    '/** A 64-bit value as two signed halves; the server counts ids, times and amounts in it. */',
    'export interface Int64 { low: number; high: number; unsigned: boolean }',
    ...messages.flatMap(({ name, comment, fieldsArray }) => [
      ...docLines(comment),
      `export interface ${name} {`,
      ...fieldsArray.flatMap((field) => [...docLines(field.comment, '  '), `  ${field.name}?: ${typeOf(field)};`]),
      '}',
    ]),
    '/** Every message by its name. */',
    `export interface Messages { ${messages.map(({ name }) => `${name}: ${name}`).join('; ')} }`,
  ];
}

/** How the wire calls a field's values: `reader.int32()`, `writer.int32(…)`. */
const kindOf = ({ resolvedType, type }: protobuf.Field) =>
  resolvedType instanceof protobuf.Enum ? 'name' : resolvedType ? 'record' : (sized[type] ?? type);

/** A length stands before these and before records; everything else is a number. */
const sized: Record<string, string> = { string: 'text', bytes: 'blob' };

const isNumber = (field: protobuf.Field) => !['text', 'blob', 'record'].includes(kindOf(field));

/** Number and wire type, as they stand before a value. */
const tagOf = (field: protobuf.Field) => (field.id << 3) | (isNumber(field) ? 0 : 2);

/** A function for each message that reads it from the wire; who needs few of them bundles few. */
function readers({ enums, messages }: Schema) {
  return [
    ...namesImport('decode', enums),
    "import type * as T from './types';",
    "import type { Reader } from '../wire';",
    ...messages.flatMap(({ name, fieldsArray }) => [
      `export function read${name}(r: Reader, end: number) {`,
      `  const m: T.${name} = {};`,
      '  for (;;) switch (r.next(end)) {',
      '    case 0: return m;',
      ...fieldsArray.map((field) => `    case ${tagOf(field)}: ${readField(field)} break;`),
      '    default: r.skip(end);',
      '  }',
      '}',
    ]),
  ];
}

function readField(field: protobuf.Field) {
  const { type, repeated } = field;
  const target = `m.${field.name}`;
  const kind = kindOf(field);
  const value =
    {
      name: `decode${type}[r.uint32()]`,
      record: `read${type}(r, r.part(end))`,
      text: 'r.text(end)',
      blob: 'r.blob(end)',
    }[kind] ?? `r.${kind}()`;
  // Numbers of a list come one by one, in runs, or both.
  if (repeated && isNumber(field))
    return `case ${tagOf(field) | 2}: ${target} = r.list(end, ${target}, (r) => ${value}!);`;
  if (repeated) return `(${target} ??= []).push(${value});`;
  // A number without a name is no value, and takes an earlier one away.
  return kind === 'name' ? `if (!(${target} = ${value})) delete ${target};` : `${target} = ${value};`;
}

/** These carry all others. */
const isEnvelope = (name: string) => name === 'C2S' || name === 'S2C';

/** A function for each message that writes its fields in the order of the schema. */
function writers({ enums, messages }: Schema) {
  return [
    ...namesImport('encode', enums),
    "import type * as T from './types';",
    "import type { Writer } from '../wire';",
    ...messages.flatMap(({ name, fieldsArray }) =>
      isEnvelope(name)
        ? [
            `const members${name}: Record<string, (w: Writer, m: T.${name}) => void> = {`,
            ...fieldsArray.map((field) => `  ${field.name}: (w, m) => ${writeField(field)},`),
            '};',
            `export const write${name} = (w: Writer, m: T.${name}) => w.members(m, members${name});`,
          ]
        : [
            `export function write${name}(w: Writer, m: T.${name}) {`,
            ...fieldsArray.map((field) => `  ${writeField(field)};`),
            '}',
          ],
    ),
  ];
}

function writeField(field: protobuf.Field) {
  const { type, repeated, name, parent } = field;
  const kind = kindOf(field);
  const tag = repeated && isNumber(field) ? tagOf(field) | 2 : tagOf(field);
  const how = { record: `, write${type}`, name: `, encode${type}, '${parent!.name}.${name}'` }[kind] ?? '';
  return `w.${kind}${repeated ? 's' : ''}(${tag}, m.${name}${how})`;
}

const namesImport = (direction: string, enums: Schema['enums']) => [
  `import { ${enums.map(({ name }) => direction + name).join(', ')} } from './enums';`,
];

const capital = (name: string) => name[0].toUpperCase() + name.slice(1);

function events({ messages }: Schema) {
  const names = messages.find(({ name }) => name === 'S2C')!.fieldsArray.map(({ name }) => capital(name));
  return [
    '/** The event of every server message, called like its slot in `ProtoData`. */',
    `export const ProtoEvents = { ${names.map((name) => `${name}: '${name}'`).join(', ')} } as const;`,
  ];
}

/** A method for each request: its arguments are the fields of the message behind `id`. */
function requests({ messages }: Schema) {
  const methods = messages
    .find(({ name }) => name === 'C2S')!
    .fieldsArray.flatMap((member) => {
      const message = member.resolvedType;
      if (!(message instanceof protobuf.Type)) return [];
      const fields = message.fieldsArray.filter(({ name }) => name !== 'id');
      const method = message.name.replace(/^Gamer|C2S$/g, '');
      return [
        ...docLines(message.comment, '  '),
        `  static ${method[0].toLowerCase()}${method.slice(1)}(${fields.map((field) => `${field.name}?: T.${message.name}['${field.name}']`).join(', ')}) {`,
        `    this.send({ ${member.name}: { ${['id: this.roleId', ...fields.map(({ name }) => name)].join(', ')} } });`,
        '  }',
      ];
    });
  return [
    "import type * as T from './types';",
    '/** Every request of the game. The connection says who asks and how an envelope leaves. */',
    'export abstract class Requests {',
    '  protected static get roleId(): number | undefined { return undefined; }',
    '  protected static send(_envelope: T.C2S): void {}',
    ...methods,
    '}',
  ];
}

function docLines(comment: string | null, indent = '') {
  return comment ? [`${indent}/** ${comment.replace(/\s*\n\s*/g, ' ')} */`] : [];
}
