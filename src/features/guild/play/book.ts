/*
 * Each scene puts sample guild data into the shared stores first and opens its panel afterwards.
 */
import { LongTools } from '../../../app';
import { Datas, ServerTime } from '../../../data';
import { ProtoData } from '../../../proto';
import { openPanel } from '../../../ui';

const names = ['沈砚秋', '柳三更', '苏轻寒', '顾行舟', '谢红绡', '陆不易'];

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelGangSecretShop() {
    const { gangdata } = Datas.allData;
    // The amounts fall from 104 to 39 in steps of 13; beBuy is true at indexes 1 and 4.
    gangdata.records = names.map((name, i) => ({ id: i, name, bamount: 104 - 13 * i, beBuy: i % 3 === 1 }));
    gangdata.day = { ...gangdata.day, shopPrice: 642 };
    openPanel('PanelGangSecretShop');
  },
  PanelGangNotJoin() {
    const ago = (hours: number) => LongTools.numberToLong(ServerTime.getServerTime() - hours * 3600);
    // Hours become seconds before server time: 0.4 is 1440.
    const roles = names.map((name, i) => ({ name, lastQuitTime: ago([0, 0.4, 5, 30, 90, 200][i]) }));
    ProtoData.instance.gangUnBargainRoles = { roles };
    openPanel('PanelGangNotJoin');
  },
};
