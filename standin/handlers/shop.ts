import type { Handlers } from '../game';

export const handlers = {
  shopInfo: ({ ShopInfo }) => ({ logs: ShopInfo }),
} satisfies Handlers;
