/*
 * Shows one owned cricket and sends the requests to star, feed and wash it. Whoever opens it calls
 * setCricketID first, then update reads the config row and the player's data by id and fills each
 * part of the body. The locked abilities are kept here and decide the price of a washing and what
 * its request holds fixed. Item news redraws the window, so prices and buttons follow what the
 * player still has. If a washing's answer is lost, findOffer compares the data before and after to
 * recover the offer.
 */
import { App, toast } from '../../app';
import { Config, type CricketRow } from '../../config';
import { ConfigTools, DataCuZhi, DataItem, Datas } from '../../data';
import { endWorkIn } from '../../kit';
import { ask, netEvents } from '../../net';
import type { GamerCricketInfo } from '../../proto';
import { Dialog, openInTurn, openPanel } from '../../ui';
import type { UI_PanelInfoWindows } from '../../ui/views/CuZhi';
import { abilities, drawAbility } from '../../widgets/cricket/abilities';

/** Feeds crickets. */
const powder = 4010250;
const mostLocks = 3;

/** One cricket of the player: what it can do and gives, and the four ways to make more of it. */
export class PanelInfoWindows extends Dialog<UI_PanelInfoWindows> {
  private id = 0;
  /** Those that the arrows lead to, in their order. */
  private others: readonly { id: number }[] = [];
  /** Numbers of the abilities that a washing leaves alone. */
  private locked: number[] = [];

  protected override onInit() {
    const { body } = this.panel;
    const { btnLeft, btnRight, btnPetLevelUp, btnLevelUp, btnReset, btnLevelReset, listProperty } = body;
    this.addStageClick(btnLeft, () => this.turn(-1));
    this.addStageClick(btnRight, () => this.turn(1));
    this.addStageClick(btnPetLevelUp, () => ask(btnPetLevelUp, 'cricketStar', this.id));
    this.addStageClick(btnLevelUp, () => this.feed());
    this.addStageClick(btnReset, () => {
      // A copy, because toggleLock pushes into the same array, and the offer may be shown long
      // after the request has gone out.
      const fixed = [...this.locked];
      this.findOffer(ask(btnReset, 'cricketWashGrowthAttr', this.id, fixed), (cricketInfo) =>
        openInTurn('PanelPropertyReset', (panel) => panel.setNewData({ cricketInfo, fixed })),
      );
    });
    this.addStageClick(btnLevelReset, () =>
      this.findOffer(ask(btnLevelReset, 'cricketWashRandomFeatures', this.id, 0), (cricketInfo) =>
        openInTurn('PanelLevelReset', (panel) => panel.setNewData({ cricketInfo })),
      ),
    );
    this.addStageListItemClick(listProperty, ({ data }) => this.toggleLock(data as number));
    for (const price of [body.comLvNeed, body.comValueReset, body.comReset])
      this.addStageClick(price, () => openPanel('PanelItemFrom', (ways) => ways.setItemId(powder)));
    this.addStageEvent(netEvents, 'items', () => this.update());
  }

  setCricketID(id: number, others: readonly { id: number }[]) {
    // Showing the same cricket again leaves running work alone; only a change of cricket ends it.
    if (id !== this.id) endWorkIn(this.panel);
    this.id = id;
    this.others = [...others];
    // Locks belong to the cricket on show, so they don't travel along when the arrows lead to
    // another one.
    this.locked = [];
  }

  override update() {
    const row = Config.getCricket(this.id);
    const cricket = DataCuZhi.of(this.id);
    // Without a config row or an owned cricket nothing is drawn. The helpers called below rely on
    // this check.
    if (!row || !cricket) return;
    const { body } = this.panel;
    const { star = 0, level = 0, fixFeatures = [], randomFeatures = [] } = cricket;
    body.comBigIcon.ldIconMen.url = App.resCuZhiImgPath(row.image);
    body.comBigIcon.c_quality.page = `${row.quality}` as typeof body.comBigIcon.c_quality.page;
    body.tfName.text = row.name;
    body.tfLv.setVars(star, level);
    body.btnLeft.visible = body.btnRight.visible = this.others.length !== 1;
    this.showStar(row, star);
    this.showLevel(row, star, level);
    this.showWashing();
    this.showAbilities();

    // Fixed features come first, so a lone random feature takes the first place. With fewer than
    // two, second is undefined and c_buff goes to 'no'.
    const [first, second] = [...fixFeatures, ...randomFeatures];
    body.c_buff.page = second ? 'yes' : 'no';
    body.comBuff1.component.setData(first);
    body.comBuff2.component.setData(second);

    body.listPropertyItem.itemRenderer = (i, line) => {
      // The gain grows with the star and not with the level: base 2 and more 0.5 at star 3 make
      // 3.5, shown as 4.
      const [property, base, more] = row.propertyLevelAdd[i];
      line.tf.text = ConfigTools.getPropertyAddStr(property, Math.round(base + more * star));
    };
    body.listPropertyItem.numItems = row.propertyLevelAdd.length;
  }

  private showStar({ starLevelRange, starStarUpNeedPropId: chip, multiStarUpNeedPropNum }: CricketRow, star: number) {
    const { body } = this.panel;
    const isLast = star >= starLevelRange;
    // The present star is the index of the price for the next one, so star 0 pays the first entry.
    // At the last star the value isn't used.
    const need = multiStarUpNeedPropNum[star];
    const canPay = !isLast && DataItem.isItemEnough(chip, need);
    body.c_petlevemax.page = isLast ? 'yes' : 'no';
    body.c_petleveup.page = canPay ? 'yes' : 'no';
    body.btnPetLevelUp.c_hint.page = canPay ? 'yes' : 'no';
    body.comPetLvNeed.visible = !isLast;
    if (!isLast) body.comPetLvNeed.component.setData(chip, need);
  }

  /** At its star's highest level a cricket needs nothing, until it gets the next star. */
  private showLevel({ starLevelRange, multiStarLimitLevel, levelUpNeed }: CricketRow, star: number, level: number) {
    const { body } = this.panel;
    // Each star has its own level limit. A cricket at the limit has a need of 0, which keeps the
    // button lit so that a tap can reach the toast in feed.
    const isFull = level >= multiStarLimitLevel[star];
    const isLast = isFull && star >= starLevelRange;
    // The price rises evenly with the level: with levelUpNeed [100, 10], level 9 would cost 100 +
    // 10 * 9 = 190.
    const need = isFull ? 0 : levelUpNeed[0] + levelUpNeed[1] * level;
    body.c_levemax.page = isLast ? 'yes' : 'no';
    body.c_leveup.page = DataItem.isItemEnough(powder, need) ? 'yes' : 'no';
    body.comLvNeed.visible = !isLast;
    if (!isLast) body.comLvNeed.component.setData(powder, need);
  }

  private feed() {
    const { btnLevelUp, checkQuickLevelUp, c_leveup } = this.panel.body;
    const { star = 0, level = 0 } = DataCuZhi.of(this.id) ?? {};
    // The limit is checked before the button's state, because at the limit the price is 0 and
    // c_leveup says 'yes' as well.
    if (level >= Config.getCricket(this.id)!.multiStarLimitLevel[star]) toast(Config.Data.Lang.cuZhiLvMax);
    else if (c_leveup.page === 'yes') ask(btnLevelUp, 'cricketUpgrade', this.id, checkQuickLevelUp.selected);
  }

  /** Who has paid for a washing whose answer got lost with the line finds in the cricket what it offers. */
  private async findOffer(answer: Promise<object | undefined>, show: (cricket: GamerCricketInfo) => void) {
    const { id } = this;
    const { allData } = Datas;
    // Both values must be read before the await, since the answer or a new login changes the data
    // they come from.
    const [powderBefore, offersBefore] = [DataItem.getItemCountNum(powder), offersOf(id)];
    // A refusal leaves the data as they are; only after a lost line they come anew.
    if ((await answer) || Datas.allData === allData || !this.onStage) return;
    // Both signs are needed: powder may have gone into a feeding, and an offer that was there
    // before is no result of this washing.
    const isPaid = DataItem.getItemCountNum(powder) < powderBefore && offersOf(id) !== offersBefore;
    if (isPaid) show(DataCuZhi.of(id)!);
  }

  private showWashing() {
    const { body } = this.panel;
    const { cricketXiLianAttr, cricketXiLianSpec } = Config.Data.ConstServer;
    // The number of locks is the index of the price, from 0 to mostLocks, so the table needs an
    // entry for each of these counts.
    const [item, count] = cricketXiLianAttr[this.locked.length];
    body.c_reset.page = body.btnReset.c_hint.page = DataItem.isItemEnough(item, count) ? 'yes' : 'no';
    body.comValueReset.component.setData(item, count);
    const [other, more] = cricketXiLianSpec[0];
    body.c_LeveReset.page = body.btnLevelReset.c_hint.page = DataItem.isItemEnough(other, more) ? 'yes' : 'no';
    body.comReset.component.setData(other, more);
  }

  private showAbilities() {
    const { listProperty } = this.panel.body;
    const cricket = DataCuZhi.of(this.id)!;
    listProperty.itemRenderer = (i, row) => {
      const [, , value, rate] = abilities[i];
      drawAbility(row, abilities[i], cricket[value], cricket[rate]);
      // Abilities are numbered from 1 here, in locked and in the request, while the list counts
      // from 0: the first row carries 1.
      row.data = i + 1;
      row.c_lock.page = this.locked.includes(i + 1) ? 'yes' : 'no';
    };
    listProperty.numItems = abilities.length;
  }

  private toggleLock(ability: number) {
    // A locked ability can be released even when the limit is reached; a further one is then
    // ignored, without a redraw.
    if (this.locked.includes(ability)) this.locked = this.locked.filter((each) => each !== ability);
    else if (this.locked.length < mostLocks) this.locked.push(ability);
    else return;
    this.showAbilities();
    this.showWashing();
  }

  private turn(step: 1 | -1) {
    const { others } = this;
    const at = others.findIndex(({ id }) => id === this.id);
    if (!others.length) return;
    // Adding the length before the remainder lets the arrows wrap: of three, index 0 and step -1
    // give 2. If the cricket isn't in the list, at is -1, so a step right leads to the first and a
    // step left to the last.
    const next = at < 0 && step < 0 ? others.length - 1 : (at + step + others.length) % others.length;
    this.setCricketID(others[next].id, others);
    this.update();
  }
}

/** What washings have offered for a cricket. */
function offersOf(id: number) {
  const cricket = DataCuZhi.of(id);
  // The values are joined into one text, so two calls can be compared by content even if the
  // cricket object has been replaced or changed in between.
  return `${[...abilities.map(([, , , , newValue]) => cricket?.[newValue]), cricket?.washRandomFeatures]}`;
}
