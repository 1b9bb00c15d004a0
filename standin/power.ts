import { decodePropType, encodePropType, type PropDTO } from '../src/proto/server';
import { Config, long, number, type Player, push } from './game';

/** What a point of attack, defence, health and speed is worth in combat power. */
const worth = [1, 2, 0.2, 3.3];
const healthShare = 29;

/** Adds up again what the player has from level, gear and looks, after every change of one of them, and tells him. */
export function countPower(player: Player) {
  const { base } = player.role;
  const sums = new Map<number, number>();
  const add = (property: number, value: number) => sums.set(property, (sums.get(property) ?? 0) + value);

  const [attack, defend, hp, speed, share] = Config.getRoleExp(base.level)!.props;
  [attack, defend, hp, speed].forEach((value, i) => void add(i + 1, value));
  if (share) add(healthShare, share);
  for (const { group, attack, defend, hp, speed, props = [] } of player.allinfo.equips) {
    if (!group) continue;
    [attack, defend, hp, speed].forEach((value, i) => void add(i + 1, number(value)));
    for (const { type, val } of props) add(encodePropType[type!], number(val));
  }
  for (const { tplId, expireTime, level = 0 } of player.allinfo.skin.list) {
    const [bonus] = Config.getCharacterImage(tplId!)?.upAttribute ?? [];
    if (bonus && !(number(expireTime) && number(expireTime) <= player.world.now()))
      add(bonus[0], bonus[1] + bonus[2] * level);
  }

  const props: PropDTO[] = Array.from(sums, ([property, value]) => ({
    type: decodePropType[property],
    val: long(value),
  }));
  const power = Math.floor(worth.reduce((all, each, i) => all + each * sums.get(i + 1)!, 0));
  const delta = power - number(base.power);
  base.power = long(power);
  player.allinfo.playerProps = props;
  if (delta) push(player, { notifyPower: { power: base.power, delta: long(delta), playerProps: props } });
}
