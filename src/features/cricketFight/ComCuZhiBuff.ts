import { CnTools } from '../../app';
import { Config } from '../../config';
import type { GamerCricketBattleBuffDTO } from '../../proto';
import type { UI_ComCuZhiBuff } from '../../ui/views/CuZhi';

/** By what a buff changes: blood, spirit, teeth, horns. */
const pages = ['', 'hp', 'shi', 'ya', 'dou'] as const;

/** What strengthens or weakens a cricket, and for how many bouts. */
export class ComCuZhiBuff {
  constructor(readonly ui: UI_ComCuZhiBuff) {}

  setBuffData({ buffId = 0, round = 0 }: GamerCricketBattleBuffDTO) {
    const { ui } = this;
    const { buffTypeValue: [changed] = [0], buffTarget = 0 } = Config.getCricketBuff(buffId) ?? {};
    if (pages[changed]) ui.c_tab.page = pages[changed];
    ui.c_state.page = buffTarget ? 'debuff' : 'buff';
    ui.c_tame.page = round > 0 ? 'yes' : 'no';
    ui.tfTime.text = round > 0 ? CnTools.getNumStr(round) : '';
  }
}
