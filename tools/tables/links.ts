/*
 * Holds the rules for rows that the kind of a single column cannot express, keyed by table name.
 * The row check runs links and then checks only on rows whose cells all passed their kinds, with
 * left-out columns filled by their empty values, so these functions take cells apart without
 * testing their types. Links name rows that must exist elsewhere, checks return finished messages,
 * and an empty list means nothing is wrong. The rows in needed are looked up once per table,
 * whatever its rows hold.
 */
import type { Known } from './kinds.ts';

/**
 * A pair without a table is skipped; a table that tables.txt does not list makes hasRow throw,
 * which ends the build.
 */
type Link = [table: string | undefined, key: number | string];
type Pairs = [kind: number, value: number][];
// biome-ignore lint/suspicious/noExplicitAny: rows of many tables, checked by their kinds before
type Row = any;

/**
 * Kinds not listed here go unchecked: [9, 40] asks for row 40 of Level, [4, 40] for nothing.
 */
const conditions: Record<number, string> = { 1: 'RoleExp', 2: 'RealmTable', 3: 'Task', 9: 'Level', 10: 'ZxlLevels' };
const deeds: Record<number, string> = { 3: 'Level', 9: 'RealmTable', 26: 'ZxlLevels', 52: 'LevelJingYing' };
const looks: Record<number, string> = { 1: 'RealmTable', 2: 'KungFu', 3: 'Item' };

const conditionsOf = (limit: Pairs) => limit.map(([kind, value]): Link => [conditions[kind], value]);

/** Rows that the game asks for by their numbers: without them a screen stays empty. */
export const needed: Record<string, number[]> = {
  EquipJLConst: [1, 2],
  ActJubaopan: [1, 2, 3],
  CricketFightConst: [1],
};

/** Keys of other tables' rows, where it depends on the row which table is meant. */
export const links: Record<string, (row: Row) => Link[]> = {
  // What boxes hold.
  Item: ({ type, data }) => ([3, 6, 7].includes(type) ? data.map(([id]: number[]) => ['Item', id]) : []),
  ItemFrom: ({ limit, action: [kind, value] }) => [
    ...conditionsOf(limit),
    [kind === 2 ? 'ShopItems' : undefined, value],
  ],
  // Only the first number is a key: type 3 with needNum [12, 5] asks for row 12 of Level.
  Task: ({ type, needNum }) => [[deeds[type], needNum[0]]],
  sysOpen: ({ limit }) => conditionsOf(limit),
  adventureEventTask: ({ taskType, condition }) =>
    condition.map(([id]: number[]) => [taskType === 3 ? 'payment' : 'Item', id]),
  CharacterImage: ({ group, limit }) => [[looks[group], limit]],
  CharacterHead: ({ limit: [kind, id] }) => [[kind === 1 ? 'CharacterImage' : 'Item', id]],
  CharacterAvatarFrame: ({ limit: [kind, id] }) => [[kind === 1 ? 'RealmTable' : 'Item', id]],
  KungFuBannerGoupName: ({ id }) => [['KungFuBannerBaodi', id]],
  EquipSuit: ({ addProperty }) => addProperty.map(([id]: number[]) => ['IdStrPropertyName', id]),
  // The first number of each entry is no key: [5, 101, 102] looks up 101 and 102.
  KungFuEffect: ({ resAni }) =>
    resAni.flatMap(([, ...ids]: number[]) => ids.map((id): Link => ['KungFuAnimation', id])),
  // The first entry of each limit is passed over; only the later ones begin with a GuideLimit key.
  GuideList: ({ events, limit0, limit1, limit2, action }) => [
    ...events.map(([event]: string[]): Link => ['GuideEvent', event]),
    ...[limit0, limit1, limit2].flatMap((limit: string[][]) =>
      limit.slice(1).map(([word]): Link => ['GuideLimit', word]),
    ),
    ...action.map(([word]: string[]): Link => ['GuideAction', word]),
  ],
};

const atHome = /^(h_idle|exercise|ningqi|datie|choose_(idle|stop)|r_rank)/;
/**
 * Leaves out f_res, which names the skeleton itself and not a clip, and the f_s_ columns.
 */
const inBattle = /^f_(?!res|s_)/;

/** What else can be wrong with a row. */
export const checks: Record<string, (row: Row, known: Known) => string[]> = {
  Item: ({ name, type, data }) => {
    const isBox = [3, 6, 7].includes(type);
    const holds = isBox && data.length && data.every(([, count]: number[]) => count > 0);
    return [
      ...(name ? [] : ['name: is missing']),
      ...(isBox && !holds ? ['data: a box needs what it holds, each as [item, count]'] : []),
    ];
  },
  ShopItems: ({ price, payType }) =>
    payType === 1 && !(price[1] > 0) ? ['price: expected [item, count], as payType is 1'] : [],
  Monster: ({ name, hp, cricketId }) => (name && (hp || cricketId) ? [] : ['a name and hp are needed']),
  Level: ({ monsterId }) => (monsterId ? [] : ['monsterId: is missing']),
  EventTime: ({ resetType, dayParams }) => {
    // Any resetType but 2 and 3 gives 0, which no day can satisfy, so dayParams must then be
    // empty.
    const last = { 2: 7, 3: 31 }[resetType as number] ?? 0;
    if (last && !dayParams.length) return [`dayParams: days from 1 to ${last} are missing`];
    return dayParams.some((day: number) => day < 1 || day > last) ? [`dayParams: expected days from 1 to ${last}`] : [];
  },
  GuideList: ({ action }) =>
    action
      .filter(([word, , , hint = '']: string[]) => /^handTo/.test(word) && !/^(up|down),/.test(hint))
      .map(([word]: string[]) => `action: ${word}: expected "up,…" or "down,…" before the words`),
  // Both ends of the range count: [1, 10] needs 10 numbers.
  KungFu: ({ multiLevelRange: [first, last], multiLevelUpNeedPropNumNew: pages }) =>
    pages.length === last - first + 1
      ? []
      : [`${last - first + 1} numbers of pages are needed, for learning and for each rank`],
  Cricket: ({ composeAnimation, image }, known) =>
    known.hasPart('skin', `spine/cuzhi/${composeAnimation}`, image)
      ? []
      : [`${composeAnimation} has no skin "${image}"`],
  CharacterRes: (row, known) => {
    const { f_res: fighter, h_res: smith, useSkin } = row;
    const lacking = useSkin
      .filter((skin: string) => fighter && !known.hasPart('skin', `spine/role/${fighter}`, skin))
      .map((skin: string) => `useSkin: ${fighter} has no skin "${skin}"`);
    // Columns of neither pattern, or whose skeleton is left empty, are skipped. Flattening lets a
    // cell be one clip name, a list or a list of lists; numbers and empty texts among them are
    // ignored.
    for (const [column, value] of Object.entries(row)) {
      const figure = atHome.test(column) ? smith : inBattle.test(column) && fighter;
      if (!figure) continue;
      for (const clip of [value].flat(2))
        if (clip && typeof clip === 'string' && !known.hasPart('clip', `spine/role/${figure}`, clip))
          lacking.push(`${column}: ${figure} has no clip "${clip}"`);
    }
    return lacking;
  },
};
