import { Config } from '../config';
import { DataGuide } from './DataGuide';
import { DataLocalGlobal } from './DataLocalGlobal';
import { Datas } from './Datas';

// What folders below may ask about player state, settings and tables.

/** Id of the role in use, as text. */
export const roleId = () => `${Datas.role?.base.id ?? ''}`;
/** Id of the role's server area; 0 before a role is in use. */
export const areaId = () => Datas.roleBase?.lsid ?? 0;
export const language = (): string => DataLocalGlobal.language;
export const musicOn = (): boolean => DataLocalGlobal.bgm;
export const soundOn = (): boolean => DataLocalGlobal.sound;
/** File name of a sound by its key in the table `Sound`, or by the event of a fighter; some keys hold lists instead. */
export function soundFile(key: string): string | undefined {
  const sounds = Config.Data?.Sound;
  const file = (sounds as unknown as Record<string, unknown> | undefined)?.[key];
  if (typeof file === 'string') return file;
  return sounds?.roleFight.find(([event]) => event === key)?.[1];
}
/** Picture name of a row of the table `CharacterHead`. */
export const headName = (headId: number): string | undefined => Config.getCharacterHead(headId)?.headName;
/** Why a feature is still locked, by its row in `sysOpen`; no text when it is open. */
export const getSysOpenInfo = (id: number): string => DataGuide.getSysOpenInfo(id);
