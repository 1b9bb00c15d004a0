/*
 * Asks for the ranking on opening and closes if ask yields nothing; the rows themselves come
 * through the message listener, which calls setRankData.
 */
import { ask, GameServerSenderNew } from '../../net';
import type { UI_PanelCuzhiNanRuanke } from '../../ui/views/CuZhi';
import { GroupRanking } from './GroupRanking';

/** Who stands where in the player's group. */
export class PanelCuzhiNanRuanke extends GroupRanking<UI_PanelCuzhiNanRuanke> {
  protected override async onInit() {
    if (!(await ask('cricketSouthGateRankInfo'))) this.close();
  }

  override lookAgain() {
    GameServerSenderNew.cricketSouthGateRankInfo();
  }
}
