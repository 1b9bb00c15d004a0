/** The role's own matters: clock, settings, name, looks and titles. */
import { Config, fail, give, type Handlers, long, type Player, part, spend } from '../game';
import { neighbours } from '../neighbours';
import { timeOf } from '../player';

const renameCard = 4020050;
const notFound = 1006;
const locked = 1018;
const wrong = 500;

/** What a gift code brings, once a player. */
const giftCodes: Record<string, number[][]> = {
  forge: [
    [4010010, 5000],
    [4020010, 100],
  ],
};
const usedCodes = part(() => new Set<string>());

const find = ({ world }: Player, id = 0) => world.players.get(id) ?? neighbours(world).get(id) ?? fail(notFound);

/** Uses up the item that opens a look, unless it is open already. */
function unlock(player: Player, owned: { tplId?: number }[], id: number, [kind, value]: readonly number[]) {
  const isBought = kind === 2;
  if (!isBought || owned.some(({ tplId }) => tplId === id)) return;
  spend(player, [[value, 1]]);
  owned.push({ tplId: id });
}

export const handlers = {
  serverTime: ({ world }) => ({ time: timeOf(world).time }),

  setSettings(player, { settings = {} }) {
    player.settings = settings;
    return { settings };
  },

  setGuideId({ allinfo }, { guide = {} }) {
    const known = allinfo.guides.find(({ key }) => key === guide.key);
    if (known) known.val = guide.val;
    else allinfo.guides.push(guide);
    return { guide };
  },

  rename(player, { name }) {
    if (!name?.trim()) return fail(wrong);
    spend(player, [[renameCard, 1]]);
    player.main.name = player.role.base.name = name;
    player.numberRecord.renameNum++;
    return { name };
  },

  giftPackRedeemCode(player, { code = '' }) {
    const items = giftCodes[code];
    if (!items || usedCodes(player).has(code)) return fail(wrong);
    usedCodes(player).add(code);
    return { items: give(player, items) };
  },

  changeSkin(player, { skinId = 0 }) {
    const { skin } = player.allinfo;
    const row = Config.getCharacterImage(skinId) ?? fail(locked);
    if (row.group === 3) unlock(player, skin.list, skinId, [2, row.limit]);
    player.main.skinUseId = skin.useId = skinId;
    return { skinId, skin };
  },

  skinUpgrade(player, { skinId }) {
    const { skin } = player.allinfo;
    const owned = skin.list.find(({ tplId }) => tplId === skinId) ?? fail(locked);
    spend(player, [Config.getCharacterImage(skinId!)!.levelUp]);
    owned.level = (owned.level ?? 0) + 1;
    return { skin };
  },

  changeHead(player, { headId = 0 }) {
    const { skin } = player.allinfo;
    unlock(player, skin.headList, headId, Config.getCharacterHead(headId)?.limit ?? fail(locked));
    skin.head = headId;
    return { head: headId, headList: skin.headList };
  },

  changeAvatarFrame(player, { avatarFrameId = 0 }) {
    const { skin } = player.allinfo;
    unlock(
      player,
      skin.avatarFrameList,
      avatarFrameId,
      Config.getCharacterAvatarFrame(avatarFrameId)?.limit ?? fail(locked),
    );
    skin.avatarFrame = avatarFrameId;
    return { avatarFrame: avatarFrameId, avatarFrameList: skin.avatarFrameList };
  },

  /** A title is used like the item of the same id, which it is. */
  appellationUseItem(player, { itemId = 0 }) {
    const { duration } = Config.getAppellationList(itemId) ?? fail(wrong);
    spend(player, [[itemId, 1]]);
    player.allinfo.appellationList ??= { appellationList: [] };
    const titles = player.allinfo.appellationList.appellationList!;
    const expireTime = duration ? long(player.world.now() + duration) : undefined;
    const appellationInfo = { id: itemId, expireTime };
    const known = titles.findIndex(({ id }) => id === itemId);
    titles.splice(known < 0 ? titles.length : known, 1, appellationInfo);
    return { appellationInfo };
  },

  appellationAdorn(player, { appellation }) {
    const titles = player.allinfo.appellationList?.appellationList ?? [];
    const { expireTime } = titles.find(({ id }) => id === appellation) ?? fail(locked);
    player.role.base.appellationId = appellation!;
    return { appellation, expireTime };
  },

  tempProp: (player, { queryid }) => ({ props: find(player, queryid).allinfo.playerProps }),

  getUserInfo(player, { queryId }) {
    const { allinfo, role } = find(player, queryId);
    const { equips, skin, skill, armor, meridians, gangdata, userCricketInfo, cricketBondList, zhenQiList } = allinfo;
    const looks = { base: role.base, equips, skin, skill, armor, meridians, gangData: gangdata.gang };
    return { info: { ...looks, userCricketInfo, cricketBondList }, zhenQiList };
  },
} satisfies Handlers;

export function start(player: Player) {
  if (!player.isRich) return;
  for (const { id, type } of Config.Data.Item) give(player, [[id, type === 1 ? 10_000_000 : 1000]]);
  // Every guide is through, so nothing is locked.
  player.allinfo.guides.push({ key: 1, val: 999_999 });
}
