import { LongTools, StrExt, toast } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import type { KitObject, TextInput } from '../../../kit';
import { ask } from '../../../net';
import type { GangBaseDTO, Int64 } from '../../../proto';

/** Asks to be taken in, where the player's realm is high enough. */
export function apply(button: KitObject, { id, realmId = 0 }: Pick<GangBaseDTO, 'id' | 'realmId'>) {
  if (Datas.role.base.realmId >= realmId) return void ask(button, 'gangJoin', id!);
  toast(StrExt.replacePlaceholder(Config.Data.Lang.gangJoinState, [Config.getRealmTable(realmId)?.name ?? '']));
}

/** Asks for the card of a guild, which the reply opens. */
export function visit(place: KitObject, id: Int64) {
  Datas.gangInfoLook = false;
  ask(place, 'gangQuery', id);
}

/** The same by the number that its people pass on. */
export function find(button: KitObject, field: TextInput) {
  const id = LongTools.fromString(field.text.trim());
  if (id) visit(button, id);
  else field.focus();
}
