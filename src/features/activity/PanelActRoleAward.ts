/*
 * Lists the realm gifts and sends a request when the button of a row is tapped. `update` sorts a
 * copy of the config rows into `realms` and then sets the row count; the renderer reads `realms`
 * by index, so the order has to stand before the count is set.
 */
import { Config, type RealmTargetRewardRow } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActRoleAward } from '../../ui/views/Activity';
import { isRealmTaken } from './rules';

/**
 * Taken is asked first, because a realm whose gift is taken has been reached too.
 */
const stateOf = ({ reamId }: RealmTargetRewardRow) =>
  isRealmTaken(reamId) ? 'geted' : Datas.role.base.realmId >= reamId ? 'yes' : 'no';
/**
 * The index is the sort rank: gifts to take lead, taken ones sink to the end.
 */
const order = ['yes', 'no', 'geted'];

/** A gift for each realm that is reached. */
export class PanelActRoleAward extends Dialog<UI_PanelActRoleAward> {
  private realms: RealmTargetRewardRow[] = [];

  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const realm = this.realms[i];
      row.data = realm;
      row.c_plan_to_no();
      row.c_state.page = stateOf(realm);
      row.tfName.setVars(realm.tag);
      ListRender.render_UI_ComFundIcon(row.list, realm.reward);
    };
    this.addStageListItemClick(list, ({ btnGet, data }, { initiator }) => {
      if (initiator === btnGet) ask(btnGet, 'realmTargetReward', data.id);
    });
  }

  override update() {
    const place = (realm: RealmTargetRewardRow) => order.indexOf(stateOf(realm));
    this.realms = [...Config.Data.RealmTargetReward].sort((a, b) => place(a) - place(b) || a.id - b.id);
    this.panel.body.list.numItems = this.realms.length;
  }
}
