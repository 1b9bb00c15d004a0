import { Config } from '../../config';
import { ConfigTools, DataItem, Datas } from '../../data';

const has = (itemId: number, count = 1) => DataItem.getItemCountNum(itemId) >= count;

/** A title waits in the bag. */
export const hasNewTitle = () => Config.Data.AppellationList.some(({ id }) => has(id));

/** A look can be bought or raised. */
export function hasNewLook() {
  const { skin } = Datas.allData;
  const usable = ConfigTools.getUnlockSkinId(skin, Datas.role.base.realmId);
  return Config.getCharacterImage_type(6).some(({ id, limit, levelLimit, levelUp }) => {
    if (!usable.some(({ tplId }) => tplId === id)) return has(limit);
    const level = skin.list?.find(({ tplId }) => tplId === id)?.level ?? 0;
    return level < levelLimit && has(levelUp[0], levelUp[1]);
  });
}

/** A head, or a frame around it, waits in the bag. */
export const hasNewHead = () =>
  Config.Data.CharacterHead.some(
    ({ id, limit: [kind, item] }) => kind === 2 && !ConfigTools.checkHeadLockStatus(id) && has(item),
  ) ||
  Config.Data.CharacterAvatarFrame.some(
    ({ id, limit: [kind, item] }) => kind === 2 && !ConfigTools.checkRectLockStatus(id) && has(item),
  );
