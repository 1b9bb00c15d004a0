import { onAccountChange } from '../../data';
import { log } from '../../engine';
import { netEvents } from '../../net';
import { PanelEvents, PanelManager, refreshPanel } from '../../ui';
import { ForgeHandler } from './auto/ForgeHandler';
import { ForgeHandlerIndex } from './auto/ForgeHandlerIndex';
import { forgetGonePiece, showForgeMarks } from './marks';

export function register() {
  ForgeHandler.__index = new ForgeHandlerIndex();
  onAccountChange('forging', () => {
    log.info('锻造停止：切换账号');
    ForgeHandler.runStopAutoForge();
  });
  onAccountChange('featureScreens', () => PanelManager.disposePanelByKey('PanelForgeEquip'));
  // A connection that returns may bring other pieces.
  netEvents.on('loginData', () => refreshPanel('PanelForgeEquip'));
  netEvents.on('loginData', showForgeMarks);
  netEvents.on('loginData', forgetGonePiece);
  netEvents.on('items', showForgeMarks);
  PanelEvents.onPanelOpen('PanelMain', showForgeMarks);
  PanelEvents.onPanelClose('PanelForgeDesk', showForgeMarks);
  showForgeMarks();
}
