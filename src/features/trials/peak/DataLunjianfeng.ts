import { Config } from '../../../config';
import { Datas } from '../../../data';

/** Where the player stands on Sword Peak. */
export class DataLunjianfeng {
  /** Whom he has to beat next. After the last seat of a step he needs the next realm, and may fight for it again. */
  static get currentFightConf() {
    const { id } = Datas.allData.swordInfo ?? {};
    if (!id) return Config.Data.SwordMonster[0];
    const beaten = Config.getSwordMonster(id);
    const next = Config.getSwordMonster(beaten?.nextId ?? 0);
    const isOpen = next && (next.realm === beaten?.realm || next.realmShow <= Datas.role.base.realmId);
    return isOpen ? next : beaten;
  }

  /** The seats of the step on which he stands, the lowest first. */
  static get step() {
    const realm = DataLunjianfeng.currentFightConf?.realmShow;
    return Config.Data.SwordMonster.filter(({ realmShow }) => realmShow === realm).sort((a, b) => a.id - b.id);
  }

  /** An opponent of a realm that the player has left behind, or today's pay. */
  static get isWaiting() {
    const { swordInfo } = Datas.allData;
    const next = DataLunjianfeng.currentFightConf;
    if (!swordInfo || !next) return false;
    const isEasy = DataLunjianfeng.step.indexOf(next) < 4 && next.realmShow < Datas.role.base.realmId;
    return isEasy || !swordInfo.dailyAward;
  }
}
