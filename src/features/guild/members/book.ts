/*
 * Maps the name of a screen to a function that opens it with its data.
 */
import { ask, GameServerSenderNew } from '../../../net';
import { ProtoData } from '../../../proto';
import { openPanel } from '../../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  async PanelGangEdit() {
    await ask('gangRoles');
    // Takes the third role in the order of the answer, so the await has to come first.
    openPanel('PanelGangEdit', (panel) => panel.setData(ProtoData.instance.gangRoles!.roles![2]));
  },
  PanelGangNews: () => openPanel('PanelGangMessage', () => GameServerSenderNew.gangNews()),
  PanelGangCompileName: () => openPanel('PanelGangCompileName', (panel) => panel.setShowType('gangName')),
  PanelGangCompileDocument: () => openPanel('PanelGangCompileDocument', (panel) => panel.setShowType('gonggao')),
};
