// Worn swords, and the small things that only one screen shows.
import { blob, brush, circle, notched } from './draw.mjs';

const across = (...stops) => ({ stops, x1: 0, y1: 0, x2: 1, y2: 0 }), lean = (...stops) => ({ stops, x1: 0, y1: 0, x2: .3, y2: 1 }), drop = (...stops) => ({ stops, x1: 0, y1: 0, x2: 0, y2: 1 });
export const MATERIALS = {
  bone: { stops: ['#fff0cc', '#d8a868 .4', '#7a4422 .8', '#2e150c'], x1: .2, y1: 0, x2: .75, y2: 1 }, scute: { stops: ['#f0cf94', '#b07a40 .6', '#5a3018'], x1: 0, y1: 0, x2: .4, y2: 1 }, molten: { stops: ['#ff8a2c', '#fff3c4 .5', '#ff8a2c'], x1: 0, y1: 0, x2: 1, y2: 1 }, ember: '#f0501c',
  plate: { stops: ['#241a12', '#4a3218 .35', '#6a4a24 .7', '#2a1c10'], x1: 0, y1: 0, x2: 1, y2: .6 }, face: { stops: ['#d8a860', '#9a6a30 .35', '#5a3a1c .75', '#33200f'], x1: .9, y1: 0, x2: .1, y2: 1 }, patina: '#2f6f5c', dusk: '#120a08', glim: '#ff9a3c', tusk: { stops: ['#8a6a4c', '#ffe9c0'], x1: 0, y1: 0, x2: 0, y2: 1 },
  line: '#2a130b', rim: '#ffb45a', shine: '#fff2c8', dark: '#1b1216', gold: lean('#ffeeb0', '#f2b642 .4', '#96521a'), steel: lean('#8c8890', '#4b4a54 .45', '#1e1d24'), wood: ['#1a0f0c', '#4a2415', '#b05a26'],
  grip: across('#2a130b', '#6a2a18 .5', '#1a0b07'), lacquer: drop('#7a2216', '#521610 .5', '#2c0b08'), red: lean('#ff8a60', '#cf3a25 .45', '#6a1410'), jade: lean('#d6f7d8', '#5fb894 .45', '#1d5c4b'), white: lean('#fffaf0', '#e8dccb .6', '#a58a74'), clay: lean('#c98a5a', '#7a4426 .5', '#2e160c'), leaf: lean('#d8f0a0', '#7aa83a .5', '#33551a'), pale: lean('#fffdf4', '#d8cfc0 .5', '#8f8578'), ink: '#140a07', flat: '#ffffff',
  b1: across('#5c5a64', '#8a8892 .5', '#3a3942'), b2: across('#7d7b86', '#e8e6ee .55', '#7d7b86'), b3: across('#2f5f92', '#d8ecff .55', '#3a78b8'), b4: across('#0c0c10', '#4a4854 .5', '#16161c'), b5: across('#1d5c4b', '#c9f2dc .55', '#3f9877'), b6: across('#6a2410', '#ffb27a .55', '#a8481c'),
  b7: across('#3a2070', '#dcc6ff .55', '#7a4ac0'), b8: across('#a02a12', '#ffe08a .55', '#f0701f'), b9: across('#96521a', '#fff2c0 .55', '#e9a83a'), b10: across('#b8a890', '#ffffff .55', '#e6dcc8'), b11: across('#5e0e0e', '#ff9a8a .55', '#c42a26'), b12: across('#5fc6ff', '#ffffff .35', '#ffd0f0 .6', '#ff9ad6'),
};
const out = { outline: 3 };

/** Blades hang from the grip at 0,0. */
const FORMS = {
  straight: 'M-5 8L-5 112 0 136 5 112 5 8z',
  broad: blob([[-5, 8, 1], [-8, 50], [-5, 100], [9, 142, 1], [11, 100], [8, 50], [6, 8, 1]], .14),
  leaf: blob([[-4, 8, 1], [-6, 40], [-9, 84], [0, 140, 1], [9, 84], [6, 40], [4, 8, 1]], .16),
  wave: blob([[-5, 8, 1], [-9, 32], [-3, 56], [-9, 80], [-4, 106], [0, 142, 1], [7, 106], [3, 80], [9, 56], [3, 32], [5, 8, 1]], .16),
  saw: 'M-5 8L-6 44-11 50-6 56-6 74-11 80-6 86-5 112 1 140 8 108 7 8z',
};
const GUARDS = {
  bar: [['gold', 'M-13 4H13V10H-13z', out]],
  curl: [['gold', blob([[-20, 2, 1], [-12, 5], [0, 3], [12, 5], [20, 2, 1], [14, 13], [0, 12], [-14, 13]]), out]],
  wings: [['gold', blob([[0, 2], [10, 0], [28, -10, 1], [24, 2], [30, 6, 1], [14, 14], [0, 16], [-14, 14], [-30, 6, 1], [-24, 2], [-28, -10, 1], [-10, 0]]), out], ['red', circle(0, 8, 4)]],
};
const sword = (material, form, guard, ...more) => ({ parts: [[material, FORMS[form], out], ['shine', 'M.500 14L.500 104 1.500 104 1.500 14z', { opacity: .6 }], ['grip', brush([[0, -24, 3.6], [0, 6, 3.8]])], ...GUARDS[guard], ['gold', circle(0, -27, 4.6), { outline: 2.5 }], ...more], lit: -100 });
const lines = (d, m = 'line', w = 2.4) => [m, d, { stroke: w }];
const swords = {
  hj_01: sword('b1', 'straight', 'bar'), hj_02: sword('b2', 'straight', 'curl'), hj_03: sword('b3', 'straight', 'curl'), hj_04: sword('b4', 'broad', 'bar', lines('M1 20V104', 'red', 1.6)), hj_05: sword('b5', 'leaf', 'curl'), hj_06: sword('b6', 'broad', 'curl'),
  hj_07: sword('b7', 'wave', 'curl'), hj_08: sword('b8', 'wave', 'wings'), hj_09: sword('b9', 'straight', 'wings'), hj_10: sword('b10', 'leaf', 'wings'), hj_11: sword('b11', 'saw', 'wings'), hj_12: sword('b12', 'leaf', 'wings', lines('M0 26V108', 'white', 2)),
};

const at = (r, a) => `${(Math.cos(a) * r).toFixed(1)} ${(Math.sin(a) * r).toFixed(1)}`, turns = (n, f) => Array.from({ length: n }, (_, i) => f(i * 2 * Math.PI / n, i));
const cog = (r, teeth, deep) => `M${turns(teeth, a => { const s = Math.PI / teeth; return `${at(r, a - s * .62)}L${at(r + deep, a - s * .4)} ${at(r + deep, a + s * .4)} ${at(r, a + s * .62)}` }).join('L')}z`;
const bar = (r, a, split) => { const c = Math.cos(a), s = Math.sin(a), p = (x, y) => `${(c * r - s * x + c * y).toFixed(1)} ${(s * r + c * x + s * y).toFixed(1)}`; return (split ? [[-13, -3], [3, 13]] : [[-13, 13]]).map(([l, q]) => `M${p(l, -2)}L${p(q, -2)} ${p(q, 2)} ${p(l, 2)}z`).join('') };
const stud = (x, y) => ['gold', circle(x, y, 5), { outline: 2 }];
export const art = {
  // The shell that is asked, and the cracks that answer.
  shell: { parts: [['bone', blob([[0, -150], [62, -140], [112, -96], [132, -30], [128, 44], [98, 108], [48, 144], [0, 154], [-48, 144], [-98, 108], [-128, 44], [-132, -30], [-112, -96], [-62, -140]]), { outline: 6 }],
    ...[[0, -104, 36, 26], [0, -46, 42, 30], [0, 18, 43, 31], [0, 78, 36, 27]].map(([x, y, w, h]) => ['scute', `M${x - w} ${y}L${x - w * .55} ${y - h}H${x + w * .55}L${x + w} ${y} ${x + w * .55} ${y + h}H${x - w * .55}z`, { outline: 4 }]),
    ...[-1, 1].flatMap(s => [[62, -88, 30, 30], [84, -16, 34, 36], [78, 56, 32, 32], [44, 116, 22, 18]].map(([x, y, w, h]) => ['scute', blob([[x - w, y - h * .7], [x, y - h], [x + w * .85, y - h * .5], [x + w, y + h * .4], [x + w * .2, y + h], [x - w * .9, y + h * .6]].map(([a, b]) => [a * s, b])), { outline: 4 }])),
    ...[-104, -46, 18, 78].map(y => lines(`M-14 ${y - 8}H14M-14 ${y}H${y % 4 ? -4 : 14}M${y % 4 ? 4 : 14} ${y}H14M-14 ${y + 8}H14`, 'line', 3)), lines('M-100-70Q-60-126 0-134', 'shine', 4), lines('M112 40Q92 104 40 134', 'glim', 4)] },
  omen: { parts: [['ember', 'M-8-132L2-96-12-60 6-20-8 24 10 70-2 128M2-96L44-84 70-104M-12-60L-56-52-84-74-112-60M6-20L52-8 84-26 116-12M-8 24L-50 40-74 76-104 72M10 70L48 84 66 118M-56-52L-62-20M52-8L60 30 96 52M-50 40L-44 76', { stroke: 13, opacity: .6 }], ['molten', 'M-8-132L2-96-12-60 6-20-8 24 10 70-2 128M2-96L44-84 70-104M-12-60L-56-52-84-74-112-60M6-20L52-8 84-26 116-12M-8 24L-50 40-74 76-104 72M10 70L48 84 66 118M-56-52L-62-20M52-8L60 30 96 52M-50 40L-44 76', { stroke: 5 }]], lit: null, soft: 1 },
  ...swords,
  gear: { parts: [['steel', cog(54, 12, 11) + circle(0, 0, 24), { outline: 4 }], ['gold', circle(0, 0, 40) + circle(0, 0, 37)], ...turns(6, a => ['dark', circle(...at(46, a).split(' ').map(Number), 3.5)])], lit: -60 },
  // Half of a bronze face, 210 wide: both leaves together look back at whoever knocks.
  doorleaf: { parts: [['plate', 'M0-540H210V0H0z', { outline: 5 }], lines('M9-531H205V-9H9z', 'gold', 3), lines('M18-522V-18', 'dark', 2), ...[-510, -460, -410, -360, -310, -260, -210, -160, -110, -60, -26].map(y => stud(30, y)), ...[72, 118, 164].flatMap(x => [stud(x, -512), stud(x, -26)]),
    ['face', blob([[208, -486], [128, -478], [74, -428], [56, -350], [60, -270], [84, -196], [128, -136], [208, -104]]), { outline: 5 }], ['patina', blob([[208, -486], [140, -476], [96, -440], [120, -430], [160, -446], [208, -440]]), { opacity: .7 }], ['patina', blob([[74, -260], [90, -200], [130, -146], [208, -116], [208, -134], [140, -166], [104, -214]]), { opacity: .6 }],
    ['dark', blob([[206, -356], [176, -384], [128, -388], [84, -356], [104, -336], [150, -340], [206, -330]])], ['gold', brush([[204, -366, 5], [166, -398, 9], [116, -402, 8], [70, -372, 0]]), { outline: 3 }],
    ['dusk', blob([[82, -322, 1], [112, -336], [150, -334], [184, -312, 1], [150, -302], [112, -306]]), { outline: 4 }], ['glim', brush([[90, -319, 0], [134, -311, 3.4], [178, -313, 0]])], lines('M92-296Q132-280 176-296', 'dark', 3),
    ['face', blob([[208, -350], [194, -330], [188, -274], [166, -248], [172, -230], [208, -226]]), { outline: 4 }], ['dark', blob([[176, -240], [186, -246], [196, -238], [186, -232]])],
    ['dark', blob([[208, -204], [160, -212], [112, -192], [122, -168], [160, -166], [208, -172]]), { outline: 3 }], ['tusk', 'M126-196L138-148 154-196z', { outline: 3 }], ['tusk', 'M176-204L183-182 190-205z', { outline: 2 }], lines('M104-198Q156-222 208-210', 'gold', 4),
    lines('M74-420Q44-440 48-470 66-484 76-466 74-452 62-456M58-330Q34-340 36-364 52-372 58-358M66-236Q38-236 36-260 50-270 58-258', 'gold', 4), lines('M150-460Q180-470 206-468M120-440Q100-424 92-404', 'dark', 3),
    lines(circle(140, -112, 30), 'line', 15), lines(circle(140, -112, 30), 'gold', 9), ['gold', circle(140, -146, 11), { outline: 3 }], lines('M122-130A24 24 0 0 1 150-134', 'shine', 3)] },
  disc: { parts: [['steel', circle(0, 0, 96), { outline: 5 }], lines(circle(0, 0, 88), 'gold', 3), ['dark', circle(0, 0, 82)], ['white', circle(0, 0, 34)], ['ink', 'M0-34A34 34 0 0 1 0 34 17 17 0 0 1 0 0 17 17 0 0 0 0-34z'], ['ink', circle(0, -17, 5)], ['white', circle(0, 17, 5)], ...turns(8, (a, i) => ['gold', [48, 56, 64].map((r, k) => bar(r, a, (i >> k) & 1)).join('')])], lit: null },
  silkball: { parts: [['red', circle(0, 0, 44), { outline: 4 }], ...turns(6, a => ['gold', brush([[...at(10, a).split(' ').map(Number), 2], [...at(26, a + .3).split(' ').map(Number), 5], [...at(41, a).split(' ').map(Number), 2]], 0)]), ['jade', circle(0, 0, 10), { outline: 2 }], ['red', 'M-3 42h6l5 34H-8z', { outline: 2 }], ['gold', circle(0, 46, 6), { outline: 2 }]], lit: -60 },
  jar: { parts: [['clay', blob([[-40, -62, 1], [-56, -40], [-52, -8], [-34, 0, 1], [34, 0, 1], [52, -8], [56, -40], [40, -62, 1]]), { outline: 5 }], lines('M-54-40H54', 'line', 2), ['gold', 'M-44-66H44V-58H-44z', { outline: 2 }], lines(circle(0, -26, 12), 'line', 2.4)], lit: -60 },
  jarlid: { parts: [['clay', blob([[-48, 0, 1], [-40, -12], [0, -18], [40, -12], [48, 0, 1]]), { outline: 4 }], ['gold', circle(0, -20, 7), { outline: 2.5 }]], lit: -60 },
  grass: { parts: [['leaf', brush([[0, 0, 2], [4, -50, 2.4], [14, -104, 1.8]])], ['pale', blob([[10, -96], [24, -108], [34, -136, 1], [18, -130], [10, -146, 1], [8, -122]])]], lit: -60 },
  cracker: { parts: [['red', 'M-7-14H7V14H-7z', { outline: 3 }], ['gold', 'M-8-15H8V-10H-8zM-8 10H8V15H-8z']], lit: -60 },
  cord: { parts: [['wood', brush([[0, 0, 2], [0, 150, 2]])]], lit: null },
  blade: { parts: [['ink', 'M-3 0L-4 120 0 150 4 120 3 0z', { opacity: .9 }]], lit: null },
  ribbon: { parts: [['lacquer', 'M-250-46H250L226 0 250 46H-250L-226 0z', { outline: 5 }], lines('M-238-36H234L214 0 234 36H-238L-214 0z', 'gold', 2.4)], lit: null },
  plain: { parts: [['flat', 'M-20-20H20V20H-20z']], lit: null }, glowdisc: { parts: [['lightball', circle(0, 0, 60)]], lit: null }, glowring: { parts: [['lightring', circle(0, 0, 64)]], lit: null }, glowbar: { parts: [['lightbar', 'M-60-40H60V40H-60z']], lit: null }, glowbeam: { parts: [['lightbeam', 'M-30-200H30L46 0H-46z']], lit: null }, sweepbeam: { parts: [['lightbar', 'M-30-50H50L30 50H-50z']], lit: null },
};
const soft = (...stops) => ({ stops, r: .5 });
Object.assign(MATERIALS, { lightball: soft('#ffffff 0 1', '#ffffff .25 .75', '#ffffff 1 0'), lightring: soft('#ffffff 0 0', '#ffffff .62 0', '#ffffff .8 .9', '#ffffff 1 0'), lightbar: across('#ffffff 0 0', '#ffffff .5 .95', '#ffffff 1 0'), lightbeam: drop('#ffffff 0 0', '#ffffff 1 .9') });
