import type { Handlers } from '../game';

export const handlers = {
  pickStarInfo: ({ allinfo }, { tag }) => ({ info: allinfo.pickStarInfo, tag }),
} satisfies Handlers;
