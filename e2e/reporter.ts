import type { Reporter, TestCase } from 'vitest/node';

/** A walk that came through at a later try tells what went wrong before. */
export default class implements Reporter {
  private readonly stumbles: string[] = [];

  onTestCaseResult(test: TestCase) {
    if (!test.diagnostic()?.flaky) return;
    const causes = test.result().errors?.map(({ message }) => message);
    this.stumbles.push(`${test.module.relativeModuleId}: ${test.fullName}\n${causes?.join('\n')}`);
  }

  onTestRunEnd() {
    if (this.stumbles.length) console.log(`\nPassed at a later try only:\n\n${this.stumbles.join('\n\n')}\n`);
  }
}
