import { GameServerSenderNew } from '../../net';
import { PanelNames } from '../../ui';
import type { UI_PanelJiangHu } from '../../ui/views/Main';
import { ask, Hub, show } from './Hub';

/** The martial world: five places in the mountains where the player is tried. */
export class PanelJiangHu extends Hub<UI_PanelJiangHu> {
  static readonly PanelKey = PanelNames.PanelJiangHu;

  protected readonly places = {
    btnNyg: show(PanelNames.PanelFightNyg),
    btnCjg: ask(PanelNames.PanelFightCjg, () => GameServerSenderNew.cjgInfo()),
    btnZxl: show(PanelNames.PanelZxlNew),
    btnLjf: ask(PanelNames.PanelFightLjf, () => GameServerSenderNew.swordInfo()),
    btnYyq: show(PanelNames.PanelYyq),
  };
}
