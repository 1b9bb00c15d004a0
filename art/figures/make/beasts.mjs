// The tiger, on the wolf's rig, and the ape, a hunched human with long arms.
import { blob, brush, fold, circle } from './draw.mjs';
import { bake, world, point } from './motion.mjs';
import { humanBones, solver, reach, SIZES } from './human.mjs';
import { fighter, step, wave } from './fight.mjs';
import { MATERIALS as M, soften } from './hero-art.mjs';
import wolf, { figure, guard as low, stand, air, gather } from './wolf.mjs';

const down = (...stops) => ({ stops, x1: 0, y1: -44, x2: 0, y2: 44, user: 1 });
export const MATERIALS = { ...M,
  tiger: down('#8a4212', '#d07a24 .3', '#e39a3c .6', '#f3dcae .86'), tiger2: ['#6a300c', '#c9711f .5', '#f2b058'], bib: ['#b89a78', '#efe0c4 .5', '#fff8e6'], stripe: '#1a0d08', nose: '#5a1e18', tongue: '#a8382a', tooth: '#fff2d0', gleam: '#ffcf4a',
  ape: { stops: ['#3c1208', '#8a3516 .55', '#d4703a'], x1: -40, x2: 44, y1: 0, y2: 0, user: 1 }, ape2: ['#34100a', '#823014 .55', '#d0683a'], hide: ['#1a0c08', '#4a261a .55', '#8e5a40'], collar: ['#24252c', '#5c5e68 .55', '#c8c2b8'],
};
/** A stripe over fur: broad where it begins, pointed at its end. */
const bar = (x1, y1, x2, y2, x3, y3, w = 3.4) => ['stripe', brush([[x1, y1, w * .7], [x2, y2, w], [x3, y3, 0]])];

// ---- the tiger ----
const tigerArt = {
  hip: [['tiger', blob([[-40, 0], [-34, -26], [-10, -37], [22, -34], [60, -32], [94, -36], [112, -10], [100, 24], [64, 31], [30, 27], [-12, 32], [-36, 20]])], bar(-18, -34, -14, -16, -20, 2), bar(4, -35, 10, -16, 4, 4), bar(28, -33, 34, -14, 27, 8), bar(50, -32, 57, -14, 50, 6), bar(74, -32, 80, -12, 74, 8)],
  chest: [['tiger', blob([[-56, 0], [-50, -30], [-22, -43], [10, -46], [38, -42], [56, -22], [62, 2], [54, 26], [40, 46], [14, 51], [-16, 48], [-48, 30]])], ['bib', blob([[58, -8], [62, 6], [54, 28], [40, 46], [16, 50], [24, 34], [44, 20]])], bar(-34, -38, -28, -20, -35, 0), bar(-12, -44, -6, -22, -13, 2), bar(12, -45, 20, -24, 13, -2), bar(36, -40, 42, -22, 34, -4)],
  neck: [['tiger', blob([[-30, 10], [-34, -22], [-14, -44], [12, -58], [36, -56], [54, -42], [58, -18], [46, 8], [22, 30], [-2, 30]])], ['bib', blob([[56, -20], [46, 8], [22, 30], [4, 30], [20, 12], [38, -6]])], bar(-10, -46, -2, -28, -10, -8), bar(10, -56, 20, -36, 12, -14), bar(32, -56, 38, -38, 30, -20, 3)],
  head: [['bib', blob([[-16, 24], [-32, 20, 1], [-26, 8], [-34, 0, 1], [-24, -12], [0, -14], [10, 16], [0, 30, 1]])], ['tiger2', blob([[-22, 4], [-26, -16], [-14, -36], [8, -41], [26, -34], [36, -20], [50, -14], [58, -6], [56, 4], [40, 12], [14, 16], [-8, 18]])], ['bib', blob([[20, 4], [34, -6], [50, -8], [58, -2], [57, 6], [42, 13], [16, 18], [4, 14]])], ['bib', blob([[12, -24], [22, -27], [28, -20], [20, -17]])],
    ['nose', blob([[49, -15], [59, -11], [61, -4], [54, -5]])], ['gleam', blob([[15, -17, 1], [22, -19], [29, -14, 1], [21, -12]])], ['stripe', brush([[10, -19, 0], [20, -22, 2.4], [32, -14, 0]])], bar(-4, -40, 4, -33, 4, -25, 2.6), bar(9, -41, 14, -35, 13, -28, 2.4), bar(20, -37, 23, -32, 21, -27, 2), bar(-22, -18, -10, -16, 0, -20, 2.6), bar(-24, -4, -10, -3, 2, -8, 2.6), bar(-22, 10, -10, 8, 0, 4, 2.4), ['stripe', circle(38, 2, 1.2)], ['stripe', circle(43, 5, 1.2)], ['stripe', circle(36, 7, 1.2)], ['tooth', 'M53 4L49 19 44 8zM41 9L39 16 35 10z']],
  jaw: [['tongue', blob([[0, -5], [26, -6], [38, -4], [36, 2], [10, 4]])], ['bib', blob([[-16, -6], [0, -1], [26, 0], [40, -4], [44, 3], [34, 12], [10, 15], [-8, 20, 1], [-14, 10]], .15)], ['tooth', 'M40-3L39-13 33-2zM29 0L27-6 24 0z']],
  ear: [['tiger2', blob([[-14, 4], [-17, -10], [-8, -21], [5, -19], [11, -6], [8, 6]])], ['stripe', blob([[-9, 2], [-11, -8], [-5, -15], [3, -13], [6, -4], [3, 4]])], ['bib', circle(-2, -4, 3.4)]],
  thigh: [['tiger2', blob([[-28, -14], [4, -27], [28, -10], [28, 16], [17, 38], [12, 58], [-10, 58], [-14, 36], [-28, 18]])], bar(28, 0, 8, 4, -8, -2), bar(25, 20, 8, 22, -8, 16), bar(17, 38, 4, 40, -8, 36, 2.8)],
  shin: [['tiger2', blob([[-15, -6], [0, -16], [17, -4], [15, 20], [10, 44], [0, 52], [-10, 46], [-13, 20]])], bar(16, 8, 2, 10, -8, 6, 2.8), bar(13, 28, 0, 29, -8, 26, 2.6)], hock: [['tiger2', brush([[0, -8, 11], [1, 14, 10.5], [0, 42, 10]])], bar(10, 8, 0, 10, -8, 7, 2.2), bar(10, 22, 0, 24, -8, 21, 2.2)],
  upper: [['tiger2', blob([[-22, -12], [4, -24], [25, -8], [20, 20], [13, 46], [0, 54], [-12, 46], [-16, 24]])], bar(24, 2, 8, 6, -6, 1), bar(18, 22, 4, 25, -8, 20, 2.8)], fore: [['tiger2', brush([[0, -8, 14.5], [1, 18, 13.5], [0, 54, 11.5]])], bar(13, 8, 2, 10, -8, 7, 2.6), bar(13, 22, 2, 24, -8, 21, 2.4), bar(12, 36, 2, 38, -8, 35, 2.2)],
  paw: [['tiger2', blob([[-12, -12], [10, -12], [20, -6], [33, 0], [37, 8], [33, 12, 1], [-12, 12, 1], [-14, 2]])], ['bib', blob([[16, 0], [32, 0], [36, 8], [33, 12, 1], [12, 12, 1]])], fold(18, 3, 20, 7, 18, 11, 1.2), fold(26, 3, 28, 7, 26, 11, 1.2), ['tooth', 'M36 6l7 4-1 2-8 0z']],
  tail1: [['tiger2', brush([[0, -6, 8.5], [0, 16, 8], [0, 40, 7.6]])], ['stripe', 'M-8 10Q0 14 8 10V17Q0 21-8 17zM-8 28Q0 32 8 28V35Q0 39-8 35z']], tail2: [['tiger2', brush([[0, -6, 7.8], [0, 16, 7.4], [0, 40, 7]])], ['stripe', 'M-7.500 10Q0 14 7.500 10V17Q0 21-7.500 17zM-7.200 28Q0 32 7.200 28V35Q0 39-7.200 35z']], tail3: [['tiger2', brush([[0, -6, 7.2], [0, 12, 7], [0, 20, 7]])], ['stripe', brush([[0, 14, 7.4], [0, 28, 8], [0, 42, 5]])]],
};

const clips = { ...wolf.clips }, back = { ...low };
const battle = (name, clip) => { clips[name] = bake(figure, { from: clips.f_idle, to: clips.f_idle, ...clip }) };
const roar = { x: 10, y: 18, r: -6, c: -6, neck: -8, head: -14, jaw: 46, ear: -20 };
// comes out of the dark on soft paws, crouches, and roars
battle('f_enter', { seconds: 1.5, events: [[0, 'move'], [.56, 'land'], [.9, 'howl']], keys: [
  [0, { rx: -300, ry: -20, r: -8, c: -4, neck: 4, head: 4, jaw: 4, ...air }], [.2, { rx: -190, ry: -70 }], [.4, { r: 10, c: 4, anx: 60, any: 18, afx: 96, afy: 14, hnx: -70, hny: 40, hfx: -40, hfy: 44 }], [.5, { rx: 0, ry: 0, anx: 36, any: 0, ana: 0, afx: 76, afy: 0, afa: 0 }, { in: 1.4 }],
  [.58, { hnx: -84, hny: 0, hna: 0, hfx: -44, hfy: 0, hfa: 0, x: 0, y: 56, r: 4, c: 12, neck: 26, head: 16, jaw: 2 }], [.74, { ...gather, y: 50 }], [.88, roar], [1.0, { ...roar, head: -20, jaw: 52 }], [1.2, { ...roar, head: -10, jaw: 44 }], [1.5, { ...back, ear: 0 }]] });
// the roar gathers him; then he falls upon his prey with both paws
battle('f_skill', { seconds: 1.9, events: [[.3, 'howl'], [1.24, 'hit']], slots: { trail: { picture: [[0, null], [1.19, 'claws'], [1.42, null]], colour: [[0, 'ffffff00'], [1.19, 'ffffff60'], [1.24, 'ffffffff'], [1.42, 'ffffff00']] } }, keys: [
  [.16, { ...gather, ...stand(), jaw: 2, ear: -20 }], [.32, roar], [.44, { ...roar, head: -22, jaw: 54 }], [.62, { ...roar, head: -10, jaw: 46 }], [.78, { ...roar, jaw: 40 }], [.94, { ...gather, y: 54, rx: 0, ry: 0, ...stand(), jaw: 6 }],
  [1.1, { rx: 40, ry: -100, x: 0, y: 0, r: -24, c: -8, neck: -10, head: -8, jaw: 46, ...air }], [1.24, { rx: 96, ry: -10, r: 14, c: 8, neck: 14, head: 10, jaw: 24, anx: 90, any: 0, ana: 0, afx: 120, afy: 0, afa: 0, hnx: -90, hny: 30, hfx: -60, hfy: 36 }, { in: 2 }], [1.32, { ry: 0, x: 16, y: 38, r: 6, c: 6, jaw: 0, hnx: -84, hny: 0, hna: 0, hfx: -44, hfy: 0, hfa: 0 }], [1.5, { rx: 96, ry: 0, x: 10, y: 34, ...stand(), anx: 90, afx: 120 }],
  [1.66, { rx: 40, ry: -30, ...stand(), hny: 30, hfy: 34, any: 26, afy: 26, y: 8 }], [1.78, { rx: 0, ry: 0, ...stand(), y: 34 }], [1.9, { ...back, ear: 0 }], [0, { trX: 80, trY: 20, trR: -40 }], [1.19, { trR: -40 }], [1.36, { trR: 16 }]] });

// ---- the ape ----
const apeArt = {
  thigh: [['ape2', blob([[-22, -12], [0, -22], [24, -8], [25, 20], [18, 52], [0, 66], [-16, 54], [-22, 24]])], fold(-4, 6, 6, 26, 2, 48, 2.2)], shin: [['ape2', blob([[-15, -4], [0, -14], [17, -2], [15, 24], [11, 48], [0, 58], [-11, 50], [-18, 44, 1], [-13, 24]])]],
  boot: [['hide', blob([[-14, -10], [8, -12], [16, -2], [32, 4], [46, 10], [44, 18, 1], [-16, 18, 1], [-18, 6]])], fold(26, 6, 30, 10, 28, 16, 1.4), fold(36, 9, 39, 12, 37, 17, 1.2), ['hide', blob([[4, 2], [18, 4], [24, 14], [16, 18, 1], [4, 16]])]],
  upper: [['ape', blob([[-26, -10], [0, -26], [28, -8], [26, 22], [20, 52], [12, 82], [-14, 82], [-20, 64, 1], [-22, 50], [-28, 36, 1], [-25, 18]])], fold(-8, 12, 4, 36, 2, 66, 2.4)],
  fore: [['ape2', blob([[-17, -6], [0, -18], [18, -4], [22, 24], [18, 54], [12, 76], [-12, 76], [-20, 70, 1], [-17, 52], [-26, 40, 1], [-21, 20]])], fold(-4, 8, 6, 30, 4, 58, 2.2)],
  fist: [['hide', blob([[-12, -4], [10, -5], [18, 4], [19, 18], [10, 26], [-8, 26], [-16, 18], [-16, 4]])], fold(-2, 11, 8, 9, 17, 10, 1.5), fold(-2, 18, 8, 16, 16, 17, 1.5)],
  neck: [['ape', brush([[0, 12, 24], [2, -6, 23], [4, -20, 18]])]],
  chest: [['ape', blob([[-32, 20], [-46, -4], [-52, -36], [-40, -62], [-8, -72], [24, -66], [44, -46], [48, -18], [40, 8], [22, 22]])], ['hide', blob([[10, -50], [34, -44], [46, -20], [38, 6], [18, 14], [8, -12]])], fold(10, -20, 24, -12, 44, -16, 2.4), fold(-30, -34, -16, -8, -18, 14, 2.6), fold(-10, -60, 0, -40, -2, -20, 2.2)],
  belly: [['ape', blob([[-30, 16], [-34, -14], [-36, -46, 1], [0, -50], [42, -46, 1], [48, -20], [40, 6], [20, 20]])], ['hide', blob([[14, -46], [40, -44], [47, -20], [38, 6], [18, 14], [10, -16]])], fold(12, -28, 26, -22, 44, -28, 2)],
  belt: [['ape', blob([[-32, -12], [0, -16], [32, -12], [34, 14], [18, 26, 1], [8, 20], [-6, 30, 1], [-16, 20], [-30, 24, 1], [-36, 8]])]],
  head: [['ape', blob([[-12, 12, 1], [-26, 10], [-38, 2, 1], [-33, -12], [-42, -24, 1], [-34, -36], [-36, -50, 1], [-22, -55], [-14, -66, 1], [0, -62], [12, -66, 1], [22, -55], [28, -44], [10, -30], [2, 0]], .14)], ['hide', blob([[-4, -4], [-8, -24], [2, -40], [16, -44], [26, -38], [27, -30], [38, -20], [42, -8], [36, 4], [20, 8], [4, 6]])], ['hide', circle(-12, -24, 8)], ['nose', circle(-12, -24, 4)], ['boot', blob([[8, -40], [20, -45], [30, -38], [27, -32], [16, -36]])],
    ['gleam', blob([[15, -34, 1], [21, -35], [25, -31, 1], [20, -29]])], ['boot', circle(39, -16, 2)], ['tongue', blob([[16, -5], [30, -9], [41, -8], [36, 0], [22, 3]])], ['tooth', 'M38-8L36 1 32-8zM24-5L23-1 20-4zM32 1L31-6 28 1z'], fold(10, -18, 18, -16, 26, -22, 1.6), ['collar', blob([[-24, 2], [-2, 8], [20, 6], [24, 14], [0, 19], [-26, 12]])], ['collar', circle(14, 18, 6), { stroke: 4 }], ['collar', circle(16, 30, 6), { stroke: 4 }]],
};
const lit = { fore: -60, fist: -60, tail1: 60, tail2: 60, tail3: 60 }, set = (who, parts) => Object.fromEntries(Object.entries(parts).map(([k, v]) => [`${who}-${k}`, { parts: soften(v), lit: lit[k] ?? 0 }]));
export const art = { ...set('tiger', tigerArt), ...set('ape', apeArt) };

function ape() {
  const sizes = { ...SIZES, thigh: 62, shin: 56, shoulderN: -26, shoulderF: 27, shoulderY: -46, upper: 78, fore: 72, hipN: -13, hipF: 14, ball: 30, heel: 12 }, bones = humanBones(sizes, []), upright = solver(bones, sizes);
  /** The poses of men, on short legs and with a bent back; knuckles rest on the ground. */
  const solve = c => {
    const L = upright({ ...c, y: c.y * .72, belly: c.belly + 14, chest: c.chest + 20 }), W = world(bones, L);
    for (const [s, at] of [['N', sizes.shoulderN], ['F', sizes.shoulderF]]) {
      const [x, y] = point(W['hand' + s], 0, 0), floor = (c.ry ?? 0) - 24; if (y < floor) continue;
      const [a, b] = reach(...point(W.chest, at, sizes.shoulderY), x, floor, sizes.upper, sizes.fore, 1); L['upper' + s] = { r: a - W.chest.r }; L['fore' + s] = { r: b - a };
    }
    return L;
  };
  const guard = { x: -14, y: 26, pel: 10, belly: 4, chest: 4, head: 0, upN: -4, foN: -22, weN: 0, haN: 0, upF: -34, foF: -44, haF: 0, nx: -58, na: 0, ny: 0, fx: 34, fa: 0, fy: 0, rx: 0, ry: 0, grip: 0 }, f = { bones, sizes, solve, chains: [], guard };
  const { clips, battle, back } = fighter(f, { lean: .8, idle: (c, t, u) => { c.y += 5 * wave(u); c.belly += 2 * wave(u, 1, .08); c.chest += 3 * wave(u, 1, .16); c.head += 4 * wave(u, 1, .3); c.upN += 5 * wave(u, 1, .2); c.foN += 6 * wave(u, 1, .28); c.upF += 5 * wave(u, 1, .1); c.foF += 6 * wave(u, 1, .2) }, arms: {
    air: { upN: -150, foN: -170, upF: -140, foF: -160 }, fall: { upN: -160, foN: -176, upF: -150, foF: -170 }, land: { upN: -30, foN: -16, upF: -50, foF: -30 }, coil: { upN: -10, foN: 0, upF: -30, foF: -20 }, dash: { upN: 40, foN: 10, upF: -80, foF: -70 }, hop: { upN: 0, foN: -40, upF: -60, foF: -70 },
    hurt: { upN: 20, foN: -10, upF: -70, foF: -80 }, recoil: { upN: 10, foN: -10, upF: -40, foF: -50 }, dodge: { upN: 30, foN: -20, upF: -70, foF: -100 }, block: { upN: -70, foN: -160, upF: -80, foF: -168 }, blocked: { upN: -60, foN: -166, upF: -70, foF: -170 },
    daze: { upN: 0, foN: 0, upF: -10, foF: -16 }, sway: { upN: 16, foN: 10, upF: 6, foF: 0 }, drop: { upN: -30, foN: -20, upF: -40, foF: -30 }, beaten: { upN: -26, foN: -20, upF: -34, foF: -26 } } });
  const drum = (t, n = 5) => Array.from({ length: n }, (_, i) => [t + i * .11, i % 2 ? { upN: 62, foN: -114, upF: 14, foF: -136 } : { upN: 22, foN: -132, upF: 54, foF: -118 }]);
  // both fists come down like a hammer
  battle('f_atk', { seconds: 1, events: [[.4, 'hit']], keys: [
    [.26, { x: -26, y: 10, pel: 0, belly: -16, chest: -26, head: 0, upN: -168, foN: -196, upF: -172, foF: -200 }], [.31, { chest: -30 }], ...step('f', .28, 34, .4, 90, 12, -12), [.4, { x: 30, y: 50, pel: 12, belly: 10, chest: 14, head: 0, upN: -66, foN: -52, upF: -74, foF: -58 }, { in: 2.2 }], [.46, { y: 62, chest: 18, upN: -52, foN: -38, upF: -60, foF: -44 }], [.64, { x: 30, y: 58 }], ...step('f', .68, 90, .86, 34, 10), [1, back]] });
  // a swing of the long arm
  battle('f_atk2', { seconds: .9, events: [[.34, 'hit']], keys: [
    [.2, { x: -24, y: 36, pel: 4, belly: 0, chest: -4, head: 4, upN: 84, foN: 60, upF: -30, foF: -30 }], ...step('f', .18, 34, .32, 84, 10, -10), [.34, { x: 26, y: 44, pel: 10, belly: 8, chest: 12, head: 0, upN: -76, foN: -84, upF: 10, foF: 10 }, { in: 1.8 }], [.44, { x: 30, chest: 18, upN: -120, foN: -136 }], [.58, { x: 28, upN: -116, foN: -130 }], ...step('f', .58, 84, .76, 34, 10), [.9, back]] });
  // drums upon his breast, leaps, and lands with all he has
  battle('f_skill', { seconds: 1.9, events: [[.3, 'howl'], [1.24, 'hit']], keys: [
    [.2, { x: -14, y: 8, pel: -4, belly: -18, chest: -28, head: -14, upN: 22, foN: -132, upF: 54, foF: -118 }], ...drum(.24, 5), [.72, { y: 6, head: -20 }], [.9, { x: -10, y: 74, pel: 10, belly: 8, chest: 8, head: -4, upN: 10, foN: 10, upF: 0, foF: -6, ry: 0, nx: -58, ny: 0, na: 0, fx: 34, fy: 0, fa: 0 }],
    [1.06, { ry: -150, x: 6, y: 20, belly: -10, chest: -20, head: 0, upN: -170, foN: -190, upF: -174, foF: -196, nx: -50, ny: 50, na: 40, fx: 40, fy: 50, fa: 20 }], [1.13, { ry: -146 }], [1.24, { ry: 0, nx: -74, ny: 0, na: 0, fx: 70, fy: 0, fa: 0 }, { in: 2 }], [1.24, { x: 20, y: 66, pel: 14, belly: 14, chest: 20, head: -6, upN: -50, foN: -34, upF: -58, foF: -42 }, { in: 2.2 }], [1.5, { y: 70, chest: 22 }], ...step('n', 1.5, -74, 1.64, -58, 6), ...step('f', 1.6, 70, 1.76, 34, 8), [1.9, back]] });
  battle('f_skill_near', { seconds: 1.6, events: [[.24, 'hit'], [.54, 'hit'], [.98, 'hit']], keys: [
    [.14, { x: -20, y: 36, chest: -6, upN: 80, foN: 50, upF: -40, foF: -40 }], ...step('f', .1, 34, .23, 80, 8), [.24, { x: 26, y: 44, chest: 10, upN: -84, foN: -90, upF: 10, foF: 0 }, { in: 2 }], [.36, { x: 26, upN: -50, foN: -70, upF: 60, foF: 40 }], [.54, { x: 32, chest: 4, upN: 10, foN: -10, upF: -86, foF: -92 }, { in: 2 }], [.66, { upF: -70, foF: -80 }],
    [.82, { x: 0, y: 10, belly: -14, chest: -26, upN: -168, foN: -196, upF: -172, foF: -200 }], [.87, { chest: -30 }], [.98, { x: 34, y: 54, pel: 12, belly: 12, chest: 16, head: 0, upN: -64, foN: -50, upF: -72, foF: -56 }, { in: 2.2 }], [1.04, { y: 66, upN: -50, foN: -36, upF: -58, foF: -42 }], [1.26, { x: 32, y: 62 }], ...step('f', 1.26, 80, 1.44, 34, 10), [1.6, back]] });
  battle('f_win', { seconds: 2, to: null, keys: [[.24, { x: -14, y: 6, pel: -4, belly: -18, chest: -28, head: -16, upN: 22, foN: -132, upF: 54, foF: -118 }], ...drum(.3, 9), [1.4, { head: -24 }], [2, { y: 14, belly: -8, chest: -10, head: -4, upN: -4, foN: -20, upF: -24, foF: -30 }]] });
  // he does not come down from the dark: he swings in, lands on his knuckles, and drums
  battle('f_enter', { seconds: 1.5, events: [[0, 'move'], [.46, 'land'], [.8, 'howl']], keys: [
    [0, { rx: -280, ry: -260, x: 0, y: 10, pel: -10, belly: -10, chest: -14, head: -10, nx: 10, ny: 50, na: -20, fx: 50, fy: 60, fa: -30, upN: -176, foN: -180, upF: -196, foF: -200 }], [.28, { rx: -110, ry: -190, pel: 10, chest: 0, upN: -130, foN: -150, upF: -150, foF: -170 }], [.46, { rx: 0, ry: 0, nx: -66, ny: 0, na: 0, fx: 40, fy: 0, fa: 0 }, { in: 1.7 }],
    [.5, { x: 6, y: 66, pel: 14, belly: 12, chest: 14, head: -6, upN: -30, foN: -14, upF: -44, foF: -28 }], [.66, { y: 58 }], [.82, { x: -14, y: 6, pel: -4, belly: -18, chest: -28, head: -18, upN: 22, foN: -132, upF: 54, foF: -118 }], ...drum(.86, 4), ...step('n', .6, -66, .7, -58, 4), [1.5, back]] });
  const parts = ['upperF:upper', 'foreF:fore', 'handF:fist', 'thighF:thigh', 'shinF:shin', 'footF:boot', 'thighN:thigh', 'shinN:shin', 'footN:boot', 'neck:neck:chest:10:-56', 'chest', 'belly', 'belt:belt:hip', 'head', 'upperN:upper', 'foreN:fore', 'handN:fist'];
  return { bones: bones.filter(b => b.name != 'trail' && b.name != 'weapon'), clips, slots: parts.map(p => { const [name, picture = name, bone = name, x = 0, y = 0] = p.split(':'); return { name, bone, picture, x: +x, y: +y } }), skins: { ape: Object.fromEntries(Object.keys(apeArt).map(k => [k, `ape-${k}`])) } };
}

export default { tiger: { ...wolf, clips, skins: { tiger: { ...Object.fromEntries(Object.keys(tigerArt).map(k => [k, `tiger-${k}`])), claws: 'wolf-claws' } } }, ape: ape() };
