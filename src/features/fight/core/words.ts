import { CnTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { FightRunnerData } from '../FightRunnerData';

const nameOf = (id?: number) => {
  const { fightData } = FightRunnerData.instance;
  const { attacker, defender } = fightData!;
  return (id === attacker?.id ? attacker : defender)?.name ?? '';
};

/** Tells the blow that is shown, below the stage. */
export function tellBlow() {
  const data = FightRunnerData.instance;
  const { actorId, fightBack } = data.getCurTurnData()!;
  const { skillId, effects = [] } = data.getCurSkillData()!;
  const art = Config.getKungFu(skillId ?? 0)?.name;
  const actor = nameOf(actorId);
  const blow = art ? `${actor}使出「${art}」` : fightBack ? `${actor}格开来招，反手还击` : `${actor}抢步出招`;
  const target = nameOf(effects[0]?.actorId);
  const cost = (isShield: boolean) =>
    effects.reduce((sum, { hpVal }) => {
      const value = (hpVal?.type === 'p_Shield') === isShield ? LongTools.toNumber(hpVal?.val) : 0;
      return sum - Math.min(0, value);
    }, 0);
  const harm = cost(false);
  const what = effects[0]?.dodge
    ? `${target}侧身闪过`
    : !harm && cost(true)
      ? `${target}的护盾挡了下来`
      : `伤敌${CnTools.formatNum(harm)}`;
  const isCritical = effects.some(({ huixin }) => huixin);
  tell(`${blow}，${isCritical ? '正中要害，' : ''}${what}`);
}

/** Something else that befalls a fighter. */
export const tellOf = (fighter: number | undefined, what: string) => tell(nameOf(fighter) + what);

function tell(text: string) {
  FightRunnerData.instance.panel.tfWords.plainText = text;
}
