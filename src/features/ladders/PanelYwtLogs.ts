/*
 * Lists the attacks on the player from the arenaLog slot and lets him fight back. The log keeps
 * the server's order, while the rows run the other way, so each button carries the index of its
 * entry in the log. That index goes out with the request, and the ArenaDuel handler uses the one
 * in the reply to mark the entry as dueled.
 */
import { calls, LongTools } from '../../app';
import { Config } from '../../config';
import { ServerTime } from '../../data';
import { ask } from '../../net';
import { ProtoData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_Comstate, UI_PanelYwtLogs } from '../../ui/views/FightYwt';
import { emptyHeight, fitWindowToList } from '../../widgets/fit';
import { holdWhileAsked } from './holdWhileAsked';

const day = 86_400_000;

/** Who has attacked the player in the Martial Arena, the last one first. Lost points can be won back. */
export class PanelYwtLogs extends Dialog<UI_PanelYwtLogs> {
  protected override onInit() {
    const { comNum, list } = this.panel.body;
    // With five entries, row 0 draws entry 4 and row 4 draws entry 0.
    list.itemRenderer = (i, row) => drawRow(row, logs().length - 1 - i);
    this.addStageClick(comNum.btnAdd, () => calls.shop?.buyGoods(Config.Data.ConstShopId.YanWuLing));
    this.addStageListItemClick(list, ({ btnFightBack }, { initiator }) => {
      // The click is reported for the whole row, but only its button starts a duel.
      if (initiator !== btnFightBack) return;
      holdWhileAsked(list, ask(btnFightBack, 'arenaDuel', btnFightBack.data as number));
    });
  }

  override update() {
    const { list, c_vacant } = this.panel.body;
    list.numItems = logs().length;
    c_vacant.page = logs().length ? 'no' : 'yes';
    fitWindowToList(this.panel.body, list, emptyHeight);
  }
}

const logs = () => ProtoData.instance.arenaLog?.logs ?? [];

function drawRow(row: UI_Comstate, index: number) {
  const { attacker = {}, score, upTime, dueled } = logs()[index];
  row.tfName.plainText = attacker.name ?? '';
  row.comHead.component.setData(attacker.skin, attacker.realmId, attacker.skin ? 0 : attacker.id);
  row.tfTime.text = timeOf(LongTools.toNumber(upTime));
  row.tfPow.tfPow.setVars(LongTools.toString(attacker.power));
  row.tfLoseScore.text = `-${score}`;
  row.btnFightBack.data = index;
  // A fight that cost no points takes the first page, whether or not it was dueled. The other two
  // tell apart lost points already won back from those still open.
  row.c_steat.page = !score ? 'yes' : dueled ? 'noBacked' : 'no';
}

/** The time of today, else how many days ago, in the device's calendar. */
export function timeOf(stamp: number) {
  const date = new Date(stamp);
  // A phone may be wrong about the day.
  const now = ServerTime.getServerTime() * 1000;
  // Compares calendar days, not hours gone by: at 00:10, a fight of 23:50 counts as yesterday.
  const isOn = (time: number) => date.toDateString() === new Date(time).toDateString();
  if (isOn(now)) return [date.getHours(), date.getMinutes()].map((part) => `${part}`.padStart(2, '0')).join(':');
  if (isOn(now - day)) return '昨天';
  // Whatever is not of today or the two days before gets the last label, so a fight of ten days
  // ago reads the same as one of three.
  return isOn(now - 2 * day) ? '前天' : '三天前';
}
