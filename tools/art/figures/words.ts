import { type Figure, withEvents } from './figure.ts';
import { byName, gold } from './lights.ts';
import { add, effect, fade, glow, type Keys, keys, large, pop, slot, spray, wave } from './motion.ts';
import { borrow, say } from './pictures.ts';

/** Great words are written at this size and enlarged: they are gone in a moment. */
const writing = { size: 64, colour: '#ffdc90', edge: [7, '#2a0806'] as [number, string] };

interface Words {
  text: string;
  image?: string;
  small?: string;
  /** They do not go; another clip lets them wait. */
  stays?: boolean;
}

/** Large words on beams of light, for great moments. */
export function proclaim(
  words: Record<string, Words>,
  { seconds = 2.2, loop = false, size = 110, sound = 'show' } = {},
): Figure {
  const sparks = spray('s', { count: 12, time: 0.3, speed: [260, 640], life: [0.5, 0.9], gravity: 300 });
  const shown = (stays: boolean, alpha: number, from = 0) =>
    loop
      ? `0 ${alpha}`
      : `0 0, ${from} 0, ${from + 0.16} ${alpha}${stays ? '' : `, ${seconds - 0.4} ${alpha}, ${seconds} 0`}`;
  const calm = `
    rays.r 0 -6, ${seconds / 2} 6
    rays.s 0 1.6
    word.s 0 1, ${seconds / 2} 1.03
    disc.s 0 3.4, ${seconds / 2} 3.7
    ink.sx 0 2.4
    ink.sy 0 1.2`;
  const sudden = `
    rays.r 0 -10, ${seconds} 14
    rays.s 0 .4, .4 1.9, ${seconds} 2.1
    word.s .2 2.6, .34 .94 in2, .46 1.04, .56 1
    disc.s 0 1, .36 4.4, ${seconds} 3.6
    ink.sx 0 1, .3 2.7, ${seconds} 2.9
    ink.sy 0 .4, .3 1.3, ${seconds} 1.4
    badge.s ${pop(0.05)}
    small.y .3 26, .56 0`;
  const clip = ({ text, image, small, stays = false }: Words): Keys => ({
    seconds,
    loop,
    ...(!loop && { sparks: [sparks], events: `.3 ${sound}` }),
    pictures: {
      word: say(text, writing),
      badge: image ?? null,
      small: small ? say(small, { size: 40, colour: '#f8e8c4', edge: [6, '#160a07'] }) : null,
    },
    score: `
      ink ${shown(stays, 0.85)}
      rays ${shown(stays, 0.5)} #${gold}
      disc ${shown(stays, 0.55)} #${gold}
      word ${shown(stays, 1, 0.2)}
      badge ${shown(stays, 1)}
      small ${shown(stays, 1)}
      ${loop ? calm : sudden}`,
  });
  /** Begins as the other clip ends. */
  const wait = ({ text }: Words): Keys => ({
    seconds,
    loop: true,
    pictures: { word: say(text, writing), badge: null, small: null },
    score: `
      ink 0 .85
      rays 0 .5 #${gold}
      disc 0 .55 #${gold}
      word 0 1
      rays.r 0 14, ${seconds / 2} 8
      rays.s 0 2.1
      word.s 0 1, ${seconds / 2} 1.03
      disc.s 0 3.6, ${seconds / 2} 3.9
      ink.sx 0 2.9
      ink.sy 0 1.4`,
  });
  const lasting = Object.keys(words).filter((name) => words[name].stays);
  const bones = 'ink root, disc root, rays root 0 30, badge root 0 -150, word root, small root 0 86';
  const pictures = 'ink fx-splash, disc glowdisc+, rays box-rays+, badge -, word -, small -';
  return large(
    effect(bones, pictures, {
      ...byName(Object.keys(words), (name) => clip(words[name])),
      ...Object.fromEntries(lasting.map((name) => [`${name}_wait`, wait(words[name])])),
    }),
    { word: size / writing.size },
  );
}

const realms: Record<string, string> = {
  1010: '顽铁',
  1040: '锻骨',
  1070: '易筋',
  1100: '换血',
  1130: '聚气',
  1160: '结丹',
  1190: '燃灯',
  1220: '移山',
  1250: '凌云',
  1280: '归阳',
};

/** A new realm: night falls, its emblem is struck like iron, and its name is stamped under it, one letter after the other. */
export function breakthrough(): Figure {
  const seconds = 3.2;
  const struck = 0.46;
  const stamps = [0, 1, 2].map((i) => ({ name: `w${i}`, x: (i - 1) * 172, at: 0.86 + i * 0.17 }));
  const blow = spray('a', {
    count: 22,
    time: struck,
    at: [0, -150],
    speed: [420, 1100],
    life: [0.5, 0.9],
    gravity: 700,
  });
  const chips = stamps.map(({ name, x, at }) =>
    spray(`${name}s`, { count: 6, time: at + 0.12, at: [x, 120], from: -170, to: -10, speed: [200, 480] }),
  );
  const embers = [0.7, 1, 1.3, 1.6].map((time, i) =>
    spray(`e${i}`, {
      count: 4,
      time,
      at: [0, 420 - i * 60],
      width: 700,
      from: -100,
      to: -80,
      speed: [180, 420],
      life: [1.2, 1.5],
      gravity: -60,
    }),
  );
  const clip = (id: string, i: number): Keys => ({
    seconds,
    sparks: [blow, ...embers, ...chips],
    events: [
      [struck, 'sd_datie'],
      [stamps[2].at + 0.12, 'gong'],
    ],
    pictures: {
      badge: borrow(`portraits/emblems/badges.svg#realm${i + 1}`, 112),
      ...Object.fromEntries(stamps.map(({ name }, k) => [name, say(`${realms[id]}境`[k], writing)])),
    },
    score: `
      veil 0 0, .22 .84, 2.8 .84, ${seconds} 0 #0a0b10
      badge 0 0, .16 0, .24 1, 2.8 1, 3.1 0
      star 0 0, .44 0, ${struck} 1, .76 0
      ring 0 0, .44 0, ${struck} 1, 1 0 #ffe28a
      disc 0 0, .44 0, .5 1, 2.7 .5, 3.1 0 #${gold}
      above 0 0, .5 0, .72 .5, 2.7 .4, 3.1 0 #${gold}
      below 0 0, .5 0, .72 .3, 2.7 .2, 3.1 0 #${gold}
      small 0 0, 1.5 0, 1.7 1, 2.8 1, 3.1 0
      ${stamps.map(({ name, at }) => `${name} 0 0, ${at} 0, ${at + 0.05} 1, 2.8 1, 3.1 0`).join('\n')}
      veil.sx 0 24
      veil.sy 0 48
      badge.s .16 3.4, ${struck} .9 in2, .56 1.08, .66 1, ${seconds} 1.05
      badge.y .16 -160, ${struck} 0 in2
      star.s .44 .6, .54 3.6, .76 .8
      star.r .44 0, .76 30
      ring.s ${struck} .8, 1 7 out1.4
      disc.s ${struck} 1, .6 7, .9 5, ${seconds} 5.8
      above.s .5 .8, .8 2.5, ${seconds} 2.8
      below.s .5 .8, .8 2.5, ${seconds} 2.8
      above.r 0 -10, ${seconds} 14
      below.r 0 170, ${seconds} 194
      small.y 1.5 24, 1.72 0
      ${stamps.map(({ name, at }) => `${name}.s ${at} 3, ${at + 0.12} .9 in2, ${at + 0.2} 1.08, ${at + 0.28} 1`).join('\n')}`,
  });
  const figure = effect(
    `veil root, disc root 0 -150, above root 0 -150, below root 0 -150, ring root 0 -150, badge root 0 -150,
    ${stamps.map(({ name, x }) => `${name} root ${x} 76`).join(', ')}, small root 0 190, star root 0 -150`,
    [
      slot('veil', 'plain'),
      slot('disc', 'glowdisc', add),
      slot('above', 'box-rays', add),
      slot('below', 'box-rays', add),
      slot('ring', 'glowring', add),
      slot('badge', null),
      ...stamps.map(({ name }) => slot(name, null)),
      slot('small', say('炉火又旺一重', { size: 40, colour: '#f8e8c4', edge: [6, '#160a07'] })),
      slot('star', 'fx-star', add),
    ],
    byName(Object.keys(realms), clip),
  );
  return large(figure, { badge: 2, w0: 2.4, w1: 2.4, w2: 2.4 });
}

export const features: Record<string, string> = {
  xingn_2z_gongf: '武学',
  xingn_2z_jinm: '经脉',
  xingn_2z_rongz: '熔铸',
  xingn_2z_youl: '游历',
  xingn_3z_cangjg: '藏经阁',
  xingn_3z_duanzt: '锻造台',
  xingn_3z_jianghc: '江湖册',
  xingn_3z_nanyg: '南岩观',
  xingn_3z_tongjl: '通缉令',
  xingn_3z_yanwt: '演武台',
  xingn_3z_yinxl: '英雄擂',
  xingn_3z_zhaixl: '摘星楼',
  xingn_2z_bangh: '帮会',
  xingn_2z_neij: '内甲',
  xingn_2z_zhens: '镇守',
  xingn_2z_xiangq: '镶嵌',
  xingn_hd_jianjsy: '剑经授业',
  xingn_hd_linmgw: '临摹古文',
  xingn_hd_neisml: '内室秘录',
  xingn_hd_zhenlqj: '珍珑棋局',
};

/** The name of the game: struck onto the night by a hammer, glowing from then on. */
export function logo(seconds: number): Figure {
  const letters = ['lu', 'ye'].map((name) => borrow(`look/title.svg#${name}`, 300));
  const sparks = spray('s', {
    count: 14,
    time: 0.5,
    at: [0, 20],
    from: -170,
    to: -10,
    speed: [240, 620],
    life: [0.5, 1],
  });
  const names = letters.map((_, i) => `w${i}`);
  const start: Keys = {
    seconds,
    sparks: [sparks],
    next: 'idle',
    score: `
      light 0 0, .3 .2, .36 1, ${seconds} .2 #${gold}
      light.s 0 3, .4 7, ${seconds} 5`,
    slots: { ...byName(names, (_, i) => fade(`0 0, ${i * 0.2} 0, ${0.1 + i * 0.2} 1`)) },
    moves: {
      ...Object.fromEntries(
        names.map((name, i) => [`${name}.s`, keys(`${i * 0.2} 2, ${0.16 + i * 0.2} .95 in2, ${0.26 + i * 0.2} 1`)]),
      ),
    },
  };
  const idle: Keys = {
    seconds: 4,
    loop: true,
    score: `
      light.s 0 5, 2 5.3`,
    slots: { light: glow(4, 8, (share) => 0.2 + 0.08 * wave(share), gold) },
    also: (c, _, share) =>
      names.forEach((name, i) => {
        c[`${name}.y`] = 3 * wave(share, 1, i * 0.12);
      }),
  };
  return effect(
    `light root, ${names.map((name, i) => `${name} root ${(i - 0.5) * 230} 0`).join(', ')}`,
    [slot('light', 'glowdisc', add), ...names.map((name, i) => slot(name, letters[i]))],
    { idle, start },
  );
}

export const banner = (texts: Record<string, string>) =>
  proclaim(
    byName(Object.keys(texts), (name) => ({ text: texts[name], small: '新的去处已经打开' })),
    { size: 100 },
  );

/** Lines of the prologue, one after the other; the last one waits for the player. */
export function story(): Figure {
  const lines = ['江湖夜雨', '一炉火', '一柄剑'];
  const words = Object.fromEntries(lines.map((text, i) => [`juqin0${i + 1}`, { text }]));
  const figure = proclaim({ ...words, juqin03: { ...words.juqin03, stays: true } }, { seconds: 3.2, size: 90 });
  // The one that waits turns none.
  const clips = Object.entries(figure.clips).map(([name, clip]) => [
    name,
    clip.loop ? clip : withEvents(clip, [0.05, 'page']),
  ]);
  return { ...figure, clips: Object.fromEntries(clips) };
}

/** Letters that fly in and wait. */
export function letters(): Figure {
  const mail = borrow('look/icons.svg#mail', 96);
  const fly = (i: number): Keys => ({
    seconds: 0.7,
    score: `
      mail 0 0, .1 1
      mail.x 0 ${-320 + i * 60}, .6 0 out1.4
      mail.y 0 ${-160 + i * 50}, .6 0 in1.4, .66 -8, .7 0
      mail.r 0 -50, .6 0`,
  });
  const wait = (strength: number): Keys => ({
    seconds: 2,
    loop: true,
    score: `
      mail.r 0 0, .2 ${-6 * strength}, .34 ${6 * strength}, .48 ${-4 * strength}, .6 0`,
  });
  return effect('mail root', [slot('mail', mail)], {
    fei01: fly(0),
    fei02: fly(1),
    fei03: fly(2),
    idle: wait(1),
    idle_s01: wait(0.4),
    idle_s02: wait(0.7),
    idle_s03: wait(1.3),
  });
}
