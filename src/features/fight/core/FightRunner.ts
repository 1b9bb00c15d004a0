import { type BaseFlowHandler, BaseFlowRunner, type Hd_Trigger, SoundPlayer } from '../../../app';
import { log } from '../../../engine';
import { PanelManager, PanelNames, shownPanel } from '../../../ui';
import { FightRunnerTrigNames } from '../FightRunnerCtrl';
import { FightRunnerData } from '../FightRunnerData';
import { PanelFightRstFail } from '../PanelFightRstFail';
import { PanelFightWinItemGet } from '../PanelFightWinItemGet';
import { joinNodes, makeNodes } from './graph';

/** Shows a battle, then its result. */
export class FightRunner extends BaseFlowRunner {
  readonly data = new FightRunnerData();
  readonly nodes = makeNodes(this);
  override h0 = this.nodes.h0;

  protected override initArg() {
    const trigger = this.nodes.h79 as Hd_Trigger;
    trigger.trggerName = FightRunnerTrigNames.breakAndShowRst;
    trigger.trggerDesc = '中断播放出结果';
    this.handlerList = Object.values(this.nodes);
  }

  protected override initRelation() {
    joinNodes(this.nodes);
  }

  /** A battle that still runs makes room. */
  override run() {
    const { data } = this;
    const { fightData, isGuide } = data;
    this.stop();
    Object.assign(data, { fightData, isGuide });
    data.begin();
    super.run();
  }

  /** What cannot be shown does not keep the player from the result. */
  override passTo(node?: BaseFlowHandler) {
    const { data, nodes } = this;
    if (data.isPlayComplete && node !== nodes.h71) return;
    try {
      super.passTo(node);
    } catch (error) {
      log.error('A step of the battle failed:', node?.hName, error);
      if (!data.isPlayComplete) this.trig(FightRunnerTrigNames.breakAndShowRst);
    }
  }

  /** Leaves the battle without a result; one that is on the screen goes, too, before it can close the next battle. */
  stop() {
    const { data } = this;
    this.break();
    PanelFightWinItemGet.instance<PanelFightWinItemGet>()?.leave();
    PanelFightRstFail.instance<PanelFightRstFail>()?.leave();
    data.isGuide = false;
    if (!data.isInFightScene) return;
    data.endPlay();
    // The music comes before the screen, which would end it.
    if (!shownPanel('PanelFightMain')) SoundPlayer.playBg();
    PanelManager.disposePanelByKey(PanelNames.PanelFightMain);
    data.leave();
  }
}
