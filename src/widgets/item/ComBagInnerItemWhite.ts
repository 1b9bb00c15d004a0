import { ComBagInnerItem } from './ComBagInnerItem';

/** The same with its name on paper; screens play `comAniChange` when the item turns into another. */
export class ComBagInnerItemWhite extends ComBagInnerItem {
  protected override readonly ground = 'paper';
}
