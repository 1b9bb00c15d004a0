/*
 * Opens the ladder screens for the picture book with what they need to show something. Screens
 * that live on server data are reached by opening their hall and sending the request, so the usual
 * listeners bring them up. The result screens get the made-up fight and loot below instead,
 * without a request.
 */
import { ask, GameServerSenderNew } from '../../net';
import { openPanel } from '../../ui';

const skin = { base: 1, head: 1 };
/**
 * The attacker has a skin, as players do, and the defender a monsterId, so both kinds of heads are
 * drawn.
 */
const duel = {
  attacker: { name: '沈砚秋', skin, realmId: 1100 },
  defender: { name: '听雨刀客', monsterId: 11015, realmId: 1100 },
};
const loot = [
  { tplId: 4010010, count: 5000 as never },
  { tplId: 4010040, count: 200 as never },
];

/** What a hall asks for opens over it. */
const inHall = (hall: 'PanelYwt' | 'PanelYxl', request: () => void) => () => openPanel(hall, request);

/** The same, after somebody has come for the player. */
const afterAttack = (command: string, times: string, show: () => void) => async () => {
  // Awaited, so that the attack has been answered before the log is asked for.
  await ask('execGm', command, times);
  show();
};

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelYwt: inHall('PanelYwt', () => GameServerSenderNew.arenaRank()),
  PanelYwtChallenge: inHall('PanelYwt', () => GameServerSenderNew.arenaTargets()),
  PanelYwtLogs: afterAttack(
    'GmArenaAttack',
    '5',
    inHall('PanelYwt', () => GameServerSenderNew.arenaLog()),
  ),
  // Shows 1480 with +18 on the left and 1562 with -12 on the right.
  PanelYwtRst: () => openPanel('PanelYwtRst', (result) => result.showWin(duel, 18, 1480, -12, 1562, loot)),
  PanelYxl: () => openPanel('PanelYxl'),
  PanelYxlLogs: afterAttack(
    'GmHeroAttack',
    '',
    inHall('PanelYxl', () => GameServerSenderNew.heroLog()),
  ),
  PanelYxlRankList: inHall('PanelYxl', () => GameServerSenderNew.heroRank()),
  // The old place, 149, is greater than the new one, 112, so the rise is shown too.
  PanelYxlFightWin: () => openPanel('PanelYxlFightWin', (result) => result.setData(duel, 149, 112, loot)),
  PanelWeekDayAward: () => openPanel('PanelWeekDayAward', (panel) => panel.showYwt()),
};
