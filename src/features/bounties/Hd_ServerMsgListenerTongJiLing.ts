/*
 * Applies each bounty message to the shared state first and then redraws the screens that read it.
 * Where a message brings a battle, replay shows it and leaves the redraw to the end of the fight.
 * The rankings of the servers take a second path: an attack is entered locally at once, and the
 * ranking is then asked for again.
 */
import { calls, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { timer } from '../../engine';
import { GameServerSenderNew, type Handlers, netEvents, ServerMsgListener, showRewards } from '../../net';
import { type BattleResultDTO, type BountyBaseDTO, ProtoData, type RewardDTO } from '../../proto';
import { openPanel, refreshPanel, shownPanel } from '../../ui';
import { DataChat } from '../../widgets/chat/DataChat';
import { entriesOf } from '../../widgets/item/rewards';
import { DataTongJiLing } from './DataTongJiLing';

/** The colours of these battles. */
const colours = 5;
/** What a victory for the own server counts. */
const victory = 3;

/** Brings what the server says about bounties into the player state, and the screens up to date. */
export class Hd_ServerMsgListenerTongJiLing extends ServerMsgListener {
  protected readonly handlers = {
    RefreshBounty({ info }) {
      Datas.setTongJiLingInfo(info);
      // Passing true lets the new bounties fade in one by one, unlike the plain refresh after
      // NotifyBountyInfo.
      shownPanel('PanelTongJiLing')?.update(true);
    },

    NotifyBountyInfo({ info }) {
      Datas.setTongJiLingInfo(info);
      refreshPanel('PanelTongJiLing');
      refreshPanel('PanelTongJiLingAssist');
    },

    BountyAccept({ taskId }) {
      change(taskId, { Status: 'Accepted' });
    },

    BountyAttack({ info = {}, battle, rewards, Score = 0 }) {
      Datas.TongJiLingInfo.Score += Score;
      // This goes to the data class and not to the local change, which would redraw the board at
      // once and give away the result before the fight has been shown.
      DataTongJiLing.change(info.TaskId, { Status: info.Status, BossHp: info.BossHp });
      replay(battle, rewards, Score, () => refreshPanel('PanelTongJiLing'));
    },

    BountyPublish({ info = {} }) {
      change(info.TaskId, { Status: 'Published' });
    },

    BountyAward({ info = {}, rewards, Score = 0 }) {
      Datas.TongJiLingInfo.Score += Score;
      openPanel('PanelItemGet', (got) => {
        got.setDataByRewardDTOList(rewards ?? []);
        if (Score) got.setTxt(Config.Data.Lang.bountyBattleComplete, Score);
      });
      change(info.TaskId, { Status: 'Awarded' });
    },

    BountyPublishList: () => refreshPanel('PanelTongJiLingAssist'),

    /** Who has helped is marked wherever the call is read. */
    BountyHelp({ info = {}, battle, rewards, Score = 0 }) {
      const { id } = Datas.role.base;
      // The same call can stand in the published list and in several chat messages, each as an
      // object of its own, so all of them are matched by BountyId and marked one after the other.
      const isSame = (help?: { BountyId?: unknown }) =>
        LongTools.equals(help?.BountyId as typeof info.BountyId, info.BountyId);
      const inList = ProtoData.instance.bountyPublishList?.infoList?.find(isSame);
      // A call without helpers starts from an empty list, so the player's id becomes its first
      // entry.
      if (inList) Object.assign(inList, { base: info.base, helps: [...(inList.helps ?? []), id] });
      for (const { msgType, helpInfo } of DataChat.chatList)
        if (msgType === 'BountyType' && helpInfo && isSame(helpInfo))
          Object.assign(helpInfo, { base: info.base, helps: [...(helpInfo.helps ?? []), id] });
      refreshPanel('PanelChat');
      refreshPanel('PanelTongJiLingHelp');
      Datas.TongJiLingInfo.HelpCount++;
      replay(battle, rewards, Score, () => refreshPanel('PanelTongJiLingAssist'));
    },

    BountyAreaRank(reply) {
      // The gaps are filled in first, so that a reply without own attacks counts as 0 attacks
      // here.
      reply.data ??= [];
      reply.selfAtk ??= {};
      reply.selfAtk.value ??= [];
      Datas.TongJiLingInfo.atkCount = reply.selfAtk.value.length;
      if (DataTongJiLing.moment) shownPanel('PanelTongJiLing')?.updateOnQieCuoMomment();
    },

    BountyAreaRankAtk({ lsId, rank, battle }) {
      const ranking = ProtoData.instance.bountyAreaRank;
      // An answer without a battle counts as won; otherwise the battle decides.
      const win = !battle || !!battle.win;
      ranking?.selfAtk?.value?.push({ lsId, rank, win });
      Datas.TongJiLingInfo.atkCount++;
      const own = ranking?.data?.find((area) => area.lsId === Datas.roleBase.lsid);
      const place = own?.data?.find(({ info }) => info?.id === Datas.role.base.id);
      // A victory is added to the player's own entry on his own server's list, if he stands there.
      if (win && place) place.win = (place.win ?? 0) + 1;
      // With no fight to show, the fresh ranking is fetched at once. Otherwise it is fetched a
      // second later, provided the player is still in the game.
      if (!battle) return GameServerSenderNew.bountyAreaRank();
      timer.once(1000, () => GameServerSenderNew.isInGame && GameServerSenderNew.bountyAreaRank());
      calls.fight?.show(battle, { colours, text: ['积分+{a}', victory] });
    },

    BountyRank: () => showRank(1),
    BountyPersonFightRank: () => showRank(2),
    BountyAreaFightRank: () => showRank(3),

    BountyWeekendFightAward({ rewards }) {
      // This has to be set before the redraw, because hasWeekendAward reads it to decide on the
      // hint.
      Datas.TongJiLingInfo.weekendAwarded = 1;
      showRewards(rewards);
      netEvents.emit('activities');
      shownPanel('PanelTongJiLingRank')?.update(3);
    },
  } satisfies Handlers;
}

/**
 * Used where no fight has to be shown first: the board is redrawn right after the change.
 */
function change(taskId: number | undefined, now: BountyBaseDTO) {
  DataTongJiLing.change(taskId, now);
  refreshPanel('PanelTongJiLing');
}

/** Who has left the rankings meanwhile is not called back. */
const showRank = (tab: 1 | 2 | 3) => shownPanel('PanelTongJiLingRank')?.update(tab);

/** A fight that is lost has its price, too. */
function replay(battle: BattleResultDTO | undefined, rewards: RewardDTO[] = [], score: number, onResult: () => void) {
  if (!battle) return onResult();
  // A score of 0 gives no text at all, neither after a victory nor in the window for a defeat.
  const text = score ? ([Config.Data.Lang.bountyBattleComplete, score] as const) : undefined;
  calls.fight?.show(battle, {
    colours,
    won: entriesOf(rewards),
    text,
    onResult,
    showDefeat: rewards.length
      ? (leave) =>
          openPanel('PanelFightResFailGet', (result) => {
            // A lost fight opens this window only if there are rewards; closing it calls `leave`,
            // which hands control back to the fight screen.
            result.setDataByRewardDTOList(rewards);
            if (text) result.setTxt(...text);
            result.onClose = leave;
          })
      : undefined,
  });
}
