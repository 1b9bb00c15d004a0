import { NewLoginRunnerData } from '../../net';
import { AppLogin } from './AppLogin';

export class PlatformAndroid extends AppLogin {
  /** The store that the application came from may have a login server of its own. */
  protected override async start() {
    const started = await super.start();
    NewLoginRunnerData.instance.channel = started?.channel ?? '';
    return started;
  }
}
