import { LongTools } from '../app';
import { type CharacterAvatarFrameRow, type CharacterHeadRow, type CharacterImageRow, Config } from '../config';
import { ConfigTools } from './ConfigTools';
import { DataItem } from './DataItem';
import { Datas } from './Datas';

const has = (itemId: number) => DataItem.getItemCountNum(itemId) > 0;

/** Looks that are opened and raised with items. */
const rareLooks = 6;

/** The player may wear this look now. */
export const isLookOpen = (id: number) =>
  ConfigTools.getUnlockSkinId(Datas.allData.skin, Datas.role.base.realmId).some(({ tplId }) => tplId === id);

/** The record of a look that was opened with an item, also after its time has run out. */
export const ownedLook = (id: number) => Datas.allData.skin.list.find(({ tplId }) => tplId === id);

/** What lies in the bag opens the look, or raises it by a level. */
export function canImproveLook({ id, type, limit, levelLimit, levelUp }: CharacterImageRow) {
  if (type !== rareLooks) return false;
  if (!isLookOpen(id)) return has(limit);
  return (ownedLook(id)?.level ?? 0) < levelLimit && DataItem.isItemEnough_need(levelUp);
}

const isInBag = ([kind, item]: readonly number[]) => kind === 2 && has(item);
export const canOpenHead = ({ id, limit }: CharacterHeadRow) => isInBag(limit) && !ConfigTools.checkHeadLockStatus(id);
export const canOpenFrame = ({ id, limit }: CharacterAvatarFrameRow) =>
  isInBag(limit) && !ConfigTools.checkRectLockStatus(id);

/** Pieces that open a look and raise it to its last level. */
function piecesWanted({ id, levelLimit, levelUp: [, pieces = 1] }: CharacterImageRow) {
  const level = ownedLook(id)?.level;
  return level ? (levelLimit - level) * pieces : 1 + (levelLimit - 1) * pieces;
}

/**
 * How many more of an item the player has any use for. Looks, heads and frames that are lent for a time can be had
 * again and again, all others are his once and for all.
 */
export function usesLeft(item: number) {
  const { CharacterImage, CharacterHead, CharacterAvatarFrame } = Config.Data;
  const opens = ({ useTm, limit: [kind, opener] }: CharacterHeadRow | CharacterAvatarFrameRow) =>
    !useTm && kind === 2 && opener === item;
  const look = CharacterImage.find(({ type, useTm, limit }) => type === rareLooks && !useTm && limit === item);
  const head = CharacterHead.find(opens);
  const frame = CharacterAvatarFrame.find(opens);
  const isOwned = head ? ConfigTools.checkHeadLockStatus(head.id) : frame && ConfigTools.checkRectLockStatus(frame.id);
  const wanted = look ? piecesWanted(look) : isOwned === undefined ? Number.POSITIVE_INFINITY : isOwned ? 0 : 1;
  return Math.max(0, wanted - DataItem.getItemCountNum(item));
}

// The dots on the player's head

/** A title waits in the bag: a new one, or more time for one that ends. */
export const canTakeTitle = (id: number) => {
  const owned = Datas.allData.appellationList?.appellationList?.find((title) => title.id === id);
  return has(id) && !(owned && LongTools.isZeroOrNull(owned.expireTime));
};
export const hasNewTitle = () => Config.Data.AppellationList.some(({ id }) => canTakeTitle(id));
export const hasNewLook = () => Config.getCharacterImage_type(rareLooks).some(canImproveLook);
/** A head, or a frame around it. */
export const hasNewHead = () =>
  Config.Data.CharacterHead.some(canOpenHead) || Config.Data.CharacterAvatarFrame.some(canOpenFrame);
