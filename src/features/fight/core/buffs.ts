import { LongTools, SoundPlayer } from '../../../app';
import { Config, type KungFuBuffRow } from '../../../config';
import { log } from '../../../engine';
import { playOnce } from '../../../kit';
import type { BattleBuffDTO, PTValDTO } from '../../../proto';
import type { UI_ComBuff } from '../../../ui/views/Fight';
import { type BuffAni, FightRunnerData } from '../FightRunnerData';
import { ComFightRole } from '../stage/ComFightRole';
import { fall, least } from './defeat';
import { FightRunnerRoleAction } from './FightRunnerRoleAction';
import { tellBuff, tellOf } from './words';

/** Ms that a change of health is left to be read. */
const reading = 300;
/** Ms that a fighter lies there before he rises again. */
const lying = 1000;

/** Row of the table `KungFuBuff`. */
const shield = 5;

/** How an icon looks; all others are good or bad. */
const looks = {
  jiamuPai: 'jiamu',
  binhuoPai: 'binghuo',
  wutuPai: 'wutu',
  genjingPai: 'gengjin',
  wushuiPai: 'renshui',
} as const;

/** Shows buffs one after the other; `done` follows the last one, within the call when none takes time. */
export function addIconToListFromBuffData(buffs: readonly BattleBuffDTO[] | undefined, done: () => void, index = 0) {
  const buff = buffs?.[index];
  if (!buff) return done();
  const data = FightRunnerData.instance;
  const next = data.battle.live(() => addIconToListFromBuffData(buffs, done, index + 1));
  const { buffId = 0, changeVal, revive } = buff;
  const carrier = buff.actorId || buff.fromId;
  const row = Config.getKungFuBuff(buffId);
  if (row) showIcon(buff, row);
  else log.error('没有buff配置:', buffId);
  if (revive) {
    data.battle.after(lying, () => {
      const role = data.getRoleById(carrier)!;
      // Nobody acts before he stands.
      let waits = 2;
      const ready = () => --waits || next();
      FightRunnerRoleAction.play(role, 'f_revive', ready);
      tellOf(carrier, '又站了起来');
      handleBuffValueChange(buffId, changeVal, carrier, ready);
    });
    return;
  }
  // At first the foe speaks.
  if (buffs !== data.fightData?.buffs)
    tellBuff(buffId, carrier, index > 0 || buffs === data.getCurSkillData()?.postBuffs);
  playBuff(buffId, carrier);
  handleBuffValueChange(buffId, changeVal, carrier, next);
}

function showIcon(buff: BattleBuffDTO, { id, showIcon, showTxt, gOrB }: KungFuBuffRow) {
  if (showIcon !== 1 && showIcon !== 2) return;
  const data = FightRunnerData.instance;
  const list = data.getBuffListById(buff.actorId);
  const shown = list.rows().find((icon) => (icon.data as BattleBuffDTO).buffId === id);
  if (shown) {
    if (showIcon === 2) shown.tfCount.text = `${Number(shown.tfCount.text || 1) + 1}`;
    return;
  }
  const icon = list.take() as UI_ComBuff;
  icon.data = buff;
  icon.tf.text = showTxt;
  icon.tfCount.text = '';
  icon.c_lr.page = data.isLeft(buff.actorId) ? 'left' : 'right';
  const { ConstBuff } = Config.Data;
  const special = (Object.keys(looks) as (keyof typeof looks)[]).find((name) => ConstBuff[name] === id);
  icon.c_buff.page = special ? looks[special] : gOrB === 1 ? '1' : '2';
}

/** What is seen of a buff on its carrier: a flash, or something that stays as long as its icon does. */
function playBuff(buffId: number, carrier?: number) {
  const { buffAniMap, speed } = FightRunnerData.instance;
  const look = buffAniMap.get(buffId);
  const role = FightRunnerData.instance.getRoleById(carrier);
  if (!look || !role || (!look.once && lastingOf(role, buffId))) return;
  const frame = role.getBeAtkEffectPlayer();
  frame.component.setData(look.data);
  if (look.once) {
    playOnce(frame, look.ani, () => ComFightRole.releaseAniPlayer(frame), { timeScale: speed });
    return;
  }
  frame.data = buffId;
  role.addDelayBuffAni(frame);
  const stay = () => {
    if (frame.data === buffId) frame.component.play(look.ani, true, speed);
  };
  if (look.aniStart) playOnce(frame, look.aniStart, stay, { timeScale: speed });
  else stay();
}

const lastingOf = (role: ComFightRole, buffId: number) => role.delayBuffAniList.find(({ data }) => data === buffId);

/** Shows what a buff changes, one value after the other. */
function handleBuffValueChange(
  buffId: number,
  changes: readonly PTValDTO[] | undefined,
  fighter: number | undefined,
  done: () => void,
  index = 0,
) {
  const change = changes?.[index];
  if (!change) return done();
  const data = FightRunnerData.instance;
  const { battle, speed } = data;
  const next = battle.live(() => handleBuffValueChange(buffId, changes, fighter, done, index + 1));
  const role = data.getRoleById(fighter)!;
  const [value, final, rest] = [change.val, change.finalVal, change.finalVal2].map(LongTools.toNumber);
  if (change.type === 'P_Hp') data.updateHpNow(final, rest, fighter);
  else if (change.type === 'P_MaxHp') data.updateHpMax(final, fighter);
  else if (change.type === 'p_Shield') data.updateHuDun(final, fighter);
  else return next();
  if (value < 0) dropBrokenShield(fighter);

  if (value > 0) {
    data.playFlyTfAdd(value, role);
    SoundPlayer.playEffect('heal');
  } else if (value < 0 && change.type !== 'P_MaxHp') {
    const isBlow = Config.Data.ConstBuff.showZhuiJiIds.includes(buffId);
    if (isBlow) data.playFlyTfCutSub(value, role);
    else data.playFlyTfCut(value, role);
    // Fire and poison hiss.
    SoundPlayer.playEffect(isBlow ? 'blow' : 'quench');
  }
  // Whatever comes then waits for his fall.
  if (change.type === 'P_Hp' && value < 0 && final < least) fall(role);
  battle.after(reading / speed, next);
}

/** Takes the icons of buffs off a fighter, with what was seen of them. */
export function removeBuffs(fighter: number | undefined, isOver: (buffId: number) => boolean) {
  const data = FightRunnerData.instance;
  const list = data.getBuffListById(fighter);
  const role = data.getRoleById(fighter);
  for (const icon of list.rows()) {
    const { buffId = 0 } = icon.data as BattleBuffDTO;
    if (!isOver(buffId)) continue;
    log.info('【buff】消失:', buffId, Config.getKungFuBuff(buffId)?.showTxt);
    list.giveBack(icon);
    const frame = role && lastingOf(role, buffId);
    if (frame) fade(role, frame, data.buffAniMap.get(buffId));
  }
}

/** A shield is seen as long as it holds. */
export function dropBrokenShield(fighter?: number) {
  const data = FightRunnerData.instance;
  if (!(data.isLeft(fighter) ? data.leftHuDun : data.rightHuDun)) removeBuffs(fighter, (buffId) => buffId === shield);
}

function fade(role: ComFightRole, frame: ComFightRole['delayBuffAniList'][number], look?: BuffAni) {
  // The same buff may come again while this one fades.
  frame.data = undefined;
  if (look?.aniEnd) playOnce(frame, look.aniEnd, () => role.removeDelayBuffAni(frame));
  else role.removeDelayBuffAni(frame);
}
