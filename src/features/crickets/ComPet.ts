/*
 * Fills one tile of the collection from the cricket table and the player's own data, choosing
 * between star and level or the progress of gathering.
 */
import { App } from '../../app';
import { Config } from '../../config';
import { DataCuZhi } from '../../data';
import type { UI_ComPet } from '../../ui/views/CuZhi';

/** A cricket of the player in its jar, or the lid of one that he has yet to get. */
export class ComPet {
  _cricketID = 0;

  constructor(readonly ui: UI_ComPet) {}

  setData(cricketId: number) {
    const { ui } = this;
    // The id must exist in the table; the row is used without a check.
    const row = Config.getCricket(cricketId)!;
    const cricket = DataCuZhi.of(cricketId);
    // `ComCuZhi` reads this id back when the tile is clicked.
    this._cricketID = cricketId;
    ui.c_capacity.page = ui.c_combineed.page = cricket ? 'yes' : 'no';
    ui.c_MultlUp.page = DataCuZhi.canCompose(row) ? 'yes' : 'no';
    ui.c_hint.page = DataCuZhi.canStarUp(row) ? 'yes' : 'no';
    ui.c_quality.page = `${row.quality}` as UI_ComPet['c_quality']['page'];
    if (cricket) ui.tfLv.setVars(cricket.star ?? 0, cricket.level ?? 0);
    else {
      ui.barCuZhiGather.max = row.composeNeedPropNum;
      ui.barCuZhiGather.value = DataCuZhi.chipsOf(row);
    }
    ui.tfName.text = row.name;
    ui.ldMen.url = App.resCuZhiImgPath(row.image);
  }
}
