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
