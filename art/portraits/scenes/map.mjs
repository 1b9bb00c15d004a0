// Paints the country of the stages: node map.mjs writes ../long/map.svg and lists the places of its chapters.
import fs from 'node:fs';
import { EMBER, dice, ridge, line, mass, forest, ink, edge, glow, hall, built, wall, many, round, box } from './ink.mjs';
import { LIGHT, linear, hill } from './scenes.mjs';

const size = [1500, 2600], across = 5, rows = 9;
/** The road goes to and fro from the river to the moon; the points of the screen stand on it (assets/fgui/Main/map.xml). */
const places = Array.from({ length: across * rows }, (_, i) => {
  const row = Math.floor(i / across), along = i % across, step = row % 2 ? across - 1 - along : along;
  return [250 + step * 250, 2210 - row * 239 + [0, -30, 12, -24, 8][along]];
});

/** A grove of n trees. */
const grove = (x, y, kind, tall, chance, n = 7, wide = 120) => ink(forest(Array.from({ length: n }, (_, i) => [x - wide / 2 + wide * i / n, y + chance(-8, 10)]), { gap: wide / n / 2, tall, kind }, chance), '#140d10');
const soil = (x, y, id, r = 190) => `<ellipse cx="${x}" cy="${y}" rx="${r}" ry="${r * .5}" fill="url(#${id})"/>`;
const house = (x, y, w = 62, more = {}) => built(hall(x, y, w, { storey: w * .3, top: w * .36, bays: 3, ...more }));

/** A rock through the given points, rough and washed like the hills. */
const rock = (points, colour, rough, chance) => ink(`${line(ridge(points, rough, chance))}Z`, colour, ' filter="url(#wash)"');
const gate = (x, y, r = 12) => ink(`M${x - r} ${y}v${-r * 1.7}a${r} ${r} 0 0 1 ${r * 2} 0v${r * 1.7}Z`, '#ffd27a');

/** What stands at a place; the road passes at its feet. */
const landmarks = {
  town: (x, y, chance) => house(x - 74, y - 30, 70) + house(x + 70, y - 36, 76) + house(x, y - 54, 92, { tiers: 2 }) + grove(x + 128, y - 22, 'pine', 36, chance, 3, 40),
  bamboo: (x, y, chance) => soil(x, y - 40, 'moss') + grove(x - 10, y - 44, 'plume', 92, chance, 15, 210) + house(x + 24, y - 30, 60) + grove(x + 84, y - 18, 'plume', 56, chance, 5, 70),
  cliff(x, y, chance) {
    const pillar = (at, w, h) => rock([[at - w, y - 14], [at - w * .9, y - h * .5], [at - w * .6, y - h], [at + w * .5, y - h - 6], [at + w * .85, y - h * .6], [at + w, y - 14]], '#241518', .22, chance) + edge(`M${at + w * .5} ${y - h - 4}L${at + w * .85} ${y - h * .6} ${at + w} ${y - 22}`, 1.8, EMBER, ' opacity=".7"');
    return pillar(x - 84, 38, 124) + pillar(x + 84, 40, 134) + edge(`M${x - 66} ${y - 126}Q${x} ${y - 84} ${x + 62} ${y - 134}`, 6, '#120c10') + edge(`M${x - 66} ${y - 129}Q${x} ${y - 88} ${x + 62} ${y - 137}`, 1.6) + house(x + 86, y - 136, 52);
  },
  desert: (x, y, chance) => soil(x, y - 20, 'sand') + rock([[x - 150, y - 12], [x - 90, y - 56], [x - 40, y - 40], [x + 20, y - 30], [x + 90, y - 44], [x + 150, y - 10]], '#8a4a22', .06, chance)
    + ink(wall(x - 70, y - 100, 70, 80, 9) + wall(x + 4, y - 78, 62, 58, 9) + box(x - 86, y - 122, 30, 102), '#1a1114') + edge(`M${x} ${y - 96}V${y - 24}M${x + 66} ${y - 74}V${y - 24}M${x - 56} ${y - 118}V${y - 102}`, 2) + gate(x - 36, y - 20, 9) + gate(x + 34, y - 20, 7),
  snow(x, y, chance) {
    const peaks = [[x - 140, y - 18], [x - 92, y - 126], [x - 54, y - 96], [x - 6, y - 176], [x + 46, y - 92], [x + 84, y - 122], [x + 140, y - 18]], points = ridge(peaks, .2, chance);
    const cap = ([px, py], w) => { const side = dx => points.reduce((a, b) => (Math.abs(b[0] - px - dx) < Math.abs(a[0] - px - dx) ? b : a)); const [l, r] = [side(-w), side(w)]; return `M${px} ${py}L${l[0]} ${l[1]} ${px - w * .4} ${l[1] - 6} ${px} ${Math.max(l[1], r[1]) + 8} ${px + w * .4} ${r[1] - 8} ${r[0]} ${r[1]}Z`; };
    return ink(`${line(points)}Z`, '#3a2220', ' filter="url(#wash)"') + edge(line(points.filter(p => p[0] > x - 8)), 1.6, EMBER, ' opacity=".6"') + ink([[1, 18], [3, 26], [5, 16]].map(([i, w]) => cap(peaks[i], w)).join(''), '#f0d2b8') + ink(wall(x - 56, y - 58, 112, 42, 9), '#160f12') + house(x, y - 54, 66) + gate(x, y - 16);
  },
  capital: (x, y) => glow(x, y - 80, 190) + house(x - 94, y - 54, 76, { tiers: 2 }) + house(x + 94, y - 54, 76, { tiers: 2 }) + built(hall(x, y - 58, 160, { tiers: 2, storey: 30, top: 44, bays: 7, steps: 2 })) + ink(wall(x - 136, y - 56, 272, 40, 9), '#1a0f10') + edge(`M${x - 136} ${y - 56}h272`, 1.6) + gate(x, y - 16, 14),
  pagoda: (x, y, chance) => house(x + 34, y - 26, 78, { tiers: 4, shrink: .84 }) + grove(x - 60, y - 24, 'pine', 44, chance),
  temple: (x, y, chance) => house(x - 30, y - 28, 110, { steps: 3, bays: 5 }) + grove(x + 74, y - 22, 'pine', 52, chance, 6, 80),
  fort: (x, y) => ink(wall(x - 80, y - 74, 160, 52, 9), '#1a1114') + edge(`M${x - 80} ${y - 74}h160`, 1.6) + house(x - 40, y - 70, 56) + gate(x + 40, y - 22, 11),
  village: (x, y, chance) => house(x - 66, y - 26, 54) + house(x + 6, y - 38, 64) + house(x + 72, y - 24, 50) + grove(x - 106, y - 24, 'pine', 36, chance, 4, 50),
};
const first = ['town', 'bamboo', 'cliff', 'desert', 'snow', 'capital'], others = ['village', 'pagoda', 'fort', 'temple', 'bamboo', 'cliff', 'village', 'pagoda', 'snow', 'temple', 'fort'];

/** It passes through each place on the level, and swings out where it turns back. */
const road = places.map(([x, y], i) => {
  if (!i) return `M-40 ${y + 50}Q60 ${y} ${x} ${y}`;
  const [px, py] = places[i - 1], bend = i % across ? (x - px) * .45 : px > 750 ? 230 : -230;
  return `C${round(px + bend)} ${py} ${round(i % across ? x - bend : x + bend)} ${y} ${x} ${y}`;
}).join('');

/** The river at the foot of the country: the lights of the town in it, boats, and the near bank. */
function river(chance) {
  const bank = ridge([[-20, 2304], [260, 2282], [560, 2316], [900, 2290], [1200, 2322], [1520, 2296]], .1, chance), near = ridge([[-20, 2520], [220, 2560], [520, 2540], [860, 2574], [1180, 2536], [1520, 2566]], .2, chance);
  const boat = (x, y, k = 1) => `<g transform="translate(${x} ${y}) scale(${k})">${ink('M-34 0Q0 12 38-4L26 9H-24ZM-12 0V-16Q0-26 12-16V0Z', '#120c0f') + ink(box(-5, -11, 9, 8), '#ffd27a') + edge('M-30 17H28M-16 24H14', 2, EMBER, ' opacity=".45"')}</g>`;
  const light = x => `<ellipse cx="${x}" cy="2372" rx="46" ry="100" fill="url(#pool)"/>`;
  return ink(mass(bank, 2610), 'url(#water)') + [170, 250, 330, 520, 1250].map(light).join('') + edge(line(bank), 2, EMBER, ' opacity=".5"')
    + edge(many(70, () => { const y = chance(2330, 2540); return `M${round(chance(0, 1480))} ${round(y)}h${round(chance(14, 30) * (y - 2200) / 130)}`; }), 1.6, '#ffb45a', ' opacity=".3"')
    + boat(420, 2372, .8) + boat(820, 2440, 1.1) + boat(1130, 2380, .8) + boat(150, 2470, 1.3)
    + ink(mass(near, 2610), '#0d0809') + ink(forest(near, { gap: 26, tall: 44 }, chance), '#0d0809') + edge(line(near), 1.5, EMBER, ' opacity=".35"');
}

function map() {
  const chance = dice(41), [width, height] = size;
  let body = '';
  for (let row = rows - 1; row >= 0; row--) {
    const top = 2210 - row * 239 - 140, near = 1 - row / (rows - 1);
    const spine = Array.from({ length: 9 }, (_, i) => [-30 + i * 195, top + (i % 2 ? chance(-60, -10) : chance(0, 46))]);
    const points = ridge(spine, .3, chance);
    body += hill(`r${row}`, mass(points, top + 560), '#150b0d', 26)
      + ink(forest(points, { gap: 20, tall: 18 + near * 10 }, chance), '#140d10') + edge(line(points), 1.4, '#ff9a3c', ' opacity=".4"')
      + `<path fill="url(#haze)" d="M0 ${top + 170}h${width}v150H0z" opacity="${round(.5 - near * .25)}"/>`
      + places.slice(row * across, (row + 1) * across).map(([x, y], i) => { const n = row * across + i; return glow(x, y - 60, 120) + landmarks[first[n] ?? others[(n * 7) % others.length]](x, y, chance); }).join('');
  }
  const tone = near => near > .7 ? ['#3a1c18', '#51261a', '#24110f'] : near > .35 ? ['#4a2018', '#70321c', '#2c1411'] : ['#6a281c', '#9a4420', '#3a1814'];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" color-interpolation-filters="sRGB">
<!-- The country of the stages: one road from the river to the moon -->
<defs>
${linear('sky-ink', [0, '#06080d'], [.5, '#241a20'], [1, '#54231a'])}
${linear('haze', [0, '#e8843a', 0], [.5, '#f0904a', .34], [1, '#e8843a', 0])}
${many(rows, row => { const [top, lit, foot] = tone(1 - row / (rows - 1)); return linear(`r${row}-ink`, [0, top], [.16, lit], [.5, foot], [1, foot]); })}
${linear('water', [0, '#8a4420'], [.3, '#4a2018'], [1, '#1a0f10'])}
${[['moss', '#35583c'], ['sand', '#c87a36']].map(([id, colour]) => `<radialGradient id="${id}"><stop stop-color="${colour}" stop-opacity=".85"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient>`).join('')}
${LIGHT}</defs>
<path fill="#1c0f0e" d="M0 0h${width}v${height}H0z"/><path fill="url(#sky-ink)" d="M0 0h${width}v330H0z"/>
<circle cx="1130" cy="170" r="290" fill="url(#halo)"/><circle cx="1130" cy="170" r="140" fill="url(#molten)"/>
${body}
${river(chance)}<g fill="none" stroke-linecap="round"><path stroke="#0a0708" stroke-opacity=".6" stroke-width="20" d="${road}"/><path stroke="#8a5a2e" stroke-width="9" d="${road}"/><path stroke="#ffd98a" stroke-width="3" stroke-dasharray="2 15" d="${road}"/></g>
</svg>
`;
}

fs.writeFileSync(new URL('../long/map.svg', import.meta.url), map());
console.log(places.map(([x, y], i) => `com${i + 1}: ${x} ${y}`).join('\n'));
