import type { GamerSettings } from '../proto';
import { ask } from './ask';
import { GameServerSenderNew } from './GameServerSenderNew';

/** Sends the settings of the role in use. Gives nothing if the server has not taken them: they go out after its next login. */
export const sendSettings = async (settings: GamerSettings) =>
  GameServerSenderNew.isInGame ? ask('setSettings', settings) : undefined;
