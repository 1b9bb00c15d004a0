/*
 * Plays a team event for two players, each with a Game of their own and the friend joined to the
 * leader's, and then the ranking and its payout for the leader alone. Taps go through the screens
 * as a player would, while commands move the event from stage to stage and set the score. The
 * order of the first test matters: the team must exist before the friend can search for it, and
 * the friend fights before the leader collects.
 */
import { afterEach, test } from 'vitest';
import { Game } from './game';
import { soon, walk } from './walk';

const leader = walk();
const friend = new Game();
// The friend is made by hand, so its browser context is closed here. The optional chaining lets
// this pass when no page was ever opened, as when the second test runs alone.
afterEach(() => friend.page?.context().close());

async function enterAlley(game: Game) {
  game.command('GmSetLevel', 25);
  await game.tap('btnHuoDong');
  await game.tap('hdDaMoYuan');
  await game.see('PanelTongRenMain');
}

test('two players form a team, and one fights for the other', async () => {
  leader.command('GmEvent', 'tongRenXiang', 1);
  await friend.join(leader);
  await friend.enter('richFriend');

  // One founds it, the other finds it by its number.
  await enterAlley(leader);
  await leader.tap('PanelTongRenTeamHint-panel-body-btnCreate');
  await leader.write('PanelTongRenEstablishTeam-panel-body-iptName', '试炉队');
  await leader.tap('PanelTongRenEstablishTeam-panel-body-btnYes');
  await leader.see('PanelTongRenTeamInfo-panel-tfTeamName', '试炉队');

  await enterAlley(friend);
  await friend.tap('PanelTongRenTeamHint-panel-body-btnJoin');
  await friend.tap('PanelTongRenTeam-panel-body-btnSearch');
  // The team is found by its leader's player id, so no number has to be read off his screen first.
  await friend.write('PanelTongRenSearchTeamWindows-panel-body-iptName', `${leader.player.id}`);
  await friend.tap('PanelTongRenSearchTeamWindows-panel-body-btnYes');
  await friend.tap('PanelTongRenTeamInfo-panel-btnAdd');

  await leader.tap('PanelTongRenTeamInfo-panel-btnAudit');
  await leader.tap('PanelTongRenApplyOr-panel-body-list-0-btnGet');
  await leader.leave('PanelTongRenApplyOr');
  // The second member's slot now has its close button, so the leader's screen has caught up with
  // the new member before the event moves on.
  await leader.see('PanelTongRenTeamInfo-panel-comRole2-btnClose');

  // The alley opens, and one meets a master who is too strong for him.
  leader.command('GmEvent', 'tongRenXiang', 3);
  leader.command('GmAlleyMark', 'own');
  await friend.tap('PanelTongRenMain-panel-btnAwardBox');
  await friend.tap('PanelTongRenAnnouncement-panel-body-btnBox');
  await friend.tap('PanelTongRenAnnouncement-panel-body-listTeam-0-btnFight');
  await friend.tap('PanelFightMain-panel-btnShowRst');
  await friend.see('PanelFightWinItemGet');
  await friend.leaveBattle();
  // With its one entry fought, the list must show its empty state.
  await friend.see('PanelTongRenAnnouncement-panel-body-nobody');
  await friend.leave('PanelTongRenAnnouncement');
  await friend.tap('PanelTongRenMain-panel-btnFight');
  // He holds the key of the next court.
  await friend.tap('PanelAlert-panel-body-btnYes');
  await friend.tap('PanelTongRenMap-panel-comLevel1');
  await friend.tap('PanelAlert-panel-body-btnYes');
  await friend.see('PanelTongRenFight');

  await leader.tap('PanelTongRenMain-panel-btnAwardBox');
  await leader.tap('PanelTongRenAnnouncement-panel-body-btnBox');
  // The entry that offered the friend btnFight now offers the leader btnGet, which is why this
  // part comes after the friend's battle.
  await leader.tap('PanelTongRenAnnouncement-panel-body-listTeam-0-btnGet');
  await leader.leave('PanelItemGet');
  await leader.tap('PanelTongRenAnnouncement-panel-body-btnSelf');
  await leader.leave('PanelTongRenAnnouncement');
});

test('the best are in the ranks, and their places are paid out', async () => {
  leader.command('GmEvent', 'tongRenXiang', 8);
  leader.command('GmAlleyTeam', 'join');
  leader.command('GmAlleyScore', 5000);
  await leader.open('PanelTongRenMain');
  await leader.tap('PanelTongRenMain-panel-btnOrd');
  await leader.see('PanelTongRenRank-panel-body-comRankList-comSelf-tfValue', '5000');
  await leader.leave('PanelTongRenRank', 'body-btnClose');
  await leader.tap('PanelTongRenMain-panel-btnAward');
  await leader.tap('PanelTongRenAward-panel-body-comAwardRank-btnGat');
  await leader.leave('PanelItemGet');
  await leader.leave('PanelTongRenAward');
  // The flag stands in the player's record behind the server, which the tap reaches only over the
  // connection, so it is polled rather than read at once.
  await soon(() => leader.player.allinfo.tongRenXiangPlayerInfo?.personalRankAward).toBe(true);
});
