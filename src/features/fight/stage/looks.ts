/*
 * Walks through a battle report and works out which figures, art effects and buff effects it will
 * show. `looksOf` enters each new art or buff in the maps of `FightRunnerData` and returns the
 * loads that later fill in the skeleton data, so both fighters must already be set there.
 * `filesOf` reads the same walk but needs only the report and the tables, and returns plain file
 * names. Entries are shared and are not made twice for one key.
 */
import type { Load } from '../../../app';
import { App } from '../../../app';
import { Config } from '../../../config';
import { artPictures, ConfigTools } from '../../../data';
import { log, random } from '../../../engine';
import type { BattleBuffDTO, BattleGroupDTO, BattleResultDTO, BattleSkillDTO } from '../../../proto';
import { type Effect, FightRunnerData, type SkillAni } from '../FightRunnerData';
import { figure } from './loads';

/** Ways in which one art is seen in a battle. */
const mostLooks = 2;

/** Who stands there: a monster shows what its table says, whatever it wears. */
export function lookOf(group: BattleGroupDTO) {
  const monster = Config.getMonster(group.monsterId ?? 0);
  // A monster whose row gives no realm falls back to the one worked out from the group, just as a
  // player does.
  const realm = monster?.realm ?? ConfigTools.getRealmIdByRole(group);
  const skin = monster ? null : (group.skin ?? {});
  return { skin, realm, row: ConfigTools.getCharacterResByBaseRoleDTO(skin, realm, group.monsterId) };
}

interface Happening {
  buffs?: readonly BattleBuffDTO[];
  blow?: BattleSkillDTO;
  byLeft?: boolean;
}

/** The buffs and blows of a report, in their order. */
function* happenings({ attacker, buffs, rounds = [] }: BattleResultDTO): Generator<Happening> {
  // The opening buffs come first, then for each round its own buffs and its turns; a blow carries
  // its pre and post buffs together.
  yield { buffs };
  for (const { buffs, turns = [] } of rounds) {
    yield { buffs };
    for (const { actorId, preBuffs, skill = [] } of turns) {
      yield { buffs: preBuffs };
      const byLeft = actorId === attacker?.id;
      for (const blow of skill) yield { buffs: [...(blow.preBuffs ?? []), ...(blow.postBuffs ?? [])], blow, byLeft };
    }
  }
}

/** Everything that will be seen of arts and buffs in a report. */
export function looksOf(report: BattleResultDTO): Load[] {
  const { leftRole, rightRole } = FightRunnerData.instance;
  return [...happenings(report)].flatMap(({ buffs = [], blow, byLeft }) => [
    ...buffs.flatMap(({ buffId = 0 }) => buffLook(buffId)),
    ...(blow ? artLook(blow, (byLeft ? rightRole : leftRole)!.ani.weaponType) : []),
  ]);
}

/** The files that these are in. */
export function filesOf(report: BattleResultDTO) {
  const { attacker = {}, defender = {} } = report;
  const [onLeft, onRight] = [attacker, defender].map((group) => lookOf(group).row);
  // All pictures of an art are listed here, not just `mostLooks` of them, because the random
  // choice is made only in `artLook`.
  const files = [...happenings(report)].flatMap(({ buffs = [], blow, byLeft }) => [
    ...buffs.map(({ buffId = 0 }) => Config.getKungFuBuff(buffId)?.aniEffect?.[1]),
    ...artPictures(blow?.skillId ?? 0, `${(byLeft ? onRight : onLeft).weaponType}`).flatMap((id) => {
      const { atkRes, hitRes } = Config.getKungFuAnimation(Number(id)) ?? {};
      return [atkRes, hitRes];
    }),
  ]);
  // Tables may leave a file out, so empty names are dropped; the set keeps one of each file
  // however often it is used.
  return new Set([onLeft.skinHit[0], onRight.skinHit[0], ...files].filter((file) => !!file) as string[]);
}

/** An art looks different on different weapons. */
function artLook({ skillId }: BattleSkillDTO, weapon: string): Load[] {
  const { skillIdWeaponTypeAniDataMap: map } = FightRunnerData.instance;
  const key = `${skillId}_${weapon}`;
  if (!skillId || map.has(key)) return [];
  const list: SkillAni[] = [];
  // Entered before anything is loaded, so a second blow with the same art and weapon finds the key
  // and asks for nothing. `list` is the same array that is filled below.
  map.set(key, { useIdx: 0, list });
  return shuffled(artPictures(skillId, weapon))
    .slice(0, mostLooks)
    .flatMap((id) => {
      const row = Config.getKungFuAnimation(Number(id));
      // The cut to `mostLooks` has already been made, so a missing row is not replaced by another
      // picture: the list gets shorter and may stay empty.
      if (!row) log.error('没有功法特效：', id);
      if (!row) return [];
      const look: SkillAni = { atk: { ani: row.atkAni, ani2: row.atkAni2 }, hit: { ani: row.hitAni } };
      list.push(look);
      return [skillEffect(row.atkRes, look.atk), skillEffect(row.hitRes, look.hit)];
    });
}

function buffLook(buffId: number): Load[] {
  const { buffAniMap } = FightRunnerData.instance;
  const [kind, file, ...clips] = Config.getKungFuBuff(buffId)?.aniEffect ?? [];
  if (!file || buffAniMap.has(buffId)) return [];
  // With two or more clips they are start, main and end: `a, b` gives start `a`, main `b` and no
  // end. A single clip `a` is the main one.
  const [aniStart, ani, aniEnd] = clips.length > 1 ? clips : [undefined, clips[0]];
  const look = { once: kind === '1', file, aniStart, ani: ani ?? '', aniEnd };
  buffAniMap.set(buffId, look);
  return [skillEffect(file, look)];
}

/** Brings an effect the data that it plays. */
export const skillEffect = (file: string, effect: Effect) =>
  figure(App.resSkillEffectPath, file, (data) => {
    // Writes into the object that the map already holds; until the load is done, its `data` is not
    // set by this.
    effect.data = data;
  });

/**
 * Each item draws its number once, before sorting, so comparisons stay consistent; the given list
 * is left as it was.
 */
const shuffled = <T>(list: readonly T[]) =>
  list
    .map((item) => [random(), item] as const)
    .sort(([a], [b]) => a - b)
    .map(([, item]) => item);
