import { NewLoginRunnerData, type Notice } from '../../net';
import { HttpRequest } from '../../net/HttpRequest';
import { Dialog } from '../../ui';
import type { UI_PanelNotice } from '../../ui/views/Setting';
import { fitWindow } from '../../widgets/fit';

/** The notice that came with the login, and the newest one as soon as it is there. */
export class PanelNotice extends Dialog<UI_PanelNotice> {
  private request?: { abort(): void };

  protected override onShown() {
    super.onShown();
    const data = NewLoginRunnerData.instance;
    this.request = HttpRequest.get<Notice & { error?: number }>(data.getNoticeApi, (reply) => {
      if (reply.error) return;
      data.notice = reply;
      this.update();
    });
  }

  protected override onHide() {
    super.onHide();
    this.request?.abort();
  }

  override update() {
    const { body } = this.panel;
    const { comContent } = body;
    comContent.tfContent.text = NewLoginRunnerData.instance.notice?.content || '今日无事，炉火正好。';
    fitWindow(body, comContent, Math.max(comContent.tfContent.height, 200));
    comContent.scroll!.toTop();
  }
}
