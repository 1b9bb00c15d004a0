/*
 * Shows three rankings on tabs, each kept in its own slot of `ProtoData` until the panel hides.
 * `changeTab` draws a slot that is filled and otherwise sends the request for it; `update` draws
 * the chosen tab alone, so an answer for another one stays stored until its tab is opened. The
 * tabs of fighters and servers look different on the last day of the week, when `isLastDay` picks
 * the other branch.
 */
import { App, CnTools, LongTools } from '../../app';
import { ConfigTools, Datas, ServerTime } from '../../data';
import type { Loader } from '../../kit';
import { ask, GameServerSenderNew } from '../../net';
import { type BaseRoleDTO, ProtoData, type RankAreaDataDTO, type RankDataDTO } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_ComZhouFu, UI_PanelTongJiLingRank } from '../../ui/views/TongJiLing';
import { showRoleFigure, showTitle, withRealm } from '../../widgets/rank/roles';
import { DataTongJiLing } from './DataTongJiLing';

const day = 86_400;
const tabs = ['tongji', 'geren', 'zhoufu'] as const;
/**
 * Goes place by place with `tabs`. Each name is both a field of `ProtoData` and a request of
 * `GameServerSenderNew`, so a new tab needs all of these.
 */
const slots = ['bountyRank', 'bountyPersonFightRank', 'bountyAreaFightRank'] as const;
/** Left of this a role of a server looks to the right. */
const middle = 200;

const rankResOf = ({ skin, realmId = 0, id }: BaseRoleDTO) =>
  ConfigTools.getCharacterResByBaseRoleDTO(skin, realmId, id).rank_res;

/** On the last day of the week the servers still fight; on all others the winner is shown. */
const isLastDay = () => ServerTime.getWeekRemainTime() < day;

/** The best hunters, the best fighters, and the best servers. */
export class PanelTongJiLingRank extends BasePanel<UI_PanelTongJiLingRank> {
  /**
   * The renderer set once in `onInit` reads this field, so a new list must be stored here before
   * `numItems` is set.
   */
  private areaRankList: RankAreaDataDTO[] = [];

  protected override onInit() {
    const { body } = this.panel;
    this.addStageClick(body.btnClose, () => PanelTongJiLingRank.dispose());
    this.addStageClick(body.btnGet, () => ask(body.btnGet, 'bountyWeekendFightAward'));
    body.c_tab.page = DataTongJiLing.moment ? 'geren' : 'tongji';
    this.addStageChanged(body.c_tab, () => this.changeTab());
    body.listSundayRank.itemRenderer = (i, row) => this.drawArea(row, this.areaRankList[i]);
  }

  protected override onShown() {
    super.onShown();
    this.changeTab();
  }

  /** Every opening asks anew. */
  protected override onHide() {
    super.onHide();
    // `changeTab` sends nothing while a slot is filled, so a slot left over would show the old
    // ranking at the next opening.
    for (const slot of slots) ProtoData.instance[slot] = undefined;
  }

  private get tab() {
    // Counts from 1, so 'zhoufu' gives 3 and its slot is `slots[2]`.
    return tabs.indexOf(this.panel.body.c_tab.page) + 1;
  }

  private changeTab() {
    const { tab } = this;
    const slot = slots[tab - 1];
    if (ProtoData.instance[slot]) this.update(tab);
    else {
      this.updateHint();
      GameServerSenderNew[slot]();
    }
  }

  /** Draws a tab, if it is the chosen one. */
  override update(tab = this.tab) {
    this.updateHint();
    const { body } = this.panel;
    if (tab !== this.tab || !ProtoData.instance[slots[tab - 1]]) return;
    body.c_ZhouFu.page = isLastDay() ? 'sunday' : 'notSunday';
    if (tab === 1) body.comRankList.component.showTongJiTJ();
    else if (tab === 2) this.updateFighters();
    else this.updateAreas();
  }

  private updateHint() {
    this.panel.body.btnTabZF.c_hint.page = DataTongJiLing.hasWeekendAward ? 'yes' : 'no';
  }

  private updateFighters() {
    const { component: list, comSelf } = this.panel.body.comRankSpanList;
    if (!isLastDay()) {
      list.showTongJiGR(true, true);
      comSelf.tfValue.text = '';
      return;
    }
    const own = ProtoData.instance.bountyAreaRank?.data?.find(({ lsId }) => lsId === Datas.roleBase.lsid);
    const isListed = !!own?.data?.some(({ info }) => info?.id === Datas.role.base.id);
    list.showTongJiGR(isListed, !!DataTongJiLing.moment);
  }

  private updateAreas() {
    const { c_state } = this.panel.body;
    this.areaRankList = ProtoData.instance.bountyAreaFightRank?.rankList ?? [];
    c_state.page = this.areaRankList.length ? 'no' : 'yes';
    if (!this.areaRankList.length) return;
    if (isLastDay()) this.updateRankSunDay();
    else this.updateRankNotSunDay();
  }

  updateRankSunDay() {
    const { listSundayRank, comSelf } = this.panel.body;
    const own = this.areaRankList.find(({ areaId }) => areaId === Datas.roleBase.lsid);
    comSelf.c_empty.page = own ? 'no' : 'yes';
    comSelf.tfRank.text = `${own?.rank ?? ''}`;
    comSelf.tfValue.text = CnTools.formatNum(LongTools.toNumber(own?.score));
    listSundayRank.numItems = this.areaRankList.length;
  }

  /** The best of the server that leads stands before the others. */
  updateRankNotSunDay() {
    const { body } = this.panel;
    // Needs a list with at least one server, which `updateAreas` sees to; destructuring an empty
    // one throws.
    const [{ name = '', data = [] }] = this.areaRankList;
    const [first, ...others] = data;
    const { weekendAwarded, openFight } = Datas.TongJiLingInfo;
    // Before the first fights, and while others run, there is nothing to take.
    const canWait = openFight > 0 && !DataTongJiLing.moment;
    // With `openFight` 2 and no fights running the page is 'no', with `openFight` 0 it is 'none';
    // a reward already taken gives 'yes' in either case.
    body.c_gat.page = weekendAwarded ? 'yes' : canWait ? 'no' : 'none';
    body.btnGet.c_state.page = DataTongJiLing.hasWeekendAward ? 'gold' : 'jade';
    // Replaces the page set by `updateAreas`: a leading server without a role counts as empty too.
    body.c_state.page = first ? 'no' : 'yes';
    if (!first) return;
    const role = withRealm(first.info);
    body.tfServer.plainText = name;
    body.tfName.plainText = role.name ?? '';
    body.tfPow.tfPow.text = CnTools.formatNum(LongTools.toNumber(role.power));
    body.ldTitle.visible = showTitle(body.ldTitle, role);
    showRoleFigure(body.comAniScale, role);
    // Picture 0 shows the second of the server, so the second to the fifth get 'r' and those after
    // them 'l'.
    showOthers(body.g_roleBody.getIncludeList() as Loader[], others, (info, _, i) =>
      App.getRankRoleHalfImg(rankResOf(info), i < 4 ? 'r' : 'l'),
    );
  }

  private drawArea(row: UI_ComZhouFu, { rank = 0, name = '', score, data = [] }: RankAreaDataDTO) {
    const [first, ...others] = data;
    row.tfRank.text = CnTools.getNumStr(rank);
    row.tfServer.plainText = name;
    row.tfValue.text = CnTools.formatNum(LongTools.toNumber(score));
    row.tfName.plainText = first?.info?.name ?? '';
    if (first) showRoleFigure(row.comAni, withRealm(first.info));
    // A picture at x 199 takes the ending `_2`, one at 200 takes `_3`.
    showOthers(row.g_roleBody.getIncludeList(), others, (info, { x }) =>
      App.getRankRoleImg(`${rankResOf(info)}_${x < middle ? 2 : 3}`),
    );
  }
}

/**
 * Pairs pictures and roles by place. Pictures left over are hidden and lose their address, so a
 * reused row keeps no face from before; roles beyond the last picture are not shown.
 */
function showOthers(
  pictures: readonly Loader[],
  others: readonly RankDataDTO[],
  addressOf: (role: BaseRoleDTO, picture: Loader, index: number) => string,
) {
  for (const [i, picture] of pictures.entries()) {
    const role = others[i]?.info;
    picture.visible = !!role;
    picture.url = role ? addressOf(withRealm(role), picture, i) : '';
  }
}
