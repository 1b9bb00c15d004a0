import { Config, Const } from '../config';
import { DataItem, Datas } from '../data';
import { timer } from '../engine';
import { updateBtnStateOnPanelOpen } from '../features/guide/buttonLocks';
import { ask, GameServerSenderNew } from '../net';
import { PanelNames } from '../ui';

export const finished = 999_999;
const level = 25;

/** The series of the guide, each once. */
export const guideSeries = () => [...new Set(Config.Data.GuideList.map(({ series }) => series))].filter(Boolean);

/** Marks every guide as finished, here and on the server. */
export function passGuide() {
  if (!Datas.allData) return;
  for (const key of guideSeries()) setGuide(key, finished);
}

/** Puts the player at a step of a series of guides. */
export function setGuide(key: number, val: number) {
  const { guides } = Datas.allData;
  const guide = guides.find((each) => each.key === key);
  if (guide) guide.val = val;
  else guides.push({ key, val });
  GameServerSenderNew.setGuideId({ key, val });
}

export const addItem = (id: number, count: number) => GameServerSenderNew.execGm('GmAddItem', `${id}&${count}`);

function openAll() {
  ask('execGm', 'CloseOpenModule', '1').then(() => updateBtnStateOnPanelOpen(PanelNames.PanelMain));
  passGuide();
}

function addItems(items: Record<number, number>) {
  for (const [id, count] of Object.entries(items)) addItem(Number(id), count);
}

/** Everything open, and plenty of what the way to level 70 costs. */
export function to70() {
  openAll();
  addItems({ 4010010: 200_000_000, 4010030: 10_000_000, 4010120: 100_000, 4020230: 20_000_000, 4020240: 1_000_000 });
}

/** A new role comes to where level 25 is, without the battles on the way. */
export function to25() {
  openAll();
  addItems({ 4010010: 20_000_000, 4010120: 100_000, 4020230: 200_000, 4020240: 100_000 });
  const { Level, Meridians, Task } = Config.Data;
  GameServerSenderNew.setMainTask(
    Task.find(({ group, type, needNum }) => group === 1 && type === 2 && needNum[0] > level)?.id,
  );
  // With these the whole state comes anew.
  GameServerSenderNew.execGm('GmSetStage', `${Level.findLast(({ chapter }) => chapter === 3)?.id}`);
  GameServerSenderNew.execGm('GmSetLevel', `${level}`);
  if (!Meridians.length) return;
  for (let point = 10; point <= 80; point += 10) {
    for (let time = 1; time <= 20; time++) {
      const open = () => {
        for (const line of [501000, 504000, 505000]) GameServerSenderNew.meridiansUp(line + point);
      };
      timer.once(10 * point + time, open);
    }
  }
}

/** Raises every martial art as far as the bag allows, without flooding the line. */
export function kungfuLevelUpAll() {
  let at = 0;
  const after = (ms: number, request: () => void) => {
    at += ms;
    timer.once(at, request);
  };
  for (const { id, multiLevelUpNeedPropId: chip } of Config.Data.KungFu) {
    if (DataItem.getItemCountNum(chip))
      for (let i = 0; i < 20; i++) after(50, () => GameServerSenderNew.skillRankUp(id));
    if (DataItem.getItemCountNum(Const.ItemId.YueLi) > 100) after(100, () => GameServerSenderNew.skillUp(id, true));
  }
}
