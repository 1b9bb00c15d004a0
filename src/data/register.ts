import { offer } from '../app';
import { ProtoData } from '../proto';
import { onAccountChange } from './accountChange';
import * as dataCalls from './calls';
import { DataLocal } from './DataLocal';
import { DataLocalDay } from './DataLocalDay';
import { Datas } from './Datas';
import { DataTemp } from './DataTemp';
import { GameSeting } from './GameSeting';

/** Answers what the frame asks of the player state, and empties it with the account. */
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
