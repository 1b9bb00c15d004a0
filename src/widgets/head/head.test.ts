/*
 * Tests the heads of players and monsters against the real tables, with a headless engine and
 * resources that come when the test lets them. The tests put a head on the root and set its data;
 * where pictures matter, `resources.arrive()` delivers them and `shown` reads back what the view
 * has.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { offer } from '../../app';
import { Config } from '../../config';
import { useRealTables } from '../../config/testing';
import * as dataCalls from '../../data/calls';
import { headless } from '../../engine/testing';
import { Root, root, skeletonOf } from '../../kit';
import { finger } from '../../kit/testing';
import { GameServerSenderNew } from '../../net';
import { UI_ComUserHead, UI_ComUserMonsterHead } from '../../ui/views/Common';
import { lateResources, useScreens } from '../testing';

const [iron, gold, fire] = [701, 702, 703];
const lastRealm = 1280;
let time: ReturnType<typeof headless>;
let resources: ReturnType<typeof lateResources>;

beforeEach(async () => {
  time = headless();
  useRealTables();
  await useScreens();
  // Starts with an empty cache, so that no test finds pictures which an earlier one has loaded.
  Root.TextureCache = {};
  offer('data', dataCalls);
  resources = lateResources(time);
});
afterEach(() => {
  vi.restoreAllMocks();
  time.restore();
});

function show<V extends UI_ComUserHead | UI_ComUserMonsterHead>(view: V) {
  root.addChild(view);
  return view;
}
/**
 * Face, realm, skeleton of the frame and its clip, in this order. The third is false while the
 * frame is hidden, which tells a frame on its way from one that is there.
 */
function shown({ ldHead, tfLv, comAniScale }: UI_ComUserHead | UI_ComUserMonsterHead) {
  const frame = skeletonOf(comAniScale.comAni);
  return [
    resources.pathOf(ldHead._picture?.texture),
    tfLv.text,
    comAniScale.visible && resources.pathOf(frame.data),
    frame.animation,
  ];
}

test('a head shows face, realm and frame of its owner', () => {
  const head = show(UI_ComUserHead.createInstance());
  const skin: { head?: number; avatarFrame?: number } = {};
  head.component.setData(skin, lastRealm);
  resources.arrive();
  expect(shown(head)).toEqual(['head/apprentice', '一零境', 'spine/touxiangkuang/tx_tie', 'idle']);
  // The object passed in is itself changed: its missing head is filled in with 501.
  expect(skin.head).toBe(501);

  // `updateRectData` takes the name of the clip from this page while data is set, so the page has
  // to change before `setData`.
  head.c_frameShowStype_to_start_wujinjie();
  head.component.setData({ head: 505, avatarFrame: gold }, 1);
  resources.arrive();
  expect(shown(head)).toEqual(['head/blade', '零境', 'spine/touxiangkuang/tx_jin', 'start_wujinjie']);

  const foe = show(UI_ComUserMonsterHead.createInstance());
  const { id, head: face } = Config.Data.Monster[3];
  // Without a skin the face follows from the monster's id, and frame id 0 gives the same frame as
  // for the player above who has none.
  foe.component.setData(null, 1010, id);
  resources.arrive();
  expect(shown(foe)).toEqual([`monsterIcon/${face}`, '一境', 'spine/touxiangkuang/tx_tie', 'idle']);
  foe.component.setHeadUrl('');
  expect([foe.tfLv.text, foe.g_lv.visible]).toEqual(['', false]);
});

test('pictures that load late for the previous owner are not shown', () => {
  const head = show(UI_ComUserHead.createInstance());
  head.component.setData({ head: 501, avatarFrame: iron });
  resources.arrive();
  head.component.setData({ head: 505, avatarFrame: gold });
  // Nor does the new one wear the old one's face while his own is on its way.
  expect(shown(head)).toEqual([undefined, '零境', false, 'idle']);
  // Gold is still loading when fire is asked for. Its callback then finds another name in `frame`
  // and returns, so just fire is put on.
  head.component.setData({ head: 508, avatarFrame: fire });
  resources.arrive();
  expect(shown(head).slice(0, 3)).toEqual(['head/monk', '零境', 'spine/touxiangkuang/tx_yan']);
});

test('a tap asks once for the card of a player', () => {
  const ask = vi.spyOn(GameServerSenderNew, 'getUserInfo');
  const head = show(UI_ComUserHead.createInstance());
  head.component.openClickShowUserInfo(0);
  finger.tapOn(head);
  expect(ask).not.toHaveBeenCalled();
  // This registers the same listener a second time; the single request proves that one tap is not
  // answered twice.
  head.component.openClickShowUserInfo(12);
  finger.tapOn(head);
  expect(ask.mock.calls).toEqual([[12]]);
});
