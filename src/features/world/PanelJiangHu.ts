import { ask } from '../../net';
import { PanelNames } from '../../ui';
import type { UI_PanelJiangHu } from '../../ui/views/Main';
import { askFor, Hub, opens } from './Hub';

/** The martial world: five places in the mountains where the player is tried. */
export class PanelJiangHu extends Hub<UI_PanelJiangHu> {
  protected readonly places = {
    btnNyg: opens(PanelNames.PanelFightNyg),
    btnCjg: askFor(PanelNames.PanelFightCjg, (place) => ask(place, 'cjgInfo')),
    btnZxl: opens(PanelNames.PanelZxlNew),
    btnLjf: askFor(PanelNames.PanelFightLjf, (place) => ask(place, 'swordInfo')),
    btnYyq: opens(PanelNames.PanelYyq),
  };
}
