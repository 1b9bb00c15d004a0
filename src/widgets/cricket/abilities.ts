import type { UI_ComProperty } from '../../ui/views/CuZhi';

/**
 * The abilities of a cricket, in the order of the server's numbers for them: page, name, value, growth rate, and the
 * two that a washing offers in their place.
 */
export const abilities = [
  ['hp', '血:', 'endurance', 'enduranceGrowthRate', 'washEnduranceGrowth', 'washEnduranceGrowthRate'],
  ['shi', '势:', 'momentum', 'momentumGrowthRate', 'washMomentumGrowth', 'washMomentumGrowthRate'],
  ['ya', '牙:', 'atk', 'atkGrowthRate', 'washAtkGrowth', 'washAtkGrowthRate'],
  ['dou', '斗:', 'horn', 'hornGrowthRate', 'washHornGrowth', 'washHornGrowthRate'],
] as const;

export function drawAbility(row: UI_ComProperty, [page, name]: (typeof abilities)[number], value = 0, rate = 0) {
  row.c_tab.page = page;
  row.tfName.text = name;
  row.tfValue.text = `${value}`;
  row.tfAdd.setVars(`${(rate / 10_000).toFixed(2)}%`);
}
