import { DateTimeTools, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { ask } from '../../net';
import type { BountyHelpDTO, BountyPublishDTO } from '../../proto';
import type { UI_ComWantedHelpItem } from '../../ui/views/TongJiLing';
import { oneFight } from '../../widgets/oneFight';
import { drawWanted } from './drawWanted';

/** In ms. */
const clickPause = 5000;
const dayOf = (seconds: number) => DateTimeTools.getSecFormatYYYYMMDD(seconds);

/** Somebody calls for help with a bounty. */
export class ComWantedHelpItem {
  private help: BountyHelpDTO | BountyPublishDTO = {};

  constructor(readonly ui: UI_ComWantedHelpItem) {
    const { btnAssist } = ui;
    btnAssist.clickItv = clickPause;
    btnAssist.on('click', () => oneFight(btnAssist, () => ask(btnAssist, 'bountyHelp', this.help.BountyId)));
  }

  /** `saidAt`: when the guild has heard of it, in seconds. */
  setData(help: BountyHelpDTO | BountyPublishDTO, saidAt = 0) {
    this.help = help;
    const { ui } = this;
    const { base = {}, name = '', time, pId, helps = [] } = help;
    const row = drawWanted(ui, { TaskId: base.TaskId, BossHp: base.BossHp });
    const { id, realmId } = Datas.role.base;
    const realm = Config.Data.RealmTable.find(({ level }) => level === row?.realm);
    const isOld = dayOf(saidAt || LongTools.toNumber(time) / 1000) !== dayOf(ServerTime.getServerTime());
    ui.tfAssistName.setVars(name);
    if (isOld) ui.c_state_to_timeLimit();
    else if (pId === id) ui.c_state_to_oneself();
    else if (LongTools.toNumber(base.BossHp) < 1) ui.c_state_to_finished();
    else if (helps.includes(id)) ui.c_state_to_helped();
    else if (realm && realm.id > realmId) ui.c_state_to_realmLess();
    else ui.c_state_to_help();
  }
}
