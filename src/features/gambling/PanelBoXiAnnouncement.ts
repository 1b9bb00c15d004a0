/*
 * Lists fight reports on two pages and lets the player challenge an attacker's guild from a row.
 * Opening the dialog or changing the page sends a request, and its answer fills `reports`, from
 * which the rows are drawn. Each row keeps its report as `data`, which the tap handler reads back
 * for the request.
 */
import { DateTimeTools, LongTools, toast } from '../../app';
import { ask } from '../../net';
import type { CricketGamblingFightRecordDTO } from '../../proto';
import { Dialog, openPanel } from '../../ui';
import type { UI_ComBoXiFight, UI_PanelBoXiAnnouncement } from '../../ui/views/CuZhi';
import { isIn, own, server, tokens } from './rules';

/** Reports are asked for by their number: of the own guild, or of all. */
const kinds = { faction: 1, announcement: 2 } as const;

/** Who has beaten whom; a token challenges the attacker's guild. */
export class PanelBoXiAnnouncement extends Dialog<UI_PanelBoXiAnnouncement> {
  private reports: CricketGamblingFightRecordDTO[] = [];

  protected override onInit() {
    const { list, c_tab, comChallenge } = this.panel.body;
    list.itemRenderer = (i, row) => drawReport(row, this.reports[i]);
    this.addStageListItemClick(list, (row, { initiator }) => {
      // Taps elsewhere on the row are ignored. Without a token the player gets a message and no
      // request is sent.
      if (initiator !== row.btnFight) return;
      const { atkGangId, battleIndexId } = row.data;
      if (tokens()) ask(row.btnFight, 'cricketGamblingChallenge', atkGangId, battleIndexId);
      else toast('挑战令不足');
    });
    this.addStageChanged(c_tab, () => this.askReports());
    this.addStageClick(comChallenge.btnAdd, () => {
      if (isIn('fight') && server().isJoin) openPanel('PaneloXiWarGift');
    });
  }

  protected override onShown() {
    super.onShown();
    this.askReports();
  }

  private async askReports() {
    const { c_tab, c_vacant, list } = this.panel.body;
    const { page } = c_tab;
    // The old rows go before the request, so reports of one page do not stand under the other. The
    // empty notice is held back until the answer shows that there is nothing.
    list.numItems = 0;
    c_vacant.page = 'no';
    const reply = await ask('cricketGamblingFightReport', kinds[page]);
    // The player may have turned to the other page meanwhile.
    if (!reply || this.isDisposed || c_tab.page !== page) return;
    this.reports = reply.record?.recordList ?? [];
    list.numItems = this.reports.length;
    c_vacant.page = this.reports.length ? 'no' : 'yes';
  }
}

function drawReport(row: UI_ComBoXiFight, report: CricketGamblingFightRecordDTO) {
  const { atkInfo = {}, createTime, winNum = 0, atkGangId, defGangName = '', isBattle } = report;
  row.data = report;
  row.comHead.component.setData(atkInfo.skin, atkInfo.realmId);
  row.tfName.setVars(atkInfo.serverName ?? '', atkInfo.name ?? '');
  row.tfLv.setVars(DateTimeTools.getSecHHmmssListBySecStamp(LongTools.toNumber(createTime)).join(':'), defGangName);
  row.tfFight.text = `${winNum}`;
  // A report can be challenged once at most: the button goes when `isBattle` is set, and it is not
  // offered against the player's own guild.
  row.btnFight.visible = !isBattle && !LongTools.equals(atkGangId, own().gangId);
}
