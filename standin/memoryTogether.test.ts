/** As in `memory.test.ts`: what players do with others, and against them. */
import { test } from 'vitest';
import { Config, long, number } from './game';
import { guildOf } from './guilds';
import { contest, lionOf } from './lions';
import type { Player } from './player';
import { answer, client, enter, gm, reloadAfter } from './reload';

/**
 * `i` counts from 0 in the order of the list; beyond its end, reading `cricketId` throws.
 */
const cricket = ({ allinfo }: Player, i = 0) => allinfo.userCricketInfo[i].cricketId!;
/**
 * Compares the player objects themselves, not their ids. A guild with no one else gives an empty
 * list, and `[0]` of it is undefined.
 */
const others = (player: Player) =>
  guildOf(player)
    .members.filter((member) => member !== player)
    .map(({ id }) => id);
/**
 * Up to three ids from the top of the ranking, turned into the client's long form. `lionKingGuess`
 * gets them spread, as separate arguments.
 */
const favourites = ({ world }: Player) =>
  contest(world)
    .ranking.slice(0, 3)
    .map(({ id }) => long(id));
/**
 * The first other lion of the player's own group. It throws if the player has no lion or is alone
 * in the group, so it can be called only once the groups stand.
 */
const rival = (player: Player) => {
  const own = lionOf(player)!;
  return long(
    contest(player.world)
      .group(own.group)
      .find((lion) => lion !== own)!.id,
  );
};
/**
 * The first bounty at the time of the call. The steps ask anew, because `refreshBounty` and
 * `GmBounties` may put another one in front.
 */
const wanted = ({ Bounty }: Player) => Bounty.bountyList[0].TaskId;

// What needs a guild comes first, and leaving it comes late. `GmGang` with 0 stands before each of
// the three ways in: `gangFastJoin`, `gangCreate` and `gangJoin`. `GmGangAsk` has to precede the
// first reply, which reads `applicants[0]`. The two `gangAppoint` calls raise and lower the first
// of the others. `gangJoin` picks a guild with `autoJoin`, so that no one has to accept the
// player.
test('guild', () =>
  reloadAfter([
    gm('GmSetLevel', 60),
    () => client.gangRename('新帮'),
    () => client.gangClaim('来'),
    () => client.gangNotice('去'),
    () => client.gangWeixin('号'),
    () => client.gangFlag(2),
    () => client.gangAotoJoin(false),
    () => client.gangMinRealmId(1010),
    () => client.gangPowerData(),
    gm('GmGangAsk', 5),
    (player) => client.gangReplyJoin(1, guildOf(player).applicants[0].id),
    () => client.gangReplyJoin(0, 0),
    (player) => client.gangAppoint(1, others(player)[0]),
    (player) => client.gangAppoint(-1, others(player)[0]),
    () => client.gangShopBargain(),
    () => client.gangShopBuy(),
    gm('GmFinishTasks'),
    ({ allinfo }) => client.groupTaskCommit(3, [allinfo.taskLists.find(({ group }) => group === 3)!.tasks![0].taskId!]),
    gm('GmEvent', 'gangBoss', 1),
    () => client.gangBossInspire(),
    () => client.gangBossChallenge(),
    () => client.gangBossSelfDamageReward(),
    gm('GmGangBoss', 'crowd'),
    () => client.gangBossChallengeReward(),
    gm('GmGang', 0),
    () => client.gangFastJoin(),
    () => client.gangQuit(),
    gm('GmGang', 0),
    () => client.gangCreate(1, '炉火', '来', '去', true),
    () => client.gangDisband(),
    gm('GmGang', 0),
    (player) => client.gangJoin(answer(player, 'gangList').list!.find(({ autoJoin }) => autoJoin)!.id),
  ]));

// Accepting and attacking use the same first bounty; publishing and claiming follow a `GmBounties`
// of their own. `bountyHelp` passes over bounties published by the player and throws if nobody
// else has one.
test('bounties', () =>
  reloadAfter([
    gm('GmSetLevel', 60),
    () => client.refreshBounty('Free'),
    (player) => client.bountyAccept(wanted(player)),
    (player) => client.bountyAttack(wanted(player)),
    gm('GmBounties', 2),
    (player) => client.bountyPublish(wanted(player)),
    (player) => client.chat(0, undefined, 'UnionChat', 'BountyType', wanted(player)),
    gm('GmBounties', 4),
    (player) => client.bountyAward(wanted(player)),
    (player) =>
      client.bountyHelp(answer(player, 'bountyPublishList').infoList!.find(({ pId }) => pId !== player.id)!.BountyId),
    enter('bounty', 1),
    () => client.bountyAreaRankAtk(3, 9),
    enter('bounty', 0),
    () => client.bountyWeekendFightAward(),
    enter('bounty', 0),
    enter('bounty', 1),
  ]));

// The phases run forward, and a call stands behind the phase it needs: guesses in 6, their award
// in 8. `lions` is keyed by plain numbers while the client sends long ids, hence
// `number(rival(player))` for the lookup and `rival(player)` for the call. The fight also names
// the id at the rival's `standing`, which must exist by then.
test('lions', () =>
  reloadAfter([
    gm('GmSetLevel', 60),
    enter('lionKing', 2),
    () => client.lionKingDonate(1, 1),
    () => client.lionKingDonate(2, 3),
    () => client.lionKingDraw(1),
    () => client.payToken(13701),
    () => client.lionKingAssistAward(1),
    enter('lionKing', 3),
    () => client.lionKingEnterFight(),
    (player) =>
      client.lionKingFight(contest(player.world).lions.get(number(rival(player)))!.standing!.base.id, 1, rival(player)),
    (player) => client.lionKingTwoFight(rival(player)),
    () => client.lionKingTenFight(),
    enter('lionKing', 6),
    (player) => client.lionKingGuess(...favourites(player)),
    enter('lionKing', 8),
    () => client.lionKingGuessAward(),
    () => client.lionKingRankAward(1),
    () => client.lionKingRankAward(2),
    enter('lionKing', 0),
    enter('lionKing', 1),
  ]));

test('chess war', () =>
  reloadAfter([
    gm('GmSetLevel', 60),
    (player) => {
      // `enter` gives back a step, so it is called with the player here to keep the phase and the
      // question after it in one step.
      enter('chessWar', 2)(player);
      // As the main screen does.
      client.chessWarInfo();
    },
    ({ id }) => client.chessWarArraying(3, 3, id, 1),
    enter('chessWar', 3),
    (player) => {
      // The board is asked for at this moment, and the first square open to attack is taken. Its x
      // and y are what `chessWarBattle` needs; with no such square this throws.
      const { x, y } = answer(player, 'chessWarFightInfo').info!.find(({ canAtk }) => canAtk)!.chessboardInfo!;
      client.chessWarBattle(x, y);
    },
    gm('GmChessWar', 'clear'),
    () => client.chessWarEmptyBattle(),
    enter('chessWar', 8),
    () => client.chessWarAward(1),
    () => client.chessWarAward(2),
    enter('chessWar', 0),
    enter('chessWar', 1),
  ]));

// A team is created and disbanded, another joined and quit, and a third led, which is the one that
// goes in. `GmAlleyMeet` sets what is met just before the call that deals with it. The box is set
// twice: `tongRenXiangForward` follows the first, and the second is opened with the `monsterId` of
// the current event. `tongRenXiangHelpBattle` gets undefined if no friend has asked for help.
test('alley', () =>
  reloadAfter([
    gm('GmSetLevel', 60),
    enter('tongRenXiang', 1),
    () => client.tongRenXiangCreateTeam('炉火'),
    () => client.tongRenXiangDisbandTeam(),
    gm('GmAlleyTeam', 'join'),
    () => client.tongRenXiangQuitTeam(),
    gm('GmAlleyTeam', 'lead'),
    enter('tongRenXiang', 3),
    () => client.tongRenXiangEnter(false, Config.Data.BronzeMenLevel[0].id),
    () => client.tongRenXiangForward1(),
    gm('GmAlleyMeet', 'man'),
    () => client.tongRenXiangFight(),
    gm('GmAlleyMeet', 'boss'),
    () => client.tongRenXiangMark(),
    gm('GmAlleyMeet', 'box'),
    () => client.tongRenXiangForward(),
    gm('GmAlleyMeet', 'box'),
    ({ allinfo }) =>
      client.tongRenXiangOpenBox(Config.getBronzeMenEvent(allinfo.tongRenXiangPlayerInfo!.eventId!)!.monsterId),
    gm('GmAlleyMark', 'friend'),
    ({ allinfo }) => client.tongRenXiangHelpBattle(allinfo.tongRenXiangTeamInfo?.helpList?.[0].baseRole?.id),
    gm('GmAlleyMark', 'won'),
    () => client.tongRenXiangMarkAwardReceive(),
    enter('tongRenXiang', 8),
    () => client.tongRenXiangRankAwardReceive(1),
    () => client.tongRenXiangRankAwardReceive(2),
    enter('tongRenXiang', 0),
    enter('tongRenXiang', 1),
  ]));

// `GmCrickets` comes first because three different crickets are needed: indexes 0, 1 and 2 go to
// places 1, 2 and 3. The fight takes the first opponent in `matchInfo`, so it has to follow
// `cricketGamblingMatch`.
test('gambling', () =>
  reloadAfter([
    gm('GmSetLevel', 60),
    gm('GmCrickets', 30),
    enter('cricketGambling', 2),
    (player) => client.cricketGamblingArraying(cricket(player), 1),
    (player) => client.cricketGamblingArraying(cricket(player, 1), 2),
    (player) => client.cricketGamblingArraying(cricket(player, 2), 3),
    enter('cricketGambling', 3),
    () => client.cricketGamblingMatch(),
    () => client.cricketGamblingMatchRaise(Config.Data.CricketFightRaise[0].id),
    ({ allinfo }) => client.cricketGamblingFight(allinfo.cricketGamblingPlayerInfo!.matchInfo![0].info!.id),
    gm('GmGambling', 10000),
    () => client.cricketGamblingAutoFight(),
    () => client.cricketGamblingTaskReceive(),
    () => client.cricketGamblingBPLaunch(),
    enter('cricketGambling', 4),
    () => client.cricketGamblingRankReceive(1),
    () => client.cricketGamblingRankReceive(2),
    enter('cricketGambling', 0),
    enter('cricketGambling', 1),
  ]));

// The same words go to two channels, so the calls differ in the channel alone.
test('chat', () =>
  reloadAfter([
    () => client.chat(0, '炉火正旺', 'WorldChat', 'CommonType'),
    () => client.chat(0, '炉火正旺', 'UnionChat', 'CommonType'),
  ]));
