/**
 * What comes and goes in this world: contests, festivals, turns of the week. A handler asks
 * `events(player.world).lionKing.stage`; developers lead an event into any of its stages.
 */
import { decodeDivineType, type S2C } from '../src/proto/server';
import { followAlley, infoOf } from './alley';
import { followFights } from './areaFights';
import { enterStage as enterGambling, followBets, isIn as isAtBets } from './gambling';
import { Config, fail, long, type Player, push, store, type World } from './game';
import { divineOf } from './handlers/divination';
import { beginLinMo, beginVirtues } from './handlers/events';
import { enterStage, followSeason, isAdmitted } from './southGate';
import { areas, weekdayOf } from './world';

interface Kind {
  name: string;
  /** Their names, by number; 0 is the rest between two runs. */
  stages: readonly string[];
  /** Brings the event into the player's records, and returns the messages for his client. */
  newsOf?(player: Player, event: GameEvent): S2C | S2C[];
  /** Leaves nothing of the last run in the player's records. */
  begin?(player: Player): void;
  /** Cannot be held at the same time. */
  rival?: string;
  /** Whose row of `ActivityList` says from which level on players take part; others get no prizes of their guild. */
  activity?: keyof typeof Config.Data.ConstActivityId;
  /** When its stages end, where a table says that. Nobody starts such an event: the clock is set to it. */
  dates?(world: World): readonly number[];
}

/** How long a stage lasts, in seconds, unless somebody wants it otherwise. */
export const usualStage = 3600;

/** One event. The clock leads it from stage to stage, and home after the last one. */
class GameEvent {
  /** The stage that the players know of. */
  told = 0;
  private toldRun = 0;
  /** How often it has begun. Whoever sets its stage by hand stays in the same run, until it rests. */
  run = 0;
  private set: readonly number[] = [];
  /** What the calendar last began. */
  private held = 0;

  constructor(
    private readonly world: World,
    readonly name: EventName,
    readonly kind: Kind,
  ) {}

  /** When each stage ends, from 0 on, in seconds since 1970. Empty: it is not held. */
  get ends() {
    return this.kind.dates?.(this.world) ?? this.set;
  }
  get stage() {
    return Math.max(
      0,
      this.ends.findIndex((end) => end > this.world.now()),
    );
  }
  get isOpen() {
    return this.stage > 0;
  }
  /** Tells one run from the next. */
  get start() {
    return this.ends[0] ?? 0;
  }
  get end() {
    return this.ends.at(-1) ?? 0;
  }
  get stageEnd() {
    return this.ends[this.stage] ?? 0;
  }

  /** Begins a stage now. It takes so many seconds, and so do all others. */
  enter(stage: number, seconds = usualStage) {
    const { kind, world, ends } = this;
    if (kind.dates) return world.setClock(stage ? ends[stage - 1] + 1 : this.isOpen ? this.end : world.now());
    const rival = events(world)[kind.rival as EventName] as GameEvent | undefined;
    if (stage && rival?.isOpen) rival.enter(0);
    if (stage && !this.isOpen) this.run++;
    const start = world.now() + (1 - stage) * seconds;
    this.set = stage ? kind.stages.map((_, i) => start + i * seconds) : [];
    this.announce();
  }

  /** Begins by the calendar, once, unless it is on already. */
  hold(ends: readonly number[]) {
    if (this.held === ends[0]) return;
    this.held = ends[0];
    if (this.isOpen) return;
    // The run before may end in the very second in which this one begins.
    if (!this.isTold) this.announce();
    this.run++;
    this.set = ends;
  }

  /** The players know how it stands. */
  get isTold() {
    return this.stage === this.told && !this.isNew;
  }
  private get isNew() {
    return this.isOpen && this.toldRun !== this.run;
  }

  /** Tells all players, also those who are away. */
  announce() {
    const { isNew, isOpen, told } = this;
    // Whoever ends it by hand wants no prizes.
    const isSettled = told > 0 && !isNew && this.ends.length > 0;
    // First of all: what fails below is not tried again each second.
    this.told = this.stage;
    if (isNew) this.toldRun = this.run;
    const activity = this.kind.activity && Config.getActivityList(Config.Data.ConstActivityId[this.kind.activity]);
    if (isSettled)
      for (const player of this.world.players.values())
        if (player.role.base.level >= (activity?.showLevel ?? 0)) this.world.over(player, this.name, !isOpen);
    for (const player of this.world.players.values()) {
      if (isNew) this.kind.begin?.(player);
      for (const message of [this.kind.newsOf?.(player, this) ?? []].flat()) push(player, message);
    }
  }
}

const onOff = ['未开', '进行中'];
/** Three rounds of a contest between servers, each after a pause. */
const rounds = ['备战一', '战一', '备战二', '战二', '备战三', '战三', '领奖'];

/** How most events are told. */
const span = ({ stage, isOpen, start, end, stageEnd }: GameEvent) => ({
  stage,
  isOpen,
  startTime: long(start),
  endTime: long(end),
  stageEndTime: long(stageEnd),
});
const serverName = areas.map(({ name }) => name);

const chessWar = (name: string, activityType: number, rival: string): Kind => ({
  name,
  rival,
  activity: 'ChessWar',
  stages: ['未开', '报名', ...rounds],
  newsOf({ allinfo }, { stage, isOpen, stageEnd }) {
    // Until the guilds are called up nobody has a part in it.
    allinfo.chessWarInfo = { ...(stage > 1 && allinfo.chessWarInfo), isOpen, stage, activityType };
    const { fightCount, personalRecord, gangRecord } = allinfo.chessWarInfo;
    const records = { fightCount, personalRecord, gangRecord };
    return { notifyChessWar: { stageId: stage, activityType, applicationEndTime: long(stageEnd), ...records } };
  },
});

const activity = (name: string, activityType: 'ZHAOSHI' | 'MOLI' | 'LINMO'): Kind => ({
  name,
  stages: onOff,
  newsOf({ allinfo }, { isOpen, end }) {
    const activityIsOpen = { activityType, isOpen, endTime: long(end) };
    const others = allinfo.activityIsOpen?.filter((each) => each.activityType !== activityType) ?? [];
    allinfo.activityIsOpen = [...others, activityIsOpen];
    return { activityServerInfoNotify: { activityIsOpen } };
  },
});

const dayAfter = (day: number, days: number) =>
  new Date(day * 1000).setDate(new Date(day * 1000).getDate() + days) / 1000;
/** The beginning of a day that a table gives as year, month and day. */
export const midnight = ([year, month, day]: readonly number[]) => new Date(year, month - 1, day).getTime() / 1000;

/** From the opening of the server on, as long as the row says. */
const firstDays = ({ openedAt }: World, activity: number) => [
  openedAt,
  dayAfter(openedAt, Config.getActivityList(activity)!.stopServerOpenDay),
];

const kinds = {
  lionKing: {
    name: '狮王争霸',
    activity: 'ShiWang',
    stages: ['未开', '资格确认', ...rounds],
    newsOf({ allinfo }, event) {
      const serverInfo = { ...span(event), serverName, timeList: event.ends.map(long) };
      allinfo.lionKingServerInfo = serverInfo;
      return { lionKingServerInfoNotify: { serverInfo } };
    },
  },
  chessWarFirst: chessWar('珍珑棋局 · 本服', 1, 'chessWar'),
  chessWar: chessWar('珍珑棋局 · 跨服', 2, 'chessWarFirst'),
  tongRenXiang: {
    name: '铜人巷',
    activity: 'BronzeMen',
    stages: ['未开', '组队', '即将开始', '闯巷一', '休整一', '闯巷二', '休整二', '闯巷三', '领奖'],
    newsOf(player, event) {
      const serverInfo = { ...span(event), serverName };
      player.allinfo.tongRenXiangServerInfo = serverInfo;
      followAlley(player.world, event);
      return {
        tongRenXiangServerInfoNotify: { serverInfo },
        tongRenXiangPlayerInfoNotify: { playerInfo: infoOf(player) },
        tongRenXiangNotifyMark: { marks: player.allinfo.tongRenXiangTeamInfo?.helpList },
      };
    },
  },
  cricketGambling: {
    name: '促织博戏',
    activity: 'CricketFight',
    stages: ['未开', '报名', '备战', '博戏', '领奖', '结算'],
    newsOf(player, event) {
      const [, , from = 0, to = 0] = event.ends;
      followBets(player.world, event.run, from, to);
      const serverInfo = { ...span(event), serverName, isJoin: isAtBets(player) };
      player.allinfo.cricketGamblingServerInfo = serverInfo;
      return { notifyCricketGamblingInfo: { serverInfo, playerInfo: enterGambling(player, event.stage) } };
    },
  },
  southGate: {
    name: '南门秋兴',
    stages: ['未开', '资格确认', '分组', '秋兴', '结算', '休赛'],
    newsOf(player, event) {
      const { allinfo } = player;
      const info = { ...span(event), isJoin: isAdmitted(player, event.stage) };
      followSeason(player.world, event.stage, event.ends);
      allinfo.cricketServerSouthGateInfo = info;
      const cricketSouthGateMatchInfo = enterStage(player, event.stage);
      return { cricketSouthGateNotifyServerInfo: { cricketServerSouthGateInfo: info, cricketSouthGateMatchInfo } };
    },
  },
  /** Between its fights of the areas people hunt for bounties, and take the reward of the last fights. */
  bounty: {
    name: '通缉令',
    stages: ['悬赏时刻', '切磋时刻'],
    newsOf(player, event) {
      const { Bounty } = player;
      const { isOpen } = event;
      Bounty.bountyState = isOpen ? 2 : 1;
      Bounty.rank = followFights(player, event);
      if (isOpen) Object.assign(Bounty, { openFight: Bounty.openFight! + 1, atkCount: 0, weekendAwarded: 0 });
      const { bountyState, rank: bountyRank } = Bounty;
      // First the state: what belongs to the one before closes.
      return [
        { dataResetNotify: { resetType: 'DataResetBounty', bountyData: { bountyState, bountyRank } } },
        { notifyBountyInfo: { info: Bounty } },
      ];
    },
  },
  zhaoShi: activity('开坛授业', 'ZHAOSHI'),
  moLi: activity('灵洞考验', 'MOLI'),
  linMo: { ...activity('临摹领悟', 'LINMO'), begin: beginLinMo },
  /** Each stage is the time of another kind of arts. */
  divine: {
    name: '占卜',
    stages: ['未开', '剑法', '绝技', '内功', '身法'],
    newsOf(player, { stage, ends }) {
      const { allinfo } = player;
      const [startTime, endTime] = [ends[stage - 1] ?? 0, ends[stage] ?? 0].map(long);
      const divine = stage ? { eventType: decodeDivineType[stage], startTime, endTime } : undefined;
      allinfo.divine = divine;
      if (divine) divineOf(player);
      return { dataResetNotify: { resetType: 'DataResetDivine', divineData: { divine } } };
    },
  },
  /** A stage is the `QiYaoType` that is on, the last one has them all. Clients ask for them when they hear of a change. */
  qiYao: {
    name: '七曜宝阁',
    stages: ['未开', '宝阁', '剑法', '绝技', '内功', '身法', '促织', '齐开'],
    newsOf: () => ({ newQiYaoEventUpdateNotify: {} }),
  },
  /** No message of its own tells when it ends. */
  cricketVirtues: {
    name: '促织武德',
    stages: ['平日', '限时'],
    begin: beginVirtues,
    newsOf(player, { isOpen, end }) {
      player.allinfo.CricketVirtuesEndTime = isOpen ? long(end) : undefined;
      return { loginGetData: player.loginData };
    },
  },
  openServer: {
    name: '开服庆典',
    stages: ['已过', '头七日'],
    dates: (world) => firstDays(world, 30020),
  },
  /** Gifts for all payments together. */
  payments: {
    name: '累充豪礼',
    stages: ['已过', '头十四日'],
    dates: (world) => firstDays(world, 20080),
  },
  gangBoss: {
    name: '帮会挑战',
    stages: ['未到', '进行中'],
    /** Of today or of the next day that has one. */
    dates(world) {
      const { gangChallengeOpenWeekDay: weekdays, gangChallengeOpenDayTime: times } = Config.Data.ConstServer;
      const day = Array.from({ length: 8 }, (_, i) => dayAfter(world.today, i)).find(
        (day) => weekdays.includes(weekdayOf(day)) && day + times[1] > world.now(),
      );
      return day ? times.map((time) => day + time) : [];
    },
  },
  midAutumn: {
    name: '秋月江湖',
    stages: ['平日', '节中', '末日'],
    dates() {
      const { startYmd, endYmd } = Config.Data.ZhongQiu2024;
      const last = midnight(endYmd);
      return [midnight(startYmd), last, dayAfter(last, 1) - 1];
    },
  },
  springFestival: {
    name: '新春签到',
    stages: ['平日', '节中'],
    dates() {
      const days = Config.Data.Activity2025ChunJie.map(({ signTime }) => midnight(signTime));
      return days.length ? [days[0], dayAfter(days.at(-1)!, 1) - 1] : [];
    },
  },
} satisfies Record<string, Kind>;

export type EventName = keyof typeof kinds;

export const events = store(
  (world: World) =>
    Object.fromEntries(
      Object.entries(kinds).map(([name, kind]) => [name, new GameEvent(world, name as EventName, kind)]),
    ) as Record<EventName, GameEvent>,
);

/**
 * So long players have enough to do without events. What goes on then is left out to its end; only crickets are looked
 * for from the next day on, as their sign at home says.
 */
const firstWeek = 7 * 86_400;

/**
 * Hours of the stages of a contest: names are taken from the evening before, rounds fought at noon, in the afternoon and
 * in the evening, and prizes wait until the next day is over.
 */
const threeRounds = [16, 2, 2, 2, 2, 2, 2, 26];

/** When events come by themselves: days after Monday, the hour, and how many hours each stage takes. */
const calendar: Partial<Record<EventName, readonly [days: number, hour: number, hours: number | readonly number[]]>> = {
  qiYao: [0, 0, 24],
  moLi: [0, 0, 72],
  // The tasks of both take more fights than a day has.
  cricketGambling: [0, 4, [4, 4, 126, 24, 6]],
  southGate: [0, 10, [10, 4, 120, 10, 10]],
  chessWar: [0, 18, threeRounds],
  // Its tasks are those of a day.
  divine: [0, 0, 24],
  cricketVirtues: [1, 0, 48],
  tongRenXiang: [2, 18, threeRounds],
  linMo: [3, 0, 48],
  zhaoShi: [4, 18, 54],
  lionKing: [4, 18, threeRounds],
  // As all signs of it say, until the day is over.
  bounty: [6, 0, 24],
};

function followCalendar(world: World) {
  for (const [name, [days, at, hours]] of Object.entries(calendar)) {
    const event = events(world)[name as EventName];
    const hoursAfterMonday = [days * 24 + at];
    for (const i of event.kind.stages.slice(1).keys())
      hoursAfterMonday.push(hoursAfterMonday[i] + (typeof hours === 'number' ? hours : hours[i]));
    // By the clock on the wall, also in weeks in which summer time begins or ends.
    const ends = hoursAfterMonday.map((hours) => new Date(world.monday * 1000).setHours(hours) / 1000);
    if (name === 'cricketVirtues') ends[0] = Math.max(ends[0], world.openedAt + firstWeek);
    const isNow = ends[0] <= world.now() && world.now() < ends.at(-1)!;
    if (isNow && ends[0] >= world.openedAt + firstWeek) event.hold(ends);
  }
}

/** Tells of every event that the clock has led on. */
export function followEvents(world: World) {
  followCalendar(world);
  for (const event of Object.values(events(world))) if (!event.isTold) event.announce();
}

/** A new player hears of what is going on. */
export function joinEvents(player: Player) {
  for (const event of Object.values(events(player.world))) if (event.isOpen) event.kind.newsOf?.(player, event);
}

/** Refuses what belongs to an event that is not on. */
export const mustBeHeld = ({ allinfo }: Player, event: 'ZHAOSHI' | 'MOLI') =>
  allinfo.activityIsOpen?.some(({ activityType, isOpen }) => activityType === event && isOpen) ||
  fail('ErrSundryUnOpen');
