// Paints the tall pictures that screens scroll: node long.mjs writes ../long/map.svg and ../long/dunes.svg.
import fs from 'node:fs';
import { dice, ridge, line, mass, forest, ink, edge, glow, hall, built, wall, many } from './ink.mjs';
import { LIGHT, linear, hill } from './scenes.mjs';

/** A row of hills across the picture at a height, its valley under the road. */
function hills(id, y, depth, chance, { rough = .32, trees, wet = ['#1c0c0c', 30] }) {
  const points = ridge([[-20, y + chance(-50, 20)], [120, y + chance(-20, depth)], [260, y + chance(depth * .4, depth)], [400, y + chance(0, depth)], [540, y + chance(depth * .2, depth)], [660, y + chance(-30, depth * .5)], [770, y + chance(-60, 10)]], rough, chance);
  return hill(id, mass(points, y + 420), ...wet) + (trees ? ink(forest(points, trees, chance), '#140d10') : '') + edge(line(points), 1.5, '#ff9a3c', ' opacity=".35"');
}

function map() {
  const chance = dice(29), height = 2600, rows = 10, step = 240;
  const road = [];
  let body = '';
  for (let i = 0; i < rows; i++) {
    const y = 330 + i * step, near = i / (rows - 1);
    body += `<g opacity="${(.72 + near * .28).toFixed(2)}">${hills(`h${i}`, y, 90, chance, { trees: { gap: 16 + near * 8, tall: 16 + near * 12 } })}</g>`;
    const x = 375 + (i % 2 ? -1 : 1) * chance(90, 190);
    road.push([x, y + 150]);
    const other = x > 375 ? x - 300 : x + 300;
    body += glow(other, y + 60, 120)
      + (i % 3 === 1 ? ink(wall(other - 70, y + 60, 140, 34)) + edge(`M${other - 70} ${y + 60}h140`, 1.5)
        : built(hall(other, y + 100, i % 3 ? 96 : 74, { tiers: i % 3 ? 1 : 3 })));
  }
  const bends = road.map(([x, y], i) => (i ? `S${x} ${y - 120} ${x} ${y}` : `M${x - 60} ${y - 110}Q${x} ${y - 80} ${x} ${y}`)).join('');
  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="${height}" viewBox="0 0 750 ${height}" color-interpolation-filters="sRGB">
<!-- The road through all chapters, from the plain below to the moon above -->
<defs>
${linear('sky-ink', [0, '#06080d'], [.08, '#241a20'], [.16, '#54231a'], [.4, '#2a1614'], [1, '#120b0c'])}
${many(rows, i => linear(`h${i}-ink`, [0, i < 3 ? '#6a281c' : '#3a1a18'], [.3, i < 3 ? '#a8481f' : '#5c2818'], [.6, '#8a3a1c', .5], [1, '#8a3a1c', 0]))}
${LIGHT}</defs>
<path fill="url(#sky-ink)" d="M0 0h750v${height}H0z"/>
<circle cx="375" cy="230" r="330" fill="url(#halo)"/><circle cx="375" cy="230" r="165" fill="url(#molten)"/>
${body}
<g fill="none" stroke-linecap="round"><path stroke="#0a0708" stroke-opacity=".7" stroke-width="16" d="${bends}"/><path stroke="#c8904a" stroke-width="7" d="${bends}"/><path stroke="#ffe9a8" stroke-width="3" stroke-dasharray="2 16" d="${bends}"/></g>
</svg>
`;
}

/** Upper and lower edge have the same colour: it can stand under itself. */
function dunes() {
  const chance = dice(7), rows = 4;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1334" viewBox="0 0 750 1334" color-interpolation-filters="sRGB">
<!-- Dunes at night around a spring -->
<defs>
${many(rows, i => linear(`d${i}-ink`, [0, '#a8582a'], [.2, '#7a3a1e'], [.5, '#43211a', .8], [1, '#1c1012', 0]))}
${LIGHT}</defs>
<path fill="#1c1012" d="M0 0h750v1334H0z"/>
${many(rows, i => hills(`d${i}`, 110 + i * 270, 120, chance, { rough: .07, wet: ['#2a120e', 26] }))}
${glow(500, 640, 200)}<path fill="#ffb45a" d="M400 640Q500 720 620 636 500 690 400 640Z"/><path fill="#fff0c0" opacity=".8" d="M440 656Q510 700 580 654 510 682 440 656Z"/>
</svg>
`;
}

const folder = new URL('../long/', import.meta.url);
fs.mkdirSync(folder, { recursive: true });
fs.writeFileSync(new URL('map.svg', folder), map());
fs.writeFileSync(new URL('dunes.svg', folder), dunes());
