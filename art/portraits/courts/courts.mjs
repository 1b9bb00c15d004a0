// Paints the map of the bronze-men alley: node courts.mjs writes it into its album. Signs hang below the courts, whose feet stand at y = 392, 712 and 1052.
import fs from 'node:fs';
import { dice, edge, forest, glow, hall, built, ink, many, mass, ridge, roof, round, wall } from '../scenes/ink.mjs';
import { lantern, mist, range, rock, sheet, way } from '../scenes/hubs.mjs';

const bronze = '<linearGradient id="bronze" x1=".1" x2="1" y2=".3"><stop stop-color="#2a1a10"/><stop offset=".35" stop-color="#7a5228"/><stop offset=".6" stop-color="#d09a4c"/><stop offset="1" stop-color="#4a2e16"/></linearGradient>';

/** A man of bronze, his feet at (x, y), with burning eyes. */
const man = (x, y, k) => `<g transform="translate(${round(x)} ${round(y)}) scale(${k})">${ink('M-15 0H15V-7H-15Z', '#0d0c0c')}${ink('M-9-6-12-40-20-44-24-74-12-84-6-86H6L12-84 24-74 20-44 12-40 9-6H3L0-36-3-6Z', 'url(#bronze)')}${ink('M-8-86Q-12-106 0-108 12-106 8-86 4-80 0-80-4-80-8-86ZM-4-108H4L2-116H-2Z', 'url(#bronze)')}${ink('M-13-52H13V-46H-13Z', '#2f6f5c')}${ink('M-7-97-1-94-5-91ZM7-97 1-94 5-91Z', '#fff3c4')}${edge('M23-74 19-46M12-42 9-8M8-104Q11-96 7-88', 2)}</g>`;

/** Walls around a hall, seen from the slope before them; the gate stands on (x, y). */
function court(x, y, w, { tiers, men, deep }) {
  const half = w / 2, back = y - w * .34, top = w * .36, high = w * .13;
  const floor = ink(`M${x - half} ${y}L${x - top} ${back}H${x + top}L${x + half} ${y}Z`, '#3a2218') + edge(many(4, i => `M${round(x - half + (half - top) * (i + 1) / 5)} ${round(y - (y - back) * (i + 1) / 5)}H${round(x + half - (half - top) * (i + 1) / 5)}`), 1.5, '#120b0a', ' opacity=".6"');
  const sides = ink(`M${x - half} ${y}V${round(y - high)}L${x - top} ${round(back - high * .7)}V${back}ZM${x + half} ${y}V${round(y - high)}L${x + top} ${round(back - high * .7)}V${back}Z`, '#1c1214') + edge(`M${x - half} ${round(y - high)}L${x - top} ${round(back - high * .7)}M${x + half} ${round(y - high)}L${x + top} ${round(back - high * .7)}`, 2.5, '#c8702c');
  const house = built(hall(x, back + w * .07, w * .6, { tiers, steps: 3, bays: 5 }), { fill: '#140e12', edge: 2 });
  const guards = many(men, i => { const t = (i + 1) / (men + 1), a = x + (half * (1 - t * .3) - w * .1) * 1.02, b = round(y - (y - back) * t); return man(2 * x - a, b, w / 520 * (1 - t * .25)) + man(a, b, w / 520 * (1 - t * .25)); });
  const gap = w * .15;
  const front = [[x - half, half - gap], [x + gap, half - gap]].map(([a, b]) => ink(wall(a, y - high, b, high, w * .024), '#24161a') + edge(`M${round(a)} ${round(y - high + 3)}h${round(b)}`, 2, '#ff9a3c', ' opacity=".8"')).join('');
  const gate = ink(`M${x - gap} ${y}V${round(y - high * 1.7)}H${x + gap}V${y}Z`, '#140d10') + ink(`M${x - gap * .62} ${y}V${round(y - high * 1.3)}H${x + gap * .62}V${y}Z`, deep ? '#5a1a12' : '#8a441f') + ink(`M${x - gap * .5} ${y}V${round(y - high * 1.2)}H${round(x - 1.5)}V${y}ZM${round(x + 1.5)} ${y}V${round(y - high * 1.2)}H${x + gap * .5}V${y}Z`, 'url(#bronze)')
    + ink(roof(x, y - high * 2.35, gap * 3.1, high * .86), '#140d10') + edge(`M${round(x - gap * 1.1)} ${round(y - high * 1.66)}H${round(x + gap * 1.1)}`, 2.5, '#ffb45a');
  return floor + sides + glow(x, back + w * .05, w * .3) + house + guards + front + gate + lantern(x - gap * 1.5, y - high * 1.5, w / 560) + lantern(x + gap * 1.5, y - high * 1.5, w / 560);
}

const chance = dice(71);
const far = range('a', [[-20, 420], [70, 330], [150, 372], [230, 420], [375, 446], [520, 420], [610, 352], [680, 312], [770, 400]], chance, { rough: .3, trees: { gap: 13, tall: 18 }, wood: '#3a1712', wet: ['#3c130f', 26], foot: 300 });
const high = range('b', [[-20, 500], [90, 470], [190, 400], [260, 374], [375, 368], [490, 374], [560, 404], [660, 480], [770, 520]], chance, { rough: .1, trees: { gap: 15, tall: 26, where: ([x]) => x < 176 || x > 574 }, foot: 360 });
const middle = range('c', [[-20, 700], [120, 690], [250, 700], [340, 706], [420, 696], [560, 690], [700, 690], [770, 680]], chance, { rough: .08, trees: { gap: 15, tall: 34, where: ([x]) => x < 330 }, foot: 400 });
const low = range('d', [[-20, 1024], [120, 1030], [260, 1034], [400, 1044], [520, 1010], [640, 980], [770, 940]], chance, { rough: .08, trees: { gap: 17, tall: 42, where: ([x]) => x > 430 }, foot: 420 });
const ground = ridge([[-20, 1230], [140, 1250], [330, 1262], [540, 1240], [770, 1200]], .05, chance);

const svg = sheet({
  title: 'Three courts of bronze men, one above the other', moon: [375, 292, 196],
  sky: ['#06080d', '#10131c', '#2a1a1e', '#6a2e1c', '#3a1a14', '#120c0b', '#070507'],
  inks: [bronze, rock('a', '#5a241c', '#8a3a1c', '#d0702c'), rock('b', '#2a1618', '#4a221a', '#a8541f'), rock('c', '#1e1216', '#3a1c18', '#8a441f'), rock('d', '#160e12', '#2e1816', '#5a2a18')],
  layers: {
    far,
    mist1: mist(380, 130, .7),
    mid: high + court(375, 392, 268, { tiers: 3, men: 1, deep: true }) + mist(520, 120, .7)
      + middle + way('M532 610C500 540 400 520 375 396', .8) + court(540, 712, 300, { tiers: 2, men: 2 }) + mist(840, 130, .6)
      + low + way('M226 934C260 850 500 850 540 716', 1.2) + court(210, 1052, 340, { tiers: 1, men: 2 }),
    near: ink(mass(ground, 1490), '#0a0708') + ink(forest(ground, { gap: 20, tall: 70, where: ([x]) => x < 90 || x > 480 }, chance), '#060405') + way('M560 1490C500 1250 230 1220 210 1056', 1.7),
  },
});

// On longer phones sky and ground go on. Soft pictures have three pixels for two units.
const page = `<!doctype html><meta charset="utf-8"><title>alley</title><link rel="stylesheet" href="../look/kit.css"><link rel="stylesheet" href="../packages/sheet.css">
<!-- Written by art/portraits/courts/courts.mjs. -->
<i data-name="bg/bronze-courts" style="zoom:.75;width:750px;height:1624px;background:linear-gradient(#06080d 50%,#0a0708 50%)">${svg.replace('<svg ', '<svg style="margin:145px 0;display:block;overflow:visible" ')}</i>
`;
fs.writeFileSync(new URL('../../albums/alley.html', import.meta.url), page);
