/** Inner armour: one thread is one point of experience; a full bar is a level, at the last level it opens the next rank. */
import { type Command, Config, fail, give, type Handlers, known, numberIn, type Player, spend } from '../game';
import { countPower } from '../power';

const [thread, silk] = [4020200, 4020210];

const listOf = ({ allinfo }: Player) => allinfo.armor.list ?? [];

export function start(player: Player) {
  if (player.isRich)
    give(player, [
      [thread, 500],
      [silk, 100],
    ]);
}

export const handlers = {
  armorBuy(player, { tplid = 0 }) {
    const row = Config.getArmor(tplid) ?? fail('ErrParam');
    if (listOf(player).includes(row.id)) fail('ErrParam');
    if (row.openNeedItem?.length) spend(player, [row.openNeedItem]);
    player.allinfo.armor = { ...player.allinfo.armor, list: [...listOf(player), row.id] };
    return { armor: player.allinfo.armor };
  },

  armorUse(player, { tplid = 0 }) {
    if (!listOf(player).includes(tplid)) fail('ErrParam');
    player.allinfo.armor = { ...player.allinfo.armor, tplId: tplid };
    countPower(player);
    return { armor: player.allinfo.armor };
  },

  armorUp(player, { count = 1 }) {
    const { rank = 0, level = 0, exp = 0 } = player.allinfo.armor;
    const { levelLimit, levelUpNeedItem, jinjieNeedItem } = Config.getArmorUpgrade(rank)!;
    const [item, need] = levelUpNeedItem;
    const set = (now: object) => {
      player.allinfo.armor = { ...player.allinfo.armor, ...now };
    };
    const isLast = !Config.getArmorUpgrade(rank + 1);
    if (level >= levelLimit && (exp >= need || isLast)) {
      if (isLast) fail('ErrParam');
      spend(player, [jinjieNeedItem]);
      set({ rank: rank + 1, level: 0, exp: 0 });
    } else {
      if (!(count > 0) || count > need - exp) fail('ErrParam');
      spend(player, [[item, count]]);
      const isFull = exp + count >= need && level < levelLimit;
      set(isFull ? { level: level + 1, exp: 0 } : { exp: exp + count });
    }
    countPower(player);
    return { armor: player.allinfo.armor };
  },
} satisfies Handlers;

export const commands: Record<string, Command> = {
  GmArmor: {
    page: '内甲',
    rows: ({ allinfo: { armor } }) => [
      {
        name: '内甲',
        tips: '阶 & 级，经验满',
        param: `${armor.rank ?? 0}&${armor.level ?? 0}`,
        choices: [
          ['从头', '0&0'],
          ['可进阶', '0&10'],
          ['圆满', `${Config.Data.ArmorUpgrade.at(-1)!.id}&10`],
        ],
      },
    ],
    run(player, rank, level) {
      const { id, levelLimit, levelUpNeedItem } = known(Config.getArmorUpgrade(numberIn(rank)));
      const now = Math.min(numberIn(level), levelLimit);
      const exp = now === levelLimit ? levelUpNeedItem[1] : 0;
      player.allinfo.armor = { ...player.allinfo.armor, rank: id, level: now, exp };
      countPower(player);
    },
  },
};
