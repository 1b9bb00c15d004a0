/*
 * Writes what the server reports into the shared player state and then has the home screen redraw
 * from it. The home parts are reached through PanelMainIns and home(), which give nothing until
 * the screen is made, so messages that come earlier still update the data and skip the drawing.
 * Looks go through dress, and changes of level or realm through swing, which ties the new texts to
 * the plaque's clip.
 */
import { App, calls, LongTools, SoundPlayer } from '../../../app';
import { Config, Const } from '../../../config';
import { DataLocalDay, Datas } from '../../../data';
import { log } from '../../../engine';
import { playOnce } from '../../../kit';
import { ask, ErrorCode, type Handlers, ServerMsgListener } from '../../../net';
import { ProtoData } from '../../../proto';
import { madePanel, PanelManager, PanelNames, refreshPanel, SpineData } from '../../../ui';
import { PanelAni } from '../../../widgets/spine/PanelAni';
import { PanelPowUpAni } from '../../../widgets/spine/PanelPowUpAni';
import { PanelMainIns } from './PanelMainIns';

const home = () => madePanel('PanelMain')?.panel;

/** Clips of the plaque. */
const levelUp = 2;
/**
 * Like levelUp an index into the plaque's aniList; swing also uses it to recognise a breakthrough
 * that is still playing.
 */
const breakthrough = 3;

/** What happens to the smith and to what hangs at home. */
export class Hd_ServerMsgListenerHome extends ServerMsgListener {
  protected readonly handlers = {
    Exercise({ exp = 0, totalExerciseNum: total = 0, items = [], rewards = [], secretScriptureInfo }) {
      const { exerciseInfo, role } = Datas;
      role.base.exp = exp;
      exerciseInfo.Count = total;
      DataLocalDay.data.countLiangGong++;
      setCount(exerciseInfo.UseItemCount, Const.ItemId.peiYuanDan, total);
      // Counts replace the stored ones and are not added: an item at 12 that is reported with 15
      // ends at 15, not 27.
      for (const { tplId = 0, count } of items) setCount(exerciseInfo.GainItemCount, tplId, LongTools.toNumber(count));
      // A guide that leads the player is not disturbed.
      if (rewards.length && !calls.guide?.isStrict()) {
        calls.item?.showPassingRewards(rewards);
        SoundPlayer.inst.playOneShot(App.getSoundPath('huoque.mp3'));
      }
      PanelMainIns.updater?.updateExpBar();
      PanelMainIns.updater?.updateBox();
      // While the smith works, exerciseOnce makes the same request on a later beat if the bar is
      // still full.
      if (Datas.isExpFull && Datas.canLevelUp) ask('levelUp');
      Datas.allData.secretScriptureInfo = secretScriptureInfo;
      if (secretScriptureInfo?.IsPay) refreshPanel('PanelActNeiGongMiDian');
      ProtoData.instance.exercise = null;
    },

    RealmUp({ realmLevel = 0, realmTasks = [] }) {
      const { role, roleBase } = Datas;
      roleBase.realmId = role.base.realmId = realmLevel;
      role.realmTasks = realmTasks;
      // Stopping comes before dressing: it clears the beat, so the new figure comes to rest once
      // loaded instead of hammering on.
      PanelMainIns.role?.stopAllAction();
      dress();
      PanelManager.disposePanelByKey(PanelNames.PanelTupo);
      // For the realms listed here enterRealm waits until the effect is closed; for others it runs
      // at once.
      if (Config.Data.ConstClient.realmBreakThroughShow.includes(realmLevel)) celebrate(realmLevel, enterRealm);
      else enterRealm();
      ProtoData.instance.realmUp = null;
    },

    Error(code) {
      // The draw that would have ended the gathering does not come.
      if (code === ErrorCode.ErrCricketDrawNotOpen) PanelPowUpAni.stopCachePow();
      if (code === ErrorCode.ErrRealmLevelLimit) calls.guide?.on('storeYLMax');
      if (code === ErrorCode.ErrRealmLevelLimit || code === ErrorCode.ErrExerciseIsFull)
        PanelMainIns.role?.stopExercise();
    },

    NotifyExp: () => PanelMainIns.updater?.updateExpBar(),

    NotifyLevelUp() {
      const { updater } = PanelMainIns;
      const panel = home();
      // Nothing is lost by leaving here, as this handler stores no data; the screen draws the
      // level from Datas when it updates.
      if (!panel || !updater) return;
      // Whoever fights meanwhile hears his fight.
      if (panel.comScene.comRoleFrame.component.skeleton.isDrawn)
        SoundPlayer.inst.playOneShot(App.getSoundPath(Config.Data.Sound.levelUp));
      updater.updateExpBar();
      updater.updateBox();
      swing(levelUp, () => updater.updateRealm());
      const { comFullAni } = panel.barExp;
      if (!comFullAni.component.loaded) return;
      comFullAni.visible = true;
      playOnce(comFullAni, 'shenji', () => {
        // updateExpBar leaves the glow alone while 'shenji' plays, so it is put out here. The call
        // after it lights the glow again if the experience already fills the new level too.
        comFullAni.visible = false;
        updater.updateExpBar();
      });
    },

    NotifyPower({ power, delta }) {
      const panel = home();
      const [now, change] = [power, delta].map(LongTools.toNumber);
      if (!power || !panel) return;
      const { comPow } = panel;
      if (change > 0) {
        comPow.comAni.component.play('start', false);
        comPow.component.showAddNum(change);
      }
      // The first number is the power before the change: 1200 after a gain of 200 starts from
      // 1000, and 900 after a loss of 100 also starts from 1000. Losses are shown here as well,
      // though the effects above are for gains only.
      if (change) PanelPowUpAni.show(now - change, change);
      comPow.component.setPowNum(now);
    },

    NotifyTask({ tasks = [] }) {
      if (tasks.some(({ type }) => type === 'T_Main')) PanelMainIns.updater?.updateTask();
      PanelMainIns.updater?.updateTupoBtn();
    },
    RealmTaskCommit: () => PanelMainIns.updater?.updateTupoBtn(),
    MainTaskCommit: () => PanelMainIns.updater?.updateTask(),
    ReceiveExerciseAward: () => PanelMainIns.updater?.updateBox(),

    ChangeSkin() {
      // Here the smith stops only after the new figure has loaded. If a later look overtakes it,
      // updateRole drops this callback.
      dress(() => PanelMainIns.role?.stopAllAction());
    },
    Rename: () => PanelMainIns.updater?.updateName(),
    NotifyNotice: ({ noticeType, data }) => home()?.comMarquee.component.addMsg(noticeType, data),
  } satisfies Handlers;
}

/** The smith wears the look of his choice or his realm, in the scene that belongs to it. */
function dress(done?: () => void) {
  PanelMainIns.aniBg?.update();
  PanelMainIns.role?.updateRole(done);
}

/**
 * Overwrites the entry of this key, or adds one if there is none, in the caller's own array.
 */
function setCount(counts: { key?: number; val?: number }[], key: number, val: number) {
  const known = counts.find((each) => each.key === key);
  if (known) known.val = val;
  else counts.push({ key, val });
}

/** The plaque plays a clip, at whose event its texts change, and comes to rest. */
function swing(clip: number, redraw: () => void) {
  const plaque = home()?.comRankLevel.component;
  // On a slow line it may still be on its way.
  if (!plaque?.loaded) return redraw();
  // A breakthrough brings a level with it, and shows both.
  if (plaque.aniName === plaque.aniList[breakthrough]) return;
  plaque.setEventListener('start', redraw);
  // The texts are drawn a second time at the end, which picks up a level that came during the clip
  // and whose own swing was turned away above.
  plaque.playIdx(clip, false, () => {
    plaque.playIdle();
    redraw();
  });
}

/** The player breaks through, over the whole screen. */
function celebrate(realmId: number, done: () => void) {
  const panel = home();
  // Without a home screen there is nothing to play over, but the realm must still be entered.
  if (!panel) return done();
  const effect = SpineData.instance.Fx_ui_jinjietupozi;
  // Realm 12 plays clip '12' only if the effect has an 'ani_12'; otherwise '1010' stands in and a
  // warning is logged.
  const known = `ani_${realmId}` in effect;
  if (!known) log.warn('境界没有突破动画:', realmId);
  PanelAni.forbidClick = true;
  PanelAni.showWithSpineData(effect, known ? `${realmId}` : '1010', panel, panel.width / 2, panel.height / 2);
  PanelAni.onceOnClose = done;
}

function enterRealm() {
  const { updater } = PanelMainIns;
  updater?.updateHead();
  swing(breakthrough, () => updater?.updateRealm());
  updater?.updateTupoBtn();
  home()?.c_exercise_to_idle();
  // Asked after the breakthrough clip was started, so that a level-up arriving meanwhile finds it
  // playing and does not replace it.
  ask('levelUp');
}
