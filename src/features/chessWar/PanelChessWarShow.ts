/*
 * Lists up to three rounds with their times and marks the one whose stage is running now.
 */
import { DateTimeTools, LongTools } from '../../app';
import { Datas } from '../../data';
import { type ChessWarStageTimeInfo, ProtoData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelChessWarShow } from '../../ui/views/ChessWar';

const tabs = ['one', 'two', 'three'] as const;

const timeOf = (seconds: number) => DateTimeTools.getSecFormatMMDDHHmmss(seconds);

/** When the rounds are played. */
export class PanelChessWarShow extends Dialog<UI_PanelChessWarShow> {
  private rounds: ChessWarStageTimeInfo[] = [];

  protected override onInit() {
    super.onInit();
    this.panel.body.list.itemRenderer = (i, row) => {
      const { stageId, startTime, endTime } = this.rounds[i];
      // The tab goes by the position in the filtered list, not by the stage: if stage3 is missing,
      // stage5 is drawn as 'one'.
      row.c_tab.page = tabs[i];
      row.c_state.page = Datas.allData.chessWarInfo?.stage === stageId ? 'yes' : 'no';
      // The end is shown one second early, as the last second that still belongs to the round: an
      // end of 7200 is formatted from 7199.
      row.tfTime.setVars(timeOf(LongTools.toNumber(startTime)), timeOf(LongTools.toNumber(endTime) - 1));
    };
  }

  override update() {
    const { stage3, stage5, stage7 } = ProtoData.instance.chessWarStageTimeInfo ?? {};
    this.rounds = [stage3, stage5, stage7].filter((round) => !!round);
    this.panel.body.list.numItems = this.rounds.length;
  }
}
