/*
 * Takes the server's answers about teaching into the stored event and redraws its screen.
 * Unlocking, seating, scoring and praying patch that state locally through change, while insight
 * goes through collect, which shows it and asks for the state afresh.
 */
import { LongTools, StrExt } from '../../app';
import { Config } from '../../config';
import { ask, GameServerSenderNew, type Handlers, ServerMsgListener } from '../../net';
import { ProtoData, type RewardDTO } from '../../proto';
import { madePanel, openPanel, refreshPanel, shownPanel } from '../../ui';
import { openAfter } from '../../widgets/present';
import { teachingNow } from './rules';

/** Shows the event as it is now. */
export const askToOpen = () => openAfter(ask('zhaoShiInfo'), () => openPanel('PanelActShouYe'));

/**
 * Merges one level deep: a field that is passed replaces the old one whole, so lists have to be
 * complete.
 */
const change = (news: Partial<NonNullable<typeof ProtoData.instance.zhaoShiInfo>>) => {
  ProtoData.instance.zhaoShiInfo = { ...ProtoData.instance.zhaoShiInfo, ...news };
  refreshPanel('PanelActShouYe');
};

/** Insight that was taken, with the place that it brings. */
function collect(rewards: RewardDTO[] = [], rank = 0) {
  // A rank of 0 means that there is no place to tell, and the line about it is left out.
  openPanel('PanelItemGet', (panel) => {
    panel.setDataByRewardDTOList(rewards);
    if (rank) panel.setTxt(StrExt.replacePlaceholder(Config.Data.Lang.ShouYeCurrentRank, [rank]));
  });
  GameServerSenderNew.zhaoShiInfo();
}

/** Mats, arts on them, insight, and prayers. */
export class Hd_ServerMsgListenerActivity extends ServerMsgListener {
  protected readonly handlers = {
    ZhaoShiInfo: () => refreshPanel('PanelActShouYe'),

    ZhaoShiUnlockSchoolPosition({ school, index }) {
      const { schoolInfo } = teachingNow();
      // A school without mats is not in the list yet; it then starts with this one as its only
      // entry.
      const known = schoolInfo.find((each) => each.school === school);
      const skills = [...(known?.skills ?? []), { key: index }];
      change({ schoolInfo: [...schoolInfo.filter((each) => each !== known), { school, skills }] });
    },

    /** An art teaches in one place. */
    ZhaoShiAddSkill({ skillId = 0, index }) {
      // If art 7 moves from place 1 to place 3, place 3 gets 7, place 1 gets 0, and the others
      // keep theirs.
      const seat = ({ key, val }: { key?: number; val?: number }) =>
        key === index ? { key, val: skillId } : { key, val: val === skillId ? 0 : val };
      const { schoolInfo } = teachingNow();
      change({ schoolInfo: schoolInfo.map(({ school, skills = [] }) => ({ school, skills: skills.map(seat) })) });
    },

    ZhaoShiScore({ rank, rewards }) {
      // The waiting insight drops to zero at once, before the fresh state has arrived.
      change({ scores: LongTools.numberToLong(0) });
      collect(rewards, rank);
    },

    ZhaoShiFastBuyScore: ({ rank, rewards }) => collect(rewards, rank),

    ZhaoShiPray({ rewards = [], prayLimit = [], prayBaseLimit = 0 }) {
      const show = () => {
        // Unless the player has left the game meanwhile.
        if (madePanel('PanelMain'))
          openPanel('PanelItemGet', (panel) => panel.setDataByRewardDTOList(rewards, 0, false));
      };
      // On the open screen the chest decides when the rewards appear; otherwise they are shown
      // right away.
      const screen = shownPanel('PanelActShouYe');
      if (screen) screen.openChest(show);
      else show();
      change({ prayLimit, prayBaseLimit });
    },
  } satisfies Handlers;
}
