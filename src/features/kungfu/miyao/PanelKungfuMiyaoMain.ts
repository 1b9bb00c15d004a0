/*
 * Keeps the selected art, its manual row and its sorted gains, and draws the panel from them; the
 * neighbouring dialogs read the same fields through instance(). setKungfu() fills the fields and
 * redraws if the panel is up, while the level is looked up in DatasExtKungfu on each access. The
 * buttons send requests or open dialogs and leave these fields as they are.
 */
import { toast } from '../../../app';
import { Config, type KungFuConfidentialRow } from '../../../config';
import { ConfigTools, DataItem, DatasExtKungfu } from '../../../data';
import { playOnce } from '../../../kit';
import { ask } from '../../../net';
import { Dialog, openPanel, SpineData, type SpineEntry, SpineResLoad } from '../../../ui';
import type { UI_BtnMiyao, UI_ComMiyaoIcon, UI_PanelKungfuMiyaoMain } from '../../../ui/views/Miyao';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { shine } from '../../../widgets/item/shine';
import { showBook } from '../showBook';
import { canDemo, showDemo } from '../showDemo';

/** The secret manual of an art: each of its levels makes the player stronger, and some the art itself. */
export class PanelKungfuMiyaoMain extends Dialog<UI_PanelKungfuMiyaoMain> {
  curSelectKungfuId = -1;
  miyaoConf: KungFuConfidentialRow | null = null;
  /** What each level adds, the highest first. */
  miyaoAttributeIncrease: readonly (readonly number[])[] = [];
  /** The level whose number is still being written. */
  private stopWriting = () => {};

  get level() {
    return DatasExtKungfu.getKungfuMiyaoLevel(this.curSelectKungfuId);
  }

  protected override onInit() {
    super.onInit();
    const { comShow, list, btnGet, btnChongZhi, btnAdd, btnKungfuQiangHua, btnDamo } = this.panel.body;
    list.itemRenderer = (i, row) => this.drawRow(row, i);
    this.addStageClick(btnGet, () => this.levelUp());
    this.addStageClick(btnChongZhi, () => {
      const { curSelectKungfuId: id } = this;
      // The id is taken at the press, so the reset goes to that art even if another is selected
      // before the player confirms.
      openPanel('PanelMiyaoChongZhi', (reset) => {
        reset.onSure = () => ask(btnChongZhi, 'skillConfidentialReset', id);
      });
    });
    this.addStageClick(btnAdd, () => openPanel('PanelKungfuMiyaoAdd'));
    this.addStageClick(btnKungfuQiangHua, () => openPanel('PanelKungfuMIyaoDetails'));
    for (const demo of [comShow, btnDamo]) this.addStageClick(demo, () => showDemo(this.curSelectKungfuId, true));
  }

  /** `isHigher`: a level was just reached, and its number is written anew. */
  setKungfu(id = this.curSelectKungfuId, isHigher = false) {
    this.curSelectKungfuId = id;
    this.miyaoConf = Config.getKungFuConfidential(id);
    this.miyaoAttributeIncrease = [...(this.miyaoConf?.attributeIncrease ?? [])].sort(([a], [b]) => b - a);
    // While the panel is not up, the fields are merely stored. A call without arguments reads the
    // row of the current art again and redraws.
    if (this.isShowing && this.showed) this.update(isHigher);
  }

  override update(isHigher = false) {
    const { miyaoConf: manual, level, miyaoAttributeIncrease: gains } = this;
    const art = Config.getKungFu(this.curSelectKungfuId);
    // Without a manual or an art the panel stays as it was. The row count is therefore set only
    // with a manual present, which drawRow() relies on.
    if (!manual || !art) return;
    const { body } = this.panel;
    const { comShow, list, btnGet, btnAdd, btnKungfuQiangHua, btnDamo } = body;
    const steps = manual.kungfuStrengthen;
    const hasSwordQi = level >= manual.swordQi;
    showBook(comShow, art);
    comShow.c_demo.page = canDemo(art) ? 'yes' : 'no';
    comShow.c_pro.page = hasSwordQi ? 'yes' : 'no';
    this.writeLevel(isHigher);
    list.numItems = gains.length;
    // Leaves one row above the next level in view. With levels 5 to 1 and level 2 reached, level 3
    // is at index 2, so the list scrolls to index 1. At the top level findIndex gives -1, and the
    // clamp turns -2 into 0.
    list.scrollTo(Math.max(0, gains.findIndex(([at]) => at === level + 1) - 1));

    const next = this.nextStep;
    body.c_max.page = next ? 'no' : 'yes';
    // A step is [level, item, count]. At the top level there is none, so comNeed keeps its last
    // data and c_max changes the page instead.
    if (next) body.comNeed.component.setData(next[1], next[2]);
    btnGet.c_hint.page = DatasExtKungfu.isKungfuCanUpgradeMiyao(art.id) ? 'yes' : 'no';
    body.btnChongZhi.visible = level >= 1;
    // The first gain carries the highest level, since the gains are sorted downwards; level 3 of
    // 10 reads "3/10".
    showGauge(btnAdd, level, gains[0]?.[0] ?? 0, 'blue');
    showGauge(btnKungfuQiangHua, steps.filter(([at]) => at <= level).length, steps.length, 'yellow');
    // A yes-or-no fact drawn as a gauge: "0/1" before the swordQi level, "1/1" from it on.
    showGauge(btnDamo, Number(hasSwordQi), 1, 'red');
  }

  protected override onHide() {
    super.onHide();
    this.stopWriting();
  }

  private get nextStep() {
    return this.miyaoConf?.upGrade.find(([at]) => at === this.level + 1);
  }

  private writeLevel(isHigher: boolean) {
    const { tfLv, comTxtChagneAni: brush } = this.panel.body;
    const write = () => {
      brush.visible = false;
      tfLv.text = `${this.level}`;
    };
    // An animation still running from an earlier call is stopped first, so that it does not
    // compete with this one for the brush and the number.
    this.stopWriting();
    if (!isHigher) return write();
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_wenzishuaxin, (data) => {
      // Loading may end after the panel was hidden; then no animation is started.
      if (!this.isShowing) return;
      brush.component.setData(data);
      brush.visible = true;
      // Until the clip ends, tfLv keeps the old number. If the brush is gone there is nothing left
      // to write to, so write() is skipped.
      this.stopWriting = playOnce(brush, 'start', (how) => how !== 'gone' && write());
    });
  }

  private drawRow(row: UI_ComMiyaoIcon, index: number) {
    const { kungfuStrengthen, swordQi } = this.miyaoConf!;
    const [at, property, value] = this.miyaoAttributeIncrease[index];
    const isStronger = kungfuStrengthen.some(([level]) => level === at);
    row.c_left.page = index % 2 ? 'no' : 'yes';
    // The swordQi level takes precedence: a level that also strengthens the art still shows
    // "ningxing".
    row.c_tab.page = at === swordQi ? 'ningxing' : isStronger ? 'qianghua' : 'jiacheng';
    // With level 2 reached, the row of level 2 is "normal", that of 3 "underway" and that of 4
    // "lock".
    row.c_state.page = at <= this.level ? 'normal' : at === this.level + 1 ? 'underway' : 'lock';
    row.tfLevel.text = `${at}`;
    row.tfProperty.text = ConfigTools.getPropertyAddStr(property, value);
    row.comAniScale.visible = !row.c_tab_is_jiacheng;
    if (row.comAniScale.visible)
      shine(row.comAniScale.comAni, SpineData.instance.Fx_ui_miyaojiemian_fanganniu, () => 'idle');
  }

  private levelUp() {
    // Checks run from the art to the cost: an unlearned art gets a message, the top level ends
    // silently, and missing items open a tip. This method redraws nothing itself after the
    // request.
    const { curSelectKungfuId: id, nextStep } = this;
    if (!DatasExtKungfu.isKungfuLearned(id)) return toast('未习得该武学');
    if (!nextStep) return;
    const [, item, count] = nextStep;
    if (DataItem.isItemEnough(item, count)) ask(this.panel.body.btnGet, 'skillConfidentialUp', id);
    else ComTipsCtrl.showItemLess(item);
  }
}

function showGauge(button: UI_BtnMiyao, value: number, max: number, color: 'blue' | 'yellow' | 'red') {
  const { aniProgress, comAniFull } = button;
  const effects = SpineData.instance;
  const isFull = value >= max;
  button.c_full.page = isFull ? 'yes' : 'no';
  button.tf.text = `${value}/${max}`;
  aniProgress.max = max;
  aniProgress.value = value;
  const play = (holder: typeof aniProgress.comAni, effect: SpineEntry, clip: string) =>
    shine(holder, effect, () => clip);
  if (isFull) play(comAniFull.comAni, effects.Fx_ui_miyaojiemian_yuananniuFull, `idle_${color}Full`);
  else play(aniProgress.comAni, effects.Fx_ui_miyaojiemian_yuananniu, `idle_${color}`);
  // The light stands where the filling ends.
  aniProgress.comAni.visible = value > 0;
  // The light's place is proportional to the value: 3 of 10 on a bar 200 wide puts it at 60.
  aniProgress.comAni.x = (aniProgress.width * value) / max;
}
