import { struck } from './beats.ts';
import { type Clip, cut, type Figure, figure, rename } from './figure.ts';
import { add, effect, fade, glow, type Keys, only, qualities, slot, spray, wave } from './motion.ts';
import { borrow } from './pictures.ts';

export const gold = 'ffbc48';

export const byName = <T>(names: string[], make: (name: string, i: number) => T) =>
  Object.fromEntries(names.map((name, i) => [name, make(name, i)]));

export const levels = (count: number, mark = 'lv') => Array.from({ length: count }, (_, i) => `${mark}${i + 1}`);

/** A light that runs over a strip, as long as the strip is. A strong one sets all of it aglow and throws sparks. */
export function sweep(
  width: number,
  height: number,
  colour: string,
  clips: Record<string, { seconds: number; loop?: boolean; strong?: boolean }>,
): Figure {
  const clip = ({ seconds, loop = false, strong = false }: (typeof clips)[string]): Keys => {
    const run = loop ? seconds * 0.6 : seconds;
    const sparks = () =>
      spray('s', {
        time: 0.1,
        width: width * 0.9,
        from: -130,
        to: -50,
        speed: [120, 320],
        life: [0.4, 0.8],
        gravity: 400,
      });
    return {
      seconds,
      loop,
      sparks: strong ? [sparks()] : [],
      score: `
        beam 0 0, ${run * 0.15} .9, ${run * 0.8} .9, ${run} 0 #${colour}
        beam.x 0 ${60 - width / 2}, ${run} ${width / 2 - 60}
        beam.sx 0 1.5
        beam.sy 0 ${height / 90}
        body ${strong ? `0 0, .15 .9, ${seconds * 0.6} .5` : '0 0, .1 .3'}, ${seconds} 0 #${colour}
        body.sx 0 ${width / 130}
        body.sy 0 ${height / 130}`,
      ...(loop && { slots: { body: glow(seconds, 6, (share) => 0.2 + 0.06 * wave(share), colour) } }),
    };
  };
  return effect(
    'body root, beam root',
    'body glowdisc+, beam glowdisc+',
    byName(Object.keys(clips), (name) => clip(clips[name])),
  );
}

/** Two lights run round a tile, one clip a colour. They lie in the common batch: lists show many. */
export function tileLight(clips: Record<string, string>, size = 1): Figure {
  const source = figure('fx_shine');
  const { idle } = source.clips;
  const clip = (colour: string): Clip => ({
    ...idle,
    slots: {
      ...idle.slots,
      a: { colour: [[0, `${colour}ff`]] },
      b: { colour: [[0, `${colour}ff`]] },
      glint: { colour: idle.slots.glint.colour!.map(([time, own]) => [time, colour + own.slice(6)]) },
    },
  });
  const slots = source.slots.map(({ blend: _, ...slot }) => slot);
  const pale = { comet: 'fx-comet', glint: 'fx-glint' };
  return {
    ...source,
    slots,
    skins: { default: pale },
    bones: source.bones.map((bone) => (bone.parent ? bone : { ...bone, scale: size })),
    clips: byName(Object.keys(clips), (name) => clip(clips[name])),
  };
}

/** A ball of light with motes around it. */
export function orb(clips: Record<string, string>, size = 1): Figure {
  const motes = ['m0', 'm1', 'm2'];
  const clip = (colour: string): Keys => ({
    seconds: 2.4,
    loop: true,
    slots: {
      core: glow(2.4, 6, (share) => 0.85 + 0.1 * wave(share), colour),
      ring: glow(2.4, 6, (share) => 0.5 + 0.2 * wave(share, 1, 0.3), colour),
      ...byName(motes, () => fade('0 1', colour)),
    },
    score: `
      core.s 0 ${size}, 1.2 ${size * 1.08}
      ring.s 0 ${size * 0.95}, 1.2 ${size * 1.05}`,
    also: (c, _, share) =>
      motes.forEach((mote, i) => {
        const a = 2 * Math.PI * (share + i / 3);
        c[`${mote}.x`] = 62 * size * Math.cos(a);
        c[`${mote}.y`] = 26 * size * Math.sin(a + i);
        c[`${mote}.s`] = 0.25 * size;
      }),
  });
  return effect(
    `ring root, core root, ${motes.map((mote) => `${mote} root`).join(', ')}`,
    [slot('ring', 'glowring', add), slot('core', 'glowdisc', add), ...motes.map((mote) => slot(mote, 'glowdisc', add))],
    byName(Object.keys(clips), (name) => clip(clips[name])),
  );
}

/** A ring that breathes, for what is chosen or waits to be tapped. */
export const ring = (colour: string, size = 1): Keys => ({
  seconds: 1.4,
  loop: true,
  slots: {
    ring: glow(1.4, 6, (share) => 0.75 + 0.2 * wave(share), colour),
    disc: glow(1.4, 6, (share) => 0.3 + 0.1 * wave(share), colour),
  },
  score: `
    ring.s 0 ${size}, .7 ${size * 1.06}
    disc.s 0 ${size}`,
});

export const rings = (clips: Record<string, Keys>) =>
  effect('disc root, ring root', 'disc glowdisc+, ring glowring+', clips);

/** A flash with sparks; the later ones are larger and in a rarer colour. */
export function flashes(names: string[], colours: string[], more: Partial<Keys> = {}, grow = 0): Figure {
  const sparks = spray('s', { count: 10, time: 0.08, speed: [200, 480], life: [0.4, 0.7], gravity: 500 });
  const clip = (i: number): Keys => {
    const colour = colours[Math.min(i, colours.length - 1)];
    const size = 1 + grow * i;
    return {
      seconds: 0.8,
      score: `
        disc 0 0, .06 1, .5 .4, .8 0 #${colour}
        ring 0 1, .5 0 #${colour}
        star 0 0, .05 1, .25 0
        disc.s 0 ${0.4 * size}, .12 ${1.5 * size}, .8 ${size}
        ring.s 0 ${0.3 * size}, .5 ${2 * size} out2
        star.s 0 .4, .08 ${1.2 * size}, .25 .5`,
      sparks: [sparks],
      ...more,
    };
  };
  return effect(
    'disc root, ring root, star root',
    'disc glowdisc+, ring glowring+, star fx-star+',
    byName(names, (_, i) => clip(i)),
  );
}

/** Opens a forged piece: beams and a ring of the quality's colour. */
export function unboxing(): Figure {
  const sparks = spray('s', { count: 9, time: 0.15, from: -160, to: -20, speed: [260, 560], life: [0.5, 0.8] });
  const clip = (i: number): Keys => {
    const colour = qualities[Math.min(7, Math.floor(i / 2))];
    const size = 0.8 + i * 0.05;
    return {
      seconds: 0.9,
      sparks: i > 2 ? [sparks] : [],
      score: `
        rays 0 0, .16 .9, .6 .7, .9 0 #${colour}
        low 0 0, .16 .9, .6 .7, .9 0 #${colour}
        low.r 0 180
        disc 0 0, .1 1, .6 .6, .9 0 #${colour}
        ring 0 .9, .5 0 #${colour}
        rays.s 0 ${0.4 * size}, .2 ${1.2 * size}, .9 ${1.3 * size}
        rays.r 0 -8, .9 10
        disc.s 0 .3, .14 ${1.5 * size}, .9 ${1.2 * size}
        ring.s 0 .3, .5 ${2.2 * size} out2`,
    };
  };
  return effect(
    'rays root, low rays, disc root, ring root',
    'rays box-rays+, low box-rays+, disc glowdisc+, ring glowring+',
    byName(levels(15), (_, i) => clip(i)),
  );
}

/** A hint that hops over what waits for a tap. */
export const marker = (picture: string) =>
  effect('light root 0 0, mark root 0 0', [slot('light', 'glowdisc', add), slot('mark', picture)], {
    idle: {
      seconds: 1.2,
      loop: true,
      slots: { light: glow(1.2, 6, (share) => 0.5 + 0.2 * wave(share), gold) },
      score: `
        mark.y 0 0, .6 -12
        light.s 0 .9`,
    },
  });

export const as = (source: Figure, name: string): Figure => only(source, { [name]: Object.keys(source.clips)[0] });

/** A crescent across the chest of one at whose knees the game puts it. It lands at once. */
export function lastBlow(): Figure {
  const source = figure('fx_slash');
  const blow = cut(rename(source.clips.start, { hit: 'blow' }), 0.08);
  const bones = source.bones.map((bone) => (bone.parent ? bone : { ...bone, x: bone.x - 85, y: bone.y - 125 }));
  return only({ ...source, bones }, { start: blow });
}

/** Gauze of qi or demon's breath that rises without end. */
export function vapour(colour: string, height = 1): Figure {
  const names = Array.from({ length: 6 }, (_, i) => `v${i}`);
  return effect(
    names.map((name, i) => `${name} root ${-70 + ((i * 53) % 140)} 0`).join(', '),
    names.map((name) => slot(name, 'glowdisc', add)),
    {
      start: {
        seconds: 2.4,
        loop: true,
        slots: byName(names, (_, i) =>
          glow(2.4, 12, (share) => 0.5 * Math.sin(Math.PI * ((share + i / 6) % 1)), colour),
        ),
        also: (c, _, share) =>
          names.forEach((name, i) => {
            const u = (share + i / 6) % 1;
            c[`${name}.y`] = -300 * height * u;
            c[`${name}.x`] = 16 * Math.sin(u * 6 + i);
            c[`${name}.s`] = 0.7 + 0.9 * u;
          }),
      },
    },
  );
}

/** A ring closes in on what the guide points at. */
export function focus(seconds: number): Keys {
  return {
    seconds,
    score: `
      ring 0 0, .12 1, ${seconds - 0.1} 1, ${seconds} .6 #${gold}
      disc 0 0, ${seconds * 0.7} 0, ${seconds * 0.8} .8, ${seconds} 0 #${gold}
      ring.s 0 5, ${seconds * 0.75} .85 in1.6, ${seconds} 1
      disc.s ${seconds * 0.7} .4, ${seconds} 1.2`,
  };
}

/** Two blades over the one who may be challenged. */
export function marked3(): Figure {
  return effect(
    'light root, icon root',
    [slot('light', 'glowdisc', add), slot('icon', borrow('look/icons.svg#swords', 84))],
    {
      start: {
        seconds: 1.2,
        loop: true,
        slots: { light: glow(1.2, 6, (share) => 0.6 + 0.2 * wave(share), 'ff8a5c') },
        score: `
          icon.y 0 0, .6 -10
          icon.s 0 1, .6 1.06
          light.s 0 1.1`,
      },
    },
  );
}

/** An icon that travels along with a glow, by clip. */
export function icons(images: Record<string, string>): Figure {
  const clip = (image: string): Keys => ({
    seconds: 1.6,
    loop: true,
    pictures: { icon: borrow(image, 64) },
    slots: {
      light: glow(1.6, 6, (share) => 0.4 + 0.15 * wave(share), gold),
    },
    score: `
      icon.y 0 0, .8 -8
      light.s 0 .8`,
  });
  return effect(
    'light root, icon root',
    'light glowdisc+, icon -',
    byName(Object.keys(images), (name) => clip(images[name])),
  );
}

/** The wooden man is struck: the better the blow, the larger the flash. */
export function trial(): Figure {
  // At "hit" he begins his blow.
  const begins = 0.367;
  const lands = begins + struck;
  const clip = (i: number): Keys => {
    const colour = ['ffbc48', 'ff8a5c', 'ff5a40'][i];
    const size = 1 + i * 0.4;
    const at = (later: number) => (lands + later).toFixed(2);
    return {
      seconds: 1.8,
      events: [
        [begins, 'hit'],
        [lands, 'sd_ExerceseZhen'],
      ],
      sparks: [spray(`s${i}`, { count: 8 + i * 3, time: lands, speed: [260, 520 + i * 120], life: [0.4, 0.8] })],
      score: `
        disc 0 0, ${at(-0.01)} 0, ${at(0.02)} 1, 1.8 0 #${colour}
        ring 0 0, ${at(0)} 0, ${at(0.02)} 1, ${at(0.54)} 0 #${colour}
        star 0 0, ${at(0)} 0, ${at(0.02)} 1, ${at(0.24)} 0
        disc.s ${at(-0.01)} .6, ${at(0.09)} ${3 * size}, 1.8 ${2 * size}
        ring.s ${at(0)} .4, ${at(0.54)} ${4 * size} out2
        star.s ${at(0)} .5, ${at(0.06)} ${2 * size}, ${at(0.24)} ${size}`,
    };
  };
  return effect('disc root, ring root, star root', 'disc glowdisc+, ring glowring+, star fx-star+', {
    lv3: clip(2),
    lv2: clip(1),
    lv1: clip(0),
  });
}
