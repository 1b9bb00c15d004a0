// Paints those who sit in meditation, as mountains: node sitters.mjs writes one SVG of 640 x 640 each. The belly is at 320, 460, the mouth at 320, 170.
import fs from 'node:fs';
import { dice, ridge, forest, ink, edge, glow, hall, built, line, round } from '../scenes/ink.mjs';
import { LIGHT, linear } from '../scenes/scenes.mjs';

const mirror = points => points.map(([x, y]) => [-x, y]);
const both = d => d + d.replace(/(-?[\d.]+) (-?[\d.]+)/g, (_, x, y) => `${-x} ${y}`);

/** Half a contour from the neck down to the lap; the other half is its mirror image with other rocks. */
const robe = broad => [[20, -200], [23, -180], [44, -168], [88 * broad, -156], [124 * broad, -138], [146 * broad, -108], [158 * broad, -56], [172 * broad, -4], [180 * broad, 36], [176, 64], [214, 84], [262, 112], [296, 146], [304, 172], [272, 200], [190, 222], [90, 236], [0, 240]];

function sitter({ title, seed, broad, head, sash, shore }) {
  const chance = dice(seed), half = robe(broad);
  const right = ridge(half, .09, chance), left = mirror(ridge(half, .09, chance));
  const body = `${line(right)}L${left.toReversed().map(([x, y]) => `${Math.round(x)} ${Math.round(y)}`).join(' ')}Z`;
  const gaps = [[1, right], [-1, left]].map(([s]) => `M${s * 98 * broad} -62Q${s * 124 * broad} -20 ${s * 138 * broad} 30 ${s * 118} 52 ${s * 100} 56 ${s * 92 * broad} 0 ${s * 98 * broad} -62Z`).join('');
  const upper = points => points.filter(([x, y]) => Math.abs(x) > 24 && y < 176);
  const high = (points, from, to) => points.filter(([x, y]) => Math.abs(x) >= from && Math.abs(x) <= to && y < 150);
  const trees = [right, left].map(points => forest(high(points, 40, 132 * broad), { gap: 13, tall: 21 }, chance) + forest(high(points, 190, 300), { gap: 13, tall: 25 }, chance)).join('');
  return `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="640" viewBox="-320 -390 640 640" color-interpolation-filters="sRGB">
<!-- ${title} -->
<defs>
${linear('rock', [0, '#2a1419'], [.3, '#3a1a1c'], [.62, '#5a281c'], [.84, '#8a441f'], [1, '#b8642c', 0])}
${linear('skin', [0, '#3a1d1c'], [1, '#24131a'])}
${linear('bloom', [0, '#fff3c4'], [1, '#ffbc48'])}
<radialGradient id="belly"><stop offset="0" stop-color="#fff6d0"/><stop offset=".18" stop-color="#c8f0c8" stop-opacity=".95"/><stop offset=".5" stop-color="#5fb592" stop-opacity=".4"/><stop offset="1" stop-color="#2f7a60" stop-opacity="0"/></radialGradient>
<clipPath id="inside"><path clip-rule="evenodd" d="${body}"/></clipPath>
${LIGHT}</defs>
<path fill="url(#rock)" filter="url(#wash)" fill-rule="evenodd" d="${body}${gaps}"/>
<g clip-path="url(#inside)"><path fill="none" stroke="#120b10" stroke-width="46" opacity=".75" filter="url(#wet)" d="${line(upper(right))}${line(upper(left))}"/></g>
${edge(both('M18 -176Q44 -96 10 -18M6 -178Q-10 -120 -40 -78'), 3, '#0d080c', ' opacity=".8"')}${edge('M20 -174Q46 -94 12 -16', 2, '#ffb45a', ' opacity=".75"')}
${ink('M-84 34Q0 66 84 34L88 56Q0 90 -88 56Z', sash)}${edge('M-88 57Q0 91 88 57', 2, '#ff9a5a', ' opacity=".8"')}
${ink('M-150 64Q-120 128 -34 140 0 152 34 140 120 128 150 64 170 76 164 92 130 152 44 164 0 176 -44 164 -130 152 -164 92 -170 76 -150 64Z', '#1e1116', ' opacity=".7"')}
${edge(both('M172 72Q140 132 48 146'), 2.5, '#ffb45a', ' opacity=".55"')}${ink('M-52 130Q0 112 52 130 60 150 30 160 0 168 -30 160 -60 150 -52 130Z', '#4a2620')}${edge('M-50 131Q0 113 50 131M-34 146Q0 138 34 146', 2, '#ffb45a', ' opacity=".8"')}
${edge(both('M288 148Q200 176 96 184'), 3, '#0d080c', ' opacity=".7"')}${edge(both('M286 152Q200 180 96 188'), 1.5, '#ff9a3c', ' opacity=".5"')}
<path fill="#160d12" d="${trees}"/>
${edge([right, left].map(points => line(upper(points))).join(''), 3, '#ffb45a', ' opacity=".85"')}
${shore}
${head}
${glow(0, 70, 92, 'belly')}
</svg>
`.replace(/\n+/g, '\n');
}

const face = `${ink('M-20 -214H20V-172Q0 -156 -20 -172Z', '#2a1518')}${ink('M-46 -276Q-50 -330 0 -332 50 -330 46 -276 46 -236 20 -210 0 -196 -20 -210 -46 -236 -46 -276Z', 'url(#skin)')}${ink('M-46 -272Q-58 -276 -56 -258 -52 -240 -44 -246ZM46 -272Q58 -276 56 -258 52 -240 44 -246Z', '#2a1518')}`
  + edge('M-32 -262Q-22 -254 -11 -261M32 -262Q22 -254 11 -261', 2.5, '#ffb45a', ' opacity=".9"') + edge('M0 -258L-4 -238 4 -236M-9 -222Q0 -218 9 -222', 2, '#c8783a', ' opacity=".7"') + edge('M47 -282Q50 -240 22 -210M56 -266Q55 -246 46 -246', 3, '#ffb45a', ' opacity=".9"') + edge('M-47 -282Q-50 -240 -22 -210', 2, '#ffb45a', ' opacity=".6"');
/** A hut with one light, high on a knee. */
const hut = (x, y) => glow(x, y - 10, 40) + built(hall(x, y, 46, { storey: 13, top: 15, bays: 2 }), { fill: '#160d12', edge: 1 });

const people = {
  man: {
    title: 'A smith in meditation', seed: 13, broad: 1, sash: '#8a2416', shore: hut(-252, 110),
    head: face + ink('M-48 -270Q-56 -340 0 -342 56 -340 48 -270 44 -298 20 -304 0 -300 -20 -304 -44 -298 -48 -270Z', '#120c12') + ink('M-18 -336Q-26 -374 0 -376 26 -374 18 -336Z', '#120c12')
      + ink('M-50 -300Q0 -318 50 -300L49 -287Q0 -304 -49 -287Z', '#b8321e') + ink('M48 -300Q84 -318 108 -300 130 -288 152 -304 136 -272 106 -284 78 -294 48 -288ZM48 -294Q76 -290 92 -268 108 -252 128 -254 104 -238 84 -254 66 -274 48 -286Z', '#9c2415') + edge('M50 -300Q84 -318 108 -300 130 -288 152 -304', 2, '#ff8a5c') + edge('M18 -342Q26 -372 4 -375M50 -306Q50 -332 22 -340', 3, '#ffb45a', ' opacity=".9"'),
  },
  woman: {
    title: 'A woman of the sword in meditation', seed: 29, broad: .9, sash: '#2f5f50', shore: hut(252, 110),
    head: ink('M-50 -290Q-70 -200 -58 -120 -40 -96 -30 -130 -36 -200 0 -210 36 -200 30 -130 40 -96 58 -120 70 -200 50 -290Z', '#120c12') + edge('M56 -280Q70 -200 58 -122', 2.5, '#ffb45a', ' opacity=".8"') + face
      + ink('M-48 -266Q-58 -342 0 -344 58 -342 48 -266 40 -300 2 -318 -38 -302 -48 -266Z', '#120c12') + ink('M-34 -334Q-46 -372 -18 -374 0 -372 0 -350 0 -372 18 -374 46 -372 34 -334Z', '#120c12')
      + edge('M-62 -358 62 -342', 4, '#c8904a') + ink('M62 -352a10 10 0 1 0 .1 0z', '#5fb592') + edge('M36 -338Q46 -370 20 -373M51 -300Q52 -330 26 -340', 3, '#ffb45a', ' opacity=".9"'),
  },
};
for (const [name, person] of Object.entries(people)) fs.writeFileSync(new URL(`${name}.svg`, import.meta.url), sitter(person).replace(/\d+\.\d{3,}/g, n => round(+n)));
