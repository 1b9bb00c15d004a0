import { App, SoundPlayer, toast } from '../../app';
import { Config } from '../../config';
import { DataLocalDay, Datas, GameSeting } from '../../data';
import { ask, type Handlers, ServerMsgListener, showRewards } from '../../net';
import type { SkillDTO } from '../../proto';
import { refreshPanel, shownPanel } from '../../ui';
import { announce } from './newArts';

const dayCounts = [
  'countKungfuJianLevelUp',
  'countKungfuJueLevelUp',
  'countKungfuNeiLevelUp',
  'countKungfuShenLevelUp',
] as const;

type Counts = { key?: number; val?: number }[];

/** Brings what the server says about martial arts into the player state, and the screens up to date. */
export class Hd_ServerMsgListenerKungfu extends ServerMsgListener {
  protected readonly handlers = {
    SkillDraw({ groupId = 0, count = 0, drawType, achievementList, reward = [] }) {
      const { kungFuFreeCount, kungFuAdCount } = Datas.numRecord;
      if (achievementList) Datas.allData.skillDrawAchievement = achievementList;
      const name = dayCounts[groupId - 1];
      if (name) DataLocalDay.data[name]++;
      if (drawType === 1) countOne(kungFuFreeCount, groupId);
      if (drawType === 2) countOne(kungFuAdCount, groupId);
      entryOf(Datas.allData.skill.drawLogs, groupId).val = count;
      const panel = shownPanel('PanelKungfu');
      if (panel?.panel.c_tab_is_get) return panel.showDrawn(groupId);
      // Whoever has gone on by then reads what it brought on a slip.
      showRewards([{ items: reward.flatMap(({ item = [] }) => item.slice(0, 1)) }]);
      panel?.updateHints();
    },

    SkillRankUp({ skill }) {
      if (!skill) return;
      const { tplId = 0, rank = 0, level = 0 } = skill;
      Datas.updateSkillData(skill);
      if (!rank && !level) welcome(tplId);
      raiseFood(tplId, rank);
      refreshScreens(true);
      const window = shownPanel('PanelKungFuWindows');
      window?.update(window.kungfuId === tplId ? rank : 0);
    },

    SkillUp({ skill }) {
      if (!skill) return;
      Datas.updateSkillData(skill);
      DataLocalDay.data.countKungfuLevelUp++;
      refreshScreens(true);
      shownPanel('PanelKungFuWindows')?.updateOnLevelUp();
    },

    SkillDecompose({ skill, rewards }) {
      if (!skill) return;
      Datas.updateSkillData(skill);
      refreshScreens();
      showRewards(rewards);
    },

    SkillUse({ group = {} }) {
      Datas.updateSkillGroupData(group);
      refreshScreens();
    },

    SkillBatchUse: ({ group }) => useGroup(group),
    SkillBatchUse1: ({ group }) => useGroup(group),

    SkillDrawAchievementAward({ rewards, achievementList = [] }) {
      Datas.allData.skillDrawAchievement = achievementList;
      showRewards(rewards);
      refreshScreens();
    },

    /** With a new day there are free draws, and a manual can be begun anew. */
    NotifyNumberRecord() {
      refreshPanel('PanelKungfu');
      refreshPanel('PanelMiyaoChongZhi');
    },

    SkillConfidentialUp({ skill }) {
      replace(skill);
      const manual = shownPanel('PanelKungfuMiyaoMain');
      if (manual?.curSelectKungfuId === skill?.tplId) manual?.setKungfu(skill?.tplId, true);
      refreshScreens(true);
    },

    SkillConfidentialReset({ skill, rewards }) {
      replace(skill);
      refreshPanel('PanelKungfuMiyaoMain');
      refreshScreens(true);
      showRewards(rewards);
    },
  } satisfies Handlers;
}

function entryOf(counts: Counts, key: number) {
  const known = counts.find((entry) => entry.key === key);
  if (known) return known;
  const entry = { key, val: 0 };
  counts.push(entry);
  return entry;
}

function countOne(counts: Counts, group: number) {
  const entry = entryOf(counts, group);
  entry.val = (entry.val ?? 0) + 1;
}

/** Whoever masters certain arts looks the part. */
function welcome(id: number) {
  const look = Config.Data.CharacterImage.find(({ group, limit }) => group === 2 && limit === id);
  if (look) ask('changeSkin', look.id);
  announce(id);
}

/** One art lets the smith forge with more food at a time. */
function raiseFood(id: number, rank: number) {
  const [[art], ...steps] = Config.Data.ConstClient.forgeKunguUseFood;
  const [, foodNum = 0] = steps.find(([at]) => at === rank) ?? [];
  const { autoForgeData } = GameSeting;
  if (id === art && autoForgeData.foodNum < foodNum) GameSeting.autoForgeData = { ...autoForgeData, foodNum };
}

/** A reset must reach the manual's level too, which other replies leave as it is. */
function replace(skill?: SkillDTO) {
  const { skills } = Datas.allData.skill;
  const place = skills.findIndex(({ tplId }) => tplId === skill?.tplId);
  if (skill && place >= 0) skills[place] = skill;
}

function useGroup(group = {}) {
  Datas.updateUseKungfuGroup(group);
  refreshScreens();
  toast(Config.Data.Lang.stageDefeatShowSuccess);
}

/** `isHigher`: something has grown, which is heard on the page of the arts. */
function refreshScreens(isHigher = false) {
  const panel = shownPanel('PanelKungfu');
  panel?.update();
  if (isHigher && panel?.panel.c_tab_is_kungfu)
    SoundPlayer.inst.playOneShot(App.getSoundPath(Config.Data.Sound.levelUp));
}
