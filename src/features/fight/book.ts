/*
 * Opens fight screens and fills them with fixed values instead of a running battle. Each entry of
 * `scenes` hands `openPanel` a function that receives the panel and sets it up. The battle screen
 * takes the most work: its backgrounds, fighters, hit effect and thrown numbers all pass through
 * one helper that freezes a skeleton at a chosen second, while bars, buffs and gauges get their
 * values directly. These values belong together, so changing the damage of the blow touches
 * several places.
 */
import { App } from '../../app';
import { type CharacterResRow, Config } from '../../config';
import { ConfigTools } from '../../data';
import type { List } from '../../kit';
import { openPanel, SpineResLoad } from '../../ui';
import type { UI_ComSpineFrame } from '../../ui/views/Common';
import {
  type UI_ComBuff,
  type UI_ComFightRole,
  type UI_ComSkillJueState,
  UI_ComTfHpAdd,
  UI_ComTfHpCut,
  UI_ComTfHpCutCrit,
} from '../../ui/views/Fight';
import type { PanelFightMain } from './PanelFightMain';

/** The figure stands still at a moment of a clip; further clips lie over the first. */
function still({ component }: UI_ComSpineFrame, folder: string, name: string, seconds: number, ...clips: string[]) {
  SpineResLoad.loadSpine(folder, name, (data) => {
    component.setData(data);
    // The position in `clips` is the track number: 'idle' goes to track 0, 'kph_start_idle' to
    // track 1. All are set before the single advance, so that they stand at the same second.
    for (const [track, clip] of clips.entries()) component.skeleton.setClip(track, clip, false);
    component.skeleton.advance(seconds);
    component.skeleton.paused = true;
  });
}

function stand(view: UI_ComFightRole, look: CharacterResRow, clip: string, seconds: number) {
  const [x, y] = view.c_face.page === 'left' ? look.f_s_l : look.f_s_r;
  view.comAni.component.setResConf(look);
  view.comAni.component.setScale(x, y);
  still(view.comAni, App.resRolePath, look.f_res, seconds, clip);
}

function force(gauge: UI_ComSkillJueState, value: number, max: number) {
  gauge.bar.max = max;
  gauge.bar.value = value;
  gauge.listSplit.numItems = max;
  // This follows the new count, so that it reaches the rows just made. With a max of 4 each mark
  // takes a quarter of the list's width.
  for (const mark of gauge.listSplit.rows()) mark.width = gauge.listSplit.width / max;
  gauge.c_isFull.page = value < max ? 'no' : 'yes';
  if (value >= max) gauge.aniFull.component.play('idle', true);
}

function wear(list: List<UI_ComBuff>, buffs: [text: string, count: string, page: UI_ComBuff['c_buff']['page']][]) {
  // The renderer reads `buffs` by row index, so the count set after it has to match the array's
  // length.
  list.itemRenderer = (i, icon) => {
    [icon.tf.text, icon.tfCount.text, icon.c_buff.page] = buffs[i];
  };
  list.numItems = buffs.length;
}

/** A battle at its best moment: a critical blow has just landed. */
function criticalHit({ panel }: PanelFightMain) {
  const { comRoleFight, comBg01, comBg03 } = panel.comFightScene;
  const { comLeftRole, comRightRole, comBg02, pLeftAtk } = comRoleFight;
  still(comBg03, App.spineFightScenePath, 'mapbg01_03', 3, 'idle');
  still(comBg02, App.spineFightScenePath, 'mapbg01_02', 3, 'idle');
  still(comBg01, App.spineFightScenePath, 'mapbg01_01', 3, 'idle', 'kph_start_idle');

  const rival = Config.getMonster(12003)!;
  comLeftRole.x = pLeftAtk.x;
  // As the last child he is drawn over the other fighter.
  comRoleFight.setIndex(comLeftRole, comRoleFight.childCount - 1);
  stand(comLeftRole, ConfigTools.getCharacterResByBaseRoleDTO({}, 1010), 'f_atk', 0.38);
  stand(comRightRole, ConfigTools.getCharacterResByBaseRoleDTO(null, 0, rival.id), 'f_hit', 0.1);
  still(comRightRole.component.getBeAtkEffectPlayer(), App.resSkillEffectPath, 'Fx_hit', 0.08, 'dao');

  const throwNumber = (
    view: UI_ComTfHpAdd | UI_ComTfHpCut | UI_ComTfHpCutCrit,
    [x, y]: [number, number],
    text: string,
    ...clips: string[]
  ) => {
    view.tf.setVars(text);
    panel.addChild(view);
    view.setXY(x, y);
    view.comAni.component.addGObjectToPath('root/shuzi', view.tf);
    still(view.comAni, App.spineEffectPath, 'Fx_ui_zhandoushuzi', 0.35, ...clips);
  };
  // The order of the clips picks their tracks: the critical number has its flight on track 0 and
  // its look on track 1, the gain has them the other way round, as in `flights` of flyNumbers.ts.
  throwNumber(UI_ComTfHpCutCrit.createInstance(), [550, 480], '3842', 'hui_tanchu04', 'hui_01');
  throwNumber(UI_ComTfHpCut.createInstance(), [200, 480], '642', 'pu_tanchu01');
  throwNumber(UI_ComTfHpAdd.createInstance(), [200, 400], '310', 'liao_01', 'liao_tanchu01');

  panel.c_fightSceneState_to_behitFocusRight();

  panel.comHeadLeft.component.setData({}, 1010);
  panel.comHeadRight.component.setData(null, rival.realm, rival.id);
  panel.comNameRight.tf.text = rival.name;
  const { barHpLeft, barHpRight } = panel;
  barHpLeft.max = barHpRight.max = 52_000;
  barHpLeft.value = 41_280;
  barHpRight.value = 17_905;
  barHpLeft.title = '4.1万/5.2万';
  barHpRight.title = '1.7万/5.2万';
  barHpLeft.barLost.fillAmount = 0;
  // This is the share of health before the blow: (17905 + 3842) / 52000 is about 0.42, while the
  // bar itself stands at about 0.34. The thrown number and the line of text name the same 3842.
  barHpRight.barLost.fillAmount = 0.42;
  barHpLeft.barHuDun.visible = true;
  barHpLeft.barHuDun.fillAmount = 0.92;
  wear(panel.listBuffLeft, [
    ['盾', '', '1'],
    ['火', '2', 'binghuo'],
  ]);
  wear(panel.listBuffRight, [
    ['乱', '', '2'],
    ['寒', '3', 'renshui'],
  ]);
  force(panel.comSkillSwordProgressLeft, 4, 4);
  force(panel.comSkillJueProgressLeft, 4, 6);
  force(panel.comSkillSwordProgressRight, 1, 4);
  force(panel.comSkillJueProgressRight, 2, 6);
  panel.tfWords.text = '沈砚秋使出「落梅剑法」，正中要害，伤敌3842';
}

/**
 * Amounts grow tenfold with the index, from 1 to 1,000,000, so one list shows numbers of one to
 * seven digits.
 */
const loot = [4010010, 4010020, 4010030, 4020030, 4020440, 4071011, 4071012].map((id, i) => ({ id, num: 10 ** i }));

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelFightMain: () => openPanel('PanelFightMain', criticalHit),
  PanelFightWinItemGet: () =>
    openPanel('PanelFightWinItemGet', (result) => {
      result.setData(loot);
      result.setAutoClose_ZXL(3, '摘星楼八层');
    }),
  PanelFightResFailGet: () =>
    openPanel('PanelFightResFailGet', (result) => {
      result.setTxt('积分+{a}', 3);
      // The table needs at least two rows, since the ids of both are read for every round.
      const [left, right] = Config.Data.Cricket;
      result.setCuZhiRoundInfo([1, 2, 3, 2, 2].map((resultNum) => ({ atkID: left.id, defID: right.id, resultNum })));
    }),
};
