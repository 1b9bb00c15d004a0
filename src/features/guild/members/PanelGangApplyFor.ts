import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { ask, GameServerSenderNew } from '../../../net';
import { type BaseRoleDTO, ProtoData } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelGangApplyFor } from '../../../ui/views/Faction';
import { guardRows } from '../../../widgets/guardRows';
import { DataGang } from '../DataGang';

const { toNumber } = LongTools;
const [refused, admitted] = [0, 1];

/** Who wants to be taken in, and the rules of the door. The rules are sent when the screen closes. */
export class PanelGangApplyFor extends Dialog<UI_PanelGangApplyFor> {
  private people: BaseRoleDTO[] = [];
  /** The rules as the player found them. */
  private initRealm = 0;
  private initAutoJoin = false;

  protected override onInit() {
    const { list, checkFight, btnReject, checkAstrict, comboSort } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const { skin, realmId = 0, name = '', power } = this.people[i];
      row.data = this.people[i];
      row.comHead.component.setData(skin, realmId);
      row.tfName.plainText = name;
      row.tfValue.tfPow.setVars(toNumber(power));
      row.ldRealmIcon.url = `ui://Common/realm${realmId}`;
    };
    this.addStageListItemClick(list, (row, { initiator }) => {
      if (initiator === row.btnYes) ask(row.btnYes, 'gangReplyJoin', admitted, row.data.id);
      else if (initiator === row.btnNo) ask(row.btnNo, 'gangReplyJoin', refused, row.data.id);
      else if (initiator === row.comHead) ask(row.comHead, 'getUserInfo', row.data.id);
    });
    this.addStageClick(btnReject, () => this.people.length && ask(btnReject, 'gangReplyJoin', refused, 0));
    this.addStageChanged(checkFight, () => this.updateList());
    // Who chooses a realm wants the limit.
    this.addStageChanged(comboSort, () => {
      checkAstrict.selected = true;
    });
  }

  protected override onShown() {
    super.onShown();
    GameServerSenderNew.gangAskList();
  }

  protected override onHide() {
    super.onHide();
    // Who has left the guild meanwhile has no say there.
    if (!DataGang.gang) return;
    const { realm, autoJoin } = this.chosen;
    const { initRealm, initAutoJoin } = this;
    if (realm !== initRealm)
      insist(
        () => ask('gangMinRealmId', realm),
        () => (DataGang.gang?.realmId ?? 0) === initRealm,
      );
    if (autoJoin !== initAutoJoin)
      insist(
        () => ask('gangAotoJoin', autoJoin),
        () => !!DataGang.gang?.autoJoin === initAutoJoin,
      );
  }

  private get chosen() {
    const { checkAstrict, comboSort, checkRandom } = this.panel.body;
    return { realm: checkAstrict.selected ? Number(comboSort.value) : 0, autoJoin: checkRandom.selected };
  }

  /** The rules that the player has changed are kept when he leaves. */
  override lookAgain() {
    GameServerSenderNew.gangAskList();
  }

  override update() {
    const { checkAstrict, comboSort, checkRandom } = this.panel.body;
    const { realmId = 0, autoJoin = false } = DataGang.gang ?? {};
    const realms = Config.Data.RealmTable.filter(({ show }) => show === 1);
    comboSort.items = realms.map(({ name }) => name);
    comboSort.values = realms.map(({ id }) => `${id}`);
    comboSort.selectedIndex = Math.max(
      realms.findIndex(({ id }) => id === realmId),
      0,
    );
    checkAstrict.selected = realmId > 0;
    checkRandom.selected = autoJoin;
    // A realm that cannot be chosen any more shows as another one, and stays as long as the player leaves it.
    this.initRealm = this.chosen.realm;
    this.initAutoJoin = autoJoin;
    this.updateList();
  }

  updateList() {
    const { list, c_vacant, checkFight, tfTodyJoinInfo, tfOnKeyRejectInfo } = this.panel.body;
    const people = [...(ProtoData.instance.gangAskList?.list ?? [])];
    if (checkFight.selected) people.sort((a, b) => toNumber(b.power) - toNumber(a.power));
    guardRows(this.people, people);
    this.people = people;
    list.numItems = this.people.length;
    c_vacant.page = this.people.length ? 'no' : 'yes';
    tfTodyJoinInfo.setVars(Datas.allData.gangdata.day?.dayJoin ?? 0, Config.Data.ConstServer.gangDayJoinLimit);
    tfOnKeyRejectInfo.setVars(this.people.length);
  }
}

/** Nobody would see that a rule got lost with the line; to set it twice does no harm. */
async function insist(set: () => Promise<unknown>, isOld: () => boolean) {
  if (!(await set()) && isOld()) set();
}
