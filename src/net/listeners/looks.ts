/*
 * Applies server messages about the player's appearance and name, gift codes and the community
 * rewards. Handlers that carry new data write it into `Datas` first and only then refresh screens,
 * so that a redraw finds the new values. Screens that are not open are skipped through
 * `shownPanel(...)?.`. Two handlers also send a follow-up request: a changed skin can bring its
 * portrait along, and a new title is put on.
 */
import { StrExt, toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { openPanel, PanelManager, PanelNames, refreshPanel, shownPanel } from '../../ui';
import { GameServerSenderNew } from '../GameServerSenderNew';
import { netEvents } from '../netEvents';
import { questions } from '../questions';
import { showItems, showRewards } from '../rewards';
import type { Handlers } from '../ServerMsgListener';

/** Screens with the player's portrait, and a red dot when there is a new one. */
const withHead = [PanelNames.PanelMain, PanelNames.PanelSetting];

/** Refreshes the red dots for new skins, portraits, frames and titles. */
export function refreshLookDots() {
  shownPanel('PanelSkin')?.updateRedPoint_all();
  for (const key of withHead) shownPanel(key)?.updateRedPoint_head();
}

function refreshHead() {
  refreshLookDots();
  for (const key of withHead) shownPanel(key)?.updateHeadRectData();
}

/** The portrait that comes with a skin. */
const headOf = (skinId?: number) =>
  Config.Data.CharacterHead.find(({ limit: [kind, value] }) => kind === 1 && value === skinId);

/**
 * Returns the list held in the state, creating it when missing, so that callers can push to it or
 * replace entries in place. Don't keep the result: `AppellationNotify` puts a new array there.
 */
const titles = () => {
  Datas.allData.appellationList ??= {};
  Datas.allData.appellationList.appellationList ??= [];
  return Datas.allData.appellationList.appellationList;
};

function refreshCommunity() {
  refreshPanel('PanelWeixin');
  refreshPanel('PanelSetting');
  netEvents.emit('activities');
}

/** Name, skins, portraits and titles, and the rewards of the community. */
export const looks = {
  ChangeSkin({ skinId = 0, skin, isChange }) {
    Datas.roleBase.skinUseId = skinId;
    Datas.updateAllData({ skin });
    refreshPanel('PanelSkin');
    refreshLookDots();
    // A message with `isChange` leaves the portrait alone. Otherwise skin 7 asks for the portrait
    // whose `limit` is [1, 7], if there is one; `ChangeHead` stores the result.
    const head = isChange ? undefined : headOf(skinId);
    if (head) GameServerSenderNew.changeHead(head.id);
  },

  SkinUpgrade({ skin }) {
    Datas.updateAllData({ skin });
    refreshPanel('PanelSkin');
    refreshHead();
  },

  ChangeHead({ head, headList }) {
    const { skin } = Datas.allData;
    // A portrait of 0 or none keeps the current one. The list is kept only when it is missing: an
    // empty list does replace it.
    skin.head = head || skin.head;
    skin.headList = headList ?? skin.headList;
    shownPanel('PanelSkin')?.update_head();
    refreshHead();
  },

  ChangeAvatarFrame({ avatarFrame, avatarFrameList }) {
    const { skin } = Datas.allData;
    skin.avatarFrame = avatarFrame || skin.avatarFrame;
    skin.avatarFrameList = avatarFrameList ?? skin.avatarFrameList;
    shownPanel('PanelSkin')?.update_rect();
    refreshHead();
  },

  /** A new title is put on at once; a longer term of a known one changes nothing else. */
  AppellationUseItem({ appellationInfo: title }) {
    if (!title) return;
    const known = titles().findIndex(({ id }) => id === title.id);
    // Replacing the entry at its index keeps the order of the list and avoids a second entry with
    // the same id.
    if (known >= 0) titles()[known] = title;
    else {
      titles().push(title);
      GameServerSenderNew.appellationAdorn(title.id);
    }
    shownPanel('PanelSkin')?.eventUsedTitleItem();
    refreshLookDots();
  },

  AppellationAdorn({ appellation = 0, expireTime }) {
    const title = titles().find(({ id }) => id === appellation);
    if (title) title.expireTime = expireTime;
    Datas.role.base.appellationId = appellation;
    shownPanel('PanelSkin')?.eventAdornTitle();
  },

  AppellationNotify({ ids = [] }) {
    const { base } = Datas.role;
    // 0 stands for no title. With ids [4] and title 4 worn, the player ends up with 0, and a list
    // of 3 and 4 shrinks to 3.
    if (ids.includes(base.appellationId)) base.appellationId = 0;
    Datas.allData.appellationList = { appellationList: titles().filter(({ id }) => !ids.includes(id!)) };
    shownPanel('PanelSkin')?.eventNotifyDeleteTitle();
  },

  Rename({ name = '' }) {
    Datas.role.base.name = Datas.roleBase.name = name;
    const { gang } = Datas.allData.gangdata;
    // The guild data hold their own copy of the leader's name, which would otherwise stay the old
    // one.
    if (gang?.masterid === Datas.role.base.id) gang.masterName = name;
    refreshPanel('PanelSetting');
    PanelManager.disposePanelByKey(PanelNames.PanelChangeName);
    toast('改名成功');
  },

  /** The player card reads the message from `ProtoData`. */
  GetUserInfo() {
    refreshPanel('PanelRoleInfoNew');
    // `isLeft` is also false when no such request is pending, so the card opens then, too.
    if (!questions.isLeft('getUserInfo')) openPanel('PanelRoleInfoNew');
  },

  GiftPackRedeemCode({ items, surplusTime }) {
    PanelManager.disposePanelByKey(PanelNames.PanelConvertibility);
    // Without a remaining wait the code was accepted and its items are shown; otherwise the toast
    // names the wait.
    if (!surplusTime) return showItems(items);
    toast(StrExt.replacePlaceholder(Config.Data.Lang.errorCodeExchangeInterval, [surplusTime]));
  },

  WechatInfo({ wechatInfo }) {
    Datas.updateAllData({ wechatInfo });
    refreshCommunity();
  },

  WechatAward({ wechatInfo, rewards }) {
    Datas.updateAllData({ wechatInfo });
    showRewards(rewards);
    refreshCommunity();
  },

  NotifyBvWechatCircleTask({ circleTaskInfo }) {
    Datas.updateAllData({ circleTaskInfo });
    refreshCommunity();
  },

  BvWechatCircleTaskReceive({ circleTaskInfo, rewards }) {
    Datas.updateAllData({ circleTaskInfo });
    showRewards(rewards);
    refreshCommunity();
  },
} satisfies Handlers;
