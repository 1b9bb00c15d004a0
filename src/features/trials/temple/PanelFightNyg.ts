/*
 * Lists the gates of the temple in the order of the table and lets the player fight or sweep. What
 * a row shows follows from the last gate passed, the sweeps made today and the player's realm, all
 * read anew at each drawing. A tap sends a request, after a question if the sweep has a price; the
 * listener stores the answer and refreshes the panel.
 */
import { Config, type NanYGRow } from '../../../config';
import { ConfigTools, Datas } from '../../../data';
import { markup } from '../../../kit';
import { ask } from '../../../net';
import { BasePanel, ListRender } from '../../../ui';
import type { UI_ComBtnNygSweep, UI_ComNygListItem, UI_PanelFightNyg } from '../../../ui/views/FightNyg';
import { PanelAlert } from '../../../widgets/dialogs';
import { lastGate, nextGate, sweepLimit, sweepsMade } from '../rules';

type Pair = [item: number, count: number];

/** The gates of the temple: fought for one after the other; the last one that was passed can be swept every day. */
export class PanelFightNyg extends BasePanel<UI_PanelFightNyg> {
  static readonly landscape = () => ConfigTools.getBgConf_Nyg().scene;

  protected override onInit() {
    super.onInit();
    const { list, btnBack } = this.panel;
    list.itemRenderer = (i, row) => drawGate(row, Config.Data.NanYG[i]);
    this.addStageClick(btnBack, () => PanelFightNyg.dispose());
    this.addStageListItemClick(list, ({ btnFight, btnQuickPass }, { initiator }) => {
      // The tap is told for the whole row; the initiator says which button was hit, and elsewhere
      // in the row nothing happens.
      if (initiator === btnFight) ask(btnFight, 'taoistAttack');
      else if (initiator === btnQuickPass) sweep(btnQuickPass);
    });
  }

  override update() {
    const { NanYG } = Config.Data;
    const { comBg, list } = this.panel;
    comBg.component.loadRemot(PanelFightNyg.landscape());
    list.numItems = NanYG.length;
    const last = lastGate();
    // Brings the last passed gate into view; a newcomer starts at the first.
    list.scrollTo(last ? NanYG.indexOf(last) : 0);
  }
}

/** Each one of a day has its own. */
const priceOfSweep = () => (lastGate()?.quickPrice[sweepsMade()] ?? [0, 0]) as Pair;

/** Who has to pay for it is asked first. */
function sweep(button: UI_ComBtnNygSweep) {
  const go = () => ask(button, 'taoistSweep');
  // A function, so that the price can be worked out again while the question is open. A count of 0
  // gives undefined, and the sweep goes out unasked.
  const cost = () => {
    const [item, count] = priceOfSweep();
    return count ? [markup(`[img]${Config.getItem(item)?.uiIcon}[/img]x${count}`)] : undefined;
  };
  if (!cost()) go();
  else PanelAlert.showWithKeyContentsArgs('nygSweep', Config.Data.Lang.taoistTempleQuickPayReminder, cost, go);
}

/** How a gate stands to the player. */
function stateOf({ id, unlockRealm }: NanYGRow): UI_ComNygListItem['c_state']['page'] {
  const last = lastGate()?.id ?? 0;
  // The realm is tested first, so a gate above it shows as locked whatever its number.
  if (unlockRealm > Datas.role.base.realmId) return 'lock';
  // With a limit of 2, the gate shows quick after one sweep and possess after two.
  if (id === last) return sweepsMade() < sweepLimit() ? 'quick' : 'possess';
  // Counts on ids that rise from gate to gate. Before the first victory last is 0, and no gate is
  // passed.
  if (id < last) return 'passed';
  return id === nextGate()?.id ? 'fight' : 'limitPre';
}

function drawGate(row: UI_ComNygListItem, gate: NanYGRow) {
  const { btnFight, btnQuickPass } = row;
  const state = stateOf(gate);
  // Gates that were won show what a sweep brings, the others what the first victory brings.
  const isBehind = ['quick', 'possess', 'passed'].includes(state);
  row.c_state.page = state;
  row.tfRealm.setVars(gate.name);
  row.tfLockTip.setVars(Config.getRealmTable(gate.unlockRealm)?.name ?? '');
  // With 1 of 3 sweeps made, this shows 2 and 3.
  row.tfQuickCount.setVars(sweepLimit() - sweepsMade(), sweepLimit());
  btnFight.c_hint.page = state === 'fight' ? 'yes' : 'no';
  btnQuickPass.c_hint_to_no();
  if (state === 'quick') drawPrice(btnQuickPass);
  ListRender.render_UI_ComItemIcon(row.list, (isBehind ? gate.quickRewards : gate.rewards) as Pair[]);
  row.comHead.component.setData(null, Config.getMonster(gate.enmeyId)?.realm, gate.enmeyId);
}

function drawPrice(button: UI_ComBtnNygSweep) {
  const [item, count] = priceOfSweep();
  // Set in both cases, as the same button may have shown another price before.
  button.c_free.page = count ? 'no' : 'yes';
  if (!count) return;
  button.comItemIcon.component.setIconByItemId(item);
  button.title = `${count}`;
}
