import { type Coat, type Figure, figure } from './figure.ts';

/** What a grey part is dyed with. */
const dyes = {
  amber: 'ffa048',
  black: '645c72',
  blue: '6cb4f0',
  brown: 'c88654',
  copper: 'f49c5e',
  gold: 'ffd060',
  iron: 'a09eb0',
  ivory: 'fff4e0',
  jade: '84e6b8',
  leaf: 'aadc5a',
  night: '1b0f0c',
  pink: 'ff9cd4',
  reed: 'f4dcae',
  red: 'ff6446',
  rust: 'bc4634',
  stone: 'c4b6a8',
  teal: '5cc8c8',
  violet: 'b87cf4',
  yellow: 'ffe070',
};
type Dye = keyof typeof dyes;

interface Look {
  /** Behind the collar, where not as the head. */
  collar?: Dye;
  wing?: Dye;
  legs?: Dye;
  /** Lower legs. */
  boots?: Dye;
  jaws?: Dye;
  eyes?: Dye;
  /** Drawn on wings and collar. */
  marks?: ['stripes' | 'spots', Dye];
  /** How much larger a part is than usual, or how broad the whole animal. */
  big?: Partial<Record<'head' | 'jaw' | 'broad', number>>;
  /** Pictures of `ring-worn.mjs`, by where they are worn; some are dyed. */
  worn?: Partial<Record<'hat' | 'mane' | 'back' | 'over' | 'tail' | 'wing' | 'fore2', string>>;
}

/** All crickets by the name of their picture, `Cricket.image`: the colour of the head, and what else tells them apart. */
const looks: Record<string, [Dye, Look]> = {
  aijiaohu: ['amber', { marks: ['stripes', 'night'], big: { broad: 1.2 } }],
  baitouweng: ['ivory', { collar: 'stone', wing: 'stone', worn: { hat: 'hair' } }],
  baozitou: ['yellow', { marks: ['spots', 'night'], worn: { hat: 'cap' } }],
  bingdachong: ['leaf', { marks: ['stripes', 'night'], worn: { hat: 'bandage' }, big: { broad: 0.88 } }],
  caodaogui: ['rust', { worn: { back: 'cleaver' } }],
  caoshangfei: ['leaf', { wing: 'jade', worn: { tail: 'grass' }, big: { broad: 0.82 } }],
  chachihu: ['amber', { marks: ['stripes', 'night'], worn: { wing: 'feather' } }],
  chixiao: ['red', { collar: 'gold', wing: 'red', jaws: 'gold', worn: { mane: 'flames', back: 'sword' } }],
  chiyagui: ['teal', { collar: 'black', wing: 'teal', jaws: 'red', worn: { hat: 'comb' }, big: { jaw: 1.3 } }],
  cuiminggui: ['ivory', { wing: 'black', legs: 'stone', worn: { hat: 'tall', mane: 'tongue' } }],
  cuzhitianzi: ['gold', { collar: 'red', wing: 'gold', jaws: 'gold', worn: { hat: 'emperor' }, big: { broad: 1.1 } }],
  dahongya: ['black', { jaws: 'red', big: { jaw: 1.7 } }],
  dujiaolong: ['blue', { collar: 'teal', worn: { hat: 'unicorn', back: 'ridge' } }],
  feitianyecha: ['blue', { eyes: 'gold', worn: { hat: 'comb', wing: 'bat' } }],
  guijianchou: ['red', { collar: 'rust', wing: 'rust', legs: 'rust', worn: { hat: 'judge', mane: 'beard' } }],
  heixuanfeng: ['black', { eyes: 'amber', worn: { back: 'axes' }, big: { broad: 1.12 } }],
  heiyahuang: ['yellow', { wing: 'brown', jaws: 'black', big: { jaw: 1.5 } }],
  huahuataisui: ['reed', { collar: 'pink', wing: 'violet', legs: 'pink', worn: { hat: 'flower' } }],
  huangxuer: ['stone', { wing: 'brown', legs: 'stone', boots: 'yellow' }],
  huoyansuanni: ['amber', { collar: 'rust', wing: 'rust', eyes: 'red', worn: { mane: 'flames' }, big: { broad: 1.1 } }],
  huoyanwang: ['violet', { collar: 'black', wing: 'black', legs: 'violet', eyes: 'red', worn: { hat: 'king' } }],
  jingmuan: ['brown', { collar: 'brown', wing: 'leaf', worn: { mane: 'palms' } }],
  jintaijianke: ['gold', { collar: 'red', wing: 'gold', worn: { hat: 'bun', back: 'sword' } }],
  jinyanbiao: ['black', { eyes: 'gold', marks: ['stripes', 'gold'] }],
  jixianfeng: ['red', { collar: 'iron', worn: { hat: 'tassel', back: 'flags' } }],
  kangjinlong: ['gold', { wing: 'amber', worn: { hat: 'antlers', mane: 'whiskers', back: 'ridge' } }],
  langlibaitiao: ['ivory', { worn: { back: 'waves' }, big: { broad: 0.88 } }],
  leizhenzi: ['violet', { collar: 'blue', eyes: 'gold', jaws: 'gold', worn: { hat: 'bolts', wing: 'bat' } }],
  lengtouqing: ['jade', { collar: 'leaf', wing: 'leaf', worn: { hat: 'plaster' } }],
  luhuabai: ['ivory', { collar: 'reed', wing: 'reed', legs: 'reed', worn: { mane: 'plumes' } }],
  luoxue: ['blue', { worn: { hat: 'snow', back: 'flake' } }],
  mangdatou: ['copper', { big: { head: 1.55, jaw: 1.3 } }],
  matouqing: ['reed', { collar: 'teal', wing: 'teal', marks: ['spots', 'night'] }],
  meihuachi: ['ivory', { collar: 'black', wing: 'black', marks: ['spots', 'pink'] }],
  pilihuo: ['red', { collar: 'gold', worn: { hat: 'bolts' } }],
  qiepizi: ['violet', { worn: { hat: 'calyx' } }],
  qingmianshou: ['blue', { collar: 'black', wing: 'black', legs: 'black', worn: { back: 'sabre' } }],
  qingyanhu: ['teal', { eyes: 'jade', marks: ['stripes', 'night'] }],
  ruyunlong: ['jade', { collar: 'jade', wing: 'teal', worn: { hat: 'antlers gold', back: 'clouds' } }],
  shenxingtaibao: ['gold', { collar: 'jade', worn: { back: 'charm' }, big: { broad: 0.9 } }],
  shijiangjun: ['stone', { worn: { hat: 'helmet' }, big: { broad: 1.15 } }],
  suoliweng: ['brown', { collar: 'reed', wing: 'reed', worn: { hat: 'straw', tail: 'grass' } }],
  tieluohan: ['iron', { worn: { hat: 'scars', over: 'beads' } }],
  tiemianniu: [
    'iron',
    { collar: 'brown', wing: 'brown', legs: 'brown', worn: { mane: 'horns' }, big: { broad: 1.12 } },
  ],
  tieyilang: ['iron', { collar: 'red', wing: 'iron', worn: { hat: 'helmet', over: 'scales' } }],
  tongjingang: ['copper', { worn: { mane: 'halo', hat: 'crown' } }],
  weihuohu: ['amber', { marks: ['stripes', 'night'], worn: { tail: 'blaze' } }],
  xiekeqing: ['teal', { wing: 'stone', legs: 'teal', worn: { fore2: 'claw' } }],
  xueliqing: ['jade', { worn: { hat: 'snow' } }],
  yetianzi: ['black', { legs: 'violet', worn: { hat: 'crown', back: 'moon' } }],
  yidianhong: ['ivory', { collar: 'ivory', wing: 'black', legs: 'black', worn: { hat: 'dot' } }],
  yijianke: ['iron', { collar: 'blue', worn: { hat: 'straw', back: 'sword' } }],
  yinyangfei: ['ivory', { collar: 'black', wing: 'black', legs: 'ivory', worn: { back: 'poles' } }],
  yiyeqing: ['jade', { worn: { back: 'leafy' } }],
  yiyeqiu: ['brown', { worn: { back: 'maple' } }],
  yizhenfeng: ['jade', { wing: 'ivory', legs: 'ivory', worn: { back: 'wind' } }],
  yuqilin: ['jade', { jaws: 'gold', worn: { hat: 'unicorn', over: 'scales' } }],
  zhensanshan: ['brown', { collar: 'brown', wing: 'gold', legs: 'gold', worn: { back: 'peaks' } }],
  zhiduoxing: ['brown', { collar: 'reed', wing: 'blue', worn: { hat: 'scholar', back: 'star' } }],
  zhuyeqing: ['leaf', { collar: 'jade', worn: { hat: 'bamboo' } }],
  zijinchi: ['violet', { wing: 'gold', legs: 'violet', jaws: 'gold' }],
  ziyihou: ['reed', { collar: 'violet', wing: 'violet', legs: 'violet', worn: { hat: 'noble', back: 'sash' } }],
};

const limbs = ['hind', 'hind2', 'mid', 'mid2', 'fore', 'fore2'];
/** Heads are large, so that they can be told apart in the ring. */
const largeHead = 1.2;

/** The colours and sizes of a look. */
function coat([head, look]: [Dye, Look]): Record<string, Coat> {
  const { collar = head, wing = head, legs = wing, boots = legs, jaws = 'ivory', eyes = 'yellow' } = look;
  const { marks: [, ink] = [], big: { head: size = 1, jaw = 1, broad = 1 } = {}, worn = {} } = look;
  const colours: Record<string, string> = {
    ...Object.fromEntries(limbs.map((name) => [name, dyes[name.endsWith('2') ? boots : legs]])),
    ...{ head: dyes[head], eyes: dyes[eyes], jaw: dyes[jaws], collar: dyes[collar], belly: dyes[wing] },
    ...(!worn.wing && { wing: dyes[wing] }),
    ...(ink && { mark: dyes[ink], over: dyes[ink] }),
  };
  for (const [place, [, dye]] of wornBy(look)) if (dye) colours[place] = dyes[dye];
  const sizes: Record<string, [number, number]> = {};
  for (const name of ['belly', 'collar', 'wing', 'over', 'mark']) sizes[name] = [broad, 1];
  for (const name of ['head', 'eyes', 'mane']) sizes[name] = [largeHead * size, largeHead * size];
  sizes.jaw = [largeHead * jaw, largeHead * jaw];
  const names = Object.keys({ ...colours, ...sizes });
  return Object.fromEntries(names.map((name) => [name, { colour: colours[name], size: sizes[name] }]));
}

/** What a look wears: place, picture and its dye. */
const wornBy = ({ worn = {} }: Look) =>
  Object.entries(worn).map(([place, text]) => [place, text.split(' ') as [picture: string, dye?: Dye]] as const);

/** The pictures of a look: the grey parts, and what it wears. */
function parts(grey: Figure['skins'][string], look: Look) {
  const [pattern] = look.marks ?? [];
  const worn = wornBy(look).map(([place, [picture]]) => [place, grey[picture]]);
  return {
    ...grey,
    ...(pattern && { mark: grey[pattern], over: grey[`${pattern}Over`] }),
    ...Object.fromEntries(worn),
  };
}

/** Crickets seen from above, so that they can turn towards each other: one animal in the coats of all. */
export function crickets(): Figure {
  const source = figure('ring');
  const idle_fight2 = { ...source.clips.idle_fight, loop: false };
  const all: typeof looks = { default: ['amber', {}], ...looks };
  const dress = <T>(make: (look: [Dye, Look]) => T) =>
    Object.fromEntries(Object.entries(all).map(([name, look]) => [name, make(look)]));
  return {
    ...source,
    slots: source.slots.map((slot) => ({ ...slot, mirrored: /L\d?$/.test(slot.name) })),
    skins: dress(([, look]) => parts(source.skins.grey, look)),
    coats: dress(coat),
    clips: { ...source.clips, idle_fight2 },
  };
}
