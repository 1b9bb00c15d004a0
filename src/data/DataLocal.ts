import { RoleStore } from './RoleStore';

interface LocalSettings {
  /** By companion school: the companion last levelled up or bought. */
  friend_lastGift: Record<string, number>;
  /** Companions not yet looked at. */
  newFriendIds: number[];
  /** By task: when the player followed its link, in server seconds. */
  mediaJumpInfo: Record<string, number>;
  /** A payment has gone out and its goods have not arrived. */
  needRechargeQuery: boolean;
  /** The guild's notice as the player last saw it. */
  gangReadedNotice?: string;
  /** Equipment boxes already opened, by the text of the piece's id (`LongTools.toHLString`). */
  equipOpenedList: string[];
  /** Items that were in the bag when the player last closed it; unset until then. */
  knownItems?: number[];
  /** What lessons lead to and the player has used, by the paths of the controls. */
  foundGoals: string[];
}

/** What this device remembers of a role. Change `data`, then `save()`. */
export const DataLocal = new RoleStore<LocalSettings>('gameSetting_', 300, (stored) => ({
  friend_lastGift: {},
  newFriendIds: [],
  mediaJumpInfo: {},
  needRechargeQuery: false,
  equipOpenedList: [],
  foundGoals: [],
  ...stored,
}));
