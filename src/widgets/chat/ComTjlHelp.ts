import { DateTimeTools, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { ask } from '../../net';
import type { BountyHelpDTO } from '../../proto';
import { openPanel } from '../../ui';
import type { UI_ComTjlHelp } from '../../ui/views/Chat';
import { oneFight } from '../oneFight';

const dayOf = (seconds: number) => DateTimeTools.getSecFormatYYYYMMDD(seconds);

/** Somebody asks for help with a bounty. */
export class ComTjlHelp {
  private help: BountyHelpDTO = {};
  /** When it was said, in seconds; 0 where nobody has said it. */
  private time = 0;

  constructor(readonly ui: UI_ComTjlHelp) {
    const { btnInfo, btnAssist } = ui;
    btnInfo.clickItv = 300;
    btnAssist.clickItv = 5000;
    btnInfo.on('click', () => openPanel('PanelTongJiLingHelp', (panel) => panel.setData(this.help, this.time)));
    btnAssist.on('click', () => oneFight(btnAssist, () => ask(btnAssist, 'bountyHelp', this.help.BountyId)));
  }

  setData(help: BountyHelpDTO, time = 0) {
    this.help = help;
    this.time = time;
    const { c_quality, c_state, btnAssist } = this.ui;
    c_quality.selectedIndex = (Config.getTongJiLingTask(help.base?.TaskId ?? 0)?.quality ?? 1) - 1;
    c_state.page = this.state;
    btnAssist.visible = help.pId !== Datas.role.base.id;
  }

  /** What the player can do about it. */
  private get state() {
    const { base = {}, time, helps = [] } = this.help;
    const { id, realmId } = Datas.role.base;
    const saidAt = this.time || LongTools.toNumber(time) / 1000;
    const task = Config.getTongJiLingTask(base.TaskId ?? 0);
    const realm = Config.Data.RealmTable.find(({ level }) => level === task?.realm);
    if (dayOf(saidAt) !== dayOf(ServerTime.getServerTime())) return 'timeLimit';
    if (LongTools.toNumber(base.BossHp) < 1) return 'finished';
    if (helps.includes(id)) return 'helped';
    return realm && realm.id > realmId ? 'realmLess' : 'help';
  }
}
