import { clock, log } from '../engine';

/** Tells how long the steps of a process take. */
export class ConsoleExt {
  static logStep?: number;
  static logTm = 0;

  static logStepTm(...values: unknown[]) {
    if (ConsoleExt.logStep === undefined) ConsoleExt.resetLogStepTm();
    const now = clock.now();
    log.info(`【LogStep】${ConsoleExt.logStep}-${now - ConsoleExt.logTm}`, ...values);
    ConsoleExt.logStep! += 1;
    ConsoleExt.logTm = now;
    return ConsoleExt;
  }

  static resetLogStepTm() {
    ConsoleExt.logStep = 0;
    ConsoleExt.logTm = clock.now();
  }
}
