/*
 * Shows the boss awards in two tabs, one for the guild's damage and one for the player's own, and
 * asks the server for an award when its button is pressed. ofGuild and ofPlayer bring both tabs to
 * the same shape of damage done, mark and awards, so that showRows draws them alike. A claimed
 * award comes back as a higher mark, and the redraw moves its row down.
 */
import { CnTools } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { ask } from '../../../net';
import { Dialog, ListRender } from '../../../ui';
import type { UI_PanelGangAward } from '../../../ui/views/Faction';
import { DataGang } from '../DataGang';

interface Award {
  id: number;
  /** The damage that it takes. */
  needed: number;
  items: readonly (readonly number[])[];
}

/** What the hunt brings: for what the whole guild has done, and for the player's own blows. */
export class PanelGangAward extends Dialog<UI_PanelGangAward> {
  protected override onInit() {
    const { list, c_tab } = this.panel.body;
    this.addStageChanged(c_tab, () => this.update());
    this.addStageListItemClick(list, ({ btnGet }, { initiator }) => {
      // A click elsewhere in the row arrives here too; only one on its button claims.
      if (initiator !== btnGet) return;
      ask(btnGet, c_tab.page === '1' ? 'gangBossChallengeReward' : 'gangBossSelfDamageReward');
    });
  }

  override update() {
    this.showRows();
    this.panel.body.list.scrollToTop();
  }

  /** Again after each blow of the guild, wherever the player has scrolled to. */
  showRows() {
    const { list, c_tab, btnTotalAward, btnPersonAward } = this.panel.body;
    const { damage, mark, awards } = c_tab.page === '1' ? ofGuild() : ofPlayer();
    // Awards still to be had come before those taken: with the mark at 2, ids 1 to 4 are listed as
    // 3, 4, 1, 2.
    const rows = [...awards.filter(({ id }) => id > mark), ...awards.filter(({ id }) => id <= mark)];
    list.itemRenderer = (i, row) => {
      const { id, needed, items } = rows[i];
      row.c_State.page = id <= mark ? 'get' : damage >= needed ? 'yes' : 'no';
      // Damage beyond the goal is capped, so 700 against 500 reads as 500 of 500.
      row.tfHarm.setVars(CnTools.formatNum(Math.min(damage, needed)), CnTools.formatNum(needed));
      ListRender.render_UI_ComItemIcon(row.listReward, items);
    };
    list.numItems = rows.length;
    btnTotalAward.c_hint.page = DataGang.gangBossHasRewardTotal ? 'yes' : 'no';
    btnPersonAward.c_hint.page = DataGang.gangBossHasRewardPerson ? 'yes' : 'no';
  }
}

/** Awards up to the mark are taken. */
function ofGuild(): { damage: number; mark: number; awards: Award[] } {
  // Only rows of the boss's own guild level count; while no boss is known, no level matches and
  // the list stays empty.
  const { gangLevel } = Datas.allData.gangdata.boss ?? {};
  const rows = Config.Data.GuildChallengeAccuRewards.filter(({ level }) => level === gangLevel);
  const awards = rows.map(({ id, damage, awards }) => ({ id, needed: damage, items: awards }));
  return { damage: DataGang.gangDamage, mark: DataGang.deeds.gangReward, awards };
}

function ofPlayer(): ReturnType<typeof ofGuild> {
  const { selfDamage, selfReward } = DataGang.deeds;
  const awards = Config.Data.GuildChallengeTarget.map(({ id, harm, reward }) => ({ id, needed: harm, items: reward }));
  return { damage: selfDamage, mark: selfReward, awards };
}
