import { Config } from '../../../config';
import { ConfigTools, gainsOfRanks, type KungfuSlot } from '../../../data';
import type { RoleSkillDTO } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_ComKungFuBook } from '../../../ui/views/Common';
import type { UI_PanelRoleKungfu } from '../../../ui/views/Main';
import { ListRenderKungfuInfo } from '../../../widgets/kungfu/ListRenderKungfuInfo';

/** The books lie in this order. */
const slots: readonly KungfuSlot[] = [
  'mainSword',
  'sword1',
  'sword2',
  'jueji',
  'jueji1',
  'jueji2',
  'neigong',
  'shenfa',
];
/** By how much the book in the middle is larger. */
const growth = 0.24;

/** The martial arts that a player uses: books to leaf through, the middle one open. */
export class PanelRoleKungfu extends Dialog<UI_PanelRoleKungfu> {
  private kungfuData: RoleSkillDTO = {};
  /** The art that is told about. */
  private preShowSkillId = -1;
  /** The art in the middle. */
  private nowShowSkillId = -1;

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    this.addStageEvent(body.listKungfu, 'scroll', () => this.magnify());
    this.addStageEvent(body.listKungfu, 'scrollEnded', () => this.comeToRest());
  }

  setKungfuData(skill: RoleSkillDTO) {
    this.kungfuData = skill;
    const { body } = this.panel;
    const { listKungfu } = body;
    const group = skill.groups?.[0];
    const arts = slots.flatMap((slot) => Config.getKungFu(group?.[slot] ?? 0) ?? []);
    if (arts.length) body.c_hasShowSkill_to_yes();
    else body.c_hasShowSkill_to_no();
    listKungfu.itemRenderer = (i, book) => {
      book.setPivot(0.5, 0.5);
      book.touchable = false;
      book.data = arts[i].id;
      book.component.setData(arts[i], group, skill.skills, false);
      book.c_hint_to_no();
    };
    listKungfu.numItems = arts.length;
    this.showGains();
    if (!arts.length) return;
    this.centre(this.books.find(({ data }) => data === arts[0].id)!);
    this.magnify();
    this.comeToRest();
  }

  private showGains() {
    const gains = gainsOfRanks(this.kungfuData.skills);
    const { listAllPropertyAdd } = this.panel.body;
    listAllPropertyAdd.itemRenderer = (i, row) => {
      const [property, value] = gains[i];
      row.tfName.setVars(Config.getIdStrPropertyName(property)?.name ?? '');
      row.tfValue.setVars(ConfigTools.getPropertyAddStrJustNum(property, value));
    };
    listAllPropertyAdd.numItems = gains.length;
  }

  /** Books grow towards the middle. */
  private magnify() {
    for (const book of this.books) {
      const scale = 1 + growth * Math.max(0, 1 - Math.abs(this.awayOf(book)) / book.width);
      book.setScale(scale, scale);
    }
  }

  /** The book next to the middle comes to lie there, and is opened. */
  private comeToRest() {
    const [nearest] = this.books.sort((a, b) => Math.abs(this.awayOf(a)) - Math.abs(this.awayOf(b)));
    if (!nearest) return;
    this.nowShowSkillId = nearest.data;
    if (Math.abs(this.awayOf(nearest)) > 1) this.centre(nearest, true);
    else this.describe();
  }

  private describe() {
    if (this.nowShowSkillId === this.preShowSkillId) return;
    this.preShowSkillId = this.nowShowSkillId;
    ListRenderKungfuInfo.render(this.panel.body.listInfo, this.nowShowSkillId, this.kungfuData);
  }

  private get books() {
    return this.panel.body.listKungfu.rows();
  }

  /** How far right of the middle a book lies. */
  private awayOf({ x, width }: UI_ComKungFuBook) {
    const { scroll } = this.panel.body.listKungfu;
    return x + width / 2 - scroll!.x - scroll!.viewWidth / 2;
  }

  private centre(book: UI_ComKungFuBook, animated = false) {
    const { scroll } = this.panel.body.listKungfu;
    scroll!.set(scroll!.x + this.awayOf(book), 0, animated);
  }
}
