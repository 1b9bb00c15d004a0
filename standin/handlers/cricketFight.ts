/** Fights of crickets that decide nothing. */
import { cricketBattle, lineup } from '../cricketBattle';
import { hatch } from '../crickets';
import { type Command, Config, type Handlers, type Player, push } from '../game';

/** Three crickets of any kinds. */
const anyThree = ({ world }: Player, level: number) =>
  [0, 1, 2].map(() => hatch(world.oneOf(Config.Data.Cricket).id, () => world.random(), level));

/** The player's strongest three, or any, against any others of their level. */
function fight(player: Player) {
  const own = [...player.allinfo.userCricketInfo].sort((a, b) => (b.level ?? 0) - (a.level ?? 0)).slice(0, 3);
  const level = own[0]?.level ?? 20;
  const mine = own.length ? own : anyThree(player, level);
  return { fightInfo: cricketBattle(player.world, lineup(mine), lineup(anyThree(player, level))) };
}

export const handlers = {
  cricketFightTest: (player) => fight(player),
} satisfies Handlers;

export const commands: Record<string, Command> = {
  GmCricketFight: {
    page: '促织',
    rows: () => [{ name: '斗虫', tips: '与任意三虫斗一场', choices: [['开斗', '']] }],
    run: (player) => push(player, { cricketFightTest: fight(player) }),
  },
};
