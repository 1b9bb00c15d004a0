import { ServerTime } from '../../data';
import { Dialog } from '../../ui';
import type { UI_PanelActPayChoose } from '../../ui/views/Activity';
import { OwnChoice } from './OwnChoice';

/** `reset` of what is sold anew each day. */
const daily = 1;

/** The packs of one's own choice, without the rest of the mall. @contract */
export class PanelActPayChoose extends Dialog<UI_PanelActPayChoose> {
  private choice!: OwnChoice;

  protected override onInit() {
    this.choice = new OwnChoice(this, this.panel.body.list);
  }

  protected override onShown() {
    super.onShown();
    this.tick('time', () => this.countDown());
  }

  override update() {
    this.choice.update();
    this.countDown();
  }

  private countDown() {
    const { tfTime } = this.panel.body;
    tfTime.visible = this.choice.packs.find(({ product }) => product)?.product?.reset === daily;
    tfTime.setVars(ServerTime.getDayRemainTimeHHmmss());
  }
}
