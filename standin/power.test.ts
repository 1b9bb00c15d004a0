/*
 * Compares what the client's data modules promise with what the server's handlers do to the same
 * player. A change goes through a handler or straight into the player's data; then countPower adds
 * up all sources again, and the test reads the stored power or the difference of the property
 * sums. Client modules that read their own state know just what login last copied to them, so
 * login has to follow a server change before they are asked. Expected values are taken mostly from
 * the game's tables.
 */
import { beforeEach, expect, test } from 'vitest';
import { useRealTables } from '../src/config/testing';
import {
  ConfigTools,
  Count,
  DataCuZhi,
  DataEquip,
  DataRefine,
  firstRate,
  gainsOfRanks,
  setLoginData,
} from '../src/data';
import { armorGains } from '../src/data/armorGains';
import { headless } from '../src/engine/testing';
import { gainsOfAll } from '../src/features/friends/rules';
import { encodePropType } from '../src/proto';
import { Config, give, number, type Player } from './game';
import { handlers as forge } from './handlers/forge';
import { handlers as meridians } from './handlers/meridians';
import { handlers as neijia } from './handlers/neijia';
import { handlers as refine } from './handlers/refine';
import { live, handlers as role } from './handlers/role';
import { countPower } from './power';
import { someone, stillWorld } from './testing';

/** What screens promise is what the player gets: the client reckons, and the server gives. */

beforeEach(() => {
  headless();
  useRealTables();
});

const charcoal = 4020010;
const pill = 4020230;

/** The client knows of the player what it learns at the login. */
const login = ({ role, allinfo }: Player) => setLoginData(structuredClone({ role, allinfo }));
/**
 * Reads the power that was stored at the last count and does not reckon it anew, so a change made
 * straight in the data stays unseen until countPower has run.
 */
const powerOf = ({ role }: Player) => number(role.base.power);

/** By how much this changes the player's properties: [property, value]. */
function gained(player: Player, act: () => void) {
  // Counting first makes changes visible that were put into allinfo without a handler. The stored
  // properties carry names, so they are turned back into numbers for use as keys.
  const sums = () => {
    countPower(player);
    return new Map(player.allinfo.playerProps.map(({ type, val }) => [encodePropType[type!], number(val)]));
  };
  const before = sums();
  act();
  const after = sums();
  // A property that is new after the act counts from 0, and an unchanged one drops out: {1: 100}
  // before and {1: 130, 5: 5} after give [[1, 30], [5, 5]]. The walk is over the later sums, so a
  // property that is missing there altogether is not reported.
  return [...after]
    .map(([property, value]) => [property, value - (before.get(property) ?? 0)])
    .filter(([, value]) => value)
    .sort(([a], [b]) => a - b);
}

test('a new piece of gear brings the power that it shows, with all that it does to suits', () => {
  const player = someone(false, stillWorld(5));
  player.role.forging.level = 12;
  player.role.base.level = 46;
  give(player, [[charcoal, 600]]);
  // The level was set by hand, so the stored power has to catch up first; otherwise the first
  // difference could hold the jump in level too.
  countPower(player);
  let changes = 0;
  for (let i = 0; i < 600; i++) {
    const [{ id }] = forge.forging(player, {}).equips;
    login(player);
    const piece = DataEquip.getNotWearEquip()!;
    const worn = DataEquip.getEquipByPart(Config.getEquip(piece.tplId!)!.part);
    // Every second change is one for the worse.
    const promised = Count.countEquipPowDiff(piece, worn);
    // A piece that promises a loss is sold on odd turns and put on in even ones, so losses are
    // compared as well as gains.
    if (promised < 0 && i % 2) forge.sellEquips(player, { equipId: [id!] });
    else {
      const before = powerOf(player);
      forge.equipSelect(player, { equipid: id, opera: true });
      expect([i, powerOf(player) - before]).toEqual([i, promised]);
      if (worn?.suitId !== piece.suitId) changes++;
    }
  }
  // Guards the test itself: without enough changes between suits, the comparison above would say
  // little about what suits add or take away.
  expect(changes).toBeGreaterThan(50);
});

test('the line about a suit tells what so many pieces of it give', () => {
  for (const { id, group, num, addProperty, desc } of Config.Data.EquipSuit) {
    // The row for so many pieces is looked up by position: the one for num 4 has to stand at index
    // 3 of its group.
    expect(Config.getEquipSuit_group(group)[num - 1]?.id, `EquipSuit ${id} has its place by num`).toBe(id);
    // Properties below firstRate are plain numbers; the others are in hundredths of a percent, so
    // 250 has to read as +2.5%.
    for (const [property, value] of addProperty)
      expect(desc, `EquipSuit ${id}`).toContain(property < firstRate ? `+${value}` : `+${value / 100}%`);
  }
});

test('true qi brings the power that it shows; all that the rules of the store name can be drawn', () => {
  const player = someone(true, stillWorld(5));
  countPower(player);
  const drawn = new Set<number>();
  for (let i = 0; i < 200; i++) {
    // Whatever is not in a point is thrown away before the draw, so the loose one found below
    // comes from this turn.
    player.allinfo.zhenQiList = player.allinfo.zhenQiList!.filter(({ position }) => position);
    give(player, [[pill, 10]]);
    for (const { attrList = [], mainAttrList } of meridians.meridiansCondensateGas(player, { num: 10 }).zhenQiList)
      for (const { propType } of [mainAttrList!, ...attrList]) drawn.add(encodePropType[propType!]);
    const { zhenQiList = [] } = meridians.meridiansZhenQi(player);
    const qi = zhenQiList.find(({ position }) => !position)!;
    const inPlace = zhenQiList.find(({ position, configId }) => position && configId === qi.configId);
    // The new one replaces the one with the same configId, so the promise is the difference of the
    // two scores, not the whole new score.
    const promised = number(qi.score) - number(inPlace?.score);
    const before = powerOf(player);
    meridians.meridiansPutZhenQi(player, { indexId: qi.index });
    expect([i, powerOf(player) - before]).toEqual([i, promised]);
  }
  // The numeric comparison matters, as a plain sort would order the numbers as text, with 10
  // before 9.
  expect([...drawn].sort((a, b) => a - b)).toEqual(Config.Data.MeridiansMenuPropertyName.slice(1).map(({ id }) => id));
});

test('a look gives what it promises, and takes it along when its time is up', () => {
  for (const { id, roleName, group, limit, useTm, upAttribute, levelLimit, levelUp, unlockAttributePrompt } of Config
    .Data.CharacterImage) {
    if (group !== 3) continue;
    const player = someone();
    // The item of the upgrade cost stays as it is and its count is multiplied: [item, 5] with a
    // limit of 10 levels becomes [item, 50].
    give(player, [[limit, 1], levelUp.map((each, i) => (i ? each * levelLimit : each))]);
    const [[property, value]] = gained(player, () => role.changeSkin(player, { skinId: id }));
    expect(unlockAttributePrompt, `unlockAttributePrompt of ${roleName}`).toContain(
      ConfigTools.getPropertyAddStr(property, value),
    );
    for (let level = 2; level <= levelLimit; level++)
      expect([roleName, gained(player, () => role.skinUpgrade(player, { skinId: id }))]).toEqual([
        roleName,
        [[property, upAttribute[0][2]]],
      ]);
    if (!useTm) continue;
    // gainsOfLooks goes through the whole list, so the lent look still counts while another is
    // worn. The loss below therefore comes from its time running out.
    role.changeSkin(player, { skinId: Config.Data.CharacterImage[0].id });
    const before = powerOf(player);
    player.world.ahead += useTm;
    live(player.world);
    expect(powerOf(player)).toBeLessThan(before);
  }
});

test('arts, companions and crickets give what their screens add up', () => {
  const player = someone();
  const { allinfo } = player;
  for (const rank of [0, 1, 2, 3, 5, 9]) {
    const skills = Config.Data.KungFu.map(({ id: tplId }) => ({ tplId, rank, level: 1 }));
    expect(gained(player, () => Object.assign(allinfo.skill, { skills }))).toEqual(gainsOfRanks(skills));
    // Emptied again, or the next rank would be measured against this one instead of against
    // nothing.
    Object.assign(allinfo.skill, { skills: [] });

    const books = Config.Data.Friends.map(({ id }) => ({ id, level: rank }));
    const ofFriends = gained(player, () => Object.assign(allinfo, { books }));
    // gainsOfAll takes no arguments and reads the client's own state, so the login has to come
    // between the change and the comparison.
    login(player);
    expect(ofFriends).toEqual(gainsOfAll());
    allinfo.books = [];

    // Stars count from 0 but bonds from level 1, where they give their base value; hence rank + 1
    // for the bonds.
    const insects = {
      userCricketInfo: Config.Data.Cricket.map(({ id: cricketId }) => ({ cricketId, star: rank })),
      cricketBondList: Config.Data.CricketTies.map(({ id: bondId }) => ({ bondId, level: rank + 1 })),
    };
    expect(gained(player, () => Object.assign(allinfo, insects))).toEqual(DataCuZhi.bonuses(insects));
    Object.assign(allinfo, { userCricketInfo: [], cricketBondList: [] });
  }
});

test('refining gives what it says for a level, a star and a resonance', () => {
  const player = someone();
  const star = () => gained(player, () => refine.equipRefineUp(player));
  for (const { id, upGradeAttribute, upGradeLevelLimit, upGradeConsume, resonanceAttribute } of Config.Data.EquipJLUp) {
    give(player, [...upGradeConsume, ...DataRefine.levelCost.map(([item, count]) => [item, count * 1000])]);
    const now = Config.getEquipJLUp(id - 1)?.upGradeAttribute ?? [];
    while (player.allinfo.equipRefineInfo?.equipList?.find(({ position }) => position === 12)?.lv !== upGradeLevelLimit)
      expect(gained(player, () => refine.equipRefineLevelUp(player))).toEqual(DataRefine.levelGains);
    // A star's row replaces the one before it, so the gain is the difference: from 100 to 150 it
    // is 50. Rows are matched by position, and the first star counts from 0.
    expect(star()).toEqual(upGradeAttribute.map(([property, value], i) => [property, value - (now[i]?.[1] ?? 0)]));
    if (resonanceAttribute?.length)
      expect(gained(player, () => refine.equipRefineCelebrate(player, { lvId: id }))).toEqual([resonanceAttribute]);
  }
});

test('the inner armour gives its chances, as the realm counts them', () => {
  const player = someone(false, stillWorld(7));
  const { armor } = player.allinfo;
  for (const { id: realmId, fightAttribyteAssertBasis: basis } of Config.Data.RealmTable)
    for (const { id: tplid } of Config.Data.Armor)
      for (const row of Config.Data.ArmorUpgrade) {
        player.role.base.realmId = realmId;
        // With the armour taken off first, the measure starts from nothing and not from the row
        // tested before.
        Object.assign(armor, { tplId: 0 });
        const gains = gained(player, () => Object.assign(armor, { tplId: tplid, rank: row.id, level: row.levelLimit }));
        // In whole points.
        for (const [property, share] of armorGains(row, tplid, row.levelLimit)) {
          const points = gains.find(([each]) => each === property)?.[1] ?? 0;
          // The server rounds to whole points: a share of 123,000 with a basis of 500 is 6.15 and
          // becomes 6. A property rounded to 0 is missing from the gains and is read as 0.
          expect(Math.abs(points - (share / 10_000_000) * basis)).toBeLessThanOrEqual(0.5);
        }
      }
  const newcomer = someone();
  neijia.armorBuy(newcomer, { tplid: 4010 });
  // 1 % in its first form, of 500 points.
  expect(gained(newcomer, () => neijia.armorUse(newcomer, { tplid: 4010 }))).toEqual([[5, 5]]);
});
