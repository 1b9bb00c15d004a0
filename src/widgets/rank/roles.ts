import { App } from '../../app';
import { Config } from '../../config';
import { ConfigTools } from '../../data';
import type { Loader } from '../../kit';
import type { BaseRoleDTO } from '../../proto';
import { SpineResLoad } from '../../ui';
import type {
  UI_ComRankListIItem,
  UI_ComRankListIItemYyq,
  UI_ComRankListItemTop3New,
  UI_ComRanklistNameNew,
  UI_ComSpineRole,
} from '../../ui/views/Common';

/** Records of others may lack the realm. */
export function withRealm(role: BaseRoleDTO = {}) {
  role.realmId ||= ConfigTools.getRealmIdByRole(role);
  return role;
}

const looksOf = ({ skin, realmId = 0, id }: BaseRoleDTO) => ConfigTools.getCharacterResByBaseRoleDTO(skin, realmId, id);

/** False for those who wear none. */
export function showTitle(loader: Loader, { appellationId = 0 }: BaseRoleDTO) {
  const title = Config.getAppellationList(appellationId);
  loader.url = title ? App.getResPath(title.show) : '';
  return !!title;
}

export function showServer(
  view: UI_ComRankListIItem | UI_ComRankListIItemYyq | UI_ComRanklistNameNew,
  serverName?: string,
) {
  view.tfServerName.plainText = serverName ?? '';
  if (serverName) view.c_server_to_yes();
  else view.c_server_to_no();
}

const changes: Record<number, 'flat' | 'up' | 'down'> = { 0: 'flat', 1: 'up', [-1]: 'down' };

/** Whether somebody has risen since the last ranking; other states say nothing. */
export function showChange(row: UI_ComRankListIItem | UI_ComRankListIItemYyq, status = 0) {
  if (status in changes) row.c_rankChange.page = changes[status];
}

/** The picture of a role on the podium, with a name on the plate before it. */
export function showRolePicture(
  { comName, ldRole }: UI_ComRankListItemTop3New,
  role: BaseRoleDTO,
  name = '',
  place = 1,
) {
  ldRole.url = App.getRankRoleImg(`${looksOf(role).rank_res}_${place}`);
  comName.tfName.setVars(name);
  comName.ldTitle.visible = showTitle(comName.ldTitle, role);
}

/**
 * Loads the figure of a role, who stands as on the podium or does what the column of `CharacterRes` names. When several are
 * loading, the last one asked for is shown.
 */
export function showRoleFigure(view: UI_ComSpineRole, role: BaseRoleDTO, action: 'r_rank' | 'ningqi' = 'r_rank') {
  const { component } = view;
  const looks = looksOf(role);
  const clip = looks[action];
  if (component.sign === looks && view.visible && component.skeleton.defaultClip !== clip) component.play(clip, true);
  if (component.sign === looks) return;
  component.sign = looks;
  view.visible = false;
  SpineResLoad.loadSpine(App.resRolePath, looks.h_res, (data) => {
    if (view.isDisposed || component.sign !== looks) return;
    view.visible = true;
    component.setResConf(looks);
    component.setData(data);
    component.setScale(looks.r_s[0], looks.r_s[1]);
    component.play(clip, true);
  });
}
