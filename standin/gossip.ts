import type { ChatData, ServerEnvelope } from '../src/proto/server';
import { Config, long, type Player } from './game';
import { neighbours } from './neighbours';

const sayings = [
  '今夜子时攻炉，缺一位铁匠',
  '码头的泼皮又收过路钱，谁去说道说道？',
  '新打的剑，试手的来',
  '炭又涨价了，这炉还开不开',
  '昨夜听见城南有蟋蟀叫，声如裂帛',
  '酒在老地方，人齐就开坛',
  '哪位前辈指点一下，落梅剑怎么总差半招',
  '收二等残章，价钱好说',
  '师父说我火候不到，可火候到底长什么样',
];

/** One of the other players, by chance. */
function somebody({ world }: Player) {
  const others = [...neighbours(world).values()];
  return others[Math.floor(world.random() * others.length)].role.base;
}

/** What one hears in the town. */
export function talk(player: Player): ChatData {
  const { id, name, level, realmId } = somebody(player);
  const msg = sayings[Math.floor(player.world.random() * sayings.length)];
  const gamerInfo = { id, name, level, realmId };
  return { from: id, time: long(player.world.now()), msg, channel: 'WorldChat', msgType: 'CommonType', gamerInfo };
}

/** A chat line or a notice about another player. */
export function gossip(player: Player): ServerEnvelope {
  const role = somebody(player);
  const arts = Config.Data.KungFu;
  const skillId = arts[Math.floor(player.world.random() * arts.length)].id;
  const chance = player.world.random();
  if (chance < 0.6) return { notifyNewChat: { chats: [talk(player)] } };
  return { notifyNotice: { noticeType: chance < 0.8 ? 1 : 2, data: [{ role, skillId }] } };
}
