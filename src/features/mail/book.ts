import { Datas } from '../../data';
import { openPanel } from '../../ui';
import { hasGift } from './DataMail';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelMailContent: () => openPanel('PanelMailContent', (panel) => panel.setData(Datas.mailList.find(hasGift)!)),
};
