import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Datas, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import type { ChessWarFightChessboardInfo } from '../../proto';
import { PanelManager } from '../../ui';
import { play, say } from '../../widgets/testing';
import { PanelChessWarFight } from './PanelChessWarFight';

let time: HandClock;
let toasts: string[];

beforeEach(async () => {
  ({ time, toasts } = await play('chessWar', 'fight', 'item', 'main'));
  Datas.setRoleBase({ id: 7 });
  const allinfo = { chessWarInfo: { isOpen: true, stage: 3, fightCount: 5 } };
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1190 } }, allinfo });
});

const long = LongTools.numberToLong;

const cell = (x: number, y: number, more: ChessWarFightChessboardInfo = {}): ChessWarFightChessboardInfo => ({
  canAtk: more.canAtk,
  chessboardInfo: { x, y, teamId: 2, ...more.chessboardInfo },
});

const openScreens = () => PanelManager.panelList.filter(({ onStage }) => onStage).map(({ panelKey }) => panelKey);

/** The board, seen from close by. */
async function openBoard(...info: ChessWarFightChessboardInfo[]) {
  const { panel } = PanelChessWarFight.show();
  const scores = [
    { id: long(1), teamId: 1, name: '寒江盟', score: 10 },
    { id: long(2), teamId: 2, name: '听雨楼', score: 30 },
  ];
  await say({ chessWarFightInfo: { info, scores, gangId: long(1), fightCount: 5, personalScore: 20 } });
  time.advance(400);
  panel.c_state_to_fight();
  return panel;
}

test('a stage that ends closes the board with a word, and leads back to the contest', async () => {
  await openBoard(cell(10, 4));
  await say({ notifyChessWar: { stageId: 4 } });
  time.advance(400);
  expect(openScreens()).toEqual(['PanelChessWarMain']);
  expect(toasts).toHaveLength(1);
  await say({ notifyChessWar: {} });
  expect([openScreens(), toasts.length]).toEqual([[], 2]);
});
