import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { rowsOf } from '../tables/index.ts';
import { ROOT } from './studio.ts';

const json = (path: string) => JSON.parse(readFileSync(join(ROOT, 'assets', path), 'utf8'));

/** All files below `localRemoteRes`, without density and ending. */
const files = new Set(
  readdirSync(join(ROOT, 'assets/localRemoteRes'), { recursive: true, encoding: 'utf8' }).map((file) =>
    file.replaceAll('\\', '/').replace(/(@[\d.]+x)?\.\w+$/, ''),
  ),
);
/** Of each package the names of its pictures, in its own atlas and in those of features. */
const packages = Object.fromEntries(
  ['Common', 'ZIcon'].map((name) => {
    const below = readdirSync(join(ROOT, 'assets/fgui', name), { recursive: true, encoding: 'utf8' });
    const atlases = below.filter((file) => file.endsWith('atlas.json'));
    return [name, Object.assign({}, ...atlases.map((file) => json(`fgui/${name}/${file}`).images))];
  }),
);

/** Where the game looks for what a column names: a file, or "ui:Package/image". `*` is the name. */
const columns: [table: string, column: string, ...places: string[]][] = [
  ['AppellationList', 'show', '*'],
  ['Armor', 'icon', 'armorIcon/*'],
  ['CharacterAvatarFrame', 'spineName', 'spine/touxiangkuang/*'],
  ['CharacterHead', 'headName', 'head/*', 'headSquare/*'],
  ['CharacterRes', 'rank_res', 'roleImgRank/*_1', 'roleImgRank/*_half_l'],
  ['Cricket', 'image', 'cuzhi/*'],
  ['Cricket', 'composeAnimation', 'spine/cuzhi/*'],
  ['Equip', 'icon', 'ui:ZIcon/*'],
  ['FightBg', 'scene', 'bg/*'],
  ['FightBg', 'fight', 'spine/fightScene/*_01', 'spine/fightScene/*_02', 'spine/fightScene/*_03'],
  ['GangFlag', 'icon', 'factionFlagImg/*'],
  ['Item', 'icon', 'ui:ZIcon/*'],
  ['KungFu', 'icon', 'kungfuIcon/*'],
  ['KungFuSchool', 'bg', 'schoolBg/*'],
  ['Monster', 'head', 'monsterIcon/*', 'monsterIcon/*_body'],
  ['RealmTable', 'icon', 'ui:Common/*'],
  ['RealmTable', 'id', 'ui:Common/realm*'],
  ['RealmTable', 'jianSpine', 'bg/*_s'],
  ['adventureEventTask', 'showHead', '*'],
  ['castingSword', 'icon', 'zhujian/*'],
];

const isThere = (place: string) => {
  const [, pack, image] = /^ui:(\w+)\/(.*)/.exec(place) ?? [];
  return pack ? image.split('/').at(-1)! in packages[pack] : files.has(place);
};

test('every picture that a table names is there', () => {
  const lacking = columns.flatMap(([name, column, ...places]) =>
    rowsOf(name)
      .filter((row) => row[column])
      .flatMap((row) => places.map((place) => place.replace('*', `${row[column]}`)))
      .filter((place) => !isThere(place))
      .map((place) => `${name}.${column}: ${place}`),
  );
  expect([...new Set(lacking)]).toEqual([]);
});

test('every place has its landscape, and its stage where there are fights', () => {
  const places = Object.entries(json('resources/config/NormalBg.json')) as [string, string][];
  // On the peak and on the map of the alley people stand; they fight elsewhere.
  const isStage = /fight(?!Ljf|TrxMap)/i;
  const lacking = places.filter(
    ([key, name]) => !files.has(`bg/${name}`) || (isStage.test(key) && !files.has(`spine/fightScene/${name}_01`)),
  );
  expect(lacking).toEqual([]);
});
