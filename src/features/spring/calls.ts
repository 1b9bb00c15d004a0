import { YyqUtil } from './YyqUtil';

/** Something at the springs can be claimed. */
export const isWaiting = (): boolean => YyqUtil.isWaiting;
