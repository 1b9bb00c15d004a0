/*
 * Lists what a guess earns by how well it did, and marks the row that the player's own guess
 * reached. That row can be taken only in the reward stage; `setGuess` stores its id before
 * `update` looks for it.
 */
import { Config } from '../../../config';
import { ask } from '../../../net';
import { Dialog, ListRender } from '../../../ui';
import type { UI_PanelShiWangJingCaiAward } from '../../../ui/views/ShiWang';
import { member, stageNow, stages } from './rules';

/**
 * These labels go by row, not by id, so they must keep the order of the `LionKingGuess` table. A
 * row after the sixth shows its number alone.
 */
const guessed = ['成功猜对冠亚季', '成功猜对冠亚', '成功猜对冠军', '成功猜对亚军', '成功猜对季军', '参与'];

/** What a guess is worth. */
export class PanelShiWangJingCaiAward extends Dialog<UI_PanelShiWangJingCaiAward> {
  private guess = 0;

  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const { id, rewards } = Config.Data.LionKingGuess[i];
      const isOwn = id === this.guess && stageNow() === stages.rewards;
      row.tf.setVars(`${i + 1}.${guessed[i] ?? ''}`);
      // The own row turns from 'yes' to 'geted' once the member's status is set; other rows stay
      // 'no', as do all rows before the reward stage.
      row.c_get.page = !isOwn ? 'no' : member().guessingStatus ? 'geted' : 'yes';
      ListRender.render_UI_ComItemIcon(row.listRewards, rewards);
    };
    this.addStageListItemClick(list, ({ btnGet }, { initiator }) => {
      if (initiator === btnGet) ask(btnGet, 'lionKingGuessAward');
    });
  }

  setGuess(id = 0) {
    this.guess = id;
  }

  override update() {
    const { list } = this.panel.body;
    const { LionKingGuess } = Config.Data;
    list.numItems = LionKingGuess.length;
    // What can be taken is seen at once.
    const own = LionKingGuess.findIndex(({ id }) => id === this.guess);
    // No row matches when the index is -1, and then the list stays where it is. The row count is
    // set first, so that there is a row to scroll to.
    if (own >= 0 && stageNow() === stages.rewards && !member().guessingStatus) list.scrollTo(own);
  }
}
