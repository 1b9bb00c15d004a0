/*
 * Plays the native side of the publisher's SDK with a mock shell and checks both directions. Calls
 * of the game end in `call`, where their arguments can be read; answers of the plugins go in
 * through `say`, by way of the receiver that `krestsdk.init` puts on `globalThis`. Time is moved
 * by hand and the console is collected in `logged`, so that waiting and secrecy can be tested too.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { offer, settings } from '../../../app';
import type { PaymentRow } from '../../../config';
import { useTables } from '../../../config/testing';
import { setLoginData } from '../../../data';
import { host } from '../../../engine';
import { type HandClock, headless } from '../../../engine/testing';
import { pay } from '../../pay';
import { KRESTDataChannelType, KRESTPayment, KRESTRoleInfo, KrestSDK, krestsdk } from '.';

type Said = (payload?: string) => void;
const outside = globalThis as { nativeShell?: object; KrestSDK?: Record<string, Said> };
let time: HandClock;
/** What the plugins were asked. */
let call: ReturnType<typeof vi.fn>;
let logged: string;

/**
 * The shell is put in place before `host.pretend()`, so that the host is seen as the system given
 * here.
 */
const enter = (os: 'android' | 'ios') => {
  outside.nativeShell = { os, call };
  host.pretend();
};
/**
 * Encodes as the receiver expects it: JSON first, then URI encoding.
 */
const say = (event: string, said: unknown) => outside.KrestSDK![event](encodeURIComponent(JSON.stringify(said)));

beforeEach(() => {
  time = headless();
  call = vi.fn();
  logged = '';
  const write = (...things: unknown[]) => {
    logged += JSON.stringify(things);
  };
  // Both ways write into one text, so a secret is found whichever of them let it out.
  for (const way of ['info', 'warn'] as const) vi.spyOn(console, way).mockImplementation(write);
  useTables({});
  settings.publisherClass = 'test/Plugin';
  enter('ios');
  // Has to come after `enter`, since it already calls the plugin; the receiver that `say` needs
  // also comes from here.
  krestsdk.init();
});
afterEach(() => {
  vi.restoreAllMocks();
  delete outside.nativeShell;
  delete outside.KrestSDK;
  settings.publisherClass = '';
  // After the shell is gone, so that no later test runs on a pretended phone.
  host.pretend();
  time.restore();
});

describe('a purchase on iOS', () => {
  const role = new KRESTRoleInfo('1', '沈砚秋', '20', '3');
  const buy = (price: number) => krestsdk.requestKrestSDKPayment(new KRESTPayment('gem', '元宝', price, ''), role);

  test('names product, price and role to the publisher, and ends with what he says', async () => {
    setLoginData({ role: { base: { id: 7 as never, name: '沈砚秋', level: 20 } } } as never);
    offer('data', { areaId: () => 3 });
    const bought = pay({ id: 5, productId: 'store.gem', showName: '元宝', cost: 99 } as PaymentRow, 'order-1');
    // `pay` reaches the plugin only after some asynchronous steps; until then the last call is
    // still that of `init`.
    await vi.waitFor(() => expect(call.mock.lastCall?.[1]).toBe('payWithPayment:roleInfo:'));
    // The first three arguments are plugin, selector and the empty signature; the two JSON texts
    // follow.
    const [payment, buyer] = call.mock.lastCall!.slice(3).map((text) => JSON.parse(text));
    // The cost of 99 arrives as an amount of 0.99.
    expect(payment).toEqual({
      productId: 'store.gem',
      productName: '元宝',
      amount: 0.99,
      developerPayload: '{"orderId":"order-1","productId":5,"testMode":0}',
    });
    expect(buyer).toMatchObject({ roleId: '7', serverId: '3', vipLevel: '' });
    say('EmitPaySuccessEvent', { receipt: 'secret' });
    await bought;
    expect(logged).not.toContain('secret');
  });

  test('never leaves the player waiting', async () => {
    // The second purchase ends the first, which gives undefined without any news from the plugin.
    const [replaced, unreadable] = [buy(1), buy(2)];
    // A lone % cannot be decoded, so the receiver passes on undefined, and that still settles the
    // second purchase.
    outside.KrestSDK!.EmitPayFailedEvent('%');
    expect(await Promise.all([replaced, unreadable])).toEqual([undefined, undefined]);
    const forgotten = buy(3);
    // Beyond the 180,000 ms after which a question gives up.
    time.advance(200_000);
    expect(await forgotten).toBeUndefined();
    // The game goes on sooner.
    setLoginData({ role: { base: {} } } as never);
    const bought = pay({ cost: 99 } as PaymentRow, 'order-2');
    // Far less than those 180,000 ms, so the wait has to end before the question's own limit.
    time.advance(15_000);
    await bought;
  });
});

test('the login gives a token, or an empty text', async () => {
  const named = krestsdk.getKrestSDKLoginToken();
  say('EmitLoginSuccessEvent', { token: 'abc' });
  expect(await named).toBe('abc');
  const refused = krestsdk.getKrestSDKLoginToken();
  say('EmitLoginFailedEvent', {});
  expect([await refused, logged.includes('abc')]).toEqual(['', false]);
});

test('each system is called in its own way; what lacks a value is not called', () => {
  // `init` has already called the plugin in the setup, which would fail the check for no calls.
  call.mockClear();
  KrestSDK.levelStartEvent('');
  KrestSDK.shareEvent('chat', 'link', '');
  // The role is missing.
  KrestSDK.pay(new KRESTPayment('a', 'b', 0, ''));
  expect(call).not.toHaveBeenCalled();
  KrestSDK.reportEvent('won', new Map([['level', 3]]), KRESTDataChannelType.ADJUST);
  expect(call).toHaveBeenLastCalledWith(
    'KRESTDataPlugin',
    'reportEvent:params:channelType:',
    '',
    'won',
    '[["level",3]]',
    3,
  );
  enter('android');
  // Android gets the channel by name, so all three arguments are strings; missing values become an
  // empty text.
  KrestSDK.reportEvent('won', undefined, KRESTDataChannelType.ADJUST);
  const texts = 'Ljava/lang/String;'.repeat(3);
  expect(call).toHaveBeenLastCalledWith('test/Plugin', 'report', `(${texts})V`, 'won', '', 'Adjust');
  KrestSDK.levelUpEvent(5);
  expect(call).toHaveBeenLastCalledWith('test/Plugin', 'levelUpEvent', '(ILjava/lang/String;)V', 5, '');
  // The amount stays 0 instead of turning into an empty text.
  expect(new KRESTPayment('a', '', 0, '').toJsonStr()).toBe(
    '{"productId":"a","productName":"","amount":0,"developerPayload":""}',
  );
});
