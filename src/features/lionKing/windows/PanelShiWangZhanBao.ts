/*
 * Ranks guilds by damage in one of two reports, chosen by the tab. Showing the dialog or changing
 * the tab asks the server, and the sorted reply is kept in `guilds`, from which the rows are
 * drawn. A tap on a row opens its members, while a tap on one of its two buttons goes to that
 * guild's group and closes the dialog.
 */
import { LongTools } from '../../../app';
import { ask } from '../../../net';
import type { LionKingGangDamageDTO } from '../../../proto';
import { Dialog, openPanel, shownPanel } from '../../../ui';
import type { UI_PanelShiWangZhanBao } from '../../../ui/views/ShiWang';
import { showFlag } from '../../../widgets/head/showFlag';

/** Reports are asked for by their number: of harm done, of harm suffered. */
const kinds = { no: 2, yes: 1 } as const;

/** Guilds by the harm between them and the player's own; a button leads to their lion. */
export class PanelShiWangZhanBao extends Dialog<UI_PanelShiWangZhanBao> {
  private guilds: LionKingGangDamageDTO[] = [];

  protected override onInit() {
    const { list, c_tab } = this.panel.body;
    list.itemRenderer = (place, row) => {
      const guild = this.guilds[place];
      const [damage, hp] = [guild.damage, guild.hp].map((value) => LongTools.toNumber(value));
      row.data = guild;
      row.c_fight.page = c_tab.page;
      showFlag(row.flag, guild.flag);
      row.tfName.plainText = guild.name ?? '';
      row.tfServer.plainText = guild.serverName ?? '';
      row.tfRank.setVars(place + 1);
      // Damage of 250 against 1000 hp reads 25.00%; without hp it reads 0.00% instead of dividing
      // by zero.
      row.tfHurt.text = `${(hp ? (damage / hp) * 100 : 0).toFixed(2)}%`;
    };
    this.addStageListItemClick(list, ({ data, btnContribution, btnFight }, { initiator }) => {
      if (initiator !== btnContribution && initiator !== btnFight)
        return openPanel('PanelShiWangZhanBaoWindows', (panel) => panel.setMembers(data.memberList));
      // If that panel is not shown there is nothing to move, and the dialog closes all the same.
      shownPanel('PanelShiWangZhengBa')?.moveToChooseGroup(data.gangId);
      this.close();
    });
    this.addStageChanged(c_tab, () => this.askReport());
  }

  protected override onShown() {
    super.onShown();
    this.askReport();
  }

  private async askReport() {
    const { list, c_tab } = this.panel.body;
    const { page } = c_tab;
    const reply = await ask('lionKingGangDamage', kinds[page]);
    // A reply for a tab that was left in the meantime is dropped, or it would replace the report
    // now chosen.
    if (!reply || this.isDisposed || c_tab.page !== page) return;
    const harm = ({ damage }: LionKingGangDamageDTO) => LongTools.toNumber(damage);
    // The list is copied first, since sort() would reorder the reply itself.
    this.guilds = [...(reply.damageGangList ?? [])].sort((one, other) => harm(other) - harm(one));
    list.numItems = this.guilds.length;
    this.panel.body.c_vacant.page = this.guilds.length ? 'no' : 'yes';
  }
}
