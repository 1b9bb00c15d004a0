import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { Texture } from 'pixi.js';
import { describe, expect, test } from 'vitest';
import { Skeleton, type SkeletonData, skeletonData } from '../../../src/engine/index.ts';
import { Pose } from '../../../src/engine/skeleton/pose.ts';
import { SpineData } from '../../../src/ui/SpineData.ts';
import { ROOT } from '../studio.ts';

const loaded = new Map<string, SkeletonData>();

function figure(path: string) {
  const file = (end: string) => readFileSync(join(ROOT, `assets/localRemoteRes/spine/${path}.${end}`), 'utf8');
  const data = loaded.get(path) ?? skeletonData(file('atlas'), file('json'), Texture.EMPTY);
  loaded.set(path, data);
  return data;
}

/** Matrices of all bones at a moment of a clip. */
function placesAt(data: SkeletonData, clip: string, seconds: number) {
  const pose = new Pose(data);
  pose.apply(data.clip(clip)!, seconds);
  pose.solve();
  return pose.world;
}

test('every effect of the catalogue has its clips, and the events that the game waits for', () => {
  // Stages are drawn elsewhere.
  const effects = Object.values(SpineData.instance).filter(({ path }) => path !== 'spine/fightScene');
  const lacking = effects.flatMap(({ path, pathJt, name, nameJt, ...clips }) =>
    [`${path}/${name}`, ...(nameJt ? [`${pathJt}/${nameJt}`] : [])].flatMap((address) => {
      const data = figure(address.replace('spine/', ''));
      return Object.values(clips as Record<string, { name: string }>).flatMap(({ name: clip, ...events }) => {
        const known = data.clip(clip);
        if (!known) return `${address} ${clip}`;
        const told = new Set(known.events.map((event) => event.name));
        return Object.values(events as Record<string, { name: string }>)
          .filter((event) => !told.has(event.name))
          .map((event) => `${address} ${clip} ${event.name}`);
      });
    }),
  );
  expect(lacking).toEqual([]);
});

const table = (name: string): Record<string, unknown>[] =>
  JSON.parse(readFileSync(join(ROOT, `assets/resources/config/${name}.json`), 'utf8'));

test('a rival is the one whom his portrait shows', () => {
  const figures = new Map(table('CharacterRes').map((row) => [row.id, row.f_res]));
  const others = table('Monster').filter(({ resId, head }) => figures.get(resId) !== head);
  expect(others.map(({ name }) => name)).toEqual([]);
});

test('every cricket has a coat of its own', () => {
  const bare = table('Cricket').filter(
    ({ composeAnimation, image }) => !figure(`cuzhi/${composeAnimation}`).skins.has(`${image}`),
  );
  expect(bare.map(({ name }) => name)).toEqual([]);
});

test('every look has the clips that its row names', () => {
  const rows = table('CharacterRes');
  const atHome = /^(h_idle|exercise|ningqi|datie|choose_(idle|stop)|r_rank)/;
  const inBattle = /^f_(?!res|s_)/;
  const lacking = rows.flatMap((row) =>
    Object.entries(row).flatMap(([column, value]) => {
      const path = atHome.test(column) ? row.h_res : inBattle.test(column) && row.f_res;
      if (!path) return [];
      const clips = [value].flat(2).filter((clip) => typeof clip === 'string');
      const parts = /^f_(uniS|s)kill(_near)?$/.test(column) ? clips.flatMap((clip) => [clip, `${clip}_out`]) : clips;
      return parts.filter((clip) => !figure(`role/${path}`).clip(clip)).map((clip) => `${row.id} ${column} ${clip}`);
    }),
  );
  expect(lacking).toEqual([]);
});

const eventsOf = (path: string, clip: unknown) =>
  figure(path)
    .clip(`${clip}`)
    ?.events.map(({ name }) => name) ?? [];

test('fighters tell when a blow lands and when they leave the ground, and carry their swords', () => {
  const told: [event: string, ...columns: string[]][] = [
    ['e_atkToHit', 'f_atk', 'f_atk_miss', 'f_defAtk'],
    ['e_move', 'f_m_mid', 'f_m_back', 'f_m_cd_atk', 'f_m_cd_def', 'f_atk_miss', 'f_beDef_miss', 'f_miss_back'],
  ];
  const swords = new Set(table('Equip').flatMap(({ showSpine }) => showSpine ?? []) as string[]);
  const lacking = table('CharacterRes').flatMap((row) => {
    const path = `role/${row.f_res}`;
    const data = figure(path);
    const clips = [
      ...told.flatMap(([event, ...columns]) =>
        columns.flatMap((column) => [row[column]].flat().map((clip) => [clip, row[event]])),
      ),
      ...[row.f_enter_l].flat().map((clip) => [clip, 'kph_start']),
      ...[row.f_skill, row.f_skill_near].flat().map((clip) => [`${clip}_out`, 'kph_hit']),
    ];
    return [
      ...clips.filter(([clip, event]) => !eventsOf(path, clip).includes(`${event}`)).map((pair) => pair.join(' ')),
      ...(data.boneIndex('role') < 0 ? ['role'] : []),
      ...(path.includes('fight_') ? [...swords].filter((name) => !data.slots.some((slot) => slot.name === name)) : []),
    ].map((what) => `${path} ${what}`);
  });
  expect([...new Set(lacking)]).toEqual([]);
});

test('every fighter strikes when the picture of his art tells the blow, and his weapon is heard before', () => {
  const moments = (path: string, clip: unknown, event: string) =>
    figure(path)
      .clip(`${clip}`)!
      .events.filter(({ name }) => name === event)
      .map(({ time }) => time);
  const fighters = [...new Map(table('CharacterRes').map((row) => [row.f_res, row])).values()];
  const late = fighters.flatMap(({ f_res, f_skill, f_skill_near, f_beDef, f_defDef, f_atk }) => {
    const path = `role/${f_res}`;
    const arts: [clip: unknown, picture: string][] = [
      [f_skill, 'skillEffect/Fx_skill'],
      [f_skill_near, 'skillEffect/Fx_skill_jinshen'],
    ];
    const apart = arts.flatMap(([clips, picture]) => {
      const [release] = moments(picture, 'jian', 'skill');
      const hits = moments(picture, 'jian', 'hit').map((time) => time - release);
      return moments(path, `${[clips].flat()[0]}_out`, 'kph_hit').map((time, i) => time - hits[i]);
    });
    // A guard that begins with the blow meets it.
    apart.push(moments(path, f_defDef, 'sd_block')[0] - moments(path, f_beDef, 'sd_swing')[0] - 0.15);
    for (const clip of [f_atk].flat())
      apart.push(moments(path, clip, 'hit')[0] - moments(path, clip, 'sd_swing')[0] - 0.15);
    return apart.some((seconds) => !(Math.abs(seconds) < 0.02)) ? `${f_res} ${apart}` : [];
  });
  expect(late).toEqual([]);
});

test('the blade of a player comes down to the head of every foe, and to the guard of who parries it', () => {
  const rows = table('CharacterRes');
  /** Heights above the ground, on the stage. */
  const blade = ({ f_res, f_s_l }: (typeof rows)[0], clip: string, seconds: number) => {
    const data = figure(`role/${f_res}`);
    const [, , , d, , y] = placesAt(data, clip, seconds).slice(data.boneIndex('weapon') * 6);
    return -(f_s_l as number[])[1] * Math.max(y, y - 110 * d);
  };
  const head = ({ f_res, f_s_r }: (typeof rows)[0], clip: string, seconds: number) => {
    const data = figure(`role/${f_res}`);
    const skeleton = new Skeleton({ on() {}, off() {} } as never);
    skeleton.data = data;
    skeleton.setClip(0, clip, false);
    skeleton.advance(seconds);
    const { positions } = skeleton.display.elements[data.slotIndex('head')];
    return -(f_s_r as number[])[1] * Math.min(...positions.filter((_, i) => i % 2));
  };
  const momentOf = ({ f_res }: (typeof rows)[0], clip: string, event: string) =>
    figure(`role/${f_res}`)
      .clip(clip)!
      .events.find(({ name }) => name === event)!.time;
  const worn = new Set(table('CharacterImage').map(({ resId }) => resId));
  const player = rows.find(({ id }) => worn.has(id))!;
  // What is seen of a blow is the frame after its moment.
  const seen = 1 / 120;
  const blows = [...(player.f_atk as string[]), player.f_beDef as string].map((clip) => ({
    clip,
    height: blade(player, clip, momentOf(player, clip, 'hit') + seen),
  }));
  const inTheAir = rows.flatMap((foe) =>
    blows
      .filter(({ clip, height }) => {
        const guard = foe.f_defDef as string;
        const isParried = clip === player.f_beDef;
        const top = isParried ? head(foe, guard, momentOf(foe, guard, 'sd_block')) : head(foe, foe.f_idle as string, 0);
        return !(top > height);
      })
      .map(({ clip }) => `${foe.f_res} ${clip}`),
  );
  expect(inTheAir).toEqual([]);
});

test('every art that is cast has its banner and its effects, every buff what is seen of it', () => {
  const effect = (name: unknown) => figure(`skillEffect/${name}`);
  const animations = table('KungFuAnimation');
  const arts = new Map(table('KungFuEffect').map((row) => [row.id, row.resAni as [string, ...number[]][]]));
  const clips: [file: unknown, ...clips: unknown[]][] = [
    ...[...arts].map(([id, pictures]): [string, unknown] => ['Fx_hanzhao', pictures && id]),
    ...animations.flatMap((row): [unknown, ...unknown[]][] => [
      [row.atkRes, row.atkAni, row.atkAni2],
      [row.hitRes, row.hitAni],
    ]),
    ...table('CharacterRes').map(({ skinHit }) => skinHit as [string, string]),
    ...(table('KungFuBuff').flatMap(({ aniEffect }) =>
      aniEffect ? [(aniEffect as string[]).slice(1)] : [],
    ) as never[]),
  ];
  const lacking = clips.flatMap(([file, ...names]) =>
    names.filter((name) => name && !effect(file).clip(`${name}`)).map((name) => `${file} ${name}`),
  );
  const silent = animations.filter(({ atkRes, atkAni }) => {
    const events = eventsOf(`skillEffect/${atkRes}`, atkAni);
    return !['skill', 'hit', 'end'].every((event) => events.includes(event));
  });
  const known = new Set(animations.map(({ id }) => id));
  const empty = table('KungFu').filter(({ type, skillId1 }) => {
    const shown = arts.get(skillId1)?.flatMap(([, ...ids]) => ids) ?? [];
    return (type === 1 || type === 2) && !(shown.length && shown.every((id) => known.has(id)));
  });
  expect([lacking, silent, empty.map(({ name }) => name)]).toEqual([[], [], []]);
});

describe('movement', () => {
  const { groups }: { groups: Record<string, { files: string[] }> } = JSON.parse(
    readFileSync(join(ROOT, 'art/figures/built.json'), 'utf8'),
  );
  const files = Object.values(groups).flatMap((group) => group.files);
  const paths = files.filter((file) => file.endsWith('.json')).map((file) => file.slice(0, -5));

  test('what goes round ends where it begins', () => {
    const jumps = paths
      .filter((path) => !path.includes('hanzhao'))
      .flatMap((path) => {
        const data = figure(path);
        return [...data.clips.values()]
          .filter(({ name }) => /idle|^(exercise|ningqi|zidong|move|move_quick|loop.*)$/.test(name))
          .filter(({ name, seconds }) => {
            const end = placesAt(data, name, seconds);
            return placesAt(data, name, 0).some((value, i) => Math.abs(value - end[i]) > (i % 6 < 4 ? 0.05 : 2));
          })
          .map(({ name }) => `${path} ${name}`);
      });
    expect(jumps).toEqual([]);
  });

  test('the smith hits the blade on the anvil, and his feet stay where they are', () => {
    const data = figure('role/show_role1');
    const at = (seconds: number, bone: string, along = 0) => {
      const i = data.boneIndex(bone) * 6;
      const [, , c, d, x, y] = placesAt(data, 'exercise', seconds).slice(i, i + 6);
      return { x: x - c * along, y: y - d * along };
    };
    // The head of the hammer is 85 along its handle, and 32 high.
    const blow = { hammer: at(0.95, 'weapon', 85), blade: at(0.95, 'anvil_blade') };
    expect(Math.abs(blow.hammer.x - blow.blade.x)).toBeLessThan(15);
    expect(blow.blade.y - blow.hammer.y).toBeCloseTo(33, -1);
    expect(at(0.5, 'weapon', 85).y).toBeLessThan(-350);
    for (const foot of ['footF', 'footN']) {
      const { x, y } = at(0, foot);
      for (let t = 0; t < 1.6; t += 0.05) {
        expect(Math.hypot(at(t, foot).x - x, at(t, foot).y - y), `${foot} at ${t}`).toBeLessThan(1.5);
      }
    }
  });
});
