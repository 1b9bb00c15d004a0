import { toast } from '../../app';
import { ConfigTools, Datas } from '../../data';
import { ask } from '../../net';
import type { CricketGamblingPlayerMatchInfoDTO } from '../../proto';
import type { UI_ComBattle } from '../../ui/views/CuZhi';
import { oneFight } from '../../widgets/oneFight';

/** An opponent of another guild, with the crickets that he brings. */
export class ComBattle {
  private opponent: CricketGamblingPlayerMatchInfoDTO = {};

  constructor(readonly ui: UI_ComBattle) {
    const { comHead, btnFight } = ui;
    comHead.on('click', () => {
      const { id, skin } = this.opponent.info ?? {};
      if (skin) ask(comHead, 'getUserInfo', id!);
    });
    btnFight.on('click', () => oneFight(btnFight, () => this.challenge()));
  }

  setData(opponent: CricketGamblingPlayerMatchInfoDTO) {
    const { comHead, tfName, tfServer, tfValue, listCricket } = this.ui;
    const { info = {}, cricketInfo = [], score = 0 } = opponent;
    const crickets = cricketInfo.filter(({ cricketId }) => cricketId);
    this.opponent = opponent;
    tfName.plainText = info.name ?? '';
    tfServer.setVars(info.serverName ?? '');
    tfValue.setVars(score);
    comHead.component.setData(info.skin, ConfigTools.getRealmIdByRole(info), info.id);
    listCricket.itemRenderer = (i, jar) => {
      jar.component.setData(crickets[i]);
      jar.c_size_to_l();
    };
    listCricket.numItems = crickets.length;
  }

  /** Crickets fight only once grass has roused them. */
  private challenge() {
    if (Datas.allData.cricketGamblingPlayerInfo?.matchRaiseLevel)
      return ask(this.ui.btnFight, 'cricketGamblingFight', this.opponent.info!.id!);
    toast('您还未进行拨草，无法进行战斗！');
  }
}
