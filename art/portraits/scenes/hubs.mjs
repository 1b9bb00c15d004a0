// Paints the landscapes in which the game's modes are places: node hubs.mjs writes two SVGs of 750 x 1334. Each place is about 260 wide and has 100 free below it for its sign.
import fs from 'node:fs';
import { fileURLToPath } from 'node:url';
import { INK, LIT, dice, ridge, line, mass, forest, ink, edge, glow, many, box, round, hall, built, roof, wall } from './ink.mjs';
import { LIGHT, linear, hill } from './scenes.mjs';

export const layer = (id, ...inside) => `<g class="l" id="${id}">${inside.join('')}</g>`;
export const mist = (y, h, strength) => `<g opacity="${strength}"><path fill="url(#fog)" filter="url(#wisp)" d="M0 ${y}h750v${h}H0z"/></g>`;

/** A range of hills with its trees and an ember on its crest; what stands on it comes last. */
export function range(id, points, chance, { rough = .26, trees, wood = INK, wet = ['#0d0a10', 34], foot = 420, rim = .4 } = {}) {
  const top = ridge(points, rough, chance), low = Math.max(...points.map(p => p[1]));
  return hill(id, mass(top, low + foot), ...wet) + (trees ? ink(forest(top, trees, chance), wood) : '') + edge(line(top), 1.5, '#ff9a3c', ` opacity="${rim}"`);
}
/** Colours of a range from its crest down to the mist in which it ends. */
export const rock = (id, top, middle, low) => linear(`${id}-ink`, [0, top], [.3, middle], [.7, low], [1, low, 0]);

export const sheet = ({ title, moon: [x, y, r], sky, inks, layers }) => `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1334" viewBox="0 0 750 1334" color-interpolation-filters="sRGB">
<!-- ${title}. Layers from back to front: ${Object.keys(layers).join(' ')}; add #far to the address to see one alone. -->
<style>svg:has(.l:target) .l:not(:target){display:none}</style>
<defs>
${linear('sky-ink', ...sky.map((c, i) => [i / (sky.length - 1), c]))}
${inks.join('\n')}
${LIGHT}</defs>
${layer('sky', '<path fill="url(#sky-ink)" d="M0 0h750v1334H0z"/>')}
${layer('moon', `<circle cx="${x}" cy="${y}" r="${r * 2}" fill="url(#halo)"/><circle cx="${x}" cy="${y}" r="${r}" fill="url(#molten)"/>`)}
${layer('clouds', `<path fill="url(#veil)" filter="url(#crust)" d="M0 ${y - 240}h750v480H0z"/>`)}
${Object.entries(layers).map(([id, inside]) => layer(id, inside)).join('\n')}
</svg>
`.replace(/\n+/g, '\n');

/** A paper lantern hanging from (x, y). */
export const lantern = (x, y, k = 1) => `<g transform="translate(${x} ${y}) scale(${k})">${glow(0, 30, 54)}${ink('M-1-14H1V12H-1ZM-8 12H8V16H-8ZM-8 44H8V48H-8ZM-1 48H1V62H-1Z', '#c8904a')}${ink('M-11 16H11Q22 30 11 44H-11Q-22 30-11 16Z', '#b8321e')}${ink('M-5 17H5Q11 30 5 43H-5Q-11 30-5 17Z', '#ffb040', ' opacity=".8"')}</g>`;
/** A stretch of the way, narrower the farther off it is. */
export const way = (d, k) => `<g fill="none" stroke-linecap="round"><path stroke="#0a0708" stroke-opacity=".5" stroke-width="${round(15 * k)}" d="${d}"/><path stroke="#b8702f" stroke-opacity=".85" stroke-width="${round(8 * k)}" d="${d}"/><path stroke="#ffe0a0" stroke-width="${round(3 * k)}" stroke-dasharray="${round(2 * k)} ${round(16 * k)}" d="${d}"/></g>`;


/** The way up through the mountains: five places where a smith is tried. */
function peaks() {
  const chance = dice(53);
  const tower = built(hall(556, 268, 122, { tiers: 5, storey: 24, top: 30, shrink: .85, steps: 2, bays: 3 }))
    + edge('M556 116V92', 2.5, '#c8904a') + ink('M556 76 560 88 572 92 560 96 556 108 552 96 540 92 552 88Z', '#fff3c4');
  const temple = [82, 290].map(x => built(hall(x, 410, 96, { storey: 26, top: 30, bays: 3 }), { fill: '#1d151b' })).join('')
    + built(hall(186, 410, 180, { tiers: 2, storey: 36, top: 50, steps: 3, bays: 5, shrink: .68 }), { edge: 2 })
    + ink('M168 410H204L216 446H156Z', '#7a4a2c') + edge('M166 418H206M163 426H209M159 435H213', 1.5, '#2a1814');
  const sword = ink('M462 650Q484 618 516 610 546 598 572 602 606 598 630 618 654 630 664 656Z', '#221820') + edge('M480 634Q504 610 534 606M590 602Q630 614 654 640', 2)
    + ink('M545 500H579L575 612H549Z', 'url(#steel)') + edge('M562 504V608', 2, '#1a1216') + edge('M578 502 574.500 608', 2.5, '#ffd27a')
    + ink('M510 486Q536 496 562 490 588 496 614 486L618 498Q590 510 562 504 534 510 506 498Z', '#2a1c1e') + edge('M610 488 616 498Q590 508 564 503', 2)
    + ink('M554 446H570V492H554Z', '#5a1a14') + edge('M554 455H570M554 464H570M554 473H570M554 482H570', 2, '#1a0e10') + ink('M562 424a13 13 0 1 1-.1 0z', '#c8904a') + ink('M562 430a7 7 0 1 1-.1 0z', '#ffe29a')
    + ink('M570 452Q604 440 622 458 640 474 662 462 648 488 618 480 598 468 570 474Z', '#b8321e') + edge('M570 452Q604 440 622 458 640 474 662 462', 1.5, '#ff8a4a');
  const library = built(hall(186, 716, 214, { tiers: 2, storey: 44, top: 50, shrink: .76, steps: 2, bays: 7 }), { edge: 2 })
    + ink('M160 708V690A26 26 0 0 1 212 690V708Z', '#120c10') + ink('M166 708V690A20 20 0 0 1 206 690V708Z', '#fff0b0') + edge('M186 672V708M168 690H204', 2, '#5a2c14')
    + lantern(92, 664, .62) + lantern(280, 664, .62);
  const shine = many(14, i => { const x = 430 + i * 19 + chance(-6, 6), w = chance(14, 40), y = 934 - ((x - 554) / 150) ** 2 * 16 + chance(-7, 9); return `M${round(x - w)} ${round(y)}q${round(w)} -2.500 ${round(w * 2)} 0-${round(w)} 2.500-${round(w * 2)} 0z`; });
  const spring = ink('M366 896Q372 958 554 964 736 958 742 896 720 938 554 942 388 938 366 896Z', '#2a1512', ' opacity=".7"')
    + ink('M382 900Q392 952 554 956 716 952 726 900 704 918 554 920 404 918 382 900Z', 'url(#water)') + ink(shine, '#fff3c4', ' opacity=".75"') + ink('M500 922H508V950H500ZM530 922H540V954H530ZM566 922H576V954H566ZM598 922H606V950H598Z', '#ffe9a8', ' opacity=".5"')
    + edge('M382 900Q404 918 554 920 704 918 726 900', 2.5, '#2a1512')
    + built(hall(554, 914, 156, { tiers: 2, storey: 32, top: 40, bays: 5, steps: 1 }), { edge: 2 })
    + ink(many(30, i => { const x = i % 2 ? chance(384, 448) : chance(660, 724), h = chance(18, 46), lean = chance(-8, 8), y = 912 - Math.abs(x - 554) / 16; return `M${round(x - 1.5)} ${round(y + 6)}Q${round(x)} ${round(y - h * .6)} ${round(x + lean)} ${round(y - h)} ${round(x + 2)} ${round(y - h * .5)} ${round(x + 1.5)} ${round(y + 6)}Z`; }), '#120d10');
  const high = range('a', [[-20, 420], [40, 380], [110, 400], [190, 410], [280, 408], [330, 430], [390, 400], [440, 330], [480, 280], [520, 266], [600, 266], [640, 300], [690, 360], [770, 340]], chance, { rough: .24, trees: { gap: 12, tall: 16, where: p => p[0] > 320 && p[0] < 480 || p[0] > 640 }, wood: '#3c1718', wet: ['#3c130f', 26] });
  const second = range('b', [[-20, 470], [30, 430], [70, 411], [300, 411], [344, 450], [400, 520], [470, 560], [560, 570], [650, 560], [720, 520], [770, 500]], chance, { rough: .2, trees: { gap: 12, tall: 22, where: p => p[0] < 40 || p[0] > 330 && p[0] < 470 || p[0] > 650 }, wood: '#241318' });
  const third = range('c', [[-20, 640], [40, 660], [110, 690], [190, 700], [290, 690], [360, 664], [430, 650], [500, 640], [640, 642], [700, 610], [770, 590]], chance, { rough: .2, trees: { gap: 13, tall: 26, where: p => p[0] > 300 && p[0] < 450 || p[0] > 670 } });
  const fourth = range('d', [[-20, 740], [60, 716], [310, 716], [360, 760], [440, 800], [540, 820], [640, 800], [710, 760], [770, 730]], chance, { rough: .16, trees: { gap: 13, tall: 30, where: p => p[0] < 70 || p[0] > 320 && p[0] < 460 || p[0] > 650 } });
  const dunes = range('e', [[-20, 930], [80, 900], [200, 890], [330, 894], [430, 872], [560, 866], [680, 866], [770, 840]], chance, { rough: .04, rim: .55, foot: 500 });
  return sheet({
    title: 'The martial world: a way up through the mountains, past five places', moon: [330, 300, 176],
    sky: ['#06080d', '#141520', '#3a1d1c', '#7a3420', '#3a1a16', '#120c0d', '#070506'],
    inks: [
      rock('a', '#6a2a1e', '#9a441f', '#c8682c'), rock('b', '#3a1a1c', '#6e2e1c', '#b05524'), rock('c', '#2a161a', '#5a281c', '#a04a20'), rock('d', '#1c1218', '#4a2219', '#8a3f1c'), rock('e', '#7a3a1c', '#3a1c16', '#120c0d'),
      linear('steel', [0, '#4a4650'], [.5, '#8a8490'], [1, '#c87a40']), linear('water', [0, '#8a3f1c'], [.45, '#e07a2c'], [1, '#ffb452']),
    ],
    layers: {
      far: high + way('M428 408Q450 350 500 320 530 300 526 284', .45) + tower + second + way('M352 640Q300 590 330 540 350 490 250 452', .6) + temple,
      mist1: mist(450, 170, .6),
      mid: third + way('M330 760Q400 730 400 700 420 660 520 640', .75) + sword + fourth + way('M352 900Q270 850 290 790 300 750 232 728', .9) + library,
      fire: glow(556, 190, 130) + glow(186, 372, 150) + glow(562, 560, 130) + glow(186, 672, 160) + glow(560, 900, 150),
      mist2: mist(760, 170, .6),
      near: dunes + way('M384 1340Q396 1230 300 1160 190 1080 264 1000 306 950 376 926', 1.15) + spring,
    },
  });
}

/** The town on a night of contests: a gate, a ring, a board and a stage, one street above the other. */
function town() {
  const chance = dice(71);
  /** A street: houses side by side on a terrace that ends in the mist. */
  const street = (id, y, tall, { from = -20, to = 770, fill = INK, gap = [] }) => {
    let houses = '';
    for (let x = from; x < to; x += tall * chance(1.5, 2.1)) {
      if (gap.some(([a, b]) => x > a && x < b)) continue;
      houses += built(hall(x, y + 3, tall * chance(1.7, 2.3), { tiers: chance(0, 1) > .7 ? 2 : 1, storey: tall * .5, top: tall * .55, bays: 4 }), { fill, lit: chance(0, 1) > .35 ? '#f0a850' : '#5a2a18', edge: 1 });
    }
    return houses + ink(`M-20 ${y}H770V${y + 320}H-20Z`, `url(#${id}-ink)`, ' filter="url(#wash)"') + edge(`M-20 ${y}H770`, 2, '#ff9a3c', ' opacity=".6"')
      + edge(many(3, i => `M-20 ${y + 12 + i * 15}H770`) + many(40, i => `M${round(i * 19.500 + i % 3 * 7)} ${y + i % 3 * 15}v12`), 1.5, '#0a0708', ' opacity=".35"');
  };
  const flags = (x, y, h, way, colour = '#b8321e') => ink(box(x - 2, y - h, 4, h), '#1a1012') + ink(`M${x + way * 3} ${y - h + 6}h${way * 34}l${way * -5} 34 ${way * 5} 34h${way * -34}Z`, colour) + edge(`M${x + way * 3} ${y - h + 6}h${way * 34}l${way * -5} 34 ${way * 5} 34`, 1.5, '#ff9a5a') + ink(`M${x + way * 18} ${y - h + 26}l9 14-9 14-9-14Z`, '#ffbc48');

  /** Stairs from one street down to the next. */
  const stairs = (x, y, w, n) => ink(many(n, i => box(x - w / 2 - i * 2, y + i * 9, w + i * 4, 9)), '#8a4a28') + edge(many(n, i => `M${round(x - w / 2 - i * 2)} ${y + i * 9}h${w + i * 4}`), 1.5, '#ffb45a', ' opacity=".65"') + edge(many(n, i => `M${round(x - w / 2 - i * 2)} ${y + i * 9 + 3}h${w + i * 4}`), 3, '#2a1512', ' opacity=".5"');

  const gate = ink('M44 292H336V392H44Z', 'url(#rampart)') + ink(wall(44, 282, 292, 12, 8), '#1a0f10') + built(hall(190, 292, 232, { tiers: 2, storey: 38, top: 50, shrink: .74, bays: 7 }), { edge: 2 })
    + ink('M148 392V342A42 42 0 0 1 232 342V392Z', '#120a0c') + ink('M157 392V344A33 33 0 0 1 223 344V392Z', LIT) + ink('M157 392V344A33 33 0 0 1 180 312L176 392ZM223 392V344A33 33 0 0 0 200 312L204 392Z', '#6a1c14')
    + edge('M336 296V390M232 342V390', 2) + lantern(92, 306, .8) + lantern(288, 306, .8);

  const ring = ink('M430 470H690L720 524H400Z', 'url(#boards)') + edge('M430 470 400 524M482 470 464 524M534 470 528 524M586 470 592 524M638 470 656 524M690 470 720 524', 1.5, '#1a0e0c', ' opacity=".6"')
    + ink('M400 524H720V560H400Z', '#6a1c14') + ink(many(8, i => `M${400 + i * 40} 524h40q-20 26-40 0z`), '#b8321e') + edge('M400 524H720', 2.5, '#ffd27a')
    + ink('M530 470V400H590V470Z', '#1a1216') + ink('M560 396a36 36 0 1 1-.1 0z', '#7a2416') + ink('M560 402a30 30 0 1 1-.1 0z', '#f0d2a0') + ink('M560 417a15 15 0 1 1-.1 0z', '#b8321e') + edge('M586 408A36 36 0 0 1 584 460', 2)
    + edge('M434 448H686M404 494H716M434 460H686M404 508H716M434 448 404 494M686 448 716 494', 3, '#8a2a1a') + ink('M430 436H438V474H430ZM682 436H690V474H682ZM398 476H408V530H398ZM712 476H722V530H712Z', '#1a1012') + edge('M690 438V472M722 478V528', 1.5)
    + flags(446, 470, 150, -1) + flags(674, 470, 150, 1);

  const poster = (x, y, w, h, tilt) => `<g transform="translate(${x} ${y}) rotate(${tilt})">${ink(`M0 0H${w}V${h}H0Z`, '#e8cf9c')}${ink(`M${w / 2} ${h * .16}a${w * .2} ${w * .2} 0 1 1-.1 0zM${w * .2} ${h * .72}Q${w / 2} ${h * .42} ${w * .8} ${h * .72}Z`, '#3a2018')}${ink(`M${w * .18} ${h * .8}h${w * .64}v2h${-w * .64}zM${w * .18} ${h * .89}h${w * .4}v2h${-w * .4}z`, '#6b4424')}${ink(`M${w * .66} ${h * .84}h${w * .2}v${w * .2}h${-w * .2}z`, '#c43a26')}</g>`;
  const board = ink('M70 622H82V770H70ZM290 622H302V770H290Z', '#1a1012') + ink('M66 640H306V742H66Z', '#3a2016') + ink('M72 646H300V736H72Z', '#5a3420') + edge('M72 668H300M72 692H300M72 714H300', 1.5, '#2a160e')
    + ink(roof(186, 590, 300, 52), INK) + edge('M90 628H282L332 606', 2)
    + poster(88, 652, 46, 66, -3) + poster(146, 650, 56, 78, 2) + poster(214, 654, 40, 56, -2) + poster(258, 658, 34, 48, 4) + edge('M302 628V768', 2) + lantern(52, 640, .8) + lantern(320, 640, .8);

  const stage = ink('M424 904H676L702 946H398Z', 'url(#stone)') + edge('M470 904 452 946M530 904 524 946M590 904 596 946M640 904 658 946M411 924H689', 1.5, '#120a0a', ' opacity=".6"') + ink('M398 946H702V972H398Z', '#2a1a18') + edge('M398 946H702', 2.5, '#ffd27a')
    + ink('M440 806H660V904H440Z', '#2a1210') + ink('M446 806H654V904H446Z', 'url(#curtain)') + ink('M428 800H440V908H428ZM660 800H672V908H660ZM500 800H508V904H500ZM592 800H600V904H592Z', '#1a1012') + edge('M672 806V904M508 806V900M600 806V900', 2)
    + ink(roof(550, 744, 320, 62), INK) + ink(roof(550, 706, 150, 46), INK) + edge('M444 790H656L708 762M506 740H594L618 726', 2)
    + `<g transform="translate(550 856)">${ink('M-4-52 4-52 3 20H-3ZM-14 20H14V26H-14ZM-3 26H3V42H-3Z', '#f0dcc0', ' transform="rotate(42)"')}${ink('M-4-52 4-52 3 20H-3ZM-14 20H14V26H-14ZM-3 26H3V42H-3Z', '#ffbc48', ' transform="rotate(-42)"')}</g>`
    + lantern(470, 806, .7) + lantern(630, 806, .7) + flags(398, 946, 128, -1, '#2f5f50') + flags(702, 946, 128, 1, '#2f5f50');

  const hills = range('a', [[-20, 300], [60, 260], [140, 290], [230, 320], [330, 300], [420, 330], [520, 300], [600, 250], [680, 220], [770, 240]], chance, { rough: .3, trees: { gap: 12, tall: 14 }, wood: '#4a1c18', wet: ['#3c130f', 26] });
  return sheet({
    title: 'The town on a night of contests: gate, ring, board and stage, one street above the other', moon: [520, 250, 168],
    sky: ['#06080d', '#141520', '#3a1d1c', '#7a3420', '#3a1a16', '#120c0d', '#070506'],
    inks: [
      rock('a', '#6a2a1e', '#9a441f', '#c8682c'), rock('s', '#3a1c1a', '#6a2e1c', '#b05524'), rock('t', '#2a161a', '#54261c', '#984620'), rock('u', '#1e1318', '#42201a', '#80391c'),
      linear('v-ink', [0, '#3a2018'], [.3, '#241412'], [1, '#0a0708']),
      linear('rampart', [0, '#6a2418'], [.5, '#40171a'], [1, '#2a1216']), linear('boards', [0, '#7a4a2c'], [1, '#b06a38']), linear('stone', [0, '#5a3a2c'], [1, '#8a5a3c']), linear('curtain', [0, '#7a1e14'], [.6, '#4a120e'], [1, '#2a0c0a']),
    ],
    layers: {
      far: hills + street('s', 390, 34, { fill: '#2a161a', gap: [[20, 360]] }) + stairs(384, 390, 44, 15) + gate,
      mist1: mist(480, 150, .5),
      mid: street('t', 560, 42, { fill: '#1e1318', gap: [[370, 750]] }) + stairs(330, 560, 54, 18) + ring + street('u', 768, 50, { gap: [[20, 350]] }) + stairs(352, 768, 66, 20) + board,
      fire: glow(190, 340, 170) + glow(560, 450, 170) + glow(186, 690, 170) + glow(550, 850, 170),
      mist2: mist(800, 140, .5),
      near: ink('M-20 972H770V1340H-20Z', 'url(#v-ink)') + edge('M-20 972H770', 2, '#ff9a3c', ' opacity=".6"') + edge('M-20 1010H770M-20 1060H770M110 972 60 1010M250 972 226 1010M390 972V1010M530 972 552 1010M670 972 716 1010M160 1010 100 1060M310 1010 294 1060M470 1010 486 1060M620 1010 674 1060M-20 1130H770M-20 1230H770M200 1060 150 1130M384 1060V1130M560 1060 604 1130M90 1130-10 1230M290 1130 250 1230M480 1130 514 1230M680 1130 770 1230M170 1230 90 1334M390 1230V1334M600 1230 680 1334', 2, '#000', ' opacity=".5"') + stage,
    },
  });
}

const places = { 'town-night': town, 'wild-peaks': peaks };
if (process.argv[1] === fileURLToPath(import.meta.url)) for (const [name, paint] of Object.entries(places)) fs.writeFileSync(new URL(`${name}.svg`, import.meta.url), paint());
