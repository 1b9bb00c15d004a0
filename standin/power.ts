import { decodePropType, type PropDTO } from '../src/proto/server';
import { Config, long, number, type Player, push } from './game';

/** What a point of attack, defence, health and speed is worth in combat power. */
const worth = [1, 2, 0.2, 3.3];

/** Adds up again what the player has from level and gear, after every change of either, and tells him. */
export function countPower(player: Player) {
  const { base } = player.role;
  const [attack, defend, hp, speed, hpShare] = Config.getRoleExp(base.level)!.props;
  const worn = player.allinfo.equips.filter(({ group }) => group);
  const sum = (own: number, part: 'attack' | 'defend' | 'hp' | 'speed') =>
    worn.reduce((all, equip) => all + number(equip[part]), own);
  const basics = [sum(attack, 'attack'), sum(defend, 'defend'), sum(hp, 'hp'), sum(speed, 'speed')];
  const props: PropDTO[] = basics.map((value, i) => ({ type: decodePropType[i + 1], val: long(value) }));
  if (hpShare) props.push({ type: 'P_HpPercent', val: long(hpShare) });
  const power = Math.floor(basics.reduce((all, value, i) => all + value * worth[i], 0));
  const delta = power - number(base.power);
  base.power = long(power);
  player.allinfo.playerProps = props;
  if (delta) push(player, { notifyPower: { power: base.power, delta: long(delta), playerProps: props } });
}
