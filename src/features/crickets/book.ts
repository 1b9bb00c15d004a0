import { Config } from '../../config';
import { Datas } from '../../data';
import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelInfoWindows: () =>
    openPanel('PanelInfoWindows', (window) => {
      const owned = Datas.allData.userCricketInfo.map(({ cricketId = 0 }) => ({ id: cricketId }));
      window.setCricketID(owned.at(-1)!.id, owned);
    }),
  PanelInfoWindowsSmall: () =>
    openPanel('PanelInfoWindowsSmall', (leaf) => leaf.setCricketID(Config.Data.Cricket.at(-1)!.id)),
};
