/*
 * Holds the visit and the book on two tabs, and opens on the visit each time it is shown. A drawn
 * companion goes to the tab that is open: the visit plays its animation, the book is redrawn. The
 * marks are renewed through updateRedPoint, on every 'heard' event too.
 */
import { netEvents } from '../../net';
import { BasePanel, openPanel, PanelManager } from '../../ui';
import type { UI_PanelFriends } from '../../ui/views/Friends';
import { forgetPictures } from '../../widgets/forgetPictures';
import { gainsOfAll, jhcHasCanGetBook, jhcHasDrawItem } from './rules';
import { tellVisit } from './tellVisit';

/**
 * Matches "/friendsImg/x_head.png" but not "_header", as a word must end after the suffix.
 */
const portraits = /\/friendsImg\/.*_(head|body|full)\b/;

/** Companions: visits through the moon gate, and the book in which they hang. */
export class PanelFriends extends BasePanel<UI_PanelFriends> {
  protected override readonly coversHome = true;

  protected override onInit() {
    const { btnBack, btnInfo } = this.panel;
    this.addStageClick(btnBack, () => PanelFriends.dispose());
    this.addStageClick(btnInfo, () => openPanel('PanelRolePropertyInfo', (info) => info.setData(gainsOfAll())));
    this.addStageEvent(netEvents, 'heard', () => this.updateRedPoint());
  }

  protected override onShown() {
    this.panel.c_tab_to_visit();
    super.onShown();
  }

  protected override onHide() {
    // The info dialog is a panel of its own, so it is disposed here along with its opener.
    PanelManager.disposePanelByKey('PanelFriendsInfo');
    super.onHide();
  }

  /** Portraits are many, and only seen here. */
  protected override onDestroy() {
    super.onDestroy();
    forgetPictures((address) => portraits.test(address));
  }

  override update() {
    this.updateRedPoint();
  }

  updateRedPoint() {
    const { btnDraw, btnSchool, comFriendsDraw } = this.panel;
    btnDraw.c_hint.page = jhcHasDrawItem() ? 'yes' : 'no';
    btnSchool.c_hint.page = jhcHasCanGetBook() ? 'yes' : 'no';
    // The visit's offers are renewed with the marks, so a spent letter or video shows at once.
    comFriendsDraw.component.updateOffers();
  }

  /** Somebody has come; who has turned to the book finds him there. */
  showDrawn() {
    const { c_tab_is_visit, comFriendsDraw, comFriendsBook } = this.panel;
    if (c_tab_is_visit) comFriendsDraw.component.playDrawAni();
    else {
      tellVisit();
      comFriendsBook.component.udpateShow();
    }
    this.updateRedPoint();
  }
}
