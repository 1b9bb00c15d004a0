import type { UI_PanelTipJiaoZI } from '../../ui/views/Common';
import { Question } from './Question';

/** Asks before vouchers are spent; its caller fills `comLevelUpNeed` with the price. */
export class PanelTipJiaoZI extends Question<UI_PanelTipJiaoZI> {
  static noAlertMap: Record<string, true | undefined> = {};
}
