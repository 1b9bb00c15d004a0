/*
 * Says for each event what a visitor does while it is on, and plays those that are open to him.
 * `playSeasons` checks the event and his level, asks for the gift, finishes the tasks and then
 * calls `play`. All deeds go through `visitor.ask`, which gives undefined when the server refuses,
 * so loops can simply run until then. What has changed in between is read from a new reply or from
 * `visitor.player.allinfo`.
 */
import { type EventName, events } from '../standin/events';
import { number } from '../standin/game';
import { Config } from '../standin/tables';
import { pace, type Visitor } from './month.visitor';

interface Season {
  /** Row of `ActivityList`, which says from which level on he sees it. */
  activity: keyof typeof Config.Data.ConstActivityId;
  /** Row of `ShopItems`: the gift of the day. */
  gift?: keyof typeof Config.Data.ConstShopId;
  /** Groups of tasks. */
  tasks?: number[];
  /**
   * No time limit is checked around this call, so its loops must come to an end by themselves.
   */
  play(visitor: Visitor): void;
}

const tokens = { divination: 4020350, prayer: 4010130, ball: 4020760 };

/** What he does while it is on. */
const seasons: Partial<Record<EventName, Season>> = {
  qiYao: {
    activity: 'QiYaoBaoGeNew',
    gift: 'FreeQYBGNew',
    play(visitor) {
      // Awards are asked for without a look at whether they are due: a refusal costs no time.
      for (const { id, TargetType } of Config.Data.QiYaoReward)
        visitor.ask('newQiYaoEventAward', { awardId: id, eventId: TargetType });
    },
  },
  /** Each art may try itself once a day: a few of them against each guard. */
  moLi: {
    activity: 'LingDongKaoYan',
    gift: 'FreeLingDongKaoYanLBSD',
    tasks: [10],
    play(visitor) {
      for (;;) {
        // Asked anew in each round, because an attack changes which arts are used up and which
        // guard is next.
        const { info = [], todayKungFuList: used = [] } = visitor.ask('moLiInfo', {}, 0) ?? {};
        const { skills } = visitor.player.allinfo.skill;
        const fresh = skills.map(({ tplId }) => tplId!).filter((id) => !used.includes(id));
        // The first guard without a status. When none is left, the index is -1 and `most` may be
        // undefined, with which `slice` hands over all fresh arts; the loop ends when the attack
        // is refused.
        const index = info.findIndex(({ status }) => !status);
        const most = Config.getMoLiAtkAward(info[index]?.id ?? 0)?.maxKungfuNum;
        if (!visitor.ask('moLiAttack', { index, kungFuList: fresh.slice(0, most) }, pace.routine)) return;
      }
    },
  },
  zhaoShi: {
    activity: 'ZhaoShiShouYe',
    gift: 'FreeZhaoShiShouYeLBSD',
    tasks: [8, 9],
    play(visitor) {
      // A copy, since `pop` below would otherwise take the arts away from the player.
      const arts = [...visitor.player.allinfo.skill.skills];
      for (const { id, school, pos } of Config.Data.ZhaoShiSchoolPosition) {
        // An art is placed only where the unlocking has just been granted.
        if (pos > 1 || !visitor.ask('zhaoShiUnlockSchoolPosition', { school })) continue;
        // Takes arts from the end of the list, each once. When there are more places than arts,
        // `skillId` is undefined.
        visitor.ask('zhaoShiAddSkill', { skillId: arts.pop()?.tplId, index: id });
      }
      visitor.ask('zhaoShiScore');
      // The work is done in the condition: one draw at a time, until the tokens are gone or the
      // server refuses.
      while (visitor.has(tokens.prayer) && visitor.ask('zhaoShiPray', { times: 1 }, pace.draw));
    },
  },
  divine: {
    activity: 'ZhanBu',
    gift: 'FreeZhanBu',
    tasks: [12],
    play(visitor) {
      visitor.ask('divineInfo', {}, 0);
      while (visitor.has(tokens.divination) && visitor.ask('divineDraw', { times: 1 }, pace.draw));
      visitor.ask('divineAward');
    },
  },
  linMo: {
    activity: 'LinMoLingWu',
    gift: 'FreeLinMoLingWuLBSD',
    tasks: [11],
    play: (visitor) => void visitor.ask('getLinMoAward'),
  },
  cricketVirtues: {
    activity: 'WuDe',
    gift: 'FreeWuDeLBSD',
    tasks: [13],
    play: (visitor) => void visitor.ask('cricketVirtuesReward'),
  },
  southGate: {
    activity: 'CricketFight',
    play(visitor) {
      lineUp(visitor, 'cricketSouthGateArraying');
      for (;;) {
        const now = visitor.ask('cricketSouthGateInfo', {}, 0);
        // Takes the first of the list as it comes; nothing is sorted here.
        const [weakest] = now?.cricketSouthGateMatchInfo?.matchUserInfo ?? [];
        // Ends when no fights are left, nobody is there to fight or the info itself was refused.
        if (!now?.cricketUserSouthGateInfo?.fightTime || !weakest) break;
        if (!visitor.ask('cricketSouthGateFight', { userId: weakest.info!.id }, pace.routine)) break;
      }
      for (const { id } of Config.Data.SouthGateTask) visitor.ask('cricketSouthGateTask', { taskId: id });
    },
  },
  cricketGambling: {
    activity: 'CricketFight',
    gift: 'CricketFightFree',
    play(visitor) {
      lineUp(visitor, 'cricketGamblingArraying');
      // A function, so that the loop below sees the first foe that is left after each fight.
      const foe = () => visitor.player.allinfo.cricketGamblingPlayerInfo?.matchInfo?.[0]?.info?.id;
      // Each granted match is raised once and fought until no foe is left or a fight is refused;
      // then the next match is asked for.
      while (visitor.ask('cricketGamblingMatch')) {
        visitor.ask('cricketGamblingMatchRaise', { configId: Config.Data.CricketFightRaise[0].id });
        while (foe() && visitor.ask('cricketGamblingFight', { userId: foe() }, pace.routine));
      }
      visitor.ask('cricketGamblingTaskReceive');
      visitor.ask('cricketGamblingBPLaunch');
      for (const awardType of [1, 2]) visitor.ask('cricketGamblingRankReceive', { awardType });
      for (const { id } of Config.getShopItems_type(30)) while (visitor.ask('shopBuy', { tplId: id, count: 1 }));
    },
  },
  /** He goes against all who are hardly stronger. */
  bounty: {
    activity: 'TongJiLinQieChuo',
    play(visitor) {
      // The ranking is read once, while his own power is read for each foe. With a power of 1000
      // he attacks one of 1050, but not one of 1150.
      for (const { lsId, data = [] } of visitor.ask('bountyAreaRank', {}, 0)?.data ?? [])
        for (const { rank, info } of data)
          if (number(info?.power) < 1.1 * visitor.power) visitor.ask('bountyAreaRankAtk', { lsId, rank }, pace.routine);
    },
  },
  tongRenXiang: {
    activity: 'BronzeMen',
    gift: 'BronzeMenFree',
    play(visitor) {
      visitor.ask('tongRenXiangCreateTeam', { teamName: '夜炉' });
      for (const { id } of Config.Data.BronzeMenLevel) visitor.ask('tongRenXiangEnter', { configId: id });
      // At most sixty steps, fewer when the last request of a round is refused.
      for (let steps = 0; steps < 60; steps++) {
        const { eventId = 0 } = visitor.player.allinfo.tongRenXiangPlayerInfo ?? {};
        // Type 3 is a box, whose id stands in `monsterId`; the other types below 5 are fights.
        // Without a row for the event, `type` is undefined and neither is asked for.
        const { type, monsterId } = Config.getBronzeMenEvent(eventId) ?? {};
        if (type === 3) visitor.ask('tongRenXiangOpenBox', { boxId: monsterId });
        else if (type && type < 5) visitor.ask('tongRenXiangFight', {}, pace.routine);
        // Read again, because the box or the fight may have changed the event.
        if (visitor.player.allinfo.tongRenXiangPlayerInfo?.eventId) visitor.ask('tongRenXiangForward');
        if (!visitor.ask('tongRenXiangForward1')) break;
      }
      for (const awardType of [1, 2]) visitor.ask('tongRenXiangRankAwardReceive', { awardType });
    },
  },
  chessWar: {
    activity: 'ChessWar',
    gift: 'ChessWarFree',
    play(visitor) {
      for (;;) {
        const { info = [], fightCount, isAllClear } = visitor.ask('chessWarFightInfo', {}, 0) ?? {};
        // Prefers a field that he can attack and that has no `roleInfo`; failing that, the next
        // line takes the first that he can attack.
        const prey = info.find(({ canAtk, chessboardInfo }) => canAtk && !chessboardInfo?.roleInfo)?.chessboardInfo;
        if (!fightCount) break;
        const { x, y } = prey ?? info.find(({ canAtk }) => canAtk)?.chessboardInfo ?? {};
        // With `isAllClear` the empty battle is asked for instead, which takes a tap and not the
        // ten seconds of a fight.
        if (isAllClear ? !visitor.ask('chessWarEmptyBattle') : !visitor.ask('chessWarBattle', { x, y }, pace.routine))
          break;
      }
      for (const awardType of [1, 2]) visitor.ask('chessWarAward', { awardType });
    },
  },
  lionKing: {
    activity: 'ShiWang',
    gift: 'ShiWangFree',
    play(visitor) {
      visitor.ask('lionKingDonate', { donateType: 1 });
      for (const { id } of Config.Data.LionKingAssist) visitor.ask('lionKingAssistAward', { assistId: id });
      // Without `myGroupNum` there is nobody to fight. His own gang gets an empty list of fight
      // types and is so passed over.
      const { gangList = [], myGroupNum } = visitor.ask('lionKingEnterFight', {}, 0) ?? {};
      const own = number(visitor.player.allinfo.gangdata.gang?.id);
      // With his strength first, then with tokens.
      for (const { gangId } of myGroupNum ? gangList : [])
        for (const fightType of number(gangId) === own ? [] : [1, 2])
          while (visitor.ask('lionKingFight', { gangId, fightType }, pace.routine));
      // The guess names the first three of the ranking; where there are fewer, the missing ids are
      // undefined.
      const [first, second, third] = visitor.ask('lionKingGangRankInfo', {}, 0)?.gangs ?? [];
      visitor.ask('lionKingGuess', {
        firstGangId: first?.id as never,
        secondGangId: second?.id as never,
        thirdGangId: third?.id as never,
      });
      visitor.ask('lionKingGuessAward');
      for (const rankType of [1, 2]) visitor.ask('lionKingRankAward', { rankType });
      // Tries positions 0 to 8. A refused one does not end the loop, but running out of tokens
      // does.
      for (let position = 0; visitor.has(tokens.ball) && position < 9; position++)
        visitor.ask('lionKingDraw', { position });
    },
  },
};

/** His three best crickets. */
function lineUp(visitor: Visitor, name: 'cricketSouthGateArraying' | 'cricketGamblingArraying') {
  const { userCricketInfo } = visitor.player.allinfo;
  // Sorts a copy, so the player's own order stays. A cricket without a level counts as 0: levels
  // 5, none, 9 and 7 give 9, 7 and 5, at positions 1 to 3.
  const best = [...userCricketInfo].sort((one, other) => (other.level ?? 0) - (one.level ?? 0)).slice(0, 3);
  for (const [i, { cricketId }] of best.entries()) visitor.ask(name, { cricketId, position: i + 1 }, 0);
}

/** Plays all events that are on and that he may see. */
export function playSeasons(visitor: Visitor) {
  const { ConstActivityId, ConstShopId } = Config.Data;
  for (const [name, { activity, gift, tasks = [], play }] of Object.entries(seasons)) {
    const { isOpen } = events(visitor.player.world)[name as EventName];
    // The level is read anew for each event, so one gained in an earlier event counts here.
    if (!isOpen || visitor.level < Config.getActivityList(ConstActivityId[activity])!.showLevel) continue;
    // Asked at each visit; a second purchase that the server refuses costs neither time nor goods.
    if (gift) visitor.ask('shopBuy', { tplId: ConstShopId[gift], count: 1 });
    // Comes before `play`, so tasks that this play fulfils are drawn at a later visit.
    visitor.finishTasks(...tasks);
    play(visitor);
  }
}
