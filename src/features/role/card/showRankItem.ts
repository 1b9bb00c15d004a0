import { ConfigTools } from '../../../data';
import { GameServerSenderNew } from '../../../net';
import { type BaseRoleDTO, ProtoData } from '../../../proto';
import { PanelAttribute } from './PanelAttribute';

/** Shows who stands in a ranking: the card of a player as soon as the server has sent it, the properties of a monster. */
export function showRankItem({ id = 0, skin }: BaseRoleDTO) {
  if (skin) return GameServerSenderNew.getUserInfo(id);
  ProtoData.instance.tempProp = { props: ConfigTools.getMonsterPropertyListById(id) ?? [] };
  PanelAttribute.show();
}
