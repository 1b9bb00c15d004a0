/*
 * Opens role screens by name after fetching or handing over what they show, with the player's own
 * id in the requests.
 */
import { Datas } from '../../data';
import { ask } from '../../net';
import { openPanel, PanelManager } from '../../ui';

const askForCard = () => ask('getUserInfo', Datas.role.base.id);

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelRoleInfoNew: askForCard,
  PanelAttribute: () => ask('tempProp', Datas.role.base.id),
  PanelRoleKungfu: () => openPanel('PanelRoleKungfu', (panel) => panel.setKungfuData(Datas.allData.skill)),
  async PanelRoleInfo() {
    await askForCard();
    // The answer to getUserInfo brings up the newer card by itself, so it is removed before the
    // older one opens.
    PanelManager.disposePanelByKey('PanelRoleInfoNew');
    openPanel('PanelRoleInfo');
  },
  async PanelRoleNeiJia() {
    await askForCard();
    openPanel('PanelRoleNeiJia');
  },
};
