import { Datas } from '../../data';
import { timer } from '../../engine';
import type { GamerCricketBattleReportDTO } from '../../proto';
import { madePanel, openPanel, PanelEvents } from '../../ui';
import { showResult } from './showResult';

interface Ending {
  /** What the fight has brought. */
  score?: number;
  /** The player wants to know only how it ended. */
  isShort?: boolean;
  /** The player is back where he was. */
  onClose?(): void;
}

/**
 * Shows a fight of crickets that the server has judged, then its result, and leads back. A fight that comes during
 * another one waits for its end.
 */
export function show(report: GamerCricketBattleReportDTO, ending: Ending = {}): void {
  const { score = 0, isShort, onClose } = ending;
  if (madePanel('PanelFightCuZhi')) showLater(report, ending);
  else if (isShort) showResult(report, score, onClose);
  else
    openPanel('PanelFightCuZhi', (panel) => {
      // Two that have come while the screen was loading.
      if (panel.hasFight) return showLater(report, ending);
      panel.setFightInfo(report, score);
      panel.onClose = onClose;
    });
}

function showLater(report: GamerCricketBattleReportDTO, ending: Ending) {
  // Whoever leaves the game closes the fight that he sees, too.
  const goOn = () => timer.once(1, () => Datas.loginDataGeted && show(report, ending));
  PanelEvents.onPanelClose('PanelFightCuZhi', goOn, undefined, true);
}
