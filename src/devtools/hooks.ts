/*
 * Builds the set of functions and game objects that a developer can use from the browser's
 * console, and puts it on `globalThis`. `hooks` holds the functions, which look up config, send
 * commands that help a player on, drive guides, fights and screens, or start the account tools.
 * `stores` hands out data and managers as they are. `publish` places both first and then adds a
 * getter for each screen whose name is still free. It also keeps the battle shown last, which
 * `replayFight` depends on.
 */
import { App, calls, LongTools } from '../app';
import { Config } from '../config';
import {
  Count,
  DataGuide,
  DataLocal,
  DataLocalDay,
  DataLocalGlobal,
  Datas,
  DatasActivity,
  DatasTask,
  PayTools,
  runAccountChange,
  ServerTime,
} from '../data';
import { bundles, host, log, pageParameters, random, timer, tween } from '../engine';
import { FightRunnerCtrl } from '../features/fight/FightRunnerCtrl';
import { FightRunnerData } from '../features/fight/FightRunnerData';
import { ComFightRole } from '../features/fight/stage/ComFightRole';
import { GuideDoHandler } from '../features/guide/GuideDoHandler';
import { GuideHandlerData } from '../features/guide/GuideHandlerData';
import { PanelMainIns } from '../features/main/home/PanelMainIns';
import { TriggerActivityHandler } from '../features/shop/offers';
import { Purchase } from '../features/shop/Purchase';
import { fight } from '../features/stage/Hd_ServerMsgListenerFight';
import { Component, packages, playOnce, root } from '../kit';
import { GameServerSenderNew, NewLoginRunnerCtrl, NewLoginRunnerData, NewLoginRunnerTrigNames } from '../net';
import { type BattleResultDTO, ProtoData } from '../proto';
import {
  madePanel,
  openPanel,
  PanelEvents,
  type PanelKey,
  PanelManager,
  PanelNames,
  SpineData,
  SpineResLoad,
  shownPanel,
  UIPackages,
} from '../ui';
import { DataChat } from '../widgets/chat/DataChat';
import { ComTipsCtrl } from '../widgets/dialogs';
import { measureDots } from '../widgets/homeDot';
import { PanelAni } from '../widgets/spine/PanelAni';
import { autoFight } from './autoFight';
import { addItem, kungfuLevelUpAll, setGuide, to25, to70 } from './boost';
import { PlatformWebMakeAccount } from './PlatformWebMakeAccount';
import { PlatformWebToolCuzhi } from './PlatformWebToolCuzhi';
import { TestFight } from './TestFight';
import { startTraceMemory } from './traceMemory';

/** The battle that was shown last. */
let lastFight: BattleResultDTO | null | undefined;

/** The result brings nothing; the number chooses the colours. */
const showFight = (battle: BattleResultDTO, colours = 0) => fight(battle, { id: colours, levelReward: [] }, () => {});

/**
 * Walks depth first, each parent before its children. Children that are not components are left
 * out, and an early stop by the caller saves the rest of the walk.
 */
function* componentsIn(parent: Component): Generator<Component> {
  yield parent;
  for (const child of parent.children) if (child instanceof Component) yield* componentsIn(child);
}

/** Gives back what a screen of this key and these packages hold. */
function forget(key: PanelKey, names: readonly (keyof typeof UIPackages)[]) {
  PanelManager.disposePanelByKey(key);
  for (const name of names) UIPackages[name].remove();
  SpineResLoad.releaseAll();
}

/** What a developer can call from the browser's console. */
const hooks = {
  // Looking things up
  getLang: (key: string) => log.info((Config.Data.Lang as unknown as Record<string, unknown>)[key]),
  itemInfo: (id: number) => log.info(Config.getItem(id)),

  // Getting on
  addItem(name: string, count = 0) {
    // The name must match exactly, and the first row with it wins. Without a count nothing is
    // sent, so the call serves to look up a row and its id.
    const item = Config.Data.Item.find((row) => row.name === name);
    if (item && count) addItem(item.id, count);
    return item;
  },
  setGuideStep: setGuide,
  /** Starts a row of `GuideList`, whatever its conditions. */
  runGuide(id: number) {
    const guide = Config.getGuideList(id);
    if (!guide) return log.warn('没有这条引导:', id);
    log.info('运行引导:', guide);
    GuideDoHandler.run(guide);
  },
  /** "level:3;inPanel:PanelMain" tells of each condition whether it holds. */
  testGuideLimit(text: string) {
    // Each part is checked alone: "level:3" becomes `[['and'], ['level', '3']]`. Values stay
    // strings.
    for (const part of text.split(';'))
      log.info(part, GuideHandlerData.instance.isGuideFit([['and'], part.split(':')]));
  },
  /** Moves and scales the arrow of the running guide, to find the offset for its row. */
  offSet(dx = 0, dy = 0, sx = 1, sy = 1) {
    // Without a running guide on screen there is no arrow, and the call does nothing.
    const arrow = shownPanel('PanelGuideClick');
    if (arrow) arrow.offset = [dx, dy, sx, sy];
  },
  setWh(width: number, height: number) {
    const arrow = shownPanel('PanelGuideClick');
    if (arrow) arrow.size = [width, height];
  },
  to25,
  to70,
  kungfuLevelUpAll,
  triggerPaymentEvent(id: number) {
    const offer = Config.getTriggerActivity(id);
    if (offer) TriggerActivityHandler.triggerActivity(offer);
    else log.warn('触发失败，活动不存在', id);
  },

  // Fights
  autoFight,
  testFight: TestFight.run,
  stopTestFight: TestFight.stop,
  // Takes a battle as JSON text; text that cannot be parsed throws into the console.
  playFight: (json: string) => showFight(JSON.parse(json)),
  // Does nothing before a first battle has been shown. The number runs from 1 to 9: a random 0.5
  // gives 1 + 4 = 5. `playFight` stays with 0.
  replayFight: () => lastFight && showFight(lastFight, 1 + Math.floor(9 * random())),

  // Home
  stopExercise: () => PanelMainIns.role?.stopAllAction(),
  shake() {
    const home = madePanel('PanelMain');
    // Whole pixels from -5 to 5: a random 0.72 gives 7 - 5 = 2.
    const offset = () => Math.round(random() * 10) - 5;
    for (let step = 0; step < 10; step++) timer.once(30 * step, () => home?.setXY(offset(), offset()));
    // The ten steps run from 0 to 270 ms; this one comes after them and puts the screen back in
    // its place.
    timer.once(300, () => home?.setXY(0, 0));
  },
  openAllEquipBox() {
    const forge = madePanel('PanelForgeEquip');
    // An equipment box can sit at any depth, so the whole tree is searched. Components without a
    // `c_box` controller give nothing to set and are skipped below.
    const boxes = forge ? [...componentsIn(forge.panel)].map((each) => each.controller('c_box')) : [];
    for (const box of boxes) if (box) box.page = 'no';
  },

  /** Plays a clip of a skeleton below "spine" over everything. */
  testSpineAni(name: string, clip: string, isChinese = false) {
    // With `isChinese`, "effect/a" becomes "effect_jt/a_jt"; otherwise the name is used as it
    // stands.
    const path = isChinese ? `${name.replace('effect/', 'effect_jt/')}_jt` : name;
    SpineResLoad.loadSpineByFullPath(`${App.resBasePath}/spine/${path}`, (data) =>
      openPanel('PanelAniNormal', ({ panel: { ani } }) => {
        // The skeleton's data has to be in place before the clip can be played. The panel hides
        // itself when the clip is over.
        ani.component.setData(data);
        playOnce(ani, clip, () => PanelManager.hidePanelByKey(PanelNames.PanelAniNormal));
      }),
    );
  },

  // In and out
  toLogin: () => runAccountChange(true),
  toMain: () => NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames.LoginServer),
  DisposeLogin: () => forget('PanelLogin', ['Login']),
  DisposeMain: () => forget('PanelMain', ['Main', 'Common', 'Setting', 'Chat']),
  TestMain() {
    // Set by hand because this way to the main screen skips the login that comes before it
    // otherwise.
    NewLoginRunnerData.instance.resLoaded = true;
    openPanel('PanelMain');
  },
  startTraceMemory,

  // Tools
  measureDots,
  makeAccount: new PlatformWebMakeAccount(),
  tool_cuzhi: new PlatformWebToolCuzhi(),
};

/** What a developer wants to look into. Screens are published by their names, see below. */
const stores = {
  ...{ PayTools, Purchase },
  ...{ App, calls, ComTipsCtrl, Config, Count },
  ...{ DataChat, DataGuide, DataLocal, DataLocalDay, DataLocalGlobal, Datas, DatasActivity, DatasTask },
  ...{
    ComFightRole,
    FightRunnerCtrl,
    FightRunnerData,
    GuideHandlerData,
    GameServerSenderNew,
    LongObj: LongTools,
    LongTools,
    NewLoginRunnerData,
    packages,
    PanelAni,
  },
  ...{ bundles, host, tween, PanelManager, ProtoData, root, ServerTime, SpineData, SpineResLoad, UIPackages },
};

/** Puts all of it on the page's global object. */
export function publish() {
  if ('skey' in pageParameters()) log.info('skey is there');
  // Has to come before the loop: a name that is taken here, or by the browser itself, is passed
  // over there and gets no getter.
  Object.assign(globalThis, hooks, stores);
  // `GenFontSize` is a second, shorter name for the font size screen.
  for (const [name, key] of Object.entries({ ...PanelNames, GenFontSize: PanelNames.PanelFontSizeGen })) {
    if (name in globalThis) continue;
    // Of a screen that nobody has opened yet there is the way to open it.
    const get = () => {
      // Worked out anew at each access, so the same name gives the way to open a screen at first
      // and the screen itself once it is there.
      let screen: unknown = { show: () => openPanel(key) };
      // The cast names one key only to satisfy the types; the real key can be that of any screen.
      if (PanelManager.knows(key)) PanelManager.withScreen(key as 'PanelMain', (it) => (screen = it));
      return screen;
    };
    // Being a getter, the name costs nothing until someone uses it. `configurable` allows it to be
    // defined anew or deleted later.
    Object.defineProperty(globalThis, name, { get, configurable: true });
  }
  // Runs at each opening of the fight screen, so `lastFight` follows the newest battle.
  PanelEvents.onPanelOpen(PanelNames.PanelFightMain, () => {
    lastFight = FightRunnerData.instance.fightData;
  });
}
