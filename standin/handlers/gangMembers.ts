/** Life in a guild: who is taken in, who does what, what it says of itself. */
import { decodeGangDutyType, type GangDutyType, type S2C } from '../../src/proto/server';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  numberIn,
  type Player,
  push,
  spend,
  store,
  type World,
} from '../game';
import { type Guild, guildOf, guilds, leaders, personOf } from '../guilds';
import { neighbours } from '../neighbours';
import { admit, guildName, hasDayLeft } from './gang';
import { write as writeLetter } from './mail';

/**
 * Runs the daily business of a guild: its door, its duties and its texts. Handlers that change
 * something get the guild through guildOf with the duties allowed to do so, change it, and then
 * tell the members or the one concerned. Apart from requests, start and live call openDoor, which
 * lets neighbours without a guild come by as the hours pass. Admission and naming go through
 * admit, hasDayLeft and guildName of gang.ts, so both files keep the same limits.
 */
const claimTooLong = 6006;
const noticeTooLong = 6008;
const flagLocked = 6012;
const inGuild = 6010;
const contactTooLong = 6021;
const notYourself = 6022;
const notAmongUs = 6023;
const masterStays = 6024;
const devoteLack = 6026;
const dutyTaken = 6027;

const hour = 3600;
const dutyNames: Partial<Record<GangDutyType, string>> = { GT_Assistant: '副帮主', GT_Elite: '精英', GT_None: '成员' };

/** Most who wait at the door of a guild, unless they are players. */
const queue = 6;

/** The hour in which somebody last came to the door of a guild that a player leads, by its id. */
const visits = store((_: World) => new Map<number, number>());

/** Every hour somebody without a guild comes by; who founds one finds the first three at the door. */
function openDoor(guild: Guild, world: World) {
  if (guild.isMinded) return;
  const now = Math.floor(world.now() / hour);
  // A guild seen for the first time counts as last visited three hours ago, which gives the
  // founder his first three.
  const last = visits(world).get(guild.id) ?? now - 3;
  // Noted even if nobody can come, so hours that pass while the queue is full are not made up for
  // later.
  visits(world).set(guild.id, now);
  // After 5 hours, with 4 waiting and 10 places spare, 2 come, since the queue of 6 has room for
  // no more. With more than 6 waiting the number is negative and the loop in bring does not run.
  if (last !== now) bring(guild, world, Math.min(now - last, queue - guild.applicants.length, guild.spare));
}

export function start(player: Player) {
  if (player.allinfo.gangdata.gang) openDoor(guildOf(player), player.world);
}

/**
 * May run as often as it likes: within the same hour openDoor finds its own note and brings
 * nobody.
 */
export function live(world: World) {
  for (const guild of guilds(world).values()) openDoor(guild, world);
}

/** Some of those without a guild knock; where everybody may come in, they do. */
function bring(guild: Guild, world: World, count: number) {
  const { realmId = 0, autoJoin } = guild.gang;
  const strangers = [...neighbours(world).values()].filter(
    (player) =>
      !player.allinfo.gangdata.gang && player.role.base.realmId >= realmId && !guild.applicants.includes(player),
  );
  for (let i = 0; i < count && strangers.length; i++) {
    // The choice is computed, not random: guild 2 with 10 members, in round 1 with 8 strangers,
    // gives 62 + 70 + 5 = 137, and 137 % 8 takes index 1. The splice removes the one chosen, so
    // nobody comes twice in one call.
    const [player] = strangers.splice((guild.id * 31 + guild.members.length * 7 + i * 5) % strangers.length, 1);
    // Asked again in every round, because each admission may take the last place or the last of
    // the day; from then on the rest wait as applicants.
    if (autoJoin && !guild.isFull && hasDayLeft(guild)) admit(guild, player);
    else guild.knock(player);
  }
}

/** A member hears that there is no place for him any more; if he is away, from a letter. */
function dismiss(member: Player, news: S2C, context: string) {
  push(member, news);
  if (!member.isInGame) writeLetter(member, 0, { type: 'MT_GM', subject: '帮会来信', context });
}

const memberOf = (guild: Guild, id = 0) => guild.members.find((player) => player.id === id) ?? fail(notAmongUs);

/** Text by text: who may change it, and how long it may be. */
function write(player: Player, text: string, most: number, tooLong: number, ...duties: GangDutyType[]) {
  // Duty is checked before length. Nothing is stored here: the caller sets the text on the guild
  // returned. The length counts UTF-16 units.
  const guild = guildOf(player, ...duties);
  if (text.length > most) fail(tooLong);
  return guild;
}

export const handlers = {
  gangRoles: (player) => ({ roles: guildOf(player).roles }),
  gangNews: (player) => ({ news: guildOf(player).news }),

  gangAskList(player) {
    return { list: guildOf(player, ...leaders).applicants.map(personOf) };
  },

  gangReplyJoin(player, { replyType = 0, joinid = 0 }) {
    const guild = guildOf(player, ...leaders);
    const { applicants } = guild;
    if (!replyType) {
      // Changes the guild's own array in place. Refusing 7 among 5, 7 and 9 leaves 5 and 9; a
      // joinid of 0 makes the test fail for everyone and clears the whole list.
      applicants.splice(0, applicants.length, ...applicants.filter(({ id }) => joinid && id !== joinid));
      guild.showApplicants();
    } else {
      // Another leader may have been faster, or another guild.
      const applicant = applicants.find(({ id }) => id === joinid) ?? fail(inGuild);
      // admit runs before push, so when it refuses, the leader gets the error and the applicant
      // hears nothing.
      push(applicant, { notifyJoinGang: admit(guild, applicant, player) });
    }
    return { replyType, joinid };
  },

  gangMinRealmId(player, { realmId = 0 }) {
    const guild = guildOf(player, ...leaders);
    // 0 means no minimum and is allowed without a row in the table.
    if (realmId && !Config.getRealmTable(realmId)) fail('ErrParam');
    guild.gang.realmId = realmId;
    guild.tell({ notifyMinRealmId: { realmId } });
    return { realmId };
  },

  gangAotoJoin(player, { bauto = false }) {
    const guild = guildOf(player, ...leaders);
    guild.gang.autoJoin = bauto;
    guild.tell({ notifyAotoJoin: { bauto } });
    return { bauto };
  },

  /** -1 in place of a duty: he has to go. */
  gangAppoint(player, { gangDutyType = 0, roleid = 0 }) {
    const guild = guildOf(player, 'GT_Master');
    const { gangLeaderAccuContribution, gangDeputyLeaderAccuContribution } = Config.Data.ConstServer;
    if (roleid === player.id) fail(notYourself);
    const member = memberOf(guild, roleid);
    const { name } = player.role.base;
    // Handled before decoding, as -1 stands for no duty; the limits on devotion and number further
    // down do not apply to it.
    if (gangDutyType === -1) {
      guild.leave(member);
      guild.write('expelled', name, member.role.base.name);
      dismiss(member, { notifyGangKickout: {} }, `「${guild.gang.name}」已请你出帮，江湖路远，各自珍重。`);
      return { gangDutyType, roleid };
    }
    const duty = decodeGangDutyType[gangDutyType] ?? fail('ErrParam');
    // Only these two duties ask for devotion; for others needed is undefined and the check below
    // is skipped.
    const needed = { GT_Master: gangLeaderAccuContribution, GT_Assistant: gangDeputyLeaderAccuContribution }[
      duty as string
    ];
    const { devoteSum = 0 } = member.allinfo.gangdata.role!;
    if (needed && devoteSum < needed) return { error: devoteLack, gangDutyType, roleid };
    // The first entry of appoints is passed over; the second limits the assistants, the third the
    // elites. Other duties fall back to infinity.
    const [, [assistants], [elites]] = guild.level.appoints;
    const most = { GT_Assistant: assistants, GT_Elite: elites }[duty as string] ?? Number.POSITIVE_INFINITY;
    // Counts those who hold the duty now, the member himself included: with a limit of 2 and 2 in
    // place, even one of these two is refused the same duty again.
    if (guild.members.filter(({ allinfo }) => allinfo.gangdata.role!.type === duty).length >= most) fail(dutyTaken);
    guild.appoint(member, duty);
    guild.count();
    if (duty === 'GT_Master') guild.write('handedOver', name, member.role.base.name);
    else guild.write('appointed', name, member.role.base.name, dutyNames[duty]);
    push(member, { notifyGangAppoint: { gangDutyType } });
    return { gangDutyType, roleid };
  },

  gangRename(player, { name: wanted = '' }) {
    const guild = guildOf(player, 'GT_Master');
    const name = guildName(player.world, wanted);
    // Paid after guildName has accepted the name and before it is set, so neither a refused name
    // costs anything nor an unpaid one sticks.
    spend(player, [Config.Data.ConstServer.gangRenameCost]);
    guild.gang.name = name;
    guild.write('name', name);
    guild.tell({ notifyGangRename: { name } });
    return {};
  },

  gangWeixin(player, { weixin = '' }) {
    const guild = write(player, weixin, 6, contactTooLong, 'GT_Master');
    guild.gang.masterWx = weixin;
    guild.tell({ notifyGangWeixin: { weixin } });
    return {};
  },

  gangClaim(player, { claim = '' }) {
    const guild = write(player, claim, 40, claimTooLong, ...leaders);
    guild.gang.claim = claim;
    guild.tell({ notifyGangClaim: { claim } });
    return {};
  },

  gangNotice(player, { notice = '' }) {
    const guild = write(player, notice, 100, noticeTooLong, ...leaders);
    guild.gang.notice = notice;
    guild.tell({ notifyGangNotice: { notice } });
    return {};
  },

  gangFlag(player, { flag = 0 }) {
    const guild = guildOf(player, 'GT_Master');
    const [kind, needed] = (Config.getGangFlag(flag) ?? fail(flagLocked)).unlockRule;
    // Flags of kind 1 need a guild level: with needed 3, level 3 is enough. Flags of another kind
    // must be among those the guild holds in flags.
    const isOpen = kind === 1 ? guild.gang.level! >= needed : guild.gang.flags?.some(({ tplId }) => tplId === flag);
    if (!isOpen) fail(flagLocked);
    guild.gang.flag = flag;
    guild.write('flag', player.role.base.name);
    guild.tell({ notifyGangFlag: { flag } });
    return { flag };
  },

  gangQuit(player) {
    const guild = guildOf(player);
    // The master has to hand over through gangAppoint first, or disband the guild.
    if (guild.gang.masterid === player.id) fail(masterStays);
    guild.leave(player);
    const { gangdata } = player.allinfo;
    gangdata.info = { ...gangdata.info, quitCount: (gangdata.info?.quitCount ?? 0) + 1 };
    guild.write('left', player.role.base.name);
    return {};
  },

  gangDisband(player) {
    const guild = guildOf(player, 'GT_Master');
    // Told before disband, while the list of members can still be walked.
    for (const member of guild.members)
      if (member !== player)
        dismiss(member, { notifyGang: { type: 'GN_Disband' } }, `「${guild.gang.name}」已散，江湖路远，各自珍重。`);
    guild.disband();
    return {};
  },
} satisfies Handlers;

export function newDay({ allinfo: { gangdata } }: Player) {
  if (!gangdata.role) gangdata.records = [];
  // Copied so that the rest of info survives, such as bossInfo, which the guild boss clears on its
  // own after sending what is due.
  gangdata.info = { ...gangdata.info, quitCount: 0 };
}

export const commands: Record<string, Command> = {
  GmGangAsk: {
    page: '帮会',
    rows: () => [
      {
        name: '入帮帖',
        tips: '有人来敲帮会的门',
        choices: [
          ['来一人', '1'],
          ['来五人', '5'],
        ],
      },
    ],
    // Goes straight to bring, past the hourly count and the limit of the queue.
    run: (player, text) => bring(guildOf(player), player.world, numberIn(text)),
  },
};
