import { offer } from '../app';
import { NewLoginRunnerCtrl } from '../net';
import * as platformCalls from '../platform/calls';
import { registerAccountChange } from './accountChange';
import { registerQuestions } from './askPlayer';
import * as loginCalls from './calls';
import { registerEnterMain } from './enterMain';
import { game } from './flow/loading';
import { NewLoginRunner } from './flow/NewLoginRunner';

/**
 * Starts login, entry and change of account. `loadGame` loads the code that is needed after the login; after a failure
 * it is called again.
 */
export function registerLogin(loadGame = game.load) {
  game.load = loadGame;
  NewLoginRunnerCtrl.create = () => new NewLoginRunner();
  offer('login', loginCalls);
  offer('platform', platformCalls);
  registerQuestions();
  registerAccountChange();
  registerEnterMain();
}
