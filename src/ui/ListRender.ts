import type { Component, KitObject, List } from '../kit';

/** [item id, count], as in the tables. */
type Pair = readonly [itemId: number, count: unknown] | readonly number[];
type Renderer = (index: number, row: KitObject) => void;

/** Interface of the shared item widgets. */
interface ItemLogic {
  setItem(pair: Pair): void;
  setItem_justID(id: number): void;
  setData(id: number, count: unknown): void;
}

const logicOf = (row?: KitObject) => (row as Component | undefined)?.component as ItemLogic;

/** Renders a row from its element of the data. */
const renderer =
  <Element>(draw: (row: KitObject, element: Element) => void): Renderer =>
  (index, row) => {
    const element = row.parent?.data?.[index];
    if (element !== undefined) draw(row, element);
  };

/** Fills a list. A renderer that is already set is kept. */
const filler =
  <Element>(render: Renderer) =>
  (list: List, data: readonly Element[]) => {
    list.itemRenderer ??= render;
    list.data = data;
    list.numItems = data.length;
  };

/** Fills lists with the shared item widgets. */
export class ListRender {
  static readonly renderItem_UI_ComItemIcon = renderer<Pair>((row, pair) => logicOf(row).setItem(pair));
  static readonly render_UI_ComItemIcon = filler<Pair>(ListRender.renderItem_UI_ComItemIcon);

  /** Items without a count. */
  static readonly renderItem_UI_ComItemIcon_new = renderer<number>((row, id) => logicOf(row).setItem_justID(id));
  static readonly render_UI_ComItemIcon_new = filler<number>(ListRender.renderItem_UI_ComItemIcon_new);

  static readonly renderItem_UI_ComBagInnerItem = renderer<Pair>((row, [id, count]) => logicOf(row).setData(id, count));
  static readonly render_UI_ComBagInnerItem = filler<Pair>(ListRender.renderItem_UI_ComBagInnerItem);

  /** Reward cells hold their icon in the child `comItem`. */
  static readonly renderItem_UI_ComFundIcon = renderer<Pair>((row, pair) =>
    logicOf((row as Component).child('comItem')).setItem(pair),
  );
  static readonly render_UI_ComFundIcon = filler<Pair>(ListRender.renderItem_UI_ComFundIcon);
}
