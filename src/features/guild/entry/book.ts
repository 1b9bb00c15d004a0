import { LongTools } from '../../../app';
import { Datas } from '../../../data';
import { timer } from '../../../engine';
import { GameServerSenderNew } from '../../../net';
import { openPanel } from '../../../ui';

/** Opens a screen as somebody without a guild. */
function stranger(act: () => void) {
  const { gangdata } = Datas.allData;
  Datas.allData.gangdata = {};
  act();
  timer.once(1000, () => Object.assign(Datas.allData, { gangdata }));
}

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelGangRank: () => GameServerSenderNew.gangList(),
  PanelGangRequest: () => stranger(() => GameServerSenderNew.gangList()),
  PanelGangApplyForJoin: () => stranger(() => GameServerSenderNew.gangQuery(LongTools.numberToLong(2))),
  PanelGangCreate: () => stranger(() => openPanel('PanelGangCreate')),
};
