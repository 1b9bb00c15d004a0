/*
 * Lists other players' open calls for help and shows how much help the player has given today
 * against the limit. lookAgain only asks the server; the BountyPublishList message then refreshes
 * the panel, and update builds the list anew from the stored reply.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { ask } from '../../net';
import { type BountyPublishDTO, ProtoData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelTongJiLingAssist } from '../../ui/views/TongJiLing';

/** Calls for help: those that the player can follow first, and of them the hardest. */
export class PanelTongJiLingAssist extends Dialog<UI_PanelTongJiLingAssist> {
  private dataList: BountyPublishDTO[] = [];

  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => row.component.setData(this.dataList[i]);
  }

  protected override onShown() {
    super.onShown();
    this.tick('day', () => this.panel.body.tfTime.setVars(ServerTime.getDayRemainTimeHHmmss()));
  }

  /** Calls for help come and go, and end with their day. */
  override lookAgain() {
    ask('bountyPublishList');
  }

  override update() {
    const { body } = this.panel;
    const { id, realmId } = Datas.role.base;
    const own = Config.getRealmTable(realmId)?.level ?? 0;
    const realmOf = ({ base }: BountyPublishDTO) => Config.getTongJiLingTask(base?.TaskId ?? 0)?.realm ?? 0;
    const isTooHigh = (help: BountyPublishDTO) => Number(realmOf(help) > own);
    // Calls by the player himself and those whose boss has no health left are dropped. Bounties
    // above his realm level go last, and within both groups the higher realm leads: at level 5,
    // the realms 3, 7, 5 become 5, 3, 7.
    this.dataList = (ProtoData.instance.bountyPublishList?.infoList ?? [])
      .filter(({ base, pId }) => LongTools.toNumber(base?.BossHp) > 0 && pId !== id)
      .sort((a, b) => isTooHigh(a) - isTooHigh(b) || realmOf(b) - realmOf(a));
    const { HelpCount } = Datas.TongJiLingInfo;
    const limit = Config.Data.ConstServer.bountyTaskHelpLimit;
    body.tfHelpCount.setVars(HelpCount, limit);
    body.c_hint.page = HelpCount < limit ? 'yes' : 'no';
    body.c_vacant.page = this.dataList.length ? 'no' : 'yes';
    body.list.numItems = this.dataList.length;
  }
}
