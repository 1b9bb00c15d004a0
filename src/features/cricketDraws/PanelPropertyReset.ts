/*
 * Compares the growth of a cricket with the growth a reroll offers, one row for an ability that
 * was not fixed, and sends the player's answer. The whole offer is kept, since btnyes takes the id
 * from it and isTaken the new rates.
 */
import { Config } from '../../config';
import { DataCuZhi } from '../../data';
import { ask } from '../../net';
import type { GamerCricketInfo, GamerCricketWashGrowthAttrS2C } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_PanelPropertyReset } from '../../ui/views/CuZhi';
import { abilities, drawAbility } from '../../widgets/cricket/abilities';

/** How a cricket would grow after a reroll, beside how it grows: the player takes that, or leaves it. */
export class PanelPropertyReset extends BasePanel<UI_PanelPropertyReset> {
  private offer: GamerCricketWashGrowthAttrS2C = {};

  protected override onInit() {
    const { btnyes, btnNO, btnClose } = this.panel.body;
    for (const refusal of [btnNO, btnClose]) this.addStageClick(refusal, () => PanelPropertyReset.dispose());
    this.addStageClick(btnyes, async () => {
      const { cricketId = 0 } = this.offer.cricketInfo ?? {};
      if ((await ask(btnyes, 'cricketReplaceGrowthAttr', cricketId)) || this.isTaken) this.close();
    });
  }

  /** Only the answer got lost. */
  private get isTaken() {
    const { cricketInfo: offered = {} } = this.offer;
    const now = DataCuZhi.of(offered.cricketId);
    // Growth rates alone decide, not the values; a cricket that is not in the data counts as not
    // taken.
    return !!now && abilities.every(([, , , rate, , newRate]) => now[rate] === offered[newRate]);
  }

  setNewData(offer: GamerCricketWashGrowthAttrS2C) {
    this.offer = offer;
    const { cricketInfo: offered = {}, fixed = [] } = offer;
    const { list, tfWhose } = this.panel.body;
    tfWhose.setVars(Config.getCricket(offered.cricketId ?? 0)?.name ?? '');
    const now: GamerCricketInfo = DataCuZhi.of(offered.cricketId) ?? {};
    // fixed counts from 1, the index from 0: [1, 3] drops the first and third ability.
    const rows = abilities.filter((_, i) => !fixed.includes(i + 1));
    list.itemRenderer = (i, { comProperty, comNewProperty, comState }) => {
      const [, , value, rate, newValue, newRate] = rows[i];
      // A missing rate counts as 0 on either side. The page below follows these rates, so a value
      // that rises at an equal rate still reads same.
      const [before, after] = [now[rate] ?? 0, offered[newRate] ?? 0];
      drawAbility(comProperty, rows[i], now[value], before);
      drawAbility(comNewProperty, rows[i], offered[newValue], after);
      for (const side of [comProperty, comNewProperty]) side.c_lock_to_empty();
      comState.c_state.page = after > before ? 'up' : after < before ? 'down' : 'same';
    };
    list.numItems = rows.length;
  }
}
