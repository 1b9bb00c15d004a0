import { DateTimeTools, type Int64Like, LongTools } from '../../app';
import { ServerTime } from '../../data';
import type { Component, KitObject, TextField } from '../../kit';
import { GameServerSenderNew } from '../../net';
import { BasePanel, openPanel, PanelManager } from '../../ui';
import type { UI_ComChatEnterLeft } from '../../ui/views/Common';
import { type ChatEvent, eventChannels, openChat } from '../chat/openChat';
import { PanelInfo } from '../dialogs';

interface ContestView extends Component {
  readonly btnBack: KitObject;
  readonly btnInfo: KitObject;
  /** Of the stage, which ends then. */
  readonly tfTimeRemaining: TextField;
  /** From when to when it is held. */
  readonly tfActTame: TextField;
  readonly tfServer: TextField;
  readonly btnMoreServer: KitObject;
  readonly comChatEnterLeft: UI_ComChatEnterLeft;
}

/** What is known of a contest; times in seconds since 1970. */
export interface Contest {
  startTime?: Int64Like;
  endTime?: Int64Like;
  stageEndTime?: Int64Like;
  /** May name a server twice. */
  serverName?: readonly string[];
}

/**
 * Main screen of a contest between servers: when it is held, how long the stage lasts, who takes part, and its chat.
 */
export abstract class ContestMain<V extends ContestView = ContestView> extends BasePanel<V> {
  protected abstract readonly chat: ChatEvent;
  /** Title and text, out of `LangInfo`. */
  protected abstract readonly rules: readonly string[];
  protected abstract get contest(): Contest | undefined;

  protected override onInit() {
    super.onInit();
    const { btnBack, btnInfo, btnMoreServer, comChatEnterLeft, tfTimeRemaining } = this.panel;
    this.addStageClick(btnBack, () => PanelManager.disposePanelByKey(this.panelKey));
    this.addStageClick(btnInfo, () => PanelInfo.show().setData(this.rules));
    this.addStageClick(btnMoreServer, () => showServers(this.contest));
    this.addStageClick(comChatEnterLeft, () => openChat(comChatEnterLeft, this.chat));
    this.tick('stage', () => {
      const left = LongTools.toNumber(this.contest?.stageEndTime) - ServerTime.getServerTime();
      tfTimeRemaining.setVars(DateTimeTools.getSecFormatHHmmss(left));
    });
  }

  protected override onShown() {
    super.onShown();
    GameServerSenderNew.chatList(eventChannels[this.chat]);
  }

  override update() {
    const { tfActTame, tfServer, btnMoreServer } = this.panel;
    const { startTime, endTime, serverName } = this.contest ?? {};
    const [start, end] = [startTime, endTime].map((time) => LongTools.toNumber(time));
    // Held until midnight, it ends with the day before.
    if (end) tfActTame.setVars(...[start, end - 1].map((time) => DateTimeTools.getSecFormatMMDDHHmmss(time)));
    else tfActTame.text = '';
    const [first, second] = new Set(serverName);
    if (second) tfServer.setVars(first, second);
    else tfServer.plainText = first ? `参与服务器:${first}` : '';
    btnMoreServer.visible = !!first;
    this.trigTick();
  }
}

/** All servers that take part in a contest. */
const showServers = (contest?: Contest) =>
  openPanel('PanelChessWartfServerInfo', (panel) => panel.setData(contest?.serverName ?? []));
