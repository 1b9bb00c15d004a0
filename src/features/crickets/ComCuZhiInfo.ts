import { Config } from '../../config';
import type { UI_ComCuZhiInfo } from '../../ui/views/CuZhi';

/** A feature of a cricket, in the ink of its rank. */
export class ComCuZhiInfo {
  constructor(readonly ui: UI_ComCuZhiInfo) {}

  /** Without a feature there is no leaf. */
  setData(feature?: number) {
    const { ui } = this;
    const row = Config.getCricketSkills(feature ?? 0);
    ui.visible = !!row;
    if (!row) return;
    ui.tfName.text = row.name;
    ui.tfBuff.text = row.desc;
    ui.c_quality.page = `${row.quality}` as UI_ComCuZhiInfo['c_quality']['page'];
  }
}
