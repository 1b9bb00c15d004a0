/*
 * Wires the forge into the client at start-up: an account change stops automatic forging, a login
 * drops the dialog of a piece that is gone, and the home marks follow the forge's state.
 */
import { onAccountChange } from '../../data';
import { log } from '../../engine';
import { netEvents } from '../../net';
import { tabDot, watch } from '../../widgets/homeDot';
import { ForgeHandler } from './auto/ForgeHandler';
import { ForgeHandlerIndex } from './auto/ForgeHandlerIndex';
import { forgetGonePiece, hasWork, showForgeMarks } from './marks';

export function register() {
  ForgeHandler.__index = new ForgeHandlerIndex();
  onAccountChange('forging', () => {
    log.info('锻造停止：切换账号');
    ForgeHandler.runStopAutoForge();
  });
  // A connection that returns may bring other pieces.
  netEvents.on('loginData', forgetGonePiece);
  tabDot('btnForge', hasWork);
  watch(showForgeMarks);
}
