/*
 * Lists a gift for each feature, with the condition that still locks it, and asks for the gift on
 * a tap. `update` ranks and stores the rows in `targets` before it sets the count, since the
 * renderer looks them up by index. What is taken comes from the award mask in `rules`.
 */
import { App } from '../../app';
import { Config, type JianghuTargetRow } from '../../config';
import { DataGuide } from '../../data';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActSysOpenAward } from '../../ui/views/Activity';
import { isTargetTaken } from './rules';

/**
 * A text here is the condition still unmet; an empty answer means that the feature is open.
 */
const lockOf = ({ modlueOpenId }: JianghuTargetRow) => DataGuide.getSysOpenInfo(modlueOpenId);

/** A gift for each feature that has opened. */
export class PanelActSysOpenAward extends Dialog<UI_PanelActSysOpenAward> {
  private targets: JianghuTargetRow[] = [];

  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const target = this.targets[i];
      const lock = lockOf(target);
      row.data = target;
      row.ld.url = App.getResPath(target.icon);
      row.tfDetails.text = target.des;
      row.tfCondition.text = lock;
      row.c_state.page = lock ? 'no' : isTargetTaken(target.id) ? 'geted' : 'yes';
      ListRender.render_UI_ComFundIcon(row.listAward, target.awards);
    };
    this.addStageListItemClick(list, ({ btnGet, data }, { initiator }) => {
      if (initiator === btnGet) ask(btnGet, 'systemOpenAward', data.id);
    });
  }

  override update() {
    // 0 can be taken, 1 is still locked, 2 is taken; equal ranks go by id.
    const place = (target: JianghuTargetRow) => (isTargetTaken(target.id) ? 2 : lockOf(target) ? 1 : 0);
    this.targets = [...Config.Data.JianghuTarget].sort((a, b) => place(a) - place(b) || a.id - b.id);
    this.panel.body.list.numItems = this.targets.length;
  }
}
