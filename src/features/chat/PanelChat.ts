import { toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import type { KitObject } from '../../kit';
import { ask, GameWebScocket } from '../../net';
import type { ChatChannel, ChatData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelChat } from '../../ui/views/Chat';
import { DataChat } from '../../widgets/chat/DataChat';
import { type ChatEvent, eventChannels } from '../../widgets/chat/openChat';
import { Bubbles } from './Bubbles';

/** In units of 16 bits. */
const longestText = 36;

/** The teahouse, where everybody talks: the world, the guild, and the event from whose screen the player comes. */
export class PanelChat extends Dialog<UI_PanelChat> {
  private event?: ChatEvent;
  private bubbles!: Bubbles;
  /** The channel of the text in the input, and what was begun on others. */
  private writesTo?: ChatChannel;
  private readonly drafts = new Map<ChatChannel, string>();

  protected override onInit() {
    const { comContent, c_tab, c_emoji, btnEmoji, comEmoji, btnSend, iptContent } = this.panel.body;
    this.bubbles = new Bubbles(comContent);
    this.addStageChanged(c_tab, () => this.update());
    this.addStageClick(this.panel.body, ({ initiator }) => {
      c_emoji.page = initiator === btnEmoji && c_emoji.page === 'close' ? 'open' : 'close';
    });
    this.addStageListItemClick(comEmoji.listEmoji, (face) => this.say(face, `<emoji>${face.tfName.text}</emoji>`));
    this.addStageEvent(iptContent, 'input', () => {
      iptContent.text = shorten(iptContent.text);
    });
    this.addStageClick(btnSend, () => this.send());
    this.addStageEvent(iptContent, 'submit', () => {
      const { text } = iptContent;
      this.send();
      // Who talks by the keyboard goes on; that of mini-games begins with what stands in the field now.
      if (text) iptContent.focus();
    });
  }

  /** Whose players talk on the third tab; without an event there is none. */
  setEvent(event?: ChatEvent) {
    this.event = event;
  }

  protected override onShown() {
    const { c_tab, c_show, c_emoji } = this.panel.body;
    const newest = DataChat.chatList.findLast(({ channel }) => !isOfEvent(channel));
    c_show.page = this.event ? 'yes' : 'no';
    c_emoji.page = 'close';
    if (this.event) c_tab.page = 'Span';
    else if (newest) c_tab.page = newest.channel === 'WorldChat' ? 'Common' : 'Gang';
    else if (c_tab.page === 'Span') c_tab.page = 'Common';
    super.onShown();
  }

  /** The next time it opens where it was left. */
  protected override close() {
    PanelChat.hide();
  }

  protected override onHide() {
    super.onHide();
    this.event = undefined;
  }

  override update() {
    const { c_tab, tfEmpty } = this.panel.body;
    if (c_tab.page === 'Gang' && !Datas.allData.gangdata.gang) {
      toast(Config.Data.Lang.tipChatNoGang);
      // Which draws the other tab.
      c_tab.page = 'Common';
      return;
    }
    this.turnTo(this.channel);
    const messages = DataChat.chatList.filter((message) => this.isHere(message));
    tfEmpty.visible = !messages.length;
    this.bubbles.show(messages);
  }

  /** Somebody has spoken. */
  addChat(messages: readonly ChatData[]) {
    const heard = messages.filter((message) => this.isHere(message));
    if (!heard.length) return;
    this.panel.body.tfEmpty.visible = false;
    this.bubbles.add(heard);
  }

  updateOnDataChange(message: ChatData) {
    this.bubbles.change(message);
  }

  private isHere({ channel }: ChatData) {
    const { page } = this.panel.body.c_tab;
    if (page === 'Span') return isOfEvent(channel);
    return channel === (page === 'Gang' ? 'UnionChat' : 'WorldChat');
  }

  private get channel(): ChatChannel {
    const { page } = this.panel.body.c_tab;
    if (page === 'Span') return eventChannels[this.event!];
    return page === 'Gang' ? 'UnionChat' : 'WorldChat';
  }

  /** Words for one channel are not said on another: each keeps its draft. */
  private turnTo(channel: ChatChannel) {
    const { iptContent } = this.panel.body;
    if (channel === this.writesTo) return;
    if (this.writesTo) this.drafts.set(this.writesTo, iptContent.text);
    this.writesTo = channel;
    iptContent.text = this.drafts.get(channel) ?? '';
  }

  private async send() {
    const { iptContent, btnSend } = this.panel.body;
    const { text } = iptContent;
    if (!text || btnSend.isAtWork) return;
    iptContent.text = '';
    const { channel } = this;
    const line = GameWebScocket.connectedCount;
    const said = timesSaid(text, channel);
    if (await this.say(btnSend, text)) return;
    // The answer may have got lost with the line, and everybody have read it.
    if (line !== GameWebScocket.connectedCount) await ask('chatList', channel);
    // What did not get through can be sent again.
    if (timesSaid(text, channel) !== said) return;
    if (channel === this.writesTo) iptContent.text ||= text;
    else if (!this.drafts.get(channel)) this.drafts.set(channel, text);
  }

  private say(tapped: KitObject, text: string) {
    return ask(tapped, 'chat', 0, text, this.channel, 'CommonType', 0);
  }
}

/** By the player, as far as it is known. */
const timesSaid = (text: string, where: ChatChannel) =>
  DataChat.chatList.filter(({ from, channel, msg }) => from === Datas.role.base.id && channel === where && msg === text)
    .length;

const isOfEvent = (channel?: ChatChannel) => Object.values<string | undefined>(eventChannels).includes(channel);

/** Never ends within a letter. */
function shorten(text: string) {
  let short = '';
  for (const letter of text) {
    if (short.length + letter.length > longestText) break;
    short += letter;
  }
  return short;
}
