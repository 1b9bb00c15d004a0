import { BaseFlowHandler } from '../../app';
import { Config } from '../../config';
import { runAccountChange } from '../../data';
import { host, pageParameters, storage } from '../../engine';
import { NewLoginRunnerData } from '../../net';
import { PanelManager, PanelNames } from '../../ui';
import { LoginStep } from './LoginStep';
import { askForCode, loginScreen } from './screens';

/** How many codes a device remembers. */
const most = 30;

/** The codes used on this device, the latest last. */
const usedCodes = () => storage.get('cacheLoginCodeList')?.split(',').filter(Boolean) ?? [];

function logInWith(answer: string) {
  const code = answer.replaceAll(',', '_');
  const others = usedCodes().filter((other) => other !== code);
  storage.set('cacheLoginCodeList', [...others.slice(-most), code].join(','));
  storage.set('cacheLoginCode', code);
  const data = NewLoginRunnerData.instance;
  data.loginCode = code;
  data.loginExtras = pageParameters().remot === 'iosTest' ? { meth: 'temp' } : {};
}

/** Each host has its own way to a login code. */
export class Hd_JudgePlatform extends BaseFlowHandler {
  static override readonly HName = '判断平台';
  outWeb?: BaseFlowHandler;
  outWechat?: BaseFlowHandler;
  outAndroid?: BaseFlowHandler;
  outIos?: BaseFlowHandler;

  override run() {
    const { outWeb: browser, outWechat: wechat, outAndroid: android, outIos: ios } = this;
    this.passTo({ browser, wechat, android, ios, else: undefined }[host.kind]);
  }
}

/** The player names an account, once: a device that knows one comes back with it. */
export class Hd_InputUserCode extends LoginStep {
  static override readonly HName = '输入登录码';
  outComplete?: BaseFlowHandler;

  protected override work() {
    const logIn = this.hear((code: string) => {
      logInWith(code);
      this.passTo(this.outComplete);
    });
    const known = usedCodes().at(-1);
    if (known) logIn(known);
    else askForCode({ code: storage.get('cacheLoginCode') ?? '', codes: [], canClose: false }, logIn);
  }
}

/** Another account takes over; until the player has named it, the login goes on with the old one. */
export class Hd_NewLoginChangeAccount extends LoginStep {
  static override readonly HName = '网页切换账号';
  outComplete?: BaseFlowHandler;

  protected override work() {
    const data = NewLoginRunnerData.instance;
    const codes = usedCodes().reverse();
    const logIn = this.hear((code: string) => {
      logInWith(code);
      // The login waits for the tables, and comes to the new code by itself.
      if (!Config.Data) return;
      // Somebody is on the way into the game already.
      if (data.loginServer) return runAccountChange(true);
      this.runner.break();
      Object.assign(data, { selectedArea: null, notice: null, useRole: undefined, isLogining: false });
      PanelManager.hidePanelByKey(PanelNames.PanelFirstChooseRole);
      this.passTo(this.outComplete);
      // The entry button stays disabled until the new account is known.
      loginScreen()?.trigTick();
    });
    // The account used before this one is what most players want.
    askForCode({ code: codes[1] ?? '', codes: codes.slice(0, most), canClose: !!data.session }, logIn);
  }
}
