import { Config, type KungFuRow } from '../../config';
import { DatasExtKungfu } from '../../data';
import { type KitObject, root } from '../../kit';
import { UI_ComKungfuDetails } from '../../ui/views/Main';
import { ListRenderKungfuInfo } from '../../widgets/kungfu/ListRenderKungfuInfo';

/** A slip that tells what a martial art is, below what was tapped. */
export class ComKungfuDetails {
  constructor(readonly ui: UI_ComKungfuDetails) {}

  showByKungfuId(anchor: KitObject, id: number) {
    this.showByKungfuConf(anchor, Config.getKungFu(id));
  }

  /** The art that a page belongs to. */
  showByChip(anchor: KitObject, chipId: number) {
    this.showByKungfuConf(
      anchor,
      Config.Data.KungFu.find((art) => art.multiLevelUpNeedPropId === chipId),
    );
  }

  showByKungfuConf(anchor: KitObject, art?: KungFuRow | null) {
    // What was tapped may be gone by the time when this is there.
    if (!art || !anchor.onStage) return;
    const { id, name, quality, type } = art;
    const { multiLevel, level, chipNum } = DatasExtKungfu.getKungfuInfoById(id);
    const { ui } = this;
    ui.c_quality.selectedIndex = quality - 1;
    ui.tfName.setVars(name, multiLevel, level);
    ui.c_own_to_yes();
    ui.tfOwn.setVars(chipNum);
    if (ui.c_kungfuType.hasPage(`${type}`)) ui.c_kungfuType.selectedIndex = type - 1;
    ui.tfPart.visible = ui.c_kungfuType.hasPage(`${type}`);
    ListRenderKungfuInfo.render(ui.listRankEffect, id);
    root.openPopup(ui, anchor, 'below');
  }
}

/** The one slip of the game. */
export class ComKungfuDetailsCtrl {
  private static made?: ComKungfuDetails;

  static get instance() {
    ComKungfuDetailsCtrl.made ??= UI_ComKungfuDetails.createInstance().component;
    return ComKungfuDetailsCtrl.made;
  }

  static dispose() {
    ComKungfuDetailsCtrl.made?.ui.dispose();
    ComKungfuDetailsCtrl.made = undefined;
  }
}
