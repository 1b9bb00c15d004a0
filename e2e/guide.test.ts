import { expect, test, vi } from 'vitest';
import { visit } from './walk';

const game = visit();

/** How far the tenth feature is in the main guide. */
const tenth = 110;
/** Nobody waits longer for his finger to do something, in ms of the page. A battle may take ten seconds to load. */
const patience = 12_000;

/** For somebody who rests; they may come again. */
const hints = ['领赏', '接着做这个', '架上还有一件，点开看看', '添炭开炉'];

/** What somebody sees who knows nothing: where an arrow points, or who speaks to him. */
const lookAround = () =>
  game.page.evaluate(() => {
    type Arrow = NonNullable<ReturnType<typeof find>> & { comTop: { tf: { text: string } } };
    const arrow = find('PanelGuideClick-panel-comArrow') as Arrow | undefined;
    const { screens } = whatHappened();
    const isLocked = !(find(screens.at(-1) ?? '')?.parent as { touchable?: boolean } | undefined)?.touchable;
    const scale = innerWidth / 750;
    const { x, y } = arrow?.toGlobal({ x: arrow.width / 2, y: arrow.height / 2 }) ?? { x: 0, y: 0 };
    return { screens, isLocked, words: arrow?.comTop.tf.text, x: x * scale, y: y * scale, now: performance.now() };
  });

/** By whatever closes a screen; some do at a tap beside them. */
async function leave(screen: string) {
  const doors = [
    'body-btnYes',
    'comTabs-btnMain',
    'body-btnClose',
    'btnClose',
    'btnBack',
    'body-btnBack',
    'body-comNew-btnEquip',
    'body-comNew-btnSell',
  ];
  const paths = doors.map((door) => `${screen}-panel-${door}`);
  const door = await game.page.evaluate((paths) => paths.map(placeOf).find(Boolean), paths);
  const { x, y } = door ?? { x: 94, y: 310 };
  await game.page.touchscreen.tap(x, y);
}

test('a stranger follows the guide from the first page to his tenth feature', async () => {
  await game.start({ isGuided: true });
  await game.begin('学徒');
  await game.see('PanelGuideAniSkip');
  const stepNow = () => game.player.allinfo.guides.find(({ key }) => key === 1)?.val ?? 0;
  const led: string[] = [];
  // On a busy machine the line may be given up, and a lesson that was broken off begins anew.
  const entries = vi.spyOn(game.server.world, 'enter');
  let lockedSince = 0;
  let rounds = 0;
  let step = 0;
  while (stepNow() < tenth) {
    const { screens, isLocked, words, x, y, now } = await lookAround();
    lockedSince = isLocked ? lockedSince || now : 0;
    expect(lockedSince && now - lockedSince, `nothing answers: ${screens}, ${led.at(-1)}`).toBeLessThan(patience);
    const top = screens.at(-1);
    rounds = step === stepNow() ? rounds + 1 : 0;
    step = stepNow();
    if (words) {
      // The arrow may still be there at the next look.
      if (!hints.includes(words) && words !== led.at(-1)) led.push(words);
      await game.page.touchscreen.tap(x, y);
    } else if (top === 'PanelFightMain') {
      const skip = await game.page.evaluate(() => placeOf('btnGuideSkip') ?? placeOf('btnShowRst'));
      if (skip) await game.page.touchscreen.tap(skip.x, skip.y);
    } else if (top?.startsWith('PanelGuide')) await game.page.touchscreen.tap(94, 300);
    // He has seen enough of a screen in which nobody leads him further.
    else if (top !== 'PanelMain') await leave(`${top}`);
    // Days go by.
    if (rounds > 12) {
      rounds = 0;
      game.command('GmSetLevel', game.player.role.base.level + 1);
    }
    await game.page.waitForTimeout(250);
  }
  const again = led.filter((words, i) => led.indexOf(words) < i);
  if (entries.mock.calls.length > 1) return;
  expect(again, 'led there twice').toEqual([]);
  // The longest lesson, which has to wait for the forge, was led to its end.
  expect(led).toContain('佩上它');
}, 400_000);
