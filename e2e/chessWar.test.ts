/*
 * Takes a guild through a board event, from the list of guilds to the rewards. Commands set the
 * stage, and the taps in between do what that stage allows: look at the list, line up, attack,
 * collect. The opponents are weakened beforehand so that the battles end in victory, and the
 * credits add up from one attack to the next, so the order of the two attacks matters.
 */
import { expect, test } from 'vitest';
import type { Component } from '../src/kit';
import type { UI_ComChessmen } from '../src/ui/views/ChessWar';
import { long } from '../standin/game';
import { neighbours } from '../standin/neighbours';
import { soon, walk } from './walk';

const game = walk();

const stones = 'PanelChessWarFight-panel-comChessboardView-comChessboard-comStones';

/** Attacks a place in the tenth column, where somebody stands or not; others take places, too. */
async function attack(isHeld: boolean) {
  // Waits for the first stone, since the search below looks once and does not wait for a board
  // that is still being built.
  await game.see(`${stones}-0`);
  const wanted = await game.page.evaluate(
    ([path, isHeld]) =>
      (find(path) as Component).children.findIndex((stone) => {
        const { component, c_canFight } = stone as UI_ComChessmen;
        // A cell without y counts as row 0.
        const { x, y = 0, userId } = component.cell;
        // Comparing !!userId with isHeld lets one search serve both cases: false finds an empty
        // place, true one that somebody holds. If nothing fits, the index is -1 and the tap finds
        // no stone.
        return x === 10 && y < 9 && !!userId === isHeld && c_canFight.page === 'yes';
      }),
    [stones, isHeld] as const,
  );
  await game.tap(`${stones}-${wanted}`);
  await game.tap('PanelAlert-panel-body-btnYes');
}

test('a guild takes its places, fights for those of others in three rounds, and is rewarded', async () => {
  game.command('GmSetLevel', 40);
  // Nobody stands a blow.
  for (const { allinfo } of neighbours(game.player.world).values())
    for (const prop of allinfo.playerProps) prop.val = long(1);
  game.command('GmEvent', 'chessWar', 1);
  await game.tap('btnHuoDong');
  await game.tap('hdZhenLong');
  await game.tap('PanelChessWarMain-panel-btnMoreRank');
  await game.see('PanelChessWarInfo-panel-body-list-4');

  // The list closes with the stage. Whoever is drawn onto the board leaves the head of the others.
  game.command('GmEvent', 'chessWar', 2);
  await game.gone('PanelChessWarInfo');
  await game.tap('PanelChessWarMain-panel-btnReady');
  const first = await game.read('PanelChessWarPrepare-panel-list-0-tfName');
  await game.drag('PanelChessWarPrepare-panel-list-0', 0, -150);
  // Waits for another name at the head. An emptied list counts as a change, too, since the lookup
  // then gives undefined.
  await soon(() => game.page.evaluate(() => find('PanelChessWarPrepare-panel-list-0-tfName')?.text)).not.toBe(first);

  // The round begins while somebody still thinks.
  game.command('GmEvent', 'chessWar', 3);
  await game.tap('PanelChessWarMain-panel-btnFight');
  await game.tap('PanelChessWarFight-panel-BtnOrd');
  await attack(false);
  await game.see('PanelFightWinItemGet');
  await game.leaveBattle();
  // The empty place brings 10 credits; the held one below adds 25, which makes the 35 expected
  // there.
  await game.see('PanelChessWarFight-panel-tfCredits', '10');
  await attack(true);
  await game.skipBattle('PanelFightWinItemGet');
  await game.leaveBattle();
  await game.see('PanelChessWarFight-panel-tfCredits', '35');
  await game.see('PanelChessWarFight-panel-tfskill', '8');

  game.command('GmEvent', 'chessWar', 8);
  await game.see('PanelChessWarResult-panel-body-comResult1-tfOne');
  await game.leave('PanelChessWarResult');
  // The personal and the guild award lie on separate tabs and have a flag each. The panel is
  // closed and opened again for the second, so each round starts from the main screen.
  for (const [tab, record] of [
    ['btnPerson', 'personalRecord'],
    ['btnGang', 'gangRecord'],
  ] as const) {
    await game.tap('PanelChessWarMain-panel-btnAward');
    await game.tap(`PanelChessWarAward-panel-body-${tab}`);
    await game.tap('PanelChessWarAward-panel-body-comAwardRank-btnGat');
    await game.leave('PanelItemGet');
    await game.leave('PanelChessWarAward');
    // No polling is needed: the panel with the items has been seen and closed, so the claim has
    // already been answered.
    expect(game.player.allinfo.chessWarInfo?.[record]).toBe(true);
  }
  game.command('GmEvent', 'chessWar', 0);
  await game.gone('PanelChessWarMain');
});
