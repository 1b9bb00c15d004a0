import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { encodePropType, type TongRenXiangBattleDTO } from '../../../proto';

/** Who stands in the way, or was marked for the others of the team: a bronze man, or a player of another team. */
export type Foe = Pick<TongRenXiangBattleDTO, 'monsterId' | 'teamBlob' | 'hp'>;

/** Shares are in hundredths of a percent. */
const raised = (health: number, share = 0) => Math.floor(health * (1 + share / 10_000));

export function fullHealth({ monsterId = 0, teamBlob }: Foe) {
  if (teamBlob) {
    const prop = (wanted: string) => LongTools.toNumber(teamBlob.props?.find(({ type }) => type === wanted)?.val);
    return raised(prop('P_Hp'), prop('P_HpPercent'));
  }
  const { hp = 0, fightProperty = [] } = Config.getMonster(monsterId) ?? {};
  return raised(hp, fightProperty.find(([property]) => property === encodePropType.P_HpPercent)?.[1]);
}

/** For a bar. */
export function healthOf(foe: Foe) {
  const max = fullHealth(foe);
  return { max, value: Math.max(0, max - LongTools.toNumber(foe.hp)) };
}

export const nameOf = ({ monsterId = 0, teamBlob }: Foe) =>
  teamBlob ? (teamBlob.info?.name ?? '') : (Config.getMonster(monsterId)?.name ?? '');
