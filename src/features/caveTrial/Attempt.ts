import { App, DateTimeTools, LongTools, toast } from '../../app';
import { Config, type KungFuRow } from '../../config';
import { ServerTime } from '../../data';
import { tween } from '../../engine';
import { ask, GameServerSenderNew } from '../../net';
import { type BasePanel, ListRender, openPanel } from '../../ui';
import type { UI_ComMoLIIcon, UI_PanelActMoLi, UI_PanelActMoLi_body } from '../../ui/views/Activity';
import { drawArt } from '../../widgets/event/artCard';
import { artsForTrial, dots, isUsed, rangeOf, rankOf, trialNow } from './rules';

/** By the id of a target. */
const guards = ['puppet', 'bronzeguard', 'bronzeabbot'];
/** `status` of a target that has been beaten. */
const passed = 1;
/** The kind of art that the draw shows. */
const innerArts = 3;
/** Seconds until the server is asked again for a token that is due. */
const patience = 10;

/** The tab on which the player chooses a guard, and the arts that are tried on it. */
export class Attempt {
  private arts: KungFuRow[] = [];
  /** Its place among the targets. */
  private chosen = 0;
  private picks: number[] = [];
  /** Which guards there were when the choice began. */
  private guards = '';
  /** New targets pop up. */
  private isNew = false;
  /** When the server may be asked for the next token. */
  private nextAsk = 0;

  constructor(
    screen: BasePanel<UI_PanelActMoLi>,
    private readonly body: UI_PanelActMoLi_body,
  ) {
    body.listMoLiItem.itemRenderer = (i, row) => this.drawTarget(row, i);
    body.listKungfu.itemRenderer = (i, card) => {
      const art = this.arts[i];
      drawArt(card, art, rankOf(art.id));
      card.c_selected.page = this.picks.includes(art.id) ? 'yes' : 'no';
      card.c_used.page = isUsed(art.id) ? 'yes' : 'no';
    };
    body.listSelectedKungfu.itemRenderer = (i, slot) => {
      slot.c_Empty.page = this.picks[i] ? 'no' : 'yes';
      if (this.picks[i]) slot.comKungfuIcon.component.setData(this.picks[i]);
    };
    screen.addStageListItemClick(body.listMoLiItem, (row) => {
      if (row.c_state_is_notPass) this.choose(body.listMoLiItem.rows().indexOf(row));
    });
    screen.addStageListItemClick(body.listKungfu, (card) =>
      this.pick(this.arts[body.listKungfu.rows().indexOf(card)].id),
    );
    screen.addStageClick(body.btnRefresh, async () => {
      this.isNew = true;
      if (!(await ask(body.btnRefresh, 'moLiRefresh'))) this.isNew = false;
    });
    screen.addStageClick(body.btnFight, () => {
      // Nobody fights a guard whom he has not seen.
      if (body.btnRefresh.isAtWork) return;
      if (this.picks.length) ask(body.btnFight, 'moLiAttack', this.chosen, this.picks);
      else toast(Config.Data.Lang.tipMoLiNoSelectedKungfu);
    });
    screen.addStageClick(body.btnKungFu, () => {
      screen.hide();
      openPanel('PanelKungfu', (panel) => panel.showDrawPanel(innerArts));
    });
  }

  /**
   * With other guards, or when the chosen one has fallen, the choice begins anew, with the first one that still stands;
   * else the player keeps it, also when the news of his last fight is late.
   */
  update() {
    const { body } = this;
    const { info, score } = trialNow();
    const guards = info.map(({ id }) => id).join();
    const isAnew = this.isNew || guards !== this.guards || info[this.chosen]?.status === passed;
    const [item, cost] = Config.Data.MoLiConst.updateCost;
    this.arts = artsForTrial();
    this.guards = guards;
    const next = info.findIndex(({ status }) => status !== passed);
    if (isAnew && next >= 0) this.chosen = next;
    this.picks = isAnew ? [] : this.picks.filter((art) => !isUsed(art));
    body.tfNowMoLiJiFen.setVars(LongTools.toFormatString(score));
    body.comUpdateNeed.component.setData(item, cost);
    body.comFight.component.setData(Config.Data.ConstItemId.MoLiTzl, 1);
    body.btnFight.c_hint.page = dots.attempt() ? 'yes' : 'no';
    body.listMoLiItem.numItems = info.length;
    this.isNew = false;
    this.drawChoice();
    if (isAnew) body.listKungfu.scrollTo(0);
  }

  tick() {
    const { resumeDeadline = 0 } = trialNow();
    const now = ServerTime.getServerTime();
    const left = resumeDeadline - now;
    // Without a deadline all tokens are there.
    if (resumeDeadline && left < -1 && now >= this.nextAsk && GameServerSenderNew.isInGame) {
      this.nextAsk = now + patience;
      GameServerSenderNew.moLiInfo();
    }
    this.body.tfTmAdd.visible = !!resumeDeadline;
    this.body.tfTmAdd.setVars(DateTimeTools.getSecFormatHHmmss(Math.max(0, left)));
  }

  private get target() {
    return Config.getMoLiAtkAward(trialNow().info[this.chosen]?.id ?? 0);
  }

  private choose(place: number) {
    this.chosen = place;
    this.picks = [];
    this.body.listMoLiItem.numItems = trialNow().info.length;
    this.drawChoice();
  }

  private pick(art: number) {
    if (rankOf(art) < 0) return;
    if (isUsed(art)) return toast(Config.Data.Lang.tipMoLiKungfuUsed);
    const most = this.target?.maxKungfuNum ?? 0;
    if (this.picks.includes(art)) this.picks = this.picks.filter((each) => each !== art);
    else this.picks = [...this.picks.slice(0, most - 1), art];
    this.drawChoice();
  }

  private drawChoice() {
    const { body, target, picks } = this;
    ListRender.render_UI_ComItemIcon(body.listAward, target?.rewards ?? []);
    body.listSelectedKungfu.numItems = target?.maxKungfuNum ?? 0;
    body.listKungfu.numItems = this.arts.length;
    body.tfScoreRange.setVars(target ? rangeOf(target.id, picks).join('-') : '');
  }

  private drawTarget(row: UI_ComMoLIIcon, place: number) {
    const { id = 1, status } = trialNow().info[place];
    row.c_lv.selectedIndex = id - 1;
    row.ldIcon.url = App.getResMonsterHead(guards[id - 1]);
    row.c_state.page = status === passed ? 'accomplish' : 'notPass';
    row.c_select.page = place === this.chosen && status !== passed ? 'yes' : 'no';
    row.ldIcon.scaleX = row.ldIcon.scaleY = 1;
    if (this.isNew && status !== passed)
      tween(row.ldIcon).to(0.15, { scaleX: 0, scaleY: 0 }).to(0.15, { scaleX: 1, scaleY: 1 }).start();
  }
}
