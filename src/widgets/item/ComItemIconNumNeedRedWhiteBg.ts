import { ComItemIconNumNeedRed } from './ComItemIconNumNeedRed';

/** The same on a ground of its own. */
export class ComItemIconNumNeedRedWhiteBg extends ComItemIconNumNeedRed {}
