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
 * The way into the game, and out of it. `loadGame` brings the code that lies behind the login; after a failure it is
 * asked again.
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
