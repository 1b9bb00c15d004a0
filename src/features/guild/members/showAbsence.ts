import type { Controller, TextField } from '../../../kit';

const minute = 60;
const hour = 60 * minute;
/** From here on, in seconds, the next page of a row tells it; the last one for good. */
const steps = [minute, hour, 24 * hour, 48 * hour, 72 * hour];

/** How long somebody is away. */
export function showAbsence(
  { tfTame0, tfTame1 }: Record<'tfTame0' | 'tfTame1', TextField>,
  pages: Controller,
  seconds: number,
) {
  tfTame0.setVars(Math.floor(seconds / minute));
  tfTame1.setVars(Math.floor(seconds / hour));
  pages.selectedIndex = steps.filter((step) => seconds >= step).length;
}
