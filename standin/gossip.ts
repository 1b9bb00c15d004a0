/** What people say in this world: `say(player, { channel: 'UnionChat', msg })` reaches all who hear it. */
import type { BountyHelpDTO, ChatChannel, ChatData } from '../src/proto/server';
import { Config, long, number, type Player, push, store, type World } from './game';
import { guildOf } from './guilds';
import { neighbours } from './neighbours';

/** So much of what was said in a place is remembered. */
const longest = 100;

const sayings = [
  '今夜子时攻炉，缺一位铁匠',
  '码头的泼皮又收过路钱，谁去说道说道？',
  '新打的剑，试手的来',
  '<emoji>3</emoji>',
  '炭又涨价了，这炉还开不开',
  '昨夜听见城南有促织叫，声如裂帛',
  '酒在老地方，人齐就开坛',
  '<emoji>8</emoji>',
  '哪位前辈指点一下，落梅剑怎么总差半招',
  '良品残章又翻出一页，离集齐还差三页',
  '师父说我火候不到，可火候到底长什么样',
];
const answers = [
  '好说，好说',
  '<emoji>1</emoji>',
  '这话在理',
  '阁下何门何派？',
  '<emoji>2</emoji>',
  '同去，同去',
  '且慢，炉子还热着',
];

/** One of the other players, by chance. */
export const somebody = ({ world }: Player) => world.oneOf([...neighbours(world).values()]);

/** What was said in the world, at an event, or in a guild. */
const memory = store((_: World) => new Map<string, ChatData[]>());

/** Who hears what a player says there. */
const hearers = (player: Player, channel?: ChatChannel): Iterable<Player> =>
  channel === 'UnionChat' ? guildOf(player).members : player.world.players.values();

/** In the channel as this player hears it. Somebody has talked there before, unless he is alone. */
export function said(player: Player, channel: ChatChannel = 'WorldChat') {
  const { world } = player;
  const place = channel === 'UnionChat' ? `guild ${guildOf(player).id}` : channel;
  const known = memory(world).get(place);
  if (known) return known;
  const people = channel === 'UnionChat' ? guildOf(player).members : [...neighbours(world).values()];
  const others = people.filter((each) => each !== player);
  // From the day before yesterday until just now.
  const ages = others.length ? [170_000, 90_000, 89_980, 7300, 1900, 1870, 400, 90] : [];
  const chats = ages.map((age, i) => {
    const speaker = others[(i * 7 + place.length) % others.length];
    // What the whole town says is newer.
    const before = channel === 'UnionChat' ? 2 * age : age;
    return written(speaker, { channel, msg: sayings[(i + place.length) % sayings.length] }, before);
  });
  memory(world).set(place, chats);
  return chats;
}

function written({ role, allinfo, world }: Player, message: ChatData, age = 0): ChatData {
  const { id, name, level, realmId } = role.base;
  const { base, useId, head, avatarFrame } = allinfo.skin;
  const gamerInfo = { id, name, level, realmId, skin: { base, useId, head, avatarFrame } };
  const time = long(world.now() - age);
  return { from: id, time, channel: 'WorldChat', msgType: 'CommonType', gamerInfo, ...message };
}

export function say(speaker: Player, message: ChatData) {
  const chat = written(speaker, message);
  const chats = said(speaker, chat.channel);
  chats.push(chat);
  chats.splice(0, chats.length - longest);
  for (const player of hearers(speaker, chat.channel)) push(player, { notifyNewChat: { chats: [chat] } });
}

/** Places where somebody is about to answer. */
const answering = store((_: World) => new Set<ChatData[]>());

/** Somebody has heard the player, and says so after a while. */
export function answer(player: Player, channel?: ChatChannel) {
  const { world } = player;
  const place = said(player, channel);
  if (answering(world).has(place)) return;
  const people = channel === 'UnionChat' ? guildOf(player).members : [...neighbours(world).values()];
  const others = () => people.filter(({ id }) => neighbours(world).has(id));
  if (!others().length) return;
  answering(world).add(place);
  const speak = () => {
    answering(world).delete(place);
    // Who has left the guild meanwhile does not speak there.
    if (others().length) say(world.oneOf(others()), { channel, msg: world.oneOf(answers) });
  };
  setTimeout(speak, 4000).unref();
}

/** Calls for help with a bounty; whoever publishes one puts it here before it is said in the guild. */
export const callsForHelp = store((_: World) => [] as BountyHelpDTO[]);

/** A call for help has changed: all who have heard it in the guild see that. */
export function helpChanged(publisher: Player, help: BountyHelpDTO) {
  if (!publisher.allinfo.gangdata.gang) return;
  const chat = said(publisher, 'UnionChat').find(
    ({ helpInfo }) => number(helpInfo?.BountyId) === number(help.BountyId),
  );
  if (!chat) return;
  chat.helpInfo = help;
  for (const player of hearers(publisher, 'UnionChat')) push(player, { chatBountyHelpUpdate: { chats: chat } });
}

/** What is worth telling: a new realm, a new art, a rare cricket. */
const notices = { realm: 1, art: 2, cricket: 3 };

const noticeOf = ({ role }: Player, what: keyof typeof notices, skillId = 0) => ({
  notifyNotice: { noticeType: notices[what], data: [{ role: { ...role.base }, skillId }] },
});

/** All others hear what a player has achieved. */
export function announce(player: Player, what: keyof typeof notices, skillId?: number) {
  for (const other of player.world.players.values())
    if (other !== player && other.isInGame) push(other, noticeOf(player, what, skillId));
}

/** What one hears in the town: somebody talks to all, or has done something of note. */
export function gossip(player: Player) {
  const { world } = player;
  const speaker = somebody(player);
  const chance = world.random();
  if (chance < 0.6) {
    // Nobody repeats what the town has just heard.
    const heard = said(player).slice(-8);
    return say(speaker, { msg: world.oneOf(sayings.filter((saying) => heard.every(({ msg }) => msg !== saying))) });
  }
  const what = chance < 0.75 ? 'realm' : chance < 0.9 ? 'art' : 'cricket';
  const found: { id: number }[] =
    what === 'cricket' ? Config.Data.Cricket.filter(({ quality }) => quality > 3) : Config.Data.KungFu;
  push(player, noticeOf(speaker, what, world.oneOf(found).id));
}
