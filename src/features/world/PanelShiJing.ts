/*
 * Ties each button of the town to its way in: two fetch data before their screen opens, one opens
 * directly. Locks and dots are handled by Hub.
 */
import { calls } from '../../app';
import type { KitObject } from '../../kit';
import { ask } from '../../net';
import { PanelNames } from '../../ui';
import type { UI_PanelShiJing } from '../../ui/views/Main';
import { askFor, Hub, opens } from './Hub';

/** The town: four places where players measure themselves against others. */
export class PanelShiJing extends Hub<UI_PanelShiJing> {
  protected readonly places = {
    btnYwt: askFor(PanelNames.PanelYwt, (place) => ask(place, 'arenaRank')),
    btnYyl: askFor(PanelNames.PanelYxl, (place) => ask(place, 'heroTargets', true)),
    btnTjl: opens(PanelNames.PanelTongJiLing),
    // Without a southGate feature on offer, the tap does nothing.
    btnNan: (place: KitObject) => calls.southGate?.enter(place),
  };
}
