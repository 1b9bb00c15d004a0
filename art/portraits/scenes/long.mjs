// Paints the dunes, which scroll behind a long list: node long.mjs writes ../long/dunes.svg.
import fs from 'node:fs';
import { dice, ridge, line, mass, edge, glow, many } from './ink.mjs';
import { LIGHT, linear, hill } from './scenes.mjs';

/** A row of hills across the picture at a height. */
function hills(id, y, depth, chance, { rough, wet }) {
  const points = ridge([[-20, y + chance(-50, 20)], [120, y + chance(-20, depth)], [260, y + chance(depth * .4, depth)], [400, y + chance(0, depth)], [540, y + chance(depth * .2, depth)], [660, y + chance(-30, depth * .5)], [770, y + chance(-60, 10)]], rough, chance);
  return hill(id, mass(points, y + 420), ...wet) + edge(line(points), 1.5, '#ff9a3c', ' opacity=".35"');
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

fs.writeFileSync(new URL('../long/dunes.svg', import.meta.url), dunes());
