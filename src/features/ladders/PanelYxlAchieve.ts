import { Dialog } from '../../ui';
import type { UI_PanelYxlAchieve } from '../../ui/views/FightYxl';
import { showAchievements } from './achievements';

/** What each place of the Hero Ring brings to who reaches it. */
export class PanelYxlAchieve extends Dialog<UI_PanelYxlAchieve> {
  override update() {
    showAchievements(this.panel.body.list);
  }
}
