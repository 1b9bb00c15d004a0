import { netEvents, registerListener } from '../../net';
import { PanelNames, refreshPanel, registerPanels } from '../../ui';
import { Hd_ServerMsgListenerFight } from './Hd_ServerMsgListenerFight';
import { PanelChapterReward } from './PanelChapterReward';
import { PanelLevel } from './PanelLevel';

/** The road through the country, stage by stage. */
export function registerStages() {
  registerPanels({ PanelLevel, PanelChapterReward });
  registerListener('Fight', Hd_ServerMsgListenerFight);
  netEvents.on('loginData', () => refreshPanel(PanelNames.PanelLevel));
}
