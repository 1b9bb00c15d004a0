/*
 * Plays the game for one player by calling the server's handlers directly, and keeps account of
 * the time and goods that this takes. `ask` is the common way: it swallows refusals, moves the
 * world's clock and enters changed items in `flow`. The other methods can therefore just try
 * things and loop until the server says no. `visit` does the daily work once, then repeats rounds
 * of exercise, forging, collecting, learning and fighting until a round gets nothing done or the
 * time is up. `lost` is emptied at each visit, while `held`, `flow` and `seen` carry over.
 */
import { type Handlers, number, type Player } from '../standin/game';
import { Config } from '../standin/tables';

/** Seconds that a deed takes him, with the look at what has come of it. */
export const pace = {
  exercise: 1.6,
  forging: 3,
  battle: 25,
  routine: 10,
  draw: 5,
  tap: 2.5,
  breakthrough: 15,
  newDoor: 60,
  video: 30,
};

export const items = {
  silver: 4010010,
  ingots: 4010020,
  rings: 4010170,
  pills: 4020030,
  charcoal: 4020010,
  letters: 4020250,
  grass: 4020410,
  /** For refining. */
  paper: 4020700,
};
const { silver, ingots, rings, pills, charcoal, letters, grass, paper } = items;
/** Rows of the shop: for ingots, the first the most wanted, and for silver. */
const goods = {
  pills: 100010010,
  paper: 100010040,
  token: 100010170,
  charcoal: 100010020,
  letter: 100010070,
  grass: 100010090,
};
const forSilver = { paper: 100010045, powder: 100010210 };
/** Stones that are not cracked open become star iron. */
const ironForStones = 100010055;
const [stones, price] = [4020040, 40];
/** Paper for a star of all places. */
const enough = 60;
/** What he keeps for a good offer. */
const reserve = { ingots: 300, silver: 100_000 };
/** Row of `sysOpen`. */
const spring = 1000450;
/** Who has lost tries again at his next visit, or when he is so much stronger. */
const hope = 1.04;
const day = 86_400;

type Name = keyof Handlers;
/**
 * A handler may be absent from the type, hence `NonNullable`; it takes the player first and the
 * request second.
 */
type Reply<N extends Name> = ReturnType<NonNullable<Handlers[N]>>;
type Request<N extends Name> = Parameters<NonNullable<Handlers[N]>>[1];

/** Fights against monsters, each the next of a ladder. Those in `pace.battle` are watched, all others skipped. */
export type Ladder =
  'attackStage' | 'attackHardStage' | 'taoistAttack' | 'swordChallenge' | 'pickStarAttack' | 'yueYaSpringFight';

/** Somebody who does all that a sensible player would do, as the server allows it. */
export class Visitor {
  /** Seconds that he has played. */
  spent = 0;
  /** What came from and went to where, by item and request. */
  readonly flow = new Map<number, Map<string, number>>();
  /**
   * What he had of each item at the last `count`, from which the next change is reckoned.
   */
  private readonly held = new Map<number, number>();
  /**
   * The power with which he lost on each ladder during this visit.
   */
  private readonly lost = new Map<string, number>();
  /**
   * Names that `novelties` has already told; none is ever taken out.
   */
  private readonly seen = new Set<string>();
  /**
   * Goes up with each chest that offers a choice, so that `unpack` takes the choices in turn.
   */
  private turn = 0;

  constructor(readonly player: Player) {}

  get level() {
    return this.player.role.base.level;
  }
  get power() {
    return number(this.player.role.base.power);
  }
  get stage() {
    // The place in the table, counted from 1. An id that is not in it gives 0, for which
    // `novelties` lists no stages.
    return Config.Data.Level.findIndex(({ id }) => id === this.player.allinfo.stage.stageId) + 1;
  }
  get eliteStage() {
    return Config.Data.LevelJingYing.findIndex(({ id }) => id === this.player.allinfo.stage.hardStageId) + 1;
  }
  has(item: number) {
    // Looked up anew at each call, so loops see what the last request has left.
    return number(this.player.allinfo.items.find(({ tplId }) => tplId === item)?.count);
  }

  /** Asks the server; nothing when it refuses. Only what is granted takes time. */
  ask<N extends Name>(name: N, request = {} as Request<N>, seconds = pace.tap): Reply<N> | undefined {
    const { player } = this;
    try {
      // Called in the same process, with no network between. The cast is needed because the type
      // of the handler depends on `N`.
      const reply = (player.world.handlers[name] as (player: Player, request: object) => Reply<N>)(player, request);
      // Only after the handler has returned: a refusal leaves the clock alone, and the handler
      // still sees the time before the deed.
      this.pass(seconds);
      // Counting after each granted request is what ties a change to the name of its cause.
      this.count(name);
      return reply;
    } catch (error) {
      // The server's refusals carry a `code`; an error without one is passed on. After a refusal
      // the method ends without a value, so callers can take a truthy reply as granted.
      if ((error as { code?: number }).code === undefined) throw error;
    }
  }

  /** Writes down what has come and gone. */
  count(name: string) {
    for (const { tplId, count } of this.player.allinfo.items) {
      const now = number(count);
      // With 300 held and 250 now, -50 is entered under this request.
      const more = now - (this.held.get(tplId!) ?? 0);
      if (!more) continue;
      this.held.set(tplId!, now);
      const flow = this.flow.get(tplId!) ?? new Map<string, number>();
      // Adds to what the same request brought before: 100 and then 40 are kept as 140.
      this.flow.set(tplId!, flow.set(name, (flow.get(name) ?? 0) + more));
    }
  }

  private pass(seconds: number) {
    // The world's clock moves in whole seconds, and the fraction stays in `spent`. Three blows of
    // 1.6 s move it by 1, 2 and 1, together 4 of the 4.8 s; rounding each one down by itself would
    // give 3.
    const before = Math.floor(this.spent);
    this.spent += seconds;
    this.player.world.ahead += Math.floor(this.spent) - before;
  }

  /** Fights, unless he has lost there and is hardly stronger since. Tells whether he has won. */
  private fight(name: Ladder) {
    // Gives undefined, which ends the loops that fight on while he wins.
    if (this.isStuckAt(name)) return;
    // Taken before the fight, so that a loss is remembered with the power that was not enough.
    const { power } = this;
    // The two ladders whose names start with `attack` are the watched ones.
    const reply = this.ask(name, {}, name.startsWith('attack') ? pace.battle : pace.routine);
    // A refusal is no loss: without a reply nothing is remembered.
    if (reply && !reply.battle?.win) this.lost.set(name, power);
    return reply?.battle?.win;
  }
  /**
   * After a loss at 1000 he tries again from 1040 on. Where he has not lost, the bound is 0 and he
   * is not stuck.
   */
  isStuckAt = (name: Ladder) => this.power < hope * (this.lost.get(name) ?? 0);

  private meets(limits: readonly (readonly number[])[]) {
    const { base } = this.player.role;
    // The kinds of limit that are known here: 1 is his level, 2 his realm, 9 his stage. Another
    // kind finds undefined, and the comparison keeps the door shut.
    const heights: Record<number, number> = { 1: base.level, 2: base.realmId, 9: this.player.allinfo.stage.stageId! };
    // All limits must hold; an empty list counts as open.
    return limits.every(([kind, need]) => heights[kind] >= need);
  }
  private isOpenId = (id: number) => this.meets(Config.getsysOpen(id)!.limit);
  private isOpen = (door: keyof typeof Config.Data.ConstSysOpenId) => this.isOpenId(Config.Data.ConstSysOpenId[door]);

  /** The next door, and the level behind which it stands. */
  get nextDoor() {
    // Looks at the first limit of a door alone, and only if it is a level. A door whose first
    // limit is a realm or a stage is not named.
    const closed = Config.Data.sysOpen.filter(({ limit: [[kind, need]] }) => kind === 1 && need > this.level);
    // `filter` has made a new array, so sorting it leaves the table as it is.
    const [next] = closed.sort((one, other) => one.limit[0][1] - other.limit[0][1]);
    return next && `${doorName(next)} at level ${next.limit[0][1]}`;
  }

  /** What he has reached for the first time since the last look, and the doors that have opened: he looks around behind each. */
  novelties() {
    const { allinfo, role } = this.player;
    const doors = Config.Data.sysOpen.filter(({ limit }) => this.meets(limit)).map(doorName);
    const reached = [
      ...Config.Data.Level.slice(0, this.stage).map(({ sceneName }) => sceneName),
      ...Config.Data.LevelJingYing.slice(0, this.eliteStage).map(({ name }) => name),
      ...Config.Data.RealmTable.filter(({ id }) => id > 1010 && id <= role.base.realmId).map((row) => row.bigRealmName),
      ...allinfo.skill.skills.map(({ tplId }) => Config.getKungFu(tplId!)!.name),
      ...allinfo.userCricketInfo.map(({ cricketId }) => Config.getCricket(cricketId!)!.name),
      ...allinfo.books.filter(({ level }) => level).map(({ id }) => Config.getFriends(id!)!.name),
      ...(allinfo.appellationList?.appellationList ?? []).map(({ id }) => Config.getAppellationList(id!)!.name),
    ];
    // `add` gives back the set, which is truthy, so one expression both asks and remembers. A name
    // that comes twice, as when stages share a scene, passes once.
    const isNew = (name: string) => !this.seen.has(name) && this.seen.add(name);
    // Filtered before `reached`, so a name that is in both lists counts as a door.
    const opened = doors.filter(isNew);
    // Only doors take time, a minute each; the rest is just told.
    this.pass(pace.newDoor * opened.length);
    return [...opened, ...reached.filter(isNew)];
  }

  /** Draws what tasks of these groups bring, and watches the videos that some ask for. */
  finishTasks(...groups: number[]) {
    for (const { group, tasks = [] } of this.player.allinfo.taskLists) {
      if (!groups.includes(group!)) continue;
      for (const { taskId, drawed } of tasks) {
        if (drawed) continue;
        // Must come before the commit, which can succeed only for a completed task.
        if (Config.getTask(taskId!)!.type === 999) this.ask('specifyTaskCompletion', { taskId: [taskId!] }, pace.video);
        // Tried for unfinished tasks too; the refusal costs nothing.
        this.ask('groupTaskCommit', { group, taskIds: [taskId!] });
      }
    }
  }

  /** Everything that lies ready: letters, tasks, signs, gifts of the day. */
  private collect() {
    const { player, level } = this;
    const { allinfo, role } = player;
    // Called without `ask`: reading the list takes no time and enters nothing in `flow`, but a
    // refusal here would be thrown.
    const { mails = [] } = player.world.handlers.mailList!(player, {}) as Reply<'mailList'>;
    // Hides the item id of the same name in this method: here these are the ids of mails with
    // goods still in them.
    const letters = mails.filter(({ items, droped }) => items?.length && !droped).map(({ id }) => id!);
    if (letters.length && this.isOpen('ZhuJieMian_YX')) this.ask('mailDraw', { list: letters });
    // Goes on because the next main task may be fulfilled already.
    while (this.ask('mainTaskCommit'));
    for (const { taskId } of role.realmTasks) this.ask('realmTaskCommit', { taskId: [taskId!] });
    // Read once, before the two loops; a chapter counts as reached when its id is not above that
    // of his stage.
    const { stageId = 0, chepterRewards = [], hardStageId = 0, hardChapterRewards = [] } = allinfo.stage;
    for (const { id, chapterReward } of Config.Data.Level)
      if (chapterReward.length && id <= stageId && !chepterRewards.includes(id))
        this.ask('stageChepterReward', { stageId: id });
    for (const { id, chapterReward } of Config.Data.LevelJingYing)
      if (chapterReward.length && id <= hardStageId && !hardChapterRewards.includes(id))
        this.ask('hardStageChapterReward', { hardStageId: id });
    if (level >= 2) this.ask('sevenDaySign');
    if (level >= 3) this.ask('advAward', {}, pace.video);
    if (level >= 4)
      for (const { id, modlueOpenId } of Config.Data.JianghuTarget)
        if (this.isOpenId(modlueOpenId)) this.ask('systemOpenAward', { awardId: id });
    if (level >= 5) for (const { id } of Config.Data.RealmTargetReward) this.ask('realmTargetReward', { indexId: id });
    if (level >= 8) {
      while (this.ask('energyReward'));
      this.ask('jubaoReward', { jubaoId: 1 });
    }
    if (level >= 10) {
      for (const { id } of Config.Data.Media) this.ask('receiveSocialMediaAward', { mediaId: id });
      for (const { id } of Config.Data.BankList) this.ask('bankAward', { bankId: id });
    }
    for (const { id, unlock } of Config.Data.kungfuChanceType) {
      if (level < unlock) continue;
      // A chance of this kind is triggered only if none is in the list, also when there is no list
      // yet.
      if (!allinfo.kungFuChanceInfo?.kungFuChanceList?.some(({ kungfuType }) => kungfuType === id))
        this.ask('kungFuChanceTrigger', { kungFuType: id });
      while (this.ask('kungFuChanceAward', { kungFuType: id }));
    }
    // The first seven days after the world opened; with the start of the eighth it is over.
    const isFestival = player.world.now() < player.world.openedAt + 7 * day;
    if (isFestival && level >= 6) {
      this.finishTasks(5);
      this.ask('openServerScoreAward');
      for (const { id } of Config.getShopItems_type(9)) while (this.ask('shopBuy', { tplId: id, count: 1 }));
    }
    if (level >= 8) {
      this.finishTasks(7);
      this.ask('getFuYuanAward');
    }
    if (allinfo.gangdata.gang) this.finishTasks(3, 4);
    if (this.isOpen('QiYu'))
      for (const { adventureEventId, taskId } of allinfo.adventureEventTask?.taskList ?? [])
        if (Config.getadventureEventTask(taskId!)!.taskType === 1)
          this.ask('adventureEventTaskReceive', { adventureEventId });
    if (this.isOpen('ZhuJieMian_BB')) this.unpack();
  }

  private unpack() {
    for (const { id } of Config.Data.AppellationList) if (this.has(id)) this.ask('appellationUseItem', { itemId: id });
    // A copy, because using an item can change the list.
    for (const { tplId, count } of [...this.player.allinfo.items]) {
      const { type, data } = Config.getItem(tplId!)!;
      // Keeps back 40 stones, which the shop takes for star iron: of 55 he opens 15.
      const have = number(count) - (tplId === stones ? price : 0);
      if (have <= 0) continue;
      if (type === 3 || type === 7) this.ask('itemUse', { tplId, count: have });
      else if (type === 6) {
        // With three choices, successive chests get 0, 1, 2 and 0 again. The counter is shared by
        // all items of this type.
        const key = this.turn++ % data.length;
        this.ask('itemUse2', { tplId, param: [{ key, val: have }] });
      } else if (type === 4 && data.length) {
        // So many pieces make one whole; only full sets are used. With 23 pieces and a need of 10,
        // 20 go and 3 stay.
        const need = data[0][0];
        if (have >= need) this.ask('itemUse', { tplId, count: have - (have % need) });
      }
    }
  }

  /** Arts: draws what he has tokens for, learns, wears the best, and spends his insight on them. */
  private study() {
    const { allinfo } = this.player;
    const { skill } = allinfo;
    if (this.isOpen('Kungfu_BtnToGet'))
      for (const { id } of Config.Data.KungFuBannerGoupName) {
        // Draw type 1 is asked for once per banner, type 3 until it is refused.
        this.ask('skillDraw', { groupId: id, times: 1, drawType: 1 }, pace.draw);
        while (this.ask('skillDraw', { groupId: id, times: 1, drawType: 3 }, pace.draw));
      }
    if (!this.isOpen('ZhuJieMian_GF')) return;
    for (const { id, type, quality } of Config.Data.KungFu) {
      // A function, because the requests for the rank below can make an unknown art known.
      const isKnown = () => skill.skills.some(({ tplId }) => tplId === id);
      const wasKnown = isKnown();
      while (this.ask('skillRankUp', { skillId: id }));
      // Only an art that he has learned just now goes on to be worn; one that he knew already is
      // left where it is.
      if (wasKnown || !isKnown()) continue;
      const inUse = Object.values(skill.groups[0] ?? {}).map((other) => Config.getKungFu(other as number));
      // A worn art of the same type and equal quality is enough to keep the new one out.
      const isBest = !inUse.some((other) => other?.type === type && other.quality >= quality);
      // There are several places for swords and finishing moves.
      if (isBest || type < 3) this.ask('skillUse', { skillId: id, bDeploy: true });
    }
    // Read after the loop above, so arts put on just now are improved as well.
    for (const skillId of Object.values(skill.groups[0] ?? {}) as number[]) {
      if (skillId) this.ask('skillUp', { skillId, onekey: true });
      if (skillId && this.isOpen('kungfu_tab_miyao')) while (this.ask('skillConfidentialUp', { skillId }));
    }
  }

  /** What makes him stronger for things that he has found. */
  private strengthen() {
    const { allinfo } = this.player;
    if (this.isOpen('DiBu_YeL')) while (this.ask('forgingUp'));
    if (this.isOpen('DuanZao_NeiJ')) {
      for (const { id } of Config.Data.Armor)
        if (this.ask('armorBuy', { tplid: id })) this.ask('armorUse', { tplid: id });
      for (let go = true; go; ) {
        // Taken out anew in each round, since `armorUp` changes them.
        const { rank = 0, exp = 0, level = 0 } = allinfo.armor;
        const { levelUpNeedItem, levelLimit } = Config.getArmorUpgrade(rank)!;
        const [thread, need] = levelUpNeedItem;
        // No more than is lacking and no more than he has: with a need of 50, 20 done and 100 in
        // stock it is 30.
        const more = Math.min(need - exp, this.has(thread));
        // At the level limit with the bar full nothing is lacking, so 1 is asked for instead of 0.
        // The loop ends only with a refusal, so the server has to refuse a count of 0 when the
        // material runs out.
        go = !!this.ask('armorUp', { count: level >= levelLimit && exp >= need ? 1 : more });
      }
    }
    if (this.isOpen('zhuangBeiJingLian')) {
      const saved = this.forgePrice;
      // Refines as long as he has more silver than the forge will need; the last step may still
      // take him below that. `equipRefineUp` is asked for only when the level is refused.
      while (this.has(silver) > saved && (this.ask('equipRefineLevelUp') || this.ask('equipRefineUp')));
      for (const { id } of Config.Data.EquipJLUp) this.ask('equipRefineCelebrate', { lvId: id });
    }
    if (this.isOpen('ZhuJieMian_JingMai')) {
      while (this.ask('meridiansCondensateGas', { num: 1 })) {
        // A copy, because putting one on can change the list.
        for (const qi of [...allinfo.zhenQiList!]) {
          if (qi.position) continue;
          const worn = allinfo.zhenQiList!.find(({ configId, position }) => position && configId === qi.configId);
          // Compared with the one worn under the same `configId`; on a tie the worn one stays.
          if (number(qi.score) > number(worn?.score)) this.ask('meridiansPutZhenQi', { indexId: qi.index });
        }
        // Only after the comparison, as decomposing destroys what has no position, the better ones
        // among it too.
        const rest = allinfo.zhenQiList!.filter(({ position }) => !position).map(({ index }) => index!);
        if (rest.length) this.ask('meridiansZhenQiDecompose', { indexId: rest });
      }
    }
    if (this.isOpen('ZhuJieMian_XiaLv')) {
      while (this.has(letters) && this.ask('bookDraw', { groupId: 1, times: 1 }));
      for (const { id } of Config.Data.Friends) this.ask('bookBuy', { tplId: id });
      for (const { id } of [...allinfo.books]) {
        while (this.ask('bookUp', { tplId: id }));
        this.ask('bookReward', { tplId: id });
      }
    }
    if (this.isOpen('ZhuJieMian_CuZhi')) {
      this.ask('cricketDraw', { times: 1, drawType: 1 }, pace.draw);
      while (this.has(grass) && this.ask('cricketDraw', { times: 1, drawType: 3 }, pace.draw));
      // Before the loop over his crickets, so that new ones are raised at once.
      for (const { id } of Config.Data.Cricket) this.ask('cricketSynthesis', { cricketId: id });
      for (const { cricketId } of allinfo.userCricketInfo) {
        this.ask('cricketUpgrade', { cricketId, isOneKey: true });
        while (this.ask('cricketStar', { cricketId }));
      }
      for (const { id } of Config.Data.CricketTies) while (this.ask('cricketActivateBond', { bondId: id }));
    }
  }

  /** What he saves for the next level of the forge, when he can soon have it. */
  private get forgePrice() {
    // The row of the present level says what the next one costs; with no needs listed there is
    // nothing to save for.
    const { levelLimit, levelUpNeedItems } = Config.getForgeLevel(this.player.role.forging.level)!;
    // With a limit of 20 he starts saving at level 19. Callers compare this count with his silver.
    return levelUpNeedItems.length && this.level + 1 >= levelLimit ? levelUpNeedItems[0][1] : 0;
  }

  /** Ingots and silver go where they help most. */
  private shop() {
    if (!this.isOpen('ZhuJieMian_PTDP')) return;
    // Decided once for the whole method, so what the ingots buy does not change whether silver
    // goes into paper too.
    const needsPaper = this.isOpen('zhuangBeiJingLian') && this.has(paper) < enough;
    // The order is the order of preference. Each is bought up to three times while he has more
    // than 300 ingots; the last purchase may take him below.
    for (const tplId of [
      goods.pills,
      ...(needsPaper ? [goods.paper] : []),
      goods.token,
      goods.charcoal,
      ...(this.isOpen('ZhuJieMian_XiaLv') ? [goods.letter] : []),
      ...(this.isOpen('ZhuJieMian_CuZhi') ? [goods.grass] : []),
    ])
      for (let i = 0; i < 3 && this.has(ingots) > reserve.ingots; i++) this.ask('shopBuy', { tplId, count: 1 });
    // Hides the price of stones above: this is the silver put by for the forge.
    const price = this.forgePrice;
    const buy = (tplId: number) => {
      // He buys only with more than 100 000 silver beyond the forge's price.
      while (this.has(silver) > price + reserve.silver && this.ask('shopBuy', { tplId, count: 1 }));
    };
    // Not bound by the reserves, since this is paid with stones.
    while (this.ask('shopBuy', { tplId: ironForStones, count: 1 }));
    if (this.isOpen('ZhuJieMian_CuZhi')) buy(forSilver.powder);
    if (needsPaper) buy(forSilver.paper);
  }

  /** The places that ask for a visit each day. */
  private goRound() {
    const { player } = this;
    const { allinfo, Bounty } = player;
    if (this.isOpen('JiangHu_CangJG')) while (this.ask('cjgAttack', {}, pace.routine));
    if (this.isOpen('JiangHu_NaYG')) {
      while (this.fight('taoistAttack'));
      // After the climb, and only if he has not swept yet.
      if (!allinfo.taoist?.sweepTimes) this.ask('taoistSweep');
    }
    if (this.isOpen('JiangHu_Ljf')) {
      for (let seat = -1; seat !== allinfo.swordInfo?.id && this.fight('swordChallenge'); )
        seat = allinfo.swordInfo?.id ?? 0;
      this.ask('swordDailyAwardReceive');
    }
    if (this.isOpen('JiangHu_ZhaiXL')) {
      this.ask('pickStarSweep');
      while (this.fight('pickStarAttack'));
    }
    if (this.isOpenId(spring)) {
      while (this.fight('yueYaSpringFight'));
      for (const { id } of Config.Data.YueYaQuanLevelReward)
        for (const awardType of [1, 2]) this.ask('yueYaSpringAward', { configId: id, awardType });
    }
    if (this.isOpen('ShiJing_YanWT'))
      for (;;) {
        // New targets for each fight, and looking at them takes a tap.
        const { targets = [] } = this.ask('arenaTargets') ?? {};
        // The last in the list who is hardly stronger, or else simply the last. With a power of
        // 1000 against 900, 1050 and 1400 he takes 1050.
        const target = targets.findLast(({ info }) => number(info?.power) < 1.1 * this.power) ?? targets.at(-1);
        if (!target || !this.ask('arenaAttack', { targetId: target.id }, pace.routine)) break;
      }
    if (this.isOpen('ShiJing_YingXL')) {
      for (;;) {
        const { targets = [] } = this.ask('heroTargets', {}) ?? {};
        const own = targets.findIndex(({ id }) => id === player.id);
        // True when he is first or not among the targets, for then nobody stands right before him.
        if (own <= 0) {
          if (!this.ask('heroFastAttack', { times: 1 })) break;
        } else if (!this.ask('heroAttack', { index: own - 1 }, pace.routine)) break;
      }
      for (const { id } of Config.Data.YxlAchieve) this.ask('heroAchieve', { tplId: id });
      // The last rows are bought first; `toReversed` leaves the table in its order.
      for (const { id } of Config.getShopItems_type(2).toReversed())
        while (this.has(rings) && this.ask('shopBuy', { tplId: id, count: 1 }));
    }
    if (this.isOpen('ShiJing_TongJL'))
      for (const { TaskId: taskId } of [...Bounty.bountyList]) {
        // A refused task is skipped. After an accepted one the other three requests follow in
        // turn, whatever comes of each.
        if (!this.ask('bountyAccept', { taskId })) continue;
        this.ask('bountyAttack', { taskId }, pace.routine);
        this.ask('bountyPublish', { taskId });
        this.ask('bountyAward', { taskId });
      }
    if (this.isOpen('DiBu_BangHui') && !allinfo.gangdata.gang) this.ask('gangFastJoin');
    // Asked again after joining, so a gang that took him in just now is served in the same visit.
    if (allinfo.gangdata.gang) this.serveGuild();
  }

  /** The hunt, the secret market, and what his merits buy: the dearest first, as far as it is his to use. */
  private serveGuild() {
    this.ask('gangShopBargain');
    while (this.ask('gangBossChallenge', {}, pace.routine));
    this.ask('gangBossSelfDamageReward');
    this.ask('gangBossChallengeReward');
    // While that door is closed, he passes over offers whose first item is one of these two.
    const useless = this.isOpen('DuanZao_NeiJ') ? [] : [4020200, 4020210];
    for (const { id, items } of Config.getShopItems_type(3))
      if (!useless.includes(items[0][0])) while (this.ask('shopBuy', { tplId: id, count: 1 }));
  }

  /** Ten pieces; he wears what makes him stronger and sells the rest. */
  private forge() {
    const { allinfo } = this.player;
    // With less charcoal than ten he forges what it allows, and with none he does nothing.
    const count = Math.min(10, this.has(charcoal));
    if (!count || !this.isOpen('DiBu_YeL')) return false;
    const reply = this.ask('forging', { count }, count * pace.forging);
    for (const { id } of reply?.equips ?? []) {
      const { power } = this;
      const part = (tplId?: number) => Config.getEquip(tplId!)!.part;
      const piece = allinfo.equips.find((each) => each.id === id)!;
      // Must be found before the new piece is put on, after which two could match the part.
      const worn = allinfo.equips.find(({ group, tplId }) => group && part(tplId) === part(piece.tplId));
      this.ask('equipSelect', { equipid: id }, 0);
      // Trying on is the test: if his power has fallen, the old piece goes back on. At equal power
      // the new one stays.
      if (this.power < power && worn) this.ask('equipSelect', { equipid: worn.id }, 0);
    }
    // Sells whatever is not worn, also pieces that were lying there before.
    const rest = allinfo.equips.filter(({ group }) => !group).map(({ id }) => id!);
    if (rest.length) this.ask('sellEquips', { equipId: rest }, 0);
    // True only if the server granted the forging; `visit` goes on because of it.
    return !!reply;
  }

  /** Ten blows at the anvil, or until a level is full. */
  private exercise() {
    const { role } = this.player;
    let blows = 0;
    while (blows < 10 && this.ask('exercise', {}, pace.exercise)) blows++;
    // Below level 6 the award is asked for in each round, later only when no blow was possible. It
    // counts as a deed and so keeps the round busy.
    if ((!blows || role.base.level < 6) && this.ask('receiveExerciseAward')) blows++;
    // Not counted as a deed.
    while (this.ask('levelUp'));
    if (this.ask('realmUp', {}, pace.breakthrough)) blows++;
    return blows > 0;
  }

  /** One visit, until nothing is left to do or the time is up. */
  visit(minutes: number, playSeasons: (visitor: Visitor) => void, afterEachRound: () => void) {
    // Looked at only between rounds, so a visit can last longer than its minutes.
    const end = this.spent + 60 * minutes;
    // Enters under "time" what has changed since his last deed, so it is not put down to his next
    // one.
    this.count('time');
    this.lost.clear();
    // The daily work runs once, however long it takes. Collecting comes first, so that the shop
    // can spend what it brings.
    this.collect();
    this.shop();
    this.goRound();
    playSeasons(this);
    for (let isBusy = true; isBusy && this.spent < end; ) {
      isBusy = this.exercise();
      // `forge` stands on the left so that it runs in each round; the other way round, a busy
      // exercise would skip it.
      isBusy = this.forge() || isBusy;
      // These three do not make a round busy, though what they bring can help the fights that
      // follow.
      this.collect();
      this.study();
      this.strengthen();
      while (this.fight('attackStage')) isBusy = true;
      if (this.isOpen('YouLi_ZhouFZS')) while (this.fight('attackHardStage')) isBusy = true;
      afterEachRound();
    }
    // Draws what has gathered by the end of the visit.
    this.ask('receiveExerciseAward');
  }

  /** What keeps him from going on. */
  get obstacles() {
    const { role } = this.player;
    const { levelLimit } = Config.getRealmTable(role.base.realmId)!;
    // At the realm's level limit and with the experience for a further level: only then do the
    // realm's tasks hold him up.
    const isFull = this.level >= levelLimit && role.base.exp >= Config.getRoleExp(this.level)!.toNextNeed;
    const trials = role.realmTasks.filter(({ drawed }) => !drawed).map(({ taskId }) => Config.getTask(taskId!)!.desc);
    return [
      ...(isFull ? trials : []),
      ...(this.has(pills) ? [] : ['no pills']),
      ...(this.isStuckAt('attackStage') ? [`stage ${this.stage + 1} is too hard`] : []),
    ];
  }
}

/**
 * The name is what stands between the first and the second full-width comma of the tip; without a
 * comma it is undefined.
 */
const doorName = ({ tip }: { tip: string }) => tip.split('，')[1];
