import { App } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { log } from '../../../engine';
import { atWork, playOnce } from '../../../kit';
import { SpineResLoad } from '../../../ui';
import type { UI_PanelGuideAniSkip } from '../../../ui/views/Common';
import { prepareFight } from '../prologue';
import { GuideScreen } from './GuideScreen';
import { place } from './placeOf';

/** A story in clips, which the player can shorten. The last one stays until he goes on. */
export class PanelGuideAniSkip extends GuideScreen<UI_PanelGuideAniSkip> {
  private clips: readonly string[] = [];
  private story = '';

  protected override onInit() {
    super.onInit();
    const { btnSkip, comBg } = this.panel;
    for (const button of [btnSkip, comBg]) this.addStageClick(button, () => this.goOn());
  }

  /** As for `PanelGuideAni`; a name such as "0-ming,1-lan" depends on the player's look. */
  setData(names: string, ...where: string[]) {
    const { ani, t_ani } = this.panel;
    const row = Config.getGuideAni(nameFor(names));
    if (!row) {
      log.error('【引导】没有这段动画:', names);
      return this.hide();
    }
    this.story = row.ani;
    ani.alpha = 0;
    place(this.panel, where);
    const rest = atWork(this.panel);
    SpineResLoad.loadSpine(App.spineGuidePath, row.ani, (data) => {
      rest();
      if (this.isDisposed) return;
      ani.component.setData(data);
      ani.alpha = 1;
      t_ani.play();
      this.play(row.actionListQiang);
      prepareFight();
    });
  }

  private play(clips: readonly string[]) {
    this.clips = clips;
    const [clip, ...others] = clips;
    const { ani, c_scene } = this.panel;
    // "juqin03_wait" goes on before the picture of "juqin03".
    const [scene] = clip.split('_');
    if (c_scene.hasPage(scene)) c_scene.page = scene;
    if (!others.length) ani.component.play(clip, true);
    else playOnce(ani, clip, () => this.clips === clips && !this.isDisposed && this.play(others));
  }

  /** To the last clip, then on; it stays until something else is there to see. Nobody passes over what has not begun. */
  private goOn() {
    if (this.clips.length > 1) this.play(this.clips.slice(-1));
    else if (this.clips.length) this.tellEnd();
  }

  protected override keepOnTop() {}

  protected override onDestroy() {
    super.onDestroy();
    if (this.story) SpineResLoad.releaseSpine(App.spineGuidePath, this.story);
  }
}

function nameFor(names: string) {
  if (!names.includes(',')) return names;
  const pairs = names.split(',').map((pair) => pair.split('-'));
  const own = pairs.find(([skin]) => Number(skin) === (Datas.roleBase?.skinBase ?? 0));
  return (own ?? pairs[0])[1];
}
