import type { Int64 } from '../app';

/** State that is stored nowhere. */
export class DataTemp {
  /** Guilds that the player has asked to join. */
  static factionReqRecordList: Int64[] = [];
  /** How often the bag had been opened when its red dot was first raised; -1 while it was not. */
  static preBagHasRedOpenTm = -1;

  static clear() {
    DataTemp.factionReqRecordList = [];
    DataTemp.preBagHasRedOpenTm = -1;
  }
}
