import { Config } from '../../config';
import { Datas } from '../../data';
import type { UI_PanelActLinMo } from '../../ui/views/Activity';
import { ClimbingEvent } from './ClimbingEvent';
import { groups, linMoDots, linMoEnd } from './rules';

/** Copying a master's hand. */
export class PanelActLinMo extends ClimbingEvent<UI_PanelActLinMo> {
  protected get kind() {
    const { FreeLinMoLingWuLBSD } = Config.Data.ConstShopId;
    // What the server tells no end of is over.
    const end = () => linMoEnd() || 1;
    return { name: '临摹领悟', group: groups.linMo, gift: FreeLinMoLingWuLBSD, packs: 17, end, dots: linMoDots };
  }
  protected get parts() {
    return { strip: this.panel.body.comLinMo.component, page: 'linMo', count: () => Datas.numRecord.linMoCount };
  }

  /** It opens again on the page where the player left it. */
  protected override close() {
    this.hide();
  }
}
