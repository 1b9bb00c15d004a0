import type { CricketTiesRow } from '../../config';
import { ConfigTools } from '../../data';

/** What a bond gives at a level, a line a property. */
export const gainsAt = ({ propertyAdd }: CricketTiesRow, level: number) =>
  propertyAdd.map(([property, base, step]) =>
    ConfigTools.getPropertyAddStr(property, Math.round(base + step * (level - 1))),
  );
