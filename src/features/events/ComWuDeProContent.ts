/*
 * Feeds ProgressStrip the cricket steps and the player's standing; the taken id is the one the
 * CricketVirtuesReward handler stores in Datas.numRecord.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { ProgressStrip } from './ProgressStrip';

/** What looking for crickets brings. */
export class ComWuDeProContent extends ProgressStrip {
  protected readonly request = 'cricketVirtuesReward';
  protected get steps() {
    return Config.Data.CricketVirtues;
  }
  protected get now() {
    return Datas.numRecord.cuZhiDrawCount;
  }
  protected get taken() {
    return Datas.numRecord.cuZhiAwardMaxId;
  }
}
