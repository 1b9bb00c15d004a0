/*
 * Lists guilds from the latest gangList answer and offers the ways into one. Tapping a row opens
 * the guild's card, its button applies directly, and the field below looks a guild up by number;
 * these three go through the helpers in ask. Founding opens another panel, and the random entry is
 * left to the server. update() sorts the answer into guilds, which the row renderer then reads by
 * index.
 */
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, DataTemp } from '../../../data';
import { ask } from '../../../net';
import { type GangBaseDTO, ProtoData } from '../../../proto';
import { Dialog, openPanel } from '../../../ui';
import type { UI_ComGangListItem, UI_PanelGangRequest } from '../../../ui/views/Faction';
import { emptyHeight, fitWindowToList } from '../../../widgets/fit';
import { showFlag } from '../../../widgets/head/showFlag';
import { apply, find, visit } from './ask';

const { toNumber } = LongTools;

/** The guilds, for a player who has none: he knocks at one, takes any, or founds his own. */
export class PanelGangRequest extends Dialog<UI_PanelGangRequest> {
  private guilds: GangBaseDTO[] = [];

  protected override onInit() {
    const { list, ipt, btnInquire, btnEstablish, comRandom } = this.panel.body;
    list.itemRenderer = (i, row) => drawGuild(row, this.guilds[i], i);
    this.addStageListItemClick(list, (row, { initiator }) => {
      // The button is part of the row, so its taps arrive here too and are told apart by the
      // initiator.
      if (initiator === row.btnReq) apply(row.btnReq, row.data);
      else visit(row, row.data.id);
    });
    this.addStageClick(btnInquire, () => find(btnInquire, ipt));
    this.addStageEvent(ipt, 'submit', () => find(btnInquire, ipt));
    this.addStageClick(btnEstablish, () => openPanel('PanelGangCreate'));
    this.addStageClick(comRandom, () => ask(comRandom, 'gangFastJoin'));
  }

  override update() {
    const { list, c_state } = this.panel.body;
    // Copied first, because sort() works in place and would reorder the stored answer. Higher
    // levels come first, equal ones by lower id: ids 9, 4, 2 with levels 3, 5, 5 become 2, 4, 9. A
    // missing level counts as 0.
    this.guilds = [...(ProtoData.instance.gangList?.list ?? [])].sort(
      (a, b) => (b.level ?? 0) - (a.level ?? 0) || toNumber(a.id) - toNumber(b.id),
    );
    c_state.page = this.guilds.length ? 'no' : 'yes';
    list.numItems = this.guilds.length;
    fitWindowToList(this.panel.body, list, emptyHeight);
  }
}

function drawGuild(row: UI_ComGangListItem, guild: GangBaseDTO, index: number) {
  const { id, name = '', masterName = '', flag, level = 0, members = 0, realmId = 0 } = guild;
  row.data = guild;
  row.tfRank.text = `${index + 1}`;
  showFlag(row.ldFlag, flag);
  row.tfName.plainText = name;
  row.tfLv.setVars(level);
  // The required realm shows only when it is above the player's; an equal one is enough for
  // apply().
  row.tfRealm.visible = realmId > Datas.role.base.realmId;
  row.tfRealm.setVars(Config.getRealmTable(realmId)?.name ?? '');
  row.tfMemberName.plainText = masterName;
  row.tfQuantity.setVars(members, Config.getGangLevel(level)?.maxMember ?? '');
  // Marks guilds already asked, by the same record that closes the way in on the guild's card.
  row.c_requestEd.page = DataTemp.factionReqRecordList.some((asked) => LongTools.equals(asked, id)) ? 'yes' : 'no';
}
