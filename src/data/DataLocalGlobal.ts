import { storage } from '../engine';

const isOn = (name: string, unset: boolean) => (storage.get(`dlg_${name}`) ?? (unset ? '1' : '0')) === '1';
const turn = (name: string, on: boolean) => storage.set(`dlg_${name}`, on ? '1' : '0');

/** Switches of this device, whoever plays on it. */
export class DataLocalGlobal {
  static get bgm() {
    return isOn('bgm', true);
  }
  static set bgm(on) {
    turn('bgm', on);
  }

  static get sound() {
    return isOn('sound', true);
  }
  static set sound(on) {
    turn('sound', on);
  }

  /** The player has not yet tried the faster battle. */
  static get fightSpeedUpRedPoint() {
    return isOn('fightSpeedUpRedPoint', false);
  }
  static set fightSpeedUpRedPoint(on) {
    turn('fightSpeedUpRedPoint', on);
  }

  /** The game speaks one language so far; the choice is kept. */
  static get language() {
    return 'zh';
  }
  static set language(code: string) {
    storage.set('dlg_language', code);
  }
}
