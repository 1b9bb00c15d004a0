import { Config } from '../config';
import { Datas } from './Datas';

/** What waits at the end of the chapters, of the story or of the elite stages, and what has become of it. */
export function chapterRewards(isJingYing: boolean) {
  const { stageId, hardStageId, chepterRewards = [], hardChapterRewards } = Datas.allData.stage;
  const rows = isJingYing ? Config.Data.LevelJingYing : Config.Data.Level;
  const cleared = isJingYing ? hardStageId : stageId;
  const drawn = isJingYing ? hardChapterRewards : chepterRewards;
  return rows
    .filter(({ chapterReward }) => chapterReward.length)
    .map(({ id, name, chapter: chapterId, chapterReward: rewards }) => {
      return { id, name, chapterId, rewards, completed: id <= cleared, geted: drawn.includes(id) };
    });
}

/** The reward of a chapter can be fetched. */
export const hasChapterAwardGet = (isJingYing = false) =>
  chapterRewards(isJingYing).some(({ completed, geted }) => completed && !geted);
