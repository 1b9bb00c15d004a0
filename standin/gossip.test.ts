/*
 * Checks who receives chat and notices, and what is remembered of them, in a world made without
 * starting a server. In the first test each player's send is replaced by a collector: flush hands
 * over what is waiting, and a reading empties the list, so a later reading holds just what came
 * since. The second test looks at the waiting news directly, without a flush.
 */
import { expect, test } from 'vitest';
import type { ChatChannel, ChatData, S2C } from '../src/proto/server';
import { flush, number } from './game';
import { announce, callsForHelp, helpChanged, said } from './gossip';
import { guildById, guildOf } from './guilds';
import { handlers } from './handlers/chat';
import { someone, stillWorld } from './testing';

test('who is in a guild hears what is said there, and nobody else', () => {
  const world = stillWorld();
  const people = [1, 2, 3].map((id) => someone(false, world, id));
  const [one, friend, stranger] = people;
  for (const player of [one, friend]) guildById(world, 2).join(player);
  const heard = people.map((player) => {
    const all: S2C[] = [];
    player.send = (message) => void all.push(message);
    return () => {
      flush(player);
      return all
        .splice(0)
        .flatMap(({ notifyNewChat, chatBountyHelpUpdate: update }) => [
          ...(notifyNewChat?.chats ?? []),
          ...(update?.chats ? [update.chats] : []),
        ]);
    };
  });
  const listen = (what: (chat: ChatData) => unknown) => heard.map((all) => all().map(what));
  const say = (msg: string, channel: ChatChannel) => handlers.chat(one, { msg, channel, msgType: 'CommonType' });

  say('帮中话', 'UnionChat');
  say('大声话', 'WorldChat');
  expect(listen(({ msg }) => msg)).toEqual([['帮中话', '大声话'], ['帮中话', '大声话'], ['大声话']]);
  expect(said(friend, 'UnionChat').at(-1)?.msg).toBe('帮中话');
  expect(handlers.chatList(stranger, { channel: 'UnionChat' }).chats).toEqual([]);
  expect(() => say('长'.repeat(37), 'WorldChat')).toThrow();

  // The message is asked for with helpId 9, which is the TaskId, while helpChanged finds it again
  // by BountyId 5; so the changed copy has to keep both numbers.
  const help = { BountyId: 5, pId: one.id, base: { TaskId: 9, BossHp: 40 } };
  callsForHelp(world).push(help as never);
  handlers.chat(one, { channel: 'UnionChat', msgType: 'BountyType', helpId: 9 });
  helpChanged(one, { ...help, base: { TaskId: 9, BossHp: 0 } } as never);
  const bossHp = ({ helpInfo }: ChatData) => number(helpInfo?.base?.BossHp);
  expect(listen(bossHp)[1].at(-1)).toBe(0);
  // Who has no guild can call for help, too.
  helpChanged(stranger, help as never);
  // Without a guild helpChanged returns before guildOf could fail. The reading above has emptied
  // all three lists, so anything in them now would come from this call.
  expect(listen(bossHp)).toEqual([[], [], []]);
  expect(guildOf(one).members).toContain(friend);
});

test('all others in the game hear of a new realm', () => {
  const world = stillWorld();
  const [hero, other] = [1, 2].map((id) => someone(false, world, id));
  // announce skips whoever is not in the game. The hero is put there as well, so that his empty
  // news shows he is left out as the one announced.
  for (const player of [hero, other]) player.isInGame = true;
  announce(hero, 'realm');
  expect(hero.news).toEqual([]);
  expect(other.news).toMatchObject([
    { notifyNotice: { noticeType: 1, data: [{ role: { name: hero.role.base.name } }] } },
  ]);
});
