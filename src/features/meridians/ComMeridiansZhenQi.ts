/*
 * Fills one card with a piece of true qi and sends what the player taps on it. The card has two
 * modes: with a chooser set, a tap changes the choice there, and without one it asks the server to
 * put the qi into its point. The click handlers are bound once and read the record that setData
 * stored last, so a card can be given new data freely.
 */
import { App, CnTools, LongTools } from '../../app';
import { Config } from '../../config';
import { ConfigTools } from '../../data';
import { ask } from '../../net';
import { encodePropType, type ZhenQiAttrDTO, type ZhenQiDTO } from '../../proto';
import type { UI_ComMeridiansZhenQi } from '../../ui/views/Main';
import { inlaidOf, isInlaid, pointOf, scoreOf } from './trueQi';

/** The list that chooses true qi to refine. */
interface Chooser {
  selectZhenQi(index: number, selected: boolean): void;
  getIsLianQi(): boolean;
}

/** True qi with all that it gives. In the list of a point a tap puts it there, in the sea of qi a tap chooses it. */
export class ComMeridiansZhenQi {
  private qi: ZhenQiDTO = {};
  private chooser?: Chooser;

  constructor(readonly ui: UI_ComMeridiansZhenQi) {
    // Asks for the opposite of the present lock state; the card itself changes when new data is
    // set.
    ui.btnLock.on('click', () => ask(ui.btnLock, 'meridiansZhenQiLock', this.qi.index!, !this.qi.isLock));
    ui.btnSelect.on('click', () => {
      const { index = 0, isLock } = this.qi;
      if (!this.chooser) {
        // What already lies in its point is not sent again.
        if (!isInlaid(this.qi)) ask(ui.btnSelect, 'meridiansPutZhenQi', index);
      } else if (!isLock && this.chooser.getIsLianQi()) this.chooser.selectZhenQi(index, !ui.btnSelect.selected);
    });
  }

  /**
   * Must come before setData, which asks the chooser whether it is refining.
   */
  setParent(chooser: Chooser) {
    this.chooser = chooser;
  }

  setData(qi: ZhenQiDTO, showType: 'xuewei' | 'qihai') {
    const { ui } = this;
    const { quality = 1, reamId = 0, isLock, mainAttrList, attrList = [] } = qi;
    const point = pointOf(qi);
    this.qi = qi;
    ui.ldIcon.url = point ? App.resMeridiansImgPath(point.picImg) : '';
    ui.tfName.text = point?.name ?? '';
    ui.c_quality.page = `${quality}`;
    ui.tfRealm.text = Config.getRealmTable(reamId)?.name ?? '';
    ui.btnLock.selected = !!isLock;
    showAttribute(ui.tfNumber, mainAttrList);
    // Lowest quality first, equal ones by property id: qualities 3, 1, 2 are shown as 1, 2, 3. The
    // copy leaves the record's own list in its order.
    const attributes = [...attrList].sort((a, b) => (a.quality ?? 0) - (b.quality ?? 0) || idOf(a) - idOf(b));
    const places = [ui.comCapacity1, ui.comCapacity2, ui.comCapacity3, ui.comCapacity4];
    // There are four places, so six attributes still give page 4, and none gives page 0.
    ui.c_capacity.page = `${Math.min(attributes.length, places.length)}`;
    attributes.slice(0, places.length).forEach((attribute, i) => {
      places[i].c_quality.page = `${attribute.quality ?? 1}`;
      showAttribute(places[i].tfCapacity, attribute);
    });
    ui.btnSelect.title = showType === 'qihai' ? '炼化' : '在穴中';
    ui.c_state.page = showType === 'qihai' && this.chooser?.getIsLianQi() ? 'optfor' : 'gat';
    // In the sea of qi no comparison is made, and the zero hides its text and arrow.
    this.showChange(showType === 'xuewei' ? scoreOf(qi) - scoreOf(inlaidOf(qi.configId)) : 0);
  }

  /** How much stronger it would make than what lies in its point now. */
  private showChange(change: number) {
    const { tfPowLabel, tfPowChangeValue, comPowChange } = this.ui;
    tfPowLabel.text = change ? '武力' : '';
    // The sign is written apart from the number: a score of 120 against 150 gives a change of -30,
    // shown as a minus before the formatted 30, with the bad colour and the arrow down.
    tfPowChangeValue.text = change ? `${change > 0 ? '+' : '-'}${CnTools.formatNum(Math.abs(change))}` : '';
    tfPowChangeValue.color = change < 0 ? 'bad' : 'good';
    comPowChange.visible = !!change;
    comPowChange.c_state.page = change > 0 ? 'up' : change < 0 ? 'down' : 'same';
  }
}

/**
 * Records carry the property as a name, while the config tables and the sums by property use its
 * number; a missing name counts as P_None.
 */
export const idOf = ({ propType }: ZhenQiAttrDTO) => encodePropType[propType ?? 'P_None'];

interface Template {
  text: string;
  setVars(...values: (string | number)[]): void;
}

/**
 * Writes name and value into the two slots of the text. Both are emptied when the property has no
 * name, so no number stands there alone.
 */
function showAttribute(field: Template, attribute?: ZhenQiAttrDTO) {
  const id = attribute ? idOf(attribute) : 0;
  const name = Config.getIdStrPropertyName(id)?.name;
  const value = LongTools.toNumber(attribute?.addValue);
  field.setVars(name ?? '', name ? ConfigTools.getPropertyAddStr(id, value, false) : '');
}
