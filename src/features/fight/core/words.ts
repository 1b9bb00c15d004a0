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
  const harm = effects.reduce((sum, { hpVal }) => sum - Math.min(0, LongTools.toNumber(hpVal?.val)), 0);
  const target = nameOf(effects[0]?.actorId);
  const what = effects[0]?.dodge ? `${target}侧身闪过` : `伤敌${CnTools.formatNum(harm)}`;
  const isCritical = effects.some(({ huixin }) => huixin);
  tell(`${blow}，${isCritical ? '正中要害，' : ''}${what}`);
}

/** Something else that befalls a fighter. */
export const tellOf = (fighter: number | undefined, what: string) => tell(nameOf(fighter) + what);

function tell(text: string) {
  FightRunnerData.instance.panel.tfWords.plainText = text;
}
