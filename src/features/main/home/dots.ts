import { hasChapterAwardGet } from '../../../data';
import type { Component } from '../../../kit';
import { madePanel } from '../../../ui';
import { homeDot, tabDot } from '../../../widgets/homeDot';

/** Something at home calls for the player while he is elsewhere. */
function isHomeWaiting() {
  const home = madePanel('PanelMain')!.panel;
  const { btnTupo } = home.comRankLevel;
  if (home.comTask.c_state_is_finish || btnTupo.c_state_is_man || btnTupo.c_hint_is_yes) return true;
  const { comActivityEnter, btnBag, btnGongFa, btnFriends } = home;
  return [btnBag, btnGongFa, btnFriends, ...comActivityEnter.children].some(
    (entry) => entry.visible && (entry as Component).controller?.('c_hint')?.page === 'yes',
  );
}

/** Of features that have not put in dots of their own. */
export function addDots() {
  homeDot(
    ({ btnLevel }) => btnLevel,
    () => hasChapterAwardGet(),
  );
  tabDot('btnMain', isHomeWaiting);
}
