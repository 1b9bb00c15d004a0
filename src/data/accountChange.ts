import { log } from '../engine';

/** What has to go when another account takes over, in this order. */
const steps = [
  'stores',
  'tips',
  'panelCounts',
  'rewardNotes',
  'tweens',
  'redPoints',
  'toasts',
  'guide',
  'chat',
  'chosenServer',
  'rewards',
  'alerts',
  'forging',
  'home',
  'settings',
  'connection',
  'loginState',
  'messages',
  'featureScreens',
  'screens',
  'protocol',
  'login',
  'watchdog',
] as const;
export type AccountChangeStep = (typeof steps)[number];

/** `userClose` says that the player wanted to leave. */
type Reset = (userClose: boolean) => void;

const resets: { step: AccountChangeStep; reset: Reset }[] = [];

/** Each feature brings what empties it. Resets of one step run as they were registered. */
export function onAccountChange(step: AccountChangeStep, reset: Reset) {
  resets.push({ step, reset });
}

/** Runs all resets, also when one of them fails: nothing of the old account may stay. */
export function runAccountChange(userClose: boolean) {
  for (const step of steps) {
    for (const { reset } of resets.filter((each) => each.step === step)) {
      try {
        reset(userClose);
      } catch (error) {
        log.error(`切换账号: "${step}"`, error);
      }
    }
  }
}
