import { calls, downwards, SoundPlayer, toast } from '../../app';
import { Config } from '../../config';
import { ConfigTools, DataGuide, Datas, DatasExtKungfu, type KungfuSlot, kungfuSlots } from '../../data';
import { ask } from '../../net';
import { PlatformCommon } from '../../platform';
import { BasePanel, madePanel, openPanel, type PanelKey, PanelManager, PanelNames } from '../../ui';
import type { UI_PanelFightRstFail } from '../../ui/views/Common';
import { FightRunnerData } from './FightRunnerData';

/** A martial art in its place: [number of the place, art]. */
type Placed = readonly number[];

/** Places in which an art works alike. */
const alike: readonly (readonly KungfuSlot[])[] = [
  ['sword1', 'sword2'],
  ['jueji1', 'jueji2'],
];

/** Under the result, when the player goes back to his anvil from there. */
const staying: readonly PanelKey[] = ['PanelMain', 'PanelFightMain', 'PanelFightRstFail'];

/** Lost: ways to get stronger, or the martial art that would have helped. */
export class PanelFightRstFail extends BasePanel<UI_PanelFightRstFail> {
  onClose?: () => void;
  private hasLeft = false;

  protected override onInit() {
    super.onInit();
    const { comBg, btnExercise, btnForge, btnKungfu, btnCopyKungfuSet, comShow } = this.panel;
    this.addStageClickBeside(comBg, () => this.hide());
    this.addStageClick(btnExercise, () => {
      leavePlace()?.goHome();
      this.hide();
      calls.guide?.on('failedPanelGo', 'Exercise');
    });
    this.addStageClick(btnForge, () => {
      leavePlace()?.open('btnForge');
      this.hide();
    });
    this.addStageClick(btnKungfu, () => {
      openPanel('PanelKungfu', (panel) => panel.setChooseChooseTab(1));
      this.hide();
    });
    const advice = adviceFor(FightRunnerData.instance.fightData?.type);
    if (!advice.length) return this.showWays();

    const art = Config.getKungFu(advice[0][1])!;
    const learned = advice.filter(([, id]) => DatasExtKungfu.isKungfuLearned(id));
    // Gold when it works.
    btnCopyKungfuSet.c_state.page = learned.length ? 'gold' : 'iron';
    this.addStageClick(btnCopyKungfuSet, () => {
      if (learned.length) putOn(learned);
      else toast(Config.Data.Lang.stageDefeatShowFail);
    });
    this.panel.c_model_to_kungfu();
    comShow.tfNowKungfuName.text = downwards(art.name);
    comShow.c_nameLength.selectedIndex = [...art.name].length - 1;
    comShow.c_quality.selectedIndex = art.quality - 1;
    comShow.c_geted.page = DatasExtKungfu.isKungfuLearned(art.id) ? 'yes' : 'no';
    this.addStageClick(comShow, () => calls.kungfu?.showArt(comShow, art.id));
  }

  protected override onShown() {
    super.onShown();
    SoundPlayer.playEffect('lose');
  }

  private showWays() {
    const { btnForge, btnKungfu } = this.panel;
    const { DiBu_YeL, Kungfu_BtnToGet } = Config.Data.ConstSysOpenId;
    this.panel.c_model_to_action();
    btnForge.visible = !DataGuide.getSysOpenInfo(DiBu_YeL);
    btnKungfu.visible = !DataGuide.getSysOpenInfo(Kungfu_BtnToGet);
  }

  override hide() {
    PanelFightRstFail.dispose();
  }

  /** The player leaves the game: what follows a result is not for the next one. */
  leave() {
    this.hasLeft = true;
    this.hide();
  }

  protected override onHide() {
    super.onHide();
    const { onClose } = this;
    this.onClose = undefined;
    onClose?.();
    if (this.hasLeft || PlatformCommon.needHidePayEntry) return;
    calls.shop?.offerAfterDefeat();
    if (Datas.role.base.level < Config.Data.ConstClient.battleFailReturnMain)
      PanelManager.hidePanelByKey(PanelNames.PanelLevel);
  }
}

/** Closes the place of the fight, which would lie between the player and home; the bench there leads on. */
function leavePlace() {
  for (const { panelKey, onStage, isTip } of [...PanelManager.panelList])
    if (onStage && !isTip && !staying.includes(panelKey)) PanelManager.disposePanelByKey(panelKey);
  return madePanel('PanelMain')?.panel.comTabs.component;
}

/** The arts that beat the stage at hand, unless the player uses none yet, or the first of them already. */
function adviceFor(battle: string = 'BT_STAGE'): readonly Placed[] {
  const stage = battle === 'BT_STAGE' && ConfigTools.getCurLevelConf();
  const arts = Config.Data.StageDefeatShow.find(({ stageId }) => stage && stageId === stage.id)?.restrainKungfu ?? [];
  const group = Datas.getUseKungfuGroup();
  if (!arts.length || !group) return [];
  const [[place, art]] = arts;
  const slot = kungfuSlots[place - 1];
  const inUse = (alike.find((slots) => slots.includes(slot)) ?? [slot]).some((each) => group[each] === art);
  return inUse ? [] : arts;
}

/** Puts arts into their places; all others stay. */
function putOn(arts: readonly Placed[]) {
  const group = { ...Datas.getUseKungfuGroup() };
  for (const [place, art] of arts) {
    // No art works in two places.
    for (const slot of kungfuSlots) if (group[slot] === art) group[slot] = 0;
    group[kungfuSlots[place - 1]] = art;
  }
  ask('skillBatchUse1', group);
}
