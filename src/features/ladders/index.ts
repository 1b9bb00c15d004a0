import { LongTools } from '../../app';
import { Const } from '../../config';
import { netEvents } from '../../net';
import { countNextToken, untilNextToken } from './ladder';

/** The tokens of the Hero Ring that come by themselves. */
export function register() {
  netEvents.on('items', (changes) => {
    const change = changes.find(({ id }) => id === Const.ItemId.Yxl);
    const hasCome = change && LongTools.toNumber(change.now) > LongTools.toNumber(change.pre);
    if (hasCome && untilNextToken() === 0) countNextToken();
  });
}
