import { openPanel } from '../../ui';

/** Buys a row of `payment`. */
export const buyProduct = (_paymentId: number, _productId: string): void => openPanel('PanelActPayNormal');

/** Hears how often the player has done something today, by the code of the rebate packs. */
export function countOfDay(_code: number, _count: number): void {}

/** The player has lost a battle: there may be a pack to offer. */
export function offerAfterDefeat(): void {}

/** The player lacks an item: there may be a pack to offer. */
export function offerMissing(_itemId: number): void {}
