import { hooks } from '../app';
import { NewLoginRunnerCtrl } from '../net';
import { registerAccountChange } from './accountChange';
import { ask } from './ask';
import { registerEnterMain } from './enterMain';
import { NewLoginRunner } from './flow/NewLoginRunner';

/** The way into the game, and out of it. */
export function registerLogin() {
  NewLoginRunnerCtrl.create = () => new NewLoginRunner();
  hooks.ask = ask;
  registerAccountChange();
  registerEnterMain();
}
