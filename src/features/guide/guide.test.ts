import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../app';
import { useTables } from '../../config/testing';
import { DataGuide, setLoginData } from '../../data';
import { log } from '../../engine';
import { headless } from '../../engine/testing';
import type { GamerLoginGetDataS2C } from '../../proto';

const long = LongTools.numberToLong;
const hour = 3600;
const now = 1_800_000_000;

beforeEach(() => {
  headless();
  for (const level of ['warn', 'error'] as const) vi.spyOn(log, level).mockReturnValue();
  useTables({
    sysOpen: [
      { id: 1, limit: [[1, 30]], tip: '修为满{a}级' },
      { id: 2, tip: '' },
      { id: 3, relation: 1, tip: '机缘未到' },
    ],
    RealmTable: [
      { id: 1010, name: '顽铁' },
      { id: 1100, name: '换血' },
    ],
    Task: [11, 12, 13, 14].map((id) => ({ id, group: 1 })),
    Level: [{ id: 2005, name: '镇口一霸' }],
    ZxlLevels: [{ id: 8, name: '第八层' }],
  });
});

function play({ role, allinfo, ...more }: GamerLoginGetDataS2C = {}) {
  const base = { id: 7, level: 1, realmId: 1010, ...role?.base };
  setLoginData({ time: { timestamp: long(now) }, role: { ...role, base }, allinfo, ...more });
}

test.each<[string, GamerLoginGetDataS2C, number[], string]>([
  ['a low level', {}, [1, 30], '30'],
  ['the level', { role: { base: { level: 30 } } }, [1, 30], ''],
  ['a low realm', {}, [2, 1100], '换血'],
  ['main tasks still to do', { role: { mainTask: { taskId: 12 } } }, [3, 13], '2'],
  ['the main tasks', { role: { mainTask: { taskId: 14 } } }, [3, 13], ''],
  ['a young server', { startServer: long(now - 2 * hour + 60) }, [4, 2 * hour], '1'],
  ['an older server', { startServer: long(now - 2 * hour) }, [4, 2 * hour], ''],
  ['no card', {}, [6, 2], '终身卡'],
  ['armour below the rank', { allinfo: { armor: { rank: 3, level: 4 } } }, [7, 3, 5], '3 4'],
  ['armour of the rank', { allinfo: { armor: { rank: 3, level: 5 } } }, [7, 3, 5], ''],
  ['armour above the rank', { allinfo: { armor: { rank: 4, level: 1 } } }, [7, 3, 5], ''],
  ['no guild', {}, [8, 0], '0'],
  ['a guild', { allinfo: { gangdata: { gang: { level: 2 } } } }, [8, 2], ''],
  ['a stage ahead', { allinfo: { stage: { stageId: 2004 } } }, [9, 2005], '镇口一霸'],
  ['a tower floor ahead', {}, [10, 8], '第八层'],
  ['what nobody knows', {}, [99, 1], '{a}'],
])('%s', (_, state, limit, missing) => {
  play(state);
  const tip = limit[0] === 7 ? '{a} {b}' : '{a}';
  expect(DataGuide.getLimitInfo([limit], 0, tip)).toBe(missing);
});

test('all conditions must hold, or one of them', () => {
  play({ role: { base: { level: 35 } } });
  const limits = [
    [1, 30],
    [2, 1100],
  ];
  expect(DataGuide.getLimitInfo(limits, 0, '{a}级，{b}境')).toBe('30级，换血境');
  expect(DataGuide.getLimitInfo(limits, 1, '{a}级，{b}境')).toBe('');
});

test('the end of the main guide opens everything; what has no rule is open', () => {
  play({ allinfo: { guides: [{ key: 1, val: 999_998 }] } });
  expect([1, 2, 3, 4].map(DataGuide.getSysOpenInfo)).toEqual(['修为满30级', '', '机缘未到', '']);
  play({ allinfo: { guides: [{ key: 1, val: 999_999 }] } });
  expect([1, 3].map(DataGuide.getSysOpenInfo)).toEqual(['', '']);
});
