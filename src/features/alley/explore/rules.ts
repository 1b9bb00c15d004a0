import { Config } from '../../../config';
import { player } from '../rules';

/** Steps need it. */
export const stamina = 4020570;

export const explorer = () => player() ?? {};
export const levelNow = () => Config.getBronzeMenLevel(explorer().configId || 100001);
/** What the player has met. */
export const eventNow = () => Config.getBronzeMenEvent(explorer().eventId ?? 0);

export const mostStamina = () => Config.getBronzeMenConst(1)?.value ?? 0;
