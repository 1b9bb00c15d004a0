/*
 * Gives dialogs sample data, one function per dialog, keyed by its name. Most show the panel and
 * then call its setter with rows of the real tables; the ids are taken from there, so the scenes
 * follow the config.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { itemType } from '../item/inform';
import { PanelAlert } from './PanelAlert';
import { PanelContents } from './PanelContents';
import { PanelInfo } from './PanelInfo';
import { PanelItemAndEquipGet } from './PanelItemAndEquipGet';
import { PanelItemDrawShow } from './PanelItemDrawShow';
import { PanelItemFrom } from './PanelItemFrom';
import { PanelRolePropertyInfo } from './PanelRolePropertyInfo';
import { PanelTipJiaoZI } from './PanelTipJiaoZI';

/** How `npm run book` opens dialogs, which need more than their name. */
export const scenes = {
  PanelAlert: () => PanelAlert.showWithLangConf('book', Config.Data.Lang.equipAlertSell),
  // Needs an item of the choice type with contents; without one, reading `id` of `undefined`
  // throws.
  PanelContents: () =>
    PanelContents.show().setData(
      Config.Data.Item.find(({ type, data }) => type === itemType.choice && data.length)!.id,
      1,
    ),
  PanelInfo: () => PanelInfo.show().setData(Config.Data.LangInfo.intorWul),
  PanelItemAndEquipGet() {
    const popup = PanelItemAndEquipGet.show();
    // Counts grow from 1, 7 and 49 to 16807, which shows short and long numbers side by side.
    popup.setItemDataIdNum(Config.Data.Item.slice(0, 6).map(({ id }, i) => [id, 7 ** i]));
    popup.setEquipData(Datas.allData.equips.slice(0, 2));
  },
  PanelItemDrawShow: () => PanelItemDrawShow.show().setItemId(Config.Data.ConstItemId.ZhongQiu2024),
  PanelItemFrom: () => PanelItemFrom.show().setItemId(Config.Data.ConstItemId.PeiYuanDan),
  PanelRolePropertyInfo: () =>
    PanelRolePropertyInfo.show().setData(Config.Data.IdStrPropertyName.slice(0, 20).map(({ id }) => [id, 250 * id])),
  PanelTipJiaoZI() {
    const question = PanelTipJiaoZI.show();
    // Title and content come first; the rest are the button texts, passed on as they are.
    const [title, content, ...answers] = Config.Data.Lang.tipUseDaiBi;
    question.setData(
      [title, content.replace('{a}', '60').replace('{b}', '元宝'), ...answers],
      undefined,
      undefined,
      'book',
    );
    // The question does not fill in its price itself, so this repeats the 60 of the text.
    question.panel.body.comLevelUpNeed.component.setData(Config.Data.ConstItemId.daiBi, 60);
  },
};
