/** The role's own matters: clock, settings, name, looks and titles. */
import type { ASkinDTO } from '../../src/proto/server';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  long,
  nameFor,
  number,
  numberIn,
  type Player,
  push,
  spend,
  store,
  type World,
} from '../game';
import { guilds } from '../guilds';
import { guestOf } from '../lions';
import { neighbours } from '../neighbours';
import { headOf, lookOf, outfit } from '../outfit';
import { firstName, isFirstName, timeOf } from '../player';
import { countPower } from '../power';
import { passGuides } from './guide';
import { write } from './mail';

const renameCard = 4020050;
const longestName = 8;
const nameTaken = 19004;

/** What a gift code brings, once a player. */
const giftCodes: Record<string, number[][]> = {
  forge: [
    [4010010, 5000],
    [4020010, 100],
  ],
};
const usedCodes = store(() => new Set<string>());

const find = ({ world }: Player, id = 0) =>
  world.players.get(id) ?? neighbours(world).get(id) ?? guestOf(world, id) ?? fail('ErrRoleNotFound');

const isOver = (player: Player, end?: ASkinDTO['expireTime']) => !!number(end) && number(end) <= player.world.now();

/** Something to wear that an item opens: for ever, or for so many seconds. What is open already costs nothing. */
function open(player: Player, owned: ASkinDTO[], tplId: number, item: number, seconds: number) {
  const known = owned.find((each) => each.tplId === tplId);
  if (known && !isOver(player, known.expireTime)) return;
  spend(player, [[item, 1]]);
  const expireTime = seconds ? long(player.world.now() + seconds) : undefined;
  if (known) known.expireTime = expireTime;
  else owned.push({ tplId, expireTime, level: 1 });
}

/** Gives a title from now on, or one that he has for longer, unless `isRenewed`: then its time begins anew. */
export function entitle(player: Player, id: number, isRenewed = false) {
  const { duration } = Config.getAppellationList(id)!;
  player.allinfo.appellationList ??= { appellationList: [] };
  const titles = player.allinfo.appellationList.appellationList!;
  const known = titles.findIndex((title) => title.id === id);
  const from = Math.max(player.world.now(), isRenewed ? 0 : number(titles[known]?.expireTime));
  const title = { id, expireTime: duration ? long(from + duration) : undefined };
  titles.splice(known < 0 ? titles.length : known, 1, title);
  return title;
}

/** Until when each player has been seen to. */
const seenTo = store(() => ({ time: 0 }));

/** Looks, frames and titles whose time is up are taken off, and he reads of it. */
function endTimes(player: Player) {
  const { base } = player.role;
  const { skin, appellationList } = player.allinfo;
  const seen = seenTo(player);
  const { time } = seen;
  seen.time = player.world.now();
  const hasEnded = ({ expireTime }: ASkinDTO) => isOver(player, expireTime) && number(expireTime) > time;
  const looks = skin.list.filter(hasEnded).map(({ tplId }) => tplId!);
  const frames = skin.avatarFrameList.filter(hasEnded).map(({ tplId }) => tplId!);
  const ids = appellationList?.appellationList?.filter(hasEnded).map(({ id }) => id!) ?? [];

  // A look gives its bonus unworn, too.
  if (looks.length) countPower(player);
  if (looks.includes(skin.useId!)) {
    const isChange = skin.head !== headOf(skin.useId);
    skin.useId = 0;
    player.main.skinUseId = lookOf(player)!;
    // Its portrait goes with it.
    if (!isChange) skin.head = headOf(player.main.skinUseId);
    push(player, { changeSkin: { skinId: player.main.skinUseId, skin, isChange } });
  }
  if (frames.includes(skin.avatarFrame!)) {
    skin.avatarFrame = Config.Data.CharacterAvatarFrame[0].id;
    const { avatarFrame, avatarFrameList } = skin;
    push(player, { changeAvatarFrame: { avatarFrame, avatarFrameList } });
  }
  if (ids.length) {
    const left = appellationList!.appellationList!.filter(({ id }) => !ids.includes(id!));
    player.allinfo.appellationList = { appellationList: left };
    if (ids.includes(base.appellationId)) base.appellationId = 0;
    push(player, { appellationNotify: { ids } });
  }

  const names = [
    ...looks.map((id) => Config.getCharacterImage(id)!.roleName),
    ...frames.map((id) => Config.getCharacterAvatarFrame(id)!.roleName),
    ...ids.map((id) => Config.getAppellationList(id)!.name),
  ];
  if (!names.length) return;
  const context = `${names.map((name) => `「${name}」`).join('')}的日子到了，已经收回。`;
  push(player, { notifyMail: { mail: write(player, 0, { type: 'MT_GM', subject: '佩戴期满', context }) } });
}

/** For those who are away, too: others see them. */
export function live({ players }: World) {
  for (const player of players.values()) endTimes(player);
}

export const handlers = {
  serverTime: ({ world }) => ({ time: timeOf(world).time }),

  setSettings(player, { settings = {} }) {
    player.settings = settings;
    return { settings };
  },

  rename(player, { name: wanted = '' }) {
    const { players } = player.world;
    const others = [...players.values(), ...neighbours(player.world).values()].filter((other) => other !== player);
    const name = nameFor(
      wanted,
      longestName,
      others.map(({ role }) => role.base.name),
    );
    if (isFirstName(name) && name !== firstName(player.id)) fail(nameTaken);
    spend(player, [[renameCard, 1]]);
    player.main.name = player.role.base.name = name;
    const { gang } = player.allinfo.gangdata;
    if (gang?.masterid === player.id) gang.masterName = name;
    // Whoever is in its hall looks round.
    guilds(player.world).get(number(gang?.id))?.count();
    player.numberRecord.renameNum++;
    push(player, { notifyNumberRecord: { numberRecord: player.numberRecord } });
    return { name };
  },

  giftPackRedeemCode(player, { code: typed = '' }) {
    const code = typed.trim();
    const items = Object.hasOwn(giftCodes, code) && giftCodes[code];
    if (!items) return fail('ErrGiftCodeWrong');
    if (usedCodes(player).has(code)) fail('ErrGiftCodeUsed');
    usedCodes(player).add(code);
    return { items: give(player, items) };
  },

  changeSkin(player, { skinId = 0 }) {
    const { skin } = player.allinfo;
    const { group, type, limit, useTm } = Config.getCharacterImage(skinId) ?? fail('ErrLookLocked');
    if (group === 1 && (type !== skin.base || limit > player.role.base.realmId)) fail('ErrLookLocked');
    if (group === 2 && !player.allinfo.skill.skills.some(({ tplId }) => tplId === limit)) fail('ErrLookLocked');
    if (group === 3) open(player, skin.list, skinId, limit, useTm);
    // A head that the player has chosen for himself stays.
    const isChange = skin.head !== headOf(lookOf(player));
    player.main.skinUseId = skin.useId = skinId;
    countPower(player);
    return { skinId, skin, isChange };
  },

  skinUpgrade(player, { skinId }) {
    const { skin } = player.allinfo;
    const owned = skin.list.find(({ tplId }) => tplId === skinId) ?? fail('ErrLookLocked');
    const { levelUp, levelLimit } = Config.getCharacterImage(skinId!)!;
    if ((owned.level ?? 0) >= levelLimit) fail('ErrLevelIsLast');
    spend(player, [levelUp]);
    owned.level = (owned.level ?? 0) + 1;
    countPower(player);
    return { skin };
  },

  changeHead(player, { headId = 0 }) {
    const { skin } = player.allinfo;
    const {
      limit: [kind, item],
      useTm,
    } = Config.getCharacterHead(headId) ?? fail('ErrHeadLocked');
    if (kind === 2) open(player, skin.headList, headId, item, useTm);
    skin.head = headId;
    return { head: headId, headList: skin.headList };
  },

  changeAvatarFrame(player, { avatarFrameId = 0 }) {
    const { skin } = player.allinfo;
    const {
      limit: [kind, value],
      useTm,
    } = Config.getCharacterAvatarFrame(avatarFrameId) ?? fail('ErrFrameLocked');
    if (kind === 1 && value > player.role.base.realmId) fail('ErrFrameLocked');
    if (kind === 2) open(player, skin.avatarFrameList, avatarFrameId, value, useTm);
    skin.avatarFrame = avatarFrameId;
    return { avatarFrame: avatarFrameId, avatarFrameList: skin.avatarFrameList };
  },

  /** A title is used like the item of the same id, which it is. */
  appellationUseItem(player, { itemId = 0 }) {
    if (!Config.getAppellationList(itemId)) fail('ErrTitleNotFound');
    const known = player.allinfo.appellationList?.appellationList?.find(({ id }) => id === itemId);
    if (known && !number(known.expireTime)) fail('ErrParam');
    spend(player, [[itemId, 1]]);
    return { appellationInfo: entitle(player, itemId) };
  },

  appellationAdorn(player, { appellation }) {
    const titles = player.allinfo.appellationList?.appellationList ?? [];
    const { expireTime } = titles.find(({ id }) => id === appellation) ?? fail('ErrTitleNotFound');
    player.role.base.appellationId = appellation!;
    return { appellation, expireTime };
  },

  tempProp: (player, { queryid }) => ({ props: find(player, queryid).allinfo.playerProps }),

  getUserInfo(player, { queryId }) {
    const { allinfo, role, serverName } = find(player, queryId);
    const { equips, skin, skill, armor, meridians, gangdata, userCricketInfo, cricketBondList, zhenQiList } = allinfo;
    const looks = { base: role.base, equips, skin, skill, armor, meridians, gangData: gangdata.gang };
    return { info: { ...looks, serverName, userCricketInfo, cricketBondList }, zhenQiList };
  },
} satisfies Handlers;

export function start(player: Player) {
  const { skin } = player.allinfo;
  skin.head = headOf(lookOf(player));
  skin.avatarFrame = Config.Data.CharacterAvatarFrame[0].id;
  if (player.isRich) enrich(player);
}

/** Plenty of everything, and nothing is locked. */
function enrich(player: Player) {
  for (const { id, type } of Config.Data.Item) give(player, [[id, type === 1 ? 10_000_000 : 1000]]);
  outfit(player);
  countPower(player);
  openAll(player);
}

/** Every guide is through, so nothing is locked; or all begin anew. */
function openAll(player: Player, isOpen = true) {
  player.numberRecord.bCloseOpen = isOpen;
  if (isOpen) passGuides(player, 999_999);
  else player.allinfo.guides = [];
}

export const commands: Record<string, Command> = {
  CloseOpenModule: { run: (player, isOpen) => openAll(player, !!numberIn(isOpen)) },
  GmEnrich: {
    page: '角色',
    rows: () => [{ name: '家底', tips: '道具样样都有，行头合于等级，什么都不锁', choices: [['什么都有', '']] }],
    run: enrich,
  },
};
