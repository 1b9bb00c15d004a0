import { ListRender } from '../../ui';
import type { UI_ComFund } from '../../ui/views/Activity';

type Items = readonly (readonly number[])[];

/** A step of a track with gifts for everybody on one side, and on the other for those who have paid. */
interface TrackStep {
  place: number;
  /** How many there are. */
  length: number;
  label: string;
  now: number;
  need: number;
  /** What the step before it takes. */
  before: number;
  free: Items;
  paid: Items;
  isFreeTaken: boolean;
  isPaidTaken: boolean;
  hasPaid: boolean;
}

export function drawTrackStep(row: UI_ComFund, step: TrackStep) {
  const { place, length, now, need, before, isFreeTaken, isPaidTaken, hasPaid } = step;
  const isReached = now >= need;
  row.c_style.page = !place ? 'first' : place === length - 1 ? 'last' : 'middle';
  row.c_max.page = isReached ? 'yes' : 'no';
  row.tfLv.text = step.label;
  row.c_freeCanGet.page = isReached && !isFreeTaken ? 'yes' : 'no';
  row.c_payCanGet.page = isReached && hasPaid && !isPaidTaken ? 'yes' : 'no';
  row.imgBar.fillAmount = isReached ? 1 : Math.max(0, now - before) / (need - before);
  const sides = [
    [row.listRewardFree, step.free, isFreeTaken, false],
    [row.listRewardPay, step.paid, isPaidTaken, !hasPaid],
  ] as const;
  for (const [list, items, isTaken, isLocked] of sides) {
    ListRender.render_UI_ComFundIcon(list, items);
    // A tap anywhere on the step takes what is there.
    list.touchable = !canTakeStep(row);
    for (const cell of list.rows()) {
      cell.c_award.page = isTaken ? 'yes' : 'no';
      cell.c_lock.page = isLocked && !isTaken ? 'yes' : 'no';
    }
  }
}

export const canTakeStep = (row: UI_ComFund) => row.c_freeCanGet_is_yes || row.c_payCanGet_is_yes;
