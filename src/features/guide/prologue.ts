import type { GuideStep } from './GuideDoHandler';

export function offerToSkip(_step: GuideStep) {}

export function showFightReport(step: GuideStep, _report: string, _speed?: string) {
  step.end();
}
