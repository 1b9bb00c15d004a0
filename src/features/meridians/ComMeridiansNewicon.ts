/*
 * Draws one point of a channel: its name, its picture, the true qi in it and the ring that marks
 * the choice.
 */
import { App } from '../../app';
import type { MeridiansAcupointRow } from '../../config';
import type { ZhenQiDTO } from '../../proto';
import { SpineData, SpineResLoad } from '../../ui';
import type { UI_ComMeridiansNewicon } from '../../ui/views/Main';

/** A point of a channel, and what lies in it. */
export class ComMeridiansNewicon {
  constructor(readonly ui: UI_ComMeridiansNewicon) {}

  setData(point?: MeridiansAcupointRow, qi?: ZhenQiDTO) {
    const { ui } = this;
    // A missing point clears both pictures, so an icon that is used again keeps nothing from
    // before.
    ui.ldName.url = point ? App.resMeridiansImgPathLanguage(point.nameImg) : '';
    ui.ldIcon.url = point ? App.resMeridiansImgPath(point.picImg) : '';
    ui.c_empty.page = qi ? 'no' : 'yes';
    // An empty point takes the page of quality 1.
    ui.c_quality.page = `${qi?.quality ?? 1}`;
  }

  /** The ring around the chosen point. */
  isShowAni(show: boolean) {
    const { comAni, c_select } = this.ui;
    c_select.page = show ? 'yes' : 'no';
    comAni.visible = show;
    // The ring's clip is loaded at the first choice; after that it loops on and is merely shown or
    // hidden.
    if (!show || comAni.component.loaded) return;
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_jinmaixuanzhong, (data) => {
      // The icon can be disposed while the clip is loading.
      if (comAni.isDisposed) return;
      comAni.component.setData(data);
      comAni.component.play('start', true);
    });
  }
}
