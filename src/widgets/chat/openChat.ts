import type { KitObject } from '../../kit';
import { ask } from '../../net';
import { openPanel } from '../../ui';
import { openAfter } from '../present';
import { DataChat } from './DataChat';

/** Where the players of an event talk with each other. */
export const eventChannels = {
  chessWar: 'ChessWarChat',
  boxi: 'CricketGamblingChat',
  tongren: 'TongRenXiangChat',
  shiwang: 'LionKingChat',
} as const;

export type ChatEvent = keyof typeof eventChannels;

/**
 * Opens the chat from the strip with its last words, as soon as the server has told what was said. The screens of an
 * event name it: their players find its own channel there.
 */
export async function openChat(strip: KitObject, event?: ChatEvent) {
  if (strip.isAtWork) return;
  const { onStage } = strip;
  DataChat.clear();
  const world = ask(strip, 'chatList', 'WorldChat');
  const others = ['UnionChat' as const, ...(event ? [eventChannels[event]] : [])];
  const all = Promise.all(others.map((channel) => ask('chatList', channel)));
  const answer = all.then(() => world);
  await openAfter(answer, () => strip.onStage === onStage && openPanel('PanelChat', (panel) => panel.setEvent(event)));
}
