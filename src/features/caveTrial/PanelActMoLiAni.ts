import { App } from '../../app';
import { ConfigTools, Datas } from '../../data';
import { type SkeletonData, timer } from '../../engine';
import { playOnce } from '../../kit';
import { GameServerSenderNew } from '../../net';
import type { ItemDTO } from '../../proto';
import { BasePanel, madePanel, openPanel, PanelManager, SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelActMoLiAni } from '../../ui/views/Activity';

export interface Result {
  score: number;
  rank?: number;
  items: ItemDTO[];
}

/** Nobody waits longer than this for figures that do not come, in ms. */
const patience = 5000;
/** How long the result takes to come up, in ms. */
const overlap = 300;

/** The blow against a guard. */
export class PanelActMoLiAni extends BasePanel<UI_PanelActMoLiAni> {
  private grade = 1;
  private result?: Result;

  setData(grade: number, result: Result) {
    this.grade = grade;
    this.result = result;
  }

  /** One blow is struck once. */
  override lookAgain() {}

  /** He strikes as soon as both he and the blow can be seen. */
  override update() {
    const { comAniRole, comAniHit } = this.panel;
    const wait = timer.once(patience, () => this.end());
    const look = ConfigTools.getCharacterRes();
    let blow: SkeletonData | undefined;
    const strike = () => {
      if (!blow || !comAniRole.component.loaded || comAniHit.isDisposed) return;
      timer.cancel(wait);
      comAniHit.component.setData(blow);
      comAniHit.component.addEventListener('hit', () => comAniRole.component.play('hit', false));
      playOnce(comAniHit, [2, 3].includes(this.grade) ? `lv${this.grade}` : 'lv1', () => this.end());
    };
    SpineResLoad.loadSpine(App.resRolePath, look.h_res, (data) => {
      if (comAniRole.isDisposed) return;
      comAniRole.component.setResConf(look);
      comAniRole.component.setData(data);
      comAniRole.component.play(look.r_rank, true);
      strike();
    });
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_moli, (data) => {
      blow = data;
      strike();
    });
  }

  /** Then what it was worth, unless the player has left the game meanwhile. */
  private end() {
    const { result } = this;
    if (!result) return;
    this.result = undefined;
    const leave = () => PanelManager.disposePanelByKey('PanelActMoLiAni');
    if (!Datas.allData || !madePanel('PanelMain')) return leave();
    openPanel('PanelActMoLiWin', (panel) => panel.setData(result));
    // It stays dark until the result is there.
    timer.once(overlap, leave);
    GameServerSenderNew.moLiInfo();
  }
}
