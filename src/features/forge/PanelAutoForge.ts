/*
 * Edits the saved options of automatic forging, and can start it. Opening fills the controls from
 * GameSeting.autoForgeData, and closing builds a new object from them in onHide, so no single
 * click saves anything. The settings read at opening stay in a field, because onHide lays the
 * choices over them. Charcoal is the one choice checked while the dialog is open: a field
 * remembers the last amount allowed, and that amount is what gets saved.
 */
import { Config } from '../../config';
import { type AutoForge, Datas, GameSeting } from '../../data';
import { decodePropType, type PropType } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_ComboFightProperty, UI_PanelAutoForge } from '../../ui/views/Main';
import { ComTipsCtrl } from '../../widgets/dialogs/ComTipsCtrl';
import { ForgeHandler } from './auto/ForgeHandler';

/** Kinds of properties: what helps in attack, and what helps against one. */
const attackKind = 2;
const defenceKind = 3;

/** How much charcoal goes into one forging, by the rank of the art that teaches it: [rank, most]. */
function charcoalRules() {
  // The first entry of the table holds the art in its first place; the entries after it are the
  // pairs of rank and amount.
  const [[art], ...rules] = Config.Data.ConstClient.forgeKunguUseFood;
  return { art, rules };
}

/** How the smith forges by himself. What is chosen counts when the dialog closes, whichever way it does. */
export class PanelAutoForge extends Dialog<UI_PanelAutoForge> {
  private settings!: AutoForge;
  /** The colours of the qualities that can be chosen. */
  private colors: string[] = [];
  private food = '1';

  protected override onInit() {
    const { body } = this.panel;
    // Nothing is stored here: the choices are written by onHide, which belongs to the closing.
    this.addStageClick(body.btnStart, () => {
      this.close();
      ForgeHandler.runStartAutoForge();
    });
    this.addStageChanged(body.comboEquipQuality, () => this.colorQuality());
    this.addStageChanged(body.comboFood, () => this.chooseFood());
    for (const [check, combos] of [
      [body.checkProperty1, [body.comboFightProperty1, body.comboDeFightProperty1]],
      [body.checkProperty2, [body.comboFightProperty2, body.comboDeFightProperty2]],
    ] as const)
      for (const combo of combos)
        this.addStageChanged(combo, () => {
          // Picking a property in either box of a pair ticks the pair's check, so the player need
          // not tick it himself.
          check.selected = true;
        });
    this.addStageClick(body.checkAutomaticEquip, () => {
      // Below the needed level the tick is taken back at once, and the tip names that level.
      if (canOpenByItself()) return;
      body.checkAutomaticEquip.selected = false;
      ComTipsCtrl.showFormat(Config.Data.Lang.forgeAutoOpenTips, Config.Data.ConstClient.forgeAutoOpen);
    });
  }

  /** What the player chooses is kept when he is done. */
  override lookAgain() {}

  override update() {
    const { body } = this.panel;
    const settings = GameSeting.autoForgeData;
    // Has to be set before showQualities, which reads and corrects the quality index in it.
    this.settings = settings;
    this.showQualities();
    showProperties(body.comboFightProperty1, attackKind, settings.property1AtkProp);
    showProperties(body.comboDeFightProperty1, defenceKind, settings.property1DeAtkProp);
    showProperties(body.comboFightProperty2, attackKind, settings.property2AtkProp);
    showProperties(body.comboDeFightProperty2, defenceKind, settings.property2DeAtkProp);
    const amounts = ['1', ...charcoalRules().rules.map(([, most]) => `${most}`)];
    // The rules may allow 1 as well; the set keeps such an amount from being listed twice.
    body.comboFood.items = body.comboFood.values = [...new Set(amounts)];
    body.comboFood.value = `${settings.foodNum}`;
    // A saved amount that the rules no longer list selects nothing, so the first entry, 1, takes
    // its place. The field is read after that, and so starts from what is shown.
    if (body.comboFood.selectedIndex < 0) body.comboFood.selectedIndex = 0;
    this.food = body.comboFood.value;
    body.checkPowUp.selected = settings.needEquipPowUp;
    body.checkProperty1.selected = settings.property1;
    body.checkProperty2.selected = settings.property2;
    body.checkStoreEquip.selected = settings.isStore;
    body.checkUseFoodNum.selected = true;
    // A saved tick shows only if the level allows it. As onHide stores what is shown, a tick that
    // is not allowed is saved as off.
    body.checkAutomaticEquip.selected = settings.autoForgeOpen && canOpenByItself();
  }

  private showQualities() {
    const { comboEquipQuality: combo } = this.panel.body;
    const { settings } = this;
    const rates = Config.getForgeLevel(Datas.role.forging.level)?.equipQualityRate ?? [];
    // Rates with a single element are skipped. The first element of the others is the quality
    // level by which its row is found.
    const rows = rates.filter(({ length }) => length > 1).map(([level]) => Config.getEquipQualityTable_level(level)[0]);
    combo.items = rows.map((row) => row?.name ?? '');
    // The values are positions in this filtered list, not quality levels, and names and colours
    // follow the same order.
    combo.values = rows.map((_, i) => `${i}`);
    this.colors = rows.map((row) => row?.color ?? '');
    // The list depends on the forge level, so the saved position is brought into range: with 4
    // rows a saved 6 becomes 3, and with no rows the result is 0 rather than -1.
    settings.equipQualityIdx = Math.max(Math.min(settings.equipQualityIdx, rows.length - 1), 0);
    combo.selectedIndex = settings.equipQualityIdx;
    this.colorQuality();
  }

  private colorQuality() {
    const { comboEquipQuality: combo } = this.panel.body;
    // Without a row at that position the colour is empty.
    combo.titleColor = this.colors[combo.selectedIndex] ?? '';
  }

  /** What the player's art does not allow yet is taken back. */
  private chooseFood() {
    const { comboFood } = this.panel.body;
    const { art, rules } = charcoalRules();
    // Who has not learned the art counts as rank 0.
    const rank = Datas.allData.skill.skills.find(({ tplId }) => tplId === art)?.rank ?? 0;
    const wanted = Number(comboFood.value);
    // The largest amount among the rules whose rank is reached, and at least 1. With rules [2, 3]
    // and [5, 5], rank 3 allows 3, so a choice of 5 is refused and the tip names rank 5.
    const most = Math.max(1, ...rules.filter(([needed]) => needed <= rank).map(([, most]) => most));
    if (wanted <= most) {
      this.food = comboFood.value;
      return;
    }
    // Back to the last amount that was allowed; the field itself has not changed.
    comboFood.value = this.food;
    // A rule is surely found: the choices are 1 and the amounts of the rules, and what is refused
    // here is greater than 1.
    const [needed] = rules.find(([, most]) => most === wanted)!;
    ComTipsCtrl.showFormat(Config.Data.Lang.forgingAutoCost, Config.getKungFu(art)?.name ?? '', needed);
  }

  protected override onHide() {
    super.onHide();
    // Nobody is there any more whose settings they could be.
    if (!Datas.role?.base.id || !this.settings) return;
    const { body } = this.panel;
    // The old settings come first, so that entries without a control here survive. The switch for
    // selling is read afresh, since the copy taken at opening may be older.
    GameSeting.autoForgeData = {
      ...this.settings,
      // The dialog of new pieces has a switch for it.
      autoSell: GameSeting.autoSell,
      equipQualityIdx: Math.max(body.comboEquipQuality.selectedIndex, 0),
      needEquipPowUp: body.checkPowUp.selected,
      property1: body.checkProperty1.selected,
      property1AtkProp: chosen(body.comboFightProperty1),
      property1DeAtkProp: chosen(body.comboDeFightProperty1),
      property2: body.checkProperty2.selected,
      property2AtkProp: chosen(body.comboFightProperty2),
      property2DeAtkProp: chosen(body.comboDeFightProperty2),
      changeFoodNum: true,
      foodNum: Number(this.food),
      isStore: body.checkStoreEquip.selected,
      autoForgeOpen: body.checkAutomaticEquip.selected,
    };
  }
}

/**
 * The level itself is enough: if the table says 30, level 30 may.
 */
const canOpenByItself = () => Datas.role.base.level >= Config.Data.ConstClient.forgeAutoOpen;

/**
 * A value that has no decoded name is saved as P_None.
 */
const chosen = ({ value }: UI_ComboFightProperty): PropType => decodePropType[Number(value)] ?? 'P_None';

/** All properties of a kind, behind one that stands for any. */
function showProperties(combo: UI_ComboFightProperty, kind: number, wanted: PropType) {
  const rows = Config.Data.IdStrPropertyName.filter(({ type }) => type === kind);
  combo.items = ['任意', ...rows.map(({ name }) => name)];
  // Names and values must stay in step, so the entry for any property has its own value, 0, in
  // front.
  combo.values = ['0', ...rows.map(({ id }) => `${id}`)];
  // The settings keep a property by its name and the box by its number, so the numbers are decoded
  // before comparing. Without a match the index is -1.
  combo.selectedIndex = combo.values.findIndex((id) => decodePropType[Number(id)] === wanted);
}
