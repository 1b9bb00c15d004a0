/*
 * Registers an entry for the activity bar that is shown while the servers fight, opens the board
 * at a tap and takes its dot from `isWaiting`.
 */
import { ServerTime } from '../../data';
import { openPanel } from '../../ui';
import { activityEntry } from '../../widgets/event/activityEntry';
import { isWaiting } from './calls';
import { DataTongJiLing } from './DataTongJiLing';

const fights = 30240;

/** Bounties, and the fights of the servers for their places. */
export function register() {
  activityEntry(fights, {
    icon: 'icon_swords',
    open: () => openPanel('PanelTongJiLing'),
    isShown: () => DataTongJiLing.moment === 1,
    isWaiting,
    end: () => ServerTime.dayEndTm,
  });
}
