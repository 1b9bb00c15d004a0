import type { UI_PanelBoXiLogs } from '../../ui/views/CuZhi';
import { FightLogs } from '../../widgets/cricket/FightLogs';

/** Opens once the server has sent the records. */
export class PanelBoXiLogs extends FightLogs<UI_PanelBoXiLogs> {}
