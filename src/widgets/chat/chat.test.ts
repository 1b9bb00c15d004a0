/*
 * Checks how chat messages become the short lines on the home screen and on event screens. The
 * first test drives the one-line strip through message kinds, channels and lengths; the second
 * drives the home view, whose page tells how many lines it shows. Both write names with marks such
 * as braces or square brackets, which must come out letter by letter.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { useRealTables } from '../../config/testing';
import { headless } from '../../engine/testing';
import type { ChatData } from '../../proto';
import { UI_ComChatEnter } from '../../ui/views/Chat';
import { UI_ComChatEnterLeft } from '../../ui/views/Common';
import { useScreens } from '../testing';

let time: ReturnType<typeof headless>;
beforeEach(async () => {
  time = headless();
  useRealTables();
  await useScreens();
});
afterEach(() => time.restore());

test('the last words of a chat stand in one line, each letter as it was written', () => {
  const { component, tfContent } = UI_ComChatEnterLeft.createInstance();
  const said = (msg: string, more?: ChatData) => {
    component.showChat({ msg, msgType: 'CommonType', channel: 'WorldChat', gamerInfo: { name: '{a=1}' }, ...more });
    return tfContent.text;
  };
  // The name looks like a placeholder and the words like a picture tag; neither may be read as
  // such.
  expect(said('[img]x')).toBe('[江湖]{a=1}:[img]x');
  expect(said('<emoji>1</emoji>', { channel: 'UnionChat' })).toBe('[帮会]{a=1}:[抱拳]');
  // This face has no entry in the table of texts, so its bare name stays, and the channel falls
  // back to the label for events.
  expect(said('<emoji>拜年</emoji>', { channel: 'LionKingChat' })).toBe('[活动]{a=1}:拜年');
  expect(said('', { msgType: 'BountyType' })).toContain('{a=1}:揭了悬赏');
  // A card message has no words of its own: the name is filled into the news text, without a
  // colon.
  expect(said('', { msgType: 'MonthCardType' })).toContain('{a=1}得月卡庇佑');
  // Sixty letters after the prefix are too many for the field, so only the first line may remain.
  const long = said('攻炉'.repeat(30));
  expect([long.length < 30, tfContent.textWidth <= tfContent.width]).toEqual([true, true]);
  component.showChat(null);
  expect(tfContent.text).toBe('');
});

test('home shows the last two messages, and nothing of events', async () => {
  await useScreens('Chat');
  const { component, c_line, ComChatInfo1, ComChatInfo2 } = UI_ComChatEnter.createInstance();
  const said = (msg: string, more?: ChatData): ChatData => ({
    ...{ msg, msgType: 'CommonType', channel: 'WorldChat', gamerInfo: { name: '[b]柳' } },
    ...more,
  });
  component.showChat([said('攻炉'), said('', { msgType: 'MonthCardType' })]);
  const lines = () => [
    c_line.page,
    ...[ComChatInfo1, ComChatInfo2].map(({ tfContent }) => tfContent._setting.letters.join('')),
  ];
  expect(lines()).toEqual(['2', '[江湖][b]柳:攻炉', '[江湖][b]柳得月卡庇佑，炉火长明']);
  component.showChat([said('x', { channel: 'LionKingChat' })]);
  // Only the page and the first line are compared, as one message is left to show.
  expect(lines().slice(0, 2)).toEqual(['1', '[江湖][b]柳:攻炉']);
  component.showChat([said('攻炉'.repeat(30))]);
  const { fontSize, textWidth, width } = ComChatInfo1.tfContent;
  expect([lines()[1].length > 25, fontSize, textWidth <= width]).toEqual([true, 22, true]);
  component.showChat([]);
  expect(lines()).toEqual(['0', '', '']);
});
