/*
 * Draws the page on which the player picks a head or the frame around it, and shows whether the
 * chosen one is worn, open or to be opened with an item. `initPanel` rebuilds the list of the open
 * tab and sets the choice back to what is worn; a tap then changes the choice and redraws marks,
 * preview and details. Both tabs share the preview, the counter and the time text, so the methods
 * that rebuild a list check which tab is open before they write these.
 */
import { App, LongTools } from '../../../app';
import { type CharacterAvatarFrameRow, type CharacterHeadRow, Config } from '../../../config';
import { ConfigTools, canOpenFrame, canOpenHead, Datas, ServerTime } from '../../../data';
import type { KitObject } from '../../../kit';
import { SpineResLoad } from '../../../ui';
import type { UI_BtnImageCircle, UI_ComHead, UI_ComTabHead } from '../../../ui/views/Skin';
import { fitList, fitView } from '../../../widgets/fit';
import { timeLeft } from './timeLeft';

const groupNames: Record<number, string | undefined> = { 1: '基础', 2: '武学', 3: '活动' };
/** By the player's body: the first head of the other one, which he cannot have. */
const strangers: Record<number, number | undefined> = { 1: 501, 2: 502 };
const rowsOfGroup = 5;

/** The tab of heads and of the frames around them. `_…Select` is what is shown, `_…Used` what is worn; 0 for none. */
export class ComHead {
  _headList: { keyStr: string; cfgList: CharacterHeadRow[] }[] = [];
  _headSelect = 0;
  _headUsed = 0;
  _rectList: readonly CharacterAvatarFrameRow[] = [];
  _rectSelect = 0;
  _rectUsed = 0;

  /**
   * The renderers read the lists when a row is drawn, so a list has to be filled before its
   * `numItems` is set. Setting `numItems` again is how this class redraws.
   */
  constructor(readonly ui: UI_ComHead) {
    ui.head_list.itemRenderer = (i, row) => this.drawGroup(row, this._headList[i]);
    ui.rect_list.itemRenderer = (i, row) => this.drawFrame(row, this._rectList[i]);
    ui.rect_list.on('itemClick', this.chooseFrame, this);
  }

  /**
   * The time is cleared first because drawing the heads does not write it, and the time of a frame
   * would stay.
   */
  initPanel() {
    this.ui.tfTime.text = '';
    if (this.ui.c_tab_is_head) this.updateView_head();
    else this.updateView_rect();
  }

  /** What is open or worn may have changed; what is chosen stays. */
  lookAgain() {
    // Taken before `initPanel`, which sets the choice back to what is worn; then it is made again
    // as if tapped.
    const { _headSelect, _rectSelect } = this;
    this.initPanel();
    if (this.ui.c_tab_is_head) this.chooseHead({ data: _headSelect });
    else this.chooseFrame({ data: _rectSelect });
  }

  /** The bag has changed; what is chosen stays. */
  refresh() {
    this.ui.head_list.numItems = this._headList.length;
    this.ui.rect_list.numItems = this._rectList.length;
    if (this.ui.c_tab_is_head) this.updataDownInfo_head();
    else this.updataDownInfo_rect();
    this.update_redPoint();
  }

  // Heads

  updateView_head() {
    const { skin } = Datas.allData;
    const heads = Config.Data.CharacterHead.filter(isOffered);
    const groups = new Map<number, CharacterHeadRow[]>();
    for (const head of heads) groups.set(head.group, [...(groups.get(head.group) ?? []), head]);
    this._headList = [...groups].map(([group, cfgList]) => ({ keyStr: groupNames[group] ?? '', cfgList }));
    this._headSelect = this._headUsed = heads.find(({ id }) => id === skin.head)?.id ?? 0;
    this.ui.head_list.numItems = this._headList.length;
    // This can also be called while the frames are open; the counter and the preview then belong
    // to them and are left alone.
    if (this.ui.c_tab_is_head) {
      this.ui.tfHasNum.setVars(heads.filter(({ id }) => ConfigTools.checkHeadLockStatus(id)).length, heads.length);
      this.showPlayer();
      this.updataDownInfo_head();
    }
    this.update_redPoint();
  }

  private drawGroup(row: UI_ComTabHead, { keyStr, cfgList }: ComHead['_headList'][number]) {
    row.tfName.text = keyStr;
    // One page for every five heads begun: 5 heads give 0, 6 give 1, 12 give 2. A group exists
    // only once a head is in it, so -1 cannot come up.
    row.c_num.selectedIndex = Math.ceil(cfgList.length / rowsOfGroup) - 1;
    // Set at each drawing, since it holds the heads of this very group.
    row.list.itemRenderer = (i, button) => this.drawHead(button, cfgList[i]);
    row.list.numItems = cfgList.length;
    row.list.on('itemClick', this.chooseHead, this);
    fitList(row.list);
    fitView(row, row.list, 0);
  }

  private drawHead(row: UI_BtnImageCircle, head: CharacterHeadRow) {
    const { id } = head;
    row.data = id;
    row.ldIcon.url = App.getResRoleHeadImage_Round_headID(id);
    row.c_select.page = id === this._headSelect ? 'yes' : 'no';
    row.c_use.page = id === this._headUsed ? 'yes' : 'no';
    row.c_lock.page = ConfigTools.checkHeadLockStatus(id) ? 'no' : 'yes';
    row.c_hint.page = canOpenHead(head) ? 'yes' : 'no';
  }

  /**
   * Takes just `data`, so that `lookAgain` can call it without a tapped row. All groups are
   * redrawn, as the old choice may lie in another group than the new one.
   */
  private chooseHead({ data }: Pick<KitObject, 'data'>) {
    this._headSelect = data;
    this.ui.head_list.numItems = this._headList.length;
    this.ui.comHead.component.updateHeadData(data);
    this.updataDownInfo_head();
  }

  updataDownInfo_head() {
    const { btnUse_h, btnLock_h, comNeed_h } = this.ui;
    const head = Config.getCharacterHead(this._headSelect);
    const isOpen = ConfigTools.checkHeadLockStatus(this._headSelect);
    this.showChosen(head, isOpen, this._headUsed, { btnUse: btnUse_h, btnLock: btnLock_h, comNeed: comNeed_h });
  }

  // Frames

  updateView_rect() {
    const { skin } = Datas.allData;
    this._rectList = Config.Data.CharacterAvatarFrame;
    this._rectSelect = this._rectUsed = skin.avatarFrame ?? 0;
    this.ui.rect_list.numItems = this._rectList.length;
    if (!this.ui.c_tab_is_head) {
      const open = this._rectList.filter(({ id }) => ConfigTools.checkRectLockStatus(id));
      this.ui.tfHasNum.setVars(open.length, this._rectList.length);
      this.showPlayer();
      this.updataDownInfo_rect();
      this.updateTimer();
    }
    this.update_redPoint();
  }

  private drawFrame(row: UI_BtnImageCircle, frame: CharacterAvatarFrameRow) {
    const { id, spineName, isStatic } = frame;
    const isOpen = ConfigTools.checkRectLockStatus(id);
    row.data = id;
    row.ldIcon.url = App.getResRoleHeadImage_Round_headID(Datas.allData.skin.head ?? 0);
    row.c_select.page = id === this._rectSelect ? 'yes' : 'no';
    row.c_use.page = id === this._rectUsed ? 'yes' : 'no';
    row.c_lock.page = isOpen ? 'no' : 'yes';
    row.c_hint.page = canOpenFrame(frame) ? 'yes' : 'no';
    const figure = row.comAniScale.comAni.component;
    const clip = !isOpen ? 'unavailable' : isStatic ? 'idle' : 'start';
    const sign = `${id} ${clip}`;
    // The sign tells what the row shows or is loading, such as `3 idle`. While it stays the same,
    // a redraw leaves the animation running; once frame 3 is opened, it differs from `3
    // unavailable` and the clip is set anew.
    if (figure.sign === sign) return;
    figure.sign = sign;
    SpineResLoad.loadSpine(App.headRectAniPath, spineName, (data) => {
      // The load may end after the row was given another frame or disposed of; comparing signs
      // keeps late data from replacing newer data.
      if (figure.ui.isDisposed || figure.sign !== sign) return;
      figure.setData(data);
      figure.play(clip, true);
    });
  }

  private chooseFrame({ data }: Pick<KitObject, 'data'>) {
    this._rectSelect = data;
    this.ui.rect_list.numItems = this._rectList.length;
    this.ui.comHead.component.updateRectData(data);
    this.updataDownInfo_rect();
    this.updateTimer();
  }

  updataDownInfo_rect() {
    const { btnUse_r, btnLock_r, comNeed_r } = this.ui;
    const frame = Config.getCharacterAvatarFrame(this._rectSelect);
    const isOpen = ConfigTools.checkRectLockStatus(this._rectSelect);
    this.showChosen(frame, isOpen, this._rectUsed, { btnUse: btnUse_r, btnLock: btnLock_r, comNeed: comNeed_r });
  }

  /** Only of frames. */
  updateTimer() {
    const { tfTime, c_tab_is_head } = this.ui;
    const owned = Datas.allData.skin.avatarFrameList.find(({ tplId }) => tplId === this._rectSelect);
    // An end of 0 stands for no limit and skips the comparison. An end that has passed reads as
    // not owned at once, even while the frame is still in the player's list.
    const end = LongTools.toNumber(owned?.expireTime);
    if (c_tab_is_head || !this._rectSelect) tfTime.text = '';
    else if (!ConfigTools.checkRectLockStatus(this._rectSelect) || (end && end < ServerTime.getServerTime()))
      tfTime.text = '未获得';
    else tfTime.text = timeLeft(end);
  }

  // Both

  private showPlayer() {
    this.ui.comHead.component.setData(Datas.allData.skin, Datas.role.base.realmId);
  }

  /** What is chosen, and what can be done with it. */
  private showChosen(
    row: CharacterHeadRow | CharacterAvatarFrameRow | null,
    isOpen: boolean,
    used: number,
    {
      btnUse,
      btnLock,
      comNeed,
    }: { btnUse: UI_ComHead['btnUse_h']; btnLock: UI_ComHead['btnLock_h']; comNeed: UI_ComHead['comNeed_h'] },
  ) {
    const { ui } = this;
    const isUsed = !!row && row.id === used;
    // With kind 2 the second value of `limit` is the item that opens the row, and one of it is
    // enough. A missing row has no kind, so it shows empty texts and no item.
    const [kind, item] = row?.limit ?? [];
    const isForSale = !isUsed && !isOpen && kind === 2;
    ui.tfName.text = row?.roleName ?? '';
    ui.tfDesc.text = row?.desc ?? '';
    ui.c_nowUse.page = isUsed ? 'yes' : 'no';
    // What is worn counts as open, even if the lock check says otherwise.
    ui.c_lock.page = btnUse.c_lock.page = isUsed || isOpen ? 'no' : 'yes';
    btnUse.visible = !isForSale;
    btnLock.visible = comNeed.visible = isForSale;
    if (!isForSale) return;
    comNeed.component.setData(item, 1);
    btnLock.c_hint.page = comNeed.component.isEnough ? 'yes' : 'no';
  }

  /**
   * Goes through the whole tables and not the lists, so the hint of a tab can be set before its
   * list was ever built.
   */
  update_redPoint() {
    const { CharacterHead, CharacterAvatarFrame } = Config.Data;
    this.ui.tabHead.c_hint.page = CharacterHead.some(canOpenHead) ? 'yes' : 'no';
    this.ui.tabRect.c_hint.page = CharacterAvatarFrame.some(canOpenFrame) ? 'yes' : 'no';
  }
}

/** Heads that come with looks of the other body can never be had. */
function isOffered({ id, limit: [kind, look] }: CharacterHeadRow) {
  // With kind 1 the head belongs to a look. For body 1, head 501 is dropped, and so is a head
  // whose look is in group 1 with type 2; looks of other groups pass whatever their type. Other
  // kinds leave `group` undefined and pass that test.
  const body = Datas.allData.skin.base ?? 1;
  const { group, type } = (kind === 1 && Config.getCharacterImage(look)) || {};
  return id !== strangers[body] && (group !== 1 || type === body);
}
