import { log } from '../engine';

/** What is reset when the account changes, in this order. */
const steps = [
  /** What the device remembers of the role. */
  'localData',
  /** Tips of items, equipment and kungfu. */
  'tips',
  'panelCounts',
  /** The reward list that closes itself. */
  'passingRewards',
  'tweens',
  'redPoints',
  'toasts',
  'guide',
  'chat',
  'chosenServer',
  /** Rewards that wait to be shown together. */
  'rewards',
  /** Dialogs that were not to come again. */
  'alerts',
  'forging',
  /** The smith on the home screen. */
  'home',
  'settings',
  'connection',
  'loginState',
  /** The listeners of the server's messages. */
  'messages',
  /** What features run or remember beside their screens. */
  'featureScreens',
  /** They go for good: the next player finds no choice of the last one. */
  'screens',
  /** What the server told last. */
  'protocol',
  /** The login runs from its beginning. */
  'login',
  'watchdog',
] as const;
type AccountChangeStep = (typeof steps)[number];

/** `userClose`: the player has chosen to leave. */
type Reset = (userClose: boolean) => void;

const resets: { step: AccountChangeStep; reset: Reset }[] = [];

/** Registers a reset for a step. Those of one step run in the order of their registration. */
export function onAccountChange(step: AccountChangeStep, reset: Reset) {
  resets.push({ step, reset });
}

/** Runs all resets, even if one of them fails. */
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
