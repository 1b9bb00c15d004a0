import type { BaseFlowHandler } from '../../app';
import { host } from '../../engine';
import { LoginStep } from '../flow/LoginStep';
import type * as appUpdate from './appUpdate';

/** A step that only applications take; a browser has no use for its code. */
abstract class AppStep extends LoginStep {
  protected override work() {
    if (host.kind !== 'android' && host.kind !== 'ios') return this.goOn();
    const failed = this.hear(() => this.fail('游戏资源加载失败，请检查网络'));
    import('./appUpdate').then(this.hear(this.workInApp), failed);
  }

  protected abstract workInApp: (update: typeof appUpdate) => void;
  protected abstract goOn(): void;
}

/**
 * Applications and mini-games learn where the login server is. Applications also bring their files up to date before
 * anything else is loaded.
 */
export class Hd_CheckVersion extends AppStep {
  static override readonly HName = '检查版本';
  outComplete?: BaseFlowHandler;

  protected override work() {
    if (host.kind !== 'wechat') return super.work();
    const goOn = this.hear(() => this.goOn());
    import('./miniGameVersion').then(({ readVersion }) => readVersion(goOn), goOn);
  }

  protected workInApp = ({ versionFileAddress, takeVersionFile, mustGoToStore, updateApp }: typeof appUpdate) => {
    const update = () => {
      if (!mustGoToStore()) updateApp(this.hear(() => this.goOn()));
    };
    const address = versionFileAddress();
    if (!address) return update();
    this.request(address, (file: Parameters<typeof takeVersionFile>[0]) => {
      if (takeVersionFile(file)) update();
      else this.fail('版本信息有误，请稍后再试');
    });
  };

  protected override goOn() {
    this.passTo(this.outComplete);
  }
}

/** The login server may want a newer application, and gives some players what is still under test. */
export class Hd_JudgeClientVersion extends AppStep {
  static override readonly HName = '判断客户端版本是否被限制';
  outFalse?: BaseFlowHandler;

  protected workInApp = ({ mustGoToStore, updateTester }: typeof appUpdate) => {
    if (mustGoToStore()) return;
    updateTester();
    this.goOn();
  };

  protected override goOn() {
    this.passTo(this.outFalse);
  }
}
