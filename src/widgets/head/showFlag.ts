import { App } from '../../app';
import { Config } from '../../config';
import type { Loader } from '../../kit';

/** The flag of a guild, by its row in `GangFlag`. */
export function showFlag(loader: Loader, id = 0) {
  const row = Config.getGangFlag(id);
  loader.url = row ? App.getGangFlagImg(row.icon) : '';
}
