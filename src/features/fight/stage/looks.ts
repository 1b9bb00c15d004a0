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
  const realm = monster?.realm ?? ConfigTools.getRealmIdByRole(group);
  const skin = monster ? null : (group.skin ?? {});
  return { skin, realm, row: ConfigTools.getCharacterResByBaseRoleDTO(skin, realm, group.monsterId) };
}

/** Everything that will be seen of arts and buffs in a report. */
export function looksOf({ attacker, rounds = [] }: BattleResultDTO): Load[] {
  const loads: Load[] = [];
  const seeBuffs = (buffs: readonly BattleBuffDTO[] = []) => {
    for (const { buffId = 0 } of buffs) loads.push(...buffLook(buffId));
  };
  const { leftRole, rightRole } = FightRunnerData.instance;
  for (const { buffs, turns = [] } of rounds) {
    seeBuffs(buffs);
    for (const { actorId, preBuffs, skill = [] } of turns) {
      seeBuffs(preBuffs);
      const target = actorId === attacker?.id ? rightRole : leftRole;
      for (const blow of skill) {
        seeBuffs(blow.preBuffs);
        seeBuffs(blow.postBuffs);
        loads.push(...artLook(blow, target!.ani.weaponType));
      }
    }
  }
  return loads;
}

/** An art looks different on different weapons. */
function artLook({ skillId }: BattleSkillDTO, weapon: string): Load[] {
  const { skillIdWeaponTypeAniDataMap: map } = FightRunnerData.instance;
  const key = `${skillId}_${weapon}`;
  if (!skillId || map.has(key)) return [];
  const list: SkillAni[] = [];
  map.set(key, { useIdx: 0, list });
  return shuffled(artPictures(skillId, weapon))
    .slice(0, mostLooks)
    .flatMap((id) => {
      const row = Config.getKungFuAnimation(Number(id));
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
  const [aniStart, ani, aniEnd] = clips.length > 1 ? clips : [undefined, clips[0]];
  const look = { once: kind === '1', file, aniStart, ani: ani ?? '', aniEnd };
  buffAniMap.set(buffId, look);
  return [skillEffect(file, look)];
}

/** Brings an effect the data that it plays. */
export const skillEffect = (file: string, effect: Effect) =>
  figure(App.resSkillEffectPath, file, (data) => {
    effect.data = data;
  });

const shuffled = <T>(list: readonly T[]) =>
  list
    .map((item) => [random(), item] as const)
    .sort(([a], [b]) => a - b)
    .map(([, item]) => item);
