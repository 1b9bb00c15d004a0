export { clientInfo } from './clientInfo';

import { trackBusiness } from './platform';

/** Tells the platform how far the player has come. */
export const reached: (event: 'LevelUp' | 'TutorialFinish', data?: { level: number }) => void = trackBusiness;
