import { Config } from '../../config';
import { stopTweens, tween } from '../../engine';
import type { List } from '../../kit';
import type { UI_ComForgeCurNextLevelRate, UI_ComProbability } from '../../ui/views/Main';

/** In seconds: from one row to the next, and half a turn. */
const delay = 0.08;
const half = 0.1;

/** Chances in hundredths of a percent: [quality, chance]. */
export type Rates = readonly (readonly number[])[];

export const rateOf = (rates: Rates, quality: number) => (rates.find(([each]) => each === quality)?.[1] ?? 0) / 100;

const qualitiesFrom = (rates: Rates) => {
  const lowest = Math.min(...rates.map(([quality]) => quality));
  return Config.Data.EquipQualityTable.filter(({ level }) => level >= lowest);
};

/**
 * A row for each quality from the lowest one on, with its name and colour; `draw` fills in the chances. With `turn` one
 * row after the other turns over, and has the new chances on its back.
 */
export function showRates<Row extends UI_ComForgeCurNextLevelRate | UI_ComProbability>(
  list: List<Row>,
  rates: Rates,
  draw: (row: Row, quality: number) => void,
  turn = false,
) {
  const qualities = qualitiesFrom(rates);
  const render = (i: number, row: Row) => {
    const { name, iconLevel, level } = qualities[i];
    row.tfTitle.text = name;
    row.c_color.selectedIndex = iconLevel - 1;
    draw(row, level);
  };
  list.itemRenderer = render;
  const rows = list.rows<Row>();
  for (const row of rows) {
    stopTweens(row);
    row.scaleX = 1;
  }
  if (!turn || rows.length !== qualities.length) {
    list.numItems = qualities.length;
    return;
  }
  rows.forEach((row, i) => {
    tween<{ scaleX: number }>(row)
      .wait(i * delay)
      .to(half, { scaleX: 0 })
      .call(() => render(i, row))
      .to(half, { scaleX: 1 })
      .start();
  });
}
