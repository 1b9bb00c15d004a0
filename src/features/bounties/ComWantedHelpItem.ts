/*
 * Draws one call for help in a list and sends the player's offer to help. setData stores the call,
 * and the click handler, registered once in the constructor, reads that store later.
 */
import { Datas } from '../../data';
import { ask, GameServerSenderNew } from '../../net';
import type { BountyHelpDTO, BountyPublishDTO } from '../../proto';
import type { UI_ComWantedHelpItem } from '../../ui/views/TongJiLing';
import { helpFor } from '../../widgets/bountyHelp';
import { oneFight } from '../../widgets/oneFight';
import { drawWanted } from './drawWanted';

/** In ms. */
const clickPause = 5000;

/** Somebody calls for help with a bounty. */
export class ComWantedHelpItem {
  private help: BountyHelpDTO | BountyPublishDTO = {};

  constructor(readonly ui: UI_ComWantedHelpItem) {
    const { btnAssist } = ui;
    btnAssist.clickItv = clickPause;
    btnAssist.on('click', () =>
      oneFight(btnAssist, async () => {
        // The id is read at the tap, so a row that has been given another call since then asks for
        // the one it shows now.
        const answer = await ask(btnAssist, 'bountyHelp', this.help.BountyId);
        // Others may have been faster.
        if (!answer) GameServerSenderNew.bountyPublishList();
        return answer;
      }),
    );
  }

  /** `saidAt`: when the guild has heard of it, in seconds. */
  setData(help: BountyHelpDTO | BountyPublishDTO, saidAt = 0) {
    this.help = help;
    const { ui } = this;
    const { base = {}, name = '', pId } = help;
    drawWanted(ui, { TaskId: base.TaskId, BossHp: base.BossHp });
    ui.tfAssistName.setVars(name);
    const state = helpFor(help, saidAt);
    // The player's own call is marked as his, unless its time is over: then timeLimit wins.
    ui.c_state.page = pId === Datas.role.base.id && state !== 'timeLimit' ? 'oneself' : state;
  }
}
