/*
 * Fills a book tile from an art's config row and a list of skills. `setData` searches the list for
 * the art's id: a match means learned and leads to place, rank and marks, no match leads to the
 * count of pages. Both ways set state, rise mark, hint and secret mark anew, so a tile that is
 * used again for another art keeps none of these from the one before.
 */
import { App, CnTools, downwards } from '../../app';
import { Config, type KungFuRow } from '../../config';
import { DataItem, DatasExtKungfu } from '../../data';
import type { SkillDTO, SkillGroupDTO } from '../../proto';
import type { UI_ComKungFuBook } from '../../ui/views/Common';

/** A martial art as a book: what the player has of it, and what he can do with it now. */
export class ComKungFuBook {
  confId = 0;
  learned = false;
  level = 0;
  multiLevel = 0;
  /** Pages that the player has, and that he needs to learn it. */
  chipNum = 0;
  mutlLevelChipNeed = 0;
  isMaxMultiLevel = false;

  constructor(readonly ui: UI_ComKungFuBook) {}

  /** The skills may be another player's: then `showHints` is false, as place and marks are the player's own. */
  setData(row: KungFuRow, _group?: SkillGroupDTO | null, skills?: readonly SkillDTO[] | null, showHints = true) {
    const { ui } = this;
    // Without a list, or with one that lacks this art, the book counts as not learned, and level
    // and rank fall to 0.
    const skill = skills?.find(({ tplId }) => tplId === row.id);
    this.confId = row.id;
    this.learned = !!skill;
    this.level = skill?.level ?? 0;
    this.multiLevel = skill?.rank ?? 0;
    // Quality counts from 1 and pages from 0: quality 3 selects page 2.
    ui.c_quality.selectedIndex = row.quality - 1;
    // Spreading counts characters, not UTF-16 units; a name of four selects page 3.
    ui.c_nameLength.selectedIndex = [...row.name].length - 1;
    ui.tfName.text = downwards(row.name);
    ui.tfLevel.setVars(this.level);
    if (skill) {
      ui.c_combineed_to_yes();
      this.showLearned(skill, showHints);
    } else {
      ui.c_combineed_to_no();
      this.showPages(row);
    }
  }

  /** How many pages there are, until there are enough to learn from. */
  private showPages({ quality, multiLevelUpNeedPropId, multiLevelUpNeedPropNumNew: [need] }: KungFuRow) {
    const { ui } = this;
    const has = DataItem.getItemCountNum(multiLevelUpNeedPropId);
    const { ConstItemId } = Config.Data;
    const pages = [ConstItemId.gfczQ1, ConstItemId.gfczQ2, ConstItemId.gfczQ3, ConstItemId.gfczQ4, ConstItemId.gfczQ5];
    // A quality without a page item of its own takes the icon of the first: quality 9 looks up
    // `pages[8]`, finds nothing and uses `pages[0]`.
    const icon = Config.getItem(pages[quality - 1] ?? pages[0])?.icon;
    this.chipNum = has;
    this.mutlLevelChipNeed = need;
    this.isMaxMultiLevel = false;
    ui.c_Max_to_no();
    ui.c_state_to_idle();
    ui.c_hint_to_no();
    ui.c_pro_to_no();
    const { barChip } = ui;
    if (icon) barChip.ldIcon.url = App.getItemIconPath(icon);
    barChip.max = need;
    barChip.value = has;
    barChip.tfNow.text = CnTools.formatNum(has);
    barChip.tfMax.text = `${need}`;
    // Enough is tested before some: with 10 needed, 10 is full, 4 is notFull and 0 is zero.
    if (has >= need) barChip.c_state_to_full();
    else if (has) barChip.c_state_to_notFull();
    else barChip.c_state_to_zero();
    if (has >= need) ui.c_MultlUp_to_yes();
    else ui.c_MultlUp_to_no();
  }

  private showLearned({ rank = 0, lv = 0 }: SkillDTO, showHints: boolean) {
    const { ui, confId: id } = this;
    // Relies on `confId`, which `setData` sets before it calls this. With `showHints` off, none of
    // these four questions about the player's own arts is asked.
    const isMain = showHints && DatasExtKungfu.isKungfuOnMainPos(id);
    const isInUse = showHints && DatasExtKungfu.isKungfuOnPos(id);
    const canRise = showHints && DatasExtKungfu.isKungfuWaitingToRise(id);
    const canImprove = showHints && DatasExtKungfu.isKungfuWaitingToImprove(id);
    const secret = Config.getKungFuConfidential(id);
    // The remainder keeps the index within the pages: a rank beyond the last page starts again
    // from the first.
    ui.c_qualityColor.selectedIndex = rank % ui.c_qualityColor.pageCount;
    if (isMain) ui.c_state_to_firstPos();
    else if (isInUse) ui.c_state_to_secondPos();
    else ui.c_state_to_idle();
    if (canRise) ui.c_MultlUp_to_yes();
    else ui.c_MultlUp_to_no();
    if (canImprove) ui.c_hint_to_yes();
    else ui.c_hint_to_no();
    // Not tied to `showHints`, since `lv` comes from the skill passed in. It is compared here, not
    // `level`: with `swordQi` 3, an `lv` of 3 is enough.
    if (secret && lv >= secret.swordQi) ui.c_pro_to_yes();
    else ui.c_pro_to_no();
  }
}
