/*
 * Fills the card of one piece of equipment from its record and the config tables. `setData`
 * completes the record first, then writes the head, the basic values and the fight properties, and
 * passes the basic values on to the refining part. The lists share `fill`, which turns pairs of
 * property id and finished text into rows. The view is fitted last, because the lists and the
 * refining part decide its height.
 */
import { CnTools, LongTools } from '../../app';
import { Config } from '../../config';
import { ConfigTools } from '../../data';
import type { List } from '../../kit';
import { type EquipDTO, type EquipRefineInfo, encodePropType } from '../../proto';
import type { UI_ComEquipProperty_base, UI_ComEquipPropertyTip } from '../../ui/views/Common';
import { fitList, fitView } from '../fit';
import { completeEquip, qualityOf, rowOf } from './equipData';

type Row = readonly [property: number, value: string];

/** Kinds of properties that stand below the four basic ones. */
const fightKinds = [2, 3];
/** Refining gives shares of the basic values in ten-thousandths. */
const whole = 10000;
/** Row of `EquipJLConst` with what one level of a part gives. */
const perLevelRow = 2;

const nameOf = (property: number) => Config.getIdStrPropertyName(property)?.name ?? '';
/**
 * A missing or unknown type counts as 0.
 */
const numberOf = (type?: string) => encodePropType[type as keyof typeof encodePropType] ?? 0;

/** The card of a piece of equipment: what it is, what it gives, and what refining adds. */
export class ComEquipPropertyTip {
  constructor(readonly ui: UI_ComEquipPropertyTip) {
    ui.name = 'UI_ComEquipPropertyTip';
  }

  /** The second argument has no effect; some callers still pass it. */
  setData(equip: EquipDTO, _isOwn = true, refining?: EquipRefineInfo | null) {
    const { ui } = this;
    // Writes zeros into the passed record itself, so the four conversions below have a value each.
    completeEquip(equip);
    const { name, part } = rowOf(equip);
    const quality = qualityOf(equip);
    // Ranks wrap around the pages: with 5 pages, rank 2 gives index 1 and rank 6 gives index 0
    // again. Ranks below 1 count as 1.
    ui.c_quality.selectedIndex = (Math.max(equip.rank ?? 1, 1) - 1) % ui.c_quality.pageCount;
    ui.comIcon.component.setData(equip);
    ui.tfPart.text = Config.getIdStrEquipPart(part)?.name ?? '';
    ui.tfName.setVars(quality?.name ?? '', name);
    if (quality) ui.tfName.color = quality.color;

    // The order matters: index + 1 is the property id, here and in the refining part, so attack is
    // 1 and speed 4.
    const basics = [equip.attack, equip.defend, equip.hp, equip.speed].map(LongTools.toNumber);
    fill(
      ui.listPropertyBase,
      basics.map((value, i) => [i + 1, CnTools.formatNum(value)]),
    );
    fill(ui.listPropertyFight, fightRows(equip));
    this.showRefining(basics, part, refining ?? {});
    fitView(ui, ui.g_all);
  }

  private showRefining(basics: number[], part: number, { equipList = [], level = 0 }: EquipRefineInfo) {
    const { ui } = this;
    const partLevel = equipList.find(({ position }) => position === part)?.lv ?? 0;
    // Either a refined part or an overall level is enough to show the block.
    if (!partLevel && !level) return ui.c_jinglian_to_no();
    ui.c_jinglian_to_yes();
    ui.tfStar.setVars(level);
    // At level 0 the row of level 1 still supplies the property names, while `shareAt` keeps their
    // values at 0.
    const shares = Config.getEquipJLUp(level || 1)?.upGradeAttribute ?? [];
    const perLevel = Config.getEquipJLConst(perLevelRow)?.value ?? [];
    // Shares go with the basic values by position, not by property id; a value without a share
    // gains nothing.
    const shareAt = (i: number) => (level ? (shares[i]?.[1] ?? 0) : 0);
    // Looked up by property id, unlike the shares. A property that is not listed gives 0.
    const partGain = (property: number) => (perLevel.find(([each]) => each === property)?.[1] ?? 0) * partLevel;
    const gain = (property: number, value: number) => ConfigTools.getPropertyAddStrJustNum(property, value);
    fill(
      ui.listMitlProperty,
      shares.map(([property], i) => [property, gain(property, shareAt(i))]),
    );
    fill(
      ui.listProperty,
      perLevel.map(([property, value]) => [property, gain(property, value * partLevel)]),
    );
    // The share applies to the basic value plus the part's gain, rounded up: (1000 + 10) × 250 /
    // 10000 = 25.25 shows as 26.
    fill(
      ui.listAddProperty,
      basics.map((value, i) => [i + 1, CnTools.formatNum(Math.ceil(((value + partGain(i + 1)) * shareAt(i)) / whole))]),
    );
  }
}

/** Sorts the record's own list by property, and the shown ones as players know them. */
function fightRows({ props = [] }: EquipDTO): Row[] {
  props.sort((a, b) => numberOf(a.type) - numberOf(b.type));
  return props
    .flatMap(({ type, val }) => {
      // Properties without a name row, or of a kind outside `fightKinds`, are dropped here.
      const row = Config.getIdStrPropertyName(numberOf(type));
      return row && fightKinds.includes(row.type) ? [{ row, value: LongTools.toNumber(val) }] : [];
    })
    .sort((a, b) => a.row.type - b.row.type || a.row.showidOrder - b.row.showidOrder)
    .map(({ row, value }) => [row.id, ConfigTools.getPropertyAddStr(row.id, value, false, false)]);
}

function fill(list: List, rows: readonly Row[]) {
  // Set before the count, so that drawing reads the new rows and not those of an earlier call.
  list.itemRenderer = (i, { tfLabel, tfValue }: UI_ComEquipProperty_base) => {
    const [property, value] = rows[i];
    tfLabel.text = nameOf(property);
    tfValue.text = value;
  };
  list.numItems = rows.length;
  fitList(list);
}
