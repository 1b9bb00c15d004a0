import { clash, far, near, reach, struck } from './beats.ts';
import {
  add,
  between,
  type Clip,
  chain,
  cut,
  type Figure,
  figure,
  hasten,
  hidden,
  marked,
  multiply,
  rename,
  retime,
  together,
  withEvents,
} from './figure.ts';
import { onPeak } from './people.ts';

/** Worn swords as `Equip.showSpine` names them; `hj_00` is the weapon that belongs to the look. */
const swords = Array.from({ length: 13 }, (_, i) => `hj_${String(i).padStart(2, '0')}`);
/** Light of a sword's path, and of the blade on the anvil. */
const shine = 'ffffff d8d8e0 ffffff 9fd0ff c8c8e0 9fe0bd ffb27a d0b0ff ffc060 ffe890 ffffff ff9a8a ffc8f0'.split(' ');

/** A weapon is loudest so many seconds after the beginning of its sound, which comes before the blow. */
const whoosh = 0.15;

/** What a battle hears of the drawn events: names, some of them ahead of the event. */
const told: Record<string, [name: string, ahead?: number][]> = {
  move: [['Move']],
  hit: [['sd_swing', whoosh], ['hit']],
  // The guard that it meets is heard.
  clash: [['sd_swing', whoosh], ['hit']],
  block: [['sd_block']],
  land: [['sd_land']],
  fall: [['sd_fall']],
  howl: [['howl']],
};

/** `hit` and `entry` are what a blow and a landing are called in the clip. */
function battleEvents(clip: Clip, { hit = 'hit', entry = '' } = {}): Clip {
  const events = (clip.events ?? []).flatMap(([time, event]) => {
    const names = told[event];
    if (!names) throw new Error(`No battle listens to the event "${event}".`);
    const all = event === 'land' && entry ? [...names, [entry] as [string]] : names;
    return all.map(([name, ahead = 0]): [number, string] => [
      Math.max(0, Number((time - ahead).toFixed(3))),
      name === 'hit' ? hit : name,
    ]);
  });
  return { ...clip, events: events.sort(([a], [b]) => a - b) };
}

const momentsOf = (clip: Clip, event: string) =>
  clip.events!.filter(([, name]) => name === event).map(([time]) => time);

/** The same clip with an event at these moments; what follows the last one takes `rest` times as long as drawn. */
function inTime(clip: Clip, event: string, moments: number[], rest = 1): Clip {
  const drawn = momentsOf(clip, event);
  if (drawn.length !== moments.length)
    throw new Error(`"${event}" is drawn ${drawn.length} times where ${moments.length} are counted.`);
  const end = moments.at(-1)! + rest * (clip.seconds - drawn.at(-1)!);
  return hasten(clip, [...drawn.map((was, i): [number, number] => [was, moments[i]]), [clip.seconds, end]]);
}

/** The drawn figures are in the air for this share of the time from their leap to the end. */
const flight = 0.7;
/** What a step takes before its leap and after it, in seconds. */
const footing = 0.05;

/** The game carries the figure along the stage for so many seconds: so long it is in the air. */
function leap(clip: Clip, seconds: number) {
  const [start] = momentsOf(clip, 'move');
  return hasten(clip, [
    [start, footing],
    [start + flight * (clip.seconds - start), footing + seconds],
    [clip.seconds, 2 * footing + seconds],
  ]);
}

/** The clip itself carries the figure from one place to the other, in units of its own. */
const carried = (clip: Clip, from: number, to: number): Clip => {
  const way = [
    [0, from, 0],
    [footing, from, 0],
    [clip.seconds - footing, to, 0],
  ];
  return { ...clip, events: [], bones: { ...clip.bones, move: { move: from === to ? [[0, to, 0]] : way } } };
};

/** Who has struck is soon ready for what comes back. */
const strike = (clip: Clip) => inTime(clip, 'hit', momentsOf(clip, 'hit'), 0.65);

/** A close-range art: he dashes in, strikes where plain blows are struck, and leaps back. */
function closeArt({ f_move_mid, f_move_back, f_skill_near }: Figure['clips']): Record<string, Clip> {
  const { release, hits, end } = near;
  const blows = inTime(
    f_skill_near,
    'hit',
    hits.map((time) => time - release),
  );
  const struck = cut(blows, 0, end - release);
  const there = { ...carried(struck, reach, reach), events: struck.events };
  const back = carried(leap(f_move_back, 0.3), reach, 0);
  return {
    f_skill_near: carried(leap(f_move_mid, release - 2 * footing), 0, reach),
    f_skill_near_out: battleEvents(there, { hit: 'kph_hit' }),
    f_skill_near_end: chain(between(there, back, 0.1), back),
  };
}

/** The clips of a battle under the names that the table of slides knows. */
function battleClips({ clips }: Figure): Record<string, Clip> {
  const step = (seconds: number) => battleEvents(leap(clips.f_move_mid, seconds));
  const back = (seconds: number) => battleEvents(leap(clips.f_move_back, seconds));
  const blow = battleEvents(strike(clips.f_atk));
  const parried = clips.f_beDef ?? rename(clips.f_atk, { hit: 'clash' });
  const skill = clips.f_skill;
  const gathered = skill.seconds * 0.33;
  const result: Record<string, Clip> = {
    f_idle: clips.f_idle,
    f_enter: battleEvents(clips.f_enter, { entry: 'kph_start' }),
    move_mF: step(0.33),
    move_mB: back(0.34),
    move_chandouA: step(0.5),
    move_chandouD: back(0.52),
    move_dodgeSkill: back(0.6),
    move_dodgeAtk01: chain(step(0.6), blow),
    f_atk: blow,
    f_atk2: battleEvents(strike(clips.f_atk2)),
    f_beDef: battleEvents(inTime(parried, 'clash', [clash])),
    f_def: battleEvents(inTime(clips.f_def, 'block', [clash])),
    f_hit: clips.f_hit,
    f_hit_last: retime(clips.f_hit, clips.f_hit.seconds * 1.5),
    f_miss: clips.f_miss,
    // The effect tells when what was gathered is let go.
    f_skill: battleEvents(retime(cut(skill, 0, gathered), far.release)),
    f_skill_out: battleEvents(inTime(cut(skill, gathered), 'hit', [far.hit - far.release]), { hit: 'kph_hit' }),
    ...closeArt(clips),
    f_vertigo: clips.f_vertigo,
    f_lose: battleEvents(clips.f_lose),
    f_revive: between(clips.f_lose, clips.f_idle, 0.7),
    f_win: battleEvents(clips.f_win),
  };
  const holding = new Set(['f_idle', 'f_skill', 'f_skill_near', 'f_skill_near_out', 'f_vertigo', 'f_lose', 'f_win']);
  for (const name in result) if (!holding.has(name)) result[name] = { ...result[name], next: 'f_idle' };
  return result;
}

/**
 * "root/move/role": what the game pins to a fighter follows his leaps, as high above it as a man's chest and head are. A beast
 * stands `lower`.
 */
function onStage(source: Figure, lower = 0): Figure {
  const bones = source.bones.map((bone) =>
    bone.name === 'root'
      ? { ...bone, name: 'role', parent: 'move', y: bone.y + lower }
      : bone.parent === 'root'
        ? { ...bone, parent: 'role', y: bone.y - lower }
        : bone,
  );
  const slots = source.slots.map((slot) => ({ ...slot, bone: slot.bone === 'root' ? 'role' : slot.bone }));
  const clips = Object.fromEntries(
    Object.entries(source.clips).map(([name, clip]) => {
      const { root, ...rest } = clip.bones;
      return [name, { ...clip, bones: root ? { role: root, ...rest } : rest }];
    }),
  );
  return {
    ...source,
    slots,
    clips,
    bones: [{ name: 'root', x: 0, y: 0 }, { name: 'move', parent: 'root', x: 0, y: 0 }, ...bones],
  };
}

/** One slot for each sword, of which the game shows the worn one; `own` is the slot of the look's weapon. */
function withSwords(source: Figure, own: string, suffix = '', picture?: (sword: string) => string): Figure {
  const meant = source.slots.find((slot) => slot.name === own)!;
  const names = swords.map((sword, i) => (i ? picture?.(sword) : undefined));
  const slots = source.slots.flatMap((slot) =>
    slot !== meant
      ? [slot]
      : swords.map((sword, i) => ({
          ...slot,
          name: sword + suffix,
          picture: names[i] ?? meant.picture,
          ...(i && { colour: `${suffix ? shine[i] : 'ffffff'}00` }),
        })),
  );
  const clips = Object.fromEntries(
    Object.entries(source.clips).map(([name, clip]) => {
      const { [own]: keys, ...rest } = clip.slots;
      if (!keys) return [name, clip];
      const shared = swords.map((sword, i) => {
        const shown = keys.picture?.map(
          ([time, what]) => [time, what && (names[i] ?? what)] as [number, string | null],
        );
        const colour = keys.colour?.map(
          ([time, value]) => [time, multiply(value, suffix ? shine[i] : 'ffffff')] as [number, string],
        );
        return [sword + suffix, { ...(shown && { picture: shown }), ...(colour && { colour }) }];
      });
      return [name, { ...clip, slots: { ...rest, ...Object.fromEntries(shared) } }];
    }),
  );
  return { ...source, slots, clips };
}

const allSwords = Object.fromEntries([...swords.slice(1), 'glowdisc'].map((picture) => [picture, picture]));

/** Looks of one rig as a figure of its own. */
function looks(source: Figure, names: string[]): Figure {
  return { ...source, skins: Object.fromEntries(names.map((name) => [name, { ...source.skins[name], ...allSwords }])) };
}

const men = ['smith', 'sword', 'hat'];
const women = ['lady', 'girl', 'veil'];
/** Looks that few wear, so they have a texture of their own. */
const rare = ['rain', 'zen', 'plate', 'straw', 'scholar'];

/** The better swords shine: light behind the blade, which the game shows with the worn one. */
function shining(source: Figure): Figure {
  const at = source.slots.findIndex((slot) => slot.name === swords[0]);
  const glows = swords.slice(5).map((sword, i) => ({
    name: `${sword}_daoguang`,
    bone: 'shine',
    picture: 'glowdisc',
    colour: `${shine[i + 5]}00`,
  }));
  return {
    ...source,
    bones: [...source.bones, { name: 'shine', parent: 'weapon', x: 0, y: 70, scale: 0.36, stretch: 4 }],
    slots: [...source.slots.slice(0, at), ...glows, ...source.slots.slice(at)],
  };
}

function fighter(names: string[]): Figure {
  const hero = looks(figure('hero'), names);
  const staged = onStage({ ...hero, clips: battleClips(hero) });
  return shining(withSwords(staged, 'weapon', '', (sword) => sword));
}

const staged = new Map<string, Figure>();
const onFourLegs = ['wolf', 'tiger'];

/** Who wears one look of a rig, and nothing else. All of a rig share its clips. */
const foe = (rig: string, look = rig): Figure => {
  const source =
    staged.get(rig) ?? onStage({ ...figure(rig), clips: battleClips(figure(rig)) }, onFourLegs.includes(rig) ? 40 : 0);
  staged.set(rig, source);
  return { ...source, skins: { default: source.skins[look] } };
};

/** The rivals, by the names of their portraits, and the rigs that they move on. */
const rigs: Record<string, string> = {
  ...of(
    'hero',
    'actor beggar blademaster constable foxmask nightblade official poisoner rainblade raider revenant witch',
  ),
  ...of('monk', 'monk pilgrim bronzeabbot'),
  ...of('axe', 'bandit chieftain general oldsmith wrestler'),
  ...of('bronze', 'bronzeguard puppet'),
  wolf: 'wolf',
  tiger: 'tiger',
  ape: 'ape',
};
function of(rig: string, names: string) {
  return Object.fromEntries(names.split(' ').map((name) => [name, rig]));
}
/** Each rival as he fights, and as he stands on the peak. */
export const rivals: Record<string, Record<string, () => Figure>> = Object.fromEntries(
  Object.entries(rigs).map(([name, rig]) => [
    name,
    {
      [`role/${name}`]: () => foe(rig, name),
      [`role_lunjf/lunjf_${name}`]: () => onPeak(name, figure(rig)),
    },
  ]),
);

const blowOf = ({ events = [] }: Clip) => events.find(([, name]) => name === 'hit')![0];

/** At home: the smith beside his anvil, whose blade is the worn sword. */
function smith(names: string[]): Figure {
  const hero = looks(figure('hero'), names);
  const anvil = marked(figure('anvil'), 'anvil_');
  const beside = withSwords(add(hero, anvil, { x: 190, y: 25 }), 'anvil_blade', '_liangong');
  const away = hidden(beside.slots.filter(({ name }) => /^anvil_|_liangong$/.test(name)));
  const own = hero.clips;
  /** The hammer is a tool of these clips; the weapon hangs on the wall. */
  const work = (clip: Clip, at: Clip): Clip => {
    const { weapon, ...slots } = clip.slots;
    const swordless = Object.fromEntries(swords.map((sword) => [sword, { picture: [[0, null]] as [number, null][] }]));
    const { bones, slots: lights } = at.seconds === clip.seconds ? at : retime(at, clip.seconds);
    return together({ ...clip, slots: { ...slots, ...swordless, hammer: weapon } }, { bones, slots: lights });
  };
  const alone = (clip: Clip): Clip => ({ ...clip, slots: { ...away, ...clip.slots } });
  const { idle, auto } = anvil.clips;
  const clips: Record<string, Clip> = {
    h_idle: work(own.h_idle, idle),
    exercise_start: {
      ...work(own.exercise_start, cut(auto, blowOf(auto) - blowOf(own.exercise_start))),
      next: 'exercise',
    },
    exercise: work(own.exercise, auto),
    exercise_stop: { ...withEvents(work(own.exercise_stop, idle), [0, 'palyer_moveEvent']), next: 'h_idle' },
    datiejinjie: { ...work(own.exercise, auto), loop: false, next: 'h_idle' },
    ningqi: alone(own.meditate),
    choose_idle: alone(own.choose_idle),
    choose_stop: alone(retime(own.choose_idle, 4.8)),
    hit: { ...alone(rename(inTime(own.f_atk, 'hit', [struck]), {})), next: 'choose_idle' },
  };
  const weapon = beside.slots.findIndex((slot) => slot.name === 'weapon');
  const hammer = { ...beside.slots[weapon], name: 'hammer', picture: null };
  return withSwords(
    { ...beside, slots: [...beside.slots.slice(0, weapon), hammer, ...beside.slots.slice(weapon)], clips },
    'weapon',
    '',
    (sword) => sword,
  );
}

/** A rival's look at home: the anvil stands beside him, too, and he strikes it with what he fights with. */
function guest(rig: string, look: string): Figure {
  const { skins, ...source } = figure(rig);
  const anvil = marked(figure('anvil'), 'anvil_');
  const beside = add({ ...source, skins: { default: skins[look] } }, anvil, { x: 190, y: 25 });
  const away = hidden(beside.slots.filter(({ name }) => name.startsWith('anvil_')));
  const alone = (clip: Clip): Clip => ({ ...clip, slots: { ...away, ...clip.slots } });
  const { f_idle, f_atk } = source.clips;
  const { idle, auto } = anvil.clips;
  const { bones, slots } = retime(idle, f_idle.seconds);
  const rest = together(f_idle, { bones, slots });
  const hammering = hasten(rename(f_atk, {}), [
    [blowOf(f_atk), blowOf(auto)],
    [f_atk.seconds, auto.seconds],
  ]);
  // The light of a weapon's path belongs to battles.
  const { trail: _, ...limbs } = hammering.bones;
  const blow = together(
    { ...hammering, bones: limbs, slots: { ...hammering.slots, trail: { picture: [[0, null]] } } },
    { bones: auto.bones, slots: auto.slots },
  );
  const clips: Record<string, Clip> = {
    h_idle: rest,
    exercise_start: { ...blow, loop: false, next: 'exercise' },
    exercise: { ...blow, loop: true },
    exercise_stop: { ...withEvents(cut(rest, 0, 0.5), [0, 'palyer_moveEvent']), loop: false, next: 'h_idle' },
    datiejinjie: { ...blow, loop: false, next: 'h_idle' },
    f_idle: alone(f_idle),
    hit: { ...alone(rename(inTime(f_atk, 'hit', [struck]), {})), next: 'f_idle' },
  };
  return { ...beside, clips };
}

/** Every skeleton of the folder "role". */
export const roles: Record<string, () => Figure> = {
  show_role1: () => smith(men),
  show_role02: () => smith(women),
  fight_role: () => fighter([...men, ...women]),
  show_rare: () => smith(rare),
  show_general: () => guest('axe', 'general'),
  fight_rare: () => fighter(rare),
  bronze: () => foe('bronze'),
  anvil: () => figure('anvil'),
};
