import { homeDot } from '../../widgets/homeDot';
import { bagHasUseableItem } from './bag';

/** Boxes in the bag that wait to be opened. */
export function register() {
  homeDot(({ btnBag }) => btnBag, bagHasUseableItem);
}
