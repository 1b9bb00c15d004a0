import { ask } from '../../net';
import { PanelNames } from '../../ui';
import type { UI_PanelJiangHu } from '../../ui/views/Main';
import { askFor, Hub, show } from './Hub';

/** The martial world: five places in the mountains where the player is tried. */
export class PanelJiangHu extends Hub<UI_PanelJiangHu> {
  protected readonly places = {
    btnNyg: show(PanelNames.PanelFightNyg),
    btnCjg: askFor(PanelNames.PanelFightCjg, (place) => ask(place, 'cjgInfo')),
    btnZxl: show(PanelNames.PanelZxlNew),
    btnLjf: askFor(PanelNames.PanelFightLjf, (place) => ask(place, 'swordInfo')),
    btnYyq: show(PanelNames.PanelYyq),
  };
}
