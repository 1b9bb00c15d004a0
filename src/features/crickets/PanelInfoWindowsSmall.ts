/*
 * Fills a leaf from the config row of a cricket and adds star and level if the player owns it. The
 * id must be set before update, which draws nothing when it has no row.
 */
import { App } from '../../app';
import { Config } from '../../config';
import { ConfigTools, DataCuZhi } from '../../data';
import { Dialog } from '../../ui';
import type { UI_PanelInfoWindowsSmall } from '../../ui/views/CuZhi';

/** A leaf about one kind of cricket, whether or not the player has it. */
export class PanelInfoWindowsSmall extends Dialog<UI_PanelInfoWindowsSmall> {
  private id = 0;

  setCricketID(id: number) {
    this.id = id;
  }

  override update() {
    const row = Config.getCricket(this.id);
    if (!row) return;
    const { body } = this.panel;
    const cricket = DataCuZhi.of(this.id);
    const { star = 0, level = 0 } = cricket ?? {};
    body.comBigIcon.ldIconMen.url = App.resCuZhiImgPath(row.image);
    body.comBigIcon.c_quality.page = `${row.quality}` as typeof body.comBigIcon.c_quality.page;
    body.tfName.text = row.name;
    if (cricket) body.tfLv.setVars(star, level);
    else body.tfLv.text = '未获得';
    // Sorted by property number on a copy, because sort works in place and would reorder the
    // shared config row for everyone who reads it.
    const gains = [...row.propertyLevelAdd].sort(([one], [other]) => one - other);
    body.listPropertyItem.itemRenderer = (i, line) => {
      const [property, base, more] = gains[i];
      line.tf.text = ConfigTools.getPropertyAddStr(property, Math.round(base + more * star));
    };
    body.listPropertyItem.numItems = gains.length;
  }
}
