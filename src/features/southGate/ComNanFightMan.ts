import { toast } from '../../app';
import { Config } from '../../config';
import { DataItem, Datas } from '../../data';
import { ask } from '../../net';
import type { CricketSouthGateMatchUserInfo } from '../../proto';
import type { UI_ComNanFightMan } from '../../ui/views/CuZhi';
import { RivalCard } from '../../widgets/cricket/RivalCard';
import { ComTipsCtrl, PanelAlert } from '../../widgets/dialogs';
import { goodsForFight, isSoldOut, token } from './goods';

/** Rows of `SouthGateConst` that say what beating each grade of opponents is worth; the first grade has the next one. */
const beforeGrades = 8;

/** An opponent at the South Gate. */
export class ComNanFightMan extends RivalCard<UI_ComNanFightMan> {
  setData({ info, cricketInfo, grade }: CricketSouthGateMatchUserInfo) {
    const { tfServer, tfValue, list } = this.ui;
    this.show(info, list, cricketInfo);
    tfServer.plainText = info?.serverName ?? '';
    tfValue.text = `${(grade && Config.getSouthGateConst(beforeGrades + grade)?.value) || ''}`;
  }

  /** Whoever has no fight left pays for one. */
  protected override challenge() {
    const { id } = this.rival;
    const fight = () => ask(this.ui.btnFight, 'cricketSouthGateFight', id!);
    if (Datas.allData.cricketUserSouthGateInfo?.fightTime) return fight();
    if (isSoldOut()) return toast(Config.Data.Lang.buyItemLimit);
    const [money, price] = goodsForFight().price;
    // Another one may stand here by then.
    const terms = () => (this.rival.id === id ? [price, Config.getItem(token)!.name, 1] : undefined);
    PanelAlert.showWithKeyContentsArgs(
      'AlertBuyUseDiamond4010260',
      Config.Data.Lang.alertBuyTianJiLingToDraw,
      terms,
      () => (DataItem.isItemEnough(money, price) ? fight() : ComTipsCtrl.showItemLess(money)),
      () => ComTipsCtrl.showItemLess(token),
    );
  }
}
