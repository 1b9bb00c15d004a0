/*
 * Draws the map and the stage at hand for either road, and sends the player's challenge. The page
 * of c_state tells which road is shown, and the red point, the chest and the title at the road's
 * end depend on it. drawMap places the chapters, while drawStage shows the opponent and keeps its
 * row for the taps on head and arts. Progress itself lives in Datas, so whoever changes it has to
 * call one of the update methods afterwards. Both attack buttons end in challenge.
 */
import { App, CnTools, calls, downwards, toast } from '../../app';
import { Config, type LevelJingYingRow, type LevelRow, type MonsterRow } from '../../config';
import { ConfigTools, Count, DataGuide, Datas, hasChapterAwardGet } from '../../data';
import { afterPictures } from '../../engine';
import type { KitObject } from '../../kit';
import { ask, questions } from '../../net';
import { ProtoData } from '../../proto';
import { BasePanel, ListRender, openPanel, PanelEvents, PanelManager, PanelNames } from '../../ui';
import type { UI_ComMapPoint, UI_PanelLevel } from '../../ui/views/Main';
import { ComTipsCtrl, PanelAlert } from '../../widgets/dialogs';
import { PanelChapterReward } from './PanelChapterReward';

type Stage = LevelRow | LevelJingYingRow;

/** The country with its chapters, and who stands in the way: in the story, or on the hard paths beside it. */
export class PanelLevel extends BasePanel<UI_PanelLevel> {
  static readonly landscape = () => 'mapBg';
  protected override readonly coversHome = true;
  /** Each has the number of its chapter as its data. */
  chapterMapPointList: UI_ComMapPoint[] = [];
  /** Who is shown. */
  curLevelMonsterConf?: MonsterRow | null;
  /** A task sends the player to the hard paths. */
  private isHardWanted = false;

  /** Clearing stages of the story opens the elite ones step by step. */
  get canAtkJingYing() {
    // The row of the last story stage cleared tells how far the elite stages are open. An unknown
    // row gives 0, and a finished hard road gives infinity, so both answer no.
    const reach = Config.getLevel(Datas.allData.stage.stageId)?.quickLevelId ?? 0;
    return (ConfigTools.getCurLevelJingYingConf()?.id ?? Number.POSITIVE_INFINITY) <= reach;
  }

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    this.addStageClick(panel.btnBack, () => this.hide());
    this.addStageClick(panel.btnAtk, () => this.attack());
    this.addStageClick(panel.btnAtkJIngYing, () => this.attackJingYing());
    // The road is read at the tap, so the chest belongs to the one then on the screen.
    this.addStageClick(panel.btnChapterReward, () => PanelChapterReward.show().setData(panel.c_state_is_jingYing));
    this.addStageClick(panel.btnToNormal, () => this.showStory());
    this.addStageClick(panel.btnToJingYing, () => this.showJingYing());
    this.addStageClick(panel.comHead, () => {
      ProtoData.instance.tempProp = { props: ConfigTools.getMonsterPropertyList(this.curLevelMonsterConf) ?? [] };
      openPanel('PanelAttribute');
    });
    panel.listKungfu.itemRenderer = (i, icon) => {
      // The slot goes into the icon's data, because the tap below hands it to showSkills together
      // with the opponent's whole list of arts.
      const [slot, kungfu] = this.shownKungfu[i];
      icon.component.setData(kungfu);
      icon.data = slot;
    };
    this.addStageListItemClick(panel.listKungfu, (icon) =>
      calls.kungfu?.showSkills(icon, this.curLevelMonsterConf?.kungfuList ?? [], icon.data),
    );

    panel.c_debug.page = Datas.isDeveloper ? 'yes' : 'no';
    this.addStageClick(panel.btnTest, () =>
      ask(panel.btnTest, 'testAttack', Number(panel.iptTestMonsterId.text.trim())),
    );

    const { comContent } = panel.comMap;
    comContent.ldBg.url = App.getBgPath(PanelLevel.landscape());
    this.chapterMapPointList = comContent.g_point.getIncludeList();
    for (const point of this.chapterMapPointList) {
      // The label holds the chapter's number until the name replaces it two lines on, so the
      // number has to be read first.
      point.data = Number(point.tfName.text);
      const name = Config.Data.Level.find(({ chapter }) => chapter === point.data)?.chapterName ?? '';
      point.tfName.text = downwards(name);
      // The road goes on beyond the chapters that there are.
      point.visible = !!name;
      this.addStageClick(point, () => {
        // When all is cleared, the last chapter is still drawn as the one at hand. That is why the
        // end page is asked as well as the state of the point.
        if (point.c_state_is_routine) toast(`先闯过眼前的关，方到${name}`);
        else toast(point.c_state_is_finish || panel.c_end_is_yes ? `${name}已经闯过` : `正闯${name}，点「挑战」出手`);
      });
    }
    // What is seen before `onShown` is right, too.
    this.updateLevelInfo();
  }

  protected override onShown() {
    // Each showing begins with the story; the wish for the hard paths is used up below, so it
    // holds for one showing.
    this.panel.c_state_to_normal();
    super.onShown();
    if (this.isHardWanted) this.showJingYing();
    this.isHardWanted = false;
    // Whoever looks at the road soon fights.
    afterPictures(() => this.onStage && PanelManager.load('PanelFightMain', () => {}));
  }

  /** To be called when the screen opens. */
  startAtJingYing() {
    // Only notes the wish. It is read in onShown, so a call after that waits for the next showing.
    this.isHardWanted = true;
  }

  override update() {
    if (this.panel.c_state_is_jingYing) this.updateLevelInfoJingYing();
    else this.showStory();
  }

  private showStory() {
    this.updateRedPoint();
    this.updateLevelInfo();
  }

  private showJingYing() {
    // A lock gives the text that tells the player why; the screen then goes back to the story.
    const lock = DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.YouLi_ZhouFZS);
    if (lock) {
      this.panel.c_state_to_normal();
      return toast(lock);
    }
    // This turns the page to the hard paths, and the red point reads that page, so it has to come
    // second.
    this.updateLevelInfoJingYing();
    this.updateRedPoint();
  }

  updateRedPoint() {
    this.panel.btnChapterReward.c_hint.page = hasChapterAwardGet(this.panel.c_state_is_jingYing) ? 'yes' : 'no';
  }

  /** The story. */
  updateLevelInfo() {
    const stage = ConfigTools.getCurLevelConf();
    // Without a stage at hand the map stays at the chapter of the last one cleared, and if its id
    // is unknown to the tables, at the last chapter there is.
    this.drawMap((stage ?? Config.getLevel(Datas.allData.stage.stageId) ?? Config.Data.Level.at(-1)!).chapter, false);
    this.drawStage(stage);
    this.panel.btnToJingYing.c_hint_to_no();
  }

  updateLevelInfoJingYing() {
    const stage = ConfigTools.getCurLevelJingYingConf();
    const { hardStageId } = Datas.allData.stage;
    this.drawMap((stage ?? Config.getLevelJingYing(hardStageId) ?? Config.Data.LevelJingYing.at(-1)!).chapter, true);
    // The page is turned before the lower part is drawn, because drawStage takes the title from
    // the table of the shown road when no stage is left.
    this.panel.c_state_to_jingYing();
    this.updateLevelInfoJingYingBottom();
  }

  /**
   * Redraws the stage without the map, which is enough after a sweep, as that moves no chapter.
   */
  updateLevelInfoJingYingBottom() {
    this.drawStage(ConfigTools.getCurLevelJingYingConf());
  }

  /** Chapters behind the player, the one at hand, in the middle, and those to come. */
  private drawMap(now: number, isJingYing: boolean) {
    const { comMap } = this.panel;
    const { comContent, btnNowLevel, btnQuickPassLevel } = comMap;
    btnNowLevel.visible = btnQuickPassLevel.visible = false;
    // Chapters count from 1 and pages from 0, so chapter 3 selects index 2.
    comContent.c_PointTo.selectedIndex = now - 1;
    for (const point of this.chapterMapPointList) {
      const isNow = point.data === now;
      point.c_isJingYing.page = isJingYing ? 'yes' : 'no';
      // With chapter 3 at hand, 2 is finished, 3 proceeds and 4 is still to come.
      point.c_state.page = isNow ? 'proceed' : point.data < now ? 'finish' : 'routine';
      point.c_head.page = isNow && isJingYing ? 'yes' : 'no';
      if (!isNow) continue;
      point.comHead.component.setData(Datas.allData.skin, Datas.role.base.realmId);
      // Half the size of the view is taken off, which puts the point in its middle: in a view 750
      // wide, a point at x 1000 scrolls to 625.
      comMap.scroll!.set(point.x - comMap.width / 2, point.y - comMap.height / 2);
      btnNowLevel.visible = isJingYing;
      // The button is laid out in comMap and the point in comContent, so the offset of the content
      // is added.
      btnNowLevel.setXY(comContent.x + point.x, comContent.y + point.y);
    }
  }

  /** The stage at hand and its master; without one the road has come to its end. */
  private drawStage(stage?: Stage | null) {
    const { panel } = this;
    panel.c_end.page = stage ? 'no' : 'yes';
    const { Level, LevelJingYing } = Config.Data;
    panel.tfTitleName.text = (stage ?? (panel.c_state_is_jingYing ? LevelJingYing : Level).at(-1))!.chapterName;
    if (!stage) return;
    const { monsterId, sceneName, levelReward } = stage;
    const monster = Config.getMonster(monsterId);
    // Has to be stored before the list of arts gets its length, since shownKungfu and the row
    // renderer read it.
    this.curLevelMonsterConf = monster;
    panel.tfTitle.text = sceneName;
    panel.tfName.text = monster?.name ?? '';
    panel.comPower.tfPow.setVars(CnTools.formatNum(Count.countMonsterPow(monsterId)));
    panel.comHead.component.setData(null, monster?.realm ?? 0, monsterId);
    panel.listKungfu.numItems = this.shownKungfu.length;
    ListRender.render_UI_ComItemIcon(panel.listReward, levelReward as [number, number][]);
    for (const icon of panel.listReward.rows()) icon.c_Probability_to_no();
  }

  private get shownKungfu() {
    return ConfigTools.filterMonsterShowKungfuId(this.curLevelMonsterConf?.kungfuList ?? []);
  }

  /** Some opponents have something to say first, and some should wait for a higher realm. */
  private attack() {
    const stage = ConfigTools.getCurLevelConf();
    if (!stage) return;
    const fight = () => challenge(this.panel.btnAtk, 'attackStage');
    const { stageTip, fightStartRealmLess } = Config.Data.ConstClient;
    // The ids in stageTip are texts and those in fightStartRealmLess are numbers, hence the two
    // ways to compare. A stage with words skips the warning about the realm.
    const [, words] = stageTip.find(([id]) => id === `${stage.id}`) ?? [];
    const [, realm = 0] = fightStartRealmLess.find(([id]) => id === stage.id) ?? [];
    if (words) {
      openPanel('PanelGuideDialog', (panel) => {
        panel.setData(words);
        // The fight starts when the dialog closes, so nothing is asked while the opponent is
        // speaking.
        PanelEvents.onPanelClose(PanelNames.PanelGuideDialog, fight, undefined, true);
      });
    } else if (realm > Datas.role.base.realmId) {
      const warning = Config.getLang(`tipStage${realm}`) as string[];
      const breakThrough = () => {
        // If the guide takes up this click, the screen stays open and the player is not sent to
        // PanelTupo from here.
        if (calls.guide?.on('clickFightStartRealmLess')) return;
        this.hide();
        openPanel('PanelTupo');
      };
      // The first choice leads to the breakthrough, the second goes on to the fight in spite of
      // the warning.
      PanelAlert.choose(warning, [], breakThrough, fight);
    } else fight();
  }

  private attackJingYing() {
    // Also refused when no elite stage is left. The tip names the chapter of the story that is at
    // hand.
    if (this.canAtkJingYing) challenge(this.panel.btnAtkJIngYing, 'attackHardStage');
    else ComTipsCtrl.showFormat(Config.Data.Lang.stageHardUnAttack, ConfigTools.getCurLevelConf()?.chapterName ?? '');
  }
}

/** One battle at a time, on whichever road. */
function challenge(button: KitObject, request: 'attackStage' | 'attackHardStage') {
  // Both requests are checked, so a tap on one road does nothing while the other road's battle is
  // unanswered.
  if (!questions.isAsked('attackStage') && !questions.isAsked('attackHardStage')) ask(button, request);
}
