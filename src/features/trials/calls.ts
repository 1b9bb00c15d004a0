import { DataLunjianfeng } from './peak/DataLunjianfeng';

/** Something on Sword Peak waits for the player. */
export const isPeakWaiting = () => DataLunjianfeng.isWaiting;
