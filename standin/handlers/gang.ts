import type { Handlers } from '../game';

export const handlers = {
  gangList: () => ({}),
  gangAskList: () => ({}),
} satisfies Handlers;
