import { calls } from '../../app';
import { Config } from '../../config';
import { loadAddress, log, tween } from '../../engine';
import { GameServerSenderNew, NewLoginRunnerData } from '../../net';
import type { BattleResultDTO } from '../../proto';
import { madePanel, PanelEvents, PanelManager, PanelNames, shownPanel } from '../../ui';
import { PanelAlert } from '../../widgets/dialogs';
import { FightRunnerCtrl } from '../fight/FightRunnerCtrl';
import { meaningOf } from './conditions';
import type { GuideStep } from './GuideDoHandler';
import { GuideHandlerData } from './GuideHandlerData';

/** Of an exercise. */
const usualExp = 10;
/** In ms: over a slow line the first fight of all comes late, but it comes. */
const longestLoad = 120_000;

/** Who has played before may pass the story over, with which the guide begins. */
export function offerToSkip({ guide }: GuideStep) {
  const data = GuideHandlerData.instance;
  const isFirst = guide.row.id === Config.Data.GuideList[0].id && !data.nowActionStep;
  if (!isFirst || !NewLoginRunnerData.instance.roleNum) return;
  const [series, step] = Config.Data.ConstClient.xuzhangSkipToStep;
  data.isAsking = true;
  const answered = (then?: () => void) => () => {
    data.isAsking = false;
    then?.();
  };
  PanelAlert.showWithContents(
    Config.Data.Lang.skipXuzhangAlert,
    answered(() => {
      // He need not work for his first level again.
      for (let n = Math.round(Config.Data.RoleExp[0].toNextNeed / usualExp); n > 0; n--) GameServerSenderNew.exercise();
      guide.skipToStep(series, step);
      fadeStory();
    }),
    answered(prepareFight),
  );
}

/** While the story is told, the fight that it leads to is loaded, unless the player may pass both over. */
export function prepareFight() {
  const { nowTrigGuide, isAsking } = GuideHandlerData.instance;
  const fight =
    !isAsking && nowTrigGuide?.action.find(([word]) => meaningOf('GuideAction', word) === 'showFightReport');
  if (fight) loadReport(fight[1], (report) => PanelManager.withScreen('PanelFightMain', (it) => it.prepare(report)));
}

/** The story gives way to home, as soon as that is there; then the guide goes on. */
function fadeStory() {
  const story = madePanel('PanelGuideAniSkip');
  if (!story) return;
  story.touchable = false;
  const fade = () =>
    tween(story)
      .to(1, { alpha: 0 })
      .call(() => {
        PanelManager.disposePanelByKey(PanelNames.PanelGuideAniSkip);
        calls.guide?.at(PanelNames.PanelMain);
      })
      .start();
  if (shownPanel('PanelMain')) fade();
  else PanelEvents.onPanelOpen(PanelNames.PanelMain, fade, undefined, true);
}

/** Shows a battle that was fought long ago. */
export function showFightReport(step: GuideStep, number: string, speed = '2') {
  const endWait = PanelManager.showWait();
  const end = () => {
    endWait();
    step.end();
  };
  const show = (report: BattleResultDTO) => {
    if (step.isOver) return endWait();
    const { data } = FightRunnerCtrl.createInstance();
    Object.assign(data, { isGuide: true, fightData: report });
    const begin = () => {
      endWait();
      PanelManager.disposePanelByKey(PanelNames.PanelGuideAniSkip);
      step.ready();
    };
    PanelEvents.onPanelOpen(PanelNames.PanelFightMain, begin, undefined, true);
    PanelEvents.onPanelClose(PanelNames.PanelFightMain, end, undefined, true);
    FightRunnerCtrl.runInstance();
    data.speed = Number(speed);
    // What could not be shown does not close either.
    data.battle.atEnd(() => shownPanel('PanelFightMain') || end());
  };
  step.allow(longestLoad);
  const load = (report: BattleResultDTO) =>
    PanelManager.load('PanelFightMain', (error) => (error ? end() : show(report)));
  loadReport(number, load, end);
}

function loadReport(number: string, use: (report: BattleResultDTO) => void, fail = () => {}) {
  loadAddress(`bundle://resources/guideFightReport${number}`, 'json', (error, report?: BattleResultDTO) => {
    if (report) return use(report);
    log.error('【引导】战报加载失败:', number, error);
    fail();
  });
}
