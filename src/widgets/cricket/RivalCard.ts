/*
 * Base for the card of a rival: it draws his name, head and crickets, and wires both taps once.
 * Subclasses say how to challenge, and call show with the rival, whom the handlers read when
 * tapped.
 */
import { ConfigTools } from '../../data';
import type { List } from '../../kit';
import { ask } from '../../net';
import type { BaseRoleDTO, GamerCricketInfo } from '../../proto';
import type { UI_ComBattle, UI_ComNanFightMan, UI_ComPetOther } from '../../ui/views/CuZhi';
import { oneFight } from '../oneFight';

/** Somebody in a contest, with the crickets that he brings: a tap on him opens his card, the button challenges him. */
export abstract class RivalCard<View extends UI_ComBattle | UI_ComNanFightMan> {
  protected rival: BaseRoleDTO = {};

  constructor(readonly ui: View) {
    const { comHead, btnFight } = ui;
    comHead.on('click', () => {
      // Before the first show the rival is an empty object, without a skin, so a tap asks nothing.
      if (this.rival.skin) ask(comHead, 'getUserInfo', this.rival.id!);
    });
    btnFight.on('click', () => oneFight(btnFight, () => this.challenge()));
  }

  protected abstract challenge(): unknown;

  protected show(rival: BaseRoleDTO = {}, list: List<UI_ComPetOther>, crickets: readonly GamerCricketInfo[] = []) {
    const { tfName, comHead } = this.ui;
    // Entries without a cricket are dropped: ids 5, 0 and 7 give two rows, without a gap.
    const fighters = crickets.filter(({ cricketId }) => cricketId);
    this.rival = rival;
    tfName.plainText = rival.name ?? '';
    comHead.component.setData(rival.skin, ConfigTools.getRealmIdByRole(rival), rival.id);
    list.itemRenderer = (i, jar) => {
      jar.component.setData(fighters[i]);
      jar.c_size_to_l();
    };
    list.numItems = fighters.length;
  }
}
