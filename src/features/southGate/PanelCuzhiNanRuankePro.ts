import type { UI_PanelCuzhiNanRuankePro } from '../../ui/views/CuZhi';
import { GroupRanking } from './GroupRanking';

/** The best of all groups. */
export class PanelCuzhiNanRuankePro extends GroupRanking<UI_PanelCuzhiNanRuankePro> {}
