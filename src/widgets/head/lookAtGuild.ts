import { Datas } from '../../data';
import type { KitObject } from '../../kit';
import { ask } from '../../net';
import type { Int64 } from '../../proto';

/** Asks for the card of a guild without its button to join. The flag is reset when no card comes. */
export async function lookAtGuild(tapped: KitObject, id: Int64) {
  Datas.gangInfoLook = true;
  if (!(await ask(tapped, 'gangQuery', id))) Datas.gangInfoLook = false;
}
