/*
 * Answers heroTargets by handing back the bRankTop it was asked with.
 */
import type { Handlers } from '../game';

export const handlers = {
  heroTargets: (_, { bRankTop }) => ({ bRankTop }),
} satisfies Handlers;
