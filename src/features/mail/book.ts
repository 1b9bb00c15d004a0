import { Datas } from '../../data';
import { hasGift } from './DataMail';
import { PanelMailContent } from './PanelMailContent';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelMailContent: () => PanelMailContent.show().setData(Datas.mailList.find(hasGift)!),
};
