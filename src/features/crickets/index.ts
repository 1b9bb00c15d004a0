import { DataCuZhi } from '../../data';
import { homeDot } from '../../widgets/homeDot';

/** Crickets: how they are caught, raised and bound to each other. */
export function register() {
  homeDot(
    ({ btnCuZhi }) => btnCuZhi,
    () => DataCuZhi.hasRedPointCuZhi_Draw || DataCuZhi.hasRedPointCuZhi_InfoList || DataCuZhi.hasRedPointCuZhi_School,
  );
}
