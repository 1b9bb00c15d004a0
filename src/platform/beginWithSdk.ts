import { host, log } from '../engine';

const isInShell = () =>
  host.kind === 'android' || host.kind === 'ios' || /mix_micro_end_(ios|android)/.test(navigator.userAgent);

/** In an application's shell the platform's SDK comes first; a browser never loads it. */
export function beginWithSdk(begin: () => void) {
  if (!isInShell()) return begin();
  import('./shell')
    .then(({ startSdk }) => void startSdk())
    .catch((error) => log.error('平台SDK没有载入', error))
    .then(begin);
}
