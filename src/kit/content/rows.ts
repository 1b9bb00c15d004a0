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

/** Rows side by side, across the direction in which the list grows. In columns and rows there is one in each line. */
interface Line {
  rows: number;
  length: number;
  breadth: number;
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
  const isDown = flow === 'column' || flow === 'grid';
  const isGrid = flow === 'grid' || flow === 'grid-x';
  const [along, across] = isDown ? (['height', 'width'] as const) : (['width', 'height'] as const);
  const [alongGap, acrossGap] = isDown ? [gapY, gapX] : [gapX, gapY];
  const [alongStart, acrossStart] = isDown ? [top, left] : [left, top];
  const upright = valign === 'around' ? 'middle' : valign;
  const [alongShare, acrossShare] = isDown ? [shares[upright], shares[align]] : [shares[align], shares[upright]];

  const lines: Line[] = [];
  /** By row: its line, and its place there. Hidden ones stand with the row before them. */
  const lineOf: number[] = [];
  const placeOf: number[] = [];
  const takes = (line: Line, more: number) =>
    isGrid && (columns ? line.rows < columns : line.breadth + acrossGap + more <= room[across] + 0.5);
  for (let index = 0; index < count; index++) {
    const size = sizeOf(index);
    let line = lines.at(-1);
    let place = 0;
    if (size) {
      if (line && takes(line, size[across])) place = line.breadth + acrossGap;
      else {
        line = { rows: 0, length: 0, breadth: 0 };
        lines.push(line);
      }
      line.rows++;
      line.length = Math.max(line.length, size[along]);
      line.breadth = place + size[across];
    }
    lineOf.push(Math.max(0, lines.length - 1));
    placeOf.push(place);
  }

  const starts = [0];
  for (const line of lines) starts.push(starts.at(-1)! + line.length + alongGap);
  const withGap = starts.at(-1)!;
  const length = withGap && !isEndless ? withGap - alongGap : withGap;
  const breadth = lines.reduce((most, line) => Math.max(most, line.breadth), 0);

  const free = Math.max(0, room[along] - length);
  const isParted = isDown && valign === 'around';
  const alongs = lineOf.map((line) => {
    const shift = isParted ? Math.round((free * (line + 0.5)) / lines.length) : free * alongShare;
    return starts[line] + alongStart + shift;
  });
  const acrosses = placeOf.map((place, index) => {
    const shift = Math.max(0, room[across] - (lines[lineOf[index]]?.breadth ?? 0)) * acrossShare;
    return place + shift + acrossStart;
  });
  const [xs, ys] = isDown ? [acrosses, alongs] : [alongs, acrosses];
  const [width, height] = isDown ? [breadth, length] : [length, breadth];
  return { xs, ys, width: width + left + right, height: height + top + bottom };
}
