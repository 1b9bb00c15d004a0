import { CnTools } from '../../app';
import type { ChessWarStageScoreInfo, GamerChessWarNotifyStageScoreInfoS2C } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelChessWarResult } from '../../ui/views/ChessWar';

const courses = ['one', 'two', 'three'] as const;

/** What the rounds have brought so far, or the one that has just ended. */
export class PanelChessWarResult extends Dialog<UI_PanelChessWarResult> {
  /** Without news of any, the first one has brought nothing. */
  private rounds: readonly [number: number, ChessWarStageScoreInfo][] = [[1, {}]];

  setDataList(rounds: readonly (ChessWarStageScoreInfo | undefined)[]) {
    const known = rounds.filter((round) => !!round);
    if (known.length) this.rounds = known.map((round, i) => [i + 1, round]);
  }

  setData({ stage = 0, info = {} }: GamerChessWarNotifyStageScoreInfoS2C) {
    this.rounds = [[stage, info]];
    if (this.onStage) this.update();
  }

  override update() {
    const { c_course, comResult1, comResult2, comResult3 } = this.panel.body;
    c_course.page = courses[this.rounds.length - 1];
    const views = [comResult1, comResult2, comResult3];
    for (const [i, [number, { num = 0, personScore = 0, gangScore = 0 }]] of this.rounds.entries()) {
      views[i].tfTiZi.setVars(CnTools.getNumStr(number), num);
      views[i].tfOne.text = `${personScore}`;
      views[i].tfFaction.text = `${gangScore}`;
    }
  }
}
