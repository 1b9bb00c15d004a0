import { log, rest } from '../../engine';

/** By which the login server knows the player; the SDK signs it. */
export interface PlatformLogin {
  sign: string;
  encryptCombUser: string;
  timestamp: string | number;
}

/** Before the next attempt, in ms. */
const pause = 1000;

/** Starts the platform's SDK and learns from it who the player is. It never gives up: outages end. */
export abstract class SdkLogin {
  /** Nothing until the SDK has named the player. */
  login?: PlatformLogin;
  /** The latest one; a request that another has replaced ends without a word. */
  private request?: object;
  /** Ends an attempt to start the SDK that has not been answered yet. */
  private endStart = (_reason: string) => {};
  private readonly started = this.initSdk();

  /** Asks who the player is, until `login` tells it. `isOther`: another player takes over. */
  async reqLoginCode(isOther = false) {
    const request = {};
    if (this.request) this.endStart('asked again');
    this.request = request;
    this.login = undefined;
    await this.started;
    if (isOther) await this.forgetPlayer();
    while (this.request === request) {
      const login = await this.logIn(isOther).catch((reason) => log.warn('登录失败', reason));
      if (this.request !== request) return;
      if (login?.sign) {
        log.info('登录成功！');
        this.login = login;
        return;
      }
      await rest(pause);
    }
  }

  reqChangeAccount() {
    return this.reqLoginCode(true);
  }

  /** Fails as long as the SDK does not work. */
  protected abstract start(): Promise<unknown>;
  /** Where the SDK remembers players. */
  protected forgetPlayer(): unknown {
    return undefined;
  }
  protected abstract logIn(isOther: boolean): Promise<PlatformLogin | undefined>;

  private async initSdk() {
    for (;;) {
      try {
        const ended = new Promise((_, fail) => {
          this.endStart = fail;
        });
        await Promise.race([this.start(), ended]);
        return log.info('初始化成功, 可以调用BSDK的其他接口了');
      } catch (reason) {
        log.warn('初始化失败, 不可以调用BSDK的其他接口, 请再次初始化', reason);
        await rest(pause);
      }
    }
  }
}
