import { frameFigure, framesOf } from './home';

/** JavaScript time of a frame while the finger runs through a bag with hundreds of things. */
export default async function bag() {
  const frames = await framesOf(
    async (game) => {
      await game.tap('btnBag');
      await game.see('PanelBag-panel-body-list-0');
    },
    async (game) => {
      for (let swipe = 0; swipe < 12; swipe++) {
        await game.drag('PanelBag-panel-body-list', 0, swipe < 6 ? -60 : 60);
        await game.page.waitForTimeout(300);
      }
    },
  );
  return [frameFigure('bag', 'a bag of 220 things that is scrolled', frames)];
}
