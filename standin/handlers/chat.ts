import type { Handlers } from '../game';
import { talk } from '../gossip';

export const handlers = {
  chatList: (player, { channel }) => (channel === 'WorldChat' ? { chats: [talk(player), talk(player)] } : {}),
} satisfies Handlers;
