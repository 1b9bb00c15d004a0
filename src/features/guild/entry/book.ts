import { LongTools } from '../../../app';
import { Datas } from '../../../data';
import { GameServerSenderNew } from '../../../net';
import { openPanel } from '../../../ui';

/** Opens a screen as somebody without a guild. */
function stranger(act: () => void) {
  const { gangdata } = Datas.allData;
  Datas.allData.gangdata = {};
  act();
  setTimeout(() => Object.assign(Datas.allData, { gangdata }), 1500);
}

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelGangRank: () => GameServerSenderNew.gangList(),
  PanelGangRequest: () => stranger(() => GameServerSenderNew.gangList()),
  PanelGangApplyForJoin: () => stranger(() => GameServerSenderNew.gangQuery(LongTools.numberToLong(2))),
  PanelGangCreate: () => stranger(() => openPanel('PanelGangCreate')),
};
