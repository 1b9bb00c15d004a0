import { Config, type IdStrPropertyNameRow } from '../../../config';
import type { Component, List } from '../../../kit';
import type { UI_ComBasicsnUmber } from '../../../ui/views/Main';

/** From this id on, properties are shares in hundredths of a percent. */
export const firstShare = 15;

export const hundredths = (value: number) => (value / 100).toFixed(2);

type Kind = (property: IdStrPropertyNameRow) => boolean;

/** The three lists in which properties are shown. */
export const basics: Kind = ({ type, showid }) => type === 1 && !!showid;
export const fighting: Kind = ({ type, showid }) => type === 2 || (type === 3 && !!showid);
export const special: Kind = ({ type, showid }) => type > 3 && !!showid;

type Named = Component & Pick<UI_ComBasicsnUmber, 'tfName'>;

/** One row for each property of a kind. */
export function fillProperties<Row extends Named>(list: List<Row>, kind: Kind, draw: (id: number, row: Row) => void) {
  const properties = Config.Data.IdStrPropertyName.filter(kind);
  list.itemRenderer = (i, row) => {
    row.tfName.setVars(properties[i].name);
    draw(properties[i].id, row);
  };
  list.numItems = properties.length;
}
