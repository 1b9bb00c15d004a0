import { toast } from '../../app';
import { DataArmor } from '../../data';
import { openPanel } from '../../ui';

/** Opens the inner armour from where it is of use; until the player may wear one, tells when that will be. */
export function enter(): void {
  if (DataArmor.lock) toast(DataArmor.lock);
  else openPanel('PanelNeijia');
}
