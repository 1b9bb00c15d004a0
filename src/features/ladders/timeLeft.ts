import { DateTimeTools } from '../../app';
import { ServerTime } from '../../data';
import type { TextField } from '../../kit';

const day = 86_400;

/** How long ranks can still be fought for, on the pages of the day and the week. */
export function showTimeLeft({ tfTimeDay, tfTimeWeek }: { tfTimeDay: TextField; tfTimeWeek: TextField }) {
  const week = Math.max(ServerTime.getWeekRemainTime(), 0);
  tfTimeDay.setVars(...DateTimeTools.getSecHHmmssList(ServerTime.getDayRemainTime()));
  tfTimeWeek.setVars(Math.floor(week / day), ...DateTimeTools.getSecHHmmssList(week % day));
}
