import { GameServerSenderNew, netEvents } from '../../net';
import { madePanel } from '../../ui';
import { homeDot } from '../../widgets/homeDot';
import { DataMail } from './DataMail';

/** Letters, and the gifts in them. */
export function register() {
  homeDot(
    ({ btnMailEnter }) => btnMailEnter,
    () => DataMail.hasUnReadOrUnDropedMail,
  );
  // Letters may have come while the line was down.
  netEvents.on('loginData', () => {
    if (madePanel('PanelMain')?.panel.btnMailEnter.c_sysOpen.selectedIndex) GameServerSenderNew.mailList();
  });
}
