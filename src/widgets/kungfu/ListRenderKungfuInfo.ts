import { CnTools, StrExt } from '../../app';
import { Config, type KungFuRow } from '../../config';
import { ConfigTools, Datas, DatasExtKungfu, mainPlaces } from '../../data';
import { log } from '../../engine';
import type { List } from '../../kit';
import type { RoleSkillDTO } from '../../proto';
import type { UI_ComMainKungfuDesc } from '../../ui/views/Main';
import { fitView } from '../fit';

interface Effect {
  type: 'main' | 'minor' | 'suit' | 'exact' | 'exactLevel';
  /** It works now. */
  isEffect: boolean;
  desc: string;
  /** The rank that brings it. */
  desc2?: string;
  /** What one more level adds. */
  next?: string;
}

interface Options {
  /** With what the next level adds. */
  next?: boolean;
}

/** Swords and finishing moves also work in second places. */
const withMinor = [1, 2];
/** From this type on an art needs no place. */
const firstSpecial = 5;

/** What a martial art does, line by line, and which of that works now. */
export class ListRenderKungfuInfo {
  /** Rank by rank, with the levels and places of the player, or of somebody else. */
  static render(list: List, kungfuId: number, of: RoleSkillDTO = Datas.allData.skill, options: Options = {}) {
    const art = Config.getKungFu(kungfuId);
    const state = art && stateOf(art, of);
    show(list, state ? [...mainEffects(state, state.isMain, options), ...gainsByRank(state)] : []);
    list.scrollToTop();
  }

  /** What the ranks have brought so far is added up. With `isNew` everything counts as working. */
  static renderCombine(list: List, kungfuId: number, isNew = false) {
    const art = Config.getKungFu(kungfuId);
    if (!art) return show(list, []);
    const state = stateOf(art, Datas.allData.skill);
    const { place, isMain, gfRk } = state;
    const main = mainEffects(state, !!place && isMain);
    const gains = main.length ? ListRenderKungfuInfo.combineRankEffect(kungfuId, gfRk) : [];
    const exact = gains.map(({ desc, mainOrDeputy }): Effect => {
      return { type: 'exact', isEffect: !!place && isMain === !mainOrDeputy, desc };
    });
    const effects = [...main, ...exact];
    show(list, isNew ? effects.map((effect) => ({ ...effect, isEffect: true })) : effects);
  }

  /** The effects of all ranks up to this one; those with the same wording are one, with the sum of their numbers. */
  static combineRankEffect(kungfuId: number, rank: number) {
    const groups = new Map<string, { numList: number[]; mainOrDeputy: number }>();
    for (const [needed, effect] of Config.getKungFu(kungfuId)?.multiplicityAddEffect ?? []) {
      if (needed > rank) continue;
      const row = Config.getKungfuAdvancedEffect(effect);
      if (!row) {
        log.error('缺少功能升重效果：', kungfuId, effect);
        return [];
      }
      const { txt, numList } = ListRenderKungfuInfo.descToFormat(row.desc);
      const group = groups.get(txt);
      const sums = group?.numList.map((sum, i) => sum + numList[i]) ?? numList;
      groups.set(txt, { numList: sums, mainOrDeputy: (group ?? row).mainOrDeputy });
    }
    return Array.from(groups, ([txt, { numList, mainOrDeputy }]) => {
      const numbers = numList.map((number) => number.toFixed(2));
      return { desc: StrExt.replacePlaceholder(txt, numbers), mainOrDeputy };
    });
  }

  /** "伤害提高[5]%" is the wording "伤害提高{a}%" and the number 5. */
  static descToFormat(text: string) {
    const numList: number[] = [];
    const txt = text.replace(/\[([^\]]*)\]/g, (_, number) => {
      numList.push(Number(number));
      return `{${String.fromCharCode(96 + numList.length)}}`;
    });
    if (txt.includes('[')) log.error('配置格式错误：', text);
    return { txt, numList };
  }

  static renderItem(list: List) {
    return (index: number, row: UI_ComMainKungfuDesc) => {
      const { type, isEffect, desc, desc2, next }: Effect = list.data[index];
      row.c_state.page = type;
      row.c_effect.page = isEffect ? 'yes' : type === 'exact' ? 'notexact' : 'no';
      row.tf.setVars(desc);
      if (desc2) row.tfRank.setVars(desc2);
      const { tf, tfNext } = row;
      if (tfNext) {
        tfNext.visible = !!next;
        tfNext.text = next ?? '';
        tfNext.y = tf.y + tf.height;
      }
      fitView(row, next && tfNext ? tfNext : tf, 14);
    };
  }
}

function show(list: List, effects: Effect[]) {
  list.data = effects;
  list.itemRenderer ??= ListRenderKungfuInfo.renderItem(list);
  list.numItems = effects.length;
}

/** What the owner has made of an art. */
function stateOf(art: KungFuRow, { skills = [], groups = [] }: RoleSkillDTO) {
  const skill = skills.find(({ tplId }) => tplId === art.id);
  const place = DatasExtKungfu.getKungfuUpIndexWithGroup(art.id, groups[0]);
  const isMain = place ? mainPlaces.includes(place) : !!skill && art.type >= firstSpecial;
  return { art, skill, place, isMain, gfLv: skill?.level ?? 0, gfRk: skill?.rank ?? 0, group: groups[0] };
}
type State = ReturnType<typeof stateOf>;

/** The effect itself, the one in a second place, and the one together with other arts. */
function mainEffects({ art, place, isMain, gfLv, gfRk, group }: State, works: boolean, { next }: Options = {}) {
  const { id, type, skillId1, skillId2 } = art;
  const main = Config.getKungFuEffect(skillId1);
  if (!main) return [];
  const describe = (desc: string, gfRk: number) => ({
    desc: ConfigTools.countKungfuDescFormula(desc, { gfLv, gfRk }),
    next: next ? gainOfLevel(desc, { gfLv, gfRk }) : undefined,
  });
  const effects: Effect[] = [{ type: 'main', isEffect: works, ...describe(main.desc, gfRk) }];

  const minor = withMinor.includes(type) && Config.getKungFuEffect(skillId2);
  if (minor) effects.push({ type: 'minor', isEffect: !!place && !isMain, ...describe(minor.desc, 0) });

  const suits = Config.Data.KungFuCombination.filter(({ kungfuId }) => kungfuId === id);
  if (suits.length) {
    const isMet = suits.some(({ relation }) =>
      relation.every(([place, other]) => DatasExtKungfu.getKungfuUpIndexWithGroup(other, group) === place),
    );
    effects.push({ type: 'suit', isEffect: isMet, desc: suits[0].desc });
  }
  return effects;
}

/** "+2.20%" for each number in the text that grows. */
function gainOfLevel(text: string, { gfLv, gfRk }: { gfLv: number; gfRk: number }) {
  const gains = Array.from(text.matchAll(/{([^}]+)}(%?)/g), ([, formula, unit]) => {
    const [now, then] = [gfLv, gfLv + 1].map((gfLv) => ConfigTools.countFormula(formula, { gfLv, gfRk }) ?? 0);
    return then > now ? `+${(then - now).toFixed(2)}${unit}` : '';
  }).filter(Boolean);
  return gains.length ? `升一级 ${gains.join('，')}` : undefined;
}

function gainsByRank({ art, skill, gfRk }: State): Effect[] {
  const byRank = (rank: number, desc: string) => ({ rank, desc });
  const gains = [
    ...art.multiplicityAddAttribute.map(([rank, property, value]) =>
      byRank(rank, ConfigTools.getPropertyAddStr(property, value)),
    ),
    ...art.multiplicityAddEffect.flatMap(([rank, effect]) => {
      const row = Config.getKungfuAdvancedEffect(effect);
      return row ? byRank(rank, plainEffect(row.desc)) : [];
    }),
  ].sort((a, b) => a.rank - b.rank);
  const learnedTo = skill ? gfRk : -1;
  return gains.map(({ rank, desc }) => {
    return { type: 'exactLevel', isEffect: rank <= learnedTo, desc, desc2: CnTools.getNumStr(rank) };
  });
}

/** Numbers that are added up stand in brackets. */
export const plainEffect = (desc: string) => desc.replace(/[[\]]/g, '');
