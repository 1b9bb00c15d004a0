import { ComItemIcon } from './ComItemIcon';

/** The item icon for crowded places; it can say that a drop is a matter of luck. */
export class ComItemIconMin extends ComItemIcon {}
