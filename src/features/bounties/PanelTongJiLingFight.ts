/*
 * Draws the log of fights from the answer kept in `ProtoData`, one row a fight, and fits the
 * window to the rows. The panel does not ask for the log itself, so `bountyFightRecord` has to be
 * answered before it opens. Each update filters the records and hands them to `drawRecord`; a tap
 * on a head asks for that player.
 */
import { CnTools, DateTimeTools, LongTools } from '../../app';
import { ask } from '../../net';
import { type AreaBountyPersonAtkRecord, ProtoData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_ComRecord, UI_PanelTongJiLingFight } from '../../ui/views/TongJiLing';
import { emptyHeight, fitWindowToList } from '../../widgets/fit';

/** Of the two sides the log tells one. */
const shownSide = 2;

/** The player's fights for his server. */
export class PanelTongJiLingFight extends Dialog<UI_PanelTongJiLingFight> {
  override update() {
    const { body } = this.panel;
    const { list, c_empty } = body;
    const records = (ProtoData.instance.bountyFightRecord?.fightRecord?.records ?? []).filter(
      ({ atkOrDef }) => atkOrDef === shownSide,
    );
    // The renderer closes over this update's `records`, so it is replaced before the count is set;
    // an older one would index the earlier array.
    list.itemRenderer = (i, row) => this.drawRecord(row, records[i]);
    list.numItems = records.length;
    c_empty.page = records.length ? 'no' : 'yes';
    fitWindowToList(body, list, emptyHeight);
  }

  private drawRecord(row: UI_ComRecord, record: AreaBountyPersonAtkRecord) {
    const { target = {}, fightTime, addScore = 0, targetAreaName = '' } = record;
    // A fight without points counts as lost: `addScore` defaults to 0.
    row.c_win.page = addScore > 0 ? 'yes' : 'no';
    row.tfScore.setVars(addScore);
    row.comHead.component.setData(target.skin, target.realmId, target.id);
    row.tfName.plainText = target.name ?? '';
    row.tfPow.tfPow.text = CnTools.formatNum(LongTools.toNumber(target.power));
    row.tfTime.text = DateTimeTools.getSecHHmmssListBySecStamp(LongTools.toNumber(fightTime)).join(':');
    row.tfServer.plainText = targetAreaName;
    this.addStageClick(row.comHead, () => ask(row.comHead, 'getUserInfo', target.id));
  }
}
