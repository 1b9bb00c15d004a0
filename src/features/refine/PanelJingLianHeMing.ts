/*
 * Lists the resonances that refining brings and lets the player claim those his star has reached.
 * On each update the sums of the claimed ones are worked out, the list is filled anew and scrolled
 * to the first row still open. The renderer set in onInit hands a row to drawRow, which chooses
 * its state and wires its button. Both sides read DataRefine afresh, so the panel keeps no copy
 * that could go stale.
 */
import { DataRefine } from '../../data';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_ComHeMing, UI_PanelJingLianHeMing } from '../../ui/views/JingLian';

/** Properties that a resonance can raise. */
const harm = 15;
const guard = 16;
const names: Record<number, string> = { [harm]: '增伤', [guard]: '减伤' };

/**
 * Values count hundredths of a percent, so 100 reads 1.00%.
 */
const shareOf = (value: number) => `${(value / 100).toFixed(2)}%`;

/** What the gear gives as a whole, star by star. */
export class PanelJingLianHeMing extends Dialog<UI_PanelJingLianHeMing> {
  protected override onInit() {
    super.onInit();
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => drawRow(row, DataRefine.resonances[i]);
  }

  override update() {
    const { list, tfAtk, tfDef } = this.panel.body;
    const { resonances, star, isClaimed } = DataRefine;
    const sumOf = (property: number) =>
      resonances
        .filter(({ id, resonanceAttribute: [each] }) => each === property && isClaimed(id))
        .reduce((sum, { resonanceAttribute: [, value] }) => sum + value, 0);
    tfAtk.text = `+${shareOf(sumOf(harm))}`;
    tfDef.text = `+${shareOf(sumOf(guard))}`;
    list.numItems = resonances.length;
    // A row is still open if it is reached but unclaimed, or not reached yet. With all claimed
    // findIndex gives -1, which the next line turns into the first row.
    const nearest = resonances.findIndex(({ id }) => (id <= star ? !isClaimed(id) : true));
    list.scrollTo(Math.max(nearest, 0));
  }
}

type Resonance = (typeof DataRefine.resonances)[number];

function drawRow(row: UI_ComHeMing, { id, resonanceAttribute: [property, value] }: Resonance) {
  const { star, resonances, isClaimed } = DataRefine;
  // Takes the first id above the star, so it relies on the resonances standing in ascending order.
  const nearest = resonances.find((each) => each.id > star)?.id;
  row.tfTitle.text = `${id}`;
  row.tfAdd.text = `${names[property] ?? ''}${shareOf(value)}`;
  // Claimed has to be tested first, because a claimed id is also within reach of the star.
  if (isClaimed(id)) row.c_state_to_geted();
  else if (id <= star) row.c_state_to_waitGet();
  else if (id === nearest) row.c_state_to_notComplete();
  else row.c_state_to_emtp();
  row.bar.max = id;
  row.bar.value = star;
  // A row can be drawn many times; without this one tap would ask once for every drawing.
  row.btnGet.offAll('click');
  row.btnGet.on('click', () => ask(row.btnGet, 'equipRefineCelebrate', id));
}
