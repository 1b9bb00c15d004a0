/*
 * Binds one bond tile to its data. The constructor wires the clicks once, and setData can then be
 * called for bond after bond: it stores the id, picks one of five states from the level and
 * canRaiseBond, and fills the lists of needs and gains. Making or raising a bond is asked of the
 * server by id.
 */
import { CnTools } from '../../app';
import { Config } from '../../config';
import { DataCuZhi } from '../../data';
import { ask } from '../../net';
import { openPanel } from '../../ui';
import type { UI_ComCollection, UI_ComPet } from '../../ui/views/CuZhi';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { gainsAt } from './gainsAt';

/** A bond: whom it ties together, what that brings, and the next step. */
export class ComCollection {
  /**
   * Read at click time, so a tile that is given another bond acts on the new one.
   */
  private bondId = 0;

  constructor(readonly ui: UI_ComCollection) {
    const { btnCollection, btnLvUp, btnNocollection, btnLv, btnInfo, list } = ui;
    const { qiuMingCantActivate, qiuMingCantLvUp } = Config.Data.Lang;
    for (const button of [btnCollection, btnLvUp])
      button.on('click', () => ask(button, 'cricketActivateBond', this.bondId));
    btnNocollection.on('click', () => ComTipsCtrl.show(qiuMingCantActivate));
    btnLv.on('click', () => ComTipsCtrl.show(qiuMingCantLvUp));
    btnInfo.on('click', () => openPanel('PanelSchoolInfo', (info) => info.setTiesID(this.bondId)));
    list.on('itemClick', ({ component }: UI_ComPet) =>
      openPanel('PanelInfoWindowsSmall', (info) => info.setCricketID(component._cricketID)),
    );
  }

  setData(bondId: number) {
    const { ui } = this;
    // The id must have a row in the config, since its fields are read without a check.
    const bond = Config.getCricketTies(bondId)!;
    const level = DataCuZhi.bondLevel(bondId);
    const canRaise = DataCuZhi.canRaiseBond(bond);
    this.bondId = bondId;

    // With levelRange[1] at 5, level 0 gives collection or nocollection, 3 gives lvup or lv, and 5
    // gives Max whatever canRaise says.
    if (!level) ui.c_state.page = canRaise ? 'collection' : 'nocollection';
    else if (level >= bond.levelRange[1]) ui.c_state_to_Max();
    else ui.c_state.page = canRaise ? 'lvup' : 'lv';
    ui.btnCollection.c_hint.page = ui.c_state.page === 'collection' ? 'yes' : 'no';
    ui.btnLvUp.c_hint.page = ui.c_state.page === 'lvup' ? 'yes' : 'no';
    // The need is looked up by the current level: level 2 reads levelUpNeedValue[2]. Max is left
    // out, having no next step.
    if (ui.c_state.page === 'lv' || ui.c_state.page === 'lvup')
      ui.tfNeedLv.setVars(CnTools.getNumStr(bond.levelUpNeedValue[level][0]));
    ui.tfName.text = bond.name;
    ui.tfLv.setVars(CnTools.getNumStr_fan(level));

    ui.list.itemRenderer = (i, tile) => {
      tile.component.setData(bond.levelUpNeed[i]);
      // What can become of a cricket is told in the collection; owned ones stay in their light.
      tile.c_hint_to_no();
      tile.c_MultlUp_to_no();
    };
    ui.list.numItems = bond.levelUpNeed.length;
    // A bond that is not made yet shows what its first level brings.
    const gains = gainsAt(bond, Math.max(level, 1));
    ui.list_attr.itemRenderer = (i, line) => {
      line.tfValue.text = gains[i];
    };
    ui.list_attr.numItems = gains.length;
  }
}
