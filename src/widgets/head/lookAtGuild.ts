import { Datas } from '../../data';
import type { KitObject } from '../../kit';
import { ask } from '../../net';
import type { Int64 } from '../../proto';

/** Asks for the card of a guild, to be looked at only. When none comes, the next one is for joining again. */
export async function lookAtGuild(tapped: KitObject, id: Int64) {
  Datas.gangInfoLook = true;
  if (!(await ask(tapped, 'gangQuery', id))) Datas.gangInfoLook = false;
}
