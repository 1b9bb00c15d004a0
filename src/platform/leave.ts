import { endGame } from '../engine';
import { platform } from './platform';

/** Closes the application, or the page where it can be closed. */
export const leaveApp = () => void platform.ui.exitApp().catch(endGame);
