/** The guilds of this world: who finds them, joins them, founds one. */
import type { GangBaseDTO, GangDutyType } from '../../src/proto/server';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  known,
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
import { Guild, guildById, guildOf, guilds, isFull, newNumber } from '../guilds';
import { guestGuild } from '../lions';

/**
 * Lists guilds, founds them and takes players in. A request to join ends either at once in admit,
 * when the guild has autoJoin, or among the applicants, with the time kept in knocks. For guilds
 * that are isMinded, live later finishes the second way through answer, which uses the same admit
 * and so the same daily limit. The checks come before payments and changes, so a refused request
 * leaves player and guild as they were.
 */
const [nameTaken, nameTooLong] = [6001, 6003];
const claimTooLong = 6006;
const wrongNotice = 6008;
const hasGuild = 6010;
const flagLocked = 6012;
const askedAlready = 6014;
const tooManyAsk = 6015;
const realmTooLow = 6016;
const noneTakesAtOnce = 6017;
const dayIsFull = 6044;
const notFound = 6045;

/** So many may ask one guild. */
const mostApplicants = 30;
/** A guild that no player leads thinks so long about who wants to join, in seconds. */
const consideration = 8;

/**
 * The order matters to the GmGang command, which numbers duties from 1: GT_Master at index 3 is 4,
 * and a player without a role gets index -1, thus 0 for no guild.
 */
const duties: readonly GangDutyType[] = ['GT_None', 'GT_Elite', 'GT_Assistant', 'GT_Master'];

/** Who has plenty leads a guild, as long as there is one that no other player leads. */
export function start(player: Player) {
  if (!player.isRich) return;
  const all = [...guilds(player.world).values()].filter(({ isFull }) => !isFull);
  // A guild that is isMinded is preferred, because only there may he become master; otherwise he
  // is a plain member of the first with room.
  const guild = all.find(({ isMinded }) => isMinded) ?? all[0];
  if (!guild) return;
  guild.join(player);
  if (guild.isMinded) guild.appoint(player, 'GT_Master');
  // Nine days back, since the guild boss refuses whoever has joined on the day of the hunt.
  const joinTime = long(player.world.now() - 9 * 86400);
  Object.assign(player.allinfo.gangdata.role!, { joinTime, devote: 40, devoteSum: 1240 });
}

function baseOf({ gang, power }: Guild): GangBaseDTO {
  const { id, level, name, masterName, flag, members, upTime, autoJoin, realmId } = gang;
  return { id, level, name, masterName, flag, members, upTime, autoJoin, realmId, power };
}

/** Refuses who may not join any guild now. */
function checkFree({ allinfo, world }: Player) {
  if (allinfo.gangdata.gang) fail(hasGuild);
  const { gangJoinInterval } = Config.Data.ConstServer;
  // The wait runs from the last quitting: with an interval of 3600, someone who left 1000 seconds
  // ago is refused. The GmGang command sets the time to 0 to lift it.
  if (world.now() - number(allinfo.lastQuitGangTime) < gangJoinInterval) fail('ErrGangLeaveShort');
}

export const guildName = (world: World, wanted: string) =>
  nameFor(
    wanted,
    6,
    [...guilds(world).values()].map(({ gang }) => gang.name),
    [nameTooLong, nameTaken],
  );

const lacksRealm = (player: Player, { gang }: Guild) => player.role.base.realmId! < (gang.realmId ?? 0);
/**
 * With a limit of 10, the tenth of a day still gets in and the eleventh does not.
 */
export const hasDayLeft = ({ day }: Guild) => (day.dayJoin ?? 0) < Config.Data.ConstServer.gangDayJoinLimit;

/** Takes somebody in, and gives what he has to know of the guild. Whoever has said yes counts him himself. */
export function admit(guild: Guild, player: Player, by?: Player) {
  const { gang, day, records, boss } = guild;
  // Thrown before join, so a refusal changes nothing, and the day's count rises only once join has
  // gone through.
  if (!hasDayLeft(guild)) fail(dayIsFull);
  guild.join(player);
  day.dayJoin = (day.dayJoin ?? 0) + 1;
  guild.write('joined', by?.role.base.name ?? gang.masterName, player.role.base.name);
  // The others need the new count of the day; the one who joins gets it with the returned value
  // instead.
  for (const member of guild.members)
    if (member !== player && member !== by) push(member, { gangDayReset: { day, boss } });
  return { gang, day, records, boss };
}

/** When a player has last knocked at a door. */
const knocks = store(() => ({ time: 0 }));

/** Its people have talked about those who have knocked; when there is no room left, they wait for the next one to go. */
function answer(guild: Guild, world: World) {
  // Filtering makes a copy, so the loop does not depend on the applicants staying the same while
  // some are admitted. Room and daily limit are tested anew for each, as every admission uses them
  // up. Who knocked at second 100 is let in from 108 on.
  for (const player of guild.applicants.filter(({ id }) => world.players.has(id)))
    if (!guild.isFull && hasDayLeft(guild) && knocks(player).time + consideration <= world.now())
      push(player, { notifyJoinGang: admit(guild, player) });
}

export function live(world: World) {
  for (const guild of guilds(world).values()) {
    guild.checkFlags();
    if (guild.isMinded) answer(guild, world);
  }
}

export const handlers = {
  gangList: ({ world }) => ({ list: [...guilds(world).values()].map(baseOf) }),

  gangQuery({ world }, { gangid }) {
    const id = number(gangid);
    const guild = guilds(world).get(id);
    if (!guild) return guestGuild(world, id) ?? fail(notFound);
    return { gang: { ...guild.gang, power: guild.power }, roles: guild.roles };
  },

  gangPowerData(player) {
    const guild = guildOf(player);
    // Counted anew first, so that the power read on the next line is current.
    guild.count();
    return { gangPower: guild.gang.power };
  },

  gangJoin(player, request) {
    checkFree(player);
    const guild = guildById(player.world, request.gangid);
    const gangid = guild.gang.id;
    if (lacksRealm(player, guild)) fail(realmTooLow);
    // Returned rather than thrown, so that the answer carries the gangid as well. If the guild has
    // switched to autoJoin since he asked, a second request passes here and takes him in.
    if (guild.applicants.includes(player) && !guild.gang.autoJoin) return { error: askedAlready, gangid };
    if (guild.isFull) fail(isFull);
    if (guild.gang.autoJoin) return { ...admit(guild, player), gangid };
    if (guild.applicants.length >= mostApplicants) fail(tooManyAsk);
    guild.knock(player);
    knocks(player).time = player.world.now();
    return { gangid };
  },

  gangFastJoin(player) {
    checkFree(player);
    const open = [...guilds(player.world).values()].filter(
      (guild) => guild.gang.autoJoin && !guild.isFull && hasDayLeft(guild) && !lacksRealm(player, guild),
    );
    // Needed before the reduce below, which has no start value and would throw a TypeError on an
    // empty list.
    if (!open.length) fail(noneTakesAtOnce);
    // The fullest guild wins, and the earlier one on a tie: of 12, 20 and 20 members the second is
    // taken. The answer calls the guild info here, not gang as in gangJoin.
    const { gang: info, ...rest } = admit(
      open.reduce((a, b) => (b.members.length > a.members.length ? b : a)),
      player,
    );
    return { info, ...rest };
  },

  gangCreate(player, { flag = 0, name: wanted = '', claim = '', notice = '', autoJoin = false }) {
    const { world, role } = player;
    checkFree(player);
    const all = guilds(world);
    const name = guildName(world, wanted);
    if (claim.length > 40) fail(claimTooLong);
    if (notice.length > 100) fail(wrongNotice);
    const [kind, level] = known(Config.getGangFlag(flag)).unlockRule;
    // A new guild has level 1 and has won no flags, so only flags that unlock by level, at 1 or
    // below, can be chosen.
    if (kind !== 1 || level > 1) fail(flagLocked);
    // The last step that may refuse for the player's sake comes after the checks of name, texts
    // and flag, so that a bad request costs nothing.
    spend(player, [Config.Data.ConstServer.gangCreateCost]);
    const id = newNumber(world);
    const own = { id: long(id), level: 1, exp: long(0), name, claim, notice, flag, flags: [], autoJoin, realmId: 0 };
    const master = { masterWx: '', masterid: player.id, masterName: role.base.name };
    const guild = new Guild(world, { ...own, ...master }, player.serverName);
    all.set(id, guild);
    guild.join(player, 'GT_Master');
    guild.write('founded', role.base.name);
    const { gang: info, day, records, boss } = guild;
    return { info, day, records, boss };
  },
} satisfies Handlers;

export const commands: Record<string, Command> = {
  GmGang: {
    page: '帮会',
    rows: ({ allinfo: { gangdata } }) => [
      {
        name: '身份',
        tips: '在帮中的职位；无帮者先入第一个有空位的帮会',
        choices: ['无帮', '成员', '精英', '副帮主', '帮主'].map((name, i) => [name, `${i}`] as const),
        now: `${1 + duties.indexOf(gangdata.role?.type ?? 'Nil')}`,
      },
    ],
    /** 0: none; 1 to 4: a duty. */
    run(player, text) {
      const duty = numberIn(text);
      const { gangdata } = player.allinfo;
      if (!duty) {
        if (gangdata.gang) guildOf(player).leave(player);
        player.allinfo.lastQuitGangTime = long(0);
        return;
      }
      // Calls join directly instead of admit, so this neither counts towards the daily limit nor
      // writes a record of the joining.
      if (!gangdata.gang) known([...guilds(player.world).values()].find(({ isFull }) => !isFull)).join(player);
      guildOf(player).appoint(player, known(duties[duty - 1]));
    },
  },
  GmGangLevel: {
    page: '帮会',
    rows: ({ allinfo: { gangdata } }) => [{ name: '帮会等级', param: `${gangdata.gang?.level ?? 1}` }],
    run(player, text) {
      const { gang } = guildOf(player);
      gang.level = known(Config.getGangLevel(numberIn(text))).id;
    },
  },
  GmGangFlag: {
    page: '帮会',
    rows: () => [
      {
        name: '赢得的旗',
        tips: '悬挂十五日',
        choices: [
          ['珍珑', '6'],
          ['博戏', '7'],
          ['狮王', '8'],
        ],
      },
    ],
    run: (player, text) => guildOf(player).win(known(Config.getGangFlag(numberIn(text)))),
  },
};
