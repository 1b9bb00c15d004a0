import { hooks } from '../app';
import { Config } from '../config';
import { ProtoData } from '../proto';
import { onAccountChange } from './accountChange';
import { DataLocal } from './DataLocal';
import { DataLocalDay } from './DataLocalDay';
import { DataLocalGlobal } from './DataLocalGlobal';
import { Datas } from './Datas';
import { DataTemp } from './DataTemp';
import { GameSeting } from './GameSeting';

/** Answers what the frame asks of the player state, and empties it with the account. */
export function registerData() {
  Object.assign(hooks, {
    roleId: () => `${Datas.role?.base.id ?? ''}`,
    areaId: () => Datas.roleBase?.lsid ?? 0,
    language: () => DataLocalGlobal.language,
    musicOn: () => DataLocalGlobal.bgm,
    soundOn: () => DataLocalGlobal.sound,
    soundFile: (key) => (Config.Data?.Sound as unknown as Record<string, string> | undefined)?.[key],
    headName: (headId) => Config.getCharacterHead(headId)?.headName,
  } satisfies Partial<typeof hooks>);

  onAccountChange('localData', () => {
    DataLocal.clear();
    DataLocalDay.clear();
    DataTemp.clear();
    Datas.mailList = [];
    Datas.loginDataGeted = false;
  });
  onAccountChange('settings', () => GameSeting.onChangeAccount());
  onAccountChange('protocol', () => ProtoData.clear());
}
