import { App } from '../../../app';
import { Config } from '../../../config';
import { ease, stopTweens, tween } from '../../../engine';
import { playOnce } from '../../../kit';
import { SpineData, SpineResLoad } from '../../../ui';
import type { UI_PanelGuideNewSys } from '../../../ui/views/Common';
import { openButton } from '../places';
import { GuideScreen } from './GuideScreen';
import { middleOf } from './placeOf';

/** Tells that a feature has opened, and where it is. A tap takes the short way. */
export class PanelGuideNewSys extends GuideScreen<UI_PanelGuideNewSys> {
  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.comBg, () => this.leave());
  }

  /** A row of `GuideAni`, the buttons that open, the picture of the feature, and "path,dx,dy" of where it flies. */
  setData(name: string, buttons = '', icon = '', goal = '') {
    const { aniOpen, comFlyIcon } = this.panel;
    const fly = () => (icon && goal ? this.fly(icon, goal) : this.leave());
    comFlyIcon.visible = false;
    for (const path of buttons.split(',').filter(Boolean)) openButton(path);
    const clip = Config.getGuideAni(name)?.actionList[0];
    if (!clip) return fly();
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_xingongnengkaiqi, (data) => {
      if (this.isDisposed) return;
      aniOpen.component.setData(data);
      playOnce(aniOpen, clip, () => {
        if (this.isDisposed) return;
        aniOpen.visible = false;
        fly();
      });
    });
  }

  private fly(icon: string, goal: string) {
    const { comFlyIcon } = this.panel;
    const [path, dx = 0, dy = 0] = goal.split(',');
    const { x, y } = middleOf(path) ?? comFlyIcon;
    comFlyIcon.ldSysImg.url = App.getNewSysImg(icon);
    comFlyIcon.visible = true;
    comFlyIcon.setScale(0, 0);
    tween(comFlyIcon)
      .to(0.3, { scaleX: 1.5, scaleY: 1.5 }, ease.backOut)
      .to(0.3, { scaleX: 1.5 })
      .to(0.75, { x: x + Number(dx), y: y + Number(dy), scaleX: 1, scaleY: 1 }, ease.sineInOut)
      .call(() => this.leave())
      .start();
  }

  private leave() {
    PanelGuideNewSys.dispose();
  }

  protected override onHide() {
    stopTweens(this.panel.comFlyIcon);
    super.onHide();
  }
}
