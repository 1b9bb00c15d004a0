/*
 * Tells the bar what stands behind each activity: its icon, how it opens, and the rules for when
 * it shows, waits or ends. `registerEntries` builds one table and hands every entry to the shared
 * registry, from which the bar reads on each redraw. Most answers are therefore functions, asked
 * anew each time, and an entry without `isShown` counts as shown.
 */
import { Config } from '../../config';
import { DatasActivity } from '../../data';
import { ask } from '../../net';
import { ProtoData } from '../../proto';
import { openPanel } from '../../ui';
import { type ActivityEntry, activityEntry, askForEntry } from '../../widgets/event/activityEntry';
import { openAfter } from '../../widgets/present';
import * as rules from './rules';

const race = 10060;

/**
 * The panel opens after the ranking has been asked for, so that it has something to draw.
 */
const openRace = () => openAfter(ask('stageRank'), () => openPanel('PanelActStageRank'));

/** Welfare and festivals in the bar at home. */
export function registerEntries() {
  const ids = Config.Data.ConstActivityId;
  // The keys are ids of `ActivityList` rows; if two were equal, the later entry would replace the
  // earlier.
  const entries: Record<number, ActivityEntry> = {
    10020: {
      icon: 'ui_ad',
      open: () => openPanel('PanelActDay'),
      isShown: rules.isStoryLeft,
      isWaiting: rules.isStoryReady,
    },
    10030: {
      icon: 'ui_calendar',
      open: () => openPanel('PanelActWeekAward'),
      isShown: rules.isSignLeft,
      isWaiting: rules.canSign,
    },
    10040: {
      icon: 'ui_target',
      open: () => openPanel('PanelActSysOpenAward'),
      isShown: rules.isTargetLeft,
      isWaiting: rules.canTakeTarget,
    },
    10050: { icon: 'ui_share', open: () => openPanel('PanelActShareFriend') },
    [race]: {
      icon: 'ui_rank',
      open: openRace,
      // Asked at each redraw, so a changed end reaches the countdown.
      end: () => DatasActivity.getActivityEndTime(race),
    },
    [ids.QingYun]: {
      icon: 'icon_trail',
      open: () => openPanel('PanelActRoleAward'),
      isShown: rules.isRealmLeft,
      isWaiting: rules.canTakeRealm,
    },
    [ids.SheQuFuLi]: {
      icon: 'ui_notice',
      open: () => openPanel('PanelMedia'),
      isWaiting: rules.canTakeAnyMedia,
    },
    [ids.GongZhongHao]: {
      icon: 'ui_chat',
      open: () => openPanel('PanelWeixin'),
      isWaiting: rules.canTakeWeChatGift,
    },
    [ids.ZhongQiu2024]: {
      icon: 'icon_bun',
      open: () => openPanel('PanelActZhongQiu'),
      isShown() {
        // Outside the festival the server is not asked at all. Within it the entry stays hidden
        // until the info is there, and a later redraw brings it up.
        if (!rules.isHeld(rules.midAutumn())) return false;
        askForEntry('midAutumnInfo');
        return !!ProtoData.instance.midAutumnInfo;
      },
      isWaiting: rules.canOpenMidAutumn,
      end: () => rules.midAutumn().end,
    },
    [ids.ChunJie2025]: {
      icon: 'ui_redpacket',
      open: () => openPanel('PanelActChunJie'),
      // Without rows for the festival `springFestival` gives undefined, which `isHeld` takes as
      // not held.
      isShown: () => rules.isHeld(rules.springFestival()),
      isWaiting: rules.canTakeSpring,
    },
  };
  // Object keys come back as strings, while the bar looks entries up by numeric id.
  for (const [id, entry] of Object.entries(entries)) activityEntry(Number(id), entry);
}
