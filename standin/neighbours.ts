import { Config, long, store, type World } from './game';
import { headOf, outfit } from './outfit';
import { Player } from './player';
import { countPower } from './power';

const families = [...'程柳谢顾苏白燕陆温秦叶唐霍江裴闻'];
const guilds = ['听雨楼', '寒江盟', '钟鸣寺', '铁衣堂', '归云庄'];
/** As far as most can come; the champions have gone on. */
const usual = 40;
const champions = 24;
const [men, women] = [
  ['砚秋', '三更', '行舟', '归尘', '不易', '青崖'],
  ['红绡', '轻寒', '晚照', '听雨', '折梅'],
];
const givenNames = [...men, ...women];
/** Rows of the table `CharacterImage` by body, and rare ones that suit it: it does not say whom. */
const looks = [
  { type: 1, rare: [501, 603, 502, 601] },
  { type: 2, rare: [602] },
];
/** The portrait of a dancer, which anybody can buy. */
const bought = 511;

/** All heads that somebody of this body may have in his realm, each with the look that it comes with. */
function facesOf(body: number, realmId: number) {
  const { type, rare } = looks[body - 1];
  const own = Config.getCharacterImage_type(type).filter(({ limit }) => limit <= realmId);
  const faces = [...own.map(({ id }) => id), ...rare].map((look) => ({ look, head: headOf(look) }));
  return body === 2 ? [...faces, { look: own.at(-1)!.id, head: bought }] : faces;
}

/** So much of a time of fights is over when neighbours have done all that they do in it. */
const early = 0.99;

/**
 * How much of that they have done, from 0 to 1. A contest ends with the places that everybody has seen in its last
 * minute: nobody is overtaken when he can do nothing about it any more.
 */
export function doneBetween(world: World, from = 0, to = 0) {
  return to > from ? Math.min(Math.max((world.now() - from) / (early * (to - from)), 0), 1) : 0;
}

/**
 * Others who live in this world, by their ids, the strongest first: rankings are full of them, and their cards can be
 * opened. Nobody plays them.
 */
export const neighbours = store((world: World) => {
  const { RealmTable, CharacterAvatarFrame, AppellationList } = Config.Data;
  const count = families.length * givenNames.length;
  /** So many of each body have a face by now: whoever stands near another one has a different one. */
  const seen = [0, 0];
  const players = Array.from({ length: count }, (_, i) => {
    const account = { uid: 0, code: '', session: '', players: [] };
    const given = givenNames[(i * 7) % givenNames.length];
    const body = women.includes(given) ? 2 : 1;
    // Members of a guild live on one server.
    const player = new Player(world, account, 5001 + i, 1 + ((i % 5) % 2), body, false);
    const { base } = player.role;
    const { skin } = player.allinfo;
    base.name = families[i % families.length] + given;
    base.level = Math.ceil(usual * (1 - i / count) + Math.max(0, champions - i) / 2);
    base.realmId = RealmTable.findLast(({ minLevel }) => minLevel <= base.level)!.id;
    if (i % 5 === 0) base.appellationId = AppellationList[(i / 5) % AppellationList.length].id;
    const faces = facesOf(body, base.realmId);
    const { look, head } = faces[seen[body - 1]++ % faces.length];
    Object.assign(skin, { useId: look, head });
    skin.avatarFrame = CharacterAvatarFrame[i % CharacterAvatarFrame.length].id;
    if (i % 6) player.allinfo.gangdata.gang = { id: long(1 + (i % 5)), name: guilds[i % 5], level: 5 - (i % 5) };
    outfit(player);
    countPower(player);
    return player;
  });
  return new Map(players.map((player) => [player.id, player]));
});
