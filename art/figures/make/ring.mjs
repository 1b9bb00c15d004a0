// The cricket as those see it who lean over the ring: from above, its head towards the top.
import { blob, brush, circle } from './draw.mjs';
import { MATERIALS as metals, worn } from './ring-worn.mjs';
import { clip, slot, tree } from './simple.mjs';

const SIDES = { L: -1, R: 1 }, LEGS = ['fore', 'mid', 'hind'];
const each = make => Object.entries(SIDES).map(([k, s]) => make(k, s)).join(', ');
const bones = tree(`body root 0 0, belly body 0 -6, head body 0 -40, ${each((k, s) => `jaw${k} head ${8 * s} -25, wing${k} body ${2 * s} -10,
  fore${k} body ${20 * s} -34, fore${k}2 fore${k} ${27 * s} -26, mid${k} body ${23 * s} -18, mid${k}2 mid${k} ${44 * s} 4, hind${k} body ${17 * s} 2, hind${k}2 hind${k} ${50 * s} 50,
  feel${k} head ${8 * s} -27, feel${k}2 feel${k} ${15 * s} -42, feel${k}3 feel${k}2 ${26 * s} -36`)}`);

const wave = (u, n = 1, at = 0) => Math.sin(2 * Math.PI * (n * u + at));
const feelers = (c, u, size = 1) => { for (const [k, s] of Object.entries(SIDES)) { c[`feel${k}.r`] = size * s * (9 * wave(u, 1, s > 0 ? 0 : .2) + 3 * wave(u, 3)); c[`feel${k}2.r`] = size * s * 7 * wave(u, 2, .1); c[`feel${k}3.r`] = size * s * 9 * wave(u, 2, .3) } };
const jaws = (c, angle) => { c['jawL.r'] = -angle; c['jawR.r'] = angle };
/** Three legs swing while three push. */
const steps = (c, u, swing) => LEGS.forEach((leg, i) => { for (const [k, s] of Object.entries(SIDES)) { const a = wave(u, 1, i % 2 === (s > 0 ? 1 : 0) ? 0 : .5); c[`${leg}${k}.r`] = s * -a * swing; c[`${leg}${k}2.r`] = s * a * swing * .6 } });

const clips = {
  idle: clip(bones, { seconds: 3.2, loop: true, also: (c, t, u) => { feelers(c, u); jaws(c, 3 + 3 * wave(u, 2)); c['belly.sx'] = 1 + .03 * wave(u, 2); c['head.r'] = 3 * wave(u) } }),
  idle_fight: clip(bones, { seconds: 1.2, loop: true, also: (c, t, u) => { feelers(c, u, 1.3); jaws(c, 16 + 9 * wave(u, 2)); c['body.y'] = 3 * wave(u, 2); c['body.r'] = 2 * wave(u); c['belly.r'] = -3 * wave(u); c['wingL.r'] = 3 + 3 * wave(u, 2); c['wingR.r'] = -3 - 3 * wave(u, 2) } }),
  ...Object.fromEntries([['move', .5, 17], ['move_quick', .25, 22]].map(([name, seconds, swing]) => [name, clip(bones, { seconds, loop: true, also: (c, t, u) => { steps(c, u, swing); feelers(c, u, .5); jaws(c, 10); c['body.r'] = 2.5 * wave(u); c['belly.r'] = -4 * wave(u, 1, .1) } })])),
};
/** A blow begins and ends as the cricket stands in a fight. */
const act = (name, seconds, hit, moves, also) => { clips[name] = clip(bones, { seconds, events: [[hit, 'hit']], moves, also: (c, t, u) => { feelers(c, u, .6); c['jawL.r'] = (c['jawL.r'] ?? 0) - 16; c['jawR.r'] = (c['jawR.r'] ?? 0) + 16; also?.(c, t, u) } }) };
const bite = (open, at) => ({ 'jawL.r': [[0, 0], [at - .08, -open], [at, 18], [at + .12, 14], [at + .3, 0]], 'jawR.r': [[0, 0], [at - .08, open], [at, -18], [at + .12, -14], [at + .3, 0]] });
// sings with lifted wings and measures the other
clips.fight_prepar = clip(bones, { seconds: 1.2, events: [[.3, 'chirp'], [.7, 'chirp']], moves: { 'body.y': [[0, 0], [.2, 8], [1, 8], [1.2, 0]], 'wingL.r': [[0, 0], [.2, 30], [.95, 30], [1.2, 0]], 'wingR.r': [[0, 0], [.2, -30], [.95, -30], [1.2, 0]] },
  also: (c, t, u) => { feelers(c, u, 1.4); jaws(c, 14); const sing = t > .2 && t < .95 ? wave(t, 22) : 0; c['wingL.r'] += 7 * sing; c['wingR.r'] += 7 * sing } });
// runs the other's jaws down
act('attack01', .7, .28, { 'body.y': [[0, 0], [.16, 20], [.28, -34], [.38, -30], [.7, 0]], ...bite(20, .28) }, (c, t, u) => steps(c, u * 2, 8 * Math.sin(Math.PI * u)));
// takes hold and throws the head to one side
act('attack02', .84, .32, { 'body.y': [[0, 0], [.18, 16], [.32, -30], [.56, -24], [.84, 0]], 'body.r': [[0, 0], [.18, -10], [.32, 4], [.46, 26], [.6, 20], [.84, 0]], 'head.r': [[0, 0], [.32, -10], [.46, 22], [.84, 0]], ...bite(24, .32) });
// pushes, jaws locked, step by step
act('attack03', .96, .3, { 'body.y': [[0, 0], [.14, 14], [.3, -24], [.46, -16], [.6, -36], [.74, -28], [.96, 0]], ...bite(16, .3) }, (c, t, u) => steps(c, u * 3, 12 * Math.sin(Math.PI * u)));
// leaps, wings open
act('attack04', 1, .5, { 'body.y': [[0, 0], [.2, 24], [.42, -30], [.5, -46], [.64, -40], [1, 0]], 'body.s': [[0, 1], [.2, .96], [.4, 1.22], [.5, 1.04], [.6, 1], [1, 1]], 'wingL.r': [[0, 0], [.2, 4], [.36, 42], [.5, 30], [.64, 0], [1, 0]], 'wingR.r': [[0, 0], [.2, -4], [.36, -42], [.5, -30], [.64, 0], [1, 0]], ...bite(26, .5) });

// Grey: a look gives each part its colour. The left side is the right one mirrored.
export const MATERIALS = { ...metals, shade: '#000000', dark: '#44363a', shine: '#ffffff', eye: '#f4f0f0', pupil: '#120a0c', feeler: '#e9a94a', shell: { stops: ['#f4f0f0', '#c8c0c0 .45', '#62565a'], x1: .2, y1: 0, x2: .8, y2: 1 }, wing: { stops: ['#ccc4c4', '#f0ecec .3', '#b8b0b0 .7', '#62565a'], x1: 0, y1: 0, x2: 1, y2: 1 }, tooth: ['#ffffff', '#d8ccc4', '#8c7a74'] };

const base = { outline: 5 }, both = (material, points) => [-1, 1].map(s => [material, brush(points.map(([x, y, w]) => [x * s, y, w]))]);
const parts = {
  belly: [['shell', blob([[-19, 0], [0, -6], [19, 0], [23, 30], [18, 64], [7, 88], [-7, 88], [-18, 64], [-23, 30]]), base], ...[24, 40, 55, 69].map((y, i) => ['dark', brush([[-20 + i * 2, y, 0], [0, y + 6, 2.2], [20 - i * 2, y, 0]])]), ...both('dark', [[5, 84, 2.6], [13, 106, 2], [24, 124, 0]])],
  collar: [['shell', blob([[-25, -40], [0, -46], [25, -40], [30, -22], [24, -4], [0, 2], [-24, -4], [-30, -22]]), base], ...both('dark', [[14, -31, 2], [10, -20, 4], [13, -10, 0]]), ['shine', brush([[-20, -38, 0], [0, -42, 2], [20, -38, 0]])]],
  head: [['shell', blob([[-21, 2], [-26, -12], [-18, -27], [0, -33], [18, -27], [26, -12], [21, 2], [0, 7]]), base], ...both('shine', [[8, -1, 0], [7, -8, 1.6], [4, -16, 0]])],
  eyes: [-1, 1].flatMap(s => [['eye', circle(17 * s, -20, 8.5, 9), { outline: 4 }], ['pupil', circle(16 * s, -23, 3.8, 4.4)], ['pupil', brush([[27 * s, -24, 2], [17 * s, -15, 3], [6 * s, -12, 1.5]])]]),
  jaw: [['tooth', blob([[-5, 4], [6, 4], [11, -8], [8, -20], [-3, -27, 1], [1, -16], [-2, -6]]), base]],
  wing: [['wing', blob([[-4, -4], [14, -4], [24, 12], [25, 38], [18, 62], [5, 78], [-5, 70], [-6, 30]]), base], ...[[16, 0, 20, 34, 10, 68], [8, 0, 10, 34, 4, 66]].map(([a, b, c, d, e, f]) => ['dark', brush([[a, b, 1], [c, d, 1.5], [e, f, .7]], 0)]), ...[14, 28, 42].map(y => ['dark', brush([[-3, y - 6, .7], [8, y, 1.2], [22, y + 2, .7]], 0)]), ['shine', brush([[21, 6, 0], [25, 30, 1.6], [20, 54, 0]])]],
  hind: [['shell', blob([[-4, -6], [10, -4], [32, 14], [50, 40], [56, 50], [50, 56], [40, 50], [14, 34], [-2, 12]]), base], ...[[16, 8, 12, 30], [26, 18, 22, 38], [36, 30, 33, 46]].map(([a, b, c, d]) => ['dark', brush([[a, b, 0], [(a + c) / 2 + 2, (b + d) / 2, 1.9], [c, d, 0]])]), ['shine', brush([[12, 0, 0], [34, 19, 1.8], [50, 42, 0]])]],
  hind2: [['shell', brush([[0, 0, 4.6], [9, 36, 3.8], [10, 76, 3]]), base], ...[18, 32, 46, 60].map(y => ['dark', `M${4 + y / 12} ${y}l10 5-9 3z`]), ['shell', brush([[10, 74, 3], [15, 84, 2.6], [25, 88, 0]]), { outline: 3 }]],
  mid: [['shell', brush([[0, 0, 5.4], [24, -2, 6], [45, 4, 4]]), base], ['shine', brush([[6, -4, 0], [26, -5, 1.4], [42, 1, 0]])]],
  mid2: [['shell', brush([[0, 0, 3.8], [13, 18, 3.2], [20, 42, 2.4]]), base], ['shell', brush([[20, 40, 2.4], [25, 48, 2], [34, 50, 0]]), { outline: 3 }]],
  fore: [['shell', brush([[0, 0, 5.4], [15, -16, 6], [28, -27, 4]]), base], ['shine', brush([[8, -12, 0], [18, -22, 1.4], [27, -28, 0]])]],
  fore2: [['shell', brush([[0, 0, 3.8], [6, -20, 3.2], [0, -42, 2.4]]), base], ['shell', brush([[0, -40, 2.4], [-2, -50, 2], [-9, -57, 0]]), { outline: 3 }]],
  feel: [['feeler', brush([[0, 0, 2.6], [5, -22, 2.3], [15, -42, 2]]), { outline: 2.5 }]],
  feel2: [['feeler', brush([[0, 0, 2], [10, -20, 1.7], [26, -36, 1.4]]), { outline: 2.5 }]],
  feel3: [['feeler', brush([[0, 0, 1.4], [18, -14, 1.1], [42, -20, .7]]), { outline: 2.5 }]],
  // What is drawn on wings and collar.
  stripes: [12, 32, 52].map(y => ['shine', brush([[-2, y - 8, 0], [10, y - 2, 3.4], [24, y + 4, 2]])]),
  spots: [[6, 8, 4], [17, 18, 4.6], [5, 30, 4.6], [16, 42, 4.4], [6, 56, 3.8]].map(([x, y, r]) => ['shine', circle(x, y, r)]),
  stripesOver: both('shine', [[9, -40, 0], [15, -28, 3.6], [12, -14, 0]]).concat([['shine', brush([[0, -42, 0], [0, -26, 3.4], [0, -12, 0]])]]),
  spotsOver: [[-17, -29, 4], [-4, -35, 4], [12, -27, 4.6], [-8, -15, 4.4], [6, -11, 3.4]].map(([x, y, r]) => ['shine', circle(x, y, r)]),
};

export const art = { 'ring-shadow': { parts: [['shade', blob([[-24, -66], [24, -66], [62, -20], [74, 40], [40, 92], [0, 108], [-40, 92], [-74, 40], [-62, -20]]), { opacity: .62 }]], lit: null, soft: 9 },
  ...Object.fromEntries(Object.entries({ ...parts, ...worn }).map(([name, parts]) => [`ring-${name}`, { parts, lit: null }])) };

const pairs = names => names.flatMap(name => Object.keys(SIDES).map(k => slot(name.replace('*', k), name.replace('*', ''))));
const on = (name, bone, picture = null) => slot(name, picture, { bone });
// Empty ones are for what only some wear.
export default { bones, clips,
  slots: [slot('shadow', 'shadow', { bone: 'body', x: 3, y: 4 }), on('tail', 'belly', 'tail'), ...pairs(['hind*2', 'hind*', 'mid*2', 'mid*', 'fore*2', 'fore*', 'feel*3', 'feel*2', 'feel*']), slot('belly'), ...pairs(['wing*']), on('markR', 'wingR', 'mark'), on('markL', 'wingL', 'mark'), on('mane', 'head', 'mane'), ...pairs(['jaw*']), slot('head'), on('eyes', 'head', 'eyes'), on('collar', 'body', 'collar'), on('over', 'body', 'over'), on('back', 'body', 'back'), slot('hat', 'hat', { bone: 'head', y: 8 })],
  skins: { grey: { shadow: 'ring-shadow', ...Object.fromEntries(Object.keys(art).slice(1).map(id => [id.slice(5), id])) } } };
