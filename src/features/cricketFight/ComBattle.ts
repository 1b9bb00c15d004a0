/*
 * Fills the card of an opponent with server, score and crickets, and sends the challenge when the
 * player's own crickets are ready.
 */
import { toast } from '../../app';
import { Datas } from '../../data';
import { ask } from '../../net';
import type { CricketGamblingPlayerMatchInfoDTO } from '../../proto';
import type { UI_ComBattle } from '../../ui/views/CuZhi';
import { RivalCard } from '../../widgets/cricket/RivalCard';

/** An opponent of another guild. */
export class ComBattle extends RivalCard<UI_ComBattle> {
  setData({ info, cricketInfo, score = 0 }: CricketGamblingPlayerMatchInfoDTO) {
    const { tfServer, tfValue, listCricket } = this.ui;
    this.show(info, listCricket, cricketInfo);
    tfServer.setVars(info?.serverName ?? '');
    tfValue.setVars(score);
  }

  /** Crickets fight only once grass has roused them. */
  protected override challenge() {
    // A raise level that is missing or 0 counts as not roused: then no request leaves, and the
    // toast tells why.
    if (Datas.allData.cricketGamblingPlayerInfo?.matchRaiseLevel)
      return ask(this.ui.btnFight, 'cricketGamblingFight', this.rival.id!);
    toast('您还未进行拨草，无法进行战斗！');
  }
}
