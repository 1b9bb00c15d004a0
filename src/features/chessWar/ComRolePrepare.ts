import { LongTools } from '../../app';
import type { ChessWarBaseRoleDTO } from '../../proto';
import type { UI_ComRolePrepare } from '../../ui/views/ChessWar';

/** A member of the guild who can hold a place on the board. */
export class ComRolePrepare {
  constructor(readonly ui: UI_ComRolePrepare) {}

  setData({ roleInfo = {}, isPut }: ChessWarBaseRoleDTO) {
    const { ui } = this;
    const { name = '', skin, realmId, id, power } = roleInfo;
    ui.comHead.component.setData(skin, realmId, id);
    ui.tfName.plainText = name;
    ui.tfPow.text = LongTools.toFormatString(power);
    ui.c_state.page = isPut ? 'yes' : 'no';
  }
}
