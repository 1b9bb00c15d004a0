/** The forge desk can be raised by a level. */
export const canUpgrade = (): boolean => false;
