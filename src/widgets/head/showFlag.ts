import { App } from '../../app';
import { Config } from '../../config';
import type { Loader } from '../../kit';
import { showAnew } from './showAnew';

/** The flag of a guild, by its row in `GangFlag`. */
export function showFlag(loader: Loader, id = 0) {
  const row = Config.getGangFlag(id);
  showAnew(loader, row ? App.getGangFlagImg(row.icon) : '');
}
