import type { GamerCricketBattleReportDTO } from '../../proto';
import { openPanel } from '../../ui';
import { showResult } from './showResult';

interface Ending {
  /** What the fight has brought. */
  score?: number;
  /** The player wants to know only how it ended. */
  isShort?: boolean;
  /** The player is back where he was. */
  onClose?(): void;
}

/** Shows a fight of crickets that the server has judged, then its result, and leads back. */
export function show(report: GamerCricketBattleReportDTO, { score = 0, isShort, onClose }: Ending = {}): void {
  if (isShort) showResult(report, score, onClose);
  else
    openPanel('PanelFightCuZhi', (panel) => {
      panel.setFightInfo(report, score);
      panel.onClose = onClose;
    });
}
