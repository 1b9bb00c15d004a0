import { LongTools } from '../../app';
import { Const } from '../../config';
import { netEvents } from '../../net';
import { countNextToken, untilNextToken } from './ladder';

/** What happens to both ladders while nobody asks. */
export function register() {
  // A token of the Hero Ring may have come by itself.
  netEvents.on('items', (changes) => {
    const change = changes.find(({ id }) => id === Const.ItemId.Yxl);
    const hasCome = change && LongTools.toNumber(change.now) > LongTools.toNumber(change.pre);
    if (hasCome && untilNextToken() === 0) countNextToken();
  });
}
