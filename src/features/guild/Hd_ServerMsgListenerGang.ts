/*
 * Turns the server's guild messages into changes of the local guild record,
 * Datas.allData.gangdata, and then redraws the screens that show it. Joining replaces the record
 * through `join`; later news is merged by `change` for the guild's parts and by `count` and
 * `countDeeds` for the player's own counters. State is written before the screens are refreshed,
 * since a redraw reads it back, partly through DataGang. The list of members is held apart in
 * ProtoData, so a change of duty has to be entered in both places.
 */
import { CnTools, calls, LongTools, StrExt, toast } from '../../app';
import { Config } from '../../config';
import { DataLocal, Datas, DataTemp, ServerTime } from '../../data';
import { log } from '../../engine';
import {
  ask,
  GameServerSenderNew,
  type Handlers,
  questions,
  ServerMsgListener,
  showItems,
  showRewards,
} from '../../net';
import {
  type BaseRoleDTO,
  decodeGangDutyType,
  type GangBargainRecord,
  type GangBossDTO,
  type GangData,
  type GangDayDTO,
  type GangDTO,
  ProtoData,
  type RewardDTO,
} from '../../proto';
import { openPanel, type PanelKey, PanelManager, refreshPanel, shownPanel } from '../../ui';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { present } from '../../widgets/present';
import { enterGuild, welcome } from './enterGuild';
import { leaveGuild } from './leaveGuild';

/** They show the guild itself, its members, its texts. */
const card: readonly PanelKey[] = ['PanelGang', 'PanelGangHall', 'PanelGangManage', 'PanelGangMessage'];

const { numberToLong, toNumber } = LongTools;
const now = () => numberToLong(ServerTime.getServerTime());

/** What the server sends of a guild that the player has just joined. */
interface Joined {
  day?: GangDayDTO;
  records?: GangBargainRecord[];
  boss?: GangBossDTO;
}

/**
 * Builds the record afresh, with empty parts where the server sent none. Callers run it before
 * enterGuild or welcome, so the new guild is already in place by then.
 */
function join(gang: GangDTO, { day = {}, records = [], boss = {} }: Joined, isFounder = false) {
  // With that all others forget that he has asked them, too.
  DataTemp.factionReqRecordList = [];
  const { base } = Datas.role;
  const { info } = Datas.allData.gangdata;
  // `help` and the counters in `info`, such as quitCount and buyCount, outlive a change of guild,
  // but the boss deeds start again from nothing. With joinTime set to now, DataGang.gangLimit
  // answers 'new' until the date changes.
  Datas.allData.gangdata = {
    gang,
    day,
    boss,
    records,
    help: Datas.allData.gangdata.help,
    info: { ...info, bossInfo: {} },
    role: {
      id: base.id,
      gangid: gang.id,
      type: isFounder ? 'GT_Master' : 'GT_None',
      devote: 0,
      devoteSum: 0,
      joinTime: now(),
    },
  };
  DataLocal.data.gangReadedNotice = gang.notice ?? '';
  DataLocal.save();
  GameServerSenderNew.chatList('UnionChat');
}

/** The guild's record changes, for who is in one, and so do screens. */
function change<Part extends 'gang' | 'day' | 'boss'>(
  part: Part,
  news: Partial<NonNullable<GangData[Part]>>,
  ...screens: readonly PanelKey[]
) {
  const { gangdata } = Datas.allData;
  if (!gangdata.gang) return;
  // A shallow merge: a key missing from the news keeps its old value, while one that is present
  // replaces it, even with undefined.
  gangdata[part] = { ...gangdata[part], ...news };
  screens.forEach(refreshPanel);
}

/** The player's own counters. */
function count(news: Partial<NonNullable<GangData['info']>>) {
  Datas.allData.gangdata.info = { ...Datas.allData.gangdata.info, ...news };
}

/**
 * `count` replaces bossInfo whole, so the old deeds are spread in first; otherwise a new
 * cgBossCount would wipe selfReward and the rest.
 */
function countDeeds(news: Partial<NonNullable<NonNullable<GangData['info']>['bossInfo']>>) {
  count({ bossInfo: { ...Datas.allData.gangdata.info?.bossInfo, ...news } });
}

function applied(gangid = numberToLong(0)) {
  DataTemp.factionReqRecordList.push(gangid);
  shownPanel('PanelGangApplyForJoin')?.updateOnReqBack();
  refreshPanel('PanelGangRequest');
}

/** Whoever is in the hall sees at once who comes and goes, and what becomes of whom. */
function lookRound() {
  if (shownPanel('PanelGangHall')) ask('gangRoles');
}

/**
 * Callers store the new mark first: the award screen redrawn here would otherwise still offer what
 * has just been taken.
 */
function take(rewards?: RewardDTO[]) {
  showRewards(rewards);
  refreshPanel('PanelGangAward');
  refreshPanel('PanelGangFight');
}

const markBuyer = (id?: number) => {
  const record = Datas.allData.gangdata.records?.find((each) => each.id === id);
  if (record) record.beBuy = true;
};

const master = ({ id, name }: BaseRoleDTO) => ({ masterid: id, masterName: name });

/** The guild: who is in it, what it says of itself, its shops and its boss. */
export class Hd_ServerMsgListenerGang extends ServerMsgListener {
  protected readonly handlers = {
    GangList() {
      if (!questions.isLeft('gangList')) openPanel(Datas.allData.gangdata.gang ? 'PanelGangRank' : 'PanelGangRequest');
    },

    // Coming and going

    GangCreate({ info, day, boss }) {
      if (!info) return;
      join(info, { day, boss }, true);
      enterGuild(info);
    },

    // An answer without a guild is not an admission: the request is only noted, and NotifyJoinGang
    // may bring the guild later. An error goes the same way after its message.
    GangJoin({ error, gang, gangid, ...rest }) {
      if (error) ComTipsCtrl.showErrCode(6014);
      if (error || !gang) return applied(gangid);
      join(gang, rest);
      enterGuild(gang);
    },

    GangFastJoin({ info, ...rest }) {
      if (!info) return;
      join(info, rest);
      enterGuild(info);
    },

    /** Admitted some time after he has asked: he is told, stays where he is, and finds his guild behind its tab. */
    NotifyJoinGang({ gang, ...rest }) {
      if (!gang) return;
      join(gang, rest);
      welcome(gang);
    },

    GangQuit() {
      // Only a departure of the player's own raises quitCount; the handlers for disbanding and
      // expulsion leave it alone.
      count({ quitCount: (Datas.allData.gangdata.info?.quitCount ?? 0) + 1 });
      leaveGuild(Config.Data.Lang.gangLeft);
    },
    GangDisband: () => leaveGuild(Config.Data.Lang.gangDisbanded),
    NotifyGangKickout: () => leaveGuild(Config.Data.Lang.gangKickedOut),

    // A rolenum of zero or none leaves the member count as it was. The test for a guild keeps a
    // disband notice from sending away a player who is in none.
    NotifyGang({ type, rolenum = 0 }) {
      if (rolenum > 0) change('gang', { members: rolenum }, ...card);
      if (type !== 'GN_Disband') lookRound();
      else if (Datas.allData.gangdata.gang) leaveGuild(Config.Data.Lang.gangDisbanded);
    },

    // The card of a guild

    GangQuery() {
      // gangInfoLook holds for one answer, so it must be read before it is cleared. isOpen is true
      // only for a player without a guild when that flag was not set.
      const isOpen = !Datas.gangInfoLook && !Datas.allData.gangdata.gang;
      Datas.gangInfoLook = false;
      if (!questions.isLeft('gangQuery')) openPanel('PanelGangApplyForJoin', (card) => card.setOpen(isOpen));
    },
    NotifyGangRename: ({ name }) => change('gang', { name }, ...card),
    NotifyGangClaim: ({ claim }) => change('gang', { claim }, ...card),
    NotifyGangNotice: ({ notice }) => change('gang', { notice }, ...card),
    NotifyGangWeixin: ({ weixin }) => change('gang', { masterWx: weixin }, ...card),
    NotifyGangFlag: ({ flag }) => change('gang', { flag }, 'PanelGangFlag', ...card),
    // A missing bauto counts as false here, and a missing realmId as 0 below, so that either
    // setting can go back to its zero.
    NotifyAotoJoin: ({ bauto }) => change('gang', { autoJoin: !!bauto }, 'PanelGangApplyFor'),
    NotifyMinRealmId: ({ realmId = 0 }) => change('gang', { realmId }, 'PanelGangApplyFor'),
    NotifyGangLevel: ({ level, exp }) => change('gang', { level, exp }, ...card),
    NotifyGangPower: ({ power }) => change('gang', { power }, 'PanelGang', 'PanelGangManage', 'PanelGangRank'),
    GangPowerData: ({ gangPower }) =>
      change('gang', { power: gangPower }, 'PanelGang', 'PanelGangManage', 'PanelGangRank'),

    GangFlag() {
      refreshPanel('PanelGangFlag');
      toast(Config.Data.Lang.gangFlagUse);
    },

    /** Flags that the guild has for a time: an end of −1 takes one away. */
    NotifyGangChangeFlags({ flags = [] }) {
      const { gang } = Datas.allData.gangdata;
      if (!gang) return log.warn('no gang');
      // With flags 3 and 5 owned, news of 3 ending at −1 and of 7 ending at 900 leaves 5 and 7. An
      // end of zero is passed over and changes nothing.
      let owned = gang.flags ?? [];
      for (const flag of flags) {
        const end = toNumber(flag.expireTime);
        if (!end) continue;
        // Dropping the old entry first keeps a renewed flag from being listed twice. As filter
        // makes a new array, the push below does not touch the stored one.
        owned = owned.filter(({ tplId }) => tplId !== flag.tplId);
        if (end > 0) owned.push(flag);
      }
      change('gang', { flags: owned }, 'PanelGangFlag');
    },

    // Members

    GangRoles() {
      refreshPanel('PanelGangHall');
      refreshPanel('PanelGangEdit');
    },

    GangAppoint({ error, gangDutyType = 0, roleid }) {
      const duty = decodeGangDutyType[gangDutyType];
      if (error) return refuseDuty(error, duty);
      const roles = ProtoData.instance.gangRoles?.roles ?? [];
      const member = roles.find(({ data }) => data?.id === roleid);
      if (member) member.ganginfo = { ...member.ganginfo, type: duty };
      // Mastership is handed over, not shared: the guild's card gets the new name, and the player
      // loses the rank both in the list and in his own role, which DataGang.isMaster reads.
      if (member && duty === 'GT_Master') {
        change('gang', master(member.data!));
        const own = roles.find(({ data }) => data?.id === Datas.role.base.id);
        if (own) own.ganginfo = { ...own.ganginfo, type: 'GT_None' };
        if (Datas.allData.gangdata.role) Datas.allData.gangdata.role.type = 'GT_None';
        toast(Config.Data.Lang.gangGuildLeaderAssignmentSuccess);
      }
      // `expelled` is declared further down the module; that works because it is read only when a
      // message arrives, after loading.
      if (member && gangDutyType === expelled) roles.splice(roles.indexOf(member), 1);
      if (duty === 'GT_Master') PanelManager.disposePanelByKey('PanelGangEdit');
      else refreshPanel('PanelGangEdit');
      card.forEach(refreshPanel);
    },

    // The other side of GangAppoint: here it is the player's own duty that has changed. Expulsion
    // returns early, before the role or the screens are touched.
    NotifyGangAppoint({ gangDutyType = 0 }) {
      if (gangDutyType === expelled) return leaveGuild(Config.Data.Lang.gangKickedOut, false);
      const { role } = Datas.allData.gangdata;
      const duty = decodeGangDutyType[gangDutyType];
      if (role) role.type = duty;
      if (role?.type === 'GT_Master') {
        change('gang', master(Datas.role.base));
        PanelManager.disposePanelByKey('PanelGangEdit');
      }
      card.forEach(refreshPanel);
      lookRound();
    },

    /** Home asks, too, for its dot: only who wants the list sees it. */
    GangAskList: () => shownPanel('PanelGangApplyFor')?.updateList(),

    GangReplyJoin({ replyType }) {
      const { day } = Datas.allData.gangdata;
      if (replyType === 1) change('day', { dayJoin: (day?.dayJoin ?? 0) + 1 }, 'PanelGang');
      calls.guild?.askApplicants();
    },

    GangNews: () => present('PanelGangNews', 'PanelGangMessage'),

    // Shops, tasks, help

    GangShopBargain({ bargainAmount = 0 }) {
      count({ lastBargainTime: now() });
      toast(StrExt.replacePlaceholder(Config.Data.Lang.gangDisPriceTip, [bargainAmount]));
    },

    NotifyGangShopBargain({ shopPrice = 0, record }) {
      const { gangdata } = Datas.allData;
      // DataGang.gangSecretCanCtrl looks for the player's id among these records, so once his own
      // entry is in, the shop waits for him only while he has bought nothing and the price is
      // below 1.
      if (record) gangdata.records = [...(gangdata.records ?? []), record];
      change('day', { shopPrice }, 'PanelGangSecretShop');
    },

    GangShopBuy({ items }) {
      markBuyer(Datas.role.base.id);
      count({ buyCount: (Datas.allData.gangdata.info?.buyCount ?? 0) + 1 });
      showItems(items);
      refreshPanel('PanelGangSecretShop');
    },

    NotifyGangBargainBuy({ roleid }) {
      markBuyer(roleid);
      refreshPanel('PanelGangSecretShop');
    },

    GangUnBargainRoles: () => present('PanelGangNotJoin', 'PanelGangSecretShop'),

    /** A new day takes the place of the old one: what the server leaves out is zero again. */
    GangDayReset({ day, boss }) {
      const { gangdata } = Datas.allData;
      if (!gangdata.gang) return;
      // Replaced, not merged: after a day with dayJoin at 4, a message that omits it must read as
      // 0, and a merge would keep the 4.
      if (day) gangdata.day = day;
      if (boss) gangdata.boss = boss;
      for (const key of ['PanelGangSecretShop', 'PanelGangTask', 'PanelGangAward', 'PanelGangFight'] as const)
        refreshPanel(key);
      shownPanel('PanelGangApplyFor')?.updateList();
    },

    NotifyGangActiveCoin: ({ activeCoin = 0 }) => change('day', { activeCoin }, 'PanelGangTask'),

    GangHelpOpen({ help }) {
      Datas.allData.gangdata.help = help;
      refreshPanel('PanelForgeDesk');
    },

    // The boss

    GangBossInspire() {
      countDeeds({ inspireBoss: (Datas.allData.gangdata.info?.bossInfo?.inspireBoss ?? 0) + 1 });
      refreshPanel('PanelGangFight');
    },

    NotifyGangBossInspire: ({ inspire = 0, inspireExpiredTime }) =>
      change('boss', { inspire, inspireExpiredTime }, 'PanelGangFight'),

    GangBossInspireList: () => present('PanelGangFightInspire', 'PanelGangFight'),

    GangBossChallenge({ battle, damage }) {
      countDeeds({ selfDamage: damage, cgBossCount: (Datas.allData.gangdata.info?.bossInfo?.cgBossCount ?? 0) + 1 });
      const text = [Config.Data.Lang.gangBossFightHarm, CnTools.formatNum(toNumber(damage))] as const;
      if (battle) calls.fight?.show(battle, { colours: 3, text, showDefeat: (leave) => leave() });
      refreshPanel('PanelGangFight');
    },

    // SelfReward is a mark, not an amount: awards with ids up to it count as taken. GangReward
    // below works alike for the guild's awards.
    GangBossSelfDamageReward({ rewards, SelfReward = 0 }) {
      countDeeds({ selfReward: SelfReward });
      take(rewards);
    },

    GangBossChallengeReward({ rewards, GangReward = 0 }) {
      countDeeds({ gangReward: GangReward });
      take(rewards);
    },

    GangBossAttackList({ records = [] }) {
      // Highest score first, ranks from 1: scores 30, 90 and 50 get ranks 3, 1 and 2. Equal scores
      // keep the order in which they came and get successive ranks.
      records.sort((a, b) => toNumber(b.score) - toNumber(a.score));
      for (const [i, record] of records.entries()) record.rank = i + 1;
      ProtoData.instance.gangBossAttackList = { records };
      present('PanelGangFightRank', 'PanelGangFight');
    },

    /** Zero is not sent: then the beast is beaten. */
    NotifyGangBossHp({ bossHp = numberToLong(0) }) {
      // The default matters to DataGang.gangDamage, which takes a missing bossHp for no damage at
      // all, the opposite of a beaten boss.
      change('boss', { bossHp }, 'PanelGangFight');
      // showRows rather than update, which would throw an open award list back to its top at each
      // blow.
      shownPanel('PanelGangAward')?.showRows();
    },
  } satisfies Handlers;
}

/** In place of a duty. */
const expelled = -1;

/**
 * Only error 6026 is explained, and only for the two duties with a contribution threshold: if the
 * leader's were 5000, a refused GT_Master would show 5000. Other refusals get no message from
 * here.
 */
function refuseDuty(error: number, duty?: string) {
  const { gangDeputyLeaderAccuContribution, gangLeaderAccuContribution } = Config.Data.ConstServer;
  const needed = { GT_Assistant: gangDeputyLeaderAccuContribution, GT_Master: gangLeaderAccuContribution }[duty ?? ''];
  if (error === 6026 && needed) toast(StrExt.replacePlaceholder(Config.Data.Lang.gangAccuContribution, [needed]));
}
