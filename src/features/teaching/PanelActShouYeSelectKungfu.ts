/*
 * Lets the player pick an art for one mat of one school and sends the choice to the server.
 * `setSchoolId` names the mat and clears the choice, a tap on a card stores a new one and redraws,
 * and the button sends it and closes.
 */
import type { KungFuRow } from '../../config';
import { DatasExtKungfu } from '../../data';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelActShouYeSelectKungfu } from '../../ui/views/Activity';
import { drawArt } from '../../widgets/event/artCard';
import { artsFor, isTeaching, positionOf } from './rules';

/** Chooses the art for a mat. One that teaches elsewhere changes its place. */
export class PanelActShouYeSelectKungfu extends Dialog<UI_PanelActShouYeSelectKungfu> {
  private school = 0;
  private mat = 0;
  private arts: KungFuRow[] = [];
  private chosen = 0;

  protected override onInit() {
    const { list, btnSure } = this.panel.body;
    list.itemRenderer = (i, card) => {
      const art = this.arts[i];
      const isOwn = DatasExtKungfu.isKungfuLearned(art.id);
      drawArt(card, art, isOwn ? 0 : -1);
      // The tap handler gets nothing but the card, so the art travels on it.
      card.data = art;
      card.c_rank_to_no();
      card.c_double.page = isOwn && art.schoolId === this.school ? 'yes' : 'no';
      card.c_up.page = isOwn && isTeaching(art.id) ? 'yes' : 'no';
      card.c_selected.page = art.id === this.chosen ? 'yes' : 'no';
    };
    this.addStageListItemClick(list, ({ data }) => {
      this.chosen = data.id;
      this.update();
    });
    this.addStageClick(btnSure, () => {
      const position = positionOf(this.school, this.mat);
      // With nothing chosen, or no config row for the mat, no request goes out and the dialog just
      // closes.
      if (this.chosen && position) ask('zhaoShiAddSkill', this.chosen, position.id);
      this.close();
    });
    this.goWithScreen();
  }

  setSchoolId(school: number, mat: number) {
    Object.assign(this, { school, mat, chosen: 0 });
  }

  protected override onShown() {
    super.onShown();
    this.panel.body.list.scrollTo(0);
  }

  override update() {
    // This must come before `numItems` is set, as the renderer reads `this.arts` by index.
    this.arts = artsFor(this.school);
    const { list, btnSure } = this.panel.body;
    list.numItems = this.arts.length;
    btnSure.title = this.chosen ? '请上座' : '暂不请';
    btnSure.c_state.page = this.chosen ? 'gold' : 'iron';
  }
}
