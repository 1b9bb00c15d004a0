/*
 * Feeds ProgressStrip its steps, the present count and the last taken id through getters, so each
 * read sees the current Datas.numRecord.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { ProgressStrip } from './ProgressStrip';

/** What copying a master's hand brings. */
export class ComLinMoProContent extends ProgressStrip {
  protected readonly request = 'getLinMoAward';
  protected get steps() {
    return Config.Data.ActLinMoAward;
  }
  protected get now() {
    return Datas.numRecord.linMoCount;
  }
  protected get taken() {
    return Datas.numRecord.linMoAwardMaxId;
  }
}
