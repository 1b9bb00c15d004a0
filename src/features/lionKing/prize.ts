import { madePanel, PanelEvents, type PanelKey } from '../../ui';

/**
 * What a deed has won is told when the player has seen the deed, for which the result is there, or when he leaves the
 * screen before that.
 */
export function tellAfter(screen: PanelKey, say: () => void) {
  let isTold = false;
  const tell = () => {
    PanelEvents.offPanelClose(screen, leave);
    if (!isTold) say();
    isTold = true;
  };
  // Whoever leaves the game with it is told nothing more.
  const leave = () => madePanel('PanelMain') && tell();
  PanelEvents.onPanelClose(screen, leave, undefined, true);
  return tell;
}
