/*
 * Asks for the South Gate's fight records on opening and again on lookAgain, and closes if the
 * first request yields nothing.
 */
import { ask, GameServerSenderNew } from '../../net';
import type { UI_PanelNanLogs } from '../../ui/views/CuZhi';
import { FightLogs } from '../../widgets/cricket/FightLogs';

export class PanelNanLogs extends FightLogs<UI_PanelNanLogs> {
  protected override async onInit() {
    super.onInit();
    if (!(await ask('cricketSouthGateFightRecord'))) this.close();
  }

  override lookAgain() {
    GameServerSenderNew.cricketSouthGateFightRecord();
  }
}
