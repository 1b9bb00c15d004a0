/*
 * Shows one call for help with a bounty and wires its two buttons. The click handlers read the
 * stored help and time at the moment of the tap, so a later setData needs no new wiring.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import type { BountyHelpDTO } from '../../proto';
import { openPanel } from '../../ui';
import type { UI_ComTjlHelp } from '../../ui/views/Chat';
import { helpFor } from '../bountyHelp';
import { oneFight } from '../oneFight';

/** Somebody asks for help with a bounty. */
export class ComTjlHelp {
  private help: BountyHelpDTO = {};
  /** When it was said, in seconds; 0 where nobody has said it. */
  private time = 0;

  constructor(readonly ui: UI_ComTjlHelp) {
    const { btnInfo, btnAssist } = ui;
    btnInfo.clickItv = 300;
    btnAssist.clickItv = 5000;
    btnInfo.on('click', () => openPanel('PanelTongJiLingHelp', (panel) => panel.setData(this.help, this.time)));
    btnAssist.on('click', () => oneFight(btnAssist, () => ask(btnAssist, 'bountyHelp', this.help.BountyId)));
  }

  setData(help: BountyHelpDTO, time = 0) {
    this.help = help;
    this.time = time;
    const { c_quality, c_state, btnAssist } = this.ui;
    // Qualities count from 1 and pages from 0: quality 3 selects index 2, and a task that is not
    // found counts as 1, index 0.
    c_quality.selectedIndex = (Config.getTongJiLingTask(help.base?.TaskId ?? 0)?.quality ?? 1) - 1;
    c_state.page = helpFor(help, time);
    // Nobody assists with his own call.
    btnAssist.visible = help.pId !== Datas.role.base.id;
  }
}
