/*
 * Shows the lions of one group, keeps them up to date and turns a tap on a lion into a request for
 * an opponent. Nearly all that is drawn derives from the last answer in info: updateView replaces
 * it whole, crack replaces its lions after a firecracker. Both then redraw the player's own bar
 * and the list, whose renderer poses each lion. The figure loads on its own, so the rows may be
 * drawn before it is there and are drawn again once it has come.
 */
import { DateTimeTools, LongTools, toast } from '../../app';
import { Datas, GameSeting, ServerTime } from '../../data';
import type { SkeletonData } from '../../engine';
import { playOnce } from '../../kit';
import { ask, showRewards } from '../../net';
import type {
  GamerLionKingEnterFightS2C,
  GamerLionKingTenFightS2C,
  GamerLionKingTwoFightS2C,
  Int64,
  LionKingGangBattleInfoToClient,
  RewardDTO,
} from '../../proto';
import { BasePanel, openPanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComSpineFrameScale } from '../../ui/views/Common';
import type { UI_ComShiWangJiaZi, UI_PanelShiWangZhengBa } from '../../ui/views/ShiWang';
import { showFlag } from '../../widgets/head/showFlag';
import { openAfter } from '../../widgets/present';
import { healthOf, setGangStar } from './lions';
import { tellAfter } from './prize';
import { isEnding, isFighting } from './rules';
import { stageNow, stages } from './windows/rules';

type Lion = LionKingGangBattleInfoToClient;
/** Others strike, too: the board follows them, in milliseconds. */
const pace = 5000;

/**
 * A single strike brings one optional id, so an entry may be undefined.
 */
type Struck = readonly (Int64 | undefined)[];

/** The lions of a group on their perches; a tap on one goes for it. */
export class PanelShiWangZhengBa extends BasePanel<UI_PanelShiWangZhengBa> {
  /**
   * Undefined until the first answer; the getters below then give no lions and no own group.
   */
  private info?: GamerLionKingEnterFightS2C;
  /**
   * Shared by the rows, and undefined while it loads.
   */
  private figure?: SkeletonData;

  protected override onInit() {
    const { panel } = this;
    const { list, btnBack, btnZhanBao, btnFenZu, btnBaoZhu, tfTime, tfWatch } = panel;
    panel.c_info_to_no();
    panel.c_fight.page = isFighting() ? 'yes' : 'no';
    panel.c_last.page = stageNow() < stages.guess ? 'no' : 'yes';
    // Which of these belong on the screen depends on the group, which is first known in
    // updateView.
    btnZhanBao.visible = btnBaoZhu.visible = tfWatch.visible = false;
    panel.tfRankUp.text = '';
    list.itemRenderer = (place, row) => this.drawLion(row, this.lions[place], place);
    this.addStageListItemClick(list, (row, { initiator }) => {
      // Asks with guild id 0 instead of a listed lion's id, so the checks in aimAt do not apply.
      if (initiator === row.ldBoss) this.pick(row, LongTools.numberToLong(0));
      if (initiator === row.ld) this.aimAt(row);
    });
    this.addStageClick(btnBack, () => PanelShiWangZhengBa.dispose());
    this.addStageClick(btnZhanBao, () => openPanel('PanelShiWangZhanBao'));
    this.addStageClick(btnFenZu, () => {
      const { groupNums, myGroupNum, chooseGroupNum } = this.info ?? {};
      if (groupNums) openPanel('PanelShiWangFenZu', (panel) => panel.setGroups(groupNums, myGroupNum, chooseGroupNum));
    });
    this.addStageClick(btnBaoZhu, () => openPanel('PanelShiWangBaoZhu', (panel) => panel.setTargets(this.others)));
    // Counts down to one second before the stage's end: with an end of 1000 and a server time of
    // 939 it formats 60.
    this.tick('end', () => {
      const end = LongTools.toNumber(Datas.allData.lionKingServerInfo?.timeList?.[stageNow()]);
      tfTime.text = DateTimeTools.getSecFormatHHmmss(end - 1 - ServerTime.getServerTime());
    });
    // Asks again while the board is on top and the fight goes on; behind another screen it rests.
    this.tick('others', () => this.onTop && isFighting() && this.lookAgain(), pace, false);
    // The panel may be gone by the time the figure has loaded. If it is still there, the rows
    // drawn without a figure need a second drawing.
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_shiwangzhenbawushi, (figure) => {
      if (this.isDisposed) return;
      this.figure = figure;
      this.drawLions();
    });
  }

  protected override onShown() {
    super.onShown();
    // No group has been chosen yet, so 0 is sent; the chooseGroupNum of the answer tells which
    // group came.
    ask('lionKingEnterFight', 0);
  }

  /**
   * Keeps to the group being looked at instead of falling back to the first one. Before the first
   * answer there is nothing to renew.
   */
  override lookAgain() {
    if (this.info && !isEnding()) ask('lionKingEnterFight', this.info.chooseGroupNum ?? 0);
  }

  /** A group begins with the player's own guild; where others fight, at the top. */
  updateView(info: GamerLionKingEnterFightS2C) {
    // This and wasLast compare with the old answer, so both must be read before info is replaced.
    // On the first answer the old group is undefined, which counts as another group.
    const isOther = info.chooseGroupNum !== this.info?.chooseGroupNum;
    const wasLast = this.isLastStanding;
    this.info = info;
    const { panel, isOwnGroup } = this;
    // The upper half, rounded up: 3 lions give 2, 5 give 3.
    panel.tfRankUp.text = `${Math.ceil(this.lions.length / 2)}`;
    panel.btnZhanBao.visible = panel.btnBaoZhu.visible = isOwnGroup;
    panel.tfWatch.visible = !isOwnGroup;
    this.drawOwn();
    this.drawLions();
    // The list moves when the last rival has just fallen or another group has come. A mere renewal
    // of the same group must not scroll, or the regular questions would pull the list away from
    // where the player looks.
    if (this.isLastStanding) wasLast || this.showOfficial();
    else if (isOther) panel.list.scrollTo(Math.max(0, this.placeOf(Datas.allData.lionKingUserInfo?.gangId)), false);
  }

  /**
   * A guild that is not in the group has place -1, which is raised to 0, the top.
   */
  moveToChooseGroup(guild?: Int64) {
    this.panel.list.scrollTo(Math.max(0, this.placeOf(guild)), true);
  }

  baoZhuAtkShow_ertijiao({ gangId, ...result }: GamerLionKingTwoFightS2C) {
    this.crack([gangId], 'ertijiao', result);
  }

  /**
   * Without ids no row matches, and crack shows the result at once.
   */
  baoZhuAtkShow_shixiang({ gangIds = [], ...result }: GamerLionKingTenFightS2C) {
    this.crack(gangIds, 'feitianshixiang', result);
  }

  /** The lions jump; when the first one stands again, all show what has become of them. */
  private crack(struck: Struck, clip: string, { gangList, rewards }: { gangList?: Lion[]; rewards?: RewardDTO[] }) {
    const tell = tellAfter('PanelShiWangZhengBa', () => showRewards(rewards));
    // Several lions jump at the same time, and each calls end when it is done. The first call does
    // the work; this flag stops the others from drawing and telling again.
    let isOver = false;
    const end = () => {
      if (isOver || this.isDisposed) return;
      isOver = true;
      // The answer brings new lions but no group numbers, so the rest of info is kept; without it
      // isOwnGroup would turn false.
      this.info = { ...this.info, gangList };
      this.drawOwn();
      this.drawLions();
      if (this.isLastStanding) this.showOfficial();
      tell();
    };
    // Finds the struck lions by the data that drawLion left in the rows.
    const rows = this.panel.list.rows().filter(({ data }) => struck.some((id) => LongTools.equals(id, data?.gangId)));
    // With no struck lion among the rows, or with show_baozhu set, there is no jump whose end
    // could be awaited, so the result is shown directly.
    if (!rows.length || GameSeting.show_baozhu) return end();
    for (const { comAniScaleWuShi, comAniScaleBaoZhu } of rows) {
      playOnce(comAniScaleWuShi.comAni, 'hong_hit', end);
      explode(comAniScaleBaoZhu, clip);
    }
  }

  private get lions() {
    return this.info?.gangList ?? [];
  }
  /**
   * A missing group number or 0 never counts as the own group, even if both numbers are equal.
   */
  private get isOwnGroup() {
    return !!this.info?.myGroupNum && this.info.myGroupNum === this.info.chooseGroupNum;
  }
  private get others() {
    return this.lions.filter((lion) => !this.isOwn(lion));
  }
  /**
   * True as well for a guild that is alone in its group, since every holds for an empty list. With
   * the own lion at 50 and the others at 0 and 0 it is true; in a foreign group it is false.
   */
  private get isLastStanding() {
    return this.isOwnGroup && this.others.every((other) => !healthOf(other).value);
  }
  /**
   * An arrow function, because find gets it without its object and it still needs this.
   */
  private isOwn = ({ gangId }: Lion) => LongTools.equals(gangId, this.info?.myGang?.gangId);
  /**
   * Gives -1 for a guild that is not listed; callers must raise that to 0 before scrolling.
   */
  private placeOf = (guild?: Int64) => this.lions.findIndex(({ gangId }) => LongTools.equals(gangId, guild));

  private drawOwn() {
    const { panel } = this;
    // Taken from the list and not from myGang, since crack renews the list alone and myGang would
    // show the old health.
    const own = this.isOwnGroup && this.lions.find(this.isOwn);
    panel.c_info.page = own ? 'yes' : 'no';
    if (!own) return;
    showFlag(panel.flag, own.flag);
    panel.tfName.plainText = own.name ?? '';
    panel.tfServer.text = `分组排名${own.rank ?? 0}`;
    Object.assign(panel.barHp, healthOf(own));
    setGangStar(own.lv, panel.comlv);
  }

  /**
   * Setting the count makes the list render its rows again, even when the number stays the same.
   */
  private drawLions() {
    this.panel.list.numItems = this.lions.length;
  }

  /** The golden lion sits on the highest perch. */
  private showOfficial() {
    this.panel.list.scrollTo(0, false);
  }

  private drawLion(row: UI_ComShiWangJiaZi, lion: Lion, place: number) {
    // Rows are used again for other lions, so this must be read before row.data is overwritten
    // below.
    const isOther = !LongTools.equals(row.data?.gangId, lion.gangId);
    const health = healthOf(lion);
    const isLeft = place % 2 === 0;
    const isLastStanding = !place && this.isLastStanding;
    row.data = lion;
    // Place 0 is on top, 1 goes right, 2 left, 3 right.
    row.c_state.page = !place ? 'up' : isLeft ? 'left' : 'right';
    row.c_official.page = isLastStanding ? 'yes' : 'no';
    row.c_empty_to_no();
    row.c_lose.page = health.value ? 'no' : 'yes';
    row.tfServer.plainText = lion.serverName ?? '';
    row.tfRank.text = `第${lion.rank ?? 0}名`;
    row.tfName.plainText = lion.name ?? '';
    Object.assign(row.barHp, health);
    setGangStar(lion.lv, row.comlv);
    // Hides a firecracker that an earlier drawing of this row may have left visible.
    row.comAniScaleBaoZhu.visible = false;
    const { comAniScaleWuShi: holder, comAniScaleWuShiTop: official } = row;
    // Odd places are mirrored. Math.abs removes the sign of the last drawing; without it a
    // mirrored row would flip back at the next one.
    holder.setScale(Math.abs(holder.scaleX) * (isLeft ? 1 : -1), holder.scaleY);
    this.pose(holder, health.value ? 'hong_idle' : 'hong_lose', isOther);
    official.visible = isLastStanding;
    if (isLastStanding) this.pose(official, 'huang_idle');
  }

  /** A lion breathes on, and falls once; another one in its place lies there already. */
  private pose({ comAni: { component } }: UI_ComSpineFrameScale, clip: string, isOther = false) {
    if (!this.figure) return;
    // Setting the data again on each redraw would disturb the running clip, so sign remembers
    // which figure the component already has.
    if (component.sign !== this.figure) component.setData(this.figure);
    component.sign = this.figure;
    // A clip that is already set goes on undisturbed; those ending in 'idle' loop, 'hong_lose'
    // plays once.
    if (component.skeleton.animation !== clip) component.play(clip, clip.endsWith('idle'));
    // Skips to the end of the fall by advancing its whole length. The same lion in the same row
    // does not get here and is seen falling.
    if (isOther && clip.endsWith('lose')) component.skeleton.advance(component.getAniDuration(clip));
  }

  /**
   * The order decides what is said: a foreign group is refused first, a fallen lion is passed over
   * in silence, even the own one, and the own standing lion gets its toast.
   */
  private aimAt(row: UI_ComShiWangJiaZi) {
    const lion: Lion = row.data;
    if (!this.isOwnGroup) return toast('不可攻击其他组的舞狮');
    if (!healthOf(lion).value) return;
    if (this.isOwn(lion)) toast('不能攻击自己的舞狮');
    else this.pick(row, lion.gangId!);
  }

  private pick(row: UI_ComShiWangJiaZi, guild: Int64) {
    openAfter(ask(row, 'lionKingSelectGang', guild), (target) => {
      // While the answer was on its way the player may have opened or closed a screen; then the
      // fight must not push itself in front.
      if (this.onTop) openPanel('PanelShiWangFight', (panel) => panel.setTarget(target));
    });
  }
}

function explode(holder: UI_ComSpineFrameScale, clip: string) {
  SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_shiwangzhenbabianpao, (data) => {
    // The row may have been disposed while the data was loading, and again while the clip plays,
    // hence the second check below.
    if (holder.isDisposed) return;
    holder.visible = true;
    holder.comAni.component.setData(data);
    playOnce(holder.comAni, clip, () => {
      if (!holder.isDisposed) holder.visible = false;
    });
  });
}
