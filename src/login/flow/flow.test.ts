/*
 * Plays the login from its first step into the game against a local server, with empty screens and
 * a clock moved by hand. Tests start the flow with runInstance, wait for a state with until, and
 * send the player's taps through trig. The panels meet the tests in two shared variables: codes
 * holds the accounts still to be named, question the alert on the screen with its two answers.
 * Faults are set in server.world.trouble, testFiles or the shell, and have to be set before the
 * step that should meet them.
 */
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { fail } from '../../../standin/game';
import { startServer } from '../../../standin/server';
import { areas } from '../../../standin/world';
import { settings } from '../../app';
import { Config } from '../../config';
import { useRealTables } from '../../config/testing';
import { Datas, registerData, runAccountChange } from '../../data';
import { host, hostEvents, httpEvents, storage } from '../../engine';
import { type HandClock, headless, testFiles } from '../../engine/testing';
import { Button, createRoot, ProgressBar, packages } from '../../kit';
import { addPackage } from '../../kit/testing';
import {
  ask,
  GameServerSenderNew,
  GameWebScocket,
  NewLoginRunnerCtrl,
  NewLoginRunnerData,
  netEvents,
  registerNet,
} from '../../net';
import { startSdk } from '../../platform/shell';
import { FakeShell } from '../../platform/shell/FakeShell';
import { BasePanel, PanelEvents, PanelManager, PanelNames, registerPanels } from '../../ui';
import { registerLogin } from '..';

let time: HandClock;
let server: Awaited<ReturnType<typeof startServer>>;
/**
 * The same object as NewLoginRunnerData.instance, so tests read the flow's progress from it and
 * may also change its choices.
 */
let data: NewLoginRunnerData;
/** The question on the screen. */
let question: { text: string; yes: () => void; no: () => void } | undefined;

class Fake extends BasePanel {
  protected override doShowAnimation() {}
}

class PanelLogin extends Fake {
  static override readonly PanelKey = PanelNames.PanelLogin;
  protected override onInit() {
    super.onInit();
    // The views made by addScreens are empty, so the parts that a login screen needs are put on by
    // hand.
    Object.assign(this.panel, {
      barPreEnterMain: new ProgressBar(),
      btnEnterGame: new Button(),
      c_turnAni_to_start() {},
    });
  }
  showNotice = vi.fn();
  newLoginUpdate() {
    // A server that is chosen already stays. Otherwise the server of the first role wins, and a
    // player without roles gets the one from getTuiJianServer.
    data.selectedArea ??= data.areas.find(({ id }) => id === data.roles[0]?.server) ?? data.getTuiJianServer();
  }
}

class PanelLoginAlert extends Fake {
  static override readonly PanelKey = PanelNames.PanelLoginAlert;
  setData([, text]: string[], yes: () => void, no: () => void) {
    // The answer runs while the alert is still open; hiding it afterwards leads to onHide, which
    // clears the question.
    const close = (answer: () => void) => () => {
      answer();
      this.hide();
    };
    question = { text, yes: close(yes), no: close(no) };
  }
  /**
   * Clears the question also when the flow takes the alert down by itself. Tests that expect
   * undefined without having answered rely on this.
   */
  protected override onHide() {
    super.onHide();
    question = undefined;
  }
}

/**
 * Fills the same question as its parent, so a test need not know which of the two alerts was used.
 * The cast lets the key differ from the inherited one.
 */
class PanelAlert extends PanelLoginAlert {
  static override readonly PanelKey = PanelNames.PanelAlert as never;
}

/** Names the accounts of the list, one after the other. */
let codes: string[];
class PanelLoginCode extends Fake {
  static override readonly PanelKey = PanelNames.PanelLoginCode;
  /**
   * Each opening uses up one code. With the list empty, done is not called, as if the player had
   * closed the dialog without naming anybody. The panel hides first because done may lead the flow
   * on at once.
   */
  setData(_: object, done: (code: string) => void) {
    this.hide();
    const code = codes.shift();
    if (code) done(code);
  }
}

/**
 * Chooses nothing itself: tests send CreatRole or ShowServers in its place.
 */
class PanelFirstChooseRole extends Fake {
  static override readonly PanelKey = PanelNames.PanelFirstChooseRole;
}

class PanelMain extends Fake {
  static override readonly PanelKey = PanelNames.PanelMain;
  loadedAnis = 2;
}

class PanelLoading extends Fake {
  static override readonly PanelKey = PanelNames.PanelLoading;
  override isTip = true;
  setData() {}
  startTickTm() {}
}

/** An empty view for each screen, as a package that the flow loads. */
function addScreens(bundle: string, name: string, screens: string[]) {
  addPackage(name, Object.fromEntries(screens.map((screen) => [screen, { width: 750, height: 1334 }])));
  const index = `bundles/${bundle}/index.json`;
  // Extends the index instead of replacing it, since one bundle may hold several packages: after
  // Main and Common, that of fgui has an entry for both.
  testFiles.set(index, Object.assign(testFiles.get(index) ?? {}, { [name]: { package: `${name}.json` } }));
  testFiles.set(`bundles/${bundle}/${name}.json`, packages.get(name));
  // Takes the package out of the loaded ones again, so that the flow has to get it from the
  // bundle.
  packages.remove(name);
}

beforeAll(() => {
  registerData();
  registerNet();
  registerLogin();
  registerPanels({ PanelLogin, PanelLoginAlert, PanelAlert, PanelLoading });
  registerPanels({ PanelLoginCode, PanelFirstChooseRole, PanelMain });
});

beforeEach(async () => {
  // Keeps the expected complaints out of the test output; restoreAllMocks gives the console back.
  for (const kind of ['info', 'warn', 'error'] as const) vi.spyOn(console, kind).mockImplementation(() => {});
  time = headless(Date.now());
  createRoot();
  // Panels left by the test before would otherwise still be found by getPanel.
  PanelManager.panelList = [];
  useRealTables();
  addScreens('fguiFirstLogin', 'Login', ['PanelLogin', 'PanelLoginAlert', 'PanelLoginCode']);
  addScreens('fguiFirstChooseRole', 'FirstChooseRole', ['PanelFirstChooseRole']);
  addScreens('fgui', 'Main', ['PanelMain']);
  addScreens('fgui', 'Common', ['PanelAlert', 'PanelLoading']);
  server = await startServer({ seed: 1 });
  settings.loginRoot = server.address;
  // A new object for the flow and the tests together; assigning just one of the two would let them
  // look at different logins.
  data = NewLoginRunnerData.instance = new NewLoginRunnerData();
  question = undefined;
  codes = [];
});

afterEach(async () => {
  // The flow and its line end before the server does, so that closing the server is not met as one
  // more outage.
  NewLoginRunnerCtrl.instance.break();
  GameServerSenderNew.disconnectGameServer();
  // The count is static, and tests compare it with exact numbers such as 1 and 2.
  GameWebScocket.connectedCount = 0;
  await server.close();
  time.restore();
  vi.restoreAllMocks();
});

/** Lets the network work and time pass until something has happened. */
async function until(what: () => unknown, seconds = 180) {
  // A turn is 50 ms on the client's clock, so 20 turns make a second and the default of 180 s
  // makes 3600 turns. The condition is checked before time moves, so one that holds already costs
  // no time.
  for (let i = 0; i < seconds * 20; i++) {
    if (what()) return;
    // A real pause, in which the server and the sockets get their turn; moving the clock alone
    // would not let them work.
    await new Promise((resolve) => setTimeout(resolve, 1));
    time.advance(50);
  }
  // The text of the condition and the open question tell where the flow got stuck.
  throw new Error(`Nothing like this in ${seconds} s: ${what}, but "${question?.text}"`);
}

/**
 * Lets the time run out on a condition that cannot come true, and swallows the error of until. It
 * serves to show that nothing more happens.
 */
const pass = (seconds: number) => until(() => false, seconds).catch(() => {});

/**
 * Gives back a function, ready for until. Its result is undefined, not false, where the panel does
 * not exist.
 */
const onStage = (key: keyof typeof PanelNames) => () => PanelManager.getPanel(key)?.onStage;
/** The login screen waits for the player. */
const isAtTheDoor = () => data.resLoaded && data.notice && onStage('PanelLogin')();
/**
 * Exactly one line must be open, so a second connection left over from a repeated tap or an old
 * account keeps this from becoming true.
 */
const isInGame = () => onStage('PanelMain')() && !onStage('PanelLogin')() && server.lines === 1;

/** Up to the choice of a look. */
async function comeAsNew(code: string) {
  codes = [code];
  NewLoginRunnerCtrl.runInstance();
  await until(isAtTheDoor);
  NewLoginRunnerCtrl.trig('LoginServer');
  await until(onStage('PanelFirstChooseRole'));
}

/**
 * Needs an account that has a role already; a new one would stop at the choice of a look, and the
 * wait would fail.
 */
async function enter(code = 'rich') {
  codes = [code];
  NewLoginRunnerCtrl.runInstance();
  await until(isAtTheDoor);
  NewLoginRunnerCtrl.trig('LoginServer');
  await until(isInGame);
}

describe('Into the game', () => {
  test('a new player chooses a server and a look; a comma in the name of the account is no comma', async () => {
    await comeAsNew('new,comer');
    data.newRoleChooseType = '2';
    const asked = vi.fn();
    // The hook notes the call and returns undefined, which leaves the answer to the server. A
    // delay of 10 ms there is 500 ms on the client's clock, enough room for more taps.
    server.world.trouble = { delay: 10, login: (call) => void asked(call) };
    // Who is impatient taps again, also while the role is on its way in.
    NewLoginRunnerCtrl.trig('CreatRole');
    NewLoginRunnerCtrl.trig('CreatRole');
    await until(() => data.useRole);
    NewLoginRunnerCtrl.trig('CreatRole');
    await until(isInGame);
    // Four taps and two steps, yet one call of each kind: the repeated CreatRole must not make a
    // second role or a second entry.
    expect([asked.mock.calls.flat(), question]).toEqual([['/newrole', '/userole'], undefined]);
    expect(Datas.roleBase.lsid).toBe(areas[0].id);
    expect(storage.get('cacheLoginCodeList')).toBe('new_comer');
    // The screens and their package may go a little after the game has appeared, so this is waited
    // for.
    await until(() => !PanelManager.getPanel('PanelFirstChooseRole') && !packages.get('Login'));
  });

  test('a returning player is not asked for anything, and a second tap changes nothing', async () => {
    // The latest code stands last, so 'rich' is logged in and 'old' passed over, without opening
    // the code panel.
    storage.set('cacheLoginCodeList', 'old,rich');
    NewLoginRunnerCtrl.runInstance();
    await until(isAtTheDoor);
    expect(PanelManager.getPanel('PanelLoginCode')).toBeNull();
    for (let tap = 0; tap < 3; tap++) NewLoginRunnerCtrl.trig('LoginServer');
    await until(isInGame);
    expect([server.world.players.size, GameWebScocket.connectedCount]).toEqual([1, 1]);
  });

  test.each([6, 15])('answers may take %i seconds each, on the way in and back', async (seconds) => {
    // For each ms of the server the client's clock goes on by 50.
    server.world.trouble.delay = (seconds * 1000) / 50;
    // PanelAlert inherits setData, so this one spy counts the questions of both alerts.
    const asked = vi.spyOn(PanelLoginAlert.prototype, 'setData');
    await enter();
    server.drop();
    // The loss has to be noticed first; otherwise the next wait would be content with the old
    // connection.
    await until(() => !GameServerSenderNew.isInGame);
    await until(() => GameServerSenderNew.isInGame);
    const { connectedCount } = GameWebScocket;
    // Two connections in all, the first and the one after the drop. At 6 s no question may have
    // appeared, so the count must be 0; at 15 s both sides read true and questions are allowed.
    expect([connectedCount, server.lines, seconds > 6 || asked.mock.calls.length]).toEqual([2, 1, seconds > 6 || 0]);
  });

  test('who comes back after a long time is led to the newest server, and finds his old role behind it', async () => {
    await enter();
    const player = [...server.world.players.values()][0];
    // Sixty days back, counted in seconds.
    player.lastLogin -= 60 * 86400;
    const open = [{ ...areas[0], id: 7, state: 1 }, areas[0]];
    // A hook that returns something replaces the server's answer; undefined lets the call through.
    // Here just the list of servers is changed, with the new one ahead of his own.
    server.world.trouble.login = (call) => (call === '/areas' ? { error: 0, areas: open } : undefined);
    runAccountChange(true);
    await until(onStage('PanelFirstChooseRole'));
    NewLoginRunnerCtrl.trig('ShowServers');
    PanelManager.getPanel('PanelFirstChooseRole')!.hide();
    await until(isAtTheDoor);
    // The choice must have come to the server of his old role, not stayed on 7.
    expect([data.selectedArea?.id, onStage('PanelFirstChooseRole')()]).toEqual([areas[0].id, false]);
    NewLoginRunnerCtrl.trig('LoginServer');
    await until(isInGame);
  });

  test('a new player need not choose while there is room on the newest server', async () => {
    server.world.trouble.login = (call) =>
      call === '/areas' ? { error: 0, areas: [{ ...areas[0], state: 1 }] } : undefined;
    codes = ['early'];
    NewLoginRunnerCtrl.runInstance();
    // No LoginServer is sent: the flow has to open the choice of a look by itself.
    await until(onStage('PanelFirstChooseRole'));
  });
});

describe('In an application', () => {
  const outside = globalThis as { nativeShell?: FakeShell; BSDK?: object };
  let shell: FakeShell;

  beforeEach(() => {
    shell = outside.nativeShell = new FakeShell();
    host.pretend();
    startSdk();
    // The outer beforeEach has run by now, so the server has its address.
    settings.testLoginRoot = server.address;
  });
  afterEach(() => {
    // The shell hangs on the global object and would otherwise reach the tests outside this group.
    delete outside.nativeShell;
    delete outside.BSDK;
    hostEvents.clear('error');
    httpEvents.clear();
  });

  test('the platform names the player, and another one when he wants', async () => {
    NewLoginRunnerCtrl.runInstance();
    await until(isAtTheDoor);
    // Hd_GetLoginCode takes sign as the code and encryptCombUser as the password, and turns the
    // timestamp into a string. No code panel has a part in this, as codes is empty.
    expect([data.loginCode, data.loginPsw, data.loginExtras]).toEqual(['rich', 'user+1', { timestamp: '1700000000' }]);

    // The platform may fail to forget him.
    shell.answers['user-logout'] = undefined;
    shell.answers.user_login_show_dialog = { sign: 'rich2', encryptCombUser: 'user+2', timestamp: 1700000001 };
    NewLoginRunnerCtrl.trig('triggerClearCache');
    await until(() => data.loginCode === 'rich2' && isAtTheDoor());
    NewLoginRunnerCtrl.trig('LoginServer');
    await until(isInGame);
    expect(question).toBeUndefined();
  });

  test('who changes the account while the old one is looked up comes in with the new one', async () => {
    shell.delay = 30;
    shell.answers['user-logout'] = undefined;
    NewLoginRunnerCtrl.runInstance();
    // The change has to fall between the shell's hearing of the first request and the end of that
    // login, hence the delay.
    await until(() => shell.heard.at(-1)?.action === 'user-tokenlogin');
    NewLoginRunnerCtrl.trig('triggerClearCache');
    await until(() => data.loginCode === 'rich2' && isAtTheDoor());
  });

  test('nobody waits for a shell without a word, and it is asked on', async () => {
    const { answers } = shell;
    shell.answers = {};
    NewLoginRunnerCtrl.runInstance();
    // Hd_GetLoginCode waits 15 000 ms for the platform before it asks, well within the 180 s of
    // this wait.
    await until(() => question);
    expect(question!.text).toContain('平台登录没有回应');
    shell.answers = answers;
    // Nobody taps yes here: the login that arrives at last is enough to take the question down.
    await until(isAtTheDoor);
    expect(question).toBeUndefined();
  });
});

describe('Every failure is told, and leads on', () => {
  // Returns a function because the table below is built before beforeEach has started a server. A
  // number becomes the status of the answer, as 503 does below; an object or a string becomes its
  // content.
  const answer = (wanted: string, reply: object | string | number) => () => {
    server.world.trouble.login = (call) => (call === wanted ? reply : undefined);
  };
  const missing = (bundle: string, path: string, kind: string) => () => {
    // Replaces the whole index with one entry that points to late.json, a file that does not exist
    // until the test supplies it.
    testFiles.set(`bundles/${bundle}/index.json`, { [path]: { [kind]: 'late.json' } });
  };

  // Each row has a name, a way to break something, and a piece of the text that the player must
  // then read.
  test.each([
    ['the login server is down', () => Object.assign(settings, { loginRoot: 'http://localhost:9' }), '没有回应'],
    ['it is being restarted', answer('/login', 503), '暂时不能登录(503)'],
    ['it answers what nobody can read', answer('/login', 'hello'), '无法识别'],
    ['it answers nonsense', answer('/login', []), '无法识别'],
    ['the player is banned', answer('/login', { error: 1012 }), '封号'],
    ['the account cannot be made', answer('/register', { error: 1011 }), '注册名字过短'],
    ['there are no servers', answer('/areas', { error: 0, areas: null }), '没有可进入的服务器'],
    ['the list of servers is refused', answer('/areas', { error: 300 }), '服务器出了点岔子'],
    ['the session has expired', answer('/areas', { error: 1001 }), '登录已过期'],
    ['the screens are missing', missing('fgui', 'Main', 'package'), '资源加载失败'],
    ['the fonts are missing', missing('font', 'fonts', 'json'), '字体加载失败'],
  ])('%s', async (_, breakIt, text) => {
    breakIt();
    codes = ['rich'];
    NewLoginRunnerCtrl.runInstance();
    await until(() => question);
    expect(question!.text).toContain(text);

    // Everything is repaired, whichever row broke it, and before yes is tapped, because the tap
    // starts the next attempt.
    server.world.trouble = {};
    settings.loginRoot = server.address;
    // The index still points to late.json, so the content is put there: the package of Main for
    // the screens, an empty list for the fonts.
    testFiles.set('bundles/fgui/late.json', testFiles.get('bundles/fgui/Main.json')).set('bundles/font/late.json', []);
    question!.yes();
    await until(isAtTheDoor);
    expect(question).toBeUndefined();
  });

  test('a slow login server is waited for, and the question leaves by itself', async () => {
    server.world.trouble.login = () => 503;
    codes = ['rich'];
    NewLoginRunnerCtrl.runInstance();
    await until(() => question);
    // The question stays unanswered: the flow keeps trying behind it, and a good answer takes it
    // down.
    server.world.trouble = {};
    await until(isAtTheDoor);
    expect(question).toBeUndefined();
  });

  test('without an answer about the notice the login goes on', async () => {
    answer('/getNotice', 500)();
    codes = ['rich'];
    NewLoginRunnerCtrl.runInstance();
    // Being at the door requires data.notice, so the flow must fill it in even when the server
    // fails to deliver one.
    await until(isAtTheDoor);
  });

  test.each([
    ['/newrole', { error: 1018 }, '这个形象不能选'],
    ['/userole', { error: 1007 }, '区服没有找到'],
  ])('a refused entry (%s) leads back to the login', async (call, reply, text) => {
    answer(call, reply)();
    // The fault is in place already, but neither call is made before CreatRole, so the way up to
    // the choice of a look is undisturbed.
    await comeAsNew('fresh');
    NewLoginRunnerCtrl.trig('CreatRole');
    await until(() => question);
    expect(question!.text).toContain(text);
    server.world.trouble = {};
    question!.yes();
    // The notice of the first attempt would satisfy isAtTheDoor at once, so the test first waits
    // until starting over has cleared it.
    await until(() => !data.notice);
    await until(isAtTheDoor);
    NewLoginRunnerCtrl.trig('LoginServer');
    // Where only the entry was refused, the role is there by now.
    await until(call === '/newrole' ? onStage('PanelFirstChooseRole') : isInGame);
  });

  /** The first attempt works, but no answer comes until the player wants it tried again. */
  function loseAnswers(wanted: string, second?: object) {
    // The object is kept for the later change of its hook, so a test must not replace
    // server.world.trouble before it has called the returned function.
    const { trouble } = server.world;
    let calls = 0;
    trouble.login = (call, query) => {
      // The count rises just for the wanted call. The first makes it 1 and goes on below; the
      // request sent from there makes it 2 and is let through to the server; from 3 on, retries
      // get 504.
      if (call !== wanted || ++calls === 2) return undefined;
      // Repeats the request on the side, so that the server really does the work while the client
      // gets the 504.
      if (calls === 1) fetch(`${server.address}${call}?${query}`);
      return 504;
    };
    return async () => {
      await until(() => question);
      // After the question the call gets the reply in second, or the server's own answer where
      // none was given.
      trouble.login = (call) => (call === wanted ? second : undefined);
      question!.yes();
    };
  }

  test('an account whose answer was lost is logged in', async () => {
    // The account exists by now, so the repeated /register is refused, and the flow must get to
    // the door in spite of it.
    const tryAgain = loseAnswers('/register', { error: 1002 });
    codes = ['fresh'];
    NewLoginRunnerCtrl.runInstance();
    await tryAgain();
    await until(isAtTheDoor);
  });

  test('a role whose answer was lost is found again', async () => {
    await comeAsNew('fresh');
    const tryAgain = loseAnswers('/newrole');
    NewLoginRunnerCtrl.trig('CreatRole');
    await tryAgain();
    await until(isInGame);
    // One player means that the repeated /newrole found the role of the first attempt and did not
    // add another.
    expect([server.world.players.size, data.isNewRole]).toEqual([1, true]);
  });
});

describe('Another account', () => {
  test('comes from the game, with nothing left of the first', async () => {
    await enter('rich1');
    const first = Datas.roleBase.id;
    runAccountChange(true);
    // Checked without waiting: the game's main screen must be gone as soon as runAccountChange
    // returns.
    expect([PanelManager.getPanel(PanelNames.PanelMain), server.world.players.size]).toEqual([null, 1]);
    // The first account comes back from the stored list; a name is needed again only for the
    // change that follows.
    await until(isAtTheDoor);
    codes = ['rich2'];
    NewLoginRunnerCtrl.trig('triggerClearCache');
    await until(() => data.loginCode === 'rich2' && isAtTheDoor());
    NewLoginRunnerCtrl.trig('LoginServer');
    await until(isInGame);
    expect(Datas.roleBase.id).not.toBe(first);
    expect(storage.get('cacheLoginCodeList')).toBe('rich1,rich2');
  });

  test('is not overtaken by late answers to the old one', async () => {
    codes = ['rich1'];
    NewLoginRunnerCtrl.runInstance();
    await until(isAtTheDoor);
    let asked = '';
    const login = (call: string) => {
      asked = call;
      return undefined;
    };
    server.world.trouble = { delay: 30, login };
    NewLoginRunnerCtrl.trig('LoginServer');
    // The server has heard the request, but its answer is still on the way when the account
    // changes.
    await until(() => asked === '/userole');
    codes = ['rich2'];
    NewLoginRunnerCtrl.trig('triggerClearCache');
    await until(() => data.loginCode === 'rich2' && isAtTheDoor());
    // A late answer taken for the new account would have set loginServer and opened a line.
    expect([server.lines, data.loginServer]).toEqual([0, undefined]);
  });

  test('may come while the first is on its way in', async () => {
    codes = ['rich1'];
    NewLoginRunnerCtrl.runInstance();
    await until(isAtTheDoor);
    NewLoginRunnerCtrl.trig('LoginServer');
    await until(() => data.loginServer);
    codes = ['rich2'];
    NewLoginRunnerCtrl.trig('triggerClearCache');
    // Holds at once: the code panel names rich2 while it opens, and as loginServer is set, the
    // change goes through runAccountChange instead of the shorter way.
    expect(data.loginServer).toBeUndefined();
    await until(() => data.loginCode === 'rich2' && isAtTheDoor());
    expect([server.lines, onStage('PanelMain')()]).toEqual([0, undefined]);
  });

  test('that nobody names leaves the entry under way alone: one server at a time', async () => {
    await enter('rich1');
    const [{ account }] = [...server.world.players.values()];
    // Makes a second role for the same account behind the flow's back; the restart below lets the
    // flow read the list of roles anew.
    await fetch(`${server.address}/newrole?session=${account.session}&server=${areas[1].id}&skin=1`);
    runAccountChange(true);
    await until(isAtTheDoor);
    const [first, second] = data.roles.map((role) => areas.find(({ id }) => id === role.server)!);
    data.selectedArea = first;
    server.world.trouble.delay = 30;
    NewLoginRunnerCtrl.trig('LoginServer');
    await until(() => data.useRole);
    // The list of codes is used up, so the panel closes without a name and the entry under way
    // must go on.
    NewLoginRunnerCtrl.trig('triggerClearCache');
    data.selectedArea = second;
    NewLoginRunnerCtrl.trig('LoginServer');
    await until(isInGame);
    // The second LoginServer came while the first role was on its way, so the later choice of a
    // server has no effect.
    expect([data.useRole!.server, Datas.roleBase.lsid]).toEqual([first.id, first.id]);
  });

  test('may come before the tables have', async () => {
    const tables = Config.Data;
    Config.Data = undefined as never;
    // The mock loads nothing but keeps the callback, so the test decides when the tables arrive.
    const load = vi.spyOn(Config, 'loadFromResource').mockReturnValue();
    storage.set('cacheLoginCodeList', 'rich1');
    NewLoginRunnerCtrl.runInstance();
    await until(() => load.mock.calls.length);
    codes = ['rich2'];
    NewLoginRunnerCtrl.trig('triggerClearCache');
    // Gives the flow a second in which to go wrong with the new code while the tables are not
    // there.
    time.advance(1000);
    Config.Data = tables;
    // The tables are back in place before the loader reports them, as the flow reads them from
    // here on.
    load.mock.lastCall![0]();
    await until(isAtTheDoor);
    expect(data.loginCode).toBe('rich2');
  });

  test('must be named when the old one is closed', async () => {
    server.world.trouble.login = (call) => (call === '/login' ? { error: 0, session: 's', closed: true } : undefined);
    codes = ['gone'];
    NewLoginRunnerCtrl.runInstance();
    await until(() => question);
    server.world.trouble = {};
    const asked = vi.spyOn(PanelLoginCode.prototype, 'setData');
    // Has to be set before yes, which leads to the code panel.
    codes = ['rich'];
    question!.yes();
    await until(isAtTheDoor);
    // Without a session there is no old account to go on with, so the dialog may not be closed
    // unanswered.
    expect(asked.mock.lastCall![0]).toMatchObject({ canClose: false });
  });

  test('that nobody names leaves everything as it was', async () => {
    codes = ['rich'];
    NewLoginRunnerCtrl.runInstance();
    // The change comes in the middle of the login, with a session but not yet at the door.
    await until(() => data.session);
    NewLoginRunnerCtrl.trig('triggerClearCache');
    await until(isAtTheDoor);
    expect(data.loginCode).toBe('rich');
  });
});

test('who waits a minute for another account may start anew', async () => {
  await enter();
  server.world.trouble.login = () => 500;
  runAccountChange(true);
  // The first text of the entry is skipped; the second is what the question shows.
  const [, offer] = Config.Data.Lang.changeAccountTimeout;
  // Also acts: it confirms the alerts about the 500 on the way, since they would keep the offer
  // from being seen.
  const isOffered = () => {
    // One question after the other.
    if (question?.text.includes('(500)')) question.yes();
    return question?.text === offer;
  };
  // A minute until the offer, and ten seconds to spare.
  await until(isOffered, 70);
  // Or wait on, and be asked again with the next change.
  question!.no();
  runAccountChange(true);
  await until(isOffered, 70);
  // A list of servers ends the wait, and takes the offer back.
  server.world.trouble = {};
  await until(isAtTheDoor);
  expect(question).toBeUndefined();
  runAccountChange(true);
  await until(isAtTheDoor);
  // Longer than the minute, so an offer that was not called off would have shown by now.
  await pass(65);
  expect(question).toBeUndefined();
});

describe('A lost connection', () => {
  test('comes back by itself, with the same role', async () => {
    await enter();
    server.drop();
    await until(() => !GameServerSenderNew.gameWs?.isConnected);
    // Hd_NewReconnect takes a start time below 1 for the beginning of an outage, so a negative one
    // means that the last is over.
    await until(() => server.lines === 1 && data.reconnectStartTm < 0);
    expect([GameWebScocket.connectedCount, question]).toEqual([2, undefined]);
  });

  describe('with a question', () => {
    let asked: number;
    // Counts before answering, as the answer throws; asked thus tells how often the question
    // reached the server.
    const answerMail = (answer: () => never) => {
      asked = 0;
      server.world.handlers.mailList = () => {
        asked++;
        return answer();
      };
    };
    const hangUp = () => {
      server.drop();
      throw new Error('gone');
    };

    test('at which the server hangs up is asked twice', async () => {
      await enter();
      answerMail(hangUp);
      const answer = ask('mailList');
      await until(() => asked === 2);
      expect(await answer).toBeUndefined();
      await until(() => GameServerSenderNew.isInGame);
      // Time for a third attempt, which must not come.
      await pass(30);
      expect([asked, server.lines, question]).toEqual([2, 1, undefined]);
    });

    test('that home asks each time, and at which the server hangs up, ends at the login', async () => {
      await enter();
      answerMail(hangUp);
      const askHome = () => GameServerSenderNew.mailList();
      // Asks again whenever login data arrives, so each new line meets the question at which the
      // server hangs up.
      netEvents.on('loginData', askHome);
      server.drop();
      await until(() => question, 60);
      // Taken off before the answer, or the login that follows would ask the same again.
      netEvents.off('loginData', askHome);
      // Comes from Hd_NewReconnect, which gives up after more than 3 attempts and at least 10
      // seconds.
      expect(question!.text).toBe('重连超时');
      question!.yes();
      await until(isAtTheDoor);
    });

    test('that does not reach its server takes another line once, and is refused there', async () => {
      await enter();
      answerMail(() => fail('ErrServerNotFound'));
      const askHome = () => GameServerSenderNew.mailList();
      netEvents.on('loginData', askHome);
      // The listener was set after the entry, so nothing has been asked yet and the first line
      // stays as it is.
      await pass(40);
      expect(await ask('mailList')).toBeUndefined();
      await until(() => asked === 2 && server.lines === 1);
      await pass(40);
      netEvents.off('loginData', askHome);
      // Two questions on two lines and then a message: the second refusal must not lead to a third
      // line.
      expect([asked, GameWebScocket.connectedCount, question?.text]).toEqual([2, 2, '当前服务器繁忙，请稍后尝试']);
      question!.yes();
      await pass(1);
    });
  });

  test.each(['refuse', 'hangUp', 'silent'] as const)('that stays away (%s) ends at the login', async (trouble) => {
    await enter();
    server.world.trouble[trouble] = true;
    server.drop();
    await until(() => question, 120);
    expect(question!.text).toBe('重连超时');
    // The result of a fight may come after it.
    PanelManager.getPanel('PanelMain')!.setToTop();
    PanelEvents.emitPanelOpen('PanelMain');
    // The pattern fits both alerts. The question must stay on top, or the player could not get
    // back to the login.
    expect(PanelManager.getTopPanelKey()).toMatch(/Alert$/);
    server.world.trouble = {};
    question!.yes();
    await until(isAtTheDoor);
  });
});
