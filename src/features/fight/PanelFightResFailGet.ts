import type { UI_PanelFightResFailGet } from '../../ui/views/Common';
import { BattleResult } from './BattleResult';

/** Lost, but not for nothing. */
export class PanelFightResFailGet extends BattleResult<UI_PanelFightResFailGet> {}
