import { DataLunjianfeng } from './peak/DataLunjianfeng';
import * as rules from './rules';

// Whether something waits for the player there.
export const isPeakWaiting = () => DataLunjianfeng.isWaiting;
export const isPavilionWaiting = () => rules.isPavilionWaiting();
export const isTempleWaiting = () => rules.isTempleWaiting();
