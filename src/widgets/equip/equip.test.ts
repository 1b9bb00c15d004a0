/*
 * Tests the equipment icons and their shared card together, with small config tables and simulated
 * taps. The setup before each test starts the headless engine, fills the tables and then loads the
 * screens, since the views are created from them. The expected texts follow from the numbers in
 * these tables, so a change there moves the results below.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { useTables } from '../../config/testing';
import { setLoginData } from '../../data';
import { headless } from '../../engine/testing';
import { type List, root } from '../../kit';
import { finger } from '../../kit/testing';
import type { EquipDTO } from '../../proto';
import { UI_ComEquipIcon, UI_ComEquipIconEmpty, type UI_ComEquipProperty_base } from '../../ui/views/Common';
import { useScreens } from '../testing';
import { ComEquipPropertyTipCtrl } from './ComEquipPropertyTipCtrl';

const long = (low: number) => ({ low, high: 0, unsigned: false });
let time: ReturnType<typeof headless>;

beforeEach(async () => {
  time = headless();
  // The ids decide the kind further down: 5 becomes kind 2 and 10 kind 3, which the card lists as
  // fight properties; 15 becomes kind 4, and the rest kind 1.
  const names = [
    [1, '攻击'],
    [2, '防御'],
    [3, '气血'],
    [4, '速度'],
    [5, '命中'],
    [10, '身法'],
    [15, '锐利'],
    [27, '攻击加成'],
  ] as const;
  useTables({
    Equip: [{ id: 1, name: '断岳刀', part: 1, icon: 'equipIcon/equip_weapon_1' }],
    EquipQualityTable: [1, 2, 9].map((level) => ({
      id: level,
      level,
      iconLevel: level,
      name: `品${level}`,
      color: '#ff0000',
    })),
    IdStrEquipPart: [{ id: 1, name: '兵器' }],
    IdStrPropertyName: names.map(([id, name]) => ({
      id,
      name,
      type: id < 5 || id > 15 ? 1 : id < 10 ? 2 : id < 15 ? 3 : 4,
      showidOrder: id,
    })),
    RealmTable: [{ id: 1010, icon: 'realm1' }],
    EquipJLConst: [
      {
        id: 2,
        value: [
          [1, 10],
          [3, 100],
        ],
      },
    ],
    EquipJLUp: [
      { id: 1, upGradeAttribute: [[27, 100]] },
      { id: 3, upGradeAttribute: [[27, 250]] },
    ],
  });
  await useScreens();
  setLoginData({ role: { base: { id: 7 } } });
});
afterEach(() => {
  // The card is held statically; without this the next test would get the view of the one before.
  ComEquipPropertyTipCtrl.dispose();
  time.restore();
});

/**
 * Rank 2 and part 1 by default; `more` overrides single fields.
 */
const blade = (more: EquipDTO = {}): EquipDTO => ({ tplId: 1, rank: 2, realmId: 1010, attack: long(1000), ...more });
const textsOf = (list: List) =>
  list.rows<UI_ComEquipProperty_base>().map(({ tfLabel, tfValue }) => `${tfLabel.text} ${tfValue.text}`);

test('the icon shows colour, realm and level, or a box that is still closed', () => {
  const icon = UI_ComEquipIcon.createInstance();
  expect(icon.c_empty_is_yes).toBe(true);
  icon.component.setData(blade({ equipLevel: 12 }));
  // Rank 2 has icon level 2, which is page index 1.
  expect([icon.c_empty_is_no, icon.c_qualityColor.selectedIndex, icon.tfLv.text]).toEqual([true, 1, '+12']);
  expect([icon.ldRealmIcon.url, icon.c_number_is_yes]).toEqual(['ui://Common/realm1', true]);
  icon.component.setData(blade({ rank: 9 }), true);
  // The tile has no ninth colour: the last one stays.
  expect([icon.c_qualityColor.selectedIndex, icon.c_number_is_no, icon.c_box_is_yes]).toEqual([1, true, true]);
  // Rank 0 is raised to 1, hence index 0. The box disappears because `isBox` falls back to false.
  icon.component.setData(blade({ rank: 0 }));
  expect([icon.c_qualityColor.selectedIndex, icon.c_box_is_no]).toEqual([0, true]);
  icon.component.setData(null);
  expect(icon.c_empty_is_yes).toBe(true);
});

test('a tap shows the card of the piece, unless the screen wants the tap for itself', () => {
  // Set 150 apart, so that each tap meets its own icon, and ranked 1 and 2, so that the title
  // tells which piece filled the card.
  const [first, second] = [UI_ComEquipIcon, UI_ComEquipIconEmpty].map((view, i) => {
    const icon = root.addChild(view.createInstance());
    icon.setXY(300, 700 + 150 * i);
    icon.component.setData(blade({ rank: i + 1 }));
    return icon;
  });
  const { ui } = ComEquipPropertyTipCtrl.ins;
  finger.tapOn(first);
  expect([ui.onStage, ui.tfName.text, ui.tfPart.text]).toEqual([true, '品1·断岳刀', '兵器']);
  finger.tapOn(second);
  expect([ui.onStage, ui.tfName.text]).toEqual([true, '品2·断岳刀']);
  // A tap away from both icons closes the card; otherwise the last check could not show that the
  // tap opened nothing.
  finger.tap(1, 1);
  let taps = 0;
  first.component.clickTipAble = false;
  first.component.onClickCallBack = () => taps++;
  finger.tapOn(first);
  expect([ui.onStage, taps]).toEqual([false, 1]);
});

test('the card lists what the piece gives, and what refining adds to it', () => {
  const tip = ComEquipPropertyTipCtrl.ins;
  const { ui } = tip;
  // Given in reverse: the card puts kind 2 before kind 3, so the hit value of 8 comes first.
  const piece = blade({
    props: [
      { type: 'P_AntiHit', val: long(30) },
      { type: 'P_Hit', val: long(8) },
    ],
  });
  tip.setData(piece);
  const height = ui.height;
  expect(textsOf(ui.listPropertyBase)).toEqual(['攻击 1000', '防御 0', '气血 0', '速度 0']);
  expect(textsOf(ui.listPropertyFight)).toEqual(['命中 8', '身法 30']);
  // The record that was passed in has been completed, not a copy.
  expect(piece.hp).toEqual(long(0));
  expect(ui.c_jinglian_is_no).toBe(true);
  // Position 2 is another part than the blade's, and the overall level is 0, so the block stays
  // hidden.
  tip.setData(piece, true, { equipList: [{ position: 2, lv: 4 }], level: 0 });
  expect(ui.c_jinglian_is_no).toBe(true);

  // Level 3 gives 250 of 10000, shown as 2.50%. Part level 4 gives 4 × 10 attack and 4 × 100
  // health.
  tip.setData(piece, true, { equipList: [{ position: 1, lv: 4 }], level: 3 });
  expect(ui.height).toBeGreaterThan(height);
  expect(textsOf(ui.listMitlProperty)).toEqual(['攻击加成 +2.50%']);
  expect(textsOf(ui.listProperty)).toEqual(['攻击 +40', '气血 +400']);
  // (1000 + 40) × 2.5 %
  expect(textsOf(ui.listAddProperty)[0]).toBe('攻击 26');
  // The part level alone opens the block. Without an overall level the share is 0, so the
  // percentage and the added attack are 0 too.
  tip.setData(piece, true, { equipList: [{ position: 1, lv: 4 }] });
  expect([textsOf(ui.listMitlProperty), textsOf(ui.listAddProperty)[0]]).toEqual([['攻击加成 +0.00%'], '攻击 0']);
});
