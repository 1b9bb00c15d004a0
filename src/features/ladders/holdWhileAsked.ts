import { timer } from '../../engine';
import type { KitObject } from '../../kit';

/** Until the fight is on the stage, in ms. */
const entrance = 3000;

/** Nobody else can be challenged while the server judges a fight, and until that is seen. */
export async function holdWhileAsked(opponents: KitObject, fight: Promise<unknown>) {
  const free = () => {
    if (!opponents.isDisposed) opponents.touchable = true;
  };
  opponents.touchable = false;
  if (await fight) timer.once(entrance, free);
  else free();
}

/** Others come in their place: nobody can be challenged meanwhile, and none of them goes while he is challenged. */
export async function exchange(opponents: KitObject, renew: () => Promise<unknown>) {
  if (!opponents.touchable) return;
  opponents.touchable = false;
  await renew();
  if (!opponents.isDisposed) opponents.touchable = true;
}
