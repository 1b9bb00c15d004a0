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
    table: table(schema),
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

const letters: Record<string, string> = { int32: 'i', uint32: 'u', int64: 'l', bool: 'b', string: 's', bytes: 'y' };

/**
 * One line a message: its fields as `name type`, in the order in which they are written.
 * A list has `*` behind its type; a number follows only where it is not the one after the last.
 */
function table({ enums, messages }: Schema) {
  const types = new Set(messages.flatMap(({ fieldsArray }) => fieldsArray.map(({ type }) => type)));
  const used = enums.filter(({ name }) => types.has(name)).map(({ name }) => name);
  const lines = messages.map(({ name, fieldsArray }) => {
    let next = 1;
    const fields = fieldsArray.map((field) => {
      const number = field.id === next ? '' : ` ${field.id}`;
      next = field.id + 1;
      return `${field.name} ${letters[field.type] ?? field.type}${field.repeated ? '*' : ''}${number}`;
    });
    return `  ${name}: '${fields.join()}',`;
  });
  return [
    `import { ${used.flatMap((name) => [`decode${name}`, `encode${name}`]).join(', ')} } from './enums';`,
    'export const table: Readonly<Record<string, string>> = {',
    ...lines,
    '};',
    '/** The enumerations that stand in messages: numbers by name, names by number. */',
    'type Maps = readonly [Readonly<Record<string, number>>, Readonly<Record<number, string | undefined>>];',
    'export const enumerations: Readonly<Record<string, Maps>> = {',
    ...used.map((name) => `  ${name}: [encode${name}, decode${name}],`),
    '};',
  ];
}

const capital = (name: string) => name[0].toUpperCase() + name.slice(1);

function events({ messages }: Schema) {
  const names = messages.find(({ name }) => name === 'ServerEnvelope')!.fieldsArray.map(({ name }) => capital(name));
  return [
    '/** The event of every server message, called like its slot in `ProtoData`. */',
    `export const ProtoEvents = { ${names.map((name) => `${name}: '${name}'`).join(', ')} } as const;`,
  ];
}

/** A method for each request: its arguments are the fields of the message behind `id`. */
function requests({ messages }: Schema) {
  const methods = messages
    .find(({ name }) => name === 'ClientEnvelope')!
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
    '  protected static send(_envelope: T.ClientEnvelope): void {}',
    ...methods,
    '}',
  ];
}

function docLines(comment: string | null, indent = '') {
  return comment ? [`${indent}/** ${comment.replace(/\s*\n\s*/g, ' ')} */`] : [];
}
