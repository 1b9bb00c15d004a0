/*
 * Tests the dots at home: slow updates must starve none of them, and a home screen that opens
 * later must get the dots of its tabs without registering them again.
 */
import { expect, test, vi } from 'vitest';
import { setLoginData } from '../data';
import { clock } from '../engine';
import { headless } from '../engine/testing';
import { openPanel } from '../ui';
import { benches, tabDot, updateDots, watch } from './homeDot';
import { play } from './testing';

test('every dot is updated, however often the server sends messages', () => {
  headless();
  const seen: string[] = [];
  for (const dot of ['bag', 'mail', 'guild']) watch(() => seen.push(dot));
  // `watch` draws each dot once on registration, which does not count here.
  seen.length = 0;
  // A slow phone, which has time for one dot after each message.
  let now = 0;
  // Each look at the clock takes 0.2 ms of a budget of 0.3: the first check sees 0.2 and draws,
  // the second sees 0.4 and stops.
  vi.spyOn(clock, 'ticks').mockImplementation(() => (now += 0.2));
  for (let message = 0; message < 4; message++) updateDots();
  expect(seen).toEqual(['bag', 'mail', 'guild', 'bag']);
});

test('the tabs of another home screen have their dots as soon as it opens', async () => {
  const { time } = await play('main', 'world');
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1160 } } });
  tabDot('btnForge', () => true);
  openPanel('PanelMain');
  time.advance(1000);
  openPanel('PanelJiangHu');
  time.advance(1000);
  expect(benches().map(({ btnForge }) => btnForge.c_hint.page)).toEqual(['yes', 'yes']);
});
