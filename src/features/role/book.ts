import { Datas } from '../../data';
import { GameServerSenderNew } from '../../net';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelRoleInfoNew: () => GameServerSenderNew.getUserInfo(Datas.role.base.id),
};
