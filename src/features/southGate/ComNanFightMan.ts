import { Config } from '../../config';
import { ConfigTools, DataItem, Datas } from '../../data';
import { ask } from '../../net';
import type { CricketSouthGateMatchUserInfo } from '../../proto';
import type { UI_ComNanFightMan } from '../../ui/views/CuZhi';
import { ComTipsCtrl, PanelAlert } from '../../widgets/dialogs';
import { oneFight } from '../../widgets/oneFight';
import { goodsForFight, token } from './goods';

/** Rows of `SouthGateConst` that say what beating each grade of opponents is worth; the first grade has the next one. */
const beforeGrades = 8;

/** An opponent at the South Gate, with the crickets that he brings. */
export class ComNanFightMan {
  private opponent: CricketSouthGateMatchUserInfo = {};

  constructor(readonly ui: UI_ComNanFightMan) {
    const { comHead, btnFight } = ui;
    comHead.on('click', () => {
      const { id, skin } = this.opponent.info ?? {};
      if (skin) ask(comHead, 'getUserInfo', id!);
    });
    btnFight.on('click', () => oneFight(btnFight, () => this.challenge()));
  }

  setData(opponent: CricketSouthGateMatchUserInfo) {
    const { comHead, tfName, tfServer, tfValue, list } = this.ui;
    const { info = {}, cricketInfo = [], grade } = opponent;
    const crickets = cricketInfo.filter(({ cricketId }) => cricketId);
    this.opponent = opponent;
    tfName.plainText = info.name ?? '';
    tfServer.plainText = info.serverName ?? '';
    tfValue.text = `${(grade && Config.getSouthGateConst(beforeGrades + grade)?.value) || ''}`;
    comHead.component.setData(info.skin, ConfigTools.getRealmIdByRole(info), info.id);
    list.itemRenderer = (i, jar) => {
      jar.component.setData(crickets[i]);
      jar.c_size_to_l();
    };
    list.numItems = crickets.length;
  }

  /** Whoever has no fight left pays for one. */
  private challenge() {
    const fight = () => ask(this.ui.btnFight, 'cricketSouthGateFight', this.opponent.info!.id!);
    if (Datas.allData.cricketUserSouthGateInfo?.fightTime) return fight();
    const [money, price] = goodsForFight().price;
    PanelAlert.showWithKeyContentsArgs(
      'AlertBuyUseDiamond4010260',
      Config.Data.Lang.alertBuyTianJiLingToDraw,
      [price, Config.getItem(token)!.name, 1],
      () => (DataItem.isItemEnough(money, price) ? fight() : ComTipsCtrl.showItemLess(money)),
      () => ComTipsCtrl.showItemLess(token),
    );
  }
}
