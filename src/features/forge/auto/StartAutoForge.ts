/*
 * Drives the forging by a timer: each beat looks up the present state and runs its step. The steps
 * set the next state themselves, so a round leads from Ready through selling and the question to
 * the player to the next request. Starting again replaces the old timer.
 */
import { BaseHandler, toast } from '../../../app';
import { Config } from '../../../config';
import { clock, log, timer } from '../../../engine';
import { GameServerSenderNew } from '../../../net';
import { madePanel, shownPanel } from '../../../ui';
import { ForgeHandler } from './ForgeHandler';
import { ForgeHandlerData, ForgeState } from './ForgeHandlerData';

const beat = 200;
/** A piece that the player does not see after this time has to be shown again. */
const patience = 10_000;

const rest = () => {};

/** What each state does at a beat. */
const steps: Record<ForgeState, (data: ForgeHandlerData) => void> = {
  [ForgeState.Stop]: rest,
  // The last request starts at minus infinity, so the first round does not wait. A refusal puts it
  // 3000 ms ahead: with a pause of 1600, the next round waits more than 4600 ms.
  [ForgeState.Ready]({ isAsking, preAutoForgeTm }) {
    const [pause] = Config.Data.ConstServer.forgeBaseParams;
    if (!isAsking && clock.ticks() - preAutoForgeTm > pause) ForgeHandler.runAutoForgeSelect();
  },
  [ForgeState.AutoSellIng]: rest,
  [ForgeState.AutoSellComplete]: () => ForgeHandler.runAutoForgeEquipCtrl(),
  // The step leaves this state as it is while something else is on the screen, and so is tried
  // again at the next beat.
  [ForgeState.CtrIng]: () => ForgeHandler.runAutoForgeEquipCtrl(),
  [ForgeState.CtrComplete]: () => ForgeHandler.runAutoForgeSendForging(),
  [ForgeState.PanelEquipCtrlIng](data) {
    if (!shownPanel('PanelEquipCtrl') && clock.ticks() - data.askedPlayerAt > patience)
      data.nowState = ForgeState.CtrIng;
  },
  [ForgeState.PlayerEquip]: rest,
  [ForgeState.PlayerSell]: rest,
  [ForgeState.PlayerReplace]: rest,
  [ForgeState.PlayerReplaceSell]: rest,
  [ForgeState.RequestIng]: rest,
  [ForgeState.RequestComplete](data) {
    data.nowState = ForgeState.Ready;
  },
};

/** Begins the forging, or begins it anew. */
export class StartAutoForge extends BaseHandler {
  override run() {
    const data = ForgeHandlerData.instance;
    data.cancelWaitPanelMainToContinue();
    data.nowState = ForgeState.Ready;
    // Without this a second start would leave two timers running.
    timer.cancel(data.itvForgeId);
    data.itvForgeId = timer.every(beat, tickAutoForge);
    madePanel('PanelForgeEquip')?.startForge();
  }
}

function tickAutoForge() {
  const data = ForgeHandlerData.instance;
  if (GameServerSenderNew.isInGame) return steps[data.nowState](data);
  log.info('锻造停止：连接断开');
  toast('方才断了线，炉火歇下了');
  ForgeHandler.runStopAutoForge();
}
