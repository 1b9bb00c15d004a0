/** True qi: condensed with pills by the odds of the elixir field, put into points, refined into experience. */
import { firstRate } from '../../src/data/bodyPower';
import { decodePropType, type ZhenQiAttrDTO, type ZhenQiDTO } from '../../src/proto/server';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  known,
  long,
  number,
  numberIn,
  type Player,
  spend,
  store,
  sum,
} from '../game';
import { countPower, foresee, gainsOfQi } from '../power';

const pill = 4020230;
const [, duMai] = [5110, 5120];
/** What one of each quality gives when it is refined. */
const expOf = [1, 2, 5, 12, 30];
/** Attack, defence, health, speed: what one of the lowest quality gives in the first realm. */
const worth = [0, 12, 8, 60, 5];
/** What a rank of other properties gives, by their first type: shares of the basic four, other shares, points. */
const worthFrom = [
  [27, 15],
  [firstRate, 6],
  [0, 10],
];

const lastIndex = store(() => ({ value: 0 }));
const levelOf = ({ allinfo }: Player) => allinfo.meridiansInfo!.level ?? 1;
const pointOf = (kind?: number) => Config.Data.MeridiansAcupoint.find(({ itemId }) => itemId === kind);
const isOpen = ({ role }: Player, channel: number) =>
  channel !== duMai || role.base.realmId >= Config.getMeridiansPulse(duMai)!.unlockLevel;

const inPlace = ({ allinfo }: Player, kind?: number) =>
  allinfo.zhenQiList!.find(({ configId, position }) => position && configId === kind);

/** By its score true qi is better than what lies in its point, in power, as the player is now. */
function score(player: Player, list: readonly ZhenQiDTO[]) {
  const powerWith = foresee(player);
  const power = powerWith([]);
  for (const qi of list) {
    const now = inPlace(player, qi.configId);
    const gain = powerWith(gainsOfQi(qi), now && gainsOfQi(now)) - power;
    qi.score = long(number(now?.score) + gain);
  }
}

/** Besides its main attribute it may bring whatever the rules of the store name behind the four basic ones. */
const besides = () => Config.Data.MeridiansMenuPropertyName.map(({ id }) => id).filter((id) => !worth[id] && id);

function condense(player: Player, quality = drawQuality(player)): ZhenQiDTO {
  const { world } = player;
  const { MeridiansAcupoint: points, RealmTable } = Config.Data;
  const open = points.filter(({ meridianId }) => isOpen(player, meridianId));
  const { itemId, fmainAttr } = world.oneOf(open);
  const realm = RealmTable.findIndex(({ id }) => id === player.role.base.realmId) + 1;
  const strength = quality * (1 + realm / 4) * (0.9 + world.random() / 5);
  const attribute = (id: number, of: number): ZhenQiAttrDTO => ({
    propType: decodePropType[id],
    addValue: long(Math.ceil((worth[id] ?? worthFrom.find(([first]) => id >= first)![1]) * of)),
  });
  const more = Math.min(4, Math.floor(world.random() * quality + quality / 3));
  const attrList = Array.from({ length: more }, () => {
    const rank = 1 + Math.floor(world.random() * quality);
    return { ...attribute(world.oneOf(besides()), rank), quality: rank };
  });
  const mainAttrList = attribute(fmainAttr[0], strength);
  return { configId: itemId, quality, reamId: player.role.base.realmId, mainAttrList, attrList };
}

function drawQuality(player: Player) {
  const row = Config.getMeridiansLevel(levelOf(player))!;
  const rates = [row.greenRate, row.blueRate, row.purpleRate, row.orangeRate, row.redRate];
  return player.world.oneOf([1, 2, 3, 4, 5], (quality) => rates[quality - 1]);
}

/** The rules of the player; the elixir field takes in what they leave. */
function isKept(player: Player, qi: ZhenQiDTO) {
  const { quality = 1, isImprove, attrSet = [] } = player.allinfo.meridiansSetting ?? {};
  const { mainAttrList, attrList = [] } = qi;
  const has = ({ propType = 'P_None' }: ZhenQiAttrDTO) =>
    propType === 'P_None' ? attrList.length > 0 : [mainAttrList, ...attrList].some((one) => one?.propType === propType);
  return (
    qi.quality! >= quality ||
    (!!isImprove && number(qi.score) > number(inPlace(player, qi.configId)?.score)) ||
    attrSet.some((wanted) => wanted.isCheck && has(wanted))
  );
}

function keep(player: Player, qi: ZhenQiDTO) {
  qi.index = ++lastIndex(player).value;
  player.allinfo.zhenQiList!.push(qi);
}

function learn(player: Player, refined: readonly ZhenQiDTO[]) {
  const info = player.allinfo.meridiansInfo!;
  let exp = (info.exp ?? 0) + sum(refined.map(({ quality = 1 }) => expOf[quality - 1]));
  let level = levelOf(player);
  for (let need = 0; Config.getMeridiansLevel(level + 1); level++, exp -= need) {
    need = Config.getMeridiansLevel(level)!.exp;
    if (exp < need) break;
  }
  return Object.assign(info, { level, exp: Math.min(exp, Config.getMeridiansLevel(level)!.exp) });
}

const named = ({ allinfo }: Player, index?: number) =>
  allinfo.zhenQiList!.find((qi) => qi.index === index) ?? fail('ErrParam');

function putInPlace(player: Player, qi: ZhenQiDTO) {
  const { meridianId, position } = pointOf(qi.configId)!;
  if (!isOpen(player, meridianId)) fail('ErrParam');
  const before = inPlace(player, qi.configId);
  if (before) Object.assign(before, { position: 0, pulseId: 0 });
  Object.assign(qi, { position, pulseId: meridianId });
  return before && before !== qi ? [qi, before] : [qi];
}

export function start(player: Player) {
  player.allinfo.zhenQiList = [];
  player.allinfo.meridiansInfo = { level: player.isRich ? 3 : 1 };
  player.allinfo.meridiansSetting = { quality: 1 };
  if (!player.isRich) return;
  give(player, [[pill, 100]]);
  for (let i = 0; i < 24; i++) keep(player, condense(player));
  for (const qi of player.allinfo.zhenQiList.slice(0, 8)) {
    score(player, [qi]);
    putInPlace(player, qi);
  }
  score(player, player.allinfo.zhenQiList);
}

export const handlers = {
  meridiansZhenQi(player) {
    const { zhenQiList = [] } = player.allinfo;
    score(player, zhenQiList);
    return { zhenQiList };
  },

  meridiansCondensateGas(player, { num = 1 }) {
    if (num !== 1 && num !== 10) fail('ErrParam');
    const stored = player.allinfo.zhenQiList!.filter(({ position }) => !position).length;
    if (stored >= Config.getMeridiansLevel(levelOf(player))!.maxNum) fail('ErrZhenQiIsFull');
    spend(player, [[pill, num]]);
    const drawn = Array.from({ length: num }, () => condense(player));
    const refined: ZhenQiDTO[] = [];
    score(player, drawn);
    // The last ones may go beyond the brim: nothing that the player wants to keep is lost.
    for (const qi of drawn) {
      if (isKept(player, qi)) keep(player, qi);
      else refined.push(qi);
    }
    const { level, exp } = learn(player, refined);
    return { zhenQiList: drawn, level, exp };
  },

  meridiansPutZhenQi(player, { indexId }) {
    const qi = named(player, indexId);
    score(player, [qi]);
    const zhenQiList = putInPlace(player, qi);
    countPower(player);
    return { zhenQiList };
  },

  meridiansZhenQiDecompose(player, { indexId = [] }) {
    const refined = [...new Set(indexId)].map((index) => named(player, index));
    if (refined.some(({ isLock, position }) => isLock || position)) fail('ErrParam');
    player.allinfo.zhenQiList = player.allinfo.zhenQiList!.filter((qi) => !refined.includes(qi));
    const { level, exp } = learn(player, refined);
    return { indexId: refined.map(({ index }) => index!), level, exp };
  },

  meridiansZhenQiLock(player, { indexId, isLock }) {
    const qi = named(player, indexId);
    qi.isLock = !!isLock;
    return { zhenQiList: qi };
  },

  meridiansSettingSave({ allinfo }, { quality, isImprove, attrSet, isSpeedUp }) {
    allinfo.meridiansSetting = { quality, isImprove, attrSet, isSpeedUp };
    return { quality, isImprove, attrSet, isSpeedUp };
  },
} satisfies Handlers;

export const commands: Record<string, Command> = {
  GmZhenQi: {
    page: '经脉',
    rows: () => [
      {
        name: '添真气',
        tips: '这一品的真气，添十枚',
        param: '5',
        choices: [
          ['良品', '1'],
          ['珍品', '3'],
          ['神品', '5'],
        ],
      },
    ],
    run(player, quality) {
      const wanted = Math.min(Math.max(numberIn(quality), 1), expOf.length);
      const drawn = Array.from({ length: 10 }, () => condense(player, wanted));
      score(player, drawn);
      for (const qi of drawn) keep(player, qi);
    },
  },
  GmDanTian: {
    page: '经脉',
    rows: ({ allinfo }) => [{ name: '丹田', tips: '修到这一重', param: `${allinfo.meridiansInfo?.level ?? 1}` }],
    run(player, level) {
      player.allinfo.meridiansInfo = { level: known(Config.getMeridiansLevel(numberIn(level))).id, exp: 0 };
    },
  },
};
