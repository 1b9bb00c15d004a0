import { LongTools, toast } from '../app';
import { Config } from '../config';
import { DataLocal, Datas } from '../data';
import { type EquipDTO, type GamerLoginGetDataS2C, type ItemDTO, Requests, serverSaid } from '../proto';
import { openPanel } from '../ui';
import { netEvents } from './netEvents';
import { questions } from './questions';
import { showItems } from './rewards';

const { numberToLong, toNumber } = LongTools;

/** Items come ahead of the answer that tells of them: what the player held before those. */
const heldBefore = new Map<number, number>();
/** Paid goods come a while after the answer to their order. */
let isOrderOpen = false;

/** Follows what the player is told, so that it is known what he has missed. */
export function followAnswers() {
  netEvents.on('items', (changes) => {
    for (const { id, pre } of changes) if (!heldBefore.has(id)) heldBefore.set(id, toNumber(pre));
  });
  serverSaid.on('message', (name) => {
    if (name === 'requestPayment') isOrderOpen = true;
    else if (name === 'notifyPayment') isOrderOpen = false;
    // The login tells of nothing: it asks for the data that do.
    if (name === 'notifyPayment' || (name in Requests && name !== 'login')) heldBefore.clear();
  });
}

export function forgetAnswers() {
  heldBefore.clear();
  isOrderOpen = false;
}

/**
 * What the player has tapped for, and the server's word on it got lost with the line: the role's data say what it has
 * brought. To be called before they fill the player state; the result shows it like any reward.
 */
export function findMissed({ allinfo = {} }: GamerLoginGetDataS2C) {
  const { items = [], equips = [], userCricketInfo = [], books = [] } = allinfo;
  const isDue = Datas.loginDataGeted && !questions.isInGame && (questions.hasLostTap || isOrderOpen);
  const known = Datas.allData;
  const won: ItemDTO[] = [];
  const pieces: EquipDTO[] = [];
  const friends: number[] = [];
  if (isDue) {
    const held = new Map(known.items.map(({ tplId, count }) => [tplId, toNumber(count)]));
    for (const { tplId = 0, count } of items) {
      const more = toNumber(count) - (heldBefore.get(tplId) ?? held.get(tplId) ?? 0);
      if (more > 0 && Config.getItem(tplId)) won.push({ tplId, count: numberToLong(more) });
    }
    for (const { cricketId } of userCricketInfo)
      if (!known.userCricketInfo.some((each) => each.cricketId === cricketId))
        won.push({ tplId: cricketId, count: numberToLong(1) });
    // What was forged lies on the bench.
    if (!questions.isLost('forging'))
      pieces.push(...equips.filter(({ id }) => !known.equips.some((each) => LongTools.equals(each.id, id))));
    for (const { id = 0, level } of books)
      if (level && !known.books.some((each) => each.id === id && each.level)) friends.push(id);
  }
  heldBefore.clear();
  if (won.length || pieces.length) isOrderOpen = false;

  return () => {
    if (pieces.length)
      openPanel('PanelItemAndEquipGet', (panel) => panel.setDataByRewardDTOList([{ items: won, equips: pieces }]));
    else showItems(won);
    for (const id of friends) toast(`结识了侠侣${Config.getFriends(id)?.name}`);
    DataLocal.data.newFriendIds.push(...friends);
    if (friends.length) DataLocal.save();
  };
}
