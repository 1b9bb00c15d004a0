/*
 * Lists the forge levels that give something, with their gifts, and marks those already reached.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelForgeDeskAchieve } from '../../ui/views/Main';

/** What the forge desk brings on its way up. @contract */
export class PanelForgeDeskAchieve extends Dialog<UI_PanelForgeDeskAchieve> {
  override update() {
    const { list } = this.panel.body;
    const levels = Config.Data.ForgeLevel.filter(({ achieveGive }) => achieveGive?.length);
    list.itemRenderer = (i, row) => {
      const { id, achieveGive } = levels[i];
      row.tfTitle.setVars(id);
      // The present level counts as reached.
      row.c_finish.page = Datas.role.forging.level >= id ? 'yes' : 'no';
      ListRender.render_UI_ComItemIcon(row.list, [achieveGive]);
    };
    // Set last, since the rows are filled by the renderer assigned above.
    list.numItems = levels.length;
  }
}
