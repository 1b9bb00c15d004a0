import type { Handlers } from '../game';

export const handlers = {
  chatList: () => ({}),
} satisfies Handlers;
