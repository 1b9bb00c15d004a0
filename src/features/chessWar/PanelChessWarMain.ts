/*
 * Shows the state of the contest and leads to its other screens. Opening it and looking again both
 * send chessWarInfo; update() then draws from Datas.chessAllData, and until that is there the
 * stage comes from stageNow(). Taps either open a screen directly or send a request with ask().
 * The two ways to the board pass through takePart() first.
 */
import { toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import { ErrorCode } from '../../net/ErrorCode';
import { openPanel } from '../../ui';
import type { UI_PanelChessWarMain } from '../../ui/views/ChessWar';
import { ContestMain } from '../../widgets/contest/ContestMain';
import { Standings } from '../../widgets/contest/Standings';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { dots, stageNow, stages } from './rules';

/** By the stage; between two contests the last page stays. */
const pages = [undefined, 'before', 'ready', 'fight', 'ready', 'fight', 'ready', 'fight', 'later'] as const;

/** The home of the contest at the board: its stage, who takes part, and the ways to the board. */
export class PanelChessWarMain extends ContestMain<UI_PanelChessWarMain> {
  protected readonly chat = 'chessWar';
  protected readonly rules = Config.Data.LangInfo.intorZhenlqj;
  private standings!: Standings;

  /**
   * A copy, so the stored reply does not gain the extra field. Without a reply this is undefined.
   */
  protected get contest() {
    const reply = Datas.chessAllData;
    return reply && { ...reply, stageEndTime: reply.applicationEndTime };
  }

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    const { btnAward, btnOrd, btnBag, btnMoreRank, btnReady, btnFight, btnShow, btnResult } = panel;
    this.standings = new Standings(this, panel);
    this.addStageClick(btnAward, () => openPanel('PanelChessWarAward'));
    this.addStageClick(btnOrd, () => openPanel('PanelChessWarRank'));
    this.addStageClick(btnBag, () => this.openShop());
    this.addStageClick(btnMoreRank, () => ask(btnMoreRank, 'chessWarGangList'));
    this.addStageClick(btnShow, () => ask(btnShow, 'chessWarStageTimeInfo'));
    this.addStageClick(btnResult, () => ask(btnResult, 'chessWarStageScoreInfo'));
    this.addStageClick(btnReady, () => this.takePart(() => ask(btnReady, 'chessWarArrayingInfo')));
    this.addStageClick(btnFight, () =>
      this.takePart(() => openPanel('PanelChessWarFight', () => PanelChessWarMain.dispose())),
    );
    this.ask();
  }

  /** For what the server knows of the contest now. */
  ask() {
    ask('chessWarInfo');
  }

  override lookAgain() {
    super.lookAgain();
    this.ask();
  }

  override update() {
    super.update();
    const { panel } = this;
    const { rank = 0, gangNum = 0, members, gangs } = Datas.chessAllData ?? {};
    // The whole reply wins over the login data: once it is there, a missing isJoin in it counts as
    // no, whatever the login data say.
    const isJoin = !!(Datas.chessAllData ?? Datas.allData.chessWarInfo)?.isJoin;
    const stage = this.stage;
    const page = pages[stage];
    if (page) panel.c_state.page = page;
    // Stage 3 is the first 'fight' page, so results can be asked for from stage 4 on, and only by
    // those who take part.
    panel.c_result.page = stage > 3 && isJoin ? 'yes' : 'no';
    panel.c_rise.page = isJoin ? 'yes' : 'no';
    // A rank of 0 is treated like a missing one and shown as not yet decided.
    if (rank) panel.tfRank.setVars(rank);
    else panel.tfRank.text = '名次未定';
    panel.tfGangNum.setVars(gangNum);
    if (stage === stages.prizes) this.standings.show(members, gangs);
    panel.btnAward.c_hint.page = dots.award() ? 'yes' : 'no';
    panel.btnFight.c_hint.page = dots.fight() ? 'yes' : 'no';
    this.updateRedPointGift();
  }

  /**
   * Kept apart from update() so that PanelChessWarGift can refresh this one dot without drawing
   * the whole screen.
   */
  updateRedPointGift() {
    this.panel.btnBag.c_hint.page = dots.gift(this.stage) ? 'yes' : 'no';
  }

  private get stage() {
    return Datas.chessAllData?.stage ?? stageNow();
  }

  /**
   * The shop stays shut in the stages names and prizes, each with its own message.
   */
  private openShop() {
    const { errorCodeApplyPeriod, errorCodePurchasePeriod } = Config.Data.Lang;
    if (this.stage === stages.names) toast(errorCodeApplyPeriod);
    else if (this.stage === stages.prizes) toast(errorCodePurchasePeriod);
    else openPanel('PanelChessWarGift');
  }

  /**
   * Runs the step only for those who take part; others read ErrChessWarNotEnough. Before the reply
   * has come a tap does nothing, as it is not yet known which case holds.
   */
  private takePart(go: () => void) {
    if (Datas.chessAllData?.isJoin) go();
    else if (Datas.chessAllData) ComTipsCtrl.showErrCode(ErrorCode.ErrChessWarNotEnough);
  }
}
