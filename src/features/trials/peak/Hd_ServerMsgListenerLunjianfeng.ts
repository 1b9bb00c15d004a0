import { calls } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { type Handlers, ServerMsgListener, showRewards } from '../../../net';
import { type GamerAppellationInfoDTO, type GamerSwordInfo, ProtoData, type ServerSwordInfo } from '../../../proto';
import { refreshPanel } from '../../../ui';
import { entriesOf } from '../../../widgets/item/rewards';

/** Tells the colours of these battles from those of others. */
const colours = 5;

/** Brings what the server says about Sword Peak into the player state, and its screen up to date. */
export class Hd_ServerMsgListenerLunjianfeng extends ServerMsgListener {
  protected readonly handlers = {
    SwordInfo({ swordInfo, serverSwordInfo }) {
      store(swordInfo, serverSwordInfo);
      refreshPanel('PanelFightLjf');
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
      store(swordInfo, ProtoData.instance.swordInfo?.serverSwordInfo);
      refreshPanel('PanelFightLjf');
    },

    SwordDailyAwardReceive({ swordInfo, rewards }) {
      store(swordInfo, ProtoData.instance.swordInfo?.serverSwordInfo);
      showRewards(rewards);
      refreshPanel('PanelFightLjf');
    },
  } satisfies Handlers;
}

/** Without a word about who holds the last seat, it is the one of the table. */
function store(swordInfo: GamerSwordInfo = {}, serverSwordInfo?: ServerSwordInfo) {
  Datas.allData.swordInfo = swordInfo;
  ProtoData.instance.swordInfo = { swordInfo, serverSwordInfo };
}

/** A title that the player holds already lasts longer. */
function entitle(title: GamerAppellationInfoDTO) {
  const others = Datas.allData.appellationList?.appellationList?.filter(({ id }) => id !== title.id) ?? [];
  Datas.allData.appellationList = { appellationList: [...others, title] };
}
