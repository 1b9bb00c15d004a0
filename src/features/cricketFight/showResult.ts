/*
 * Reduces a fight report to one outcome per finished bout and opens the panel for victory or
 * defeat with it.
 */
import type { GamerCricketBattleReportDTO } from '../../proto';
import { openPanel } from '../../ui';

/** How a fight of crickets ended, bout by bout. */
export function showResult(report: GamerCricketBattleReportDTO, score: number, onClose?: () => void) {
  // `resultNum` is 1 when only the defender died, 2 when only the attacker did, and 3 when both or
  // neither did.
  const bouts = (report.roundList ?? [])
    .filter(({ battleType }) => battleType === 'BT_ROUND_END')
    .map(({ atk = {}, def = {} }) => ({
      atkID: atk.cricketId ?? 0,
      defID: def.cricketId ?? 0,
      resultNum: !atk.isDead === !def.isDead ? 3 : def.isDead ? 1 : 2,
    }));
  openPanel(report.atkIsWin ? 'PanelFightWinItemGet' : 'PanelFightResFailGet', (result) => {
    result.setDataByRewardDTOList([]);
    result.setTxt('积分+{a}', score);
    if (bouts.length) result.setCuZhiRoundInfo(bouts);
    result.onClose = onClose;
  });
}
