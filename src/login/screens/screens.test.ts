/*
 * Plays the login screens without a display: the tests put account data in place, show a panel,
 * move a hand-driven clock forward, tap with a simulated finger and compare controller pages,
 * texts and recorded calls. Server requests, figure loading and login triggers are mocked, so they
 * answer at once, wait for the test or merely leave a note. The module variables below are shared
 * by the mocks and the tests and are filled anew before each test. Data has to be set before the
 * step that reads it, and the clock advanced before the outcome is checked wherever a screen needs
 * time.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { useRealTables, useTables } from '../../config/testing';
import { runAccountChange } from '../../data';
import { log, placeholderSkeleton, type SkeletonData } from '../../engine';
import { type HandClock, headless } from '../../engine/testing';
import { root } from '../../kit';
import { finger } from '../../kit/testing';
import { type Area, type LoginRole, NewLoginRunnerCtrl, NewLoginRunnerData, type Notice } from '../../net';
import { HttpRequest } from '../../net/HttpRequest';
import { PanelManager, SpineResLoad, UIPackages } from '../../ui';
import { PanelAlert } from '../../widgets/dialogs';
import { useScreens } from '../../widgets/testing';
import { registerAccountChange } from '../accountChange';
import { askPlayer } from '../askPlayer';
import { PanelFirstChooseRole } from './PanelFirstChooseRole';
import { PanelLogin } from './PanelLogin';
import { PanelLoginAlert } from './PanelLoginAlert';
import { PanelLoginCode } from './PanelLoginCode';

let time: HandClock;
let data: NewLoginRunnerData;
/**
 * Callbacks of the figures asked for, in the order of the requests; calling one delivers its
 * skeleton, so a test decides who arrives when.
 */
let figures: ((data: SkeletonData) => void)[];
let triggers: string[];
/** Calls of the login server, which answers that all is well. */
let asked: string[];
/**
 * State that the mocked server puts into its replies; a test sets it before the tap that asks.
 */
let loginState: number;

beforeEach(async () => {
  time = headless();
  useRealTables();
  await useScreens('Login', 'FirstChooseRole');
  // The server lists read the singleton on every call, so it is replaced as a whole, and data
  // stays a handle on the same object.
  data = NewLoginRunnerData.instance = new NewLoginRunnerData();
  figures = [];
  triggers = [];
  asked = [];
  loginState = 0;
  // Replies before get returns, with the areas that data holds at that moment: a test that wants
  // the server to send a new list changes data.areas first.
  vi.spyOn(HttpRequest, 'get').mockImplementation((address, onReply) => {
    asked.push(new URL(address, 'http://x').pathname);
    onReply({ error: 0, state: loginState, areas: data.areas } as never);
    return { abort() {} };
  });
  vi.spyOn(SpineResLoad, 'loadSpine').mockImplementation((_folder, _name, done) => void figures.push(done!));
  vi.spyOn(SpineResLoad, 'loadBySpineData').mockImplementation(() => {});
  // Notes the name and does nothing else, so no step of the login follows a tap unless a test
  // supplies its effect.
  vi.spyOn(NewLoginRunnerCtrl, 'trig').mockImplementation((name) => void triggers.push(name));
  vi.spyOn(log, 'warn').mockReturnValue();
});
afterEach(() => {
  // Panels go first, while the mocks and the hand clock are still in place for whatever their
  // disposal sets off.
  PanelManager.disposeAllPanel();
  vi.restoreAllMocks();
  time.restore();
});

/**
 * An open, visible server by default; more is spread last, so it overrides any of these fields.
 */
const area = (id: number, group: string, more: Partial<Area> = {}): Area => ({
  id,
  group,
  name: `${id}区`,
  state: 1,
  isShow: true,
  recommend: false,
  time: id,
  ...more,
});
/**
 * The role's id is ten times its server's, so server 4 holds role 40 and a lookup by the wrong id
 * finds no server in these tests.
 */
const role = (server: number, lastLogin: number): LoginRole => ({ id: server * 10, server, lastLogin });

/** The login screen of an account. */
function open(account: { areas?: Area[]; roles?: LoginRole[]; notice?: Notice; serverState?: number } = {}) {
  // The account is merged over the defaults before the screen is shown. Without a notice given,
  // the login does not yet count as through, which some tests rely on.
  Object.assign(data, { loginCode: 'me', session: 's', areas: [area(1, '甲')], ...account });
  const login = PanelLogin.show();
  time.advance(1000);
  login.newLoginUpdate();
  return login;
}

describe('the list of servers', () => {
  const areas = () => [
    area(1, '甲'),
    area(2, '乙', { isShow: false }),
    area(3, '甲', { isShow: false }),
    area(4, '丙'),
  ];

  // Own servers follow the last login, 100, 70, 50, hence 1, 3, 4, and server 3 appears although
  // it is hidden. The groups leave hidden servers out: newest first gives 4 and then 1, so 丙
  // stands before 甲, and group 乙 is missing altogether.
  test('groups those that are shown, the newest first, after the own ones', () => {
    const login = open({ areas: areas(), roles: [role(4, 50), role(3, 70), role(1, 100)], notice: {} });
    expect(login.listServerGroupName).toEqual(['我的区服', '丙', '甲']);
    const { comChooseServer, comCurrentServer } = login.panel;
    const { listGroup, listServer } = comChooseServer.body;
    const shown = () => listServer.rows().map(({ title }) => title);
    finger.tapOn(comCurrentServer);
    time.advance(300);
    expect(shown()).toEqual(['1区', '3区', '4区']);
    // Row 0 is the player's own servers, so 甲 is row 2; its server 3 is not listed here because it
    // is hidden.
    finger.tapOn(listGroup.childAt(2)!);
    expect(shown()).toEqual(['1区']);
    finger.tapOn(listGroup.childAt(1)!);
    finger.tapOn(listServer.childAt(0)!);
    expect(login.panel.c_serverChoosePanel.page).toBe('hide');
    expect(comCurrentServer.tfCurrentServer.text).toBe('4区');
    // Another update must not put the usual server, which would be 1, back in place of the one the
    // player tapped.
    login.newLoginUpdate();
    expect(data.selectedArea?.id).toBe(4);
  });

  // With roles, the latest login decides: 100 beats 50, so server 1. Server 9 is not in the list,
  // so that case falls back to sorting by recommendation, where 2 comes before the newer 4.
  test.each([
    ['the one played last', [role(4, 50), role(1, 100)], 1],
    ['the recommended one for a new player', [], 2],
    ['the recommended one when the own server is gone', [role(9, 50)], 2],
  ])('proposes %s', (_, roles, chosen) => {
    open({ areas: [area(1, '甲'), area(2, '甲', { recommend: true }), area(4, '丙')], roles });
    expect(data.selectedArea?.id).toBe(chosen);
  });
});

test('the button is there, too, when the login was through before the screen was seen', () => {
  Object.assign(data, { loginCode: 'me', session: 's', areas: [area(1, '甲')], notice: {} });
  const login = PanelLogin.show();
  // The notice is reported before the clock has moved at all, so the screen has to remember it
  // until it is ready.
  login.showNotice();
  time.advance(1000);
  expect(login.panel.c_resLoading.page).toBe('no');
});

test('the button is there as soon as it leads somewhere, and again when the way in was shut', () => {
  const { panel } = open();
  expect(panel.c_resLoading.page).toBe('yes');
  data.notice = {};
  time.advance(1000);
  expect(panel.c_resLoading.page).toBe('no');
  // Applies to the first tap alone and plays a login under way; the second tap gets the plain
  // recording mock again.
  vi.mocked(NewLoginRunnerCtrl.trig).mockImplementationOnce((name) => {
    triggers.push(name);
    data.isLogining = true;
  });
  finger.tapOn(panel.btnEnterGame);
  expect(triggers).toEqual(['LoginServer']);
  time.advance(300);
  expect(panel.c_resLoading.page).toBe('yes');
  expect(panel.tfLoading.text).toContain('1区');
  // Stands for a login that came to nothing: the screen has to notice it by itself as time passes,
  // as nobody calls it here.
  data.isLogining = false;
  time.advance(1000);
  expect(panel.c_resLoading.page).toBe('no');
  finger.tapOn(panel.btnEnterGame);
  expect(triggers).toHaveLength(2);
});

test('the notice opens by itself; that of closed servers stays until they open', () => {
  const notice = { title: '开炉', content: '炉火已旺' };
  const { panel } = open({ areas: [area(1, '甲', { state: 2 })], notice, serverState: 2 });
  const { comCurrentServerState } = panel.comCurrentServer;
  // Closing asks the server for its state, and the advance leaves time for the outcome to show
  // before both pages are read.
  const close = () => {
    finger.tapOn(panel.comNotice.body.btnClose);
    time.advance(1100);
    return [panel.c_notice.page, comCurrentServerState.c_state.page];
  };
  expect(panel.comNotice.body.comContent.tfContent.text).toBe('炉火已旺');
  loginState = 2;
  expect(close()).toEqual(['show', '2']);
  loginState = 0;
  // A new record of the server that is chosen already.
  data.areas = [area(1, '甲')];
  expect(close()).toEqual(['hide', '1']);
  // The first attempt ends with state 2 and asks for nothing more; the second hears 0 and goes on
  // to fetch the areas. Opening the notice sent no request.
  expect(asked).toEqual(['/login', '/login', '/areas']);
});

test('whoever waits for closed servers finds them when they have opened', () => {
  const login = open({ areas: [], notice: { content: '维护' }, serverState: 2 });
  const { tfCurrentServer, comCurrentServerState } = login.panel.comCurrentServer;
  expect([tfCurrentServer.text, comCurrentServerState.visible]).toEqual(['暂无区服', false]);
  data.areas = [area(7, '甲')];
  // The back key acts on the open notice here, not on the login screen, which is still on stage at
  // the end.
  login.onBackKey();
  time.advance(1100);
  expect([tfCurrentServer.text, comCurrentServerState.visible, data.selectedArea?.id]).toEqual(['7区', true, 7]);
  const state = comCurrentServerState.c_state.page;
  // Same id but a new object with another state: the display has to follow the fresh record, not
  // the one kept from the choice.
  data.areas = [{ ...area(7, '甲'), state: 2 }];
  login.newLoginUpdate();
  expect(comCurrentServerState.c_state.page).not.toBe(state);
  expect([login.panel.c_notice.page, login.onStage]).toEqual(['hide', true]);
});

describe('a question', () => {
  // Three texts leave the second button empty: one button, and a tap beside it cancels. A lone
  // dash, also with spaces around it, gives one button as well but makes that tap count for
  // nothing. A real fourth text brings both buttons.
  test.each([
    [['提示', '炉冷了', '重试'], '1', 'no'],
    [['提示', '炉冷了', '重试', ' - '], '1', undefined],
    [['提示', '炉冷了', '重试', '离开'], '2', 'no'],
  ])('%j: a tap beside it', (texts, buttons, answer) => {
    let heard: string | undefined;
    PanelLoginAlert.showWithContents(
      texts,
      () => (heard = 'yes'),
      () => (heard = 'no'),
    );
    time.advance(1000);
    const alert = PanelLoginAlert.instance()!;
    expect(alert.panel.body.c_buttonNum.page).toBe(buttons);
    finger.tap(375, 20);
    // The dialog is gone exactly when an answer was heard, so the undefined of the dash case also
    // means that it is still on stage.
    expect([heard, alert.onStage]).toEqual([answer, !answer]);
  });

  test('stays when the answer to the one before brought it', () => {
    const ask = (text: string, then?: () => void) => PanelLoginAlert.showWithContents(['提示', text, '好'], then);
    // The second question is set while the first one's callback runs. It replaces the stored
    // answers, by which the panel knows not to hide; the second has no callback and simply closes.
    ask('一', () => ask('二'));
    time.advance(1000);
    const alert = PanelLoginAlert.instance()!;
    finger.tapOn(alert.panel.body.btnYes);
    expect([alert.onStage, alert.panel.body.tfContent.text]).toEqual([true, '二']);
    finger.tapOn(alert.panel.body.btnYes);
    expect(alert.onStage).toBe(false);
  });
});

test('an account is named by typing, or by a tap on one that was used before', () => {
  const names: string[] = [];
  const ask = (code: string) => {
    PanelLoginCode.ask({ code, codes: ['b', 'a'], canClose: false }, (name) => names.push(name));
    time.advance(1000);
    return PanelLoginCode.instance()!.panel.body;
  };
  // Two spaces are trimmed to nothing, so saving only shows the hint, and the back key does not
  // help because canClose is false.
  const body = ask('  ');
  finger.tapOn(body.btnSave);
  PanelLoginCode.instance()!.onBackKey();
  expect([names, PanelLoginCode.instance()!.onStage, body.c_missing.page]).toEqual([[], true, 'yes']);
  body.iptCode.text = ' 柳三更 ';
  finger.tapOn(body.btnSave);
  // Asking again reuses the panel with an empty field; row 1 of the codes b and a is a, which is
  // answered without typing.
  finger.tapOn(ask('').listCodes.childAt(1)!);
  expect(names).toEqual(['柳三更', 'a']);
});

test('whoever arrives late joins in, and the one in the light is the one who enters', () => {
  const look = (id: number, type: number, resId: number) => ({ id, group: 1, type, resId, roleName: `${id}` });
  const figure = (id: number | string) => ({
    id,
    h_res: 'x',
    choose_s: [1, 1],
    choose_idle: 'idle',
    choose_stop: 'stop',
  });
  // Looks 1 and 2 share type 3, so the two places go to types 3 and 5. Look 3 names resource 99,
  // which has no row of its own beside the default one.
  useTables({
    CharacterImage: [look(1, 3, 1), look(2, 3, 1), look(3, 5, 99)],
    CharacterRes: [figure('default'), figure(1)],
  });
  const { panel } = PanelFirstChooseRole.show();
  time.advance(1000);
  const clips = () =>
    [panel.comSpineFrame1, panel.comSpineFrame2].map((slot) => slot.comSpineFrame.component.skeleton.animation);
  // Nobody has arrived yet, so this tap must leave the choice at c0; the same tap counts once the
  // second figure is there.
  finger.tapOn(panel.comSpineFrame2);
  expect(panel.c_chooseIdx.page).toBe('c0');
  figures[1](placeholderSkeleton());
  finger.tapOn(panel.comSpineFrame2);
  // The first figure comes after the choice was made and has to take the resting clip, leaving the
  // light to the second.
  figures[0](placeholderSkeleton());
  expect([panel.c_chooseIdx.page, clips()]).toEqual(['c1', ['stop', 'idle']]);
  finger.tapOn(panel.btnStartGame);
  // Once the role is being created, neither a second start nor the way back may set off anything
  // more.
  finger.tapOn(panel.btnStartGame);
  finger.tapOn(panel.btnBack);
  expect([data.newRoleChooseType, triggers]).toEqual(['5', ['CreatRole']]);
});

test('from the choice of a role a way leads back: to the login screen, or else to another account', () => {
  const { panel } = PanelFirstChooseRole.show();
  time.advance(1000);
  finger.tapOn(panel.btnBack);
  expect([triggers, PanelFirstChooseRole.instance()!.onStage]).toEqual([['triggerClearCache'], true]);
  // With a notice the login screen can be returned to: the panel closes, the running login is
  // called off, and no further trigger is sent.
  Object.assign(data, { notice: {}, isLogining: true });
  finger.tapOn(panel.btnBack);
  expect([triggers.length, data.isLogining, PanelFirstChooseRole.instance()!.onStage]).toEqual([1, false, false]);
});

test('who has a role elsewhere gets back to it', () => {
  data.roles = [role(1, 5)];
  const { panel } = PanelFirstChooseRole.show();
  time.advance(1000);
  finger.tapOn(panel.btnBack);
  expect([triggers, PanelFirstChooseRole.instance()!.onStage]).toEqual([['ShowServers'], false]);
});

test('the question that leads back to the login leaves no dark over it', () => {
  vi.spyOn(NewLoginRunnerCtrl, 'runInstance').mockReturnValue();
  registerAccountChange();
  PanelAlert.showWithContents(['提示', '重连超时', '确认']);
  time.advance(1000);
  PanelAlert.dispose();
  // Disposing the alert still leaves one child on the layer, so the zero at the end is owed to the
  // account change and not to the disposal.
  expect(root.tipLayer.childCount).toBe(1);
  runAccountChange(false);
  time.advance(1000);
  expect(root.tipLayer.childCount).toBe(0);
});

test('what ends the game takes the place of an open question, which ends unanswered', () => {
  const [pay, leave] = [vi.fn(), vi.fn()];
  // Without the Login package the question has to appear in PanelAlert, the very dialog that
  // already holds the payment question.
  UIPackages.Login.remove();
  PanelAlert.showWithContents(['提示', '花720元宝？', '确认', '取消'], pay);
  time.advance(1000);
  askPlayer(['提示', '账号已在别处登录', '确认', '取消'], leave);
  const { body } = PanelAlert.instance()!.panel;
  expect(body.tfContent.text).toContain('账号已在别处登录');
  finger.tapOn(body.btnYes);
  time.advance(1000);
  // The tap reaches only the new callback: pay was dropped with its question and is never called.
  expect([pay.mock.calls.length, leave.mock.calls.length, PanelAlert.instance()?.onStage]).toEqual([0, 1, false]);
});
