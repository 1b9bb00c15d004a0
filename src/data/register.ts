import { offer } from '../app';
import { ProtoData } from '../proto';
import { onAccountChange } from './accountChange';
import * as dataCalls from './calls';
import { DataLocal } from './DataLocal';
import { DataLocalDay } from './DataLocalDay';
import { Datas } from './Datas';
import { DataTemp } from './DataTemp';
import { GameSeting } from './GameSeting';

/** Sets `calls.data`, and clears the player state when the account changes. */
export function registerData() {
  offer('data', dataCalls);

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
