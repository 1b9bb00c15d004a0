/*
 * Fits ClimbingEvent to the cricket event by naming its task group, gift, packs, end and dots, and
 * the strip that shows its steps. `page` must match the tab's page name, since the base class
 * compares the two to decide what to draw.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import type { UI_PanelAcCuZhiWuDe } from '../../ui/views/Activity';
import { ClimbingEvent } from './ClimbingEvent';
import { groups, virtueDots, virtueEnd } from './rules';

/** The virtue of those who raise crickets. */
export class PanelAcCuZhiWuDe extends ClimbingEvent<UI_PanelAcCuZhiWuDe> {
  protected get kind() {
    const { FreeWuDeLBSD } = Config.Data.ConstShopId;
    return { name: '促织武德', group: groups.virtue, gift: FreeWuDeLBSD, packs: 26, end: virtueEnd, dots: virtueDots };
  }
  protected get parts() {
    return { strip: this.panel.body.comWuDe.component, page: 'wude', count: () => Datas.numRecord.cuZhiDrawCount };
  }
}
