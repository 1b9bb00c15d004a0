import { DataCuZhi } from '../../data';
import { ask } from '../../net';
import type { GamerCricketInfo, GamerCricketWashGrowthAttrS2C } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_ComProperty, UI_PanelPropertyReset } from '../../ui/views/CuZhi';

/** How the four properties of a cricket are called, what they are, and what a reroll offers in their place. */
const properties = [
  ['hp', '血:', 'endurance', 'enduranceGrowthRate', 'washEnduranceGrowth', 'washEnduranceGrowthRate'],
  ['shi', '势:', 'momentum', 'momentumGrowthRate', 'washMomentumGrowth', 'washMomentumGrowthRate'],
  ['ya', '牙:', 'atk', 'atkGrowthRate', 'washAtkGrowth', 'washAtkGrowthRate'],
  ['dou', '斗:', 'horn', 'hornGrowthRate', 'washHornGrowth', 'washHornGrowthRate'],
] as const;

/** How a cricket would grow after a reroll, beside how it grows: the player takes that, or leaves it. */
export class PanelPropertyReset extends BasePanel<UI_PanelPropertyReset> {
  private offer: GamerCricketWashGrowthAttrS2C = {};

  protected override onInit() {
    super.onInit();
    const { btnyes, btnNO, btnClose } = this.panel.body;
    for (const refusal of [btnNO, btnClose]) this.addStageClick(refusal, () => PanelPropertyReset.dispose());
    this.addStageClick(btnyes, () => ask(btnyes, 'cricketReplaceGrowthAttr', this.offer.cricketInfo?.cricketId ?? 0));
  }

  setNewData(offer: GamerCricketWashGrowthAttrS2C) {
    this.offer = offer;
    const { cricketInfo: offered = {}, fixed = [] } = offer;
    const { list } = this.panel.body;
    const now: GamerCricketInfo = DataCuZhi.of(offered.cricketId) ?? {};
    const rows = properties.filter((_, i) => !fixed.includes(i + 1));
    list.itemRenderer = (i, { comProperty, comNewProperty, comState }) => {
      const [page, name, value, rate, newValue, newRate] = rows[i];
      const [before, after] = [now[rate] ?? 0, offered[newRate] ?? 0];
      draw(comProperty, page, name, now[value], before);
      draw(comNewProperty, page, name, offered[newValue], after);
      comState.c_state.page = after > before ? 'up' : after < before ? 'down' : 'same';
    };
    list.numItems = rows.length;
  }
}

function draw(row: UI_ComProperty, page: (typeof properties)[number][0], name: string, value = 0, rate = 0) {
  row.c_lock_to_empty();
  row.c_tab.page = page;
  row.tfName.text = name;
  row.tfValue.text = `${value}`;
  row.tfAdd.setVars(`${(rate / 10_000).toFixed(2)}%`);
}
