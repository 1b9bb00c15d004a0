import { frameFigure, framesOf } from './home';

/** JavaScript time of a frame while twenty people a second talk. */
export default async function chat() {
  const frames = await framesOf(
    async (game) => {
      await game.tap('PanelMain-panel-comChatEnter');
      await game.see('PanelChat-panel-body-comContent-0');
      game.command('GmChat', 'rush');
      await game.page.waitForTimeout(8000);
    },
    ({ page }) => page.waitForTimeout(15_000),
  );
  return [frameFigure('chat', 'a chat with 20 messages a second', frames)];
}
