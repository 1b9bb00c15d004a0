/*
 * Maps panel names to functions that open them with what they need. Some first move the server to
 * a stage through at(); others hand sample data or a config row straight to the panel's setter.
 */
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { timer } from '../../../engine';
import { ask, GameServerSenderNew } from '../../../net';
import { openPanel, type PanelKey } from '../../../ui';
import { threads } from './rules';

const userName = ['沈砚秋', '陆行舟', '苏晚照', '程不易', '谢青崖'];
const stages = { fight: 5, guess: 6, prizes: 8 };

/** Opens a screen when the server's news of the stage has come. */
const at = (stage: number, open: PanelKey | (() => unknown)) => () => {
  // For stage 5 the command reads `lionKing&5`. The info is asked for after it, so that the answer
  // can already carry the new stage.
  GameServerSenderNew.execGm('GmEvent', `lionKing&${stage}`);
  GameServerSenderNew.lionKingInfo();
  // Opening waits for the clock and not for the answer itself.
  timer.once(300, () => (typeof open === 'string' ? openPanel(open) : open()));
};

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelShiWangFightReady: at(stages.fight, 'PanelShiWangFightReady'),
  PanelShiWangGangPower: at(stages.fight, 'PanelShiWangGangPower'),
  PanelShiWangJingCai: at(stages.guess, 'PanelShiWangJingCai'),
  PanelShiWangSchedule: at(stages.fight, 'PanelShiWangSchedule'),
  PanelShiWangXiuQiu: at(stages.fight, 'PanelShiWangXiuQiu'),
  PanelShiWangAward: at(stages.prizes, 'PanelShiWangAward'),
  PanelShiWangRank: at(stages.prizes, 'PanelShiWangRank'),
  PanelShiWangZhanBao: at(stages.fight, 'PanelShiWangZhanBao'),
  PanelShiWangJuanXian: () =>
    openPanel('PanelShiWangJuanXian', (panel) => panel.setData(Config.getItem(threads()[0])!)),
  PanelShiWangGangWindows: () => openPanel('PanelShiWangGangWindows', (panel) => panel.setNames({ userName, num: 12 })),
  // The damage halves from name to name: 96400, 48200, 24100, 12050, 6025.
  PanelShiWangZhanBaoWindows: () =>
    openPanel('PanelShiWangZhanBaoWindows', (panel) =>
      panel.setMembers(userName.map((name, i) => ({ name, damage: LongTools.numberToLong(96_400 >> i) }))),
    ),
  PanelShiWangWarInfo: at(stages.fight, async () => {
    // Without a reply gangRank is undefined, and the panel is opened with that.
    const { gangRank } = (await ask('lionKingGangRank')) ?? {};
    openPanel('PanelShiWangWarInfo', (panel) => panel.setGuilds(gangRank));
  }),
};
