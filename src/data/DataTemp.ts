import type { Int64 } from '../app';

/** State that is stored nowhere. */
export class DataTemp {
  /** Guilds that the player has asked to join. */
  static factionReqRecordList: Int64[] = [];
  /** How often the bag had been opened when its red dot was first raised; -1 while it was not. */
  static preBagHasRedOpenTm = -1;
  /** When the player last watched an advertisement for the storyteller, in server seconds; 0: not since he has come. */
  static storyWatched = 0;

  static clear() {
    DataTemp.factionReqRecordList = [];
    DataTemp.preBagHasRedOpenTm = -1;
    DataTemp.storyWatched = 0;
  }
}
