import { tween } from '../../engine';
import { ObjPool, Prefabs, shownPanel } from '../../ui';
import { UI_ComCoinFlyIcon } from '../../ui/views/Main';

interface Place {
  x: number;
  y: number;
}

/** Design units a second. */
const speed = 2000;
/** While nobody looks, nothing moves, but the smith goes on selling. */
const most = 20;

/** Coins on their way to the purse, with a tail of light. */
export class ComCoinFlyIcon {
  private static readonly coins = new ObjPool(() => {
    const coin = UI_ComCoinFlyIcon.createInstance();
    Prefabs.instance.PrefabFlyDrag(coin.drag);
    return coin;
  });

  /** From one place of the forge to another; only there is it seen. */
  static show(from: Place, to: Place, done = () => {}) {
    const forge = shownPanel('PanelForgeEquip');
    const flying = forge?.panel.children.filter((child) => child instanceof UI_ComCoinFlyIcon) ?? [];
    if (!forge || flying.length >= most) return done();
    const coin = ComCoinFlyIcon.coins.create();
    forge.panel.addChild(coin);
    coin.setXY(from.x, from.y);
    tween(coin)
      .to(Math.hypot(to.x - from.x, to.y - from.y) / speed, { x: to.x, y: to.y })
      .call(() => {
        coin.removeFromParent();
        if (!coin.isDisposed) ComCoinFlyIcon.coins.recover(coin);
        done();
      })
      .start();
  }
}
