import { ConsoleExt, HostTools, toast } from '../app';
import { Datas } from '../data';
import { hostEvents, log, timer } from '../engine';
import { type KitEvent, type KitObject, root } from '../kit';
import { PanelManager } from '../ui';

/** Ms between the clicks of a finger that stays with Shift. */
const again = 100;

const held = { Control: false, Shift: false };
let lastPath = '';
let touchStart = { x: 0, y: 0 };

/** Names what is touched, clicks by itself, and measures. */
export function hearInput() {
  hostEvents.on('keyDown', (key) => {
    // Somebody else may play on this page by now.
    if (!Datas.isDeveloper) return;
    if (key in held) held[key as keyof typeof held] = true;
    else if (held.Control && key.toLowerCase() === 'c' && lastPath)
      HostTools.copyTxt(lastPath, () => toast(`复制成功:${lastPath}`));
    else if (held.Control && key.toLowerCase() === 'x') copyTopKey();
  });
  hostEvents.on('keyUp', (key) => {
    if (key in held) held[key as keyof typeof held] = false;
  });
  // A key that is let go elsewhere tells nobody.
  hostEvents.on('pause', () => Object.assign(held, { Control: false, Shift: false }));
  root.on('touchBegin', touched);
  root.on('touchEnd', ({ x, y }) => {
    if (!held.Control) return;
    const [dx, dy] = [x - touchStart.x, y - touchStart.y];
    log.info({ x, y }, '偏移x:', dx, '偏移y:', dy, '距离:', Math.hypot(dx, dy));
  });
  log.info('【点击】初始化');
}

function copyTopKey() {
  const key = PanelManager.getTopPanelKey();
  if (key) HostTools.copyTxt(key, () => log.info('【打开】', key, location.hostname));
}

function touched({ initiator, x, y }: KitEvent) {
  if (!Datas.isDeveloper) return;
  touchStart = { x, y };
  if (held.Shift) timer.once(again, () => clickOn(initiator));
  const path = pathOf(initiator);
  if (!path) return;
  lastPath = path;
  ConsoleExt.logStepTm(path.startsWith('GRoot') ? '【点击R】' : '【点击P】', path);
}

function clickOn(object: KitObject) {
  if (!held.Shift || object.isDisposed) return;
  root.press(object);
  timer.once(again, () => clickOn(object));
}

/** The address by which `PanelManager.getPanelTargetInfo` finds the object, from its screen or from the root. */
function pathOf(object: KitObject) {
  const top = PanelManager.getTopPanel();
  const steps: (string | number)[] = [];
  for (let each = object; each.parent; each = each.parent) {
    steps.unshift(each.name || each.parent.indexOf(each));
    if (each.parent === top) return [top.panelKey, ...steps].join('-');
    if (each.parent === root) return ['GRoot', ...steps].join('-');
  }
  return '';
}
