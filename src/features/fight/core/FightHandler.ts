import { BaseFlowHandler } from '../../../app';
import { FightRunnerData } from '../FightRunnerData';

/** A step of the replay. */
export abstract class FightHandler extends BaseFlowHandler {
  protected get data() {
    return FightRunnerData.instance;
  }
}
