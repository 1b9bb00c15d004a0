// Pictures of the looks that an art or a treasure brings: rain at night, a monk in winter, bright armour, a golden straw cape.
import { blob, brush, fold, circle } from './draw.mjs';
import { MATERIALS as M, P, MAN, WOMAN, cloth, dark, slim, brow, mouth, thin, lips, strand, locks, man, woman, heads, lapel, lapelF } from './hero-art.mjs';

export const MATERIALS = { ...M,
  rain: cloth('#05070d', '#18202f .6', '#66788f'), dusk: ['#07090f', '#1b2231 .6', '#6d7f98'], drop: '#9fb4cc',
  saffron: cloth('#2a1006', '#8c4814 .6', '#e8a03c'), plate: cloth('#17181e', '#5a5c66 .6', '#d8cfc0'), steel2: ['#1a1b21', '#666872 .55', '#e0d8ca'],
  linen: cloth('#4a4348', '#b3a79c .6', '#fff0d2'), azure: ['#121c30', '#274470 .55', '#7f9fc4'],
  harvest: cloth('#2c1a08', '#96681e .6', '#f2c860'), sheaf: ['#2c1a08', '#96681e .55', '#f2c860'],
};
const swap = (parts, by) => parts.map(([material, ...rest]) => [by[material] ?? material, ...rest]);

const rain = { cloth: 'rain', sash: 'blue', cuff: 'drop', ...dark }, zen = { cloth: 'saffron', sash: 'ochre', cuff: 'gold', ...dark, wrap: 'paper' };
const plate = { cloth: 'plate', sash: 'sash', cuff: 'gold', ...dark }, straw = { cloth: 'harvest', sash: 'sash', ...slim, cuff: 'gold' }, scholar = { cloth: 'linen', sash: 'blue', cuff: 'azure', ...dark, legs: 'night' };

const beads = [[-20, -46], [-15, -34], [-6, -26], [5, -23], [15, -26], [23, -33], [27, -43]].map(([x, y]) => ['wood', circle(x, y, 4.4)]);
/** Rows of scales across a body that is w wide to both sides. */
const scales = (w, from, to, step = 11) => Array.from({ length: Math.round((to - from) / step) }, (_, i) => from + i * step).flatMap((y, i) => [
  ['fold', brush([[-w, y, 0], [-w * .4, y + 5, 1.5], [w * .3, y + 5, 1.5], [w, y, 0]])], ...[-.7, -.3, .1, .5].map(at => ['fold', brush([[w * (at + i % 2 * .2), y + 4, 0], [w * (at + i % 2 * .2), y + 12, 1]])])]);
/** Straw that hangs down in tips. */
const thatch = (w, top, long, n = 7) => blob([[-w * .8, top], [0, top - 5], [w * .8, top], ...Array.from({ length: 2 * n - 1 }, (_, i) => { const x = w - (i + 1) * w / n; return i % 2 ? [x, top + long * .7] : [x, top + long * (i % 4 ? 1 : .9), 1] })], .08);
const stalks = (w, top, long, n = 5) => Array.from({ length: n }, (_, i) => { const x = w * (1.7 * (i + .5) / n - .85); return ['fold', brush([[x * .8, top, 0], [x, top + long * .4, 1.1], [x * 1.06, top + long * .75, 0]])] });

export const rare = {
  ...man('rain', rain, { head: swap(heads.hat, { straw: 'dusk', teal: 'blue' }), chest: [...P.chest(rain), ...lapel({ ...rain, inner: 'black2' })], skirt2: P.hem(rain, 70), lotus: P.lotus({ ...rain, legs: 'rain' }), upper: P.sleeveUpper(rain), fore: P.sleeveFore(rain), sleeve: P.drape(rain) }),
  ...strand('rain-sash', 'blue', 1.4), ...strand('rain-scarf', 'blue', 2.2),

  ...man('zen', zen, {
    head: [['skin', MAN], ['skin', blob([[-13, -12], [-19, -28], [-18, -46], [-6, -60], [8, -62], [19, -54], [21, -42], [8, -38], [-4, -20]])], ...[[4, -56], [11, -54], [7, -50], [14, -48]].map(([x, y]) => ['wood', circle(x, y, 1.8)]), ['skin', blob([[-9, -34], [-4, -36], [-3, -28], [-6, -22], [-9, -26]])], fold(-7, -33, -4, -30, -6, -25, 1), brow, mouth, ['paper', blob([[9, -9], [15, -11], [20, -10], [20, 2], [15, 16, 1], [9, 4]])]],
    chest: [...P.chest(zen), ['skin', blob([[0, -62, 1], [14, -60], [27, -47], [31, -26], [18, -26], [6, -40]])], ['gold', brush([[-4, -62, 1.8], [6, -38, 3.4], [30, -20, 2.6]], 0)], ...beads],
    skirt2: P.hem(zen, 58), lotus: P.lotus({ ...zen, legs: 'saffron' }) }),
  ...strand('zen-sash', 'ochre', 1.3),

  ...man('plate', plate, {
    head: [['skin', MAN], ['steel2', blob([[-12, -4], [-22, -10], [-26, -40], [-17, -59], [2, -67], [18, -61], [23, -47], [12, -48], [4, -42], [2, -26], [-2, -10]])], ['gold', blob([[-26, -42], [0, -50], [22, -50], [25, -44], [2, -42], [-26, -35]])], ['gold', blob([[-3, -66], [0, -80, 1], [5, -66]])], ['sash', blob([[0, -76], [-10, -92], [-28, -94], [-42, -80, 1], [-28, -82], [-14, -78], [-4, -68]])], brow, mouth, ['hair', blob([[9, -8], [15, -11], [20, -10], [19, 1], [13, 8], [10, 1]])]],
    chest: [...P.chest(plate), ...scales(28, -40, 10), ['gold', circle(10, -34, 9)], ['steel2', circle(10, -34, 5.5)], ['gold', brush([[-30, -52, 2], [-6, -58, 3], [28, -48, 2]], 0)]],
    belly: [...P.belly(plate), ...scales(23, -38, 8)], skirt1: [...P.skirt1(plate), ...scales(24, 2, 50)],
    skirt2: [...P.hem({ ...plate, cloth: 'crimson' }, 52), ['plate', blob([[-28, -8], [0, -12], [29, -8], [34, 26], [12, 32], [-14, 31], [-34, 24]])], ...scales(29, -4, 22)],
    lotus: P.lotus({ ...plate, legs: 'crimson' }), upper: [...P.sleeveUpper({ ...plate, cloth: 'crimson' }), ['steel2', blob([[-17, -10], [0, -19], [18, -10], [24, 14], [20, 30], [0, 34], [-18, 28], [-20, 10]])], ['gold', brush([[-19, 26, 1.6], [0, 32, 2.4], [21, 27, 1.6]], 0)], fold(-16, 8, 2, 13, 21, 8, 1.8)],
    fore: [...P.fore({ ...plate, skin: 'crimson', wrap: 'steel2' }), ['gold', brush([[-11, 21, 1.2], [0, 19, 1.8], [12, 21, 1.2]], 0)]] }),
  ...strand('plate-sash', 'red', 1.8), ...strand('plate-ribbon', 'red', 1.2),

  ...man('scholar', scholar, {
    head: [['azure', blob([[-20, -56], [-34, -40], [-36, -8, 1], [-27, -10], [-24, -38], [-14, -50]])], ['skin', MAN], ['hair', blob([[-8, -2], [-19, -12], [-23, -40], [-14, -54], [16, -54], [20, -47], [9, -47], [3, -42], [3, -26], [-2, -22], [-2, -10]])],
      ['azure', blob([[-25, -44], [-27, -66], [-20, -84, 1], [14, -86, 1], [20, -66], [22, -46], [0, -52]], .12)], ['drop', brush([[-26, -45, 2], [0, -53, 2.4], [22, -47, 2]], 0)], fold(-4, -82, -2, -68, -3, -56, 1.4), brow, mouth],
    chest: [...P.chest(scholar), ...lapel({ ...scholar, inner: 'paper' })], skirt2: P.hem(scholar, 74), lotus: P.lotus({ ...scholar, legs: 'linen' }), upper: P.sleeveUpper(scholar), fore: P.sleeveFore(scholar), sleeve: P.drape(scholar, 1.1) }),
  ...strand('scholar-sash', 'blue', 1.3), ...strand('scholar-ribbon', 'blue', .9),

  ...woman('straw', straw, {
    head: [['pale', WOMAN], ['hair', blob([[-8, 4], [-20, -6], [-23, -36], [6, -40], [5, -28], [2, -16], [-1, -22], [-1, -4]])], thin, lips,
      ['sheaf', blob([[-60, -20, 1], [-32, -42], [-4, -70], [3, -74], [10, -69], [35, -42], [62, -20, 1], [30, -30], [0, -33], [-30, -30]], .12)], ['fold', blob([[-59, -20, 1], [-30, -32], [0, -36], [30, -32], [61, -20, 1], [30, -30], [0, -33], [-30, -30]], .12)], fold(2, -72, -14, -50, -36, -34, 1.2), fold(3, -72, 4, -52, 3, -37, 1.2), fold(4, -72, 20, -50, 40, -32, 1.2), ['sash', blob([[-16, -58], [3, -62], [20, -58], [24, -51], [3, -55], [-20, -51]])]],
    chest: [...P.bust({ ...straw, cloth: 'crimson' }), ...lapelF(straw), ['harvest', thatch(32, -58, 62)], ...stalks(32, -54, 60), ['sash', brush([[-16, -60, 2], [4, -54, 3], [18, -58, 2]], 0)]],
    belly: P.belly({ ...straw, cloth: 'crimson' }, .8), skirt1: [...P.skirt1({ ...straw, cloth: 'crimson' }, .9), ['harvest', thatch(28, -8, 52)], ...stalks(28, -4, 50)], skirt2: [...P.hem({ ...straw, cloth: 'crimson' }, 46, .9)],
    lotus: P.lotus({ ...straw, legs: 'crimson' }), upper: [...P.sleeveUpper({ ...straw, cloth: 'crimson' }, .78), ['harvest', thatch(21, -12, 56, 5)], ...stalks(21, -8, 52, 4)], fore: P.sleeveFore({ ...straw, cloth: 'crimson' }, .85), sleeve: P.drape({ ...straw, cloth: 'crimson' }, .9) }),
  ...strand('straw-sash', 'red', 1.3), ...locks('straw-hair', .8),
};
