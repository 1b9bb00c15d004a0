/*
 * Runs the ranking widgets on real views with replies made up here, and reads back the texts,
 * controller pages and requests that result. Before each test the hooks start a fresh game with a
 * clock moved by hand, a record of what is sent, and resources that come only when told to.
 * Replies are put into `ProtoData` or passed as arguments, and `ProtoData` is emptied afterwards,
 * so that no ranking leaks into the next test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { offer } from '../../app';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import * as dataCalls from '../../data/calls';
import type { HandClock } from '../../engine/testing';
import { type Component, Root, root, skeletonOf } from '../../kit';
import { finger } from '../../kit/testing';
import { ProtoData, type RankDataDTO } from '../../proto';
import {
  UI_ComRankList,
  UI_ComRankListFaction,
  UI_ComRankListNew,
  UI_ComRankListTeam,
  UI_ComRankRewards,
  UI_ComRankSpanList,
} from '../../ui/views/Common';
import { lateResources, play, say } from '../testing';

/**
 * A 64-bit number as replies carry it; with `high` at 0 the value is just `low`.
 */
const long = (low: number) => ({ low, high: 0, unsigned: false });
/**
 * Lies outside the ids of `players`, which start at 100, so the player is in a ranking only where
 * a test puts him there.
 */
const me = 7;
const robot = 11005;
let time: HandClock;
let sent: object[];
let resources: ReturnType<typeof lateResources>;

beforeEach(async () => {
  ({ time, sent } = await play());
  // Emptied so that pictures loaded by an earlier test are not there at once; the tests of late
  // loading depend on that.
  Root.TextureCache = {};
  resources = lateResources(time);
  offer('data', dataCalls);
  // Own places are drawn from this role.
  setLoginData({ role: { base: { id: me, name: '沈砚秋', level: 12 } } });
});
afterEach(() => {
  ProtoData.clear();
  vi.restoreAllMocks();
  time.restore();
});

function show<V extends Component>(view: V) {
  root.addChild(view);
  return view;
}

/**
 * Wraps at the end of the table: index 12 in a table of 10 takes row 2, so even 200 players all
 * get an id.
 */
const pick = (rows: { id: number }[], i: number) => rows[i % rows.length].id;
/** Players in order, each with a face and a frame that the next one lacks. */
const players = (count: number, more: RankDataDTO = {}): RankDataDTO[] =>
  Array.from({ length: count }, (_, i) => ({
    id: 100 + i,
    rank: i + 1,
    info: {
      id: 100 + i,
      name: `侠客${i}`,
      level: 12,
      skin: {
        base: 1,
        head: pick(Config.Data.CharacterHead, i),
        avatarFrame: pick(Config.Data.CharacterAvatarFrame, i),
      },
    },
    ...more,
  }));

// With four or five entries, three stand on the podium and the first row is the fourth, hence the
// rank '四' throughout.
test('each mode takes its reply, and says what its scores are', () => {
  const { component: list, ...view } = show(UI_ComRankListNew.createInstance());
  const { comSelf, comTop1 } = view;
  const told = ProtoData.instance;
  const place = { rank: 27, score: long(2001) };
  const datas = players(4, { score: long(2001), serverName: '寒铁旧铺' });
  // For gangFight and openStage, whose lists are the only source of the own place: rank 27 has to
  // be found by way of this entry.
  const own = { ...datas[0], id: me, rank: 27 };
  const reply = { members: datas, myRank: { ...place } };
  const { name: stage } = Config.getLevel(2001)!;
  told.cjgRank = told.arenaRank = told.pickStarRank = told.yueYaSpringRank = { ...place, datas };
  // Replies without an own score show the difference between modes: yxl leaves it blank, while the
  // tongji ones say '0'.
  told.heroRank = { rank: 27, datas };
  told.bountyRank = { rank: 27, datas };
  told.bountyPersonFightRank = { rank: 27, rankList: datas };
  told.zhaoShiInfo = told.moLiInfo = { ...place, rankList: datas };
  told.gangBossAttackList = { records: [...datas, own] };
  told.stageRank = { datas: [...datas, own] };
  told.chessWarRank = reply;

  // What is called; then own score, sign and text on the podium, sign and text of a row, and whether servers are named.
  const cases: [() => void, ...string[]][] = [
    [() => list.showCjg(), '2001', 'harm', '2001', 'harm', '2001', 'no'],
    [() => list.showYwt(), '2001', 'number', '2001', 'number', '2001', 'no'],
    [() => list.showZxl(), '2001', 'zxlnumber', '2001', 'nothave', '2001', 'no'],
    [() => list.showGangFight(), '2001', 'harm', '2001', 'harm', '2001', 'no'],
    [() => list.showOpenStage(), stage, 'zxlnumber', stage, 'nothave', stage, 'no'],
    [() => list.showTongJiTJ(), '0', 'number', '2001', 'number', '2001', 'no'],
    [() => list.showYxl(), '', 'power', '2001', 'power', '0', 'no'],
    [() => list.showShouYe(), '2001', 'number', '2001', 'number', '2001', 'yes'],
    [() => list.showMoLi(), '2001', 'number', '2001', 'number', '2001', 'yes'],
    [() => list.showChess(reply), '2001', 'number', '2001', 'number', '2001', 'yes'],
    [() => list.showNanMenQiXi({ groupMembers: datas, myRank: 27 }), '', 'number', '2001', 'number', '2001', 'yes'],
    [() => list.showTongJiGR(true, true), '0', 'number', '2001', 'number', '2001', 'yes'],
    [() => list.showBoXi(reply), '2001', 'number', '2001', 'number', '2001', 'yes'],
    [() => list.showTongRen(reply), '2001', 'number', '2001', 'number', '2001', 'yes'],
    [() => list.showYyq(), '2001', 'nothave', '2001', 'nothave', '2001', 'yes'],
    [() => list.showShiWang(datas, place), '2001', 'harm', '2001', 'harm', '2001', 'yes'],
  ];
  // The order counts for yxl, which keeps the server flag of the ranking before: it follows
  // tongjiTJ, which has turned the flag off, so 'no' is expected. Its row says '0' because the
  // players here have no power.
  for (const [call, ...expected] of cases) {
    // Cleared so that '27' has to come from this call and cannot be left over from the previous
    // case.
    comSelf.tfRank.text = '';
    call();
    const [row] = view.list.rows();
    const { c_type, tfValue, c_server } = comTop1.comName;
    const texts = [comSelf.tfValue.text, c_type.page, tfValue.text, row.c_type.page, row.tfValue.text, c_server.page];
    expect(texts, list.showType).toEqual(expected);
    expect([comSelf.tfRank.text, row.tfRank.text, row.c_server.page], list.showType).toEqual(['27', '四', expected[5]]);
  }
  // ShiWang shortens large scores: 123456789 is 1.23 times a hundred million.
  list.showShiWang(players(1, { score: long(123456789) }));
  expect(comTop1.comName.tfValue.text).toBe('1.23亿');
});

// Guards the reuse of rows: pictures arrive late and out of order, when the row that asked for
// them may already show somebody else.
test('a list of 200 draws each row once on its way, and nobody wears the face or frame of another', () => {
  const all = players(200);
  ProtoData.instance.cjgRank = { datas: all };
  const { component, list } = show(UI_ComRankListNew.createInstance());
  component.showCjg();
  const drawn: number[] = [];
  // The recorder wraps the renderer that `showCjg` has installed, so rows are still drawn as
  // usual. Rows drawn before this point are not recorded.
  const draw = list.itemRenderer!;
  list.itemRenderer = (index, row) => {
    drawn.push(index);
    draw(index, row);
  };

  /** What each row shows, beside what it should; nothing while it is on its way. */
  const check = (isComplete: boolean) => {
    // Goes over the rows that exist at this moment; the skin in `row.data` tells what each of them
    // should wear.
    for (const row of list.rows()) {
      const { ldHead, comAniScale } = row.comHead;
      const { head, avatarFrame } = (row.data as NonNullable<RankDataDTO['info']>).skin!;
      const face = resources.pathOf(ldHead._picture?.texture);
      const frame = comAniScale.visible ? resources.pathOf(skeletonOf(comAniScale.comAni).data) : undefined;
      const wanted = [
        `head/${Config.getCharacterHead(head!)!.headName}`,
        `spine/touxiangkuang/${Config.getCharacterAvatarFrame(avatarFrame!)!.spineName}`,
      ];
      // While resources are on their way, a missing picture is replaced by the wanted one and
      // passes; only a picture of somebody else fails. Once all have arrived, a missing one fails
      // too.
      if (isComplete) expect([face, frame]).toEqual(wanted);
      else expect([face ?? wanted[0], frame ?? wanted[1]]).toEqual(wanted);
    }
  };
  // Goes down 18400 in steps of 40, which makes 460 positions, each less than half of the 92
  // reckoned for a row. Multiples of 1000 come up at every 25th step, from 0 to 18000, so
  // resources arrive 19 times.
  for (let y = 0; y < 200 * 92; y += 40) {
    list.scroll!.set(0, y);
    check(false);
    // Now and then the player's finger rests, and what was asked for arrives, the last first.
    if (y % 1000 === 0) {
      resources.arrive();
      check(true);
    }
  }
  // Fewer than 12 row objects serve 197 entries, which shows that they are reused.
  const first = list.rows().length;
  expect(first).toBeLessThan(12);
  // Of 200 players 197 are in rows, so the last index is 196. The record has to run up to it
  // without gaps or repeats: 187 drawings would have to be 10 to 196 in order.
  expect(drawn).toEqual(Array.from({ length: drawn.length }, (_, i) => 197 - drawn.length + i));
  expect(drawn.length).toBeGreaterThan(185);
});

test('who has no place is told so, and free places on the podium say so', () => {
  const { component, comSelf, comTop1, comTop2, comTop3, c_vacant, list } = show(UI_ComRankListNew.createInstance());
  // A score of 0 is still a score: without a rank the own place is drawn, with '0' for both.
  component.showShiWang(players(5), { score: long(0) });
  expect([comSelf.c_empty.page, comSelf.tfRank.text, comSelf.tfValue.text]).toEqual(['no', '0', '0']);
  // Two entries leave the third place free, and without an own entry the player has no place
  // either.
  component.showShiWang(players(2));
  expect([comSelf, comTop1, comTop2, comTop3].map(({ c_empty }) => c_empty.page)).toEqual(['yes', 'no', 'no', 'yes']);
  // `show` asks for 2 - 3 = -1 rows, and the list is expected to report none.
  expect([c_vacant.page, list.numItems]).toEqual(['few', 0]);
  component.showShiWang();
  expect(c_vacant.page).toBe('yes');
  // Nobody stands there any more.
  finger.tapOn(comTop1);
  // `show` has cleared the slot's `data`, so the tap finds no role left from the two players shown
  // earlier.
  expect(sent).toEqual([]);

  // No reply is stored for this mode, so the own place is empty each time; the flags decide only
  // which page says so. Inside the area the plain 'yes' of `drawSelf` stays.
  for (const [inArea, isOpen, page] of [
    [false, true, 'notInTop10'],
    [false, false, 'hdNotOpen'],
    [true, false, 'yes'],
  ] as const) {
    component.showTongJiGR(inArea, isOpen);
    expect(comSelf.c_empty.page).toBe(page);
  }
});

test('a tap on the head of a player, or on his place on the podium, asks for his card', () => {
  const { component, comTop2, comTop3, list } = show(UI_ComRankListNew.createInstance());
  const datas = players(6);
  // Index 2 is the third place of the podium and index 4 the second row. Both get an `info`
  // without a skin, by which `pick` knows whom not to ask about.
  for (const i of [2, 4]) datas[i].info = { id: robot, name: '偷炭老贼', realmId: 1010 };
  component.showShiWang(datas);
  const [player, foe] = list.rows();
  for (const target of [comTop2, comTop3, player.comHead, player.tfName, foe.comHead]) finger.tapOn(target);
  // Two of five taps ask: the second place, with id 101, and the head in the first row, with id
  // 103. The name is no target, and the two robots have no card.
  expect(sent).toEqual([{ queryId: 101 }, { queryId: 103 }]);
});

// The names look like template variables and markup, which a text field could replace or swallow.
// '{b=5}' comes twice, once for the podium and once for a row, as the two are written by different
// code.
test('names are shown as they are, whatever they look like', () => {
  const names = ['{a}', '{b=5}', '[img]x[/img]', '{b=5}', '[color=#f00]x[/color]'];
  const datas = players(names.length);
  names.forEach((name, i) => {
    datas[i].info!.name = name;
  });
  const { component, comTop1, comTop2, comTop3, list } = show(UI_ComRankListNew.createInstance());
  component.showShiWang(datas);
  const rows = list.rows();
  // Podium first, then rows, which is the order of `names`.
  const texts = [...[comTop1, comTop2, comTop3].map(({ comName }) => comName.tfName), ...rows.map((row) => row.tfName)];
  expect(texts.map(({ text }) => text)).toEqual(names);
});

test('living figures stand on the podium of older lists; the one that was asked for last stays', () => {
  const { component, comTop1 } = show(UI_ComRankList.createInstance());
  // False while the figure is hidden, else the path of the skeleton that it shows.
  const figure = () => comTop1.comTop1.visible && resources.pathOf(skeletonOf(comTop1.comTop1).data);
  const [man, woman] = [1, 2].map((base) => [{ info: { name: '客', level: 9, skin: { base } } }]);
  // Two rankings follow each other before anything has loaded, so both figures are asked for and
  // only the second may appear.
  ProtoData.instance.arenaRank = { datas: man };
  component.showYwt();
  ProtoData.instance.arenaRank = { datas: woman };
  component.showYwt();
  resources.arrive();
  expect(figure()).toBe('spine/role/show_role02');
  ProtoData.instance.arenaRank = { datas: man };
  component.showYwt();
  // The figure of the woman has to go at once, and not stay until that of the man has loaded.
  expect(figure()).toBe(false);
  resources.arrive();
  expect(figure()).toBe('spine/role/show_role1');
});

test('only the tournament at the South Gate tells who has risen', () => {
  const { component, comTop1, list } = show(UI_ComRankSpanList.createInstance());
  const datas = players(6);
  datas.forEach((data, i) => {
    // Repeats every three: the first place and the rows at indexes 3, 4 and 5 get 1, 1, -1 and 0,
    // hence yes, yes, no and ordinary.
    data.status = [1, -1, 0][i % 3];
  });
  const pages = () => [comTop1, ...list.rows()].map(({ c_up }) => c_up.page);
  component.showNanMenQiXi({ groupMembers: datas });
  expect(pages()).toEqual(['yes', 'yes', 'no', 'ordinary']);
  ProtoData.instance.heroRank = { datas };
  component.showYxl();
  // The same entries, status included, leave no mark in another mode, and the marks of the
  // previous ranking are gone.
  expect(pages()).toEqual(['ordinary', 'ordinary', 'ordinary', 'ordinary']);
});

test('teams go by their name on the podium and by their leader below; floors of the tower are not theirs', () => {
  const { component, comSelf, comTop1, list } = show(UI_ComRankListTeam.createInstance());
  // The id of a real floor serves as score. Only the mode zxl may turn it into a name, so here the
  // number itself has to appear.
  const floor = Config.Data.ZxlLevels[0].id;
  const team = players(4).map((data) => ({ ...data, teamName: '四海', score: long(floor) }));
  // Rank without score is enough for an own place; the mode is in `zeroModes`.
  component.showTongRen({ team, myTeamRank: { rank: 3 } });
  const [row] = list.rows();
  expect([comTop1.comName.tfName.text, comTop1.comName.tfValue.text]).toEqual(['四海', `${floor}`]);
  expect([row.tfName.text, row.tfValue.text, comSelf.c_type.page]).toEqual(['侠客3', `${floor}`, 'team']);
});

test('a guild has flag, server and battlefield; a tap asks for its card to look at', async () => {
  const { component, comTop1, comTop2, list } = show(UI_ComRankListFaction.createInstance());
  // Types 0 and 4 have no battlefield page. The third guild is not looked at below, so 'hide'
  // comes from the 4 in the first row.
  const gangs = [1, 2, 0, 4, 3].map((battlefieldType, i) => ({
    id: i && 50 + i,
    rank: i + 1,
    gangName: '听雨楼',
    serverName: '寒铁旧铺',
    flag: 1 + i,
    score: long(1234567),
    battlefieldType,
  }));
  component.showShiWang(gangs);
  resources.arrive();
  const [, last] = list.rows();
  expect([comTop1, comTop2, ...list.rows()].map(({ c_level }) => c_level.page)).toEqual(['low', 'mid', 'hide', 'high']);
  expect([last.tfName.text, last.tfServer.text, last.tfValue.text]).toEqual(['听雨楼', '寒铁旧铺', '1234567']);
  expect(resources.pathOf(last.flag._picture?.texture)).toBe(`factionFlagImg/${Config.getGangFlag(5)!.icon}`);

  finger.tapOn(comTop1);
  finger.tapOn(last);
  // The tap on the first guild sends nothing, as its id is 0; the last one asks with 54, turned
  // into a long. Other fields of the request are left open.
  expect(sent).toMatchObject([{ gangid: long(54) }]);
  expect(Datas.gangInfoLook).toBe(true);
  // The mark that a guild is being looked at is up while the answer is awaited, and an error has
  // to take it down again.
  await say({ error: 500 });
  expect(Datas.gangInfoLook).toBe(false);
});

test('rewards name the ranks that they are for', () => {
  const { component, list } = show(UI_ComRankRewards.createInstance());
  // Reads only the texts that belong to the page shown, along with the number of reward icons.
  const spans = () =>
    list
      .rows()
      .map(({ c_rank, tfIndex, tfIndexAbove, tfIndexBelow, list: items }) => [
        c_rank.page,
        ...(c_rank.page === 'single' ? [tfIndex.text] : []),
        ...(c_rank.page === 'double' ? [tfIndexAbove.text, tfIndexBelow.text] : []),
        items.numItems,
      ]);
  const reward = [[4010020, 5]];
  // Without `maxRank` the rank is the last of its span, and the first follows from the row before:
  // 10 after 4 gives 5 to 10. Rank 4 has no rewards, so its row has to end with no icons.
  Config.Data.CjgRankRewards = [1, 2, 3, 4, 10].map((rank) => ({ id: rank, rank, rewards: rank === 4 ? [] : reward }));
  component.showCjg();
  expect(spans()).toEqual([
    ['top1', 1],
    ['top2', 1],
    ['top3', 1],
    ['single', '四', 0],
    ['double', '五', '一零', 1],
  ]);
  const places = [
    [1, 1],
    [4, 4],
    [5, 20],
  ];
  // With `maxRank` the rank is the first of its span, and the row before is not asked: 5 with 20
  // gives 5 to 20, and 4 with 4 a single place, though 2 and 3 are missing.
  Config.Data.MoLiRankAward = places.map(([rank, maxRank]) => ({ id: rank, rank, maxRank, rewards: reward }));
  component.showMoLi();
  expect(spans()).toEqual([
    ['top1', 1],
    ['single', '四', 1],
    ['double', '五', '二零', 1],
  ]);
  // There are no rewards of type 3, so the three rows of the previous table have to go.
  component.showYwt(3);
  expect(list.numItems).toBe(0);
});
