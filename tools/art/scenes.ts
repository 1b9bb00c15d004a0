import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import sharp from 'sharp';
import type { Job } from './build.ts';
import { atlasText, pack } from './figures/pack.ts';
import { type Picture, ROOT, type Studio } from './studio.ts';
import { writePicture } from './write.ts';

const OUT = 'assets/localRemoteRes/spine';
const WIDTH = 750;
const HEIGHT = 1334;
const DENSITY = 1.25;
/** The backdrop goes on this far above and below, for long phones. */
const LONGER = 145;
/** Seconds of the resting clip; bands of mist have gone round whole times by then. */
const ROUND = 150;

interface Scene {
  file: string;
  /** Skeletons in the order in which they stand behind one another, each with its layers. */
  skeletons: Record<string, string[]>;
}

const layersOf = (file: string) =>
  [...readFileSync(join(ROOT, 'art', file), 'utf8').matchAll(/<g class="l" id="(\w+)"/g)].map(([, id]) => id);

/** A duel stands between three skeletons: the distance, the ground under the feet, and what is before the fighters. */
function forDuels(name: string, file: string): Scene {
  const has = new Set(layersOf(file));
  const distance = ['backdrop', 'far', 'mist1', 'mid', 'fire'].filter((id) => id === 'backdrop' || has.has(id));
  const path = `fightScene/${name}`;
  return {
    file,
    skeletons: {
      [`${path}_03`]: distance,
      [`${path}_02`]: ['mist2', 'near'].filter((id) => has.has(id)).concat('dust'),
      [`${path}_01`]: ['front'].filter((id) => has.has(id)).concat('embers'),
    },
  };
}

const landscapes = readdirSync(join(ROOT, 'art/portraits/scenes'))
  .filter((file) => file.endsWith('.svg'))
  .map((file) => file.slice(0, -4));
const scenes: Scene[] = [
  ...landscapes.map((name) => forDuels(name, `portraits/scenes/${name}.svg`)),
  forDuels('mapbg01', 'look/stage.svg'),
  {
    file: 'look/scene.svg',
    skeletons: { 'effect/scene_forge': ['backdrop', 'far', 'mist1', 'mid', 'mist2', 'fire', 'near', 'embers'] },
  },
];

/** A layer without the empty space around it, and where it stands. */
interface Layer extends Picture {
  left: number;
  top: number;
}

function trim(picture: Picture): Layer {
  const { width, height, data } = picture;
  let [left, top, right, bottom] = [width, height, 0, 0];
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++)
      if (data[(y * width + x) * 4 + 3] > 2) {
        left = Math.min(left, x);
        right = Math.max(right, x + 1);
        top = Math.min(top, y);
        bottom = Math.max(bottom, y + 1);
      }
  const size = { width: right - left, height: bottom - top };
  const out = Buffer.alloc(size.width * size.height * 4);
  for (let y = 0; y < size.height; y++) {
    const from = ((top + y) * width + left) * 4;
    data.copy(out, y * size.width * 4, from, from + size.width * 4);
  }
  return { ...picture, ...size, data: out, left, top };
}

/** What reaches the upper edge, a pillar or a beam, goes on above it like the backdrop. */
async function rising(picture: Picture): Promise<Layer> {
  const { width, height, data } = picture;
  const isCut = Array.from({ length: width }, (_, x) => data[x * 4 + 3]).some((opacity) => opacity > 100);
  if (!isCut) return trim(picture);
  const more = Math.round(LONGER * DENSITY);
  const longer = await sharp(data, { raw: { width, height, channels: 4 } })
    .extend({ top: more, extendWith: 'copy' })
    .raw()
    .toBuffer();
  const layer = trim({ ...picture, height: height + more, data: longer });
  return { ...layer, top: layer.top - more };
}

/** Sky, moon and the crust on it in one, longer than the drawing. */
async function backdrop(sky: Picture, ...before: Picture[]): Promise<Layer> {
  const raw = ({ width, height }: Picture) => ({ width, height, channels: 4 as const });
  const both = await sharp(sky.data, { raw: raw(sky) })
    .composite(before.map((picture) => ({ input: picture.data, raw: raw(picture) })))
    .raw()
    .toBuffer();
  const more = Math.round(LONGER * DENSITY);
  const data = await sharp(both, { raw: raw(sky) })
    .extend({ top: more, bottom: more, extendWith: 'copy' })
    .raw()
    .toBuffer();
  return { ...sky, name: 'backdrop', height: sky.height + 2 * more, data, left: 0, top: -more };
}

const round = (value: number) => Math.round(value * 100) / 100;
const spread = (i: number) => ((i * 0.618) % 1) * 2 - 1;

/** Embers that rise, sway and go out, each at its own time; the clip is seamless. */
function embers(count: number, seconds: number) {
  const names = Array.from({ length: count }, (_, i) => `ember${i + 1}`);
  const bones = Object.fromEntries(
    names.map((name, i) => {
      const climb = 150 + 90 * spread(i * 3 + 1);
      const sway = 24 * spread(i * 5 + 2);
      const translate = [
        { time: 0 },
        { time: round(seconds / 2), x: round(sway), y: round(climb / 2) },
        { time: seconds, x: round(-sway), y: round(climb) },
      ];
      return [name, { translate }];
    }),
  );
  const slots = Object.fromEntries(
    names.map((name, i) => {
      const start = round(((i * 0.382) % 1) * seconds * 0.5);
      const rgba = [
        { time: 0, color: 'ffffff00' },
        { time: round(start + 0.1), color: 'ffffff00' },
        { time: round(start + seconds * 0.2), color: 'ffffffe0' },
        { time: round(start + seconds * 0.48), color: 'ffffff00' },
      ];
      return [name, { rgba }];
    }),
  );
  return { names, clip: { bones, slots } };
}

function skeleton(parts: string[], layers: Map<string, Layer>) {
  const bones: object[] = [{ name: 'root' }];
  const slots: object[] = [];
  const attachments: Record<string, object> = {};
  const idle: { bones: Record<string, object>; slots: Record<string, object> } = { bones: {}, slots: {} };
  const clips: Record<string, object> = { idle };
  const used = new Set<string>();

  const put = (
    slot: string,
    picture: string,
    place: object,
    more: object = {},
    at: { x?: number; y?: number } = {},
  ) => {
    bones.push({ name: slot, parent: 'root', ...at });
    slots.push({ name: slot, bone: slot, attachment: picture, ...more });
    attachments[slot] = { [picture]: place };
    used.add(picture);
  };
  const placeOf = ({ left, top, width, height }: Layer, shift = 0) => ({
    x: round((left + width / 2) / DENSITY - WIDTH / 2 + shift),
    y: round(HEIGHT / 2 - (top + height / 2) / DENSITY),
    width: round(width / DENSITY),
    height: round(height / DENSITY),
  });

  for (const part of parts) {
    const layer = layers.get(part);
    if (part === 'embers') {
      const { names, clip } = embers(10, 6);
      names.forEach((name, i) => {
        const at = { x: round(330 * spread(i)), y: round(-190 + 130 * spread(i * 2 + 1)) };
        const size = round(12 + 6 * spread(i * 7));
        put(name, 'ember', { width: size, height: size }, { color: 'ffffff00', blend: 'additive' }, at);
      });
      clips.kph_start_idle = clip;
      clips.kph_start = embers(10, 1.6).clip;
      // A scene that stands alone has no second track for its embers.
      if (parts.includes('near')) Object.assign(idle, { ...clip, bones: { ...idle.bones, ...clip.bones } });
    } else if (part === 'dust') {
      put('dust', 'dust', { width: 620, height: 150 }, { color: 'ffffff00' }, { x: 0, y: -235 });
      clips.kph_hit = {
        slots: {
          dust: { rgba: [{ color: 'ffffff00' }, { time: 0.1, color: 'ffffffd0' }, { time: 0.9, color: 'ffffff00' }] },
        },
        bones: {
          dust: {
            scale: [
              { x: 0.6, y: 0.5 },
              { time: 0.9, x: 1.25, y: 1.5 },
            ],
          },
        },
      };
      clips.kph_start = { slots: { dust: { rgba: [{ color: 'ffffff00' }, { time: 1, color: 'ffffff00' }] } } };
      clips.kph_idle = clips.kph_start;
    } else if (!layer?.width) {
    } else if (part === 'fire') {
      put(part, part, placeOf(layer));
      const glow = [0.8, 1, 0.86, 0.97, 0.8].map((light, i) => ({
        time: i * 0.8,
        color: `ffffff${Math.round(light * 255).toString(16)}`,
      }));
      idle.slots.fire = { rgba: glow };
    } else if (part.startsWith('mist') && layer.width >= WIDTH * DENSITY - 2) {
      // A band that joins itself stands there twice and drifts to the left.
      const times = part === 'mist1' ? 1 : 2;
      put(part, part, placeOf(layer));
      put(`${part}b`, part, placeOf(layer, WIDTH - 1));
      const drift = Array.from({ length: times }, (_, i) => [
        { time: (i * ROUND) / times + (i ? 0.01 : 0) },
        { time: ((i + 1) * ROUND) / times, x: 1 - WIDTH },
      ]).flat();
      idle.bones[part] = idle.bones[`${part}b`] = { translate: drift };
    } else put(part, part, placeOf(layer));
  }
  return {
    used,
    json: { bones, slots, skins: [{ name: 'default', attachments }], events: {}, animations: clips },
  };
}

const small = `
<i data-name="ember" style="width:24px;height:24px;background:radial-gradient(closest-side,#ffe9a8,#ff9a35b3 30%,#ff6a1a00)"></i>
<i data-name="dust" style="width:160px;height:40px;background:radial-gradient(closest-side,#e0a070a0,#a8603850 50%,#a8603800)"></i>`;

async function build(studio: Studio, { file, skeletons }: Scene) {
  const ids = layersOf(file).filter((id) => id !== 'embers');
  const page = ids.map((id) => `<img data-name="${id}" width="${WIDTH}" src="../${file}#${id}">`).join('\n');
  const html = `<!doctype html><link rel="stylesheet" href="../look/kit.css"><link rel="stylesheet" href="sheet.css">${page}${small}`;
  const shots = new Map(
    (await studio.shoot('art/packages/scene.html', { density: DENSITY, html })).map((shot) => [shot.name, shot]),
  );
  const layers = new Map<string, Layer>();
  const behind = ['sky', 'moon', 'clouds'].flatMap((name) => shots.get(name) ?? []);
  layers.set('backdrop', await backdrop(behind[0], ...behind.slice(1)));
  for (const [name, shot] of shots) if (!behind.includes(shot)) layers.set(name, await rising(shot));

  const made = Object.entries(skeletons).map(([path, parts]) => [path, skeleton(parts, layers)] as const);
  const used = new Set(made.flatMap(([, { used }]) => [...used]));
  const [first] = Object.keys(skeletons);
  const sheet = await pack(
    first.replace(/_\d+$/, ''),
    [...layers.values()].filter(({ name }) => used.has(name)),
    74,
    60,
  );
  await mkdir(dirname(join(ROOT, OUT, first)), { recursive: true });
  await writePicture(join(ROOT, OUT, sheet.file), sheet.data);
  for (const [path, { used, json }] of made) {
    await writeFile(join(ROOT, OUT, `${path}.json`), JSON.stringify(json));
    await writeFile(join(ROOT, OUT, `${path}.atlas`), atlasText(path, sheet, used));
  }
}

/** Landscapes that live: mist drifts, embers rise. Their middle is the middle of the screen. */
export const livingScenes: Job = {
  name: 'scenes',
  inputs: ['art/portraits/scenes', 'art/look/scene.svg', 'art/look/stage.svg', 'tools/art/scenes.ts'],
  // The figures clear the folder of skeletons when they are made anew.
  key: async () =>
    String(
      scenes.every(({ skeletons }) =>
        Object.keys(skeletons).every((path) => existsSync(join(ROOT, OUT, `${path}.json`))),
      ),
    ),
  async run(studio) {
    for (const scene of scenes) await build(studio, scene);
  },
};
