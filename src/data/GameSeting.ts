import { calls } from '../app';
import { Config } from '../config';
import { timer } from '../engine';
import type { GamerSettings, PropType } from '../proto';
import { Datas } from './Datas';

/** How the automatic forging treats what it makes. */
export interface AutoForge {
  equipQualityIdx: number;
  needEquipPowUp: boolean;
  property1: boolean;
  property1AtkProp: PropType;
  property1DeAtkProp: PropType;
  property2: boolean;
  property2AtkProp: PropType;
  property2DeAtkProp: PropType;
  changeFoodNum: boolean;
  foodNum: number;
  isStore: boolean;
  offlineForgeOpen: boolean;
  autoSell: boolean;
  autoForgeOpen: boolean;
}

/** Where the settings leave a member out. */
const missing: AutoForge = {
  equipQualityIdx: 0,
  needEquipPowUp: false,
  property1: false,
  property1AtkProp: 'P_None',
  property1DeAtkProp: 'P_None',
  property2: false,
  property2AtkProp: 'P_None',
  property2DeAtkProp: 'P_None',
  changeFoodNum: false,
  foodNum: 1,
  isStore: false,
  offlineForgeOpen: false,
  autoSell: false,
  autoForgeOpen: false,
};
/** Before the player has ever set anything. Nothing is sold that he has not asked to sell. */
const firstUse: AutoForge = {
  ...missing,
  needEquipPowUp: true,
  changeFoodNum: true,
  autoForgeOpen: true,
};

type Values = Record<string, unknown>;
const members = Object.keys(missing) as (keyof AutoForge)[];
const plainNames: string[] = ['offlineForgeOpen', 'autoSell', 'autoForgeOpen'];
const storedName = (member: string) => (plainNames.includes(member) ? member : `forge_${member}`);

/** Off until the player turns them on. */
const switches = [
  'autoSell',
  'armorQuickLevelUp',
  'zhanBuAniSkip',
  'kungfuGetJumpAni',
  'friendGetJumpAni',
  'cuzhiGetJumpAni',
  'kungfuAutoLevelUp',
  'autoJingLian',
  'show_baozhu',
] as const;

/** Settings that follow the role to every device. They are sent whole, a second after the last change. */
export class GameSeting {
  private static settings: GamerSettings = {};
  /** As the server has last had them. */
  private static confirmed: GamerSettings = {};
  /** The role that the settings belong to. */
  private static roleId = 0;
  /** True from the login data until the account changes. */
  private static inUse = false;
  /** The server has not confirmed the latest change. */
  private static unsaved = false;
  private static saving?: Promise<unknown>;
  private static saveTmoId = 0;
  private static forge?: AutoForge;

  /** A piece that is taken off is sold. */
  static autoSell: boolean;
  static armorQuickLevelUp: boolean;
  static zhanBuAniSkip: boolean;
  static kungfuGetJumpAni: boolean;
  static friendGetJumpAni: boolean;
  static cuzhiGetJumpAni: boolean;
  static kungfuAutoLevelUp: boolean;
  static autoJingLian: boolean;
  static show_baozhu: boolean;

  static {
    for (const name of switches) {
      Object.defineProperty(GameSeting, name, {
        get: () => GameSeting.settings[name] === true,
        set: (on: boolean) => GameSeting.change({ [name]: on }),
      });
    }
  }

  /** An index into the playback speeds of battles. */
  static get fightPlaySpeed() {
    return GameSeting.settings.fightPlaySpeed ?? 0;
  }
  static set fightPlaySpeed(index) {
    GameSeting.change({ fightPlaySpeed: index });
  }

  /** The next forged piece opens by itself, from a certain level on. */
  static get autoForgeOpen() {
    const isHighEnough = Datas.role.base.level >= Config.Data.ConstClient.forgeAutoOpen;
    return isHighEnough && GameSeting.settings.autoForgeOpen === true;
  }

  /** Change it and assign it again: it is sent if anything differs. */
  static get autoForgeData(): AutoForge {
    GameSeting.forge ??= readForge(GameSeting.settings as Values);
    return GameSeting.forge;
  }
  static set autoForgeData(forge) {
    GameSeting.forge = forge;
    const settings = GameSeting.settings as Values;
    if (members.every((member) => settings[storedName(member)] === forge[member])) return;
    GameSeting.change(Object.fromEntries(members.map((member) => [storedName(member), forge[member]])));
  }

  static get data() {
    return GameSeting.settings;
  }

  /** Changes that the server has not confirmed take precedence over its copy, which another device may have changed. */
  static set data(settings) {
    const { id } = Datas.role.base;
    const keepsOwn = GameSeting.unsaved && GameSeting.roleId === id;
    const own = keepsOwn ? changesFrom(GameSeting.confirmed, GameSeting.settings) : {};
    GameSeting.confirmed = { ...settings };
    GameSeting.settings = Object.assign(settings, own);
    GameSeting.roleId = id;
    GameSeting.inUse = true;
    GameSeting.unsaved = false;
    GameSeting.forge = undefined;
    timer.cancel(GameSeting.saveTmoId);
    if (keepsOwn) GameSeting.save();
  }

  static save() {
    GameSeting.unsaved = true;
    GameSeting.saving = undefined;
    timer.cancel(GameSeting.saveTmoId);
    if (GameSeting.inUse) GameSeting.saveTmoId = timer.once(1000, GameSeting.send);
  }

  private static change(changed: GamerSettings) {
    Object.assign(GameSeting.settings, changed);
    if (GameSeting.forge) GameSeting.forge.autoSell = changed.autoSell ?? GameSeting.forge.autoSell;
    GameSeting.save();
  }

  private static async send() {
    timer.cancel(GameSeting.saveTmoId);
    const sent = { ...GameSeting.settings };
    const saving = calls.net?.sendSettings(GameSeting.settings);
    GameSeting.saving = saving;
    if (!(await saving) || GameSeting.saving !== saving) return;
    GameSeting.unsaved = false;
    GameSeting.confirmed = sent;
  }

  /** Changes wait no longer. */
  static saveNow() {
    if (GameSeting.inUse && GameSeting.unsaved && !GameSeting.saving) GameSeting.send();
  }

  /** Sends pending changes while the connection still belongs to their role. */
  static onChangeAccount() {
    if (GameSeting.unsaved) GameSeting.send();
    GameSeting.inUse = false;
    GameSeting.forge = undefined;
  }
}

const changesFrom = (before: GamerSettings, now: GamerSettings) =>
  Object.fromEntries(Object.entries(now).filter(([name, value]) => value !== (before as Values)[name]));

function readForge(settings: Values): AutoForge {
  const signs = [...members.filter((member) => member !== 'autoForgeOpen').map(storedName), 'forge_speedUp'];
  if (signs.every((name) => settings[name] === undefined)) return { ...firstUse };
  for (const member of members) settings[storedName(member)] ||= missing[member];
  return Object.fromEntries(members.map((member) => [member, settings[storedName(member)]])) as unknown as AutoForge;
}
