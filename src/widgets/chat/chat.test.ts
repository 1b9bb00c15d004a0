import { afterEach, beforeEach, expect, test } from 'vitest';
import { useRealTables } from '../../config/testing';
import { headless } from '../../engine/testing';
import type { ChatData } from '../../proto';
import { UI_ComChatEnterLeft } from '../../ui/views/Common';
import { useScreens } from '../testing';

let time: ReturnType<typeof headless>;
beforeEach(() => {
  time = headless();
  useRealTables();
  useScreens();
});
afterEach(() => time.restore());

test('the last words of a chat stand in one line, each letter as it was written', () => {
  const { component, tfContent } = UI_ComChatEnterLeft.createInstance();
  const said = (msg: string, more?: ChatData) => {
    component.showChat({ msg, msgType: 'CommonType', channel: 'WorldChat', gamerInfo: { name: '{a=1}' }, ...more });
    return tfContent.text;
  };
  expect(said('[img]x')).toBe('[江湖]{a=1}:[img]x');
  expect(said('<emoji>1</emoji>', { channel: 'UnionChat' })).toBe('[帮会]{a=1}:[抱拳]');
  expect(said('<emoji>拜年</emoji>', { channel: 'LionKingChat' })).toBe('[活动]{a=1}:拜年');
  expect(said('', { msgType: 'BountyType' })).toContain('{a=1}:揭了悬赏');
  expect(said('', { msgType: 'MonthCardType' })).toBe('[江湖]');
  const long = said('攻炉'.repeat(30));
  expect([long.length < 30, tfContent.textWidth <= tfContent.width]).toEqual([true, true]);
  component.showChat(null);
  expect(tfContent.text).toBe('');
});
