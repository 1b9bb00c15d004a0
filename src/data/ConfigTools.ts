import { App, CnTools, LongTools } from '../app';
import { type CharacterResRow, Config, type FightBgRow, type GangFlagRow, type MonsterRow } from '../config';
import { evaluate, log, random } from '../engine';
import { type ASkinDTO, decodePropType, type PropDTO, type SkinDTO, type TaskDTO } from '../proto';
import { firstRate } from './bodyPower';
import { Datas } from './Datas';
import type { KungfuEntry } from './DatasExtKungfu';
import { ServerTime } from './ServerTime';

/** Types of tasks that are either done or not: their progress shows as 0 or 1. */
const doneOrNot = [3, 9, 26, 52];
/** The head of those who never chose one. */
const usualHead = 501;

/** Answers that take several tables, or tables and the player's state. */
export class ConfigTools {
  static getTaskNeedNum(taskId: number) {
    const task = Config.getTask(taskId);
    if (!task) log.warn('getTaskNeedNum，不存在的任务', taskId);
    return task ? (doneOrNot.includes(task.type) ? 1 : task.needNum[0]) : 999999;
  }

  static getTaskFinishNum(record?: TaskDTO | null) {
    if (!record?.taskId) return 0;
    const progress = LongTools.toNumber(record.progress);
    const task = Config.getTask(record.taskId);
    if (!task || !doneOrNot.includes(task.type)) return progress;
    return progress >= task.needNum[0] ? 1 : 0;
  }

  /** Ready to be claimed, or claimed already. */
  static isTaskFinished(record: TaskDTO) {
    return ConfigTools.getTaskFinishNum(record) >= ConfigTools.getTaskNeedNum(record.taskId ?? 0);
  }

  /** Records of other players may lack the realm: then it is the highest that their level reaches. */
  static getRealmIdByRole({ realmId, level }: { realmId?: number; level?: number }) {
    if (realmId) return realmId;
    const realms = Config.Data.RealmTable;
    const above = level ? realms.findIndex(({ levelLimit }) => levelLimit > level) : 0;
    return (above < 0 ? realms.at(-1)! : realms[Math.max(above - 1, 0)]).id;
  }

  /** The look worn: the one chosen, else the best that the realm gives. */
  static getUseRoleId(skin: SkinDTO, realmId: number) {
    if (skin.useId) return skin.useId;
    const looks = Config.getCharacterImage_type(skin.base ?? 0);
    return (looks.filter(({ limit }) => limit <= realmId).at(-1) ?? looks[0] ?? Config.Data.CharacterImage[0]).id;
  }

  /** All looks that the player may wear: bought ones, those of the realm, and those that kungfu brings. */
  static getUnlockSkinId(skin: SkinDTO, realmId: number): ASkinDTO[] {
    const bought = (skin.list ?? []).filter(lasts);
    const learned = new Set(Datas.allData.skill.skills.map(({ tplId }) => tplId));
    const given = [
      ...Config.getCharacterImage_type(skin.base ?? 0).filter(({ limit }) => limit <= realmId),
      ...Config.getCharacterImage_group(2).filter(({ limit }) => learned.has(limit)),
    ];
    return [...bought, ...given.map(({ id }) => ({ tplId: id }))];
  }

  /** The figure of a player by his looks, or of a monster. */
  static getCharacterResByBaseRoleDTO(
    skin: SkinDTO | null | undefined,
    realmId: number,
    monsterId?: number,
  ): CharacterResRow {
    const { resId } = skin
      ? (Config.getCharacterImage(ConfigTools.getUseRoleId(skin, realmId)) ?? Config.Data.CharacterImage[0])
      : monsterLike(monsterId, '没有找到怪物的配置,暂用第一个怪物形象代替:');
    return Config.getCharacterRes(resId) ?? Config.Data.CharacterRes[0];
  }

  static getCharacterRes() {
    return ConfigTools.getCharacterResByBaseRoleDTO(Datas.allData.skin, ConfigTools.getRealmIdByRole(Datas.role.base));
  }

  /** Address of the round head of a player, or of a monster's picture. */
  static getHeadUrl(skin: SkinDTO | null | undefined, _realmId?: number, monsterId?: number, body = false) {
    if (skin) {
      skin.head ||= usualHead;
      return App.getResRoleHeadImage_Round_headID(skin.head);
    }
    const { head } = monsterLike(monsterId, '没有找到怪物的配置,暂用第一个怪物头像代替:');
    return App.getResMonsterHead(body ? `${head}_body` : head);
  }

  /** Whether the player may use a head. */
  static checkHeadLockStatus(headId: number) {
    const { skin } = Datas.allData;
    const [kind, value] = Config.getCharacterHead(headId)?.limit ?? [];
    if (kind === 1) return has(ConfigTools.getUnlockSkinId(skin, Datas.role.base.realmId), value);
    return kind === 2 && has(skin.headList, headId);
  }

  /** Whether the player may use a frame around his head. */
  static checkRectLockStatus(frameId: number) {
    const [kind, value] = Config.getCharacterAvatarFrame(frameId)?.limit ?? [];
    if (kind === 1) return Datas.role.base.realmId >= value;
    return kind === 2 && has(Datas.allData.skin.avatarFrameList, frameId);
  }

  /** The next stage of the story; null after the last one. */
  static getCurLevelConf() {
    const { stageId } = Datas.allData.stage;
    return stageId ? Config.getLevel(Config.getLevel(stageId)?.nextId ?? 0) : Config.Data.Level[0];
  }

  static getCurLevelJingYingConf() {
    const { hardStageId } = Datas.allData.stage;
    if (!hardStageId) return Config.Data.LevelJingYing[0];
    return Config.getLevelJingYing(Config.getLevelJingYing(hardStageId)?.nextId ?? 0);
  }

  /** Where the stage that was just cleared lies, or the next one. */
  static getBgConf_Level(cleared: boolean) {
    const { stageId } = Datas.allData.stage;
    const stage = Config.getLevel(stageId);
    return fightBg(((!cleared && ConfigTools.getCurLevelConf()) || stage || Config.Data.Level[0]).bg);
  }

  static getBgConf_LevelJingYing(cleared: boolean) {
    const stage = Config.getLevelJingYing(Datas.allData.stage.hardStageId);
    if (!stage) return fightBg(Config.Data.Level[0].bg);
    return fightBg(((!cleared && ConfigTools.getCurLevelJingYingConf()) || stage).bg);
  }

  static getBgConf_Nyg() {
    const trial = Config.getNanYG(Datas.allData.taoist?.tplId ?? 0);
    return fightBg((Config.getNanYG(trial?.nextId ?? 0) ?? trial ?? Config.Data.NanYG[0]).scene);
  }

  static getBgConf_Zxl() {
    const floor = Config.getZxlLevels(Datas.allData.pickStarInfo.stageId);
    return fightBg((Config.getZxlLevels(floor?.nextLevel ?? 0) ?? floor ?? Config.Data.ZxlLevels[0]).outBg);
  }

  static getBgConf_chess() {
    return fightBg(49);
  }

  static getMonsterPropertyList(monster?: MonsterRow | null): PropDTO[] | null {
    if (!monster) return null;
    const { atk, def, hp, speed, fightProperty } = monster;
    const properties = [[1, atk], [2, def], [3, hp], [4, speed], ...fightProperty];
    return properties.map(([type, value]) => ({ type: decodePropType[type], val: LongTools.numberToLong(value) }));
  }

  static getMonsterPropertyListById(monsterId: number) {
    return ConfigTools.getMonsterPropertyList(Config.getMonster(monsterId));
  }

  /** Without what stands in secondary places. */
  static filterMonsterShowKungfuId(list: readonly KungfuEntry[]) {
    return list.filter(([slot]) => ![2, 3, 7, 8].includes(slot));
  }

  /** A flag comes with the guild's level, or the guild has bought it. */
  static factionFlagIsUnlock({ id, unlockRule: [kind, level] }: GangFlagRow) {
    const { gang } = Datas.allData.gangdata;
    return kind === 1 ? (gang?.level ?? 1) >= level : kind === 2 && has(gang?.flags, id);
  }

  static getFactionUnlockFlag() {
    return Config.Data.GangFlag.filter(ConfigTools.factionFlagIsUnlock);
  }

  /** Such as "攻击+150万" or "攻击加成+12.50%". */
  static getPropertyAddStr(propertyId: number, value: number, withName = true, withPlus = true, decimals = 2) {
    const property = Config.getIdStrPropertyName(propertyId);
    if (!property) log.warn('找不到属性名称:', propertyId);
    const name = withName ? (property?.name ?? '') : '';
    const number = propertyId < firstRate ? CnTools.formatNum(value) : `${(value / 100).toFixed(decimals)}%`;
    return name + (withPlus ? '+' : '') + number;
  }

  static getPropertyAddStrJustNum(propertyId: number, value: number, withPlus = true, decimals = 2) {
    return ConfigTools.getPropertyAddStr(propertyId, value, false, withPlus, decimals);
  }

  /** Works out the formulas in a description: "{gfLv*10+5}" becomes "35.00". */
  static countKungfuDescFormula(text: string, variables: Record<string, number | null | undefined>) {
    return text.replace(/{([^}]+)}/g, (_, formula) => ConfigTools.countFormula(formula, variables)?.toFixed(2) ?? '?');
  }

  /** To hundredths; nothing for a formula that makes no sense. */
  static countFormula(formula: string, variables: Record<string, number | null | undefined>) {
    const known = Object.fromEntries(Object.entries(variables).map(([name, value]) => [name, value ?? 0]));
    try {
      const value = Math.round(evaluate(formula, known) * 100) / 100;
      if (Number.isFinite(value)) return value;
    } catch (error) {
      log.error('配置公式错误:', formula, error);
    }
    return undefined;
  }

  /** How many arena tokens the player can hold; the cards raise it. */
  static getYwlNumMax() {
    return Config.Data.ConstServer.ywlNumLimit[1 + Number(Datas.isMonthVip) + 2 * Number(Datas.isLifeVip)];
  }

  /** Draws from [value, weight] pairs; what the weights leave of the total goes to the first. */
  static getRandomAni<T>(list: readonly (readonly [T, number | string])[], total = 100) {
    return (draw(list, total) ?? list[0])[0];
  }

  /** Draws a [value, weight] pair; what the weights leave of the total goes to the last. @contract */
  static getRandomItem<Pair extends readonly [unknown, number | string]>(list: readonly Pair[], total = 100) {
    return draw(list, total) ?? list.at(-1)!;
  }

  /** Both ends may come. */
  static getRandomInt(min: number, max: number) {
    const lowest = Math.ceil(min);
    return lowest + Math.floor(random() * (Math.floor(max) - lowest + 1));
  }
}

/** For ever, or still for a while. */
const lasts = ({ expireTime }: ASkinDTO) =>
  LongTools.isZeroOrNull(expireTime) || LongTools.toNumber(expireTime) > ServerTime.getServerTime();

const has = (owned: readonly ASkinDTO[] | undefined, id: number) =>
  !!owned?.some((each) => each.tplId === id && lasts(each));

const fightBg = (id: number): FightBgRow => Config.getFightBg(id) ?? Config.Data.FightBg[0];

/** A battle never lacks its opponent: the first monster stands in. */
function monsterLike(monsterId: number | undefined, complaint: string) {
  const monster = Config.getMonster(monsterId ?? 0);
  if (!monster) log.warn(complaint, monsterId);
  return monster ?? Config.Data.Monster[0];
}

function draw<Pair extends readonly [unknown, number | string]>(list: readonly Pair[], total: number) {
  let left = random() * total;
  return list.find(([, weight]) => {
    left -= Number(weight);
    return left <= 0;
  });
}
