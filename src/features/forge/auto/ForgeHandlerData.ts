import { clock, log } from '../../../engine';
import { PanelEvents, PanelManager } from '../../../ui';
import { ForgeHandler } from './ForgeHandler';

/** Where the automatic forging stands. */
export enum ForgeState {
  Stop,
  /** Waits until the iron is hot again. */
  Ready,
  AutoSellIng,
  AutoSellComplete,
  /** Looks whether the player has to decide on a piece. */
  CtrIng,
  CtrComplete,
  /** The player decides. */
  PanelEquipCtrlIng,
  // He has decided, and the server has not answered.
  PlayerEquip,
  PlayerSell,
  PlayerReplace,
  PlayerReplaceSell,
  RequestIng,
  RequestComplete,
}

/** In ms: by then an answer is there that was taken for refused. */
const patience = 3000;

/** Screens over which a new piece may appear. */
const places = ['PanelMain', 'PanelForgeEquip'];

export const isAtAnvil = () => places.includes(PanelManager.getTopPanelKey());

/** What the steps of the automatic forging share. */
export class ForgeHandlerData {
  private static made?: ForgeHandlerData;

  static get instance() {
    ForgeHandlerData.made ??= new ForgeHandlerData();
    return ForgeHandlerData.made;
  }

  nowState = ForgeState.Stop;
  /** The beat of the forging; 0 while it is stopped. */
  itvForgeId = 0;
  /** When the last forging was asked for, in ticks of the clock. */
  preAutoForgeTm = Number.NEGATIVE_INFINITY;
  /** When the player was last asked to decide. */
  askedPlayerAt = 0;
  /** He goes on when the player is back at the anvil. */
  private isInterrupted = false;
  /** Questions that the server has not answered. */
  private asked = 0;
  /** Refusals in a row. */
  private refusals = 0;

  /** The smith forges, or will as soon as the player is back. */
  get isOn() {
    return this.nowState !== ForgeState.Stop || this.isInterrupted;
  }

  get isAsking() {
    return this.asked > 0;
  }

  /** The forging asks nothing before this is answered, however often the player stops and starts it meanwhile. */
  async hold<Reply>(answer: Promise<Reply>) {
    this.asked++;
    const reply = await answer;
    this.asked--;
    return reply;
  }

  /** For what the forging asks by itself. */
  async waitFor(answer: Promise<object | undefined>) {
    const state = this.nowState;
    const reply = await this.hold(answer);
    if (reply) this.refusals = 0;
    else if (this.nowState === state) this.tryAgain();
  }

  /** What is refused twice will be refused again. The first refusal may have been meant for somebody else. */
  private tryAgain() {
    this.refusals = (this.refusals + 1) % 2;
    if (this.refusals) {
      this.preAutoForgeTm = clock.ticks() + patience;
      return this.resume();
    }
    log.info('锻造停止：服务器拒绝');
    ForgeHandler.runStopAutoForge();
  }

  /** After a decision that came to nothing: on with the forging, if it runs. */
  resume() {
    this.nowState = this.itvForgeId ? ForgeState.Ready : ForgeState.Stop;
  }

  /** Rests while the player is elsewhere, and goes on when he is back at the anvil. */
  stopAndWaitPanelMainToContinue() {
    log.warn('当前非主界面，停止自动锻造，等待进入主界面后再启动');
    ForgeHandler.runStopAutoForge();
    ForgeHandler.runStopPanelAutoForge();
    this.isInterrupted = true;
    PanelEvents.onAnyPanelClose(this.onAnyPanelClose, this);
  }

  onAnyPanelClose() {
    if (!isAtAnvil()) return;
    log.info('继续启动自动锻造');
    ForgeHandler.runStartAutoForge();
  }

  cancelWaitPanelMainToContinue() {
    this.isInterrupted = false;
    PanelEvents.offAnyPanelClose(this.onAnyPanelClose, this);
  }
}
