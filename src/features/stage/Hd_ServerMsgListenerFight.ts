import { calls } from '../../app';
import { ConfigTools, Datas } from '../../data';
import { log } from '../../engine';
import { root } from '../../kit';
import { type Handlers, netEvents, questions, ServerMsgListener, showItems, showRewards } from '../../net';
import { PlatformWeb } from '../../platform';
import type { BattleResultDTO } from '../../proto';
import { madePanel, refreshPanel, shownPanel } from '../../ui';

/** Fights for stages, and what they bring. A report that comes twice must not count twice. */
export class Hd_ServerMsgListenerFight extends ServerMsgListener {
  protected readonly handlers = {
    AttackStage({ battle }) {
      if (!questions.isAsked('attackStage')) return;
      root.lockClick(10);
      const stage = ConfigTools.getCurLevelConf();
      if (battle?.win && stage) Datas.allData.stage.stageId = stage.id;
      fight(battle, stage, () => {
        root.unlockClick();
        madePanel('PanelLevel')?.updateLevelInfo();
      });
      netEvents.emit('activities');
    },

    AttackHardStage({ battle }) {
      if (!questions.isAsked('attackHardStage')) return;
      const stage = ConfigTools.getCurLevelJingYingConf();
      if (battle?.win && stage) Datas.allData.stage.hardStageId = stage.id;
      fight(battle, stage, () => madePanel('PanelLevel')?.updateLevelInfoJingYing());
    },

    /** A fight that developers wanted to see. */
    TestAttack(answer) {
      const { testFight } = PlatformWeb;
      if (testFight?.start) testFight.count(answer);
      else fight(answer.battle, { id: 0, levelReward: [] }, () => {});
    },

    HardStageSweep({ rewards }) {
      Datas.allData.stage.hardSweepTimes++;
      shownPanel('PanelLevel')?.updateLevelInfoJingYingBottom();
      showRewards(rewards);
    },

    StageChepterReward({ tplId = 0, reward }) {
      const { stage } = Datas.allData;
      stage.chepterRewards = [...(stage.chepterRewards ?? []), tplId];
      refreshPanel('PanelChapterReward');
      madePanel('PanelLevel')?.updateRedPoint();
      showItems(reward?.items);
    },

    HardStageChapterReward({ hardStageId = 0, reward }) {
      Datas.allData.stage.hardChapterRewards.push(hardStageId);
      refreshPanel('PanelChapterReward');
      madePanel('PanelLevel')?.updateRedPoint();
      showItems(reward?.items);
    },
  } satisfies Handlers;
}

/** Shows a fight that the server has judged, then what it was worth. `shown` runs when the result comes. */
export function fight(
  battle: BattleResultDTO | undefined,
  stage: { id: number; levelReward: readonly (readonly number[])[] } | null | undefined,
  shown: () => void,
) {
  if (!battle || !stage) {
    log.warn('通关了，没有下一关');
    return shown();
  }
  calls.fight?.show(battle, {
    colours: colourOf(stage.id),
    won: stage.levelReward.map(([id, num]) => ({ id, num })),
    onResult: shown,
  });
}

/** Each stage has its colours: those of its id without the zeros at its end. */
const colourOf = (id: number): number => (id && id % 10 === 0 ? colourOf(id / 10) : id);
