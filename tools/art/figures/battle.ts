/*
 * Composes the moving figures that a battle shows: words and numbers over heads, blows, arts,
 * auras and banners. Each function describes bones, slots and a set of named clips, mostly as
 * short texts of times and values, and hands them to `effect`; `stun`, `guard` and `heal` rework a
 * finished figure instead. What appears on a fighter then passes through `onFighter` or `moved`,
 * which fit it to the place and size at which the game shows it. The tables at the end map paths
 * to these functions, so nothing is drawn until an entry is called.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { ROOT } from '../studio.ts';
import { far, near, reach } from './beats.ts';
import { type Clip, type Figure, figure, retime, withEvents } from './figure.ts';
import {
  add,
  effect,
  fade,
  glow,
  type Keys,
  keys,
  large,
  only,
  pop,
  qualities,
  sized,
  slot,
  spoken,
  spray,
  track,
  turned,
  wave,
} from './motion.ts';
import { borrow, say } from './pictures.ts';

/** The game shows effects on fighters at half size, on the chest, 200 above the ground. */
const onFighter = (source: Figure, size = 1) => sized(source, 2 * size);

/** Drawn from the ground up, but the game puts it on the chest. */
const moved = (source: Figure, down: number): Figure => ({
  ...source,
  bones: source.bones.map((bone) => (bone.parent ? bone : { ...bone, y: bone.y + down })),
});

/**
 * The base of the styles below. The casts keep `edge` a pair; without them it would be inferred as
 * a list of numbers and strings, which the table of texts does not take.
 */
const shout = { size: 46, colour: '#ffd98a', edge: [8, '#2a0806'] as [number, string] };
const good = { ...shout, colour: '#9fe0bd', edge: [8, '#0b2a20'] as [number, string] };
const bad = { ...shout, colour: '#ff8a5c' };

/** Words over a fighter's head: they jump up, stand and rise away. */
const headTexts: Record<string, [text: string, style: typeof shout]> = {
  Fx_buff_030qusan: ['驱散', good],
  Fx_buff_033hudun: ['护盾', good],
  Fx_buff_034mianshang: ['免伤', good],
  Fx_buff_043fanshang: ['反伤', shout],
  Fx_buff_231fenxue: ['焚血', bad],
  Fx_buff_232bindong: ['冰冻', { ...shout, colour: '#b8e4ff', edge: [8, '#0c2438'] }],
  Fx_buff_235zhuoshao: ['灼烧', bad],
  Fx_buff_236dianran: ['点燃', bad],
  Fx_buff_237xuanyun: ['眩晕', { ...shout, colour: '#ffe28a' }],
  Fx_buff_hunluan: ['混乱', { ...shout, colour: '#ffb0c8', edge: [8, '#34081c'] }],
  Fx_buff_238ranxue: ['燃血', bad],
  Fx_buff_239yincang: ['隐藏', { ...shout, colour: '#d8c6ff', edge: [8, '#1c0e34'] }],
  Fx_buff_240xianshou: ['先手', shout],
  Fx_buff_shanbi: ['闪避', good],
  Fx_buff_zhaojia: ['招架', shout],
  Fx_buff_fanji: ['反击', bad],
  Fx_buff_234jisi: ['祭祀', { ...shout, colour: '#d8c6ff', edge: [8, '#1c0e34'] }],
};

function headText(): Figure {
  // A line of a score names a part and then its keys, time before value: "word 0 1, .6 1, .9 0"
  // keeps the light full until 0.6 s and lets it fade by 0.9 s. With ".x", ".y", ".s" or ".r" the
  // same form moves, sizes or turns the bone. A smaller y is higher up.
  const jump: Keys = {
    seconds: 0.9,
    score: `
      word 0 1, .6 1, .9 0
      word.y 0 30, .14 -8, .3 0, .6 -6, .9 -24`,
    moves: { 'word.s': pop(0) },
  };
  // One clip for each text, all with the same jump; they differ in the picture that hangs in the
  // slot "word". `stun` names one of these keys in its event, with "txt_" before it, so the two
  // have to be renamed together.
  const clips = Object.entries(headTexts).map(([name, [text, style]]) => [
    name,
    { ...jump, pictures: { word: say(text, style) } },
  ]);
  return onFighter(effect('word root 0 -40', 'word -', Object.fromEntries(clips)));
}

/**
 * Paths of damage numbers, which start above the head: left ones fly to the left, the second half to the right. All rise
 * equally high, so that the game can pile them up. The number hangs on "shuzi"; a critical one leans, and its word stands on
 * spilt ink beside it.
 */
function numbers(): Figure {
  const clips: Record<string, Keys> = {};
  // `i` spreads the paths sideways and leaves the height alone. For side 1 and i = 2 the number is
  // at x = 18 after 0.4 s and ends at 22; for i = 4 it ends at 36.
  const hop = (side: number, i: number): Keys => ({
    seconds: 0.8,
    score: `
      shuzi.x 0 0, .4 ${side * (6 + i * 6)} out1.6, .8 ${side * (8 + i * 7)}
      shuzi.y 0 20, .17 -58 out2, .56 -52, .8 -98
      shuzi.s 0 .4, .08 1.3, .18 .95, .26 1, .66 1, .8 .01`,
  });
  // Index 7 becomes "pu_tanchu08" with side 1 and i % 5 = 2. The padding gives the tenth its two
  // digits without a third.
  for (let i = 0; i < 10; i++) clips[`pu_tanchu${String(i + 1).padStart(2, '0')}`] = hop(i < 5 ? -1 : 1, i % 5);
  // Three paths for each side, ending 0, 6 and 12 from the middle, so 01 and 04 rise straight. The
  // lean is -6, -4 or -2 on both sides and does not mirror. The last height, -98, is that of the
  // other paths.
  for (let i = 0; i < 6; i++) {
    const side = i < 3 ? -1 : 1;
    clips[`hui_tanchu0${i + 1}`] = {
      seconds: 1.1,
      score: `
        shuzi.x 0 0, 1.1 ${side * (i % 3) * 6}
        shuzi.y 0 -20, .12 -58 out2, .9 -64, 1.1 -98
        shuzi.r 0 ${-6 + (i % 3) * 2}
        shuzi.s 0 .3, .09 1.35 out2, .2 .92, .28 1, .94 1, 1.1 .01`,
    };
  }
  clips.liao_tanchu01 = {
    seconds: 0.9,
    score: `
      shuzi.y 0 20, .2 -58 out2, .6 -62, .9 -98
      shuzi.s 0 .5, .14 1.15, .26 1, .72 1, .9 .01`,
  };
  // Builds the clip of a word on its ink. Most later times are shares of `seconds`, so a shorter
  // clip keeps its rhythm: with 1.1 s the word stands until 0.88 s and the ink begins to go at
  // 0.825 s. The ink lies nearer to the middle than the word: for a word at -70, -152 it is at
  // -14, -91.2.
  const mark = (picture: string, seconds: number, at: [x: number, y: number]): Keys => ({
    seconds,
    score: `
      ink 0 0, .05 .95, ${seconds * 0.75} .9, ${seconds} 0
      ink.s 0 .3, .1 1.06 out2, ${seconds} 1.1
      ink.x 0 ${at[0] * 0.2}
      ink.y 0 ${at[1] * 0.6}
      mark 0 1, ${seconds * 0.8} 1, ${seconds} 0
      mark.r 0 -16, .2 -9
      mark.x 0 ${at[0]}
      mark.y 0 ${at[1]}, ${seconds * 0.8} ${at[1] - 6}, ${seconds} ${at[1] - 40}`,
    pictures: { mark: picture, ink: borrow('look/splash.svg', 350, 200) },
    moves: { 'mark.s': pop(0) },
  });
  clips.hui_01 = mark(say('暴击', { size: 72, colour: '#ff8a5c', edge: [8, '#2a0806'] }), 1.1, [-70, -152]);
  clips.zhui_01 = mark(say('追击', { size: 50, colour: '#ffd98a', edge: [7, '#2a0806'] }), 0.9, [-50, -126]);
  // Healing has no word, just a soft green light behind its number.
  clips.liao_01 = {
    seconds: 0.9,
    pictures: { flash: 'glowdisc' },
    score: `
      flash 0 0, .1 .6, .5 0 #5fb592
      flash.s 0 .6, .5 1.5`,
  };
  // "shuzi" is a bone without a slot: nothing is drawn for it here, as the game hangs its own
  // number on it. A "-" leaves a slot empty until a clip brings a picture for it.
  return effect('ink root, flash root, mark root, shuzi root', 'ink -, flash -+, mark -', clips);
}

/**
 * Blows that land, over in 0.3 s: steel flashes, a fist shakes the air, venom splashes, claws tear. Everything is light, so
 * that both fighters stay in sight.
 */
function hits(): Figure {
  const sparks = spray('s', { count: 9, speed: [420, 900], life: [0.16, 0.28], gravity: 500, shrink: 0.5 });
  const drops = spray('d', { picture: 'fx-drip', count: 7, from: -160, to: -20, speed: [160, 380], life: [0.24, 0.3] });
  // The white of a blow: it reaches `size` after 0.05 s and has shrunk to half of it when it goes
  // out at 0.2 s. "du" has its own, shorter one, which does not turn.
  const flash = (size: number) => `
    blow 0 1, .1 1, .2 0
    blow.s 0 .3, .05 ${size} out2, .2 ${size * 0.5}
    blow.r 0 -8, .2 6`;
  // They tear one after another: claw i is fully lit at 0.02 + i × 0.02 s, that is at 0.02, 0.04
  // and 0.06, and all three are gone at 0.3 s.
  const claws = ['c0', 'c1', 'c2'];
  const clips: Record<string, Keys> = {
    dao: {
      seconds: 0.3,
      sparks: [sparks],
      score: `
        ${flash(1.15)}
        cut 0 0, .03 1, .2 0 #ffe0a8
        cut.r 0 -38
        cut.sx 0 .6, .06 3.4 out2, .2 3.8
        cut.sy 0 .16, .2 .03`,
    },
    quan: {
      seconds: 0.3,
      sparks: [sparks],
      score: `
        ${flash(0.75)}
        ring 0 .8, .08 .6, .22 0 #ffd9a0
        ring.s 0 .3, .22 1.5 out2`,
    },
    du: {
      seconds: 0.3,
      sparks: [drops],
      score: `
        blow 0 1, .08 1, .18 0 #d8f0a0
        blow.s 0 .3, .05 .8 out2, .18 .4
        ring 0 .6, .2 0 #a8d850
        ring.s 0 .4, .2 1.2 out2`,
    },
    zhua: {
      seconds: 0.3,
      sparks: [sparks],
      score: flash(0.6),
      slots: Object.fromEntries(
        claws.map((name, i) => [name, fade(`0 0, ${0.02 + i * 0.02} 1, .14 1, .3 0`, 'ffcf9a')]),
      ),
      moves: Object.fromEntries(
        claws.flatMap((name, i) => [[`${name}.sy`, `${i * 0.02} .1, ${0.07 + i * 0.02} 1.35 out2, .3 1.5`]]),
      ),
    },
  };
  const slots = [
    slot('ring', 'glowring', add),
    slot('cut', 'glowbar', add),
    ...claws.map((name) => slot(name, 'fx-claw', add)),
    slot('blow', 'fx-blow', add),
  ];
  // The three claws hang on "torn", so turning this one bone by 24 below slants them together and
  // keeps the distances between them.
  const bones = 'ring root, cut root, torn root, c0 torn -46 8, c1 torn 0 -8, c2 torn 46 4, blow root';
  // Taken from the slots themselves, so that a slot added above is known to `spoken` too.
  const names = slots.map(({ name }) => name);
  return onFighter(turned(effect(bones, slots, spoken(names, clips)), { torn: 24 }), 0.7);
}

/** Arts by their light: sword, frost, fire, venom, inner force. The stronger form of each ends in "_qi". */
const arts = { jian: 'fff0d0', han: 'a8dcff', huo: 'ffb070', du: 'c0f080', qi: 'd8b8ff' };
/**
 * Calls `make` twice for each art, so five colours give ten clips: "han" and "han_qi" share a8dcff
 * and differ in `strong`. Colours go without "#" here, as `fade` and `glow` get them; inside a
 * score the "#" has to be put before them.
 */
const byArt = (make: (colour: string, strong: boolean) => Keys) =>
  Object.fromEntries(
    Object.entries(arts).flatMap(([name, colour]) => [
      [name, make(colour, false)],
      [`${name}_qi`, make(colour, true)],
    ]),
  );

/**
 * Light gathers around the one who strikes; at "skill" he lets go, blades of light cross to the other and land with "hit";
 * "end" closes.
 */
function farSkill(): Figure {
  const away = 380;
  // All five exist in each clip, since the bones are shared. The weaker form uses the first three
  // and has to hide the others.
  const blades = ['b0', 'b1', 'b2', 'b3', 'b4'];
  // Its time of 1 s, like those of "flash.s" below, is written out and does not follow `far.hit`.
  // Whoever moves that beat has to move these as well.
  const dust = spray('d', { count: 5, time: 1, at: [away, -20], speed: [160, 380], life: [0.35, 0.6] });
  const motes = spray('m', {
    count: 5,
    time: 0.1,
    at: [0, -20],
    width: 90,
    from: -110,
    to: -70,
    speed: [80, 190],
    gravity: -60,
  });
  const cast = (colour: string, strong: boolean): Keys => {
    const count = strong ? 5 : 3;
    // Blades land 0.14 s apart: three end 0.28 s after the first hit, five 0.56 s after it. The
    // length of the clip and its "end" follow from the last one.
    const lands = blades.slice(0, count).map((_, i) => far.hit + i * 0.14);
    const last = lands.at(-1)!;
    // The flash dips to .1 just before each landing, peaks on it and sinks to .2 by 0.1 s later.
    // The next dip comes 0.12 s after the landing, so with less than that between two blades the
    // keys would run out of order.
    const slots: Keys['slots'] = {
      gather: fade('0 0, .35 .9, .55 1, .75 0', colour),
      ring: fade('0 .9, .5 .5, .55 0', colour),
      flash: fade(
        `0 0, ${lands.map((t) => `${t - 0.02} .1, ${t} .95, ${t + 0.1} .2`).join(', ')}, ${last + 0.34} 0`,
        colour,
      ),
    };
    const moves: Keys['moves'] = {
      'gather.s': '0 .4, .5 1.3, .75 .3',
      'ring.s': '0 2.2, .5 .4',
      'flash.s': '.96 .8, 1.04 2.4, 1.6 1.8',
    };
    // A blade lights up 0.34 s before it lands, so `far.hit` must be later than that. It flies for
    // the last 0.3 s: blade 1 goes from 38, -184 to 396, -32. Odd ones land a little behind the
    // target and even ones before it, at three heights, so that they do not all strike one point.
    // A blade without a landing gets no light and no path.
    blades.forEach((blade, i) => {
      const t = lands[i];
      slots[blade] = t ? fade(`0 0, ${t - 0.34} 0, ${t - 0.26} 1, ${t} 1, ${t + 0.1} 0`, colour) : fade('0 0');
      if (!t) return;
      moves[`${blade}.x`] = `${t - 0.3} ${30 + i * 8}, ${t} ${away + (i % 2 ? 16 : -12)} in2`;
      moves[`${blade}.y`] = `${t - 0.3} ${-170 - i * 14}, ${t} ${-16 - (i % 3) * 16} in2`;
      moves[`${blade}.r`] = '0 28';
    });
    // There is one "hit" for each blade, so the weaker form reports three and the stronger five.
    // "end" comes 0.3 s before the clip is over, while dust may still be in the air.
    const events = `${far.release} skill, ${lands.map((t) => `${t} hit`).join(', ')}, ${last + 0.34} end`;
    return { seconds: last + 0.64, events, slots, moves, sparks: [dust, motes] };
  };
  const bones = `gather root 0 -40, ring root 0 -40, flash root ${away} -20, ${blades.map((blade) => `${blade} root`).join(', ')}`;
  const pictures = [
    slot('ring', 'glowring', add),
    slot('gather', 'glowdisc', add),
    ...blades.map((blade) => slot(blade, 'fx-comet', add)),
    slot('flash', 'fx-star', add),
  ];
  return onFighter(large(effect(bones, pictures, byArt(cast)), Object.fromEntries(blades.map((blade) => [blade, 2]))));
}

/** Beside the opponent, whom the fighter has reached at "skill": three cuts, each where and when his weapon is. */
function closeSkill(): Figure {
  // The distance below is divided by this because `onFighter` enlarges the whole figure by it
  // again, places included. Without the division the cuts would land beyond the opponent.
  const size = 1.7;
  // Figures are drawn at 1.25.
  const there = Math.round((1.25 * reach) / size);
  // The three arcs are bound to exactly three beats, while the flash and the events go through the
  // whole list. Another number of hits needs other arcs as well.
  const [first, second, last] = near.hits;
  const dust = spray('d', {
    count: 7,
    time: last,
    at: [there + 80, -20],
    speed: [180, 420],
    life: [0.35, 0.6],
  });
  // An arc is dark until 0.05 s before its beat, full on it and gone 0.24 s after it. The turns in
  // the score run over the same span, so the arc sweeps while it can be seen.
  const cut = (t: number, colour: string) => fade(`0 0, ${t - 0.05} 0, ${t} 1, ${t + 0.08} .9, ${t + 0.24} 0`, colour);
  // Both forms cut alike; the stronger one differs in the flash at the last hit, which swells to
  // 2.4 instead of 1.6. The flash goes out 0.12 s after each beat and is held dark until 0.02 s
  // before the next, so beats need more than 0.14 s between them.
  const strike = (colour: string, strong: boolean): Keys => ({
    seconds: near.end + 0.3,
    events: `${near.release} skill, ${near.hits.map((t) => `${t} hit`).join(', ')}, ${near.end} end`,
    score: `
      flash 0 0, ${near.hits.map((t) => `${t - 0.02} 0, ${t} 1, ${t + 0.12} 0`).join(', ')} #${colour}
      c0.r ${first - 0.05} -80, ${first + 0.06} 10 out2, ${first + 0.24} 24
      c1.r ${second - 0.05} 130, ${second + 0.06} 30 out2, ${second + 0.24} 10
      c2.r ${last - 0.05} -60, ${last + 0.06} 20 out2, ${last + 0.24} 34`,
    slots: { c0: cut(first, colour), c1: cut(second, colour), c2: cut(last, colour) },
    moves: {
      'flash.s': strong
        ? `${last} 1.2, ${last + 0.08} 2.4, ${last + 0.2} 1.5`
        : `${last} .8, ${last + 0.08} 1.6, ${last + 0.2} 1`,
    },
    sparks: [dust],
  });
  const arcs = ['c0', 'c1', 'c2'].map((name) => slot(name, 'fx-arc', add));
  const at = (x: number, y: number) => `root ${there + x} ${y}`;
  return onFighter(
    effect(
      `c0 ${at(60, -20)}, c1 ${at(60, -20)}, c2 ${at(60, -30)}, flash ${at(90, -20)}`,
      [...arcs, slot('flash', 'fx-star', add)],
      byArt(strike),
    ),
    size,
  );
}

/** Flames, frost, venom: something rises around a fighter as long as a buff lasts. */
function auras(): Figure {
  // `colour` lights the glow on the ground and `tint` the rising pieces, which take `colour` if
  // nothing else is said. The flame is a picture with colours of its own, so its tint is white and
  // leaves them as they are.
  const kinds: Record<string, { colour: string; picture: string; size: number; tint?: string; turn?: number }> = {
    huo: { colour: 'ff9a4a', picture: borrow('look/icons.svg#flame', 64), tint: 'ffffff', size: 0.75 },
    bing: { colour: '9fd8ff', picture: 'fx-streak', size: 2.2, turn: 90 },
    du: { colour: 'c9e06a', picture: 'fx-bubble', size: 1 },
  };
  const names = Array.from({ length: 7 }, (_, i) => `p${i}`);
  // The light of piece i, a seventh of the way ahead of the one before it. It is 0 at the bottom
  // and at the top, so nobody sees a piece jump back down when its way begins anew.
  const height = (i: number, share: number) => Math.sin(Math.PI * ((share + i / 7) % 1));
  // Scatters the pieces without chance, the same in each clip: -54, -17, 20, -51, -14, 23, -48.
  const place = (i: number) => -54 + ((i * 37) % 108);
  // Sets the place, size and angle of all pieces for one moment, given as the share of the loop
  // that has passed.
  const rise = (c: Record<string, number>, share: number, size: number, turn: number) =>
    names.forEach((name, i) => {
      const u = (share + i / 7) % 1;
      // What burns may kneel: flames lick up his body and do not leave it.
      c[`${name}.y`] = -150 * u;
      // Sways a little and draws in towards the middle: a piece that starts at -54 has come 13.5
      // inwards when it is halfway up, and 27 at the top.
      c[`${name}.x`] = 8 * Math.sin(u * 7 + i) - 0.5 * place(i) * u;
      c[`${name}.s`] = (0.5 + 0.9 * height(i, share)) * size;
      c[`${name}.r`] = turn;
    });
  const clips = Object.entries(kinds).flatMap(
    ([kind, { colour, picture, size, tint = colour, turn = 0 }]): [string, Keys][] => {
      // Each clip hangs its own picture into the shared slots, which hold a streak by default.
      const all = (light: (i: number) => ReturnType<typeof fade>) =>
        Object.fromEntries(
          names.map((name, i) => [name, { picture: [[0, picture]] as [number, string][], ...light(i) }]),
        );
      // Fades the aura in or out while the pieces stand still where the loop has them at its
      // beginning. Their light is scaled from `height(i, 0)`, so "_start" ends with the pieces
      // just as the loop takes them over.
      const change = (from: number, to: number): Keys => ({
        seconds: 0.35,
        score: `
      base 0 ${from}, .35 ${to} #${colour}`,
        slots: { ...all((i) => fade(`0 ${height(i, 0) * from}, .35 ${height(i, 0) * to}`, tint)) },
        also: (c) => rise(c, 0, size, turn),
      });
      const idle: Keys = {
        seconds: 1.6,
        loop: true,
        slots: {
          base: glow(1.6, 6, (share) => 0.5 + 0.12 * wave(share), colour),
          ...all((i) => glow(1.6, 12, (share) => height(i, share), tint)),
        },
        also: (c, _, share) => rise(c, share, size, turn),
      };
      return [
        [`${kind}_start`, change(0, 1)],
        [kind, idle],
        [`${kind}_end`, change(1, 0)],
      ];
    },
  );
  // Doubled here and halved by the game, 198 below the chest comes out about at the fighter's
  // feet, from where the pieces rise.
  const bones = `base root 0 198, ${names.map((name, i) => `${name} root ${place(i)} 196`).join(', ')}`;
  return onFighter(
    effect(
      bones,
      [slot('base', 'fx-base', add), ...names.map((name) => slot(name, 'fx-streak'))],
      Object.fromEntries(clips),
    ),
  );
}

function stun(): Figure {
  const source = figure('fx_stun');
  const { idle } = source.clips;
  // The turning of the stars, pressed into 0.3 s, while the root grows or shrinks. Its own track
  // takes the place of anything that "idle" does with the root; the other bones keep their
  // movement.
  const swelling = (from: number, to: number): Clip => ({
    ...retime({ ...idle, loop: false }, 0.3),
    bones: {
      ...retime(idle, 0.3).bones,
      root: {
        scale: track(`0 ${from} ${from}, .3 ${to} ${to}`),
      },
    },
  });
  // The event at 0 s bears the name of a clip in `headTexts`, with "txt_" before it.
  const clips = { start: withEvents(swelling(0.1, 1), [0, 'txt_Fx_buff_237xuanyun']), idle, end: swelling(1, 0.1) };
  return onFighter(moved(only(source, clips), -230));
}

/** A dodge leaves a gust behind, a parry rings. */
const gust = () =>
  onFighter(
    effect(
      'a root 0 -60, b root 0 -10, c root 0 40',
      ['a', 'b', 'c'].map((name) => slot(name, 'glowbar', add)),
      {
        start: {
          seconds: 0.4,
          slots: Object.fromEntries(
            ['a', 'b', 'c'].map((name, i) => [name, fade(`0 0, ${0.05 + i * 0.04} .6, .4 0`, 'c8e8e0')]),
          ),
          moves: Object.fromEntries(
            ['a', 'b', 'c'].flatMap((name, i) => [
              [`${name}.x`, keys(`${i * 0.03} 50, .4 -110`)],
              [`${name}.sy`, keys('0 .14, .4 .05')],
              [`${name}.sx`, keys('0 .4, .2 1.3, .4 .8')],
            ]),
          ),
        },
      },
    ),
  );
const clang = () => {
  // The sparks fly from 60, -20, which is also where the ring and the star hang. The three places
  // have to move together.
  const sparks = spray('s', { count: 8, at: [60, -20], from: -150, to: 30, speed: [200, 460], life: [0.2, 0.4] });
  const start: Keys = {
    seconds: 0.45,
    sparks: [sparks],
    score: `
      star 0 1, .12 1, .3 0
      ring 0 .9, .35 0
      star.s 0 .4, .06 1.1, .3 .5
      ring.s 0 .2, .35 .9`,
  };
  return onFighter(effect('ring root 60 -20, star root 60 -20', 'ring fx-ring+, star fx-star+', { start }), 1.5);
};

/** The full-screen banner before a battle: the ink falls, two blades cross, and the curtain opens. */
function banner(): Figure {
  const words = { size: 200, colour: '#ffdc90', edge: [14, '#2a0806'] as [number, string] };
  const [left, right] = [say('对', words), say('决', words)];
  // Holds the blades at the angles with which "begin" ends and from which "start" goes on. Other
  // numbers here would make them jump between the clips.
  const still = { 'left.r': '0 0', 'sword1.r': '0 -128', 'sword2.r': '0 128' } as Keys['moves'];
  // Moves both halves of the curtain; 1 is wide open, 700 away from their places, and 0 is closed.
  // "begin" goes from 1 to 0, while the texts about realms go from 1 to 1 and so keep it out of
  // sight.
  const curtain = (time: number, from: number, to: number): Keys['moves'] => ({
    'top.y': `0 ${from * -700}, ${time} ${to * -700} in1.6`,
    'low.y': `0 ${from * 700}, ${time} ${to * 700} in1.6`,
  });
  // Bursts at 0.42 s, when words and blades arrive in "begin". The other spray belongs to "start",
  // where all begins to part at 0.1 s.
  const sparks = spray('s', { count: 14, time: 0.42, speed: [300, 900], life: [0.4, 0.8] });
  const spread = spray('t', { count: 12, time: 0.1, speed: [300, 900], life: [0.4, 0.7] });
  // Uses `cleared` from further down. That works because it is called later, when the clips are
  // put together.
  const suppressed = (text: string): Keys => ({
    seconds: 1.4,
    slots: {
      ...cleared,
      note: {
        picture: [[0, say(text, { size: 96, colour: '#ff8a5c', edge: [10, '#2a0806'] })]],
        ...fade('0 1, 1.1 1, 1.4 0'),
      },
    },
    moves: { 'note.s': pop(0), ...curtain(0.1, 1, 1) },
  });
  // Hides all slots but "note". A slot added to the banner belongs into this list too, or it shows
  // up behind the texts about realms.
  const cleared = Object.fromEntries(
    ['left', 'right', 'sword1', 'sword2', 'flash', 'top', 'low'].map((name) => [name, fade('0 0')]),
  );
  // Hides the imported `figure` for the whole of this function, so finished figures cannot be
  // fetched by that name in here.
  const figure = effect(
    'top root 0 -360, low root 0 360, flash root, sword1 root -110 120, sword2 root 110 120, left root -118 -10, right root 118 10, note root',
    [
      slot('top', 'plain'),
      slot('low', 'plain'),
      slot('sword1', 'hj_09'),
      slot('sword2', 'hj_08'),
      slot('flash', 'glowdisc', add),
      slot('left', left),
      slot('right', right),
      slot('note', null),
    ],
    {
      begin: {
        seconds: 0.8,
        sparks: [sparks],
        score: `
          flash 0 0, .4 0, .44 1, .8 .35 #ffb45a
          left.x 0 -600, .42 0 in2
          right.x 0 600, .42 0 in2
          left.s .42 1, .5 1.16, .64 1
          right.s .42 1, .5 1.16, .64 1
          sword1.r 0 -230, .42 -128 in2
          sword2.r 0 230, .42 128 in2
          flash.s .4 1, .5 6, .8 4`,
        slots: { ...dark },
        moves: { ...curtain(0.24, 1, 0) },
      },
      idle: {
        seconds: 1.6,
        loop: true,
        slots: { ...dark, flash: glow(1.6, 6, (share) => 0.35 + 0.08 * wave(share), 'ffb45a') },
        score: `
          left.y 0 0, .8 -5
          right.y 0 0, .8 5
          flash.s 0 4`,
        moves: { ...still },
      },
      start: {
        seconds: 0.7,
        sparks: [spread],
        score: `
          left 0 1, .4 1, .6 0
          right 0 1, .4 1, .6 0
          sword1 0 1, .3 0
          sword2 0 1, .3 0
          flash 0 .35, .1 1, .5 0 #ffb45a
          top.y .1 0, .65 -800 in1.6
          low.y .1 0, .65 800 in1.6
          left.x .1 0, .6 -560 in1.6
          right.x .1 0, .6 560 in1.6
          sword1.r 0 -128, .3 -190
          sword2.r 0 128, .3 190
          flash.s 0 4, .1 8, .5 2`,
        slots: { ...dark },
      },
      jinj_beiyazhi: suppressed('境界被压制'),
      jinj_yazih: suppressed('境界压制'),
    },
  );
  return large(figure, { top: 19, low: 19, sword1: 2.4, sword2: 2.4 });
}
/**
 * Colours the plain picture of both halves nearly black and fully opaque. It stands below
 * `banner`, which reads it when it is called and not before.
 */
const dark = {
  top: { colour: [[0, '0a0b10ff']] as [number, string][] },
  low: { colour: [[0, '0a0b10ff']] as [number, string][] },
};

export const ART_NAMES = 'assets/resources/config/KungFuEffect.json';

/** The names of the arts that are cast, as banners; the ring under the name grows with the rank ("chong00" and up). */
function artNames(): Figure {
  const table = join(ROOT, ART_NAMES);
  // Without the table there are no clips for single arts, but "idle" and the ranks are still
  // drawn.
  const rows: { id: number | string; name: string; resAni?: unknown }[] = existsSync(table)
    ? JSON.parse(readFileSync(table, 'utf8'))
    : [];
  // The name pops up on its band, a gleam runs across from left to right between 0.3 and 0.7 s,
  // and from 1.2 s on all of it fades.
  const name = (text: string): Keys => ({
    seconds: 1.5,
    pictures: { name: say(text, { size: 64, colour: '#ffdc90', edge: [7, '#2a0806'] }) },
    score: `
      band 0 0, .12 1, 1.2 1, 1.5 0
      band.sx 0 .2, .16 1.06, .26 1
      name 0 0, .08 1, 1.2 1, 1.5 0
      name.s ${pop(0.06)}
      gleam 0 0, .3 0, .36 .7, .7 0
      gleam.x .3 -200, .7 200`,
  });
  const stars = { face: 'Song', size: 18, edge: [4, '#160a07'] } as const;
  // Clips that show a row of marks in the colour of the rank and nothing else: one for "chong00",
  // three for "chong02", and no more than seven from "chong06" on. `edge` is copied because `as
  // const` has made it read-only.
  const ranks = qualities.map((colour, i): [string, Keys] => {
    const picture = say('◆'.repeat(Math.min(i + 1, 7)), { ...stars, edge: [...stars.edge], colour: `#${colour}` });
    return [`chong0${i}`, { seconds: 1.5, pictures: { stars: picture }, score: 'stars 0 0, .2 1, 1.2 1, 1.5 0' }];
  });
  // Rows without `resAni` get no clip. The id becomes the clip's name, and of two rows with one id
  // the later counts.
  const clips = rows.filter(({ resAni }) => resAni).map((row): [string, Keys] => [String(row.id), name(row.name)]);
  return effect(
    'band root, gleam band, name root, stars root 0 44',
    'band ribbon, gleam sweepbeam+, name -, stars -',
    Object.fromEntries([['idle', name('绝学')], ...clips, ...ranks]),
  );
}

/** The gauge of an art: it fills, glows, and is spent. */
function gauge(): Figure {
  // Two sprays with names of their own, since both become parts of the same figure: the first
  // belongs to "full", the second to "used". The ring ends "full" at .9 of its size, and "idle"
  // and "used" begin there, so that it does not jump.
  const sparks = spray('s', { count: 8, speed: [90, 240], life: [0.3, 0.5], gravity: 200 });
  const spent = spray('t', { count: 8, speed: [120, 320], life: [0.3, 0.5], gravity: 200 });
  return effect('ring root, disc root', 'disc glowdisc+, ring glowring+', {
    full: {
      seconds: 0.5,
      sparks: [sparks],
      score: `
        ring 0 1, .5 .5 #ffbc48
        disc 0 .9, .5 .25 #ffbc48
        ring.s 0 .3, .2 1.2, .5 .9
        disc.s 0 .4, .14 1.2, .5 .9`,
    },
    idle: {
      seconds: 1.4,
      loop: true,
      slots: {
        ring: glow(1.4, 6, (share) => 0.5 + 0.2 * wave(share), 'ffbc48'),
        disc: glow(1.4, 6, (share) => 0.25 + 0.08 * wave(share), 'ffbc48'),
      },
      score: `
        ring.s 0 .9, .7 .97
        disc.s 0 .9`,
    },
    used: {
      seconds: 0.45,
      sparks: [spent],
      score: `
        ring 0 .9, .45 0 #fff3c4
        disc 0 1, .3 0 #fff3c4
        ring.s 0 .9, .45 1.8
        disc.s 0 .9, .3 1.5`,
    },
  });
}

/** A bell that comes down and rings; as long as it holds it hardly hides the fight. */
function guard(): Figure {
  const source = figure('fx_shield');
  const { start, idle } = source.clips;
  // White with an alpha of 0x30, which is 48 of 255 or about a fifth.
  const faint: [number, string] = [0, 'ffffff30'];
  const parts = ['bell', 'knob', 'base'];
  // Adds one more key to the light of each part, at 1.3 s, where the lengthened "start" now ends.
  // The bell thus sinks to the faintness that "idle" holds from its first moment. Each of the
  // three parts needs a colour track in "start", and its last key must come before 1.3 s.
  const fading = parts.map((name) => [name, { colour: [...start.slots[name].colour!, [1.3, faint[1]]] }]);
  const clips: Figure['clips'] = {
    ...source.clips,
    start: { ...start, seconds: 1.3, slots: { ...start.slots, ...Object.fromEntries(fading) } },
    idle: {
      ...idle,
      slots: { ...idle.slots, ...Object.fromEntries(parts.map((name) => [name, { colour: [faint] }])) },
    },
  };
  // The shift is applied after the sizing, so it stays 400: halved by the game it makes 200, the
  // height of the chest, and brings a figure drawn from the ground back down to it. `heal` does
  // the same.
  return moved(sized({ ...source, clips }, 1.8), 400);
}
const heal = () => moved(sized(figure('fx_heal'), 2), 400);

/**
 * Numbers and banner stand here under two paths each, made by the same function, so a change to it
 * reaches both.
 */
export const battle: Record<string, () => Figure> = {
  'skillEffect/Fx_buff_zi': headText,
  'skillEffect/Fx_buff_shanbi': gust,
  'skillEffect/Fx_buff_zhaojia': clang,
  'skillEffect/Fx_buff_237xuanyun': stun,
  'skillEffect/Fx_buff_hudun': guard,
  'skillEffect/Fx_buff_liaoshang': heal,
  'skillEffect/Fx_buff_huanrao': auras,
  'skillEffect/Fx_hit': hits,
  'skillEffect/Fx_skill': farSkill,
  'skillEffect/Fx_skill_jinshen': closeSkill,
  'effect/Fx_ui_zhandoushuzi': numbers,
  'effect_jt/Fx_ui_zhandoushuzi_jt': numbers,
  'effect/Fx_ui_zhandouzi': banner,
  'effect_jt/Fx_ui_zhandouzi_jt': banner,
  'effect/Fx_ui_nengliang': gauge,
};

/** All arts have their names here: half of what a battle shows. */
export const names = {
  'skillEffect/Fx_hanzhao': artNames,
  'skillEffect/Fx_hanzhao_jt': artNames,
};
