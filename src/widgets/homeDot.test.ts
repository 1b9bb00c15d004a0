import { expect, test, vi } from 'vitest';
import { clock } from '../engine';
import { headless } from '../engine/testing';
import { updateDots, watch } from './homeDot';

test('every dot is updated, however often the server sends messages', () => {
  headless();
  const seen: string[] = [];
  for (const dot of ['bag', 'mail', 'guild']) watch(() => seen.push(dot));
  seen.length = 0;
  // A slow phone, which has time for one dot after each message.
  let now = 0;
  vi.spyOn(clock, 'ticks').mockImplementation(() => (now += 0.2));
  for (let message = 0; message < 4; message++) updateDots();
  expect(seen).toEqual(['bag', 'mail', 'guild', 'bag']);
});
