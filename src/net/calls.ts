import type { GamerSettings } from '../proto';
import { GameServerSenderNew } from './GameServerSenderNew';
import { questions } from './questions';

/**
 * Saves the settings of the role in use on the server. Resolves with nothing if that fails; they are then sent after
 * the next login. Does not use `ask`, which would merge equal requests: after a switch on, off and on again the last
 * one must be sent, too.
 */
export const sendSettings = (settings: GamerSettings) =>
  new Promise<object | undefined>((done) => {
    if (!GameServerSenderNew.isInGame) return done(undefined);
    const question = questions.beganBy(() => GameServerSenderNew.setSettings(settings))!;
    question.end = (reply?: { error?: number }) => done(reply?.error ? undefined : reply);
  });
