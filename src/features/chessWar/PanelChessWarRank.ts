/*
 * Shows one of two rankings by the chosen tab. Both are drawn from the same stored reply, so
 * changing the tab only draws again and sends nothing.
 */
import { GameServerSenderNew } from '../../net';
import { ProtoData } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_PanelChessWarRank } from '../../ui/views/ChessWar';

/** The best players and the best guilds at the board. */
export class PanelChessWarRank extends BasePanel<UI_PanelChessWarRank> {
  protected override onInit() {
    super.onInit();
    const { btnClose, c_tab } = this.panel.body;
    this.addStageClick(btnClose, () => PanelChessWarRank.dispose());
    this.addStageChanged(c_tab, () => this.update());
    // The old ranking is dropped before the new one is requested, so update() draws nothing until
    // a fresh one is stored.
    ProtoData.instance.chessWarRank = undefined;
    GameServerSenderNew.chessWarRank();
  }

  override update() {
    const { c_tab_is_one, comRankList, comRankListFaction } = this.panel.body;
    const ranking = ProtoData.instance.chessWarRank;
    if (ranking) (c_tab_is_one ? comRankList : comRankListFaction).component.showChess(ranking);
  }
}
