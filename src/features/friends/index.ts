import { homeDot } from '../../widgets/homeDot';
import { jhcHasCanGetBook, jhcHasDrawItem } from './rules';

/** Companions: whom the player visits, befriends, and learns from in the end. */
export function register() {
  homeDot(
    ({ btnFriends }) => btnFriends,
    () => jhcHasDrawItem() || jhcHasCanGetBook(),
  );
}
