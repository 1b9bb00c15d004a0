/*
 * Lets the master give a member another duty, hand the guild over to him or send him away. The
 * panel keeps just the member's id and looks him up in the current list at each use, so `setData`
 * has to come first and later changes to his record show by themselves. Each choice goes out as
 * the same request, `gangAppoint`, with a duty or with `expelled`.
 */
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { endWorkIn } from '../../../kit';
import { ask } from '../../../net';
import { encodeGangDutyType, type GangDutyType, type GangRoleInfo } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelGangEdit } from '../../../ui/views/Faction';
import { PanelAlert } from '../../../widgets/dialogs';
import { DataGang } from '../DataGang';
import { duties, dutyOf, members } from './duties';

/** In place of a duty: he has to go. */
const expelled = -1;
/** With so few people the guild is warned before it loses one. */
const few = 13;

/** What the master makes of a member: `openPanel('PanelGangEdit', (panel) => panel.setData(member))`. */
export class PanelGangEdit extends Dialog<UI_PanelGangEdit> {
  private id = 0;

  protected override onInit() {
    const { btnSetMaster, btnSetAssistant, btnSetElite, btnSetNone, btnFire } = this.panel.body;
    for (const [button, duty] of [
      [btnSetAssistant, 'GT_Assistant'],
      [btnSetElite, 'GT_Elite'],
      [btnSetNone, 'GT_None'],
    ] as const)
      this.addStageClick(button, () => {
        // A button that `update` has switched off still receives taps, so its state is asked here.
        if (button.c_enable_is_yes) ask(button, 'gangAppoint', encodeGangDutyType[duty], this.id);
      });
    this.addStageClick(btnSetMaster, () =>
      PanelAlert.showWithContentsArgs(Config.Data.Lang.gangHandOver, [this.member?.data?.name ?? ''], () =>
        ask(btnSetMaster, 'gangAppoint', encodeGangDutyType.GT_Master, this.id),
      ),
    );
    this.addStageClick(btnFire, () => PanelAlert.showWithContents(Config.Data.Lang.gangEviction, () => this.expel()));
  }

  setData({ data }: GangRoleInfo) {
    // What is still under way belongs to the member shown before; it is ended when another one
    // comes, but not when the same one is set again.
    if (data!.id !== this.id) endWorkIn(this.panel);
    this.id = data!.id!;
  }

  private get member() {
    return members().find(({ data }) => data?.id === this.id);
  }

  /** It closes when he has left meanwhile, or the player leads no more. */
  override update() {
    const { member } = this;
    if (!member || !DataGang.isMaster) return this.close();
    const { comHead, tfName, tfDuty, btnSetAssistant, btnSetElite, btnSetNone } = this.panel.body;
    const { data = {}, ganginfo } = member;
    const own = dutyOf(member);
    comHead.component.setData(data.skin, data.realmId);
    tfName.plainText = data.name ?? '';
    tfDuty.setVars(duties[own], ganginfo?.devoteSum ?? 0);

    // The first entry of `appoints` is skipped; the second and the third begin with the most
    // assistants and elites that this level allows.
    const [, [assistants], [elites]] = Config.getGangLevel(Datas.allData.gangdata.gang!.level!)!.appoints;
    for (const [button, duty, most] of [
      [btnSetAssistant, 'GT_Assistant', assistants],
      [btnSetElite, 'GT_Elite', elites],
    ] as const) {
      const count = countOf(duty);
      button.setVars(count, most);
      // Off for the duty he has already, and when its places are taken: with 2 of 2 assistants
      // nobody else can become one.
      button.c_enable.page = own === duty || count >= most ? 'no' : 'yes';
    }
    // Being a plain member has no limit, so only his present duty can switch this off.
    btnSetNone.c_enable.page = own === 'GT_None' ? 'no' : 'yes';
  }

  /**
   * Runs after the first question has been answered. With 14 people the request goes out at once;
   * with 13 or fewer a second question comes first.
   */
  private expel() {
    const { btnFire } = this.panel.body;
    const go = () => ask(btnFire, 'gangAppoint', expelled, this.id);
    if (members().length > few) return go();
    PanelAlert.showLast(['提示', '帮会人过少时会影响活动参与，请确认是否逐出？', '确认', '取消'], [], go);
  }
}

const countOf = (duty: GangDutyType) => members().filter((member) => dutyOf(member) === duty).length;
