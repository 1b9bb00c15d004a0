import type { Handlers } from '../game';

export const handlers = {
  mailList: () => ({}),
} satisfies Handlers;
