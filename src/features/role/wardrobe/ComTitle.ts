import { App, LongTools } from '../../../app';
import { type AppellationListRow, Config } from '../../../config';
import { ConfigTools, canTakeTitle, Datas } from '../../../data';
import { ask } from '../../../net';
import type { UI_BtnTitle, UI_ComTitle } from '../../../ui/views/Skin';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { showFigure } from './figure';
import { timeLeft } from './timeLeft';

/** Of titles that the player does not have. */
const notOwned = -1;

/** The tab of the titles: one is worn, others wait or are still to be earned. */
export class ComTitle {
  /** With the end of their time: 0 for none. */
  _tempList: (AppellationListRow & { expireTime: number })[] = [];
  _choosedID = -1;
  _hasGotNum = 0;

  constructor(readonly ui: UI_ComTitle) {
    ui.list.itemRenderer = (i, row) => this.drawTitle(row, this._tempList[i]);
  }

  /** Begins with the first title, and with one that can be taken in sight. */
  initPanel() {
    this.gather();
    this._choosedID = this._tempList[0]?.id ?? -1;
    this.show();
    this.ui.list.scrollTo(
      Math.max(
        this._tempList.findIndex(({ id }) => canTakeTitle(id)),
        0,
      ),
    );
  }

  updatePanel() {
    this.gather();
    this.show();
  }

  eventAdornTitle() {
    this.updatePanel();
  }

  choosedTitle(id: number) {
    if (id === this._choosedID) return;
    this._choosedID = id;
    this.show();
  }

  adornTitle() {
    ask(this.ui.btnUse, 'appellationAdorn', this._choosedID);
  }

  /** Without it the player reads how the title is earned. */
  useTitleItem() {
    const { _choosedID: id } = this;
    if (canTakeTitle(id)) ask(this.ui.btnConsume, 'appellationUseItem', id, LongTools.numberToLong(0));
    else ComTipsCtrl.show(Config.getItem(id)?.desc ?? '');
  }

  updateTimer() {
    const title = this.chosen;
    if (title) this.ui.tfTime.text = title.expireTime === notOwned ? '未获得' : timeLeft(title.expireTime);
  }

  private get chosen() {
    return this._tempList.find(({ id }) => id === this._choosedID);
  }

  /** Owned ones first, the newest on top. */
  private gather() {
    const owned = new Map(
      Datas.allData.appellationList?.appellationList?.map(({ id, expireTime }) => [id, LongTools.toNumber(expireTime)]),
    );
    this._tempList = Config.Data.AppellationList.map((row) => ({ ...row, expireTime: owned.get(row.id) ?? notOwned }));
    this._hasGotNum = this._tempList.filter(isOwned).length;
    this._tempList.sort((a, b) => Number(isOwned(b)) - Number(isOwned(a)) || b.id - a.id);
  }

  private show() {
    const { ui } = this;
    const title = this.chosen;
    ui.list.numItems = this._tempList.length;
    if (!title) return;
    const { id, show } = title;
    const has = canTakeTitle(id);
    ui.ld.url = App.getResPath(show);
    showFigure(ui.comRoleAni.component, ConfigTools.getCharacterRes());
    ui.tfDesc.text = Config.getItem(id)?.desc ?? '';
    ui.tfHave.setVars(this._hasGotNum, this._tempList.length);
    ui.c_lock.page = isOwned(title) ? 'no' : 'yes';
    ui.c_nowUse.page = id === Datas.role.base.appellationId ? 'yes' : 'no';
    ui.c_enough.page = ui.btnConsume.c_enough.page = has ? 'yes' : 'no';
    // One that is owned can be held longer.
    ui.btnConsume.visible = has || !isOwned(title);
    ui.btnConsume.c_hint.page = has ? 'yes' : 'no';
    ui.comTenNeed.component.setData(id, 1);
    this.updateTimer();
  }

  private drawTitle(row: UI_BtnTitle, title: ComTitle['_tempList'][number]) {
    const { id, show } = title;
    row.data = id;
    row.ldIcon.url = App.getResPath(show);
    row.c_choosed.page = id === this._choosedID ? 'yes' : 'no';
    row.c_use.page = id === Datas.role.base.appellationId ? 'yes' : 'no';
    row.c_hint.page = canTakeTitle(id) ? 'yes' : 'no';
    row.c_lock.page = isOwned(title) ? 'no' : 'yes';
  }
}

const isOwned = ({ expireTime }: { expireTime: number }) => expireTime !== notOwned;
