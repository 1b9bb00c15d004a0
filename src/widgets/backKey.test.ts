/*
 * Plays the back key through Escape on real panels: mail over home, with a question on top.
 */
import { expect, test } from 'vitest';
import { setLoginData } from '../data';
import { hostEvents } from '../engine';
import { openPanel, PanelManager } from '../ui';
import { PanelAlert } from './dialogs';
import { play } from './testing';

test('Escape closes what lies on top, but never home; a question is refused by it, if it can be', async () => {
  const { time } = await play('main', 'mail');
  // The waits let panels finish opening and closing, as the key is ignored while one opens.
  const press = () => {
    time.advance(400);
    hostEvents.emit('keyDown', 'Escape');
    time.advance(400);
    return PanelManager.getTopPanelKey();
  };
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1010 } } });
  openPanel('PanelMain');
  time.advance(400);
  openPanel('PanelMail');
  let refused = 0;
  PanelAlert.showMsg(
    '真要离开？',
    () => {},
    () => refused++,
  );
  // The elements are evaluated in order, so `refused` is read after the first press, which closes
  // the question.
  expect([press(), refused, press(), press()]).toEqual(['PanelMail', 1, 'PanelMain', 'PanelMain']);
  PanelAlert.showWithContents(['提示', '请重新登录', '好', '-']);
  expect(press()).toBe('PanelAlert');
});
