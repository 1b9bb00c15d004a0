/*
 * Checks the player cards and the screens they open, from server message to shown text. The open
 * helper speaks a getUserInfo answer, which brings up the newer card, and the tests then tap its
 * buttons. Questions to the server are recorded with the id they ask about, so a test can tell
 * both what was asked and what was not. The main risk covered is mixing players: old properties,
 * late answers and another's meridians must not end up in the wrong place.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools, offer } from '../../../app';
import { Config } from '../../../config';
import { Datas, setLoginData } from '../../../data';
import * as dataCalls from '../../../data/calls';
import { evaluate } from '../../../engine';
import type { HandClock } from '../../../engine/testing';
import { finger } from '../../../kit/testing';
import { GameServerSenderNew } from '../../../net';
import { decodePropType, type OtherInfoDTO, ProtoData, type ZhenQiDTO } from '../../../proto';
import { openPanel, shownPanel } from '../../../ui';
import type { UI_ComProperty } from '../../../ui/views/Main';
import { PanelRolePropertyInfo } from '../../../widgets/dialogs';
import { comeBack, play, say } from '../../../widgets/testing';
import { PanelAttribute } from './PanelAttribute';
import { PanelRoleInfoNew } from './PanelRoleInfoNew';
import { PanelRoleKungfu } from './PanelRoleKungfu';
import { PanelRoleNeiJia } from './PanelRoleNeiJia';

const long = LongTools.numberToLong;
const armour = 30_030_010;
const [frostSword, plumSword, stillness] = [1012, 1013, 3013];

let time: HandClock;
let asked: [string, number?][];

beforeEach(async () => {
  ({ time } = await play('role', 'main', 'meridians'));
  // Answers left by the test before would otherwise count as the last card.
  ProtoData.clear();
  offer('data', dataCalls);
  asked = [];
  for (const name of ['getUserInfo', 'tempProp'] as const) {
    // Bound before the spy takes its place, so that the spy can still pass the question on without
    // calling itself.
    const send = GameServerSenderNew[name].bind(GameServerSenderNew);
    vi.spyOn(GameServerSenderNew, name).mockImplementation((id) => {
      asked.push([name, id]);
      send(id);
    });
  }
  Datas.setRoleBase({ id: 7 });
  setLoginData({ role: { base: { id: 7, level: 6, realmId: 1040 } } });
});

/** The server sends the card of another player. */
function open(info: OtherInfoDTO = {}, zhenQiList: ZhenQiDTO[] = []) {
  // A test may pass its own base, which then replaces this one, as info is spread after it.
  const base = { id: 9, name: '{b}', level: 17, realmId: 1100 };
  say({ getUserInfo: { info: { base, skin: { base: 2 }, ...info }, zhenQiList } });
  time.advance(400);
  return PanelRoleInfoNew.instance()!.panel.body;
}

test('a card shows who it is, and each piece in the place of its part', () => {
  const body = open({
    equips: [
      { id: long(1), tplId: armour, group: 1 },
      { id: long(2), tplId: armour },
    ],
  });
  // The name looks like a template variable and must come out unchanged.
  expect([body.tfName.text, body.tfLv.text, body.c_hasGang.page]).toEqual(['{b}', '换血　17重', 'no']);
  const worn = body.listEquip.rows().map(({ c_empty }) => c_empty.page === 'no');
  // Turns the worn flags into places counted from 1. The armour belongs to part 3, and the second
  // piece has no group, so it does not count.
  expect(worn.flatMap((isWorn, i) => (isWorn ? i + 1 : []))).toEqual([3]);
  expect([worn.length, body.btnKungfu.grey, body.btnNeijia.grey]).toEqual([12, true, true]);
});

test('the properties open once they have come, and are never those of the player before', () => {
  // Stands for another player's answer, which drawing the card has to throw away.
  ProtoData.instance.tempProp = { props: [] };
  const { btnInfo } = open();
  // The card itself was sent unasked, so the one question is about its properties, for id 9.
  expect(asked).toEqual([['tempProp', 9]]);
  finger.tapOn(btnInfo);
  // The tap comes before the answer, and there is nothing to show yet.
  expect(PanelAttribute.instance()).toBeNull();
  say({ tempProp: { props: [{ type: decodePropType[1], val: long(5) }] } });
  // The arrival alone opens nothing while the card has asked; the player has to tap.
  expect(PanelAttribute.instance()).toBeNull();
  finger.tapOn(btnInfo);
  expect(PanelAttribute.instance()?.onStage).toBe(true);
  time.advance(400);
  // They stay when a new day begins, or the line comes back.
  comeBack();
  expect(PanelAttribute.instance()!.panel.body.listBasicsn.rows()[0].tfValue.text).toBe('5');
});

test('properties that come after their card was closed open nothing, those that were asked for at home do', async () => {
  open();
  PanelRoleInfoNew.dispose();
  // This is the answer to the closed card's question. Waiting for it lets the card's mark be taken
  // back before the next one arrives.
  await say({ tempProp: {} });
  expect(PanelAttribute.instance()).toBeNull();
  say({ tempProp: {} });
  // With no card waiting, an answer to tempProp opens the panel directly.
  expect(PanelAttribute.instance()?.isShowing).toBe(true);
});

test('of a robot in a ranking the properties are shown, without a question to the server', () => {
  const [robot] = Config.Data.Monster;
  // No skin is passed, so the id is looked up among the monsters.
  PanelRoleInfoNew.showRankItem({ id: robot.id });
  time.advance(400);
  const attack = PanelAttribute.instance()!.panel.body.listBasicsn.childAt(0)!;
  expect([asked, attack.tfValue.text]).toEqual([[], `${robot.atk}`]);
  // Even an empty skin marks a player, so the card is asked for.
  PanelRoleInfoNew.showRankItem({ id: 9, skin: {} });
  expect(asked).toEqual([['getUserInfo', 9]]);
});

test('properties are numbers, shares of what the realm has, or percentages', () => {
  // The same realm the player was logged in with above; its basis makes the second value exactly a
  // whole share.
  const { fightAttribyteAssertBasis: basis } = Config.getRealmTable(1040)!;
  const props = [
    [1, 1_234_567],
    [5, basis],
    [15, 250],
    [27, 1250],
  ].map(([id, value]) => ({ type: decodePropType[id], val: long(value) }));
  ProtoData.instance.tempProp = { props };
  const { listBasicsn, listFight, listSpecia } = PanelAttribute.show().panel.body;
  time.advance(400);
  const texts = (rows: UI_ComProperty[]) => rows.map(({ tfName, tfValue }) => `${tfName.text} ${tfValue.text}`);
  // 1,234,567 is 123.4567 ten-thousands and is cut to 123.45, not rounded. The 1250 of property 27
  // reads 12.50%.
  expect(texts(listBasicsn.rows())).toEqual([
    '攻击 123.45万',
    '防御 0.00',
    '气血 0.00',
    '速度 0.00',
    '攻击加成 12.50%',
    '防御加成 0.00%',
    '气血加成 0.00%',
    '速度加成 0.00%',
  ]);
  const rates = listFight.rows().map(({ tfProbability }) => tfProbability.text);
  // A value equal to the basis gives 100%, and the seven rates without a value give 0%.
  expect(rates).toEqual(['100%', ...Array(7).fill('0%')]);
  // Property 15 is shown in hundredths without a percent sign: 250 becomes 2.50.
  expect(texts(listSpecia.rows())[0]).toBe('伤害加深 2.50');
});

test('arts lie as books with the main sword open, told with the levels of their owner', () => {
  const skills = [frostSword, plumSword, stillness].map((tplId) => ({ tplId, level: 10, rank: 2 }));
  // sword1 is named first on purpose: the order of the books comes from the slots, not from the
  // group.
  const groups = [{ sword1: plumSword, mainSword: frostSword }];
  const { btnKungfu } = open({ skill: { groups, skills } });
  finger.tapOn(btnKungfu);
  time.advance(400);
  const { body } = PanelRoleKungfu.instance()!.panel;
  const told = () => body.listInfo.rows().map(({ tf, c_effect }) => [tf.text, c_effect.page]);
  const { desc } = Config.getKungFuEffect(Config.getKungFu(frostSword)!.skillId1)!;
  // The braces in the description hold a formula, worked out with the art's level 10 and written
  // with two decimals.
  expect(told()[0]).toEqual([desc.replace(/{(.+)}/, (_, sum) => evaluate(sum, { gfLv: 10 }).toFixed(2)), 'yes']);
  // A book exactly in the middle has scale 1.24, and one a full width away has 1, so 1.2 finds the
  // open one.
  const middle = body.listKungfu.rows().filter(({ scaleX }) => scaleX > 1.2);
  expect(middle.map(({ data }) => data)).toEqual([frostSword]);
  const gains = body.listAllPropertyAdd.rows().map(({ tfName, tfValue }) => tfName.text + tfValue.text);
  expect(gains[0]).toBe('攻击+245');

  // The next book comes to the middle when the finger lets it.
  const { scroll } = body.listKungfu;
  // Stops short of a resting place on purpose; the list then has to move the nearest book to the
  // middle.
  scroll!.set(scroll!.x + 100, 0, true);
  time.advance(1000);
  expect(told()[0][1]).toBe('no');
  const [chosen] = body.listKungfu.rows().filter(({ scaleX }) => scaleX > 1.2);
  // The growth of 0.24 is complete once the book has come to rest, hence 124.
  expect([chosen.data, Math.round(chosen.scaleX * 100)]).toEqual([plumSword, 124]);
});

test('inner armour with one property shows it large', () => {
  // At this rank and level one property is left to show, which gives the large layout and the page
  // of property 7.
  const { btnNeijia } = open({ armor: { tplId: 4020, rank: 1, level: 5 } });
  finger.tapOn(btnNeijia);
  time.advance(400);
  const { body } = PanelRoleNeiJia.instance()!.panel;
  const rows = body.listFightProperty.rows();
  expect(rows.map(({ tfValue, c_size, c_tab }) => [tfValue.text, c_size.page, c_tab.page])).toEqual([
    ['精准+8.40%', 'one', '7'],
  ]);
  expect([body.tfNowUseName.text, body.tfRank.text, body.tfLevel.text]).toEqual(['锁子软甲', '一阶', '五级']);
});

test('what lies in the meridians of another is added up for him, not for the player', () => {
  const qi = { configId: 1, quality: 1, mainAttrList: { propType: decodePropType[1], addValue: long(70) } };
  // The second piece has neither pulse nor position. The total below stays 70 and not 140, so it
  // is not counted.
  open({}, [{ ...qi, pulseId: 5110, position: 1 }, qi]);
  openPanel('PanelRoleInfo');
  time.advance(400);
  const { comJingmaiEnter, comNeijiaEnter } = shownPanel('PanelRoleInfo')!.panel.body;
  expect([comJingmaiEnter.c_sysOpen.page, comNeijiaEnter.c_sysOpen.page]).toEqual(['yes', 'no']);
  finger.tapOn(comJingmaiEnter);
  time.advance(400);
  const { listPropertyBase } = shownPanel('PanelMeridiansProperty')!.panel.body;
  expect(listPropertyBase.rows()[0].tfValue.text).toBe('70');
  // The player's own list must not be filled with what was shown for another.
  expect(Datas.allData.zhenQiList).toEqual([]);
});

test('crickets give together what each gives by its stars', () => {
  const [first, second] = Config.Data.Cricket;
  // The second cricket comes without a star, as the server may leave it out.
  const userCricketInfo = [{ cricketId: first.id, star: 2 }, { cricketId: second.id }];
  finger.tapOn(open({ userCricketInfo }).btnCuZhi);
  time.advance(400);
  const rows = PanelRolePropertyInfo.instance()!.panel.body.list.rows();
  expect(rows.map(({ tfName, tfValue }) => tfName.text + tfValue.text)).toEqual(['攻击+30', '防御+20', '气血+400']);
});
