import { Config, type QiYaoRewardRow } from '../../config';
import { DataGuide, Datas } from '../../data';
import { encodeQiYaoType, ProtoData, type QiYaoEventDTO, type QiYaoType } from '../../proto';

/** The kinds of turns, in the order of their numbers. `packs`: the type of what is sold. */
// biome-ignore format: a table
export const kinds = [
  { type: 'QiYaoTypeGold', name: '宝阁', icon: 'icon_jade', page: 'BaoGe', activity: 'QiYaoBaoGeNew', gift: 'FreeQYBGNew', packs: 0 },
  { type: 'QiYaoTypeSword', name: '剑法', icon: 'icon_sword', page: 'Jian', activity: 'QiYaoJianFaNew', gift: 'FreeQYJFNew', packs: 28 },
  { type: 'QiYaoTypeJueJi', name: '绝技', icon: 'ui_power', page: 'Jue', activity: 'QiYaoJueJiNew', gift: 'FreeQYJJNew', packs: 29 },
  { type: 'QiYaoTypeNeiGong', name: '内功', icon: 'icon_gourd', page: 'Nei', activity: 'QiYaoNeiGongNew', gift: 'FreeQYNGNew', packs: 30 },
  { type: 'QiYaoTypeShenFa', name: '身法', icon: 'icon_boots', page: 'Shen', activity: 'QiYaoShenFaNew', gift: 'FreeQYSFNew', packs: 31 },
  { type: 'QiYaoTypeCricket', name: '促织', icon: 'icon_herb', page: 'Cuzhi', activity: 'QiYaoCuZhiNew', gift: 'FreeCZNew', packs: 27 },
] as const;
export type Kind = (typeof kinds)[number];

/** What belongs to a turn that is held alone. */
export const alone = {
  QiYaoTypeGold: { gift: 'FreeQYBG', packs: 0 },
  QiYaoTypeSword: { gift: 'FreeQYJF', packs: 19 },
  QiYaoTypeJueJi: { gift: 'FreeQYJJ', packs: 20 },
  QiYaoTypeNeiGong: { gift: 'FreeQYNG', packs: 21 },
  QiYaoTypeShenFa: { gift: 'FreeQYSF', packs: 22 },
} as const;

/** The turn that is held alone. */
export const singleEvent = () => ProtoData.instance.qiYaoEventInfo?.eventData;
const events = () => ProtoData.instance.newQiYaoEventInfo?.qiYaoEvents ?? [];
export const eventOf = (type?: QiYaoType) => events().find(({ eventType }) => eventType === type);

export const cricketLock = () => DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.ZhuJieMian_CuZhi);

const targetsOf = ({ eventType = 'QiYaoTypeNone' }: QiYaoEventDTO) =>
  Config.Data.QiYaoReward.filter(({ TargetType }) => TargetType === encodeQiYaoType[eventType]);

const isTaken = ({ awardIds = [] }: QiYaoEventDTO, { id }: QiYaoRewardRow) => awardIds.includes(id);
export const canTake = (event: QiYaoEventDTO, target: QiYaoRewardRow) =>
  (event.taskScore ?? 0) >= target.TargetCount && !isTaken(event, target);

/** The last target that is reached and not taken. */
export const lastReached = (event?: QiYaoEventDTO) =>
  event && targetsOf(event).findLast((target) => canTake(event, target))?.id;

export type ShopId = Kind['gift'] | (typeof alone)[keyof typeof alone]['gift'];
export const isFree = (gift: ShopId) => !Datas.getShopBuyedNum(Config.Data.ConstShopId[gift]);

/** Targets come in rounds: the next ones when all of a round are taken. Their progress begins anew. */
export function roundOf(event: QiYaoEventDTO) {
  const all = targetsOf(event);
  const last = Math.max(0, ...all.map(({ Rount }) => Rount));
  const now = Math.min(last, ...all.filter((target) => !isTaken(event, target)).map(({ Rount }) => Rount));
  const before = Math.max(0, ...all.filter(({ Rount }) => Rount < now).map(({ TargetCount }) => TargetCount));
  const targets = all.filter(({ Rount }) => Rount === now).sort((one, other) => one.id - other.id);
  return { now, last, before, targets };
}

/** Crickets count at home only for those who can have long raised them. */
const cricketLevel = 101;

/** Something can be taken in one of the turns. */
export const isAnyWaiting = () =>
  events().some((event) => {
    const kind = kinds.find(({ type }) => type === event.eventType);
    if (!kind) return false;
    const isOpen = kind.type !== 'QiYaoTypeCricket' || Datas.hasLevel(cricketLevel);
    return !!lastReached(event) || (isOpen && isFree(kind.gift));
  });
