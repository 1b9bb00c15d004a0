/*
 * Fills the teaching tab: a row for each school with four places for arts, the insight that waits,
 * and the time to the next lesson. Taps on a row either buy the next place or open the choice of
 * an art. update draws from the stored event, and tick, called once a second by the screen, runs
 * the countdown and asks the server for news when a lesson ends. Apart from the time shown last,
 * the tab keeps no state of its own.
 */
import { App, LongTools, toast } from '../../app';
import { Config } from '../../config';
import { ServerTime } from '../../data';
import { ask, GameServerSenderNew } from '../../net';
import { type BasePanel, openPanel } from '../../ui';
import type { UI_ComActShouYe, UI_ComShouYe, UI_ComShouYeFubook, UI_PanelActShouYe } from '../../ui/views/Activity';
import { PanelAlert } from '../../widgets/dialogs';
import { drawArt } from '../../widgets/event/artCard';
import { showItem } from '../../widgets/item/picture';
import { dots, hasStarted, isTooEarly, lessonScore, matsOf, positionOf, scoreOf, teachingNow } from './rules';

const places = [1, 2, 3, 4] as const;
const cardsOf = (row: UI_ComShouYe) => places.map((place) => row[`comBook${place}`]);

/** The tab with the schools, and the arts that teach there. */
export class Lessons {
  /**
   * Positions name their school again and again, so the set leaves one row for each, in order of
   * number.
   */
  private readonly schools = [...new Set(Config.Data.ZhaoShiSchoolPosition.map(({ school }) => school))].sort(
    (a, b) => a - b,
  );

  /** Seconds until the next lesson, as shown last. */
  private left = Infinity;

  constructor(
    screen: BasePanel<UI_PanelActShouYe>,
    private readonly ui: UI_ComActShouYe,
  ) {
    ui.listSchool.itemRenderer = (i, row) => this.drawSchool(row, this.schools[i]);
    screen.addStageListItemClick(ui.listSchool, (row, { initiator }) => {
      // Gives 0 to 3 for a card and -1 for anything else. The button of a shut school is also -1,
      // so it is told apart by itself below.
      const place = cardsOf(row).indexOf(initiator as UI_ComShouYeFubook);
      if ((initiator !== row.btnGet && place < 0) || isTooEarly()) return;
      // The button and a locked card both lead to buying; an open card leads to the choice, with
      // places counted from 1.
      if (place < 0 || cardsOf(row)[place].c_lock.page === 'yes') this.onClickUnlockPosition(row);
      else openPanel('PanelActShouYeSelectKungfu', (panel) => panel.setSchoolId(row.data, place + 1));
    });
    screen.addStageClick(ui.btnGetShouYe, () => isTooEarly() || ask(ui.btnGetShouYe, 'zhaoShiScore'));
    screen.addStageClick(ui.btnBuyShouYeTime, () => {
      if (isTooEarly()) return;
      // Buying time brings nothing while no art is teaching, so the player is told before a price
      // is named.
      if (!lessonScore()) return toast('讲席尚空，先请一门武学授业');
      const [, price] = Config.Data.ZhaoShiConst.buyScoreCost;
      PanelAlert.showWithContentsArgs(Config.Data.Lang.ShouYeBuyTimeSure, [price], () =>
        ask(ui.btnBuyShouYeTime, 'zhaoShiFastBuyScore'),
      );
    });
  }

  update() {
    const { ui } = this;
    const { preAddScoreSec, scoreAddMax } = Config.Data.ZhaoShiConst;
    const points = Config.getItem(Config.Data.ConstItemId.ShouYeJiFen);
    if (points) for (const icon of [ui.ldJiFen1, ui.ldJiFen2]) showItem(icon, points);
    ui.listSchool.numItems = this.schools.length;
    ui.tfResult.setVars(lessonScore(), Math.round(preAddScoreSec / 60));
    ui.tfPossess.setVars(LongTools.toString(teachingNow().waiting), scoreAddMax);
    ui.btnGetShouYe.c_hint.page = dots.score() ? 'yes' : 'no';
  }

  tick() {
    const { preAddScoreSec } = Config.Data.ZhaoShiConst;
    // Lessons follow the seconds of the day: at a length of 600 and second 1250, 50 have passed
    // and 550 are left. The value never reaches 0; it jumps back to the full length.
    const left = preAddScoreSec - (ServerTime.getDayPassSec() % preAddScoreSec);
    const twoDigits = (value: number) => `${Math.floor(value)}`.padStart(2, '0');
    // A lesson is over: the server knows what it brought.
    if (left > this.left && GameServerSenderNew.isInGame) GameServerSenderNew.zhaoShiInfo();
    // Kept for the next tick, where a value that has grown means that a lesson has ended. The
    // first tick compares with infinity and so asks nothing.
    this.left = left;
    // 125 seconds are shown as 02 and 05.
    if (hasStarted()) this.ui.tfNextShouYeTm.setVars(twoDigits(left / 60), twoDigits(left % 60));
    else this.ui.tfNextShouYeTm.setVars('-', '-');
  }

  /** The next mat of the school, whichever of the shut ones was touched. */
  private onClickUnlockPosition({ data: school, btnGet }: UI_ComShouYe) {
    // With two mats open, this looks for place 3. The first entry of the cost is the item and is
    // cut off, which leaves the amount for the text.
    const priceOfNext = () => positionOf(school, matsOf(school).length + 1)?.cost[0].slice(1);
    // No further position means that all are open, and the tap does nothing.
    if (!priceOfNext()) return;
    PanelAlert.showWithContentsArgs(Config.Data.Lang.ShouYeBuyPositionSure, priceOfNext, () =>
      ask(btnGet, 'zhaoShiUnlockSchoolPosition', school),
    );
  }

  private drawSchool(row: UI_ComShouYe, school: number) {
    const isShut = !matsOf(school).length;
    row.data = school;
    const { name = '', bg = '' } = Config.getKungFuSchool(school) ?? {};
    row.tfSchool.text = name;
    row.ld.url = App.getResKungfuSchoolBg(bg);
    row.c_lock.page = isShut ? 'yes' : 'no';
    if (isShut) {
      // A shut school shows the price of its first place; its cards are not drawn until it is
      // open.
      const [item, need] = positionOf(school, 1)?.cost[0] ?? [];
      if (item) row.comNeed.component.setData(item, need);
    } else for (const [i, card] of cardsOf(row).entries()) this.drawMat(card, school, i + 1);
  }

  private drawMat(card: UI_ComShouYeFubook, school: number, place: number) {
    const position = positionOf(school, place);
    // Mats are stored under the id of the position, not under the place from 1 to 4.
    const mat = matsOf(school).find(({ key }) => key === position?.id);
    const art = Config.getKungFu(mat?.val ?? 0);
    if (art) drawArt(card, art, 0);
    // Set after drawArt, so that nothing it leaves on these two pages stays visible.
    card.c_rank.page = card.c_up.page = 'no';
    card.c_empty.page = art ? 'no' : 'yes';
    card.c_lock.page = mat ? 'no' : 'yes';
    card.c_showNum.page = art ? 'yes' : 'no';
    // Marks an art that teaches in its own school.
    card.c_double.page = art?.schoolId === school ? 'yes' : 'no';
    // A hint needs an open mat without an art, and a seat worth filling.
    card.c_hint.page = mat && !art && dots.seat() ? 'yes' : 'no';
    const points = Config.getItem(Config.Data.ConstItemId.ShouYeJiFen);
    if (art) card.tfNumber.text = `+${scoreOf(art.id, school)}`;
    if (art && points) showItem(card.ld, points);
    const [item, need] = position?.cost[0] ?? [];
    const price = Config.getItem(item ?? 0);
    // What follows is the price, which belongs only on a locked card whose item is known.
    if (mat || !price) return;
    showItem(card.ldLock, price);
    card.tfLock.text = `${need}`;
  }
}
