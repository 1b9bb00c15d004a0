import type { GamerSettings } from '../proto';
import { GameServerSenderNew } from './GameServerSenderNew';

/** Sends the settings of the role in use. False if they did not leave: they go out after its next login. */
export function sendSettings(settings: GamerSettings) {
  if (!GameServerSenderNew.isInGame) return false;
  GameServerSenderNew.setSettings(settings);
  return true;
}
