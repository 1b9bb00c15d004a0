import { CnTools, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import type { Component, KitEvent, KitObject, List } from '../../kit';
import type {
  UI_ComRankList,
  UI_ComRankListFaction,
  UI_ComRankListNew,
  UI_ComRankListTeam,
  UI_ComRankSpanList,
} from '../../ui/views/Common';
import type { Place, Ranking } from './rankings';

type RankView = UI_ComRankListNew | UI_ComRankList | UI_ComRankListFaction | UI_ComRankListTeam | UI_ComRankSpanList;

/** How many stand on the podium. */
const tops = 3;

/** What all rankings share: the first three on the podium, the others in rows, and the player's own place. */
export abstract class RankList<V extends RankView, Entry extends Place, Row extends Component> {
  /** The mode that is shown; it decides what scores say. */
  showType = '';
  /** Modes in which those without a score have "0". */
  protected readonly zeroModes: readonly string[] = [];

  constructor(readonly ui: V) {
    // Loading state, until the first reply.
    ui.c_state_to_no();
    for (const slot of this.podium) slot.on('click', ({ initiator }) => this.pick(initiator.data, initiator));
    this.list.on('itemClick', this.onRowClicked, this);
  }

  private get list() {
    return this.ui.list as List as List<Row>;
  }

  private get podium(): V['comTop1'][] {
    const { comTop1, comTop2, comTop3 } = this.ui;
    return [comTop1, comTop2, comTop3];
  }

  /** Fills a place of the podium; its `data` is who can be picked there. Without an entry nobody has it. */
  protected abstract drawTop(slot: V['comTop1'], entry: Entry | undefined, place: number): void;
  protected abstract drawRow(row: Row, entry: Entry): void;
  protected abstract onRowClicked(row: Row, event: KitEvent): void;
  /** Somebody on the podium was tapped. */
  protected abstract pick(who: unknown, tapped: KitObject): void;

  protected show(mode: string, { entries = [], rank = 0, score }: Ranking<Entry>) {
    const { ui, podium } = this;
    this.showType = mode;
    ui.c_state_to_yes();
    this.drawSelf(rank, score);
    podium.forEach((slot, i) => {
      slot.data = undefined;
      if (entries[i]) slot.c_empty_to_no();
      else slot.c_empty_to_yes();
      this.drawTop(slot, entries[i], i + 1);
    });
    this.list.virtual = true;
    this.list.itemRenderer = (index, row) => this.drawRow(row, entries[index + tops]);
    this.list.numItems = entries.length - tops;
    ui.c_vacant.page = !entries.length ? 'yes' : entries.length > tops ? 'no' : 'few';
  }

  protected drawSelf(rank: number, score: Place['score']) {
    const { comSelf } = this.ui;
    const { id, name, realmId } = Datas.role.base;
    comSelf.comHead.component.setData(Datas.allData.skin, realmId, id);
    comSelf.tfName.plainText = name;
    const hasScore = score !== undefined && score !== null;
    if (!rank && !hasScore) return comSelf.c_empty_to_yes();
    comSelf.c_empty_to_no();
    comSelf.tfRank.text = `${rank}`;
    comSelf.tfValue.text = this.valueOf(score);
  }

  /** For fights to which only some are admitted: why the player has no place. */
  protected tellAbsence(isOpen: boolean) {
    if (isOpen) this.ui.comSelf.c_empty_to_notInTop10();
    else this.ui.comSelf.c_empty_to_hdNotOpen();
  }

  /** What a score says: the floor or stage that it stands for, else the number. */
  protected valueOf(score: Place['score']) {
    const { showType } = this;
    if (score === undefined || score === null) return this.zeroModes.includes(showType) ? '0' : '';
    const number = LongTools.toNumber(score);
    if (showType === 'ShiWang') return CnTools.formatNum(number);
    const named =
      (showType === 'zxl' && Config.getZxlLevels(number)?.simpleName) ||
      (showType === 'openStage' && Config.getLevel(number)?.name);
    return named || LongTools.toString(score);
  }
}
