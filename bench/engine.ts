import { inBrowser } from '../tools/browser.ts';

const line = (name: string, goal: number, ms: number, what: string) =>
  `${name}: ${(goal / ms).toFixed(1)} (${what} in ${ms.toFixed(2)} ms, goal ${goal} ms)`;

export default async function engine() {
  const { tweens, events } = await inBrowser<{ tweens: number; events: number }>('bench/engine.page.ts');
  return [
    line('tweens', 4, tweens, 'a frame of 1000 movements of 3 values'),
    line('events', 20, events, '100 000 calls of listeners'),
  ];
}
