// Paints the spring in the desert and the storeys of the star-picking tower: node heights.mjs writes one SVG of 750 x 1334 each.
import fs from 'node:fs';
import { INK, LIT, dice, ink, edge, glow, many, round, hall, built, ridge, mass, line } from './ink.mjs';
import { linear } from './scenes.mjs';
import { lantern, mist, range, rock, sheet } from './hubs.mjs';

const star = (x, y, r, fill = '#fff3c4', more = '') => ink(`M${round(x)} ${round(y - r)}L${round(x + r * .24)} ${round(y - r * .24)} ${round(x + r)} ${y} ${round(x + r * .24)} ${round(y + r * .24)} ${round(x)} ${round(y + r)} ${round(x - r * .24)} ${round(y + r * .24)} ${round(x - r)} ${y} ${round(x - r * .24)} ${round(y - r * .24)}Z`, fill, more);

/**
 * A spring between dunes, in which the moon lies as a crescent. The left edge goes on where the right one ends, so that the
 * desert can pass by. Two people stand before the water, their feet at y = 843.
 */
function spring() {
  const chance = dice(97), [x, y, r] = [375, 412, 196];
  const far = range('a', [[-20, 604], [0, 600], [80, 560], [170, 592], [250, 620], [360, 606], [450, 626], [560, 590], [640, 548], [700, 572], [750, 600], [770, 610]], chance, { rough: .05, wet: ['#3c130f', 22], rim: .6, foot: 380 });
  const second = range('b', [[-20, 650], [0, 660], [90, 700], [180, 716], [300, 700], [400, 676], [520, 672], [640, 640], [750, 660], [770, 672]], chance, { rough: .04, wet: ['#2a120e', 26], rim: .6, foot: 360 });
  const camels = ink(many(4, i => { const a = 96 + i * 30, b = 566 + i * 5; return `M${a} ${b}q1-9 5-9 4-7 7 0 3-5 6 1l4-9h5v3h-3l-3 12v13h-2v-11h-9v11h-2v-11z`; }), '#2a120e');
  const shine = many(16, i => { const a = 180 + i * 26 + chance(-8, 8), w = chance(16, 46), b = 738 + (1 - ((a - 375) / 230) ** 2) * 44 + chance(-7, 7); return `M${round(a - w)} ${round(b)}q${round(w)}-3 ${round(w * 2)} 0-${round(w)} 3-${round(w * 2)} 0z`; });
  const water = ink('M96 700Q120 824 375 830 630 824 654 700 618 780 375 786 132 780 96 700Z', '#1a0d0c', ' opacity=".6"')
    + ink('M112 704Q136 812 375 818 614 812 638 704 590 758 375 764 160 758 112 704Z', 'url(#water)') + ink(shine, '#fff3c4', ' opacity=".7"') + edge('M112 704Q160 758 375 764 590 758 638 704', 3, '#2a1512') + edge('M112 704Q136 812 375 818 614 812 638 704', 2, '#ffb45a', ' opacity=".7"');
  const reeds = ink(many(44, i => { const left = i % 2, a = left ? chance(104, 196) : chance(556, 646), h = chance(26, 64), lean = chance(-12, 12), b = 770 - ((a - 375) / 240) ** 2 * 46; return `M${round(a - 1.5)} ${round(b + 8)}Q${round(a)} ${round(b - h * .6)} ${round(a + lean)} ${round(b - h)} ${round(a + 2)} ${round(b - h * .5)} ${round(a + 1.5)} ${round(b + 8)}Z`; }), '#140c0d');
  const pavilion = built(hall(375, 760, 150, { tiers: 2, storey: 34, top: 42, bays: 5, steps: 2 }), { fill: '#1d1114', edge: 2 });
  const floor = ridge([[-20, 836], [0, 834], [110, 826], [250, 842], [375, 848], [520, 840], [650, 824], [750, 834], [770, 838]], .03, chance);
  return sheet({
    title: 'A spring in the desert, in which the moon lies as a crescent', moon: [x, y, r],
    sky: ['#07080c', '#12131b', '#2a1a1e', '#6a2e1c', '#8a451f', '#3a1a14', '#0a0706'],
    inks: [rock('a', '#7a3219', '#a8501f', '#e08a3c'), rock('b', '#4a2014', '#83401c', '#c8702c'), linear('water', [0, '#b8521c'], [.5, '#f09034'], [1, '#ffd070']), linear('sand', [0, '#7a3c1c'], [.1, '#4a2414'], [.4, '#1e1210'], [1, '#0a0706'])],
    layers: {
      far: far + camels,
      mist1: mist(590, 140, .6),
      mid: second + water + pavilion + reeds,
      fire: glow(375, 772, 210) + glow(375, 722, 90),
      near: ink(mass(floor, 1340), 'url(#sand)', ' filter="url(#wash)"') + edge(line(floor), 2.5, '#ffb45a', ' opacity=".8"') + '<ellipse cx="375" cy="880" rx="330" ry="36" fill="url(#pool)"/>'
        + edge(many(7, i => `M${40 + i * 96} ${906 + i % 3 * 22}q40-12 84 0t70 2`), 2, '#0a0706', ' opacity=".4"'),
    },
  });
}

/**
 * A storey of the tower, open to the night: the higher it is, the lower lie the mountains and the nearer are moon and stars.
 * Seven stars of its own stand in the sky. People fight on the boards before the railing, their feet between y = 850 and 910.
 */
function storey(level, { seed, title, sky, post, banner, stars }) {
  const chance = dice(seed), [x, y, r] = [[420, 470, 176], [400, 440, 196], [380, 410, 222], [375, 390, 262]][level];
  const drop = level * 92, peaks = points => points.map(([a, b]) => [a, b + drop]);
  const lights = many(26 + 16 * level, () => star(chance(20, 730), chance(20, 620), chance(2, 4 + level), '#ffe9b0', ` opacity="${round(chance(.3, .9))}"`));
  const figure = edge(`M${stars.map(([a, b]) => `${a} ${b}`).join('L')}`, 2, '#ffd890', ' opacity=".5" stroke-dasharray="2 8"') + stars.map(([a, b], i) => glow(a, b, 26) + star(a, b, i % 3 ? 10 : 14)).join('');
  const far = range('a', peaks([[-20, 560], [60, 470], [130, 540], [230, 610], [330, 640], [450, 650], [540, 600], [620, 500], [690, 540], [770, 480]]), chance, { rough: .32, trees: { gap: 12, tall: 14 }, wood: '#4a1c18', wet: ['#3c130f', 26], foot: 340 });
  const near = range('b', peaks([[-20, 640], [70, 620], [160, 690], [300, 730], [430, 742], [560, 700], [660, 640], [770, 660]]), chance, { rough: .28, trees: { gap: 13, tall: 24 }, wood: '#17121a', foot: 300 });
  const eaves = ink('M-10 18Q375 34 760 18V66H-10Z', '#1a1012') + ink(many(26, i => `M${i * 30 - 10} 64a14 12 0 0 0 28 0z`), '#2e1a14') + edge(many(25, i => `M${i * 30 + 19} 28V62`), 2, '#0a0607') + edge('M-10 18Q375 34 760 18', 4, '#c8702c') + edge('M-10 66H760', 2.5, '#ffb45a', ' opacity=".7"') + ink('M-10 74H760V96H-10Z', '#24130f') + edge('M-10 95H760', 2, '#c8702c', ' opacity=".8"');
  const column = (a, b) => ink(`M${a} 40H${b}V860H${a}Z`, 'url(#post)') + ink(`M${a - 8} 836H${b + 8}V864H${a - 8}Z`, '#2a1c1a') + edge(`M${a - 8} 838H${b + 8}`, 2, '#ffb45a') + edge(a < 300 ? `M${b - 2} 96V834` : `M${a + 2} 96V834`, 3, '#ffb45a', ' opacity=".85"');
  const rail = ink('M52 752H698V768H52ZM52 792H698V800H52ZM52 838H698V850H52Z', '#24130f') + edge('M52 752H698', 2.5, '#ffb45a') + edge('M52 793H698M52 839H698', 1.5, '#c8702c', ' opacity=".8"')
    + many(9, i => { const a = 66 + i * 77; return ink(`M${a - 6} 738H${a + 6}V850H${a - 6}Z`, '#2e1812') + ink(`M${a} 724l9 9-9 9-9-9Z`, '#c8904a') + edge(`M${a + 5} 744V838`, 1.5, '#ffb45a', ' opacity=".7"'); })
    + edge(many(8, i => `M${78 + i * 77} 804l26 15 26-15M${78 + i * 77} 834l26-15 26 15`), 4, '#24130f');
  const flag = (a, way) => ink(`M${a} 470h${way * 46}v214l${way * -23}-22 ${way * -23} 22Z`, banner) + edge(`M${a + way * 5} 476v196`, 1.5, '#ffbc48', ' opacity=".7"') + stars.map(([p, q]) => star(a + way * 23 + (p - 375) * .05, 560 + (q - 250) * .28, 4.5, '#ffd890')).join('') + ink(`M${a - way * 4} 462h${way * 54}v8h${way * -54}Z`, '#c8904a');
  return sheet({
    title, moon: [x, y, r], sky,
    inks: [rock('a', '#6a2a1e', '#9a441f', '#d8803a'), rock('b', '#241418', '#54261c', '#b8642c'), linear('boards', [0, '#7a4224'], [.12, '#4a2818'], [.4, '#241512'], [1, '#0c0808']), `<linearGradient id="post">${post.map((c, i) => `<stop offset="${i / 2}" stop-color="${c}"/>`).join('')}</linearGradient>`, linear('cloud', [0, '#f0a050', 0], [.12, '#f0a050', .55], [.4, '#8a441f', .85], [1, '#1c100e'])],
    layers: {
      far: lights + figure + far,
      mist1: mist(600 + drop * .6, 150, .8),
      mid: near + (level > 1 ? ink('M-10 680Q70 650 150 676 230 640 320 672 420 640 500 674 590 646 660 672 720 654 760 668V900H-10Z', 'url(#cloud)') : ''),
      fire: glow(104, 500, 120) + glow(646, 500, 120),
      mist2: mist(660, 130, .5),
      near: rail + ink('M0 850H750V1340H0Z', 'url(#boards)') + edge('M0 851H750', 3, '#ffb45a', ' opacity=".8"') + edge('M150 851 60 1340M262 851 214 1340M375 851V1340M488 851 536 1340M600 851 690 1340M0 886H750M0 940H750M0 1020H750', 2, '#0a0607', ' opacity=".6"')
        + '<ellipse cx="375" cy="884" rx="320" ry="40" fill="url(#pool)"/>' + column(-10, 46) + column(704, 760) + eaves + flag(46, 1) + flag(704, -1) + lantern(104, 452, 1.15) + lantern(646, 452, 1.15),
    },
  });
}

const night = ['#06080d', '#10131c', '#251a20', '#5a2a1c', '#8a441f', '#3a1a14', '#0a0708'];
const places = {
  yyq: spring(),
  'tower-1': storey(0, {
    seed: 101, title: 'First storey of the tower, under the stars of the dragon', sky: night, post: ['#0c1512', '#1f4034', '#0a110e'], banner: '#1f4a3c',
    stars: [[180, 210], [236, 262], [300, 250], [352, 300], [424, 288], [480, 236], [556, 250]],
  }),
  'tower-2': storey(1, {
    seed: 113, title: 'Second storey, under the stars of the tortoise', sky: night, post: ['#0b0b10', '#34343e', '#0a0a0e'], banner: '#26262e',
    stars: [[210, 250], [268, 196], [352, 178], [438, 190], [508, 240], [440, 288], [330, 296]],
  }),
  'tower-3': storey(2, {
    seed: 127, title: 'Third storey, under the stars of the tiger', sky: ['#05070c', '#0c0f18', '#1c1620', '#45221c', '#8a441f', '#4a2016', '#0a0708'], post: ['#1c130c', '#7a5a34', '#150e09'], banner: '#8a6a3c',
    stars: [[170, 272], [232, 220], [310, 232], [376, 190], [450, 226], [520, 206], [580, 268]],
  }),
  'tower-4': storey(3, {
    seed: 139, title: 'The top of the tower, under the stars of the vermilion bird', sky: ['#04060b', '#080b14', '#131220', '#2e1a1e', '#7a3a1e', '#5a2818', '#0a0708'], post: ['#1c0a08', '#7a2016', '#160806'], banner: '#8a2014',
    stars: [[150, 190], [240, 236], [318, 210], [375, 268], [432, 210], [510, 236], [600, 190]],
  }),
};
for (const [name, svg] of Object.entries(places)) fs.writeFileSync(new URL(`${name}.svg`, import.meta.url), svg);
