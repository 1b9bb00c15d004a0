import { LongTools } from '../../app';
import { DataEquip, DataLocal } from '../../data';
import type { EquipDTO } from '../../proto';

const textOf = ({ id }: EquipDTO) => LongTools.toHLString(id!);

/** The player has seen this piece before. */
export const isOpened = (piece: EquipDTO) => DataLocal.data.equipOpenedList.includes(textOf(piece));

/** The device remembers it as long as the piece waits on the bench. */
export function rememberOpened(piece: EquipDTO) {
  const { data } = DataLocal;
  const opened = new Set([...data.equipOpenedList, textOf(piece)]);
  data.equipOpenedList = DataEquip.waiting.map(textOf).filter((text) => opened.has(text));
  DataLocal.save();
}
