import { calls } from '../../app';
import { GameServerSenderNew, type Handlers, ServerMsgListener } from '../../net';
import { type GamerArenaAttackS2C, type GamerArenaDuelS2C, ProtoData } from '../../proto';
import { openPanel, refreshPanel, shownPanel } from '../../ui';
import { present } from '../../widgets/present';

/** Duels for points. What the server says stays in its slots, from which the screens draw. */
export class Hd_ServerMsgListenerYwt extends ServerMsgListener {
  protected readonly handlers = {
    ArenaRank: () => refreshPanel('PanelYwt'),
    ArenaTargets: () => present('PanelYwtChallenge', 'PanelYwt'),
    ArenaLog() {
      present('PanelYwtLogs', 'PanelYwt');
      // Whoever has attacked the player has changed his score.
      GameServerSenderNew.arenaRank();
    },
    /** Somebody has challenged the player, who may have another place now. */
    ArenaNotify: () => shownPanel('PanelYwt')?.lookAgain(),

    ArenaRefresh({ targets }) {
      ProtoData.instance.arenaTargets = { targets };
      refreshPanel('PanelYwtChallenge');
    },

    ArenaAttack(reply) {
      const { targets, datas, rank, score } = reply;
      ProtoData.instance.arenaTargets = { targets };
      if (ProtoData.instance.arenaRank) Object.assign(ProtoData.instance.arenaRank, { datas, rank, score });
      replay(reply, 6, () => {
        refreshPanel('PanelYwtChallenge');
        refreshPanel('PanelYwt');
      });
    },

    ArenaDuel(reply) {
      const entry = ProtoData.instance.arenaLog?.logs?.[reply.index ?? 0];
      if (entry && reply.battle?.win) entry.dueled = true;
      GameServerSenderNew.arenaRank();
      replay(reply, 7, () => refreshPanel('PanelYwtLogs'));
    },
  } satisfies Handlers;
}

/** Shows a duel, and what it did to both scores. */
function replay(reply: GamerArenaAttackS2C & GamerArenaDuelS2C, colours: number, onLeave: () => void) {
  const { battle, gainScore, myScoreBefore, targetReduceScore = 0, targetScoreBefore, rewards } = reply;
  if (!battle) return;
  const scores = [battle, gainScore, myScoreBefore, -targetReduceScore, targetScoreBefore] as const;
  calls.fight?.show(battle, {
    colours,
    showVictory: (leave) =>
      openPanel('PanelYwtRst', (result) => {
        result.showWin(...scores, rewards);
        result.onClose = leave;
      }),
    showDefeat: (leave) =>
      openPanel('PanelYwtRst', (result) => {
        result.showFail(...scores);
        result.onClose = leave;
      }),
    onLeave,
  });
}
