import { toast } from '../app';
import { platform } from './platform';

/** Who stays away for so long, in ms, has shared it. */
const shareSuccessDiff = 3000;

/** Calls friends in the way of the host; the player reads it when nobody was called. */
export function share(onShared = () => {}) {
  platform.share.shareMsg({ shareSuccessDiff }).then(onShared, () => toast('分享失败!'));
}
