import { LongTools } from '../app';
import { Config } from '../config';
import type { GamerLoginGetDataS2C } from '../proto';
import { DataLocal } from './DataLocal';
import { Datas } from './Datas';
import { GameSeting } from './GameSeting';
import { ServerTime } from './ServerTime';

/** Fills the whole player state, after each login anew. Nothing else writes all of it. */
export function setLoginData(data: GamerLoginGetDataS2C) {
  DataLocal.clear();
  const { allinfo = {} } = data;
  // Items without a row in the tables cannot be shown.
  allinfo.items = allinfo.items?.filter(({ tplId }) => tplId && Config.getItem(tplId));
  Datas.setRoleData(data.role);
  Datas.setAllData(allinfo);
  Datas.setNumberRecorder(data.numberRecord);
  Datas.setTimeRecorder(data.timeRecord);
  Datas.setPaymentInfo(data.paymentInfo);
  Datas.setShopInfo(data.ShopInfo);
  Datas.setBankInfo(data.BankRecord);
  Datas.setExerciseInfo(data.Exercise);
  Datas.setTriggerInfo(data.TriggerInfo);
  Datas.setTongJiLingInfo(data.Bounty);
  ServerTime.updatePointDate(data.points);
  ServerTime.updateServerTime(LongTools.toNumber(data.time?.timestamp));
  Datas.serverStartTm = LongTools.toNumber(data.startServer);
  GameSeting.data = data.settings ?? {};
  Datas.loginDataGeted = true;
}
