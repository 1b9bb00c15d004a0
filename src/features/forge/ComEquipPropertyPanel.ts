/*
 * Fills the card of one piece: name, power gain, basic and fighting properties, stone and suit.
 * `setData` completes the pieces first and then calls the private steps, which rely on that. In a
 * comparison the rows get marks against the other piece, and `verdict` reads the outcome back from
 * the page that `showPower` has set.
 */
import { CnTools, LongTools, StrExt } from '../../app';
import { Config } from '../../config';
import { ConfigTools, Count, DataEquip, Datas } from '../../data';
import { type EquipDTO, encodePropType, type PropDTO } from '../../proto';
import type { UI_ComCompareState, UI_ComEquipPowTxt, UI_ComEquipPropertyPanel } from '../../ui/views/Main';
import { completeEquip, qualityOf, rowOf } from '../../widgets/equip/equipData';

/** Kinds of properties that stand below the four basic ones. */
const fightKinds = [2, 3];
/**
 * The order matters: position plus one is the property id under which the label is looked up, so
 * 'attack' is 1 and 'speed' is 4.
 */
const basics = ['attack', 'defend', 'hp', 'speed'] as const;

type Mark = UI_ComCompareState['c_state']['page'];
type Verdict = UI_ComEquipPowTxt['c_state']['page'];

interface Row {
  property: number;
  text: string;
  mark: Mark;
}

const numberOf = ({ type = 'P_None' }: PropDTO) => encodePropType[type];
/**
 * With nothing to compare against, any value counts as 'up', even 0.
 */
const compare = (value: number, other?: number): Mark =>
  other === undefined || value > other ? 'up' : value < other ? 'down' : 'same';

/** A piece with everything that it gives, on its own or beside the one that it would replace. */
export class ComEquipPropertyPanel {
  constructor(readonly ui: UI_ComEquipPropertyPanel) {}

  /** What the change is worth: more power, less, or the same. */
  get verdict(): Verdict {
    return this.ui.comEquipPowTxt.c_state.page;
  }

  setData(equip: EquipDTO, isCompared = false, other: EquipDTO | null = null) {
    const { ui } = this;
    // `showRows` reads `props` without a check, so this has to come first.
    completeEquip(equip);
    if (other) completeEquip(other);
    ui.comIcon.component.clickTipAble = false;
    ui.comIcon.component.setData(equip);
    const quality = qualityOf(equip);
    ui.tfName.setVars(quality?.name ?? '', rowOf(equip).name);
    if (quality) ui.tfName.color = quality.color;
    ui.c_pow.page = isCompared ? 'yes' : 'no';
    // With `isCompared` but no other piece, the gain is counted against null and the rows come out
    // as 'up'.
    if (isCompared) this.showPower(Count.countEquipPowDiff(equip, other));
    this.showRows(equip, isCompared, other);
    this.showExtras(equip);
  }

  private showPower(gain: number) {
    const { c_state, tfAdd, tfSubtract } = this.ui.comEquipPowTxt;
    // A gain of exactly 0 is 'routine'. Both texts are written in any case; the page tells which
    // applies.
    c_state.page = gain > 0 ? 'add' : gain < 0 ? 'subtract' : 'routine';
    tfAdd.text = `+${CnTools.formatNum(gain)}`;
    tfSubtract.text = CnTools.formatNum(gain);
  }

  private showRows(equip: EquipDTO, isCompared: boolean, other: EquipDTO | null) {
    const { listPropertyBase, listPropertyFight } = this.ui;
    const markOf = (mark: Mark) => (isCompared ? mark : 'same');
    const base = basics.map((name, i): Row => {
      const value = LongTools.toNumber(equip[name]);
      const mark = compare(value, other ? LongTools.toNumber(other[name]) : undefined);
      return { property: i + 1, text: CnTools.formatNum(value), mark: markOf(mark) };
    });
    // Sorts the list of the piece itself, not a copy. The other piece needs no order, as its twin
    // is found by type.
    equip.props!.sort((a, b) => numberOf(a) - numberOf(b));
    // A missing or zero basis becomes 1, since the share below divides by it.
    const basis = Config.getRealmTable(Datas.role.base.realmId)?.fightAttribyteAssertBasis || 1;
    const fight = equip.props!.flatMap((prop): Row[] => {
      const row = Config.getIdStrPropertyName(numberOf(prop));
      if (!row || !fightKinds.includes(row.type)) return [];
      const value = LongTools.toNumber(prop.val);
      // When the other piece lacks this property, there is no twin and the mark is 'new'.
      const twin = other?.props?.find(({ type }) => type === prop.type);
      // A percentage with two decimals: 150 on a basis of 1200 gives 1250 after rounding, and so
      // 12.5.
      const share = Math.round((value * 10000) / basis) / 100;
      return [
        {
          property: row.id,
          text: StrExt.replacePlaceholder(row.desc, [LongTools.toFormatString(prop.val), share]),
          mark: markOf(other && !twin ? 'new' : compare(value, twin && LongTools.toNumber(twin.val))),
        },
      ];
    });
    for (const [list, rows] of [
      [listPropertyBase, base],
      [listPropertyFight, fight],
    ] as const) {
      // Set before `numItems`, so that the rows are drawn with this call's data and not with that
      // of the piece shown before.
      list.itemRenderer = (i, { tfLabel, tfAtk, comState }) => {
        const { property, text, mark } = rows[i];
        tfLabel.text = Config.getIdStrPropertyName(property)?.name ?? '';
        tfAtk.text = text;
        comState.c_state.page = mark;
      };
      list.numItems = rows.length;
    }
  }

  /** A smelted stone, and the suit. */
  private showExtras(equip: EquipDTO) {
    const { ui } = this;
    const { stone, suitId } = equip;
    // Stone and suit are independent, which makes four pages: both, stone only, suit only, none.
    ui.c_showSubInfo.page = stone ? (suitId ? 'all' : 'smelt') : suitId ? 'taoZhuang' : 'none';
    ui.c_isTaoZhuang.page = suitId ? 'yes' : 'no';
    if (stone)
      ui.tfPropertySmelt.setVars(ConfigTools.getPropertyAddStr(numberOf(stone), LongTools.toNumber(stone.val)));
    // The empty object leaves `conf` undefined for a piece without a suit, and the suit text is
    // then not touched.
    const { conf } = suitId ? DataEquip.getEquipSuitConf(equip) : {};
    if (conf) ui.tfTaozhuangInfo.setVars(conf.preName1, conf.preName2, conf.desc);
  }
}
