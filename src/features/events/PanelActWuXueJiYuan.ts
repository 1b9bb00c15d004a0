import { calls, DateTimeTools, toast } from '../../app';
import { Config, type KungfuChanceRow } from '../../config';
import { PayTools, ServerTime } from '../../data';
import { ask } from '../../net';
import { Dialog, endScreens, ListRender } from '../../ui';
import type { UI_ComWuXue, UI_PanelActWuXueJiYuan } from '../../ui/views/Activity';
import { canTakeChance, chanceEnd, chanceOf, isUnlocked, openChances, rewardsOf } from './rules';

/** The path winds: of four cells the last two run back. */
const order = [0, 1, 3, 2];
const arrows = ['right', 'down', 'down', 'left'] as const;

/** Chances for martial arts: a path of gifts, some free, some for money, until the time is over. */
export class PanelActWuXueJiYuan extends Dialog<UI_PanelActWuXueJiYuan> {
  private type = 0;

  protected override onInit() {
    const { listTab, list } = this.panel.body;
    listTab.itemRenderer = (i, tab) => {
      const { id, tabName } = openChances()[i];
      tab.data = id;
      tab.title = tabName;
      tab.c_isCurrent.page = id === this.type ? 'yes' : 'no';
      tab.c_hint.page = canTakeChance(id) ? 'yes' : 'no';
    };
    this.addStageListItemClick(listTab, ({ data }) => {
      this.type = data;
      this.update();
    });
    list.itemRenderer = (i, cell) => {
      const rows = rewardsOf(this.type);
      const place = i - (i % 4) + order[i % 4];
      const reward = rows[place];
      // Where only three are left, the last line holds one, on the right.
      cell.visible = !!reward;
      if (reward) this.draw(cell, reward, place === rows.length - 1 ? 'none' : arrows[i % 4]);
    };
    this.addStageListItemClick(list, (cell, { initiator }) => {
      const { unlock }: KungfuChanceRow = cell.data;
      if (initiator === cell.btnBuy && cell.c_lock_is_yes) toast(Config.Data.Lang.tipWuXueJiYuanOrder);
      else if (initiator === cell.btnBuy) calls.shop?.buyProduct(unlock);
      else if (initiator === cell.btnGet || initiator === cell.btnFree)
        ask(initiator as UI_ComWuXue['btnGet'], 'kungFuChanceAward', this.type);
    });
  }

  protected override onShown() {
    super.onShown();
    this.tick('end', () => this.countDown(), 1000, true);
  }

  /** A path that has been walked makes room for the next one. */
  override update() {
    const chances = openChances();
    const { listTab, list } = this.panel.body;
    if (!chances.length) return this.close();
    if (!chances.some(({ id }) => id === this.type))
      this.type = (chances.find(({ id }) => canTakeChance(id)) ?? chances[0]).id;
    listTab.numItems = chances.length;
    const { length } = rewardsOf(this.type);
    list.numItems = length % 4 === 3 ? length + 1 : length;
  }

  private draw(cell: UI_ComWuXue, reward: KungfuChanceRow, arrow: UI_ComWuXue['c_direction']['page']) {
    const { id, unlock } = reward;
    const rows = rewardsOf(this.type);
    cell.data = reward;
    cell.c_direction.page = arrow;
    if (id <= (chanceOf(this.type)?.id ?? 0)) cell.c_state_to_geted();
    else cell.c_state.page = !unlock ? 'free' : isUnlocked(unlock) ? 'buyed' : 'buy';
    if (unlock) cell.btnBuy.title = PayTools.priceOf(unlock);
    const isBarred = rows.slice(0, rows.indexOf(reward)).some((row) => !isUnlocked(row.unlock));
    cell.btnFree.c_hint.page = isBarred ? 'no' : 'yes';
    cell.c_lock.page = isBarred ? 'yes' : 'no';
    ListRender.render_UI_ComFundIcon(cell.list, reward.reward);
  }

  private countDown() {
    const left = chanceEnd(this.type) - ServerTime.getServerTime();
    // Another price must not slip under the finger that is about to buy on this path.
    const { tabName } = Config.getkungfuChanceType(this.type)!;
    if (left <= 0) return endScreens([this.panelKey], `${tabName}已随风散去`);
    this.panel.body.tfLessTm.setVars(DateTimeTools.getSecFormatHHmmss(left));
  }
}
