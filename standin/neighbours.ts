import { Config, long, store, type World } from './game';
import { headOf, lookOf, outfit } from './outfit';
import { Player } from './player';
import { countPower } from './power';

const families = [...'程柳谢顾苏白燕陆温秦叶唐霍江裴闻'];
const guilds = ['听雨楼', '寒江盟', '钟鸣寺', '铁衣堂', '归云庄'];
/** As far as most can come; the champions have gone on. */
const usual = 40;
const champions = 24;
const givenNames = ['砚秋', '三更', '红绡', '行舟', '轻寒', '归尘', '不易', '晚照', '青崖', '听雨', '折梅'];

/**
 * Others who live in this world, by their ids, the strongest first: rankings are full of them, and their cards can be
 * opened. Nobody plays them.
 */
export const neighbours = store((world: World) => {
  const { RealmTable, CharacterAvatarFrame, AppellationList } = Config.Data;
  const count = families.length * givenNames.length;
  const rareLooks = [2, 3].flatMap((group) => Config.getCharacterImage_group(group));
  const players = Array.from({ length: count }, (_, i) => {
    const account = { uid: 0, code: '', session: '', players: [] };
    // Members of a guild live on one server.
    const player = new Player(world, account, 5001 + i, 1 + ((i % 5) % 2), 1 + (i % 2), false);
    const { base } = player.role;
    const { skin } = player.allinfo;
    base.name = families[i % families.length] + givenNames[(i * 7) % givenNames.length];
    base.level = Math.ceil(usual * (1 - i / count) + Math.max(0, champions - i) / 2);
    base.realmId = RealmTable.findLast(({ minLevel }) => minLevel <= base.level)!.id;
    if (i % 5 === 0) base.appellationId = AppellationList[(i / 5) % AppellationList.length].id;
    if (i % 4 === 2) skin.useId = rareLooks[i % rareLooks.length].id;
    skin.head = headOf(lookOf(player));
    skin.avatarFrame = CharacterAvatarFrame[i % CharacterAvatarFrame.length].id;
    if (i % 6) player.allinfo.gangdata.gang = { id: long(1 + (i % 5)), name: guilds[i % 5], level: 5 - (i % 5) };
    outfit(player);
    countPower(player);
    return player;
  });
  return new Map(players.map((player) => [player.id, player]));
});
