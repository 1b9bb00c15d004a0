// Paints places in which screens have their furniture: node rooms.mjs writes one SVG of 750 x 1334 each. What a screen puts where stands beside it.
import fs from 'node:fs';
import { fileURLToPath } from 'node:url';
import { dice, ridge, line, mass, forest, ink, edge, glow, many, box, round } from './ink.mjs';
import { linear } from './scenes.mjs';
import { lantern, mist, range, rock, sheet, way } from './hubs.mjs';

const polar = (x, y, r, a) => `${round(x + r * Math.cos(a))} ${round(y + r * Math.sin(a))}`;
/** A wedge of a ring around (x, y), between two radii and two angles. */
const wedge = (x, y, r, R, a, b) => `M${polar(x, y, r, a)}A${r} ${r} 0 0 1 ${polar(x, y, r, b)}L${polar(x, y, R, b)}A${R} ${R} 0 0 0 ${polar(x, y, R, a)}Z`;
const rivet = (x, y, r = 4) => ink(`M${x - r} ${y}a${r} ${r} 0 1 0 ${r * 2} 0 ${r} ${r} 0 1 0-${r * 2} 0z`, 'url(#brass)');
/** A chain that hangs from y to Y. */
const chain = (x, y, Y, more = '') => edge(many(Math.ceil((Y - y) / 22), i => `M${x} ${y + i * 22 - 3}v10M${x - 4.5} ${y + i * 22 + 12}a4.500 6 0 1 0 9 0 4.500 6 0 1 0-9 0`), 3.5, '#0d0b0f', more) + edge(many(Math.ceil((Y - y) / 22), i => `M${x + 1} ${y + i * 22 - 2}v8M${x + 4.5} ${y + i * 22 + 9}q1 5-2 8`), 1.5, '#c8783a', more);

/**
 * The forge from inside: the mouth of the furnace is the moon here. Two racks for six pieces of gear each stand at x 4 and
 * 622, from y 78 to 782; the anvil stands on y = 770.
 */
function workshop() {
  const chance = dice(41), [x, y, r] = [375, 350, 182];
  // Bricks in courses, a little uneven; the nearer to the fire, the more of it on their lower edges.
  let bricks = '', dark = '', lips = ['', '', ''];
  for (let row = 0; row < 25; row++) for (let col = -1; col < 11; col++) {
    const w = 74, h = 32, left = col * w + (row % 2) * w / 2 + 2, top = 20 + row * h, far = Math.hypot(left + w / 2 - x, top + h / 2 - y);
    if (far < r + 40 || top > 770) continue;
    const d = box(left, top, w - 4, h - 4);
    if (chance(0, 1) < .3) dark += d; else bricks += d;
    if (far < 330 && chance(0, 1) < .9) lips[far < 262 ? 0 : far < 296 ? 1 : 2] += left + w / 2 < x ? `M${left} ${top + h - 4}h${w - 4}v${round(4 - h * chance(.4, .9))}` : `M${left + w - 4} ${top + h - 4}h${4 - w}v${round(4 - h * chance(.4, .9))}`;
  }
  const stones = Array.from({ length: 25 }, (_, i) => [Math.PI * 2 * (i + .03) / 25 - 1.6, Math.PI * 2 * (i + .97) / 25 - 1.6]);
  const arch = `<circle cx="${x}" cy="${y}" r="${r + 28}" fill="none" stroke="#0a0607" stroke-width="64"/>`
    + stones.map(([a, b], i) => ink(wedge(x, y, r + 6, r + 52 + i % 2 * 5, a, b), i % 3 ? 'url(#stone)' : 'url(#stone2)')).join('')
    + edge(stones.map(([a, b]) => `M${polar(x, y, r + 8, a + .012)}A${r + 8} ${r + 8} 0 0 1 ${polar(x, y, r + 8, b - .012)}`).join(''), 4, '#ffbe68')
    + edge(stones.map(([a, b]) => `M${polar(x, y, r + 8, a + .01)}L${polar(x, y, r + 34, a + .012)}M${polar(x, y, r + 8, b - .01)}L${polar(x, y, r + 28, b - .012)}`).join(''), 2, '#f08a3c', ' opacity=".7"');
  const bed = mass(ridge([[x - r - 10, y + 126], [x - 130, y + 104], [x - 70, y + 112], [x - 8, y + 96], [x + 60, y + 110], [x + 120, y + 100], [x + r + 10, y + 128]], .5, chance), y + 230);
  /** A flame that stands on the coals: its foot, height, half its width and how far it leans. */
  const flame = ([dx, h, w, lean], fill, k = 1) => ink(`M${round(x + dx - w * k)} ${y + 150}C${round(x + dx - w * 1.5 * k)} ${round(y + 118 - h * .3 * k)} ${round(x + dx + lean - w * .2 * k)} ${round(y + 118 - h * .5 * k)} ${round(x + dx + lean)} ${round(y + 118 - h * k)}C${round(x + dx + lean + w * .5 * k)} ${round(y + 118 - h * .62 * k)} ${round(x + dx + w * 1.6 * k)} ${round(y + 118 - h * .34 * k)} ${round(x + dx + w * k)} ${y + 150}Z`, `url(#${fill})`);
  const fires = [[-140, 92, 20, -10], [-100, 176, 30, 12], [-52, 110, 26, -12], [-4, 212, 38, 14], [54, 128, 28, -10], [100, 186, 30, -16], [142, 84, 20, 10]];

  /** Boards between iron bands, hung up by chains. */
  const rack = (left, lit) => {
    const right = left + 124, rim = lit > 0 ? right - 2 : left + 2;
    return [left + 26, left + 98].map(at => chain(at, 24, 80)).join('') + ink(`M${left - 4} 90H${right + 6}V794H${left - 4}Z`, '#000', ' opacity=".55" filter="url(#soft)"')
      + ink(`M${left} 78H${right}V782H${left}Z`, 'url(#lacquer)', ' filter="url(#timber)"') + edge(`M${left + 41} 80V780M${left + 83} 80V780`, 2.5, '#0c0707', ' opacity=".8"') + edge(`M${left + 43} 80V780M${left + 85} 80V780`, 1, '#9a5a2c', ' opacity=".35"')
      + [78, 766].map(top => ink(`M${left - 4} ${top}H${right + 4}V${top + 16}H${left - 4}Z`, 'url(#iron)') + edge(`M${left - 4} ${top + 15}H${right + 4}`, 2, '#f08a3c') + [14, 62, 110].map(at => rivet(left + at, top + 8, 3.5)).join('')).join('')
      + edge(`M${rim} 94V766`, 3, '#ffb45a', ' opacity=".9"');
  };
  const floor = [[-20, 690], [770, 690]];
  return sheet({
    title: 'The forge from inside: the mouth of the furnace is its moon', moon: [x, y, r + 14],
    sky: ['#0b0809', '#140d0d', '#1c100e', '#1a0f0d', '#120b0a', '#0a0708', '#070506'],
    inks: [
      linear('brick', [0, '#2c1713'], [1, '#1c100f']), linear('stone', [0, '#5a2c1c'], [.5, '#43201a'], [1, '#6a301c']), linear('stone2', [0, '#48241b'], [.5, '#371b18'], [1, '#56281a']),
      linear('flame', [0, '#ff7a20', .1], [.35, '#ff9a30', .85], [1, '#ffd068']), linear('core', [0, '#ffe08a', .2], [.4, '#fff0b4', .9], [1, '#fffbe0']), linear('lacquer', [0, '#38201a'], [.5, '#48281d'], [1, '#2a1814']),
      linear('iron', [0, '#7d7a82'], [.2, '#3a3942'], [.8, '#1b1b21'], [1, '#5c2d1a']), linear('brass', [0, '#fff0b4'], [.5, '#b87a34'], [1, '#5c3214']),
      linear('boards', [0, '#6a3820'], [.25, '#3a2016'], [1, '#140c0b']), linear('soot', [0, '#070506', .95], [.6, '#070506', .3], [1, '#070506', 0]),
      linear('coal', [0, '#fff2b0'], [.16, '#ffc04a'], [.45, '#f0701f'], [.8, '#a02a12'], [1, '#5a1a10']),
      '<filter id="heat" x="-10%" y="-10%" width="120%" height="120%"><feGaussianBlur stdDeviation="2.2"/></filter>',
      '<filter id="cinder" x="0" y="0" width="1" height="1"><feTurbulence type="fractalNoise" baseFrequency=".05 .075" numOctaves="3" seed="3"/><feColorMatrix values="0 0 0 0 .14 0 0 0 0 .04 0 0 0 0 .03 6 0 0 0 -3" result="t"/><feComposite in="t" in2="SourceGraphic" operator="in" result="u"/><feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="u"/></feMerge></filter>',
      '<filter id="timber" x="0" y="0" width="1" height="1"><feTurbulence type="fractalNoise" baseFrequency=".12 .006" numOctaves="3" seed="7"/><feColorMatrix values="0 0 0 0 .02 0 0 0 0 .01 0 0 0 0 .01 1.6 0 0 0 -.62" result="t"/><feComposite in="t" in2="SourceGraphic" operator="in" result="u"/><feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="u"/></feMerge></filter>',
    ],
    layers: {
      far: `<clipPath id="mouth"><circle cx="${x}" cy="${y}" r="${r + 10}"/></clipPath><g clip-path="url(#mouth)"><g filter="url(#heat)">${fires.map(each => flame(each, 'flame')).join('')}${fires.map(each => flame(each, 'core', .6)).join('')}</g>${ink(bed, 'url(#coal)', ' filter="url(#cinder)"')}</g>`,
      mid: ink(`M0 -10H750V800H0ZM${x} ${y - r - 4}a${r + 4} ${r + 4} 0 1 0 .1 0z`, '#0c0808', ' fill-rule="evenodd"') + ink(bricks, 'url(#brick)') + ink(dark, '#160d0d') + edge(lips[2], 1.5, '#a8521f', ' opacity=".45"') + edge(lips[1], 2, '#d0702a', ' opacity=".7"') + edge(lips[0], 2.5, '#f08a3c', ' opacity=".9"') + arch
        + ink('M0 0H750V170H0Z', 'url(#soot)') + ink('M-10 4H760V26H-10Z', 'url(#lacquer)') + edge('M0 26H750', 2, '#c8783a') + rack(4, 1) + rack(622, -1),
      fire: glow(x, y + 60, 340) + glow(x, y + 170, 170),
      near: ink(mass(floor, 1340), 'url(#boards)') + edge('M0 690H750', 2, '#ff9a3c', ' opacity=".5"') + edge('M180 690 60 860M260 690 190 860M330 690 310 860M420 690 440 860M490 690 560 860M570 690 690 860M0 724H750M0 776H750', 2, '#0a0607', ' opacity=".65"')
        + `<ellipse cx="${x}" cy="752" rx="300" ry="62" fill="url(#pool)"/>` + `<ellipse cx="${x}" cy="774" rx="150" ry="20" fill="#000" opacity=".55" filter="url(#soft)"/>` + rackFeet(),
    },
  });
  /** The racks stand before the floor. */
  function rackFeet() { return rack(4, 1).replace(/^.*?(?=<path fill="#000")/s, '') + rack(622, -1).replace(/^.*?(?=<path fill="#000")/s, ''); }
}

/**
 * A reading room under the roof. A book stands before the window, its middle at 150, 290; the desk begins at y = 474. The
 * wall right of it is left to whatever there is to read.
 */
function study() {
  const chance = dice(67), [x, y, r] = [150, 286, 132];
  const far = ridge([[-20, 380], [30, 340], [70, 372], [120, 396], [180, 384], [230, 352], [270, 330], [320, 360]], .34, chance);
  const slats = many(16, i => `M${300 + i * 30} 84V474`);
  const flame = (cx, cy, k) => glow(cx, cy - 8 * k, 90 * k) + ink(`M${cx} ${cy - 34 * k}Q${cx + 11 * k} ${cy - 14 * k} ${cx + 8 * k} ${cy - 4 * k} ${cx} ${cy + 4 * k} ${cx - 8 * k} ${cy - 4 * k} ${cx - 10 * k} ${cy - 14 * k} ${cx} ${cy - 34 * k}Z`, '#ffb040') + ink(`M${cx} ${cy - 22 * k}Q${cx + 5 * k} ${cy - 8 * k} ${cx} ${cy} ${cx - 5 * k} ${cy - 8 * k} ${cx} ${cy - 22 * k}Z`, '#fff6d0');
  const candle = (cx, foot, h, k = 1) => ink(`M${cx - 17 * k} ${foot}Q${cx} ${foot + 9 * k} ${cx + 17 * k} ${foot}L${cx + 11 * k} ${foot - 8 * k}H${cx - 11 * k}Z`, 'url(#brass)') + ink(`M${cx - 7 * k} ${foot - 8 * k}V${foot - h}Q${cx} ${foot - h - 4} ${cx + 7 * k} ${foot - h}V${foot - 8 * k}Z`, 'url(#wax)') + edge(`M${cx + 6 * k} ${foot - h + 4}V${foot - 12 * k}`, 1.5, '#ffd890') + edge(`M${cx} ${foot - h}v-7`, 2, '#2a1208');
  return sheet({
    title: 'A reading room under the roof, where a book stands in the light of the moon', moon: [x, y + 14, r + 26],
    sky: ['#0a0708', '#150d0c', '#1c110f', '#1a0f0d', '#100a0a', '#0a0708', '#070506'],
    inks: [
      linear('peaks-ink', [0, '#8a3a1c'], [.5, '#c8682c'], [1, '#e8843a']), linear('panel', [0, '#100a0a'], [.3, '#2c1813'], [.75, '#3a2018'], [1, '#1e1210']),
      linear('desk', [0, '#8a4c28'], [.05, '#4a2818'], [.3, '#2c1812'], [1, '#0e0909']), linear('wax', [0, '#fff0c8'], [.4, '#e0b070'], [1, '#9a5a2c']), linear('brass', [0, '#fff0b4'], [.5, '#b87a34'], [1, '#5c3214']),
      '<filter id="timber" x="0" y="0" width="1" height="1"><feTurbulence type="fractalNoise" baseFrequency=".12 .006" numOctaves="3" seed="7"/><feColorMatrix values="0 0 0 0 .02 0 0 0 0 .01 0 0 0 0 .01 1.6 0 0 0 -.62" result="t"/><feComposite in="t" in2="SourceGraphic" operator="in" result="u"/><feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="u"/></feMerge></filter>',
    ],
    layers: {
      far: ink(mass(far, 470), 'url(#peaks-ink)', ' filter="url(#wash)"') + ink(forest(far, { gap: 12, tall: 17 }, chance), '#5a2416'),
      mid: `<path fill="url(#panel)" filter="url(#timber)" fill-rule="evenodd" d="M0 -10H750V500H0ZM${x} ${y - r}a${r} ${r} 0 1 0 .1 0z"/>`
        + edge('M74 84V480M226 84V480M286 84V480', 3, '#0c0707', ' opacity=".55"') + edge(slats, 7, '#120a09', ' opacity=".8"') + edge(slats.replace(/M(\d+)/g, (_, n) => `M${+n - 4}`), 1.5, '#a8602c', ' opacity=".4"')
        + edge('M290 84H750M290 180H750M290 276H750M290 372H750', 6, '#120a09', ' opacity=".8"')
        + `<circle cx="${x}" cy="${y}" r="${r + 4}" fill="none" stroke="#0e0808" stroke-width="22"/><circle cx="${x}" cy="${y}" r="${r + 9}" fill="none" stroke="#3a1f15" stroke-width="8"/><circle cx="${x}" cy="${y}" r="${r - 5}" fill="none" stroke="#c8783a" stroke-width="3"/>`
        + edge(`M${x - r - 13} ${y + 30}A${r + 15} ${r + 15} 0 0 0 ${x + r + 13} ${y + 30}`, 2.5, '#ffb45a', ' opacity=".8"')
        + edge(`M${x - r + 4} ${y - 46}H${x + r - 4}M${x - r + 4} ${y + 46}H${x + r - 4}M${x - 92} ${y - 94}V${y + 94}M${x + 92} ${y - 94}V${y + 94}`, 5, '#160d0d')
        + ink('M0 -10H750V84H0Z', '#0c0808') + edge('M0 84H750', 2.5, '#a8682a', ' opacity=".7"'),
      fire: glow(x, y + 30, 260) + glow(276, 116, 130),
      near: ink('M-10 474H760V1340H-10Z', 'url(#desk)', ' filter="url(#timber)"') + edge('M0 475H750', 3, '#ffb45a', ' opacity=".85"') + ink('M0 498H750V504H0Z', '#0a0607', ' opacity=".7"')
        + `<ellipse cx="${x}" cy="484" rx="150" ry="14" fill="url(#pool)"/><ellipse cx="${x}" cy="478" rx="84" ry="8" fill="#000" opacity=".5" filter="url(#soft)"/>`
        + candle(28, 478, 62) + flame(28, 410, 1) + candle(268, 476, 34, .8) + flame(268, 436, .8) + lantern(276, 84, 1.1),
    },
  });
}

/** Above the clouds: somebody as large as the mountains sits before the moon, his lap at y = 720. */
function heights() {
  const chance = dice(83), [x, y, r] = [375, 336, 232];
  const far = range('a', [[-20, 560], [40, 520], [90, 560], [150, 610], [240, 650], [375, 668], [500, 650], [590, 610], [650, 560], [700, 524], [770, 556]], chance, { rough: .34, trees: { gap: 12, tall: 13 }, wood: '#4a1c18', wet: ['#3c130f', 26] });
  const near = range('b', [[-20, 640], [30, 600], [80, 640], [130, 700], [210, 744], [375, 770], [540, 744], [620, 700], [672, 642], [716, 604], [770, 640]], chance, { rough: .3, trees: { gap: 13, tall: 22 }, wood: '#17121a', foot: 180 });
  const birds = [[150, 250, 1], [186, 232, .8], [214, 256, .7], [604, 196, .8]].map(([a, b, k]) => `M${a - 12 * k} ${b - 5 * k}q${7 * k}-3 ${12 * k} 5 ${5 * k}-8 ${12 * k}-5`).join('');
  return sheet({
    title: 'Above the clouds, where somebody as large as the mountains may sit before the moon', moon: [x, y, r],
    sky: ['#06080d', '#10131c', '#251a20', '#5a2a1c', '#8a441f', '#3a1a14', '#0a0708'],
    inks: [rock('a', '#6a2a1e', '#9a441f', '#d8803a'), rock('b', '#241418', '#54261c', '#b8642c'), linear('cloud', [0, '#f0a050', 0], [.07, '#f0a050', .5], [.2, '#8a441f', .85], [.42, '#2a1512'], [1, '#0a0708'])],
    layers: {
      far: edge(birds, 2.5, '#2a0d0c') + far,
      mist1: mist(600, 170, .9),
      mid: near,
      fire: glow(x, 700, 300),
      mist2: mist(690, 150, 1),
      near: ink(mass(ridge([[-20, 748], [120, 732], [250, 752], [375, 738], [510, 754], [640, 734], [770, 750]], .12, chance), 1340), 'url(#cloud)'),
    },
  });
}

/**
 * A crag with five ledges, on which five people stand: their feet are at 190, 960; 560, 850; 176, 704; 578, 606; and
 * 340, 456 on top, beside the sword that nobody has pulled out yet.
 */
function ledges() {
  const chance = dice(29), [x, y, r] = [372, 330, 214];
  const far = range('a', [[-20, 640], [40, 590], [90, 640], [150, 700], [240, 730], [500, 730], [600, 690], [660, 620], [704, 574], [770, 630]], chance, { rough: .34, trees: { gap: 12, tall: 13 }, wood: '#4a1c18', wet: ['#3c130f', 26] });
  const crag = range('b', [[-20, 1010], [40, 920], [84, 800], [130, 700], [214, 610], [268, 520], [300, 462], [500, 458], [538, 540], [640, 606], [690, 720], [722, 860], [770, 940]], chance, { rough: .2, foot: 400, rim: .7 });
  /** A slab that juts out to one side, with a pine on its end. */
  const ledge = (cx, top, w, side) => {
    const a = cx - w / 2, b = cx + w / 2, up = ridge([[a, top + 6], [cx - w * .2, top], [cx + w * .2, top + 1], [b, top + 5]], .04, chance);
    const under = side > 0 ? `L${b - 18} ${top + 34}L${b - 66} ${top + 58}L${cx - 10} ${top + 112}L${a + 20} ${top + 92}` : `L${b - 20} ${top + 92}L${cx + 10} ${top + 112}L${a + 66} ${top + 58}L${a + 18} ${top + 34}`;
    const tip = side > 0 ? b - 14 : a + 14;
    return ink(`${line(up)}${under}Z`, 'url(#slab)') + ink(many(9, i => { const sx = a + 24 + i * (w - 48) / 8 + chance(-6, 6), h = chance(18, 60); return `M${round(sx)} ${round(top + 12)}l${round(chance(2, 5))} ${round(h)}l${round(chance(2, 6))} ${round(-h)}Z`; }), '#0c080b', ' opacity=".5"')
      + edge(line(up), 3, '#ffb45a') + `<ellipse cx="${cx}" cy="${top + 8}" rx="${w * .34}" ry="8" fill="url(#pool)"/>`
      + ink(forest([[tip - 16, top + 4], [tip, top + 4]], { gap: 1, tall: 46 }, chance), '#1a1216');
  };
  const sword = ink('M434 246H470L464 462H440Z', 'url(#steel)') + edge('M452 250V458', 2.5, '#1a1216') + edge('M469 248 463.500 460', 3, '#ffd27a')
    + ink('M392 228Q422 240 452 233 482 240 512 228L517 243Q484 258 452 250 420 258 387 243Z', '#2a1c1e') + edge('M511 230 517 243Q484 258 454 250', 2.5)
    + ink('M443 176H461V236H443Z', '#5a1a14') + edge('M443 188H461M443 200H461M443 212H461M443 224H461', 2.5, '#1a0e10') + ink('M452 146a16 16 0 1 1-.1 0z', '#c8904a') + ink('M452 153a9 9 0 1 1-.1 0z', '#ffe29a')
    + ink('M461 184Q500 168 526 190 548 212 578 196 560 230 524 220 498 206 461 212Z', '#b8321e') + edge('M461 184Q500 168 526 190 548 212 578 196', 2, '#ff8a4a');
  return sheet({
    title: 'A crag with five ledges below the sword on its top', moon: [x, y, r],
    sky: ['#06080d', '#11141d', '#2a1a1e', '#6a301e', '#8a441f', '#3a1a14', '#0a0708'],
    inks: [rock('a', '#6a2a1e', '#9a441f', '#d8803a'), rock('b', '#2a171a', '#4a231a', '#7a3a1e'), linear('slab', [0, '#6a3320'], [.22, '#3c1d18'], [.7, '#1c1013'], [1, '#140c0f']), linear('steel', [0, '#6a6670'], [.5, '#aaa4b0'], [1, '#c87a40']), linear('floor', [0, '#2a1512', 0], [.3, '#120b0c', .9], [1, '#0a0708'])],
    layers: {
      far,
      mist1: mist(640, 150, .9),
      mid: crag + sword + way('M236 962Q330 950 350 900 380 862 470 852', .7) + way('M500 850Q400 830 350 780 310 720 244 706', .62) + way('M240 700Q330 690 400 650 460 616 500 608', .55) + way('M560 600Q500 560 440 520 410 490 400 462', .5)
        + ledge(352, 456, 300, 0) + ledge(578, 606, 226, 1) + ledge(176, 704, 232, -1) + ledge(560, 850, 244, 1) + ledge(190, 960, 256, -1),
      fire: glow(352, 430, 150) + glow(560, 830, 110) + glow(190, 940, 110),
      mist2: mist(960, 170, .8),
      near: ink('M0 960H750V1340H0Z', 'url(#floor)'),
    },
  });
}

const rooms = { workshop, 'upper-study': study, 'veins-peak': heights, 'sword-ledges': ledges };
if (process.argv[1] === fileURLToPath(import.meta.url)) for (const [name, paint] of Object.entries(rooms)) fs.writeFileSync(new URL(`${name}.svg`, import.meta.url), paint());
