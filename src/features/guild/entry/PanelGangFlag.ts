/*
 * Shows the configured flags, previews the one tapped and hands a confirmed one to onSelectFlag,
 * which the opener sets. A tap changes only chooseFlagData, by way of preview(); the flag in use
 * is read through flagInUse, from the guild or, without one, from the founding screen. A tick
 * keeps the remaining time of the previewed flag current.
 */
import { DateTimeTools, LongTools, toast } from '../../../app';
import { Config, type GangFlagRow } from '../../../config';
import { ConfigTools, Datas, ServerTime } from '../../../data';
import { Dialog, madePanel } from '../../../ui';
import type { UI_PanelGangFlag } from '../../../ui/views/Faction';
import { showFlag } from '../../../widgets/head/showFlag';
import { DataGang } from '../DataGang';

/**
 * The first entry of unlockRule for flags held for a limited time; only these show how long they
 * stay.
 */
const lent = 2;

/** The flags that a guild can raise, for its founder and its master. */
export class PanelGangFlag extends Dialog<UI_PanelGangFlag> {
  /** Gets the flag that the player has decided on. */
  onSelectFlag?: (flag: number) => void;
  private chooseFlagData?: GangFlagRow;

  protected override onInit() {
    const { list, btnSure } = this.panel.body;
    const flags = Config.Data.GangFlag;
    list.itemRenderer = (i, row) => {
      row.data = flags[i];
      showFlag(row.ldFlag, flags[i].id);
      // In a row 'yes' means that the flag is unlocked; the controller of the same name in
      // preview() uses 'yes' for locked.
      row.c_lock.page = ConfigTools.factionFlagIsUnlock(flags[i]) ? 'yes' : 'no';
      row.c_use.page = flags[i].id === this.flagInUse ? 'yes' : 'no';
    };
    this.addStageListItemClick(list, ({ data }) => this.preview(data));
    this.addStageClick(btnSure, () => {
      const { chooseFlagData: flag } = this;
      // Locked flags can be previewed, but confirming one ends in a toast and onSelectFlag is not
      // called.
      if (!flag || !ConfigTools.factionFlagIsUnlock(flag)) toast(Config.Data.Lang.gangFlagLock);
      else this.onSelectFlag?.(flag.id);
    });
  }

  protected override onShown() {
    super.onShown();
    this.tick('flagTime', () => this.updateFlagTime());
  }

  private get flagInUse() {
    // Undefined when there is neither a guild nor a founding screen; then no row is marked.
    return DataGang.gang ? DataGang.gang.flag : madePanel('PanelGangCreate')?.chooseFlagId;
  }

  /** The player may be choosing. */
  override lookAgain() {}

  override update() {
    const { list, c_canEdit } = this.panel.body;
    c_canEdit.page = !DataGang.gang || DataGang.isMaster ? 'yes' : 'no';
    const flags = Config.Data.GangFlag;
    list.numItems = flags.length;
    // An unknown flag gives -1, which selects nothing, and the preview falls back to the first
    // flag. Each update also brings the preview back to the flag in use.
    list.selectedIndex = flags.findIndex(({ id }) => id === this.flagInUse);
    this.preview(flags[list.selectedIndex] ?? flags[0]);
  }

  private preview(flag: GangFlagRow) {
    const { ldFlag, c_lock, tfLockInfo } = this.panel.body;
    this.chooseFlagData = flag;
    showFlag(ldFlag, flag.id);
    c_lock.page = ConfigTools.factionFlagIsUnlock(flag) ? 'no' : 'yes';
    tfLockInfo.text = flag.unlockDesc;
    this.updateFlagTime();
  }

  /** A flag that the guild has won stays for some days. */
  updateFlagTime() {
    const { id, unlockRule } = this.chooseFlagData ?? {};
    const owned = unlockRule?.[0] === lent && Datas.allData.gangdata.gang?.flags?.find(({ tplId }) => tplId === id);
    // An expiry 25 hours ahead reads as one day and one hour; a past one is held at 0. Flags that
    // are not lent, or that the guild doesn't have, show no time.
    const left = owned ? LongTools.toNumber(owned.expireTime) - ServerTime.getServerTime() : 0;
    this.panel.body.tfTime.text = owned ? DateTimeTools.getSecFormatHHmmssByDayHour(Math.max(left, 0)) : '';
  }
}
