import type { Handlers } from '../game';

export const handlers = {
  skillBatchUse1({ allinfo }, { group = {} }) {
    allinfo.skill.groups = [group];
    return { group };
  },
} satisfies Handlers;
