import { offer } from '../app';
import { hostEvents } from '../engine';
import { ProtoData } from '../proto';
import { onAccountChange } from './accountChange';
import * as dataCalls from './calls';
import { DataLocal } from './DataLocal';
import { DataLocalDay } from './DataLocalDay';
import { Datas } from './Datas';
import { DataTemp } from './DataTemp';
import { GameSeting } from './GameSeting';

/** Sets `calls.data`, saves when the game goes to the background, and clears the player state when the account changes. */
export function registerData() {
  offer('data', dataCalls);

  // It may never come back.
  hostEvents.on('pause', () => {
    for (const store of [DataLocal, DataLocalDay, GameSeting]) store.saveNow();
  });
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
