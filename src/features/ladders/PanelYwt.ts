/*
 * The hall of the Martial Arena, which draws the ranking and sends the player's requests. Apart
 * from the awards, its buttons open nothing themselves: they ask the server, and
 * Hd_ServerMsgListenerYwt opens the screen when the answer is there. Looking at the hall again
 * asks for a new ranking, whose arrival refreshes it.
 */
import { App, SoundPlayer } from '../../app';
import { Const } from '../../config';
import { DataItem } from '../../data';
import { ask } from '../../net';
import { BasePanel, openPanel } from '../../ui';
import type { UI_PanelYwt } from '../../ui/views/FightYwt';

/** The Martial Arena: its ranking, and the ways into a fight. */
export class PanelYwt extends BasePanel<UI_PanelYwt> {
  protected override onInit() {
    super.onInit();
    const { btnClose, btnAward, btnBeFightLog, btnFight } = this.panel;
    this.addStageClick(btnClose, () => PanelYwt.dispose());
    this.addStageClick(btnAward, () => openPanel('PanelWeekDayAward', (panel) => panel.showYwt()));
    this.addStageClick(btnBeFightLog, () => ask(btnBeFightLog, 'arenaLog'));
    this.addStageClick(btnFight, () => {
      SoundPlayer.inst.playOneShot(App.getSoundPath('wardrum.mp3'));
      ask(btnFight, 'arenaTargets');
    });
  }

  override lookAgain() {
    super.lookAgain();
    ask('arenaRank');
  }

  override update() {
    const { comRankList, btnFight } = this.panel;
    comRankList.component.showYwt();
    // The hint on the fight button needs at least one token, the same item that a challenge asks
    // for.
    btnFight.c_hint.page = DataItem.getItemCountNum(Const.ItemId.YanWuLing) > 0 ? 'yes' : 'no';
  }
}
