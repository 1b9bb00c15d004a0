import type { ListData } from '../data';
import { shares } from './shares';

interface Size {
  width: number;
  height: number;
}

/** Where the rows of a list stand, and how much room they take together. */
export interface Places extends Size {
  xs: number[];
  ys: number[];
}

/**
 * Puts rows one after the other in the direction of the list, in grids line by line.
 * `sizeOf` gives nothing for hidden rows, which take no room. With `isEndless` the gap after the last row counts too.
 */
export function placeRows(
  count: number,
  sizeOf: (index: number) => Size | undefined,
  { flow, gapX = 0, gapY = 0, columns = 0, align = 'left', valign = 'top', scroll }: ListData,
  view: Size,
  isEndless = false,
): Places {
  const [left, top, right, bottom] = scroll?.padding ?? [0, 0, 0, 0];
  const room = { width: view.width - left - right, height: view.height - top - bottom };
  // Lines of a grid run across the direction in which the list grows; columns and rows have one row in each line.
  const isDown = flow === 'column' || flow === 'grid';
  const isGrid = flow === 'grid' || flow === 'grid-x';
  const [along, across] = isDown ? (['height', 'width'] as const) : (['width', 'height'] as const);
  const [alongGap, acrossGap] = isDown ? [gapY, gapX] : [gapX, gapY];
  const upright = valign === 'around' ? 'middle' : valign;
  const [alongShare, acrossShare] = isDown ? [shares[upright], shares[align]] : [shares[align], shares[upright]];
  const alongs: number[] = new Array(count).fill(0);
  const acrosses: number[] = new Array(count).fill(0);

  const lineOf: number[] = new Array(count).fill(0);
  let lines = 0;
  let length = 0;
  let breadth = 0;
  let line: number[] = [];
  let lineLength = 0;
  let lineBreadth = 0;
  const endLine = () => {
    if (!line.length) return;
    const shift = Math.max(0, room[across] - lineBreadth) * acrossShare;
    for (const index of line) {
      alongs[index] = length;
      acrosses[index] += shift;
      lineOf[index] = lines;
    }
    lines++;
    length += lineLength + alongGap;
    breadth = Math.max(breadth, lineBreadth);
    line = [];
    lineLength = lineBreadth = 0;
  };
  for (let index = 0; index < count; index++) {
    const size = sizeOf(index);
    if (!size) {
      alongs[index] = length;
      continue;
    }
    const next = line.length ? lineBreadth + acrossGap : 0;
    const isFull = isGrid ? (columns ? line.length >= columns : next + size[across] > room[across] + 0.5) : true;
    if (line.length && isFull) endLine();
    acrosses[index] = line.length ? next : 0;
    lineBreadth = acrosses[index] + size[across];
    lineLength = Math.max(lineLength, size[along]);
    line.push(index);
  }
  endLine();
  if (length && !isEndless) length -= alongGap;

  const free = Math.max(0, room[along] - length);
  const isParted = isDown && valign === 'around';
  const [alongStart, acrossStart] = isDown ? [top, left] : [left, top];
  for (let index = 0; index < count; index++) {
    alongs[index] += alongStart + (isParted ? Math.round((free * (lineOf[index] + 0.5)) / lines) : free * alongShare);
    acrosses[index] += acrossStart;
  }
  const [xs, ys] = isDown ? [acrosses, alongs] : [alongs, acrosses];
  const [width, height] = isDown ? [breadth, length] : [length, breadth];
  return { xs, ys, width: width + left + right, height: height + top + bottom };
}
