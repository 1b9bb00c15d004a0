// Paints the places of the other worlds: node worlds.mjs [name …] writes one SVG of 750 x 1334 a place.
import fs from 'node:fs';
import { INK, LIT, EMBER, dice, ridge, line, mass, forest, ink, edge, glow, many, box, round, hall, built, roof } from './ink.mjs';
import { LIGHT, linear, hill } from './scenes.mjs';

const layer = (id, ...inside) => `<g class="l" id="${id}">${inside.join('')}</g>`;
const radial = (id, place, ...list) => `<radialGradient id="${id}"${place}>${list.map(([at, colour, strength]) => `<stop offset="${at}" stop-color="${colour}"${strength === undefined ? '' : ` stop-opacity="${strength}"`}/>`).join('')}</radialGradient>`;
/** The same on both sides of the middle. */
const both = inside => `${inside}<g transform="matrix(-1 0 0 1 750 0)">${inside}</g>`;
const mist = (y, h, strength) => `<g opacity="${strength}"><path fill="url(#fog)" filter="url(#wisp)" d="M0 ${y}h750v${h}H0z"/></g>`;
const SKY = ['#06080d', '#0f131c', '#241a20', '#54231a', '#1a0e0d', '#0a0708'];

const sheet = ({ title, sky = SKY, moon, clouds = [250, 540], under = '', inks, layers }) => `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1334" viewBox="0 0 750 1334" color-interpolation-filters="sRGB">
<!-- ${title}. Layers from back to front: ${Object.keys(layers).join(' ')}; add #far to the address to see one alone. -->
<style>svg:has(.l:target) .l:not(:target){display:none}</style>
<defs>
${linear('sky-ink', ...sky.map((c, i) => [i / (sky.length - 1), c]))}
${LIGHT}
${inks.join('\n')}</defs>
${layer('sky', `<path fill="url(#sky-ink)" d="M0 0h750v1334H0z"/>${under}`)}
${moon ? layer('moon', `<circle cx="${moon[0]}" cy="${moon[1]}" r="${moon[2] * 2}" fill="url(#halo)"/><circle cx="${moon[0]}" cy="${moon[1]}" r="${moon[2]}" fill="url(#molten)"/>`) : ''}
${moon ? layer('clouds', `<path fill="url(#veil)" filter="url(#crust)" d="M0 ${clouds[0]}h750v${clouds[1]}H0z"/>`) : ''}
${Object.entries(layers).map(([id, inside]) => layer(id, inside)).join('\n')}
</svg>
`.replace(/\n+/g, '\n');

/** Somebody who stands, seen against the light: height, and what the arms do. */
function figure(x, y, h, { way = 1, arms = 0, hat = 0 } = {}) {
  const k = h / 100, p = (a, b) => `${round(x + a * k * way)} ${round(y + b * k)}`;
  const head = hat ? `M${p(-15, -86)}Q${p(0, -104)} ${p(15, -86)}L${p(8, -84)}Q${p(8, -74)} ${p(0, -73)} ${p(-8, -74)} ${p(-8, -84)}Z` : `M${p(-7, -90)}Q${p(-7, -99)} ${p(0, -99)}L${p(-1, -104)} ${p(3, -105)} ${p(3, -99)}Q${p(8, -97)} ${p(8, -89)} ${p(7, -80)} ${p(0, -80)} ${p(-7, -80)} ${p(-7, -90)}Z`;
  const arm = arms === 1 ? `M${p(8, -74)}L${p(27, -66)} ${p(38, -80)} ${p(42, -77)} ${p(29, -59)} ${p(10, -62)}Z` : arms === 2 ? `M${p(9, -73)}L${p(20, -50)} ${p(33, -54)} ${p(33, -49)} ${p(18, -43)} ${p(7, -60)}Z` : `M${p(9, -74)}L${p(17, -52)} ${p(14, -36)} ${p(10, -37)} ${p(12, -51)} ${p(6, -62)}Z`;
  return `${head}M${p(-11, -75)}Q${p(0, -82)} ${p(11, -75)}L${p(11, -42)} ${p(18, 0)} ${p(4, 0)} ${p(1, -24)} ${p(-5, 0)} ${p(-18, 0)} ${p(-11, -42)}Z${arm}M${p(-10, -74)}L${p(-18, -54)} ${p(-15, -36)} ${p(-11, -37)} ${p(-13, -52)} ${p(-6, -62)}Z`;
}
/** A paper lantern hanging from (x, y). */
const lantern = (x, y, k = 1) => `<g transform="translate(${x} ${y}) scale(${k})">${glow(0, 32, 74)}${ink('M-1.500-30H1.500V12H-1.500ZM-9 11H9V16H-9ZM-9 45H9V50H-9Z', '#c8904a')}${ink('M-13 16H13Q25 31 13 45H-13Q-25 31-13 16Z', '#b8321e')}${ink('M-6 17H6Q12 31 6 44H-6Q-12 31-6 17Z', '#ffb040', ' opacity=".8"')}${ink('M0 17H4Q9 31 4 44H0Q4 31 0 17Z', '#fff0b0', ' opacity=".9"')}${edge('M-4 50V66M0 50V72M4 50V66', 1.6, '#b8321e')}</g>`;

/** The guild's hall: open towards the moon, with people on its balcony. */
function guildHall() {
  const chance = dice(29);
  const far = ridge([[-20, 600], [60, 560], [130, 520], [190, 556], [250, 630], [330, 668], [420, 660], [500, 640], [560, 560], [600, 500], [640, 520], [700, 560], [770, 540]], .3, chance);
  const near = ridge([[-20, 690], [70, 664], [130, 704], [220, 738], [400, 748], [540, 738], [630, 700], [690, 650], [770, 640]], .22, chance);
  // The frame of the hall: posts, beams, the lattice under the eaves.
  const post = (x, w, top, foot) => ink(`M${x} ${top}H${x + w}V${foot}H${x}Z`, 'url(#post)') + ink(`M${x - 7} ${foot - 22}H${x + w + 7}L${x + w + 12} ${foot}H${x - 12}Z`, '#120c0e') + edge(`M${x + w - 1.5} ${top}V${foot - 22}`, 3, '#ff9a3c', ' opacity=".85"') + edge(`M${x + 1} ${top}V${foot - 22}`, 1.5, '#6a4a40', ' opacity=".6"');
  const lattice = (x, y, w, h) => {
    let d = '';
    for (let i = 0; i <= Math.round(w / 26); i++) { const a = x + i * w / Math.round(w / 26); d += `M${round(a)} ${y}V${y + h}`; }
    for (let i = 1; i < 3; i++) d += `M${x} ${round(y + h * i / 3)}H${x + w}`;
    return edge(d, 3.500, '#1a0f10') + edge(`M${x} ${y + h}H${x + w}`, 2, '#ff9a3c', ' opacity=".7"');
  };
  const bracket = (x, y, k = 1) => `<g transform="translate(${x} ${y}) scale(${k})">${ink('M-44 0H44V10H-44ZM-34 10H34L26 24H-26ZM-22 24H22V34H-22ZM-16 34H16L10 48H-10Z', '#1c1214')}${edge('M-44 10H44M-26 24H26M-22 34H22M-10 48H10', 1.800, '#ff9a3c', ' opacity=".6"')}</g>`;
  const people = [[128, 98, 1, 0], [170, 92, -1, 2], [226, 102, 1, 1, 1], [264, 96, -1, 0], [306, 90, 1, 0], [452, 92, -1, 0, 1], [488, 100, 1, 2], [526, 94, -1, 0], [590, 102, -1, 1], [628, 94, 1, 0, 1]]
    .map(([x, h, way, arms, hat]) => figure(x, 756, h, { way, arms, hat })).join('');
  const rail = ink('M96 722H654V731H96ZM96 748H654V757H96Z', '#1a1012') + ink(many(24, i => box(104 + i * 23.600, 731, 4, 18)), '#1a1012') + edge('M96 722H654', 2, '#ffb45a', ' opacity=".85"');
  const planks = many(15, i => { const x = (i - 7) * 62; return `M${round(375 + x * .72)} 757L${round(375 + x * 3.100)} 1340`; }) + [772, 796, 830, 878, 944, 1036, 1160].map((y, i) => many(8, j => `M${round(-40 + ((j * 113 + i * 57) % 830))} ${y}h${40 + i * 9}`)).join('');
  const floor = ink('M-20 757H770V1340H-20Z', 'url(#floor)') + edge(planks, 2, '#0c0707', ' opacity=".55"') + `<ellipse cx="375" cy="850" rx="330" ry="84" fill="url(#pool)"/><ellipse cx="375" cy="800" rx="190" ry="40" fill="url(#pool)"/>` + edge('M-20 757H770', 2.500, '#ffb45a', ' opacity=".8"');
  // Wares, barrels, racks with finished blades: the hall is a place of work.
  const rack = (x, y) => `<g transform="translate(${x} ${y})">${ink('M-46-96H-40V6H-46ZM40-96H46V6H40ZM-52-70H52V-63H-52ZM-52-24H52V-17H-52Z', '#170e0f')}${[-30, -15, 0, 15, 30].map((a, i) => ink(`M${a - 2.5}-112L${a}-124 ${a + 2.5}-112V-30H${a - 2.5}Z`, 'url(#steel)') + ink(`M${a - 8}-32H${a + 8}V-28H${a - 8}ZM${a - 2}-28H${a + 2}V-6H${a - 2}Z`, i % 2 ? '#8a3a1c' : '#c8904a')).join('')}${edge('M46-96V4M52-70V-63', 2, '#ff9a3c', ' opacity=".8"')}</g>`;
  const barrel = (x, y, k) => `<g transform="translate(${x} ${y}) scale(${k})">${ink('M-26-62H26Q34-31 26 0H-26Q-34-31-26-62Z', 'url(#barrel)')}${ink('M-29-50H29V-44H-29ZM-29-18H29V-12H-29Z', '#17171c')}${ink('M-25-62A25 7 0 0 1 25-62 25 7 0 0 1-25-62Z', '#2a1410')}${edge('M26-60Q33-31 26-2', 2.500, '#ff9a3c', ' opacity=".8"')}</g>`;
  return sheet({
    title: 'The hall of a guild: open towards the moon, its people on the balcony', moon: [375, 500, 232], clouds: [230, 560],
    inks: [
      linear('a-ink', [0, '#6a2a1e'], [.42, '#96401c'], [.7, '#d0662a'], [1, '#d0662a', 0]), linear('b-ink', [0, '#23141a'], [.5, '#4a2019'], [1, '#9a441c', 0]),
      '<linearGradient id="post"><stop stop-color="#120c0f"/><stop offset=".4" stop-color="#2a1614"/><stop offset=".8" stop-color="#5a2216"/><stop offset="1" stop-color="#8a3c1a"/></linearGradient>',
      linear('floor', [0, '#8a4a26'], [.08, '#5a2c1c'], [.3, '#2a1614'], [.6, '#150d0e'], [1, '#0a0708']), linear('steel', [0, '#dcd6d0'], [.5, '#8a8490'], [1, '#6a4a3c']), linear('beam', [0, '#0d0a0d'], [.7, '#1c1214'], [1, '#3a1a14']),
      '<linearGradient id="barrel"><stop stop-color="#1a0f10"/><stop offset=".6" stop-color="#5a3020"/><stop offset="1" stop-color="#8a4a26"/></linearGradient>',
    ],
    layers: {
      far: hill('a', mass(far, 1000), '#3c130f', 30) + ink(forest(far, { gap: 13, tall: 14 }, chance), '#4a1c18') + built(hall(604, 506, 64, { tiers: 3, storey: 17, top: 20, shrink: .8, bays: 3 })),
      mist1: mist(600, 170, .7),
      mid: hill('b', mass(near, 1000), '#0d0a10', 40) + ink(forest(near, { gap: 11, tall: 26, where: p => p[0] < 104 || p[0] > 650 }, chance), '#17121a')
        + ink(people, '#140d10') + rail,
      fire: glow(375, 742, 250) + glow(60, 408, 130) + glow(690, 408, 130),
      near: floor + ink('M-20 0H770V286Q375 246-20 286Z', 'url(#beam)') + edge(many(9, i => `M${round(375 + (i - 4) * 62)} 250L${round(375 + (i - 4) * 128)} 0`) + 'M120 200H630M70 140H680M0 70H750', 7, '#0a0709') + edge(many(9, i => `M${round(379 + (i - 4) * 62)} 250L${round(379 + (i - 4) * 128)} 0`) + 'M120 204H630M70 144H680', 1.500, '#b8501e', ' opacity=".55"') + lattice(96, 262, 558, 50) + ink('M90 250H660V268H90Z', '#170e10') + edge('M90 268H660', 2.500, '#ff9a3c', ' opacity=".75"')
        + both(post(84, 22, 262, 776) + bracket(95, 268, .8) + rack(58, 868))
        + both(post(-8, 44, -20, 1000) + barrel(116, 884, .8)),
      front: both(lantern(140, 318, .92) + lantern(60, 372, 1.1)),
    },
  });
}

/** A ring for crickets, from above: the moon lies on the table, and they fight on it. */
function cricketRing() {
  const [x, y, r] = [375, 656, 302], ringed = (radius, width, colour, more = '') => `<circle cx="${x}" cy="${y}" r="${radius}" fill="none" stroke="${colour}" stroke-width="${width}"${more}/>`;
  const at = (angle, far) => [round(x + far * Math.cos(angle * Math.PI / 180)), round(y + far * Math.sin(angle * Math.PI / 180))];
  const grain = many(46, i => { const gy = i * 30 + (i * 37) % 17; return `M-10 ${gy}Q${180 + (i * 53) % 120} ${gy + (i % 5 - 2) * 9} ${375} ${gy + (i % 3 - 1) * 6}T760 ${gy + (i % 4 - 1.500) * 8}`; });
  const boards = 'M0 196H750M0 428H750M0 664H750M0 900H750M0 1132H750';
  /** A key pattern round the bowl. */
  const keys = many(48, i => { const a = i * 7.500, p = (da, far) => at(a + da, far).join(' '); return `M${p(-2.600, 323)}L${p(-2.600, 337)} ${p(2.200, 337)} ${p(2.200, 328)} ${p(-.6, 328)} ${p(-.6, 332)}`; });
  /** Where others have scratched before. */
  const marks = many(15, i => { const a = i * 137.5, far = 90 + (i * 53) % 180, [mx, my] = at(a, far), turn = (i * 71) % 180; return [0, 7, 14].map(d => { const c = Math.cos(turn * Math.PI / 180), w = Math.sin(turn * Math.PI / 180), q = (u, v) => `${round(mx + u * c - v * w)} ${round(my + u * w + v * c)}`; return `M${q(-13 + d / 3, d)}Q${q(0, d - 5)} ${q(13 + d / 3, d)}`; }).join(''); });
  // What lies and leans at the edge of the table, lit by the ring.
  const turned = (px, py, a, k, inside) => `<g transform="translate(${px} ${py}) rotate(${a}) scale(${k})">${inside}</g>`;
  const hand = ink('M-30 150Q-40 60-26 30-30 6-20-6-14-20-8-6L-4 22-4-22Q2-36 10-22L12 20 16-18Q24-30 30-16L28 26 34-4Q44-14 46 2L42 44Q58 30 62 40 60 62 40 84 36 110 40 150Z', 'url(#skin)') + edge('M-4 22V30M12 20V30M28 26V36M-8 70Q12 82 32 68', 3, '#2a120c', ' opacity=".6"') + edge('M-20-8Q-14-20-8-6M-4-22Q2-36 10-22M16-18Q24-30 30-16M34-4Q44-14 46 2', 3, '#ffb45a')
    + ink('M-52 118Q6 92 66 118L80 260H-66Z', 'url(#sleeve)') + edge('M-52 118Q6 92 66 118', 4, '#c8904a');
  const stalk = edge('M6-18Q-6-80-40-132', 4, '#b8a060') + edge('M-40-132Q-54-152-52-170M-40-132Q-46-156-62-160M-40-132Q-38-154-38-172', 2.500, '#f0dc9c');
  const cup = `${ink('M0-46a46 46 0 1 1-.1 0z', '#1a1012')}${ink('M0-40a40 40 0 1 1-.1 0z', 'url(#glaze)')}${ink('M0-30a30 30 0 1 1-.1 0z', '#3a1a0c')}${ink('M4-24a22 22 0 1 1-.1 0z', '#8a4a1c')}${ink('M8-18q10 4 12 14', 'none')}${edge('M8-16Q18-10 20 2', 3, '#ffd27a', ' opacity=".8"')}${edge('M-28-28A40 40 0 0 1 28-28', 3, '#ffb45a')}`;
  const coins = many(6, i => turned((i * 31) % 74 - 34, (i * 47) % 60 - 28, i * 40, 1, `${ink('M0-17a17 17 0 1 1-.1 0z', '#5a3414')}${ink('M0-16a15 15 0 1 1-.1 0z', '#d89a44')}${ink('M-5-5H5V5H-5Z', '#3a1c0c')}${edge('M-9-11A14 14 0 0 1 9-11', 2, '#ffe9a8')}`));
  const gourd = ink('M0-62Q12-62 12-46 30-36 26-14 50 6 42 40 26 66 0 66-26 66-42 40-50 6-26-14-30-36-12-46-12-62 0-62Z', 'url(#gourd)') + ink('M-14-16Q0-8 14-16L16-6Q0 2-16-6Z', '#b8321e') + ink('M-6-76H6V-60H-6Z', '#3a1c10') + edge('M26-14Q50 6 42 40 26 66 0 66', 3, '#ffb45a') + edge('M-20 14Q-28 30-18 44', 4, '#ffe0a0', ' opacity=".5"');
  const lid = `${ink('M0-58a58 58 0 1 1-.1 0z', '#140d0f')}${ink('M0-54a54 54 0 1 1-.1 0z', 'url(#clay)')}${edge('M0-38a38 38 0 1 1-.1 0zM0-22a22 22 0 1 1-.1 0z', 2.500, '#1a0e0c', ' opacity=".8"')}${ink('M0-10a10 10 0 1 1-.1 0z', '#c8904a')}${edge('M-40-36A54 54 0 0 1 40-36', 3, '#ffb45a')}`;
  return sheet({
    title: 'The ring of the crickets, from above: the moon lies on a table, and they fight on it', sky: ['#150d0d', '#1f1211', '#2a1612', '#1f1211', '#120b0c'],
    under: edge(grain, 5, '#000', ' opacity=".2"') + edge(boards, 4, '#080506', ' opacity=".8"') + edge(boards.replace(/M0 (\d+)/g, (_, n) => `M0 ${+n + 3}`), 1.500, '#8a4a2a', ' opacity=".4"') + `<circle cx="${x}" cy="${y}" r="620" fill="url(#lamp)"/>`,
    inks: [
      radial('lamp', '', [.4, '#ff8a3a', .5], [.62, '#b8481c', .24], [1, '#5a1a10', 0]),
      radial('ground', ' cx=".5" cy=".5" r=".5"', [0, '#ffc468'], [.34, '#f29a3e'], [.7, '#d4662a'], [.92, '#9a3c1a'], [1, '#5a2012']),
      radial('hollow', '', [.8, '#2a0c08', 0], [.94, '#2a0c08', .5], [1, '#1a0806', .95]),
      linear('bowl', [0, '#5a5c66'], [.3, '#2a2a30'], [.7, '#1d1719'], [1, '#5a2a1a']), linear('skin', [0, '#8a4a30'], [.45, '#4a241c'], [1, '#1f1011']), linear('sleeve', [0, '#5a1a14'], [.4, '#2a0f0f'], [1, '#120a0b']),
      linear('glaze', [0, '#8ac0a4'], [1, '#2a4a40']), linear('gourd', [0, '#f0b860'], [.5, '#b8702c'], [1, '#4a2412']), radial('clay', '', [0, '#8a5a3c'], [.7, '#5a3424'], [1, '#2a1814']),
      `<clipPath id="inside"><circle cx="${x}" cy="${y}" r="${r}"/></clipPath>`,
    ],
    layers: {
      moon: `<circle cx="${x}" cy="${y + 14}" r="368" fill="#000" opacity=".55" filter="url(#soft)"/><circle cx="${x}" cy="${y}" r="352" fill="url(#bowl)"/>${ringed(351, 2.500, '#9aa0ac', ' opacity=".6"')}<circle cx="${x}" cy="${y}" r="313" fill="#120a0a"/><circle cx="${x}" cy="${y}" r="${r}" fill="url(#ground)"/>`,
      clouds: `<g clip-path="url(#inside)"><path fill="url(#veil)" filter="url(#crust)" d="M0 330h750v660H0z" opacity=".8"/><path fill="#3c130f" filter="url(#wisp)" d="M0 330h750v660H0z" opacity=".28"/></g>`,
      far: edge(marks, 3, '#6a2410', ' opacity=".5"') + ringed(120, 2.500, '#7a2c12', ' opacity=".5" stroke-dasharray="30 12"') + `<circle cx="${x}" cy="${y}" r="${r}" fill="url(#hollow)"/>` + ringed(r, 4, '#ffcf7a', ' opacity=".9"') + ringed(313, 3, '#0a0607') + edge(keys, 2.200, '#c8904a', ' opacity=".85"') + ringed(318, 2, '#c8904a') + ringed(342, 2, '#c8904a'),
      fire: glow(x, y, 330),
      near: turned(22, 340, 136, .82, hand) + turned(24, 980, 42, .84, stalk + hand) + turned(730, 336, -136, .82, stalk + hand) + turned(722, 978, -40, .84, hand)
        + turned(66, 226, 0, .9, cup) + turned(678, 214, 0, 1, coins) + turned(88, 1120, 24, .8, gourd) + turned(672, 1122, 0, .86, lid),
    },
  });
}

/** The gate of the bronze men: behind it, rows of eyes. The door itself is a figure of its own, 420 wide, on the line y = 850. */
function bronzeGate() {
  const chance = dice(47);
  const hills = ridge([[-20, 330], [60, 290], [150, 330], [260, 360], [420, 350], [540, 320], [640, 270], [770, 300]], .3, chance);
  const guard = (x, y, k, flip = 1) => `<use href="#guard" transform="matrix(${flip * k} 0 0 ${k} ${x} ${y})"/>`;
  const man = `<g id="guard">${ink('M-26 0H26V-10H-26ZM-22-10H22V-16H-22Z', '#0d0c0c')}${ink('M-12-16-16-60-21-64-20-108-12-122-6-126H6L12-122 20-108 21-64 16-60 12-16H3L0-56-3-16Z', 'url(#bronze)')}${ink('M-20-108-28-78-24-56-12-50-4-58-8-64-17-66-19-78-13-92ZM20-108 28-78 24-56 12-50 4-58 8-64 17-66 19-78 13-92Z', 'url(#bronze)')}${ink('M-8-62Q0-68 8-62 10-54 0-50-10-54-8-62Z', 'url(#bronze)')}${ink('M-9-126Q-13-150 0-152 13-150 9-126 6-116 0-116-6-116-9-126ZM-5-152H5L3-161H-3Z', 'url(#bronze)')}${ink('M-8-138-1-134-6-131ZM8-138 1-134 6-131Z', '#fff3c4')}${ink('M-15-100Q0-90 15-100L14-92Q0-82-14-92ZM-16-48H16V-41H-16ZM-4-41H4L6-20H-6Z', '#2f6f5c')}${edge('M20-106 27-78 23-57 13-51M12-44 11-18M9-146Q12-138 8-126', 1.800)}${edge('M-6-122Q0-118 6-122M-13-86H-4M13-86H4M-10-76H10', 1.400, '#1a120c', ' opacity=".7"')}</g>`;
  const ranked = [[352, 712, .4], [398, 712, .4], [322, 742, .64], [428, 742, .64], [276, 776, .96], [474, 776, .96], [212, 832, 1.400], [538, 832, 1.400]];
  const eyes = ranked.map(([x, y, k]) => `<g transform="matrix(${k} 0 0 ${k} ${x} ${round(y - 135 * k)})"><ellipse rx="26" ry="16" fill="url(#fire)" opacity=".7"/>${ink('M-10-4-1 1-7 4ZM10-4 1 1 7 4Z', '#ffe2a0')}</g>`).join('');
  const ranks = ranked.map(([x, y, k]) => `<use href="#guard" transform="matrix(${k} 0 0 ${k} ${x} ${y})" opacity="${round(.16 + k * .16)}"/>`).join('');
  const bricks = many(15, i => { const y = 372 + i * 33; return `M-10 ${y}H760` + many(12, j => `M${j * 68 + (i % 2) * 34 - 10} ${y}v33`); });
  const plate = (x, y, w, h) => ink(`M${x} ${y}H${x + w}V${y + h}H${x}Z`, 'url(#patina)') + edge(`M${x + 7} ${y + 7}H${x + w - 7}V${y + h - 7}H${x + 7}Z`, 2.500, '#8a6a3a') + ink(many(4, i => `M${x + (i % 2 ? w - 14 : 14)} ${y + (i > 1 ? h - 14 : 14) - 5}a5 5 0 1 1-.1 0z`), '#c8904a');
  const brazier = (x, y, k = 1) => `<g transform="translate(${x} ${y}) scale(${k})">${ink('M-4-70H4L6-8 18 0H-18L-6-8ZM-40-96H40L26-70H-26Z', '#120d0d')}${ink('M-34-92H34L24-74H-24Z', 'url(#patina)')}${edge('M-40-96H40', 3, '#ffb45a')}${ink('M0-170Q10-140 26-128 38-112 26-98H-26Q-38-112-24-128-20-116-12-116-12-140 0-170Z', '#ff8a2c')}${ink('M2-140Q10-122 16-114 18-102 8-98H-12Q-18-108-10-116-6-108-2-110-4-124 2-140Z', '#fff0b8')}</g>`;
  return sheet({
    title: 'The gate of the bronze men: behind it, rows of eyes', sky: ['#060a0d', '#0d161c', '#1a2226', '#4a2a1e', '#14100e', '#080706'], moon: [375, 262, 190], clouds: [60, 420],
    inks: [
      linear('a-ink', [0, '#2a1c1c'], [.4, '#4a2419'], [.8, '#8a3f1c'], [1, '#8a3f1c', 0]), linear('wall', [0, '#16201f'], [.4, '#1e2a27'], [.8, '#3a2a1e'], [1, '#1a1310']),
      '<linearGradient id="bronze" x1=".1" x2="1" y2=".3"><stop stop-color="#2a1a10"/><stop offset=".35" stop-color="#7a5228"/><stop offset=".6" stop-color="#b8803c"/><stop offset="1" stop-color="#4a2e16"/></linearGradient>',
      linear('patina', [0, '#3a5a50'], [.5, '#24403a'], [1, '#4a3420']), radial('deep', ' cy=".62" r=".75"', [0, '#2a1a12'], [.5, '#120c0b'], [1, '#060505']), linear('stone', [0, '#6a4a30'], [.3, '#3a2a20'], [1, '#0d0a09']),
    ],
    layers: {
      far: hill('a', mass(hills, 760), '#120c0f', 30) + ink(forest(hills, { gap: 12, tall: 20 }, chance), '#14100f'),
      mid: `<defs>${man}</defs>` + ink('M-20 352H770V862H-20Z', 'url(#wall)') + edge(bricks, 2.500, '#080b0b', ' opacity=".65"') + ink('M-20 340H770V362H-20Z', '#0d1110') + edge('M-20 362H770', 2.500, '#c8702c', ' opacity=".7"')
        + plate(18, 390, 96, 130) + plate(636, 390, 96, 130)
        + ink('M138 300H612V856H138Z', '#0d0c0c') + ink('M165 312H585V852H165Z', 'url(#deep)') + edge('M165 852 330 700V560L165 330M585 852 420 700V560L585 330M330 560H420M330 700H420', 2, '#5a3a20', ' opacity=".5"') + ranks + eyes
        + ink('M138 300H165V856H138ZM585 300H612V856H585Z', 'url(#patina)') + edge('M165 312V852M612 312V852', 2.500, '#ffb45a', ' opacity=".8"') + edge('M146 320V840M593 320V840', 2, '#8a6a3a')
        + ink(roof(375, 196, 640, 116), '#101615') + ink('M110 286H640V312H110Z', '#1a1512') + ink(many(22, i => `M${118 + i * 24} 290h14v16h-14z`), '#3a5a50') + edge('M110 312H640M124 286H626', 3, '#ff9a3c', ' opacity=".85"') + edge(many(27, i => `M${180 + i * 15} 214L${110 + i * 20.400} 278`), 2, '#2a3a36', ' opacity=".9"'),
      fire: glow(92, 740, 210) + glow(658, 740, 210),
      near: ink('M120 850H630L660 876H90ZM90 876H660L696 906H54ZM-20 906H770V1340H-20Z', 'url(#stone)') + edge('M120 850H630M90 876H660M54 906H696', 3, '#ffb45a', ' opacity=".75"') + edge('M-20 962H770M-20 1040H770M-20 1150H770M180 906 130 962M375 906V962M570 906 620 962M250 962 200 1040M500 962 550 1040M110 1040 30 1150M375 1040V1150M640 1040 720 1150', 2.500, '#000', ' opacity=".5"') + '<ellipse cx="375" cy="930" rx="360" ry="60" fill="url(#pool)"/>'
        + guard(52, 912, 2.500) + guard(698, 912, 2.500, -1) + brazier(134, 916, .9) + brazier(616, 916, .9),
    },
  });
}

/** A street on the night of the lions: roofs on both sides, lanterns across, and everybody is out. */
function lionStreet() {
  const chance = dice(83);
  const hills = ridge([[-20, 620], [90, 580], [200, 620], [320, 660], [440, 650], [560, 610], [660, 580], [770, 600]], .26, chance);
  const house = (x, y, w, tiers, fill) => built(hall(x, y, w, { tiers, storey: w * .24, top: w * .2, bays: 5, shrink: .82 }), { fill, edge: 2 });
  const rope = (x1, y1, x2, y2, sag, n) => { const at = t => [round(x1 + (x2 - x1) * t), round(y1 + (y2 - y1) * t + 4 * sag * t * (1 - t))]; return edge(`M${x1} ${y1}Q${(x1 + x2) / 2} ${round((y1 + y2) / 2 + sag * 2)} ${x2} ${y2}`, 2.500, '#1a0f10') + many(n, i => { const [x, y] = at((i + .5) / n); return lantern(x, y + 8, .5 + .12 * (i % 2)); }); };
  const crowd = (y, h, n, fill, seed) => ink(many(n, i => figure(round((i + .5) * 790 / n - 20 + (i * seed) % 17), y + (i * 7) % 12, h * (.86 + (i * seed % 9) / 30), { way: i % 2 ? 1 : -1, arms: (i * seed) % 3, hat: i % 4 === 1 })), fill);
  const rockets = many(16, i => { const a = i * 22.500 * Math.PI / 180, r = i % 2 ? 62 : 46; return `M${round(610 + 14 * Math.cos(a))} ${round(232 + 14 * Math.sin(a))}L${round(610 + r * Math.cos(a))} ${round(232 + r * Math.sin(a))}`; }) + many(14, i => { const a = i * 25.700 * Math.PI / 180, r = i % 2 ? 46 : 34; return `M${round(126 + 10 * Math.cos(a))} ${round(300 + 10 * Math.sin(a))}L${round(126 + r * Math.cos(a))} ${round(300 + r * Math.sin(a))}`; });
  return sheet({
    title: 'A street on the night of the lions: lanterns across, and everybody is out', moon: [375, 420, 250], clouds: [150, 560],
    inks: [linear('a-ink', [0, '#5a211b'], [.4, '#8a3519'], [.8, '#c8602a'], [1, '#c8602a', 0]), linear('way', [0, '#8a4a26'], [.2, '#4a251a'], [.7, '#1a0f0e'], [1, '#0a0708'])],
    layers: {
      far: hill('a', mass(hills, 1000), '#3c130f', 30) + ink(forest(hills, { gap: 13, tall: 13 }, chance), '#4a1c18') + house(200, 800, 150, 2, '#2a161a') + house(556, 800, 150, 2, '#2a161a') + house(375, 800, 130, 3, '#241418'),
      mist1: mist(700, 150, .6),
      mid: house(60, 900, 300, 3, '#1c1217') + house(692, 900, 300, 3, '#1c1217') + edge(rockets, 3.500, '#ffd27a', ' opacity=".9"') + crowd(924, 76, 17, '#1a0f12', 5),
      fire: glow(375, 860, 300) + glow(90, 760, 170) + glow(660, 760, 170) + glow(610, 232, 90) + glow(126, 300, 70),
      near: ink('M-20 912H770V1340H-20Z', 'url(#way)') + rope(-10, 520, 760, 500, 70, 9) + rope(-10, 660, 760, 690, 52, 7) + crowd(1010, 128, 12, '#100a0c', 7),
    },
  });
}

/** A garden wall with a round gate: the moon stands in it, and a boat waits. */
function moonGate() {
  const chance = dice(61), [cx, cy, r] = [375, 560, 236];
  const far = ridge([[-20, 600], [90, 560], [190, 600], [290, 650], [400, 664], [500, 640], [590, 590], [680, 560], [770, 580]], .3, chance);
  const shine = many(26, i => { const y = 690 + i * 5.200, w = chance(14, 50) + i; return `M${round(375 + chance(-90, 90) - w)} ${round(y)}q${round(w)} -2.500 ${round(w * 2)} 0-${round(w)} 2.500-${round(w * 2)} 0z`; });
  const boat = `<g transform="translate(438 742)">${ink('M-74 0Q0 22 80-6L66 18Q0 30-58 18ZM-26 6V-26Q2-48 34-28V8Z', '#120c10')}${ink('M-18 2V-20Q2-34 26-22V4Z', '#5a2a18')}${edge('M-58 18Q0 30 66 18M-26-26Q2-48 34-28', 2.500)}${ink('M46-2V-42H49V-2ZM42-44H54V-28H42Z', LIT)}${glow(48, -34, 56)}</g>`;
  const tiles = y => ink(`M-20 ${y - 30}Q375 ${y - 44} 770 ${y - 30}V${y + 8}H-20Z`, '#16161c') + edge(many(40, i => `M${i * 20 - 10} ${y - 34}V${y + 6}`), 3, '#0a0a0e') + ink(many(40, i => `M${i * 20 - 10} ${y + 10}a9 9 0 1 1 19 0z`), '#2a2228') + edge(`M-20 ${y + 12}H770`, 2.500, '#ff9a3c', ' opacity=".7"');
  const ring = (radius, width, colour, more = '') => `<circle cx="${cx}" cy="${cy}" r="${radius}" fill="none" stroke="${colour}" stroke-width="${width}"${more}/>`;
  const bough = (x, y, flip) => `<g transform="matrix(${flip} 0 0 1 ${x} ${y})">${edge('M0 0Q60 30 96 84 120 124 176 138M60 34Q108 20 140 34M96 84Q104 124 92 160', 7, '#160c0e')}${edge('M96 84Q120 124 176 138', 4, '#160c0e')}${ink(many(22, i => { const t = i / 21, bx = 24 + t * 150 + chance(-16, 16), by = 14 + t * 118 + chance(-22, 26); return `M${round(bx)} ${round(by)}q-9-9 0-12 9 3 0 12 10-6 13 2 0 9-13-2 6 10-2 12-9-3 2-12-10 6-12-3 4-8 12 3z`; }), '#e8604a')}${ink(many(12, i => { const t = i / 11, bx = 40 + t * 130 + chance(-14, 14), by = 26 + t * 100 + chance(-16, 20); return `M${round(bx)} ${round(by)}a3 3 0 1 1-.1 0z`; }), '#ffe2a0')}</g>`;
  const stand = (x, k) => `<g transform="translate(${x} 936) scale(${k})">${glow(0, -110, 110)}${ink('M-30 0H30L22-14H12V-74H22V-86H-22V-74H-12V-14H-22ZM-24-86V-128H24V-86ZM-44-128Q-14-138 0-158 14-138 44-128Z', '#17121a')}${ink('M-16-92V-122H16V-92Z', LIT)}${edge('M42-128Q14-138 2-156M24-86V-126M13-74V-16', 2.500)}</g>`;
  return sheet({
    title: 'A round gate in a garden wall: the moon stands in it, and a boat waits', moon: [cx, 520, 176], clouds: [300, 420],
    inks: [linear('a-ink', [0, '#5a211b'], [.42, '#8a3519'], [.62, '#c8602a'], [1, '#c8602a', 0]), linear('water', [0, '#a04a20'], [.3, '#5a2418'], [1, '#1a0f12']), linear('plaster', [0, '#241a1c'], [.35, '#4a2c24'], [.7, '#6a3a28'], [1, '#2a1814']), linear('path', [0, '#7a4a30'], [.16, '#3a2420'], [.5, '#170f10'], [1, '#0a0708'])],
    layers: {
      far: hill('a', mass(far, 1000), '#3c130f', 30) + ink(forest(far, { gap: 12, tall: 15 }, chance), '#4a1c18') + built(hall(262, 668, 76, { tiers: 2, storey: 20, top: 22, bays: 3 })) + ink('M0 684H750V830H0Z', 'url(#water)') + ink(shine, '#ffbc48', ' opacity=".65"') + boat,
      mist1: mist(620, 120, .6),
      mid: `<path fill-rule="evenodd" fill="url(#plaster)" filter="url(#wash)" d="M-20 236H770V900H-20ZM${cx} ${cy - r}a${r} ${r} 0 1 0 .1 0z"/>` + ring(r + 12, 26, '#1d1719') + ring(r + 25, 2.500, '#c8904a', ' opacity=".8"') + ring(r, 3.500, '#ffb45a') + ink(many(24, i => { const a = i * 15 * Math.PI / 180; return `M${round(cx + (r + 4) * Math.cos(a))} ${round(cy + (r + 4) * Math.sin(a))}L${round(cx + (r + 22) * Math.cos(a))} ${round(cy + (r + 22) * Math.sin(a))}l1.500 1.500z`; }), '#c8904a') + tiles(236),
      fire: glow(cx, 640, 260),
      near: ink('M-20 866H770V1340H-20Z', 'url(#path)') + ink('M210 800H540L580 866H170Z', 'url(#path)') + edge('M210 800H540M190 832H560M170 866H580', 2.500, '#ffb45a', ' opacity=".75"') + edge('M-20 930H770M-20 1010H770M-20 1130H770M170 866 110 930M375 866V930M580 866 640 930M240 930 180 1010M510 930 570 1010M90 1010-10 1130M375 1010V1130M660 1010 760 1130', 2.500, '#000', ' opacity=".5"') + stand(76, 1) + stand(674, 1),
      front: bough(-10, 250, 1) + bough(760, 226, -1),
    },
  });
}

/** A mountain top above the clouds, where two old men play: their table is the rock. */
function stonePeak() {
  const chance = dice(97);
  const far = ridge([[-20, 560], [50, 500], [90, 540], [150, 620], [220, 660], [330, 690], [440, 684], [530, 640], [590, 560], [630, 520], [680, 560], [770, 600]], .36, chance);
  const mid = ridge([[-20, 700], [60, 660], [110, 700], [180, 780], [300, 820], [450, 816], [560, 770], [640, 700], [700, 680], [770, 700]], .3, chance);
  const ledge = ridge([[-20, 1020], [80, 1000], [200, 1010], [330, 1022], [470, 1020], [600, 1006], [700, 1000], [770, 1010]], .05, chance);
  const sage = (x, y, k, way, tall) => { const p = (a, b) => `${round(x + a * k * way)} ${round(y + b * k)}`; return ink(`M${p(-8, -108)}Q${p(-8, -120)} ${p(2, -120)}L${p(0, -130)} ${p(7, -131)} ${p(7, -120)}Q${p(15, -115)} ${p(13, -104)} ${p(14, -98)} ${p(10, -96)}L${p(14, -66)} ${p(4, -92)}Q${p(-8, -96)} ${p(-8, -108)}ZM${p(-16, -88)}Q${p(0, -98)} ${p(14, -88)}L${p(22, -40)}Q${p(50, -30)} ${p(58, -8)}L${p(56, 2)} ${p(-44, 2)}Q${p(-40, -30)} ${p(-24, -44)}Z`, '#100b0f') + ink(`M${p(10, -84)}L${p(40, -62)} ${p(tall ? 62 : 54, tall ? -84 : -46)} ${p(tall ? 68 : 60, tall ? -80 : -42)} ${p(42, -48)} ${p(8, -60)}Z`, '#100b0f') + edge(`M${p(13, -116)}Q${p(15, -104)} ${p(10, -96)}L${p(14, -66)}M${p(14, -88)}L${p(40, -64)} ${p(tall ? 62 : 54, tall ? -84 : -46)}M${p(22, -40)}Q${p(50, -30)} ${p(58, -8)}`, 2.500, '#ffb45a'); };
  const bowl = (x, y, k, light) => `<g transform="translate(${x} ${y}) scale(${k})">${ink('M-40-22Q-42 16 0 20 42 16 40-22Z', 'url(#clay)')}<ellipse cy="-22" rx="40" ry="12" fill="#120b0c"/>${many(7, i => `<ellipse cx="${round(-24 + i * 8)}" cy="${round(-24 + (i * 5) % 7 - 3)}" rx="9" ry="5" fill="${light ? '#f0e2c4' : '#3a3a44'}" stroke="#120b0c" stroke-width="1.500"/>`)}${edge('M-38-12Q-30 14 0 18 30 14 38-12', 2.500, '#ffb45a', ' opacity=".8"')}</g>`;
  const pine = (x, y, flip) => `<g transform="matrix(${flip} 0 0 1 ${x} ${y})">${edge('M-10 260Q30 200 20 120 60 60 150 40M22 130Q70 130 110 150M40 80Q30 30 60-10', 12, '#0d0a0e')}${ink(many(46, i => { const [bx, by] = [[150, 40], [110, 150], [60, -10], [90, 56], [70, 136]][i % 5], px = bx + chance(-46, 46), py = by + chance(-16, 12); return `M${round(px - 26)} ${round(py)}Q${round(px)} ${round(py - 20)} ${round(px + 26)} ${round(py)}Q${round(px)} ${round(py + 7)} ${round(px - 26)} ${round(py)}Z`; }), '#12100f')}</g>`;
  return sheet({
    title: 'A mountain top above the clouds, where two old men play', moon: [375, 420, 226], clouds: [160, 540],
    inks: [linear('a-ink', [0, '#5a211b'], [.42, '#8a3519'], [.62, '#c8602a'], [1, '#c8602a', 0]), linear('b-ink', [0, '#17121a'], [.42, '#3a1a1c'], [.75, '#8a3a1c', 0]), linear('rock', [0, '#6a3a24'], [.08, '#2a1816'], [.4, '#140d0e'], [1, '#0a0708']), linear('clay', [0, '#8a5a3c'], [.5, '#4a2a1e'], [1, '#1c100e'])],
    layers: {
      far: hill('a', mass(far, 1000), '#3c130f', 30) + ink(forest(far, { gap: 12, tall: 15 }, chance), '#4a1c18'),
      mist1: mist(650, 190, .9),
      mid: hill('b', mass(mid, 1100), '#0d0a10', 44) + ink(forest(mid, { gap: 12, tall: 26, where: p => p[0] < 190 || p[0] > 590 }, chance), '#17121a'),
      fire: glow(375, 1080, 260),
      mist2: mist(800, 210, 1),
      near: ink(mass(ledge, 1340), 'url(#rock)') + edge(line(ledge), 2.500, '#ffb45a', ' opacity=".7"') + '<ellipse cx="375" cy="1130" rx="300" ry="46" fill="url(#pool)"/>'
        + ink('M276 1096H474L492 1126H258ZM272 1126H478V1158H272Z', '#1d1315') + edge('M276 1096H474L492 1126H258Z', 2.500, '#c8904a') + edge(many(6, i => `M${296 + i * 32} 1098L${286 + i * 36} 1124`) + 'M270 1106H480M264 1115H486', 1.500, '#8a5a34') + ink(many(9, i => `M${300 + (i * 47) % 160} ${1103 + (i * 7) % 18}a5 3 0 1 1-.1 0z`), '#f0e2c4')
        + sage(176, 1166, 1.350, 1, true) + sage(574, 1166, 1.350, -1, false) + bowl(278, 1180, .6, true) + bowl(474, 1180, .6, false),
      front: pine(-20, 300, 1) + pine(770, 340, -1),
    },
  });
}

const places = { 'stone-peak': stonePeak, 'moon-gate': moonGate, 'lion-street': lionStreet, 'bronze-gate': bronzeGate, 'cricket-ring': cricketRing, 'guild-hall': guildHall };
const wanted = process.argv.slice(2);
for (const [name, paint] of Object.entries(places)) if (!wanted.length || wanted.includes(name)) fs.writeFileSync(new URL(`${name}.svg`, import.meta.url), paint());
