import { openPanel } from '../../ui';

const names = ['寒铁旧铺', '青州渡口', '听雨楼前', '落霞山下', '断桥古驿'];

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelChessWartfServerInfo: () => openPanel('PanelChessWartfServerInfo', (panel) => panel.setData(names)),
};
