import { settings } from '../../../app';
import { timer } from '../../../engine';
import { KrestSDK } from './KrestSDK';
import { KrestSDKEmitter, KrestSDKReceiver } from './KrestSDKReceiver';
import type { KRESTPayment, KRESTRoleInfo } from './records';

export * from './KrestSDK';
export * from './records';

/** A plugin that says nothing for so long, in ms, has forgotten the question: the player was in its dialog. */
const patience = 180_000;

/** One question at a time: a newer one ends the older one without an answer. */
class Question<Answer> {
  private settle?: (answer?: Answer) => void;

  ask(send: () => void) {
    this.answer();
    return new Promise<Answer | undefined>((resolve) => {
      const limit = timer.once(patience, () => this.answer());
      this.settle = (answer) => {
        timer.cancel(limit);
        resolve(answer);
      };
      send();
    });
  }

  answer(answer?: Answer) {
    const { settle } = this;
    this.settle = undefined;
    settle?.(answer);
  }
}

const login = new Question<string>();
const payment = new Question<unknown>();

/** The publisher's SDK in an iOS application. */
export const krestsdk = {
  init() {
    Object.assign(globalThis, { KrestSDK: KrestSDKReceiver });
    KrestSDKEmitter.on('EmitLoginSuccessEvent', (said) =>
      login.answer((said as { token?: string } | undefined)?.token),
    );
    KrestSDKEmitter.on('EmitLoginFailedEvent', () => login.answer());
    KrestSDKEmitter.on('EmitPaySuccessEvent', (said) => payment.answer(said));
    KrestSDKEmitter.on('EmitPayFailedEvent', (said) => payment.answer(said));
    KrestSDK.init(settings.publisherAppId);
  },

  /** An empty text when the player has not logged in. */
  getKrestSDKLoginToken: async () => (await login.ask(() => KrestSDK.login())) ?? '',

  /** Gives what the store says, good or bad; the goods come from the server. */
  requestKrestSDKPayment: (product: KRESTPayment, role: KRESTRoleInfo) =>
    payment.ask(() => KrestSDK.pay(product, role)),
};
