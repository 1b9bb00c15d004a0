import { calls } from '../../app';
import { Config } from '../../config';
import { DataEquip, DataLocalDay, Datas, GameSeting } from '../../data';
import { log } from '../../engine';
import { type Handlers, ServerMsgListener, showItems } from '../../net';
import { type EquipDTO, ProtoData } from '../../proto';
import { madePanel, openPanel, refreshPanel, shownPanel } from '../../ui';
import { PanelMainIns } from '../main/home/PanelMainIns';
import { ForgeHandler } from './auto/ForgeHandler';
import { ForgeHandlerData, ForgeState } from './auto/ForgeHandlerData';
import { updateForging } from './auto/quality';
import { forgetGonePiece, isDeciding } from './marks';
import { rememberOpened } from './openedBoxes';

const weapon = 1;
const parts = 12;

/** How far refining has come; who has never refined has no record. */
const refining = () => (Datas.allData.equipRefineInfo ??= {});

const forge = () => shownPanel('PanelForgeEquip');

/** A piece comes before the player. While a guide leads him elsewhere, the forging waits with it. */
function offer(piece: EquipDTO, isReplaced?: boolean) {
  const data = ForgeHandlerData.instance;
  if (calls.guide?.canShowEquipCtrl() === false) data.nowState = data.itvForgeId ? ForgeState.CtrIng : ForgeState.Stop;
  else openPanel('PanelEquipCtrl', (panel) => panel.setData(piece, isReplaced));
}

/** The player has said what becomes of a piece. */
const decided = [ForgeState.PlayerEquip, ForgeState.PlayerSell, ForgeState.PlayerReplaceSell];

/**
 * After a decision: the next piece, or the next forging. Who has stopped or begun anew while coins were flying is left in
 * peace, and so is who took another piece from the bench.
 */
function goOn() {
  if (!decided.includes(ForgeHandlerData.instance.nowState) || isDeciding()) return;
  const piece = DataEquip.getNotWearEquip();
  if (!piece) ForgeHandler.runStartAutoForge();
  else if (!forge() || GameSeting.autoForgeOpen) offer(piece);
  // The player takes the next one from the bench himself.
  else ForgeHandler.runStopAutoForge();
}

/** What comes out of the forge, what becomes of it, and how it is refined. */
export class Hd_ServerMsgListenerForge extends ServerMsgListener {
  protected readonly handlers = {
    ForgingUp({ forging }) {
      updateForging(forging);
      shownPanel('PanelForgeDesk')?.updateAll(true);
      forge()?.update();
      ProtoData.instance.forgingUp = null;
    },

    NotifyForgingInfo({ forging, items = [] }) {
      updateForging(forging);
      showItems(items);
      ProtoData.instance.notifyForgingInfo = null;
    },

    Forging({ equips = [] }) {
      const data = ForgeHandlerData.instance;
      DataLocalDay.data.countDuanZao++;
      DataEquip.addEquips(equips);
      if (data.nowState === ForgeState.RequestIng) data.nowState = ForgeState.RequestComplete;
      forge()?.playAniAndUpdate();
      if (data.itvForgeId) PanelMainIns.updater?.startForgeGear();
      ProtoData.instance.forging = null;
    },

    SellEquips({ rmEquipId = [] }) {
      const data = ForgeHandlerData.instance;
      for (const id of rmEquipId) DataEquip.sellRoundEquip(id);
      // The player may have taken it from the bench just before.
      forgetGonePiece();
      const isByPlayer = data.nowState !== ForgeState.AutoSellIng;
      const sold = () => {
        if (isByPlayer) return goOn();
        if (data.nowState !== ForgeState.AutoSellIng) return;
        log.info('=======装备出售完成=========,自动出售完成');
        data.nowState = ForgeState.AutoSellComplete;
      };
      const screen = forge();
      if (screen) screen.showSellAndUpdate(rmEquipId, sold, isByPlayer);
      else sold();
      ProtoData.instance.sellEquips = null;
    },

    EquipSelect({ equip, rmEquipId }) {
      const data = ForgeHandlerData.instance;
      ProtoData.instance.equipSelect = null;
      if (!equip) return;
      const screen = forge();
      const replaced = DataEquip.equipEquip(equip);
      if (rmEquipId) DataEquip.sellRoundEquip(rmEquipId);
      if (Config.getEquip(equip.tplId ?? 0)?.part === weapon) PanelMainIns.role?.changeJianSpine();
      if (!replaced) {
        log.info('=======穿戴装备=========');
        screen?.wear(equip);
        screen?.update();
        // Who has taken it from the bench while the furnace was cold does not want it lit.
        if (data.itvForgeId || DataEquip.getNotWearEquip()) goOn();
        else data.resume();
      } else if (!rmEquipId) {
        log.info('=======交换装备,等待玩家继续操作=========');
        rememberOpened(replaced);
        // Who has another one before him by now finds it on the bench.
        if (!isDeciding()) offer(replaced, true);
        screen?.update();
      } else if (screen) screen.sellAndEquipUpdate(rmEquipId, equip, goOn);
      else goOn();
    },

    BuyEquipBlankResult({ buyCount = 0 }) {
      Datas.role.forging.buyEquipBlank = buyCount;
      madePanel('PanelEquipPosBuy')?.update();
      madePanel('PanelForgeEquip')?.update();
      ProtoData.instance.buyEquipBlankResult = null;
    },

    /** Some tasks are paid in gear. */
    MainTaskCommit({ rewards = [] }) {
      const equips = rewards.flatMap(({ equips = [] }) => equips);
      if (!equips.length) return;
      DataEquip.addEquips(equips);
    },

    EquipRefineLevelUp({ equipList = [], position = 1 }) {
      DataLocalDay.data.countEquipJL++;
      const info = refining();
      info.equipList ??= [];
      for (const { position, lv } of equipList) {
        const known = info.equipList.find((each) => each.position === position);
        if (known) known.lv = lv;
        else info.equipList.push({ position, lv });
      }
      info.position = position;
      shownPanel('PanelJingLianMain')?.levelUpCallback(position === 1 ? parts : position - 1);
    },

    EquipRefineUp({ level }) {
      refining().level = level;
      shownPanel('PanelJingLianMain')?.upStarCallback();
    },

    EquipRefineCelebrate({ lvIds = [] }) {
      refining().lvIds = lvIds;
      refreshPanel('PanelJingLianHeMing');
      shownPanel('PanelJingLianMain')?.updateRedPoint_heMing();
    },
  } satisfies Handlers;
}
