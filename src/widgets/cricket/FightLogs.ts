/*
 * Lists the player's past cricket fights, one row for each record with attacker on the left and
 * defender on the right. Drawing a row stores each role on its head, and the click handler reads
 * it back from there to ask for that player's card.
 */
import { ConfigTools } from '../../data';
import { ask } from '../../net';
import type { BaseRoleDTO, CricketSouthGateFightRecordDTO } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelBoXiLogs, UI_PanelNanLogs } from '../../ui/views/CuZhi';
import { emptyHeight, fitWindowToList } from '../fit';

type View = UI_PanelNanLogs | UI_PanelBoXiLogs;
type Head = NonNullable<ReturnType<View['body']['list']['rows']>[number]>['comHeadLeft'];

/** The player's fights of crickets in a contest. */
export class FightLogs<T extends View> extends Dialog<T> {
  protected override onInit(): unknown {
    const { list } = this.panel.body;
    this.addStageListItemClick(list, (row, { initiator }) => {
      // The head that was tapped is found by identity; a tap elsewhere in the row finds none and
      // asks for nothing.
      const role: BaseRoleDTO | undefined = [row.comHeadLeft, row.comHeadRight].find(
        (head) => head === initiator,
      )?.data;
      if (role?.id) ask(initiator, 'getUserInfo', role.id);
    });
    return undefined;
  }

  setRecordList(records: readonly CricketSouthGateFightRecordDTO[] = []) {
    const { body } = this.panel;
    const { list, c_vacant } = body;
    // The renderer reads the records by row index, so it is set before the number of rows.
    list.itemRenderer = (i, row) => {
      const { atkInfo = {}, defInfo = {}, atkIsWin, atkScore = 0, defScore = 0 } = records[i];
      row.c_attack_to_no();
      row.c_leftwin.page = atkIsWin ? 'yes' : 'no';
      row.tfNameLeft.plainText = atkInfo.name ?? '';
      row.tfNameRight.plainText = defInfo.name ?? '';
      row.tfValueLeft.text = `${atkScore}`;
      row.tfValueRight.text = `${defScore}`;
      showHead(row.comHeadLeft, atkInfo);
      showHead(row.comHeadRight, defInfo);
    };
    list.numItems = records.length;
    c_vacant.page = records.length ? 'no' : 'yes';
    // Comes last, since the window is fitted to the rows that the list now has.
    fitWindowToList(body, list, emptyHeight);
  }
}

function showHead(head: Head, role: BaseRoleDTO) {
  head.data = role;
  head.component.setData(role.skin, ConfigTools.getRealmIdByRole(role), role.id);
}
