/*
 * Runs the panel with three pages, for looks, for heads with their frames, and for titles: it
 * wires their buttons, sends the requests for looks, heads and frames, and passes changes on to
 * the page concerned. The choice and the drawing are kept by `PanelSkinComRole`, `ComHead` and
 * `ComTitle`; the panel reads the choice at the moment of a tap. Methods such as `lookAgain` and
 * `update_head` later redraw from the player's data.
 */
import { Config } from '../../../config';
import { ConfigTools, DataItem, hasNewHead, hasNewLook, hasNewTitle, isLookOpen } from '../../../data';
import type { KitObject } from '../../../kit';
import { ask, netEvents } from '../../../net';
import { BasePanel } from '../../../ui';
import type { UI_PanelSkin } from '../../../ui/views/Skin';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { flourish } from './figure';
import { PanelSkinComRole, wornLook } from './PanelSkinComRole';

/** Something to wear. */
interface Choice {
  id: number;
  isWorn: boolean;
  isOpen: boolean;
  /** How to get it. */
  desc: string;
  /** The item that opens it. */
  item: number;
  /** What is said when that is missing. */
  lack?: string;
}

/** Types of items: titles and looks. */
const toWear = [13, 20];
const lacking = '道具不足';

/** So much more of the room is worth seeing: above it there is only the ceiling. */
const ceiling = 120;
const usualHeight = 1334;

/** The dressing room: figure, head with its frame, and title, as others see them. */
export class PanelSkin extends BasePanel<UI_PanelSkin> {
  /** So far its room and pages stand below their usual place. */
  private lowered = 0;
  protected override onInit() {
    super.onInit();
    const { comRole, comHead, comTitle, btnBack, btnHead, btnTitle } = this.panel;
    const heads = comHead.component;
    const titles = comTitle.component;
    this.addStageClick(btnBack, () => PanelSkin.dispose());
    this.useLength();

    this.addStageChanged(comRole.c_tab, () => this.update());
    this.addStageListItemClick(comRole.skinList, () => PanelSkinComRole.showSelect(comRole));
    // A function and not a value, so that each tap sees the present choice. For looks `limit` is
    // the item itself; for heads and frames it is a pair with the item second.
    const look = (): Choice => {
      const id = PanelSkinComRole._roleSelect;
      const { desc = '', limit: item = 0 } = Config.getCharacterImage(id) ?? {};
      return { id, isWorn: id === wornLook(), isOpen: isLookOpen(id), desc, item };
    };
    const rejoice = () => flourish(comRole.comRoleAni.component);
    this.wire(comRole.btnUse, comRole.btnLock, look, 'changeSkin', rejoice);
    // Raising a look does not go through `wire`: its cost comes from `levelUp`, item first and
    // number second, not from one single item.
    this.addStageClick(comRole.btnUp, async () => {
      const { id } = look();
      const { levelUp = [] } = Config.getCharacterImage(id) ?? {};
      if (!DataItem.isItemEnough_need(levelUp)) ComTipsCtrl.showItemLess(levelUp[0], lacking);
      else if (await ask(comRole.btnUp, 'skinUpgrade', id)) rejoice();
    });

    // Opening the page or changing its tab starts again from what is worn and drops a choice that
    // was only tried.
    this.addStageClick(btnHead, () => heads.initPanel());
    this.addStageChanged(comHead.c_tab, () => heads.initPanel());
    const head = (): Choice => {
      const id = heads._headSelect;
      const { desc = '', limit: [, item] = [] } = Config.getCharacterHead(id) ?? {};
      const isOpen = ConfigTools.checkHeadLockStatus(id);
      return { id, isWorn: id === heads._headUsed, isOpen, desc, item, lack: `${lacking}，${desc}` };
    };
    this.wire(comHead.btnUse_h, comHead.btnLock_h, head, 'changeHead');
    const frame = (): Choice => {
      const id = heads._rectSelect;
      const { desc = '', limit: [, item] = [] } = Config.getCharacterAvatarFrame(id) ?? {};
      const isOpen = ConfigTools.checkRectLockStatus(id);
      return { id, isWorn: id === heads._rectUsed, isOpen, desc, item, lack: `${lacking}，${desc}` };
    };
    this.wire(comHead.btnUse_r, comHead.btnLock_r, frame, 'changeAvatarFrame');

    this.addStageClick(btnTitle, () => titles.initPanel());
    this.addStageListItemClick(comTitle.list, ({ data }) => titles.choosedTitle(data));
    this.addStageClick(comTitle.btnUse, () => titles.adornTitle());
    this.addStageClick(comTitle.btnConsume, () => titles.useTitleItem());
    this.addStageEvent(netEvents, 'items', (changes) => this.onItems(changes));
  }

  override onResize() {
    this.useLength();
    super.onResize();
  }

  /** On a long phone more of the room is seen, and what there is to choose from stays near the thumb. */
  private useLength() {
    const { height, g_room, comRole, comHead, comTitle } = this.panel;
    const before = this.lowered;
    // A height of 1400 gives 66, 1600 stops at 120, and 1200 stays at 0. Only the difference to
    // the last call is applied, so calling again with the same height moves nothing. Pages lose in
    // height what they gain in `y`, which keeps their lower edge in place.
    this.lowered = Math.min(Math.max(height - usualHeight, 0), ceiling);
    const lower = this.lowered - before;
    g_room.y += lower;
    for (const page of [comRole, comHead, comTitle]) {
      page.y += lower;
      page.height -= lower;
    }
  }

  protected override onShown() {
    const { comRole, comHead, comTitle, c_tab } = this.panel;
    // `_roleSelect` is static and outlives the panel, so it is set back to the worn look before
    // the base class goes on.
    PanelSkinComRole.open(comRole);
    super.onShown();
    // Just the page in sight is counted down. For looks this does more than write the time: one
    // that has run out makes the page redraw as locked.
    this.tick('PanelSkin', () => {
      if (c_tab.page === 'role') PanelSkinComRole.updateTimer(comRole);
      else if (c_tab.page === 'head') comHead.component.updateTimer();
      else comTitle.component.updateTimer();
    });
    this.updateRedPoint_all();
  }

  /** Something to wear may have been bought meanwhile. */
  private onItems(changes: readonly { id: number }[]) {
    // An item that config does not know counts as type 0, which is not in `toWear`.
    if (!changes.some(({ id }) => toWear.includes(Config.getItem(id)?.type ?? 0))) return;
    const { c_tab, comHead, comTitle } = this.panel;
    // Each of these ways keeps what is chosen. The hints are renewed for all pages, as the item
    // may belong to one out of sight.
    if (c_tab.page === 'role') this.update();
    else if (c_tab.page === 'head') comHead.component.refresh();
    else comTitle.component.updatePanel();
    this.updateRedPoint_all();
  }

  /** The two buttons under something to wear: put it on, or open it with an item. */
  private wire(
    use: KitObject,
    open: KitObject,
    chosen: () => Choice,
    request: 'changeSkin' | 'changeHead' | 'changeAvatarFrame',
    then = () => {},
  ) {
    // `then` waits for the answer and runs only if `ask` gives a truthy one, so a failed change
    // has no flourish.
    const askFor = async (button: KitObject, id: number) => {
      if (await ask(button, request, id)) then();
    };
    // The order matters: what is worn does nothing, what is open is put on, and what is closed
    // tells how to get it.
    this.addStageClick(use, () => {
      const { id, isWorn, isOpen, desc } = chosen();
      if (isWorn) return;
      if (isOpen) askFor(use, id);
      else ComTipsCtrl.show(desc);
    });
    // Opening sends the same request and id as putting on; what differs is that one of the item
    // must be there first.
    this.addStageClick(open, () => {
      const { id, item, lack = lacking } = chosen();
      if (DataItem.isItemEnough(item, 1)) askFor(open, id);
      else ComTipsCtrl.showItemLess(item, lack);
    });
  }

  // What the server has changed

  override lookAgain() {
    // Heads take `lookAgain` here and not `refresh`, which would keep the old idea of what is
    // worn.
    const { c_tab, comHead, comTitle } = this.panel;
    if (c_tab.page === 'role') this.update();
    else if (c_tab.page === 'head') comHead.component.lookAgain();
    else comTitle.component.updatePanel();
    this.updateRedPoint_all();
  }

  override update() {
    PanelSkinComRole.update(this.panel.comRole);
  }

  /**
   * Sets the choice back to the head now worn, unlike `lookAgain`.
   */
  update_head() {
    this.panel.comHead.component.updateView_head();
  }

  update_rect() {
    this.panel.comHead.component.updateView_rect();
  }

  eventUsedTitleItem() {
    this.panel.comTitle.component.updatePanel();
  }

  eventAdornTitle() {
    this.panel.comTitle.component.eventAdornTitle();
  }

  /**
   * Starts over at the first title, whereas `eventUsedTitleItem` keeps the choice.
   */
  eventNotifyDeleteTitle() {
    this.panel.comTitle.component.initPanel();
  }

  /**
   * The hints come from the player's data and not from the pages, so this may be called whichever
   * page is open.
   */
  updateRedPoint_all() {
    this.updateRedPoint_title();
    this.updateRedPoint_skin();
    this.updateRedPoint_headRect();
  }

  updateRedPoint_title() {
    this.panel.btnTitle.c_hint.page = hasNewTitle() ? 'yes' : 'no';
  }

  updateRedPoint_skin() {
    this.panel.btnSkin.c_hint.page = hasNewLook() ? 'yes' : 'no';
  }

  updateRedPoint_headRect() {
    this.panel.btnHead.c_hint.page = hasNewHead() ? 'yes' : 'no';
  }
}
