import { CnTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { FightRunnerData } from '../FightRunnerData';

const nameOf = (id?: number) => {
  const { fightData } = FightRunnerData.instance;
  const { attacker, defender } = fightData!;
  return (id === attacker?.id ? attacker : defender)?.name ?? '';
};

/** What becomes of those who carry a buff, by rows of the table `KungFuBuff`. */
const fates: Record<number, string | undefined> = {
  1: '身上着了火',
  2: '冻得动弹不得',
  3: '中了毒',
  4: '头晕目眩',
  6: '运功疗伤',
  7: '露出破绽',
  8: '伤口难愈',
  9: '心神大乱',
  11: '战意高涨',
  12: '身影飘忽',
  23: '被护盾震伤',
  25: '伤势发作',
};

/** How a plain blow begins; blows take turns. */
const openings = ['抢步出招', '欺身直进', '侧身抢攻', '沉肩疾进', '趁隙出手'];

/** Tells the blow that is shown, below the stage. */
export function tellBlow() {
  const data = FightRunnerData.instance;
  const { actorId, fightBack } = data.getCurTurnData()!;
  const { skillId, effects = [] } = data.getCurSkillData()!;
  const art = Config.getKungFu(skillId ?? 0)?.name;
  const actor = nameOf(actorId);
  const opening = openings[(data.curRoundIdx * 2 + data.curTurnIdx) % openings.length];
  const plain = fightBack ? '格开来招，反手还击' : data.curSkillIdx ? '再补一招' : opening;
  const blow = actor + (art ? `使出「${art}」` : plain);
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

/** Tells what a buff does to a fighter, in the same breath as what has led to it. */
export function tellBuff(buff: number, fighter: number | undefined, isMore: boolean) {
  const fate = fates[buff];
  if (!fate) return;
  const { plainText } = FightRunnerData.instance.panel.tfWords;
  tell(`${isMore ? `${plainText}，` : ''}${nameOf(fighter)}${fate}`);
}

/** Something else that befalls a fighter. */
export const tellOf = (fighter: number | undefined, what: string) => tell(nameOf(fighter) + what);

function tell(text: string) {
  FightRunnerData.instance.panel.tfWords.plainText = text;
}
