import { toast } from '../../app';
import { Config } from '../../config';
import { openPanel } from '../../ui';
import { DataGang } from './DataGang';

/** To the hunt of the guild, or why it is closed to the player now. */
export function openHunt() {
  const { gangBossNewUserLimit, gangBossNotOpenSatSun, gangBossNotOpen } = Config.Data.Lang;
  const limit = DataGang.gangLimit;
  if (limit) toast({ new: gangBossNewUserLimit, day: gangBossNotOpenSatSun, hour: gangBossNotOpen }[limit]);
  else openPanel('PanelGangFight');
}
