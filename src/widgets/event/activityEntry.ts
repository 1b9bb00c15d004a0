import { ServerTime } from '../../data';
import { GameServerSenderNew } from '../../net';

/** How the bar at home shows an event or an offer. Dates, levels, name and place stand in its row of `ActivityList`. */
export interface ActivityEntry {
  /** A picture of `Common`. */
  icon?: string;
  /** May return a promise: the entry is in pending state until it ends. */
  open(): unknown;
  /** Conditions beside the dates and levels of its row. */
  isShown?(): boolean;
  /** Held now, whatever its row says. */
  isHeldAnyway?(): boolean;
  /** Red dot: something can be taken or done there that costs nothing more. */
  isWaiting?(): boolean;
  /** In server seconds; 0 or less: without end. */
  end?(): number;
}

/** One of an event's dots is lit. */
export const isAny = (dots: Record<string, () => boolean>) => Object.values(dots).some((dot) => dot());

/** Buttons that stand in the bar for themselves, beside its two groups. */
export type BarButton = 'btnShangCheng' | 'btnShouChong' | 'btnXianShi' | 'btnWuXue';

export const activityEntries = new Map<number, ActivityEntry>();
export const barButtons = new Map<BarButton, ActivityEntry>();

/** Puts an activity into the bar at home, or an offer on a button of its own. Called in `index.ts` of its feature. */
export function activityEntry(activity: number | BarButton, entry: ActivityEntry) {
  if (typeof activity === 'number') activityEntries.set(activity, entry);
  else barButtons.set(activity, entry);
}

type Request = 'divineInfo' | 'midAutumnInfo' | 'moLiInfo' | 'newQiYaoEventInfo' | 'zhaoShiInfo';

const tenMinutes = 600;
/** On which day, or in which ten minutes of it, something was last asked for. */
const asked = new Map<Request, number>();

/** Requests the data that an entry needs, once a day, or with `again` every ten minutes. */
export function askForEntry(request: Request, { again = false } = {}) {
  const now = ServerTime.dayEndTm + (again ? Math.floor((ServerTime.getDayPassSec() - 1) / tenMinutes) : 0);
  if (!GameServerSenderNew.isInGame || asked.get(request) === now) return;
  asked.set(request, now);
  GameServerSenderNew[request]();
}

export const forgetAsked = () => asked.clear();
