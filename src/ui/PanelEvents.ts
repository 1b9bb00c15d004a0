import { EventBus } from '../engine';
import type { PanelKey } from './PanelNames';

type Listener = (key: PanelKey) => void;

/** Events when a screen opens or closes: first the one of its key, then the one for any screen. */
export class PanelEvents {
  static readonly SHOW = 'SHOW';
  static readonly HIDE = 'HIDE';
  /** Screens have closed because their event or stage is over: an array of them. */
  static readonly END = 'END';
  static readonly eventTarget = new EventBus();

  static onAnyPanelOpen(callback: Listener, target?: object) {
    PanelEvents.listen(PanelEvents.SHOW, callback, target);
  }
  static offAnyPanelOpen(callback: Listener, target?: object) {
    PanelEvents.eventTarget.off(PanelEvents.SHOW, callback, target);
  }
  static onPanelOpen(key: PanelKey, callback: Listener, target?: object, once = false) {
    PanelEvents.listen(`${PanelEvents.SHOW}_${key}`, callback, target, once);
  }
  /** @contract */
  static offPanelOpen(key: PanelKey, callback: Listener, target?: object) {
    PanelEvents.eventTarget.off(`${PanelEvents.SHOW}_${key}`, callback, target);
  }
  static emitPanelOpen(key: PanelKey) {
    PanelEvents.emit(PanelEvents.SHOW, key);
  }

  static onAnyPanelClose(callback: Listener, target?: object, once = false) {
    PanelEvents.listen(PanelEvents.HIDE, callback, target, once);
  }
  static offAnyPanelClose(callback: Listener, target?: object) {
    PanelEvents.eventTarget.off(PanelEvents.HIDE, callback, target);
  }
  static onPanelClose(key: PanelKey, callback: Listener, target?: object, once = false) {
    PanelEvents.listen(`${PanelEvents.HIDE}_${key}`, callback, target, once);
  }
  static offPanelClose(key: PanelKey, callback: Listener, target?: object) {
    PanelEvents.eventTarget.off(`${PanelEvents.HIDE}_${key}`, callback, target);
  }
  static emitPanelClose(key: PanelKey) {
    PanelEvents.emit(PanelEvents.HIDE, key);
  }

  private static listen(event: string, callback: Listener, target?: object, once = false) {
    PanelEvents.eventTarget[once ? 'once' : 'on'](event, callback, target);
  }

  private static emit(event: string, key: PanelKey) {
    PanelEvents.eventTarget.emit(`${event}_${key}`, key);
    PanelEvents.eventTarget.emit(event, key);
  }
}
