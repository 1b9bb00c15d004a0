import type { GamerSettings } from '../proto';
import { GameServerSenderNew } from './GameServerSenderNew';
import { questions } from './questions';

/**
 * Sends the settings of the role in use. Gives nothing if the server has not taken them: they go out after its next login.
 * Not by `ask`: what is switched there and back on a slow line goes out each time, so that the last word is the last.
 */
export const sendSettings = (settings: GamerSettings) =>
  new Promise<object | undefined>((done) => {
    if (!GameServerSenderNew.isInGame) return done(undefined);
    const question = questions.beganBy(() => GameServerSenderNew.setSettings(settings))!;
    question.end = (reply?: { error?: number }) => done(reply?.error ? undefined : reply);
  });
