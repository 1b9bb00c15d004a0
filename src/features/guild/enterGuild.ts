import { StrExt, toast } from '../../app';
import { Config } from '../../config';
import type { GangDTO } from '../../proto';
import { madePanel, type PanelKey, PanelManager, shownPanel } from '../../ui';

/** Where a player looks for a guild, or founds one. */
const doors: readonly PanelKey[] = ['PanelGangApplyForJoin', 'PanelGangRequest', 'PanelGangCreate', 'PanelGangFlag'];

/** All other doors open from this list; members see cards of guilds, too. */
export const isChoosing = () => !!shownPanel('PanelGangRequest');

/** Tells somebody that he has been let in. */
export const welcome = ({ name = '' }: GangDTO) => toast(StrExt.fillMarkup(Config.Data.Lang.gangAdmitted, [name]));

/** Leads from the list of guilds into the own one. Who has gone on to something else by now is told. */
export function enterGuild(gang: GangDTO) {
  const isFree = isChoosing() || PanelManager.getTopPanelKey() === 'PanelMain';
  for (const key of doors) PanelManager.disposePanelByKey(key);
  if (isFree) madePanel('PanelMain')?.panel.comTabs.component.open('btnGroup');
  else welcome(gang);
}
