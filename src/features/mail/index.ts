import { homeDot } from '../../widgets/homeDot';
import { DataMail } from './DataMail';

/** Letters, and the gifts in them. */
export function register() {
  homeDot(
    ({ btnMailEnter }) => btnMailEnter,
    () => DataMail.hasUnReadOrUnDropedMail,
  );
}
