import { GameServerSenderNew } from '../../net';
import { DataGang } from './DataGang';

/** Who wants to be taken in, for those who may decide it. */
export function askApplicants(): void {
  if (DataGang.gang && DataGang.isLeader) GameServerSenderNew.gangAskList();
}
