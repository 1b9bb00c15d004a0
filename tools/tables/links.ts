type Link = [table: string | undefined, key: number];
type Pairs = [kind: number, value: number][];
// biome-ignore lint/suspicious/noExplicitAny: rows of many tables, checked by their kinds before
type Row = any;

const conditions: Record<number, string> = { 2: 'RealmTable', 3: 'Task', 9: 'Level', 10: 'ZxlLevels' };
const deeds: Record<number, string> = { 3: 'Level', 9: 'RealmTable', 26: 'ZxlLevels', 52: 'LevelJingYing' };
const looks: Record<number, string> = { 1: 'RealmTable', 2: 'KungFu', 3: 'Item' };

const conditionsOf = (limit: Pairs) => limit.map(([kind, value]): Link => [conditions[kind], value]);

/** Keys of other tables' rows, where it depends on the row which table is meant. */
export const links: Record<string, (row: Row) => Link[]> = {
  // What boxes hold.
  Item: ({ type, data }) => ([3, 6, 7].includes(type) ? data.map(([id]: number[]) => ['Item', id]) : []),
  ItemFrom: ({ limit, action: [kind, value] }) => [
    ...conditionsOf(limit),
    [kind === 2 ? 'ShopItems' : undefined, value],
  ],
  Task: ({ type, needNum }) => [[deeds[type], needNum[0]]],
  sysOpen: ({ limit }) => conditionsOf(limit),
  adventureEventTask: ({ taskType, condition }) =>
    condition.map(([id]: number[]) => [taskType === 3 ? 'payment' : 'Item', id]),
  CharacterImage: ({ group, limit }) => [[looks[group], limit]],
  CharacterHead: ({ limit: [kind, id] }) => [[kind === 1 ? 'CharacterImage' : 'Item', id]],
  CharacterAvatarFrame: ({ limit: [kind, id] }) => [[kind === 1 ? 'RealmTable' : 'Item', id]],
};
