/*
 * Draws one row of a gift that is earned by paying: its title, progress, state and rewards.
 */
import { ListRender } from '../../ui';
import type { UI_ComGrandTotal } from '../../ui/views/Activity';

interface PaymentStep {
  title: string;
  rewards: readonly (readonly number[])[];
  /** Both in cents. */
  paid: number;
  need: number;
  isTaken: boolean;
}

/** A gift for all payments together. */
export function drawPaymentStep(row: UI_ComGrandTotal, { title, rewards, paid, need, isTaken }: PaymentStep) {
  row.tfName.text = title;
  row.tfProgress.setVars(Math.min(paid, need) / 100, need / 100);
  // Taken goes before reached. With 500 of 600 cents paid the progress is 5 of 6 and the page
  // 'no'.
  row.c_state.page = isTaken ? 'geted' : paid >= need ? 'yes' : 'no';
  ListRender.render_UI_ComFundIcon(row.list, rewards);
}
