/*
 * Opens each screen with fixed ids from the item table, filling it once it is there, so that it
 * can be looked at without a server.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { openPanel } from '../../ui';
import { showPassingRewards } from './calls';

/**
 * Each id used below must have a row in the table, since nothing checks for a missing one.
 */
const item = (id: number) => Config.getItem(id)!;

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  // The counts fall by thirds, 243, 81, 27, 9 and 3, so numbers of different width are seen.
  PanelItemGet: () =>
    openPanel('PanelItemGet', (panel) =>
      panel.setData([4010010, 4020010, 4071016, 4100001, 4030070].map((id, i) => ({ id, num: 3 ** (5 - i) }))),
    ),
  // Goes through the call for real rewards, so counts must be longs: 1, 5 and 9.
  PanelItemGetAutoClose: () =>
    showPassingRewards([
      { items: [4010010, 4020010, 4071016].map((tplId, i) => ({ tplId, count: LongTools.numberToLong(4 * i + 1) })) },
    ]),
  PanelItemPerpertyUse: () => openPanel('PanelItemPerpertyUse', (panel) => panel.setData(item(4030030))),
  PanelItemPerpertyUseSmall: () => openPanel('PanelItemPerpertyUseSmall', (panel) => panel.setData(item(4020600))),
  PanelItemPerpertyChoose: () => openPanel('PanelItemPerpertyChoose', (panel) => panel.setData(item(4060113))),
  PanelItemPerpertyCombine: () => openPanel('PanelItemPerpertyCombine', (panel) => panel.setData(item(4020710))),
  PanelRoleShow: () => openPanel('PanelRoleShow', (panel) => panel.setData(4100001)),
};
