/*
 * Shows one spring at a time: its first visitors, the reward for everybody and how many are still
 * needed. The static `nowShowId` says which spring it is, while the visitors come from the
 * server's latest answer, so the two have to change together. Whoever opens the dialog or steps
 * sideways therefore sets the id, asks, and lets the answer bring about `update`.
 */
import { CnTools, LongTools } from '../../app';
import { Config } from '../../config';
import type { KitObject } from '../../kit';
import { ask, questions } from '../../net';
import { ProtoData, type YueYaSpringUserInfoDTO } from '../../proto';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelYyqComplete } from '../../ui/views/FightYyq';
import { medals } from '../../widgets/rank/rankings';
import { YyqUtil } from './YyqUtil';

/**
 * Keyed by the `state` that `getServerLevelInfo` gives.
 */
const pages = { [-1]: 'no', 0: 'can', 1: 'geted' } as const;

/** Who was the first at a spring, and what everybody gets when enough have been there. */
export class PanelYyqComplete extends Dialog<UI_PanelYyqComplete> {
  /** Set before the server is asked who was there. */
  static nowShowId = -1;
  showRankList: YueYaSpringUserInfoDTO[] = [];

  protected override onInit() {
    super.onInit();
    const { btnLeft, btnRight, btnGet, list } = this.panel.body;
    // The 2 asks for the reward for everybody; `PanelYyqReward` sends 1 for the player's own.
    this.addStageClick(btnGet, () => ask(btnGet, 'yueYaSpringAward', btnGet.data, 2));
    this.addStageClick(btnLeft, () => this.step(btnLeft, -1));
    this.addStageClick(btnRight, () => this.step(btnRight, 1));
    list.itemRenderer = (i, row) => {
      const { id, name = '', power, skin = {}, realmId } = this.showRankList[i];
      row.c_rank.page = medals[i] ?? 'else';
      row.tfRank.text = CnTools.formatNum(i + 1);
      row.tfName.plainText = name;
      row.tfValue.setVars(LongTools.toFormatString(power));
      row.comHead.component.setData(skin, realmId ?? 0);
      row.comHead.data = id;
    };
    this.addStageListItemClick(list, ({ comHead }, { initiator }) => {
      if (initiator === comHead) ask(comHead, 'getUserInfo', comHead.data);
    });
  }

  /** To the spring before or after this one; stays here when the server does not answer. */
  private async step(button: KitObject, by: 1 | -1) {
    // While an answer is awaited a second step is ignored, or the id would run ahead of the
    // visitors shown.
    if (questions.isAsked('yueYaSpringStageRank')) return;
    const rows = Config.Data.YueYaQuanLevelReward;
    const { nowShowId } = PanelYyqComplete;
    const next = rows[rows.findIndex(({ id }) => id === nowShowId) + by];
    if (!next) return;
    // Changed before asking, since the answer itself refreshes this dialog. Without an answer the
    // old id is put back, so that a later `update` does not show the old visitors under a new
    // number.
    PanelYyqComplete.nowShowId = next.id;
    if (!(await ask(button, 'yueYaSpringStageRank', next.id))) PanelYyqComplete.nowShowId = nowShowId;
  }

  override update() {
    const { body } = this.panel;
    const { nowShowId } = PanelYyqComplete;
    const row = Config.getYueYaQuanLevelReward(nowShowId);
    if (!row) return;
    // Filled before `numItems` is set, as the renderer reads its rows from here. No more than
    // `limit` visitors are listed.
    this.showRankList = (ProtoData.instance.yueYaSpringStageRank?.userList ?? []).slice(0, row.limit);
    body.list.numItems = this.showRankList.length;
    body.tfNobody.visible = !this.showRankList.length;
    body.tfName.setVars(row.limit, nowShowId);
    ListRender.render_UI_ComFundIcon(body.listReward, row.achievementReward as [number, number][]);

    const { levelInfo } = YyqUtil.getServerLevelInfo();
    // A spring of which the server has told nothing counts as not reached, with nobody there.
    const { state = -1, now = 0 } = levelInfo.find(({ id }) => id === nowShowId) ?? {};
    body.c_getState.page = pages[state];
    body.btnGet.data = nowShowId;
    body.bar.max = row.limit;
    // The count may go past the limit: with a limit of 50 and 999 visitors the bar stands at 50.
    body.bar.value = Math.min(now, row.limit);

    const rows = Config.Data.YueYaQuanLevelReward;
    const sides = [
      [body.btnLeft, (id: number) => id < nowShowId],
      [body.btnRight, (id: number) => id > nowShowId],
    ] as const;
    for (const [button, isThere] of sides) {
      button.visible = rows.some(({ id }) => isThere(id));
      // Only state 0 passes `!level.state`, as -1 is truthy. The dot thus means that something can
      // be claimed on that side, however many steps away.
      button.c_hint.page = levelInfo.some((level) => isThere(level.id) && !level.state) ? 'yes' : 'no';
    }
  }
}
