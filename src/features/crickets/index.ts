import { DataCuZhi } from '../../data';
import { netEvents } from '../../net';
import { refreshPanel } from '../../ui';
import { homeDot } from '../../widgets/homeDot';

/** Crickets: how they are caught, raised and bound to each other. */
export function register() {
  homeDot(
    ({ btnCuZhi }) => btnCuZhi,
    () => DataCuZhi.hasRedPointCuZhi_Draw || DataCuZhi.hasRedPointCuZhi_InfoList || DataCuZhi.hasRedPointCuZhi_School,
  );
  // A connection that returns may bring other crickets.
  for (const screen of ['PanelCuZhiMain', 'PanelInfoWindows'] as const)
    netEvents.on('loginData', () => refreshPanel(screen));
}
