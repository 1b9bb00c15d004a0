import { hooks } from '../app';
import { NewLoginRunnerCtrl, netHooks } from '../net';
import { trackBusiness } from '../platform';
import { registerAccountChange } from './accountChange';
import { ask } from './ask';
import { registerEnterMain } from './enterMain';
import { game } from './flow/loading';
import { NewLoginRunner } from './flow/NewLoginRunner';
import { registerLoginScreens } from './screens';

/**
 * The way into the game, and out of it. `loadGame` brings the code that lies behind the login; after a failure it is
 * asked again.
 */
export function registerLogin(loadGame = game.load) {
  game.load = loadGame;
  NewLoginRunnerCtrl.create = () => new NewLoginRunner();
  hooks.ask = ask;
  hooks.tell = (text) => ask(['提示', text, '知道了'], () => {});
  netHooks.reached = trackBusiness;
  registerAccountChange();
  registerEnterMain();
  registerLoginScreens();
}
