import { crackers as bursts } from './beats.ts';
import {
  type Clip,
  cut,
  type Figure,
  figure,
  hasten,
  marked,
  add as put,
  rename,
  retime,
  tint,
  together,
} from './figure.ts';
import { byName, gold, levels } from './lights.ts';
import { add, effect, fade, glow, type Keys, large, only, pop, qualities, slot, spray, track, wave } from './motion.ts';
import { borrow, say } from './pictures.ts';

/** The reward box; a number hangs on the bone "zi". */
export function rewardBox(clips: Record<string, string>): Figure {
  const source = figure('box');
  const bones = [
    ...source.bones,
    { name: 'Fx_icon', parent: 'box', x: 0, y: 0 },
    { name: 'zi', parent: 'Fx_icon', x: 0, y: 20 },
  ];
  return only({ ...source, bones }, clips);
}

/** The new piece lies there so many seconds after the forging began: half of the table's `forgeBaseParams`. */
const forged = 0.8;
/** So much faster than drawn the game plays the blow. */
const forgePace = 1.5;

/** A blow on an anvil of its own, with the sound of the forge: the steel glows up, and sparks fly when the piece is there. */
export function forge(): Figure {
  const source = figure('anvil');
  const { start, idle } = source.clips;
  const [[hit]] = start.events!;
  const moment = forged * forgePace;
  const strike = hasten(rename(start, { hit: 'sd_datie' }), [
    [hit, moment],
    [start.seconds, moment + start.seconds - hit],
  ]);
  const white = strike.slots.white.colour!.with(1, [moment, 'ffffff80']);
  return only(source, {
    idle,
    start: { ...strike, slots: { ...strike.slots, white: { colour: white } }, next: 'idle' },
  });
}

/** Light on the round anvil button: it breathes, flares, and throws sparks in time with the smith. */
export function anvilButton(): Figure {
  const flare = spray('s', {
    count: 12,
    at: [6, -26],
    from: -165,
    to: -15,
    speed: [420, 900],
    life: [0.1, 0.15],
  });
  const blow = spray('t', {
    count: 9,
    time: 0.93,
    at: [6, -26],
    from: -165,
    to: -15,
    speed: [160, 360],
    life: [0.35, 0.6],
  });
  const swords = Array.from({ length: 13 }, (_, i) => `hj_${String(i).padStart(2, '0')}`);
  const tints = 'ffd27a d8d8e0 ffffff 9fd0ff c8c8e0 9fe0bd ffb27a d0b0ff ffc060 ffe890 ffffff ff9a8a ffc8f0'.split(' ');
  const worn = (i: number): Keys => ({
    seconds: 2,
    loop: true,
    pictures: { blade: 'glowdisc' },
    slots: { blade: glow(2, 6, (share) => 0.5 + 0.15 * wave(share), tints[i]) },
    score: `
      blade.sx 0 .9, 1 .96
      blade.sy 0 .16, 1 .2`,
  });
  return effect('halo root, blade root 8 -25, star root 6 -26', 'halo glowring+, blade -+, star fx-star+', {
    idle: {
      seconds: 2.4,
      loop: true,
      score: `
          star 0 0
          halo.s 0 1.85, 1.2 1.92`,
      slots: { halo: glow(2.4, 6, (share) => 0.45 + 0.15 * wave(share), gold) },
    },
    // The smith waits for its end, and the player for him.
    start: {
      seconds: 0.15,
      sparks: [flare],
      score: `
          halo 0 .5, .06 1, .15 .7 #${gold}
          star 0 0, .03 1, .15 0
          halo.s 0 1.85, .07 2.05, .15 1.95
          star.s 0 .4, .06 .9, .15 .5`,
    },
    zidong: {
      seconds: 1.6,
      loop: true,
      events: [[0.93, 'sd_datie']],
      sparks: [blow],
      score: `
          halo 0 .55, .9 .5, .95 1, 1.6 .55 #${gold}
          star 0 0, .91 0, .94 1, 1.08 0
          halo.s 0 1.88, .93 1.86, 1 1.96
          star.s .9 .4, .96 .85, 1.08 .4`,
    },
    ...byName(swords, (_, i) => worn(i)),
  });
}

/** The realm's plaque on the home screen. What hangs on the last bones is the game's: buttons, texts, an ornament. */
export function plaque(): Figure {
  const source = figure('plaque');
  const pinned: [name: string, parent: string, y: number][] = [
    ['境界按钮', 'btn1', 0],
    ['等级按钮', 'btn2', 0],
    ['等级名称', 'level', 0],
    ['境界名称', 'realm', 0],
    ['配饰', 'board', 8],
  ];
  const bones = [...source.bones, ...pinned.map(([name, parent, y]) => ({ name, parent, x: 0, y }))];
  const { idle, rankup } = source.clips;
  const calm: Clip = { ...idle, loop: false };
  const raised = { ...rename(rankup, { swap: 'start' }), next: 'daiji01' };
  const light = landing(0.79, 1.02);
  return {
    ...put({ ...source, bones }, light),
    clips: {
      daiji01: { ...together(calm, light.clips.none), next: 'daiji02' },
      daiji02: { ...together(retime(calm, 6), light.clips.none), next: 'daiji01' },
      shengji: together(retime(raised, 1.7), light.clips.level),
      tupo: together(raised, light.clips.realm),
    },
  };
}

/** Light where the plaque drops into its chains: jade sparks from the tab of the level, a blaze for a new realm. */
function landing(level: number, realm: number): Figure {
  const sparks = (mark: string, time: number, y: number, more: object) =>
    spray(mark, { time, at: [0, y], width: 110, from: -175, to: -5, life: [0.45, 0.8], ...more });
  const none: Keys = {
    seconds: 1,
    score: `
      star 0 0
      halo 0 0`,
  };
  const flare = (at: number, size: number, colour: string): Keys => ({
    seconds: at + 0.6,
    score: `
      star 0 0, ${at - 0.02} 0, ${at} 1, ${at + 0.22} 0
      halo 0 0, ${at - 0.02} 0, ${at + 0.04} .9, ${at + 0.6} 0 #${colour}
      star.s ${at - 0.02} .4, ${at + 0.06} ${size}, ${at + 0.22} .5
      star.r ${at - 0.02} -10, ${at + 0.22} 20
      halo.s ${at - 0.02} 1, ${at + 0.16} ${size * 2}, ${at + 0.6} ${size * 2.4}`,
  });
  const jade = sparks('j', level, 216, { count: 12, speed: [180, 460], colour: 'c8ffe4' });
  const gold1 = sparks('g', realm, 20, { count: 16, speed: [260, 640] });
  const gold2 = sparks('h', realm + 0.05, 200, { count: 12, speed: [160, 420], from: -200, to: 20 });
  return marked(
    effect('halo root 0 110, star root 0 110', 'halo glowdisc+, star fx-star+', {
      none,
      level: { ...flare(level, 1.1, '9fe0bd'), sparks: [jade], moves: { 'star.y': '0 106', 'halo.y': '0 106' } },
      realm: { ...flare(realm, 2.4, gold), sparks: [gold1, gold2] },
    }),
    'light-',
  );
}

/**
 * The old power stands on "zi01". A rise on "zi02" strikes it from below like a hammer, a loss on "zi03" falls off. Texts
 * cannot fade with the ribbon, so it folds up.
 */
export function power(): Figure {
  const struck = 0.76;
  const sparks = (mark: string, count: number, time: number, speed: [number, number]) =>
    spray(mark, { count, time, at: [30, -14], width: 120, from: -168, to: -12, speed, life: [0.4, 0.75] });
  const ribbon = (seconds: number) => `
    band 0 0, .06 1
    word 0 0, .14 0, .2 1
    band.sx 0 .1, .14 1.06 out1.4, .24 1
    band.sy 0 1, ${seconds - 0.16} 1, ${seconds - 0.1} 1.1, ${seconds} 0 in1.6
    zi01.s .2 .5, .32 1.12, .42 1`;
  const rise: Keys = {
    seconds: 2,
    events: [
      [0.2, 'show'],
      [0.72, 'change'],
    ],
    sparks: [sparks('a', 14, struck, [320, 720]), sparks('b', 8, struck + 0.06, [160, 380])],
    score: `${ribbon(2)}, .72 1, ${struck} .86, .84 1.42, .96 .96, 1.06 1
      halo 0 0, .74 0, ${struck} 1, 1.5 .25, 1.8 0 #${gold}
      star 0 0, .74 0, ${struck} 1, .96 0
      gleam 0 0, .94 0, 1 .9, 1.34 0 #ffe28a
      halo.sx 0 1, ${struck} 2.6, .9 4.6, 2 4
      halo.sy 0 .6, ${struck} 1.2, .9 2, 2 1.6
      star.s .74 .5, .82 2.2, .96 .6
      star.r .74 0, .96 30
      gleam.x .94 -220, 1.34 220
      band.y 0 0, .72 0, ${struck} 9, .82 -7, .9 3, .98 0
      zi02.y .2 44, .36 -8, .46 0, .58 0, .68 14, ${struck} -64 in2
      zi02.s .2 .3, .34 1.25, .46 1, .68 1.12, ${struck} .7`,
    moves: { 'word.s': pop(0.14) },
  };
  const fall: Keys = {
    seconds: 1.6,
    events: [
      [0.2, 'show'],
      [0.7, 'change'],
    ],
    score: `${ribbon(1.6)}, .7 1, .8 .86, 1 1
      halo 0 0
      star 0 0
      gleam 0 0
      band.r 0 0, .7 0, .8 1.6, .94 -.8, 1.06 0
      zi03.y .2 -30, .36 4, .46 0, .7 0, .84 60 in2`,
    moves: { 'word.s': pop(0.14) },
  };
  const bones =
    'halo root 30 0, band root, gleam band, word band -182 0, zi01 band 30 0, zi02 band 30 74, zi03 band 30 74, star root 30 0';
  return effect(
    bones,
    [
      slot('halo', 'glowdisc', add),
      slot('band', 'ribbon'),
      slot('gleam', 'sweepbeam', add),
      slot('word', say('战力', { size: 40, colour: '#ffdc90', edge: [6, '#2a0806'] })),
      slot('star', 'fx-star', add),
    ],
    { xia: fall, shang: rise },
  );
}

/** Frames around a head; the colour says how rare. */
export function headFrame(image: string, colour: string): Figure {
  const lit = (alpha: number, seconds: number): Keys => ({
    seconds,
    loop: true,
    score: `
      glint 0 0, ${seconds * 0.3} 0, ${seconds * 0.4} 1, ${seconds * 0.52} 0
      light.s 0 1.12
      glint.s ${seconds * 0.3} .2, ${seconds * 0.4} 1, ${seconds * 0.52} .3
      glint.r ${seconds * 0.3} 0, ${seconds * 0.52} 60`,
    slots: { light: glow(seconds, 6, (share) => alpha + alpha * 0.4 * wave(share), colour) },
  });
  const still = (shade: string): Keys => ({
    seconds: 1,
    loop: true,
    score: `
      light 0 0
      glint 0 0`,
    slots: { frame: { colour: [[0, `${shade}ff`]] } },
  });
  return effect(
    'light root, frame root, glint root 50 -50',
    [slot('light', 'glowring', add), slot('frame', borrow(image, 132)), slot('glint', 'fx-glint', add)],
    { idle: lit(0.12, 3), start: lit(0.3, 2.2), unavailable: still('6a6264'), start_wujinjie: still('ffffff') },
  );
}

/** Coins out of a sold piece; "show" is when the counter may run. */
export const coins = () => {
  const thrown = spray('c', {
    picture: 'coin',
    blend: '',
    count: 12,
    time: 0.05,
    from: -150,
    to: -30,
    speed: [260, 520],
    life: [0.5, 0.8],
    gravity: 1300,
    spin: 500,
    shrink: 0.7,
  });
  return effect('disc root', 'disc glowdisc+', {
    start: {
      seconds: 0.9,
      events: '.08 coin, .35 show',
      sparks: [thrown],
      score: `
        disc 0 .9, .4 0 #${gold}
        disc.s 0 .4, .14 1.2, .4 .9`,
    },
  });
};

/** The five inner armours, which hang in their light. */
export function armours(): Figure {
  const colours = ['b8b0ac', '9fe0b0', '9fd0ff', 'd0b0ff', 'ffc070'];
  const sparks = spray('s', { count: 10, time: 0.5, speed: [200, 460], life: [0.4, 0.7] });
  const clips = colours.flatMap((colour, i) => {
    const pictures = { plate: borrow(`icons/equip-worn.svg#equip_armour_${i + 1}`, 150) };
    const name = `pai0${i + 1}`;
    const idle: Keys = {
      seconds: 3,
      loop: true,
      score: `
        ring 0 0
        light.s 0 1.5`,
      pictures,
      slots: { light: glow(3, 6, (share) => 0.25 + 0.1 * wave(share), colour) },
      moves: { 'plate.r': '0 -1.5, 1.5 1.5' },
    };
    const raise: Keys = {
      seconds: 0.8,
      next: `${name}_idle`,
      score: `
        light 0 .25, .2 1, .8 .25 #${colour}
        ring 0 .9, .5 0 #${colour}
        plate.s 0 1, .14 1.14, .3 .98, .44 1
        plate.r 0 -1.5
        light.s 0 1.5, .2 2, .8 1.5
        ring.s 0 .6, .5 2`,
      pictures,
    };
    const turn: Keys = {
      seconds: 1.4,
      next: `${name}_idle`,
      sparks: [sparks],
      score: `
        light 0 .25, .5 1, 1.4 .25 #${colour}
        ring 0 0, .48 0, .52 1, 1.1 0 #${colour}
        plate.sx 0 1, .14 .03, .26 1, .38 .03, .5 1.15, .66 .97, .8 1
        plate.y 0 0, .3 -30, .5 6 in2, .62 0
        plate.r 0 -1.5
        light.s 0 1.5, .54 2.8, 1.4 1.5
        ring.s .48 .6, 1.1 2.8`,
      pictures,
    };
    return [
      [`${name}_idle`, idle],
      [`${name}_shenji`, raise],
      [`${name}_jinjjie`, turn],
    ] as [string, Keys][];
  });
  return effect(
    'light root, ring root, plate root',
    'light glowdisc+, plate -, ring glowring+',
    Object.fromEntries(clips),
  );
}

/** The door of the alley: two leaves, light behind them. */
export function door(colour: string): Figure {
  const open = (seconds: number): Keys => ({
    seconds,
    events: [[seconds * 0.7, 'show']],
    score: `
      light 0 0, .2 .6, ${seconds * 0.6} 1, ${seconds} .7 #${gold}
      left.sx 0 1, .16 .96, ${seconds * 0.8} .1 out1.4, ${seconds} .13
      right.sx 0 -1, .16 -.96, ${seconds * 0.8} -.1 out1.4, ${seconds} -.13
      light.s 0 3, ${seconds} 3.6`,
  });
  const source = effect(
    'light root 0 -270, left root -210 0, right root 210 0',
    'light glowdisc+, left doorleaf, right doorleaf',
    {
      idle: {
        seconds: 3,
        loop: true,
        slots: { light: glow(3, 6, (share) => 0.3 + 0.1 * wave(share), gold) },
        score: `
          light.s 0 3
          right.sx 0 -1
          left.sx 0 1`,
      },
      open: open(1),
      open2: open(0.8),
    },
  );
  return tint(source, colour, ['left', 'right']);
}

export function firecrackers(): Figure {
  const all = Array.from({ length: 8 }, (_, i) => `k${i}`);
  const bang = (at: number[]): Keys => {
    const seconds = bursts.end;
    const time = at[Math.floor(at.length / 2)];
    const gone = (i: number) => at[Math.floor((i * at.length) / all.length)];
    return {
      seconds,
      events: at.map((time) => [time, 'cracker']),
      sparks: [
        spray(`s${at.length}`, { count: 4 + at.length, time, at: [0, -70], speed: [180, 460], life: [0.4, 0.7] }),
      ],
      score: `
        cord 0 1, ${seconds - 0.3} 1, ${seconds} 0
        cord.r 0 -4, ${seconds * 0.3} 5, ${seconds * 0.6} -4, ${seconds} 2
        flash 0 0, ${at.map((time) => `${time - 0.02} 0, ${time} 1, ${time + 0.08} 0`).join(', ')}
        flash.s 0 1.4
        ${all.map((name, i) => `${name} 0 1, ${gone(i) - 0.01} 1, ${gone(i)} 0`).join('\n')}`,
    };
  };
  const bones = all.map((name, i) => `${name} cord ${i % 2 ? 9 : -9} ${14 + i * 17}`).join(', ');
  const pictures = `cord, ${all.map((name) => `${name} cracker`).join(', ')}, flash fx-star+`;
  const clips = { ertijiao: bang(bursts.two), feitianshixiang: bang(bursts.many) };
  return effect(`cord root 0 -150, flash root 0 -60, ${bones}`, pictures, clips);
}

export function silkBalls(): Figure {
  const burst = spray('p', {
    picture: 'fx-petal',
    blend: '',
    count: 14,
    time: 0.3,
    speed: [200, 480],
    life: [0.7, 1.1],
    gravity: 500,
    spin: 300,
    colour: 'ffb0a0',
  });
  const hang = (colour: string): Keys => ({
    seconds: 2.4,
    loop: true,
    score: `
      ball 0 1 #${colour}
      ball.r 0 -7, 1.2 7
      light.s 0 1.4`,
    slots: { light: glow(2.4, 6, (share) => 0.3 + 0.1 * wave(share), gold) },
  });
  const open = (colour: string, lost: boolean): Keys => ({
    seconds: 1.3,
    sparks: [burst],
    events: [[0.3, 'show']],
    score: `
      ball 0 1, .3 1, ${lost ? 0.42 : 1.2} ${lost ? 0 : 1}, 1.3 0 #${colour}
      light 0 .3, .3 1, 1.3 0 #${gold}
      ball.s 0 1, .2 .85, .32 1.3, .5 1
      ball.r 0 -7, .3 0
      light.s 0 1.4, .36 4, 1.3 2.6`,
  });
  return effect('light root, ball root', 'light glowdisc+, ball silkball', {
    xiuqiu1_bz: open('ffffff', true),
    xiuqiu1_idle: hang('ffffff'),
    xiuqiu1_open: open('ffffff', false),
    xiuqiu2_bz: open('ffe08a', true),
    xiuqiu2_idle: hang('ffe08a'),
  });
}

/** The jar out of which a new cricket jumps. */
export function cricketJar(): Figure {
  const sparks = spray('s', {
    count: 12,
    time: 0.7,
    at: [0, -70],
    from: -160,
    to: -20,
    speed: [240, 520],
    life: [0.5, 0.8],
  });
  const bones = 'jar root 0 0, light root 0 -66, lid root 0 -62, cricket root 0 -40';
  const pictures = [
    slot('light', 'glowdisc', add),
    slot('cricket', borrow('look/icons.svg#cricket', 104)),
    slot('jar'),
    slot('lid', 'jarlid'),
  ];
  return effect(bones, pictures, {
    idle: {
      seconds: 2.6,
      loop: true,
      slots: { light: glow(2.6, 6, (share) => 0.25 + 0.1 * wave(share), gold) },
      score: `
          cricket 0 0
          lid.y 0 0, 1.6 0, 1.7 -5, 1.8 0, 1.9 -3, 2 0
          lid.r 1.6 0, 1.7 4, 1.8 -2, 2 0
          light.s 0 1.2`,
    },
    start: {
      seconds: 1.7,
      sparks: [sparks],
      events: '.7 show, .74 chirp',
      score: `
          light 0 .25, .66 .5, .74 1, 1.7 .4 #${gold}
          lid 0 1, .9 1, 1.1 0
          cricket 0 0, .68 0, .72 1
          cricket.x .7 0, 1.4 -150
          cricket.y .7 0, 1.04 -190 out2, 1.4 30 in2
          cricket.r .7 45, 1.1 5, 1.4 -12, 1.5 0
          cricket.s .7 .6, .9 1
          jar.r 0 0, .14 -5, .24 5, .34 -5, .44 5, .56 0
          jar.sy 0 1, .6 .86, .72 1.1, .86 1
          lid.y 0 0, .6 6, 1 -260 out2
          lid.r .6 0, 1 200
          light.s 0 1.2, .76 4, 1.7 2`,
    },
  });
}

/** A stalk of grass that tickles the cricket. */
export const tickle = (healing: boolean) => {
  const clips: Record<string, Keys> = {};
  const stroke: Keys = {
    seconds: 1,
    slots: {
      grass: {
        picture: [[0, 'grass']],
        ...fade('0 0, .12 1, .86 1, 1 0'),
      },
    },
    score: `
      grass.r 0 -50, .2 -14, .34 -34, .48 -12, .62 -34, .76 -14, 1 -50`,
  };
  if (!healing) clips.start = stroke;
  else {
    clips.bocao = stroke;
    const petals = spray('p', {
      picture: 'fx-plus',
      blend: '',
      count: 6,
      time: 0.05,
      width: 90,
      from: -100,
      to: -80,
      speed: [90, 170],
      life: [0.6, 0.9],
      gravity: -40,
      spin: 1,
    });
    clips.huixue = {
      seconds: 1,
      sparks: [petals],
      score: `
      grass 0 0`,
    };
  }
  return effect('grass root 60 60', [slot('grass', healing ? null : 'grass')], clips);
};

export function divination(): Figure {
  const thrown = spray('c', {
    picture: 'coin',
    blend: '',
    count: 6,
    time: 0.9,
    from: -140,
    to: -40,
    speed: [300, 520],
    life: [0.7, 0.9],
    gravity: 1300,
    spin: 600,
    shrink: 0.9,
  });
  const ask = (seconds: number, sparks: boolean): Keys => ({
    seconds,
    ...(sparks && { sparks: [thrown], events: '.95 coin' }),
    score: `
      light 0 .4, ${seconds * 0.45} 1, ${seconds} .4 #${gold}
      omen 0 .25, ${seconds * 0.45} 1, ${seconds * 0.8} 1, ${seconds} .25
      shell.r 0 0, ${seconds * 0.1} -5, ${seconds * 0.2} 5, ${seconds * 0.3} -6, ${seconds * 0.4} 4, ${seconds * 0.5} 0, ${seconds} 0
      shell.s 0 1, ${seconds * 0.45} 1.14, ${seconds} 1
      light.s 0 4, ${seconds * 0.45} 6.5, ${seconds} 4`,
  });
  return effect('light root, shell root, omen shell', 'light glowdisc+, shell, omen+', {
    idle: {
      seconds: 6,
      loop: true,
      slots: {
        light: glow(6, 12, (share) => 0.4 + 0.12 * wave(share, 2), gold),
        omen: glow(6, 18, (share) => 0.35 + 0.25 * wave(share, 3)),
      },
      also: (c, _, share) => {
        c['shell.r'] = 1.5 * wave(share);
        c['light.s'] = 4;
      },
    },
    start: { ...ask(2, true), next: 'idle' },
    quick: { ...ask(0.7, false), next: 'idle' },
  });
}

/** A scroll that opens with light; the first clip waits. */
export function scroll(
  waiting: string,
  opening: string,
  open: string | undefined,
  { show, seconds }: { show: number; seconds: number },
): Figure {
  const source = figure('fx_scroll');
  const light = effect('glow root', 'glow glowdisc+', { x: { seconds: 1 } });
  const both = put(source, light, {}, true);
  const shut = cut(source.clips.open, 0, 0);
  const still: Clip = {
    ...shut,
    loop: true,
    seconds: 3,
    bones: {
      ...shut.bones,
      root: {
        move: track('0 0 0, 1.5 0 -5, 3 0 0'),
      },
      glow: { scale: track('0 2.2 2.2') },
    },
    slots: {
      ...shut.slots,
      glow: {
        colour: [
          [0, `${gold}30`],
          [1.5, `${gold}60`],
          [3, `${gold}30`],
        ],
      },
    },
  };
  const unroll = retime(source.clips.open, Math.min(seconds, 1.6));
  const start: Clip = {
    ...unroll,
    seconds,
    loop: false,
    events: [
      [0.3, 'page'],
      [1.33, 'sd_land'],
      [show, 'show'],
    ],
    bones: {
      ...unroll.bones,
      glow: {
        scale: track(`0 2.2 2.2, ${show} 6 6, ${seconds} 4.5 4.5`),
      },
    },
    slots: {
      ...unroll.slots,
      glow: {
        colour: [
          [0, `${gold}40`],
          [show, `${gold}ff`],
          [seconds, `${gold}70`],
        ],
      },
    },
  };
  const idle = source.clips.idle;
  const shown: Clip = {
    ...idle,
    bones: { ...idle.bones, glow: { scale: track('0 4.5 4.5') } },
    slots: { ...idle.slots, glow: { colour: [[0, `${gold}70`]] } },
  };
  return { ...both, clips: { [waiting]: still, [opening]: start, ...(open && { [open]: shown }) } };
}

/** A letter waits before a gate and flies through it; where it has gone there is light, and then whoever has read it. */
export function visit(): Figure {
  const sparks = spray('s', { count: 14, time: 2.62, speed: [260, 620], life: [0.5, 0.9], gravity: 300 });
  return effect('light root, ring root, letter root', 'light glowdisc+, ring glowring+, letter -', {
    idle: {
      seconds: 3,
      loop: true,
      slots: { light: glow(3, 12, (share) => 0.45 + 0.2 * wave(share), gold) },
      pictures: { letter: borrow('icons/gear.svg#imgshujian', 190) },
      score: `
        letter.y 0 0, 1.5 -14, 3 0
        letter.r 0 -6, 1.5 -2, 3 -6
        light.s 0 2.6`,
    },
    start: {
      seconds: 3.2,
      events: '.05 sd_swing, .7 page, 2.667 gong, 2.667 show',
      sparks: [sparks],
      pictures: { letter: borrow('icons/gear.svg#imgshujian', 190) },
      score: `
        letter 0 1, .5 1, .62 0
        letter.y 0 0, .18 26, .62 -70 in1.6
        letter.s 0 1, .18 1.12, .62 .08 in1.4
        letter.r 0 -6, .62 40
        light 0 .45, .5 .3, .66 1, 1.2 .7, 2.5 .75, 2.7 1, 3.2 .6 #${gold}
        ring 0 0, .58 0, .64 1, 1.2 0, 2.6 0, 2.66 1, 3.2 0 #${gold}
        light.s 0 2.6, .5 2, .8 5.5, 2.6 5.5, 2.75 7, 3.2 6
        ring.s .58 .3, 1.2 4 out2, 2.6 1.4, 3.2 6 out2`,
    },
  });
}

/** Manuals of the five ranks fall open. */
export function manuals(): Figure {
  const ranks = levels(5, 'shu_lv');
  const sparks = spray('s', { count: 10, time: 0.45, speed: [220, 480], life: [0.4, 0.7] });
  const clip = (i: number): Keys => ({
    seconds: 1.5,
    events: '.44 page',
    sparks: i > 1 ? [sparks] : [],
    score: `
      light 0 0, .42 .2, .5 1, 1.5 .5 #${qualities[i + 1]}
      book 0 0, .1 1
      book.s 0 2.4, .44 .92 in2, .56 1.06, .68 1
      book.r 0 -40, .44 0
      light.s .4 1, .56 4, 1.5 3`,
    pictures: { book: borrow(`icons/manuals.svg#imgsuijirumenjianfacance0${i + 1}`, 100) },
  });
  return large(
    effect(
      'light root, book root',
      'light glowdisc+, book -',
      byName(ranks, (_, i) => clip(i)),
    ),
    { book: 1.6 },
  );
}
