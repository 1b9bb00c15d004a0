import protobuf from 'protobufjs';

interface Options {
  random: () => number;
  /** How many elements a list gets. */
  lengthOf: (list: string) => number;
  /** Numbers as a player has them, not as the wire allows them: none negative, none enormous. */
  everyday?: boolean;
}

const texts = ['铁匠', '夜行侠', 'Lin', '江湖第一剑', 'S1-东岳', '', '🔨', 'https://img.example/head/12.png'];

/** A record with every field set, as the client holds it. */
export function sample(type: protobuf.Type, options: Options): Record<string, unknown> {
  const { random, lengthOf, everyday } = options;
  const below = (limit: number) => Math.floor(random() * limit);
  const numberOf = (bits: number) => below(2 ** below(bits + 1));
  const oneOf = (field: protobuf.Field): unknown => {
    const { resolvedType } = field.resolve();
    if (resolvedType instanceof protobuf.Type) return sample(resolvedType, options);
    if (resolvedType) return Object.keys(resolvedType.values)[below(Object.keys(resolvedType.values).length)];
    if (field.type === 'int32') return everyday ? numberOf(20) : numberOf(32) | 0;
    if (field.type === 'uint32') return numberOf(32);
    if (field.type === 'int64') {
      return { low: numberOf(32) | 0, high: below(2) && numberOf(everyday ? 9 : 32) | 0, unsigned: false };
    }
    if (field.type === 'bool') return below(2) === 1;
    if (field.type === 'string') return texts[below(texts.length)];
    return Uint8Array.from({ length: below(5) }, () => below(256));
  };
  const fill = (field: protobuf.Field) =>
    field.repeated ? Array.from({ length: lengthOf(field.name) }, () => oneOf(field)) : oneOf(field);
  return Object.fromEntries(type.fieldsArray.map((field) => [field.name, fill(field)]));
}

/** A source of numbers from 0 to 1 that always gives the same ones. */
export function seeded(seed: number) {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) | 0;
    return (state >>> 0) / 2 ** 32;
  };
}
