import type { BountyHelpDTO } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_PanelTongJiLingHelp } from '../../ui/views/Chat';

/** A call for help that was read in the chat. */
export class PanelTongJiLingHelp extends BasePanel<UI_PanelTongJiLingHelp> {
  private help: BountyHelpDTO = {};
  private time = 0;

  protected override onInit() {
    this.addStageClickBeside(this.panel.comBg, () => PanelTongJiLingHelp.dispose());
  }

  /** `time`: when it was said, in seconds. */
  setData(help: BountyHelpDTO, time: number) {
    this.help = help;
    this.time = time;
  }

  override update() {
    this.panel.comContent.comContent.component.setData(this.help, this.time);
  }
}
