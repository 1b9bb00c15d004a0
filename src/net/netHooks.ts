import type { ClientInfo } from '../proto';

/** What the connection asks of the floors above it. Each of them puts its answer in; until then these hold. */
export const netHooks = {
  /** What the server wants to know about the device; nothing where the host tells nothing. */
  clientInfo: (done: (info?: ClientInfo) => void) => done(),
  /** Tells the platform how far the player has come. */
  reached: (_event: 'LevelUp' | 'TutorialFinish', _data?: { level: number }) => {},
};
