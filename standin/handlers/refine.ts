/** Refining: the places of the gear take turns, and all together rise by a star. */
import { decodePropType } from '../../src/proto/server';
import { type Command, Config, fail, type Handlers, known, numberIn, type Player, spend } from '../game';
import { countPower } from '../power';

const places = 12;

function infoOf({ allinfo }: Player) {
  allinfo.equipRefineInfo ??= {};
  const info = allinfo.equipRefineInfo;
  info.equipList ??= [];
  info.lvIds ??= [];
  info.level ??= 0;
  info.position ??= 1;
  return info as Required<typeof info>;
}

const levelOf = (player: Player, place: number) =>
  infoOf(player).equipList.find(({ position }) => position === place)?.lv ?? 0;

const nextStar = (player: Player) => Config.getEquipJLUp(infoOf(player).level + 1);

const isRipe = (player: Player) => levelOf(player, places) >= (nextStar(player)?.upGradeLevelLimit ?? Infinity);

/** All places at this level. */
function level(player: Player, lv: number) {
  const info = infoOf(player);
  info.equipList = Array.from({ length: places }, (_, i) => ({ position: i + 1, lv }));
  info.position = 1;
}

export const handlers = {
  equipRefineLevelUp(player) {
    const info = infoOf(player);
    const { position } = info;
    if (isRipe(player)) fail('ErrLevelIsLast');
    spend(player, Config.getEquipJLConst(1)!.value);
    const place = { position, lv: levelOf(player, position) + 1 };
    info.equipList = [...info.equipList.filter((each) => each.position !== position), place];
    info.position = (position % places) + 1;
    countPower(player);
    return { equipList: [place], position: info.position };
  },

  equipRefineUp(player) {
    const info = infoOf(player);
    if (!isRipe(player)) fail('ErrParam');
    spend(player, nextStar(player)!.upGradeConsume);
    info.level++;
    countPower(player);
    return { level: info.level };
  },

  equipRefineCelebrate(player, { lvId = 0 }) {
    const info = infoOf(player);
    if (lvId > info.level || !Config.getEquipJLUp(lvId)?.resonanceAttribute?.length) fail('ErrParam');
    if (info.lvIds.includes(lvId)) fail('ErrRewardDrawn');
    info.lvIds.push(lvId);
    countPower(player);
    return { lvIds: info.lvIds };
  },
} satisfies Handlers;

export function start(player: Player) {
  if (!player.isRich) return;
  level(player, 8);
  infoOf(player).level = 1;
  player.allinfo.gemList = Config.Data.Stone.map(({ id, property: [property, least] }, i) => ({
    index: Config.Data.StonePosition[i].id,
    gemConfigId: id,
    propType: decodePropType[property],
    // Those of somebody who has only begun to collect them.
    addValue: Math.ceil(least / 100),
  }));
  countPower(player);
}

export const commands: Record<string, Command> = {
  GmRefine: {
    page: '角色',
    rows: (player) => [
      {
        name: '精炼',
        tips: '星阶，各处差一级便可再升',
        param: `${infoOf(player).level}`,
        choices: [0, 1, 2, 5, 10, 12].map((star) => [`${star}星`, `${star}`] as const),
        now: `${infoOf(player).level}`,
      },
    ],
    run(player, star) {
      const info = infoOf(player);
      const wanted = numberIn(star);
      known(Config.getEquipJLUp(wanted || 1));
      info.level = wanted;
      info.lvIds = info.lvIds.filter((id) => id <= info.level);
      level(player, (nextStar(player)?.upGradeLevelLimit ?? 60) - 1);
      countPower(player);
    },
  },
};
