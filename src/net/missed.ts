import { LongTools, toast } from '../app';
import { Config } from '../config';
import { DataLocal, Datas } from '../data';
import {
  type AllInfoDTO,
  type EquipDTO,
  type GamerLoginGetDataS2C,
  type ItemDTO,
  Requests,
  serverSaid,
} from '../proto';
import { openPanel } from '../ui';
import { netEvents } from './netEvents';
import { questions } from './questions';
import { showItems } from './rewards';

const { numberToLong, toNumber } = LongTools;

/** Item counts before the latest changes, which arrive ahead of the reply that shows them as a reward. */
const heldBefore = new Map<number, number>();
/** Paid goods have been ordered and not delivered; they arrive some time after the reply to the order. */
let isOrderOpen = false;

/** Records what the player has been shown, for `findMissed`. */
export function followAnswers() {
  netEvents.on('items', (changes) => {
    for (const { id, pre } of changes) if (!heldBefore.has(id)) heldBefore.set(id, toNumber(pre));
  });
  serverSaid.on('message', (name) => {
    if (name === 'requestPayment') isOrderOpen = true;
    else if (name === 'notifyPayment') isOrderOpen = false;
    // The reply to the login shows no rewards; the login data that follow are compared with these counts.
    if (name === 'notifyPayment' || (name in Requests && name !== 'login')) heldBefore.clear();
  });
}

/** For whoever has not seen them come. */
export const newQi = (count: number) => `气海中多了${count}道真气`;

export function forgetAnswers() {
  heldBefore.clear();
  isOrderOpen = false;
}

/**
 * Finds rewards whose reply was lost with the connection, by comparing the new login data with the player state. To be
 * called before the state is updated; `tell` shows them to the player.
 */
export function findMissed({ allinfo = {} }: GamerLoginGetDataS2C) {
  const { items = [], equips = [], userCricketInfo = [], books = [], zhenQiList = [] } = allinfo;
  const isDue = Datas.loginDataGeted && !questions.isInGame && (questions.hasLostTap || isOrderOpen);
  const known = Datas.allData;
  const won: ItemDTO[] = [];
  const pieces: EquipDTO[] = [];
  const friends: number[] = [];
  let breaths = 0;
  let hasFought = false;
  if (isDue) {
    const held = new Map(known.items.map(({ tplId, count }) => [tplId, toNumber(count)]));
    for (const { tplId = 0, count } of items) {
      const more = toNumber(count) - (heldBefore.get(tplId) ?? held.get(tplId) ?? 0);
      if (more > 0 && Config.getItem(tplId)) won.push({ tplId, count: numberToLong(more) });
    }
    for (const { cricketId } of userCricketInfo)
      if (!known.userCricketInfo.some((each) => each.cricketId === cricketId))
        won.push({ tplId: cricketId, count: numberToLong(1) });
    // A lost reply of the forge needs no message: the new piece is shown at the forge.
    if (!questions.isLost('forging'))
      pieces.push(...equips.filter(({ id }) => !known.equips.some((each) => LongTools.equals(each.id, id))));
    for (const { id = 0, level } of books)
      if (level && !known.books.some((each) => each.id === id && each.level)) friends.push(id);
    // Fights of crickets bring points only.
    const rivals = ({ cricketUserSouthGateInfo }: AllInfoDTO) => `${cricketUserSouthGateInfo?.matchUid}`;
    const points = ({ cricketGamblingPlayerInfo }: AllInfoDTO) => toNumber(cricketGamblingPlayerInfo?.score);
    hasFought =
      (questions.isLost('cricketSouthGateFight') && rivals(allinfo) !== rivals(known)) ||
      (questions.isLost('cricketGamblingFight') && points(allinfo) !== points(known));
    breaths = zhenQiList.filter(({ index }) => !known.zhenQiList.some((each) => each.index === index)).length;
  }
  heldBefore.clear();
  if (won.length || pieces.length) isOrderOpen = false;

  const tell = () => {
    if (pieces.length)
      openPanel('PanelItemAndEquipGet', (panel) => panel.setDataByRewardDTOList([{ items: won, equips: pieces }]));
    else showItems(won);
    if (breaths) toast(newQi(breaths));
    if (hasFought) toast('方才那一场已经斗完，胜负记在战报里');
    for (const id of friends) toast(`结识了侠侣${Config.getFriends(id)?.name}`);
    DataLocal.data.newFriendIds.push(...friends);
    if (friends.length) DataLocal.save();
  };
  return { hasFound: !!(won.length || pieces.length || friends.length || breaths), tell };
}
