/*
 * Receives what the server sends about the alley, stores it in Datas and brings the panels up to
 * date. Nearly every message with a player record goes through take, which replaces the record and
 * refreshes the main panel; marks go through mark, fights through show. Answers that open a panel
 * first check with isStillAt that the player is still where he asked. Where a handler compares old
 * with new, it reads the old state before it stores the new one.
 */
import { calls, type Int64Like, LongTools, toast } from '../../app';
import { Datas } from '../../data';
import { ask, type Handlers, netEvents, questions, ServerMsgListener, showRewards } from '../../net';
import type {
  BattleResultDTO,
  RewardDTO,
  TongRenXiangBattleDTO,
  TongRenXiangPlayerInfo,
  TongRenXiangTeamInfoDTO,
} from '../../proto';
import { afterFight, madePanel, openPanel, type PanelKey, PanelManager, refreshPanel, shownPanel } from '../../ui';
import { entriesOf } from '../../widgets/item/rewards';
import { applications, hasTeam, lastLevel, player, stage } from './rules';
import { skipsFights } from './skip';
import { followStage } from './stage';

/** Tells the colours of these fights from others. */
const colours = 9;
/**
 * Values of status in the answer to a team operation; with any other value the list is updated
 * without a toast.
 */
const joined = { yes: 1, elsewhere: 2 };

/** What somebody without a team has open. */
const searching: readonly PanelKey[] = [
  'PanelTongRenEstablishTeam',
  'PanelTongRenSearchTeamWindows',
  'PanelTongRenTeam',
  'PanelTongRenTeamHint',
  'PanelTongRenTeamWindows',
];

/** The bronze-men alley: its stages, the player's record, his team and its marks. */
export class Hd_ServerMsgListenerTongRen extends ServerMsgListener {
  protected readonly handlers = {
    TongRenXiangInfo({ playerInfo, serverInfo }) {
      // An answer without serverInfo leaves the known stage as it is. Unlike the notice below,
      // this one does not call followStage.
      if (serverInfo) Datas.allData.tongRenXiangServerInfo = serverInfo;
      take(playerInfo);
    },

    TongRenXiangServerInfoNotify({ serverInfo }) {
      if (!serverInfo) return;
      // Read before the assignment, since followStage needs the stage that is being left.
      const before = stage();
      Datas.allData.tongRenXiangServerInfo = serverInfo;
      netEvents.emit('activities');
      followStage(before);
    },

    /** Whoever is driven out of the last level stands before the map again. */
    TongRenXiangPlayerInfoNotify({ playerInfo }) {
      // Kept from the old record, because take overwrites it on the next line.
      const before = Datas.allData.tongRenXiangPlayerInfo?.configId;
      take(playerInfo);
      refreshPanel('PanelTongRenMap');
      const { configId } = playerInfo ?? {};
      // A record without a configId does not count as driven out; then the fight panel is merely
      // refreshed.
      if (before === lastLevel && configId && configId !== lastLevel)
        return PanelManager.disposePanelByKey('PanelTongRenFight');
      refreshPanel('PanelTongRenFight');
    },

    // Teams

    TongRenXiangCreateTeam({ playerInfo, ...team }) {
      // The new record comes first, so that whatever is refreshed or opened afterwards already
      // finds the team in it.
      take(playerInfo);
      PanelManager.disposePanelByKey('PanelTongRenTeamHint');
      PanelManager.disposePanelByKey('PanelTongRenEstablishTeam');
      toast('创建队伍成功');
      if (madePanel('PanelTongRenMain')) showOwnTeam(team);
    },

    TongRenXiangTeamList: ({ teams = [] }) => shownPanel('PanelTongRenTeam')?.updateView(teams),

    /** Asked for by the list of teams, which wants a card, or by a search. */
    TongRenXiangTeamInfo({ teamInfo }) {
      // The flag tells which of two askers this answer belongs to. It is cleared at once, even if
      // nothing opens, or the next search would be shown as a card.
      const isCard = Datas.tongrenTeamInfo_simple;
      Datas.tongrenTeamInfo_simple = false;
      if (isCard && isStillAt('PanelTongRenTeam'))
        openPanel('PanelTongRenTeamWindows', (card) => card.updateView(teamInfo));
      if (!isCard && isStillAt('PanelTongRenSearchTeamWindows', 'PanelTongRenTeamInfo'))
        openPanel('PanelTongRenTeamInfo', (screen) => {
          // Marks the team as somebody else's before its data is drawn; showOwnTeam keeps the same
          // order.
          screen.setIsMineTeam(false, 0, null);
          screen.updateView(teamInfo);
        });
    },

    TongRenXiangMyTeamInfo(team) {
      if (isStillAt('PanelTongRenMain', 'PanelTongRenTeamInfo')) showOwnTeam(team);
    },

    TongRenXiangApplyJoinTeamList: ({ roles = [] }) => shownPanel('PanelTongRenApplyOr')?.updateView(roles),

    TongRenXiangApplyJoinTeam: () => toast('申请成功'),

    TongRenXiangTeamOperation({ roles = [], status }) {
      shownPanel('PanelTongRenApplyOr')?.updateView(roles);
      if (status === joined.yes) toast('成功');
      if (status === joined.elsewhere) toast('玩家已加入其他队伍');
    },

    /** Who reads the list sees the new one at once. */
    TongRenXiangNotifyApplyTeam() {
      const list = shownPanel('PanelTongRenApplyOr');
      // With the list open the news is read straight away, so nothing is left to mark as new;
      // otherwise the mark stays for the main panel's hint.
      applications.areNew = !list;
      list?.lookAgain();
    },

    TongRenXiangQuitTeam({ playerInfo }) {
      PanelManager.hidePanelByKey('PanelTongRenTeamInfo');
      take(playerInfo);
      toast('退出成功');
    },

    /** Whoever was looking for a team sees the one that has taken him in; who has none any more reads that. */
    TongRenXiangNotifyTeam({ teamId = 0, teamInfo }) {
      // hasTeam still answers from the old record here. A player who is leaving by his own wish
      // gets no toast, as the answer to his request brings one; if he is disbanding the team, he
      // reads that instead.
      if (!teamId && hasTeam() && !questions.isAsked('tongRenXiangQuitTeam'))
        toast(questions.isAsked('tongRenXiangDisbandTeam') ? '队伍已解散' : '你已不在队伍中');
      const isNew = !!teamId && !hasTeam();
      // Has to be found out before the panels are closed below, since afterwards none of them is
      // on top.
      const wasSearching = searching.some((key) => shownPanel(key)?.onTop) || shownPanel('PanelTongRenTeamInfo')?.onTop;
      if (!teamId) PanelManager.hidePanelByKey('PanelTongRenTeamInfo');
      if (isNew) for (const key of searching) PanelManager.disposePanelByKey(key);
      // The notice carries no whole record, so the rest of the known one is kept and just the team
      // is exchanged. Without a team the name becomes undefined.
      take({ ...player(), teamId, teamName: teamInfo?.teamName });
      if (teamId) shownPanel('PanelTongRenTeamInfo')?.updateView(teamInfo);
      // Somebody busy elsewhere gets the team into his record, but no screen is opened over what
      // he is doing.
      if (isNew && wasSearching) ask('tongRenXiangMyTeamInfo');
    },

    // In the alley

    TongRenXiangEnter({ playerInfo }) {
      take(playerInfo);
      const showMap = () => refreshPanel('PanelTongRenMap');
      refreshPanel('PanelTongRenFight');
      // The map has news of its own, which must not come between.
      if (!shownPanel('PanelTongRenFight') && isStillAt('PanelTongRenMap')) openPanel('PanelTongRenFight', showMap);
      else showMap();
    },

    TongRenXiangForward: walkOn,
    TongRenXiangForward1: walkOn,

    TongRenXiangFight({ playerInfo, battle, rewards }) {
      take(playerInfo);
      // Run when the fight is left, so that the panels behind a replay do not give its result
      // away; without a replay it runs at once.
      const showResult = () => {
        refreshPanel('PanelTongRenFight');
        refreshPanel('PanelTongRenMap');
      };
      // Skipping counts here only while the fight panel exists; otherwise the replay is shown even
      // to somebody who skips fights.
      show(battle, rewards, !!madePanel('PanelTongRenFight') && skipsFights(), showResult);
    },

    TongRenXiangMark({ playerInfo }) {
      take(playerInfo);
      refreshPanel('PanelTongRenFight');
    },

    // What the team has marked

    TongRenXiangMarkList: ({ marks }) => mark(marks),
    TongRenXiangNotifyMark: ({ marks }) => mark(marks),

    TongRenXiangHelpBattle({ playerInfo, battle, rewards, marks }) {
      take(playerInfo);
      // The marks are stored before the replay, while the panels that show the result wait for its
      // end.
      mark(marks);
      show(battle, rewards, skipsFights(), () => {
        refreshPanel('PanelTongRenAnnouncement');
        refreshPanel('PanelTongRenFight');
        refreshPanel('PanelTongRenMap');
      });
    },

    TongRenXiangMarkAwardReceive({ playerInfo, marks, rewards }) {
      take(playerInfo);
      showRewards(rewards);
      mark(marks);
      refreshPanel('PanelTongRenFight');
      refreshPanel('PanelTongRenMap');
    },

    TongRenXiangOpenBox({ playerInfo, rewards }) {
      walkOn({ playerInfo, rewards });
      refreshPanel('PanelTongRenAnnouncement');
    },

    // Ranks

    TongRenXiangRank() {
      // No data is handed over: the rank panel reads the ranking from ProtoData itself.
      if (isStillAt('PanelTongRenMain')) openPanel('PanelTongRenRank');
    },

    TongRenXiangRankAwardReceive({ playerInfo, rewards }) {
      showRewards(rewards);
      take(playerInfo);
      refreshPanel('PanelTongRenAward');
    },

    TongRenXiangNotifyTongRenLing({ oldNum, newNum }) {
      // The counts arrive as 64-bit values and are made plain numbers first, so that the
      // comparison is one of amounts and not of objects.
      const [before, now] = [oldNum, newNum].map((count) => LongTools.toNumber(count));
      if (before === now) return;
      // Waits for the end of a running fight, so that the hint does not cover it. With 2 and 5 it
      // then shows a gain from 2 to 5.
      afterFight(() => openPanel('PanelTongRenHint', (hint) => hint.setOldAndNewNum(before, now)));
    },
  } satisfies Handlers;
}

/** What the server sends of the player takes the place of what was known. */
function take(info?: TongRenXiangPlayerInfo) {
  // A message without a record keeps the old one, yet the main panel is refreshed all the same.
  if (info) Datas.allData.tongRenXiangPlayerInfo = info;
  refreshPanel('PanelTongRenMain');
}

/** An answer opens nothing over what the player has gone on to. */
const isStillAt = (asking: PanelKey, wanted?: PanelKey) =>
  shownPanel(asking)?.onTop || (wanted && shownPanel(wanted)?.onTop);

/**
 * The rank falls back to 0 when the server sends none. Whose team it is gets settled before
 * updateView draws it.
 */
function showOwnTeam(team: { teamInfo?: TongRenXiangTeamInfoDTO; rank?: number; tongRenLing?: Int64Like }) {
  openPanel('PanelTongRenTeamInfo', (screen) => {
    screen.setIsMineTeam(true, team.rank ?? 0, team.tongRenLing);
    screen.updateView(team.teamInfo);
  });
}

/**
 * Common to both kinds of step and to the opening of a box: record first, then the rewards, then
 * the fight panel drawn from the new record.
 */
function walkOn({ playerInfo, rewards }: { playerInfo?: TongRenXiangPlayerInfo; rewards?: RewardDTO[] }) {
  take(playerInfo);
  showRewards(rewards);
  refreshPanel('PanelTongRenFight');
}

function mark(helpList: TongRenXiangBattleDTO[] = []) {
  // The other fields of the team's record survive. A message without marks empties the list,
  // because helpList defaults to an empty array.
  Datas.allData.tongRenXiangTeamInfo = { ...Datas.allData.tongRenXiangTeamInfo, helpList };
  refreshPanel('PanelTongRenAnnouncement');
}

/** The fight with its result, or only what it has brought. */
function show(battle: BattleResultDTO | undefined, rewards: RewardDTO[] = [], isSkipped: boolean, onLeave: () => void) {
  // The rewards go along with the replay, which is why showRewards is not reached on this path;
  // onLeave is handed on to be called later.
  if (battle && !isSkipped) return calls.fight?.show(battle, { colours, won: entriesOf(rewards), onLeave });
  showRewards(rewards);
  // Nothing else tells of a defeat whose replay is skipped.
  if (battle && !battle.win) toast(`不敌${battle.defender?.name ?? '对手'}，他仍在原处`);
  onLeave();
}
