import { crackers } from './beats.ts';
import {
  between,
  type Clip,
  chain,
  cut,
  dressed,
  type Figure,
  figure,
  marked,
  add as put,
  rename,
  retime,
  together,
  wardrobe,
  withEvents,
} from './figure.ts';
import { add, effect, slot, track } from './motion.ts';

/** Men of bronze and boxes that wait behind the doors. */
export function alley(): Figure {
  const bronze = figure('bronze');
  const metals = ['ffffff', 'a8e0c0', 'b8c0e0'];
  const boxes = ['c8a888', 'd8e0ff', 'ffffff'];
  const box = marked(figure('box'), 'box_');
  const both = put(bronze, box, { y: 0, scale: 1.3 });
  const noBox = Object.fromEntries(box.slots.map(({ name }) => [name, { picture: [[0, null]] as [number, null][] }]));
  const noMan = Object.fromEntries(
    bronze.slots.map(({ name }) => [name, { picture: [[0, null]] as [number, null][] }]),
  );
  const man = (clip: Clip, metal: string, size: number): Clip => {
    const { root = {}, ...bones } = clip.bones;
    const colour = Object.fromEntries(
      bronze.slots.map(({ name }) => [
        name,
        { ...clip.slots[name], colour: [[0, `${metal}ff`]] as [number, string][] },
      ]),
    );
    return {
      ...clip,
      loop: false,
      events: [],
      bones: { ...bones, root: { ...root, scale: track(`0 ${size} ${size}`) } },
      slots: { ...noBox, ...clip.slots, ...colour },
    };
  };
  const { f_enter, f_move_mid, f_move_back, f_idle } = bronze.clips;
  const clips: Record<string, Clip> = {};
  const men = (name: string, size: number) =>
    metals.forEach((metal, i) => {
      clips[`${name}0${i + 1}_show01`] = { ...man(f_enter, metal, size), next: `${name}0${i + 1}_idle` };
      const come = passing(man(f_move_mid, metal, size), 'in', Object.keys(noMan), metal);
      clips[`${name}0${i + 1}_show02`] = { ...come, next: `${name}0${i + 1}_idle` };
      clips[`${name}0${i + 1}_show03`] = passing(man(f_move_back, metal, size), 'out', Object.keys(noMan), metal);
      clips[`${name}0${i + 1}_idle`] = { ...man(f_idle, metal, size), loop: true };
    });
  men('tongren', 1);
  men('tongrenboss', 1.35);
  const chest = (clip: Clip, colour: string): Clip => {
    const shade = Object.fromEntries(
      ['box_box', 'box_lid'].map((name) => [
        name,
        { ...clip.slots[name], colour: [[0, `${colour}ff`]] as [number, string][] },
      ]),
    );
    return { ...clip, events: [], slots: { ...noMan, ...clip.slots, ...shade } };
  };
  boxes.forEach((colour, i) => {
    const name = `baoxiang0${i + 1}`;
    const { idle_full, open } = box.clips;
    const drop: Clip = {
      ...cut(idle_full, 0, 0.5),
      bones: {
        ...cut(idle_full, 0, 0.5).bones,
        box_root: {
          move: track('0 0 -420, .24 0 0, .32 0 -18, .4 0 0'),
        },
      },
    };
    clips[`${name}show`] = { ...chest(drop, colour), next: `${name}idle` };
    clips[`${name}idle`] = chest(idle_full, colour);
    clips[`${name}open`] = chest(open, colour);
  });
  return { ...both, clips };
}

/** Comes out of the dark on the left, or goes back into it. */
function passing(clip: Clip, to: 'in' | 'out', slots: string[], colour = 'ffffff'): Clip {
  const coming = to === 'in';
  const away = coming ? clip : retime(clip, 0.7);
  const fade = coming ? [0, 0, 0.2, 1] : [0.3, 1, 0.65, 0];
  const light: [number, string][] = [
    [fade[0], colour + (fade[1] ? 'ff' : '00')],
    [fade[2], colour + (fade[3] ? 'ff' : '00')],
  ];
  const move = track(coming ? '0 -260 0, .4 0 0' : '0 0 0, .15 0 0, .7 -260 0');
  const faded = Object.fromEntries(slots.map((name) => [name, { ...away.slots[name], colour: light }]));
  return {
    ...away,
    bones: { ...away.bones, root: { ...away.bones.root, move } },
    slots: { ...away.slots, ...faded },
  };
}

export const looks = ['smith', 'sword', 'hat', 'lady', 'girl', 'veil'];

const hero = () => wardrobe(figure('hero'));

/** Other teams' players in the alley: men and women by turns. */
export function visitors(): Figure {
  const source = hero();
  const { f_move_mid, f_move_back, f_idle } = source.clips;
  const clips: Record<string, Clip> = {};
  const slots = source.slots.map((slot) => slot.name);
  ['smith', 'sword', 'lady', 'girl'].forEach((look, i) => {
    const name = `role0${i + 1}`;
    const dress = (clip: Clip): Clip => ({ ...dressed(clip, source, look), loop: false, events: [] });
    const come = { ...passing(dress(f_move_mid), 'in', slots), next: `${name}_idle` };
    clips[`${name}_show01`] = clips[`${name}_show02`] = come;
    clips[`${name}_show03`] = passing(dress(f_move_back), 'out', slots);
    clips[`${name}_idle`] = { ...dress(f_idle), loop: true };
  });
  return { ...source, clips };
}

/** Sits and gathers true qi: one pair of clips for each look. */
export function gathering(): Figure {
  const source = put(
    hero(),
    effect('qi root 0 -150', [slot('qi', 'glowdisc', add), slot('ringqi', 'glowring', { ...add, bone: 'qi' })], {
      x: { seconds: 1 },
    }),
  );
  const { meditate } = source.clips;
  const light = (seconds: number, strong: boolean): Partial<Clip> => ({
    bones: {
      qi: {
        scale: track(
          strong
            ? `0 1.6 1.6, .9 3.2 3.2, 1.2 .4 .4, 1.35 4 4, ${seconds} 2 2`
            : `0 1.6 1.6, ${seconds / 2} 1.8 1.8, ${seconds} 1.6 1.6`,
        ),
      },
    },
    slots: {
      qi: {
        colour: strong
          ? [
              [0, '9fe0bd50'],
              [1.1, '9fe0bdff'],
              [1.35, 'fff3c4ff'],
              [seconds, '9fe0bd50'],
            ]
          : [
              [0, '9fe0bd50'],
              [seconds / 2, '9fe0bd80'],
              [seconds, '9fe0bd50'],
            ],
      },
      ringqi: {
        colour: strong
          ? [
              [0, '9fe0bd00'],
              [1.1, '9fe0bdff'],
              [seconds, '9fe0bd00'],
            ]
          : [[0, '9fe0bd30']],
      },
    },
  });
  const clips = looks.flatMap((look, i) => {
    const idle = together(dressed(meditate, source, look), light(meditate.seconds, false));
    const draw = together(dressed(retime({ ...meditate, loop: false }, 1.8), source, look), light(1.8, true));
    return [
      [`Role0${i + 1}_idle`, idle],
      [`Role0${i + 1}_start`, { ...withEvents(draw, [1.2, 'heal']), next: `Role0${i + 1}_idle` }],
    ] as [string, Clip][];
  });
  return { ...source, clips: Object.fromEntries(clips) };
}

/** Figures that stand on the peak, one look each. */
export const onPeak = (look: string, source = figure('hero')): Figure => ({
  ...source,
  skins: { default: source.skins[look] },
  clips: { idle: source.clips.f_idle },
});

/** The lion is hit as long as firecrackers burst, and leaps with them. */
function leaping(hit: Clip): Clip {
  const { leaps, end } = crackers;
  const still = (seconds: number) => between(hit, hit, seconds);
  const all = leaps.reduce((clip, time) => chain(chain(clip, still(time - clip.seconds)), hit), still(0.1));
  return chain(all, still(end - all.seconds));
}

/** The fall is heard. */
const heavily = (lose: Clip) => rename(lose, { fall: 'sd_fall' });

export function lions(): Figure {
  const source = wardrobe(figure('lion'));
  const { idle, hit, lose } = source.clips;
  const drawn: Record<string, Clip> = { idle, hit: leaping(hit), lose: heavily(lose) };
  const colours = { hong: 'red', huang: 'gold' };
  return {
    ...source,
    clips: Object.fromEntries(
      Object.entries(colours).flatMap(([name, look]) =>
        Object.entries(drawn).map(([clip, keys]) => [
          `${name}_${clip}`,
          { ...dressed(keys, source, look), ...(clip === 'hit' && { next: `${name}_idle` }) },
        ]),
      ),
    ),
  };
}

/** The officials' own, alone on the stage. */
export function officialLion(): Figure {
  const source = figure('lion');
  const { idle, hit, lose } = source.clips;
  return {
    ...source,
    skins: { default: source.skins.gold },
    clips: {
      f_idle: idle,
      f_atk: { ...hit, next: 'f_idle' },
      f_hit: { ...hit, next: 'f_idle' },
      f_lose: heavily(lose),
    },
  };
}

/** Keeps the guild's shop behind her fan; sometimes she fans herself. */
export function shopkeeper(): Figure {
  const source = figure('hero');
  const { bones, slots, ...rest } = source.clips.h_idle;
  const fanning = (keys: string): Clip => ({
    ...rest,
    loop: false,
    bones: { ...bones, weapon: { rotate: track(keys) } },
    slots: { eye: slots.eye },
    next: 'idle',
  });
  return {
    ...source,
    skins: { default: source.skins.girl },
    clips: {
      idle: fanning('0 -114, 2 -110, 4 -114'),
      idleS: fanning('0 -114, .8 -112, 1 -92, 1.25 -118, 1.5 -90, 1.75 -118, 2 -90, 2.25 -118, 2.6 -113, 4 -114'),
    },
  };
}
