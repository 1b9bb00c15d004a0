import { LongTools } from '../src/app/LongTools';
import { complete } from '../src/data/complete';
import { neutral } from '../src/data/neutral';
import type * as Proto from '../src/proto/server';
import { Config } from './tables';
import { type Account, areas, type World } from './world';

export const long = LongTools.numberToLong;
export const number = LongTools.toNumber;

/** Login codes whose roles may give commands. Only on a developer's own machine that is enough. */
const developers = /^(gm|rich)/;
/** What a new role is called. Nobody else can take such a name. */
export const firstName = (id: number) => `铁匠${id}`;
export const isFirstName = (name: string) => /^铁匠\d+$/.test(name);
/** Group of the main line in the table `Task`. */
const mainLine = 1;

/**
 * A role with all it has, in the form in which the client hears of it: `player.allinfo.equips`, `player.role.base.level`.
 * What only the server knows of a feature is in a `store`.
 */
export class Player {
  readonly main = complete({} as Proto.GamerMain, neutral.roleBase);
  readonly role = complete({} as Proto.RoleDTO, neutral.role);
  readonly allinfo = complete({} as Proto.AllInfoDTO, neutral.allData);
  readonly numberRecord = complete({} as Proto.NumberRecord, neutral.numRecord);
  readonly timeRecord: Proto.TimeRecord = {};
  readonly paymentInfo = complete({} as Proto.PaymentInfo, neutral.paymentInfo);
  readonly ShopInfo: Proto.IntKvDTO[] = [];
  readonly BankRecord = complete({} as Proto.BankDTO, neutral.bankInfo);
  readonly Exercise = complete({} as Proto.ExerciseDTO, neutral.exerciseInfo);
  readonly TriggerInfo = complete({} as Proto.TriggerDTO, neutral.TriggerInfo);
  readonly Bounty = complete({} as Proto.BountyDTO, neutral.TongJiLingInfo);
  settings: Proto.GamerSettings = {};

  /** Seconds since 1970. */
  lastLogin: number;
  /** When he has left the game last. */
  lastSeen: number;
  /** To the client that plays this role now, if there is one. */
  send?: (message: Proto.S2C) => void;
  hangUp?: () => void;
  /** The client has the role's data, and hears what happens. */
  isInGame = false;
  /** What the client has not been sent yet: items first, then the rest. */
  readonly changedItems = new Set<number>();
  readonly news: Proto.S2C[] = [];

  get serverName() {
    return (areas.find(({ id }) => id === this.main.lsid) ?? areas[0]).name;
  }

  constructor(
    readonly world: World,
    readonly account: Account,
    readonly id: number,
    lsid: number,
    /** Row type of its looks in the table `CharacterImage`. */
    body: number,
    /** For trying things out: has come far, has plenty, and every feature is open. */
    readonly isRich: boolean,
  ) {
    this.lastLogin = this.lastSeen = world.now();
    const now = long(this.lastLogin);
    const name = firstName(id);
    const { id: realmId, minLevel: level } = Config.Data.RealmTable[isRich ? 3 : 0];
    Object.assign(this.main, { id, uid: `${account.uid}`, lsid, name, level, create: now, skinBase: body, realmId });
    this.main.isGmUser = Number(developers.test(account.code));
    Object.assign(this.role.base, { id, name, level, realmId });
    this.role.mainTask = { taskId: Config.getTask_group(mainLine)[0]?.id };
    this.allinfo.skin.base = body;
    this.timeRecord.createTime = now;
  }

  get loginData(): Proto.GamerLoginGetDataS2C {
    const { role, allinfo, numberRecord, timeRecord, paymentInfo, settings, world } = this;
    const { ShopInfo, BankRecord, Exercise, TriggerInfo, Bounty } = this;
    const stores = { ShopInfo, BankRecord, Exercise, TriggerInfo, Bounty };
    const records = { role, allinfo, numberRecord, timeRecord, paymentInfo, settings };
    return { ...records, ...stores, ...timeOf(world), startServer: long(world.openedAt) };
  }
}

/** What the clock of the client is set by. */
export const timeOf = (world: World) => ({
  time: { timestamp: long(world.now()) },
  points: world.points.map(({ id, last, next }) => ({ id, lastrefresh: long(last), nextrefresh: long(next) })),
});
