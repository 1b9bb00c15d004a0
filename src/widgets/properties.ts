import { CnTools, LongTools } from '../app';
import { Config, type IdStrPropertyNameRow } from '../config';
import { Datas, firstRate } from '../data';
import type { Component, List } from '../kit';
import { encodePropType, type PropDTO } from '../proto';
import type { UI_ComBasicsnUmber, UI_ComFightUmber, UI_ComProperty } from '../ui/views/Main';

export const hundredths = (value: number) => (value / 100).toFixed(2);

/** A basic property; somebody who has nothing of it shows it to the hundredth. */
export const basicText = (id: number, value?: number) =>
  id < firstRate && value !== undefined
    ? CnTools.formatNum(value)
    : `${hundredths(value ?? 0)}${id < firstRate ? '' : '%'}`;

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

interface PropertyLists {
  listBasicsn: List<UI_ComBasicsnUmber>;
  listFight: List<UI_ComFightUmber>;
  listSpecia: List<UI_ComProperty>;
}

/** All properties of a fighter; what he has for the fight also as a share, by the player's own realm. */
export function showProperties({ listBasicsn, listFight, listSpecia }: PropertyLists, props: readonly PropDTO[] = []) {
  const values = new Map(props.map(({ type, val }) => [encodePropType[type!], LongTools.toNumber(val)]));
  const basis = Config.getRealmTable(Datas.role.base.realmId)?.fightAttribyteAssertBasis || 1;

  fillProperties(listBasicsn, basics, (id, row) => row.tfValue.setVars(basicText(id, values.get(id))));
  fillProperties(listFight, fighting, (id, row) => {
    const value = values.get(id) ?? 0;
    row.tfValue.setVars(CnTools.formatNum(value));
    row.tfProbability.setVars(`${Math.round((10_000 * value) / basis) / 100}%`);
  });
  fillProperties(listSpecia, special, (id, row) => row.tfValue.setVars(hundredths(values.get(id) ?? 0)));
}
