import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataItem, Datas, ServerTime } from '../../data';
import type { TongRenXiangBattleDTO, TongRenXiangDTO } from '../../proto';
import { PanelManager } from '../../ui';

const { toNumber } = LongTools;

/** The stages of the alley in which it is open, and those in which its shop is. */
const fights = [3, 5, 7];
export const forming = 1;
export const award = 8;
export const teamSize = 4;
export const lastLevel = 100_003;

export const server = () => Datas.allData.tongRenXiangServerInfo;
export const player = () => Datas.allData.tongRenXiangPlayerInfo;
export const isOpen = () => !!server()?.isOpen;
export const stage = () => server()?.stage ?? 0;
export const isFight = () => fights.includes(stage());
export const hasShop = () => stage() >= 3 && stage() <= 7;
export const hasTeam = () => !!player()?.teamId;
/** A team goes by the number of its leader. */
const leadsTeam = () => player()?.teamId === Datas.role.base.id;

/** Applications that the leader has not seen yet. */
export const applications = { areNew: false };

/** What stands in the bag against [item, count]. */
const owns = ([item, count]: readonly number[]) => DataItem.getItemCountNum(item) >= count;

/** The master who guards the way to a level, as strong as the player's realm asks for. */
export const masterOf = ({ open1: [tag] }: { open1: readonly number[] }) =>
  Config.Data.BronzeMenEvent.find((row) => !!tag && row.tag === tag && row.realmId === (player()?.realmId ?? 0));

export const killsOf = ({ open1: [tag] }: { open1: readonly number[] }) =>
  toNumber(player()?.bossInfo?.find(({ id }) => id === tag)?.num);

export type Level = NonNullable<ReturnType<typeof Config.getBronzeMenLevel>>;

/** Its master is beaten often enough, or the bag holds what opens it. */
export const isFreeOf = (level: Level) => killsOf(level) >= level.open1[1];
export const canPayFor = ({ open2 }: Level) => open2.length > 0 && owns(open2);

/** The level behind the highest one that was reached. */
export const nextLevel = () =>
  Config.getBronzeMenLevel(Config.getBronzeMenLevel(player()?.maxConfigId ?? 0)?.nextId ?? 0);

/** The way to it is known already. */
export function isNextOpen() {
  const level = nextLevel();
  return !!level && ((!!masterOf(level) && isFreeOf(level)) || canPayFor(level));
}

// What waits for the player, each only while the alley is open

const whileOpen = (test: () => boolean) => () => !!player() && isOpen() && test();

export const canUnlock = (level: Level) =>
  whileOpen(() => {
    const first = Config.Data.BronzeMenLevel[0].id;
    const now = player()!.configId || first;
    if (level.id === lastLevel && now === first) return false;
    return level.id > now && !!masterOf(level) && (isFreeOf(level) || canPayFor(level));
  })();

export const hasStamina = whileOpen(() => hasTeam() && isFight() && (player()!.power ?? 0) > 0);

/** The row of a kind of box in the realm of the player. */
export const boxOf = (kind?: number) =>
  Config.Data.BronzeMenEvent.find(
    ({ monsterId, realmId }) => monsterId === kind && realmId === (player()?.realmId ?? 0),
  );
/** One of them is left, and the player holds its key. */
export function canOpenBoxOf({ id, num }: TongRenXiangDTO) {
  const box = boxOf(id);
  return toNumber(num) > 0 && !!box && (!box.boxKey.length || owns(box.boxKey));
}
export const canOpenBox = whileOpen(() => (player()!.boxInfo ?? []).some(canOpenBoxOf));

/** Seconds until the player can fight for a mark again. */
export const restFor = ({ helpInfo = [] }: TongRenXiangBattleDTO) =>
  Math.max(
    0,
    ...helpInfo
      .filter(({ id }) => id === Datas.role.base.id)
      .map(({ num }) => toNumber(num) - ServerTime.getServerTime()),
  );

export const canHelp = (mark: TongRenXiangBattleDTO) => isFight() && (player()?.helpNum ?? 0) > 0 && !restFor(mark);

/** A beaten opponent whom he had marked, or one of somebody else whom he can fight now. */
export const isTeamWaiting = whileOpen(() =>
  (Datas.allData.tongRenXiangTeamInfo?.helpList ?? []).some((mark) => {
    if (mark.isAward) return false;
    if (mark.isKill) return mark.baseRole?.id === Datas.role.base.id;
    return canHelp(mark);
  }),
);

/** The prize for the player's own place, or for that of his team, waits to be taken. */
export function isPrizeWaiting(whose: 'one' | 'team') {
  const { personRank, personalRankAward, teamRank, teamRankAward } = player() ?? {};
  if (stage() !== award || !hasTeam()) return false;
  return whose === 'one' ? !!personRank && !personalRankAward : !!teamRank && !teamRankAward;
}
export const canClaimRank = whileOpen(() => isPrizeWaiting('one') || isPrizeWaiting('team'));

const isUnseen = whileOpen(() => [1, 2].includes(stage()) && !PanelManager.getPanelShowCountToday('PanelTongRenMain'));
/** Once the prizes are out it is too late for a team. */
const canTeamUp = whileOpen(() => stage() !== award);
export const hasApplicants = () => canTeamUp() && leadsTeam() && applications.areNew;
export const isGiftLeft = whileOpen(() => hasShop() && !Datas.getShopBuyedNum(Config.Data.ConstShopId.BronzeMenFree));
export const needsTeam = () => canTeamUp() && !hasTeam();

const all = [isUnseen, hasApplicants, hasStamina, canOpenBox, isTeamWaiting, canClaimRank, isGiftLeft, needsTeam];
export const isAnythingWaiting = () => all.some((test) => test());
