import { beforeEach, describe, expect, test } from 'vitest';
import { Datas, setLoginData } from '../../data';
import { storage } from '../../engine';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { netEvents } from '../../net';
import type { CricketGamblingPlayerInfoToClient, CricketGamblingServerInfoToClient } from '../../proto';
import { openPanel, PanelManager, shownPanel } from '../../ui';
import { comeBack, play, say } from '../../widgets/testing';
import { dots } from './rules';

let time: HandClock;
let requests: string[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, toasts } = await play('gambling', 'southGate', 'cricketFight', 'fight', 'main'));
});

const rival = { info: { id: 9, name: '沈砚秋', skin: {} }, cricketInfo: [{ cricketId: 4080001 }, {}] };
const match = { matchInfo: [rival], gangNum: 5, surplusNum: 1, gangName: '沧浪盟', matchRaiseLevel: 1 };
const cricketInfo = [4080001, 4080002].map((cricketId) => ({ cricketId, endurance: 50, enduranceInit: 100 }));

function enter(own: CricketGamblingPlayerInfoToClient = {}, event: CricketGamblingServerInfoToClient = {}) {
  setLoginData({
    role: { base: { id: 7, level: 60, realmId: 1070 } },
    allinfo: {
      cricketGamblingServerInfo: { stage: 3, isOpen: true, isJoin: true, ...event },
      cricketGamblingPlayerInfo: own,
    },
  });
  openPanel('PanelBoXiMain');
}

function fight(own: CricketGamblingPlayerInfoToClient = {}) {
  enter({ ...match, cricketInfo, ...own });
  openPanel('PanelBoXiFight');
  time.advance(400);
  return shownPanel('PanelBoXiFight')!.panel;
}

describe.each<[string, (serverInfo: CricketGamblingServerInfoToClient) => unknown]>([
  ['is told', (serverInfo) => say({ notifyCricketGamblingInfo: { serverInfo } })],
  [
    'has come while the line was down',
    (serverInfo) => {
      Datas.allData.cricketGamblingServerInfo = serverInfo;
      comeBack();
    },
  ],
])('a stage that %s', (_, come) => {
  test.each([
    ['of the fights leaves all open', 3, ['PanelBoXiMain', 'PanelBoXiFight', 'PanelBoXiComplete', 'PanelReady']],
    ['after them closes what belongs to them', 4, ['PanelBoXiMain', 'PanelReady']],
    ['after the last closes all', 0, []],
  ])('%s', async (_, stage, open) => {
    fight();
    openPanel('PanelBoXiComplete');
    openPanel('PanelReady', (lineup) => lineup.setReadyForType('BoXi'));
    await say({});
    await come({ stage, isOpen: stage > 0, isJoin: true });
    expect(PanelManager.panelList.map(({ panelKey }) => panelKey)).toEqual(open);
    expect(Datas.allData.cricketGamblingPlayerInfo?.gangNum).toBe(5);
  });
});

test('nobody fights before grass has roused the crickets', () => {
  const [card] = fight({ matchRaiseLevel: 0 }).list.rows();
  expect(card.listCricket.numItems).toBe(1);
  finger.tapOn(card.btnFight);
  expect([requests.includes('CricketGamblingFight'), toasts]).toEqual([false, ['您还未进行拨草，无法进行战斗！']]);
});

test('replays can be left out after five victories in a row, until the next event', () => {
  const key = 'boxi_800_7_isSelected';
  const startTime = { low: 800, high: 0, unsigned: false };
  storage.set(key, '1');
  const { btnSkip } = fight({ maxWinPersonalNum: 4 });
  Object.assign(Datas.allData.cricketGamblingServerInfo!, { startTime });
  finger.tapOn(btnSkip);
  expect([btnSkip.selected, storage.get(key), toasts]).toEqual([false, '1', ['连胜次数不足5次']]);

  Datas.allData.cricketGamblingPlayerInfo!.maxWinPersonalNum = 5;
  shownPanel('PanelBoXiFight')!.update();
  expect(btnSkip.selected).toBe(true);
  finger.tapOn(btnSkip);
  expect(storage.get(key)).toBe('0');
});

test('the third victory is celebrated when the player is back from its fight', async () => {
  const panel = fight({ maxWinPersonalNum: 5 });
  panel.btnSkip.selected = true;
  const playerInfo = { ...match, cricketInfo, winPersonalNum: 3, surplusNum: 4 };
  await say({ cricketGamblingFight: { isFight: true, fightInfo: { atkIsWin: true }, fightScore: 80, playerInfo } });
  time.advance(600);
  expect([panel.barPeople.value, panel.c_win.page]).toEqual([4, 'no']);
  PanelManager.getPanel('PanelFightWinItemGet')!.hide();
  expect(panel.c_win.page).toBe('yes');
});

test('a match ends with what it has brought', async () => {
  const panel = fight();
  await say({ cricketGamblingFight: { isEnd: true, killNum: 2, winScore: 120, playerInfo: {} } });
  expect([panel.c_end.page, panel.comBtnEnd.tfFaction.text]).toEqual(['yes', '沧浪盟 -120']);
  expect(PanelManager.getPanel('PanelFightWinItemGet')).toBeNull();
  finger.tapOn(panel.comBtnEnd);
  expect(shownPanel('PanelBoXiFight')).toBeUndefined();
});

test.each<[string, CricketGamblingPlayerInfoToClient | undefined, number, (keyof typeof dots)[]]>([
  ['an empty line-up', { cricketArrayingList: {}, baseMaxAwardId: 1 }, 1, ['ready']],
  ['matches, gifts and the first step of the pass', { matchTokenCount: 1 }, 3, ['fight', 'gift', 'pass']],
  ['one of two rewards', { personRank: 9, gangRank: 2, gangRecord: true, baseMaxAwardId: 1 }, 4, ['award']],
  ['none for whoever has no place', { gangRank: 2, gangRecord: true, baseMaxAwardId: 1 }, 4, []],
  ['nothing without a record', undefined, 3, []],
])('dots: %s', (_, own, stage, expected) => {
  enter(own, { stage });
  if (!own) Datas.allData.cricketGamblingPlayerInfo = undefined;
  const names = Object.keys(dots) as (keyof typeof dots)[];
  expect(names.filter((name) => dots[name]())).toEqual(expected);
});

test('whoever leaves his guild plays no more, and keeps what he has won', () => {
  const call = (stage: number) => {
    enter({ personRank: 9, matchTokenCount: 1 }, { stage });
    netEvents.emit('guildLost');
    return [dots.fight(), dots.award()];
  };
  expect([call(3), call(4)]).toEqual([
    [false, false],
    [false, true],
  ]);
});

test('crickets are roused once, however many tufts of grass are tapped', () => {
  const { btnFaightBuff1, btnFaightBuff2 } = fight({ matchRaiseLevel: 0 });
  for (const tuft of [btnFaightBuff2, btnFaightBuff1]) {
    time.advance(400);
    finger.tapOn(tuft);
  }
  expect(requests.filter((name) => name === 'CricketGamblingMatchRaise')).toHaveLength(1);
});
