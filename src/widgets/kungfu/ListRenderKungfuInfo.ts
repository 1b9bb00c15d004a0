import { CnTools } from '../../app';
import { Config, type KungFuRow } from '../../config';
import { ConfigTools, Datas, type KungfuSlot, kungfuSlots } from '../../data';
import type { List } from '../../kit';
import type { RoleSkillDTO } from '../../proto';
import type { UI_ComMainKungfuDesc } from '../../ui/views/Main';
import { fitView } from '../fit';

interface Effect {
  type: 'main' | 'minor' | 'suit' | 'exactLevel';
  /** It works now. */
  isEffect: boolean;
  desc: string;
  /** The rank that brings it. */
  desc2?: string;
}

const mainSlots: readonly KungfuSlot[] = ['mainSword', 'jueji', 'neigong', 'shenfa'];
/** Swords and finishing moves also work in second places. */
const withMinor = [1, 2];
/** From this type on an art needs no place. */
const firstSpecial = 5;

/** What a martial art does, line by line, and which of that works now. */
export class ListRenderKungfuInfo {
  /** With the levels and places of the player, or of somebody else. */
  static render(list: List, kungfuId: number, of: RoleSkillDTO = Datas.allData.skill) {
    const art = Config.getKungFu(kungfuId);
    const effects = art ? effectsOf(art, of) : [];
    list.data = effects;
    list.itemRenderer ??= ListRenderKungfuInfo.renderItem(list);
    list.numItems = effects.length;
    list.scrollToTop();
  }

  static renderItem(list: List) {
    return (index: number, row: UI_ComMainKungfuDesc) => {
      const { type, isEffect, desc, desc2 }: Effect = list.data[index];
      row.c_state.page = type;
      row.c_effect.page = isEffect ? 'yes' : 'no';
      row.tf.setVars(desc);
      if (desc2) row.tfRank.setVars(desc2);
      fitView(row, row.tf, 14);
    };
  }
}

function effectsOf(art: KungFuRow, { skills = [], groups = [] }: RoleSkillDTO): Effect[] {
  const { id, type, skillId1, skillId2, multiplicityAddAttribute, multiplicityAddEffect } = art;
  const skill = skills.find(({ tplId }) => tplId === id);
  const { level: gfLv = 0, rank: gfRk = 0 } = skill ?? {};
  const slot = kungfuSlots.find((slot) => groups[0]?.[slot] === id);
  const isMain = slot ? mainSlots.includes(slot) : !!skill && type >= firstSpecial;
  const main = Config.getKungFuEffect(skillId1);
  if (!main) return [];
  const effects: Effect[] = [
    { type: 'main', isEffect: isMain, desc: ConfigTools.countKungfuDescFormula(main.desc, { gfLv, gfRk }) },
  ];

  const minor = withMinor.includes(type) && Config.getKungFuEffect(skillId2);
  if (minor) {
    const desc = ConfigTools.countKungfuDescFormula(minor.desc, { gfLv, gfRk: 0 });
    effects.push({ type: 'minor', isEffect: !!slot && !isMain, desc });
  }

  const suits = Config.Data.KungFuCombination.filter(({ kungfuId }) => kungfuId === id);
  if (suits.length) {
    const isMet = suits.some(({ relation }) =>
      relation.every(([place, other]) => groups[0]?.[kungfuSlots[place - 1]] === other),
    );
    effects.push({ type: 'suit', isEffect: isMet, desc: suits[0].desc });
  }

  const byRank = (rank: number, desc: string) => ({ rank, desc });
  const gains = [
    ...multiplicityAddAttribute.map(([rank, property, value]) =>
      byRank(rank, ConfigTools.getPropertyAddStr(property, value)),
    ),
    ...multiplicityAddEffect.flatMap(([rank, effect]) => {
      const row = Config.getKungfuAdvancedEffect(effect);
      return row ? byRank(rank, row.desc.replace(/[[\]]/g, '')) : [];
    }),
  ].sort((a, b) => a.rank - b.rank);
  const learnedTo = skill ? gfRk : -1;
  for (const { rank, desc } of gains)
    effects.push({ type: 'exactLevel', isEffect: rank <= learnedTo, desc, desc2: CnTools.getNumStr(rank) });
  return effects;
}
