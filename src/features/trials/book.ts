/*
 * Opens the trial screens with a request or with sample values, in place of the play that would
 * lead there.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { GameServerSenderNew } from '../../net';
import { openPanel } from '../../ui';

const long = LongTools.numberToLong;

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelFightLjf: () => openPanel('PanelFightLjf', () => GameServerSenderNew.swordInfo()),
  PanelLjfMonsterInfo: () => openPanel('PanelLjfMonsterInfo', (panel) => panel.setData(Config.Data.SwordMonster[4])),
  PanelFightCjgRank: () => openPanel('PanelFightCjg', () => GameServerSenderNew.cjgRank()),
  PanelFightWinCjg: () =>
    openPanel('PanelFightWinCjg', (result) => {
      const found = [4010040, ...Config.Data.CjgDrop.flatMap(({ dropItemIds }) => dropItemIds)];
      // The set keeps the first place of each item, so 4010040 stays at index 0 and gets 300, the
      // others 3.
      const items = [...new Set(found)].map((tplId, i) => ({ tplId, count: long(i ? 3 : 300) }));
      // Equal damage and record make the panel mark a new best.
      result.setResult({ currHurt: long(128_600), maxHurt: long(128_600), packCount: 12 }, items);
    }),
};
