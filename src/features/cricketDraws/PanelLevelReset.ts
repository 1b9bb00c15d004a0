/*
 * Pairs a cricket's random features with the ones a reroll offers, and sends the player's answer.
 * setNewData has to come before a tap on btnyes, because it stores the id that is sent and the
 * offer that a failed request is checked against.
 */
import { Config } from '../../config';
import { DataCuZhi } from '../../data';
import { ask } from '../../net';
import type { GamerCricketWashRandomFeaturesS2C } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_PanelLevelReset } from '../../ui/views/CuZhi';

/** The features that a reroll offers, beside those that a cricket has: the player takes them, or leaves them. */
export class PanelLevelReset extends BasePanel<UI_PanelLevelReset> {
  private cricketId = 0;
  private offered: readonly number[] = [];

  protected override onInit() {
    const { btnyes, btnNO, btnClose } = this.panel.body;
    for (const refusal of [btnNO, btnClose]) this.addStageClick(refusal, () => PanelLevelReset.dispose());
    this.addStageClick(btnyes, async () => {
      const isDone = await ask(btnyes, 'cricketReplaceRandomFeatures', this.cricketId);
      // The cricket may have them, and only the answer got lost.
      const { randomFeatures = [] } = DataCuZhi.of(this.cricketId) ?? {};
      // Joined text makes the comparison depend on order: [7, 8] equals [7, 8] but not [8, 7].
      // With no match the panel stays open for another try.
      if (isDone || `${randomFeatures}` === `${this.offered}`) this.close();
    });
  }

  setNewData({ cricketInfo = {}, featuresId }: GamerCricketWashRandomFeaturesS2C) {
    const { cricketId = 0, washRandomFeatures = [] } = cricketInfo;
    this.cricketId = cricketId;
    this.offered = washRandomFeatures;
    // Pairing by index comes before the filter, so leaving out featuresId keeps partners together:
    // [7, 8] against [7, 9] without 7 gives [8, 9].
    const pairs = (DataCuZhi.of(cricketId)?.randomFeatures ?? [])
      .map((feature, i) => [feature, washRandomFeatures[i]])
      .filter(([feature]) => feature !== featuresId);
    const { c_buff, comBuff1, comBuff1New, comBuff2, comBuff2New, tfWhose } = this.panel.body;
    tfWhose.setVars(Config.getCricket(cricketId)?.name ?? '');
    c_buff.page = pairs.length > 1 ? 'yes' : 'no';
    for (const [i, tiles] of [
      [comBuff1, comBuff1New],
      [comBuff2, comBuff2New],
    ].entries())
      for (const [side, tile] of tiles.entries()) tile.component.setData(pairs[i]?.[side]);
  }
}
