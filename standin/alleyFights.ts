/** Whom a player meets in the bronze-men alley, and what fights leave of them. */
import type { BattleResultDTO, RewardDTO, TongRenXiangBattleDTO, TongRenXiangEventType } from '../src/proto/server';
import { countTokens, memberOf, recordOf, teamOf, tell, tokensOf } from './alley';
import { duel, type Fighter, fighterOf, harmIn, monster } from './battle';
import {
  Config,
  count,
  fail,
  type Items,
  known,
  long,
  number,
  type Player,
  push,
  rewardsOf,
  spend,
  type World,
} from './game';
import { neighbours } from './neighbours';
import { places } from './power';

const gone = 878;
/** Their type in `BronzeMenEvent`. */
const rivals = 4;
/** Counts for the team, as long as the event lasts. */
export const token = 4020620;
export const score = 4010180;
const memory = 50;
const stronger = ['P_AttackPercent', 'P_DefendPercent', 'P_HpPercent', 'P_SpeedPercent'] as const;
const kinds: Record<number, TongRenXiangEventType> = { 1: 'BT_EventType_Monster', 2: 'BT_EventType_Boss' };

/** The bronze men who stand behind a row of `BronzeMenEvent`. */
export function guardOf(event: number): TongRenXiangBattleDTO {
  const { type, monsterId } = known(Config.getBronzeMenEvent(event));
  return { configId: event, eventType: kinds[type], monsterId, hp: long(0) };
}

/** Somebody of another team who comes the other way. */
export function rivalOf(event: number, player: Player): TongRenXiangBattleDTO {
  const { props, arts } = inAlley(player);
  const skills = Object.fromEntries(arts.map(([place, tplId, level]) => [places[place - 1], { tplId, level }]));
  const teamBlob = { ...skills, info: memberOf(player), props: [...props] };
  return { configId: event, eventType: 'BT_EventType_Player', teamBlob, hp: long(0) };
}

/** The statues that he has found make him stronger. */
function inAlley(player: Player): Fighter {
  const { attributeInfo = [] } = recordOf(player);
  const worth = (statue = 0) => Config.Data.BronzeMenConst.find(({ type }) => type === statue)?.value ?? 0;
  const rate = attributeInfo.reduce((sum, { id, num }) => sum + worth(id) * number(num), 0);
  const fighter = fighterOf(player);
  return { ...fighter, props: [...fighter.props, ...stronger.map((type) => ({ type, val: long(rate) }))] };
}

const person = (world: World, id = 0) => neighbours(world).get(id) ?? world.players.get(id) ?? fail(gone);

/** One fight against whoever stands there; what he has lost stays lost. */
export function strike(player: Player, foe: TongRenXiangBattleDTO): BattleResultDTO {
  const { monsterId, teamBlob } = foe;
  const whole: Fighter = monsterId
    ? monster(monsterId)
    : { ...fighterOf(person(player.world, teamBlob!.info!.id)), props: teamBlob!.props! };
  const value = (type: 'P_Hp' | 'P_HpPercent') => number(whole.props.find((prop) => prop.type === type)?.val);
  const full = Math.floor(value('P_Hp') * (1 + value('P_HpPercent') / 10_000));
  const left = full - number(foe.hp);
  const battle = duel(player.world, inAlley(player), { ...whole, hp: left }, 'BT_TONG_REN_XIANG');
  battle.defender!.maxHp1 = long(full);
  foe.hp = long(full - (battle.win ? 0 : Math.max(1, left - Math.max(0, harmIn(battle)))));
  foe.isFight = true;
  foe.isKill = !!battle.win;
  return battle;
}

/**
 * What somebody gets who has beaten him: it counts for his score, and opens doors. Another player loses something by it;
 * not again when `helped` is paid, for whom a friend has fought.
 */
export function lootOf(player: Player, { configId, teamBlob }: TongRenXiangBattleDTO, helped = false): RewardDTO[] {
  const { eventAwards, pointsAwards, tag } = known(Config.getBronzeMenEvent(configId!));
  const record = recordOf(player);
  if (tag) {
    const beaten = record.bossInfo!.find(({ id }) => id === tag);
    if (beaten) beaten.num = long(number(beaten.num) + 1);
    else record.bossInfo!.push({ id: tag, num: long(1) });
  }
  const loser = teamBlob && person(player.world, teamBlob.info!.id);
  const taken = (eventAwards as Items).find(([id]) => id === token)?.[1] ?? 0;
  if (loser && !helped) rob(loser, player, taken);
  const rewardList = rewardsOf(player, [...eventAwards, ...pointsAwards] as Items);
  remember(player, {
    recordType: loser ? 'BT_RecordType_KillPlayer' : 'BT_RecordType_KillMonster',
    configId,
    rewardList,
    role: teamBlob?.info,
  });
  return rewardList;
}

/** Somebody of another team takes so much of what a player has won, as far as he has it; his whole team hears of it. */
export function rob(victim: Player, robber: Player, wanted: number) {
  const team = teamOf(victim);
  const loss = Math.min(wanted, tokensOf(victim));
  if (!team || !loss || neighbours(victim.world).has(victim.id)) return;
  const [before, { realmId, configId }] = [team.tokens, recordOf(victim)];
  countTokens(victim, -loss);
  spend(victim, [[token, Math.min(loss, count(victim, token))]]);
  const met = Config.Data.BronzeMenEvent.find(
    (event) => event.type === rivals && event.realmId === realmId && event.levelId === (configId || event.levelId),
  );
  remember(victim, { recordType: 'BT_RecordType_BeKilled', role: memberOf(robber), configId: met!.id });
  tell(victim);
  const news = { oldNum: long(before), newNum: long(team.tokens) };
  for (const member of team.members) push(member, { tongRenXiangNotifyTongRenLing: news });
}

type Deed = NonNullable<ReturnType<typeof recordOf>['recordList']>[number];

/** For the player's own page of the notice board, the newest last. */
export function remember(player: Player, deed: Deed) {
  const { recordList } = recordOf(player);
  recordList!.push({ ...deed, createTime: long(player.world.now()) });
  if (recordList!.length > memory) recordList!.shift();
}
