import { calls } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { type Handlers, ServerMsgListener, showRewards } from '../../../net';
import { type GamerAppellationInfoDTO, type GamerSwordInfo, ProtoData, type ServerSwordInfo } from '../../../proto';
import { openPanel, refreshPanel, shownPanel } from '../../../ui';
import { entriesOf } from '../../../widgets/item/rewards';

/** Tells the colours of these battles from those of others. */
const colours = 5;

/** Brings what the server says about Sword Peak into the player state, and its screen up to date. */
export class Hd_ServerMsgListenerLunjianfeng extends ServerMsgListener {
  protected readonly handlers = {
    /** Home asks, too, for the sake of its dots: then nothing opens. */
    SwordInfo({ swordInfo, serverSwordInfo }) {
      store(swordInfo, serverSwordInfo);
      if (shownPanel('PanelJiangHu')) openPanel('PanelFightLjf');
    },

    SwordChallenge({ swordInfo, serverSwordInfo, appellationInfo, rewards, battle = {} }) {
      store(swordInfo, serverSwordInfo);
      if (appellationInfo) entitle(appellationInfo);
      calls.fight?.show(battle, {
        colours,
        won: entriesOf(rewards),
        text: [Config.Data.Lang.intorSwordMonsterWin, battle.defender?.name],
        onLeave: () => refreshPanel('PanelFightLjf'),
      });
    },

    NotifySwordInfo({ swordInfo }) {
      store(swordInfo);
      refreshPanel('PanelFightLjf');
    },

    SwordDailyAwardReceive({ swordInfo, rewards }) {
      store(swordInfo);
      showRewards(rewards);
      refreshPanel('PanelFightLjf');
    },
  } satisfies Handlers;
}

/** Who holds the last seat is told only now and then; until then it stays as it was. */
function store(swordInfo: GamerSwordInfo = {}, serverSwordInfo = ProtoData.instance.swordInfo?.serverSwordInfo) {
  Datas.allData.swordInfo = swordInfo;
  ProtoData.instance.swordInfo = { swordInfo, serverSwordInfo: serverSwordInfo as ServerSwordInfo };
}

/** A title that the player holds already lasts longer. */
function entitle(title: GamerAppellationInfoDTO) {
  const others = Datas.allData.appellationList?.appellationList?.filter(({ id }) => id !== title.id) ?? [];
  Datas.allData.appellationList = { appellationList: [...others, title] };
}
