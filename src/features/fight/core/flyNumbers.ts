import { CnTools } from '../../../app';
import { random, type SkeletonData } from '../../../engine';
import { playOnce } from '../../../kit';
import { UI_ComTfHpAdd, UI_ComTfHpCut, UI_ComTfHpCutCrit, UI_ComTfHpCutSub } from '../../../ui/views/Fight';
import type { FightRunnerData } from '../FightRunnerData';
import type { ComFightRole } from '../stage/ComFightRole';
import { bondOf } from './bonds';

const views = { add: UI_ComTfHpAdd, cut: UI_ComTfHpCut, cutCrit: UI_ComTfHpCutCrit, cutSub: UI_ComTfHpCutSub };
/** Gains, losses, those by a critical blow, and those by something that follows a blow. */
type NumberKind = keyof typeof views;
type NumberView = InstanceType<(typeof views)[NumberKind]>;

/** One of so many clips; those of the right one follow those of the left one. */
function oneOf(name: string, count: number, isLeft: boolean) {
  const number = 1 + (isLeft ? 0 : count) + Math.floor(random() * count);
  return name + `${number}`.padStart(2, '0');
}

/** What throws the number, on its track, and what makes it look like one of its kind. */
const flights: Record<NumberKind, (isLeft: boolean) => { track: number; flight: string; look?: string }> = {
  add: () => ({ track: 1, flight: 'liao_tanchu01', look: 'liao_01' }),
  cut: (isLeft) => ({ track: 0, flight: oneOf('pu_tanchu', 5, isLeft) }),
  cutCrit: (isLeft) => ({ track: 0, flight: oneOf('hui_tanchu', 3, isLeft), look: 'hui_01' }),
  cutSub: (isLeft) => ({ track: 1, flight: oneOf('hui_tanchu', 3, isLeft), look: 'zhui_01' }),
};

/** Numbers pile up to this height above the head, over the words that may stand there, each so high. */
const [highest, wordHeight] = [320, 62];
/** So much of its text's height a number needs, and so high is the word above a critical one. */
const [dense, word] = [0.8, 60];
/** Flights are drawn for numbers whose middle is so far above their foot. */
const middle = 24;

/** What a number covers, from its foot to its top above the head. */
interface Place {
  role: ComFightRole;
  foot: number;
  top: number;
}

/** So much larger than others is a number that tells of half a life or more. */
const heaviest = 0.6;

/** Throws a number off a fighter. */
export function fly(data: FightRunnerData, kind: NumberKind, value: number, role: ComFightRole) {
  const { isGuide, flyTfMap, aniNumber, panel, speed } = data;
  if (isGuide) return;
  const free: NumberView[] = flyTfMap[kind];
  const flying: NumberView[] = flyTfMap[`${kind}ing`];
  const view = free.shift() ?? create(kind, aniNumber);
  if (view.isDisposed) return;
  view.tf.setVars(CnTools.formatNum(Math.abs(value)));
  const max = role.isLeft ? data.leftHpMax : data.rightHpMax;
  const size = 1 + heaviest * Math.min(1, (2 * Math.abs(value)) / (max || 1));
  view.setScale(size, size);
  const height = view.tf.height * size * dense;
  const tall = height + (kind === 'cutCrit' ? word * size : 0);
  const foot = freeAbove(data, role, tall);
  const rise = foot + height / 2 - middle;
  view.data = { role, foot, top: foot + tall } satisfies Place;
  flying.push(view);
  const x = role.ui.width / 2;
  if (kind === 'cutSub') {
    role.ui.addChild(view);
    view.setXY(x, -rise);
  } else {
    panel.addChild(view);
    view.setXY(role.roleXToPanelX(x), role.roleYToPanelY(0) - rise);
  }
  const { track, flight, look } = flights[kind](role.isLeft);
  const { component } = view.comAni;
  if (look) component.playInChan(1 - track, look, false, speed);
  const land = () => {
    if (view.isDisposed) return;
    view.removeFromParent();
    flying.splice(flying.indexOf(view), 1);
    free.push(view);
  };
  playOnce(view.comAni, flight, land, { track, timeScale: speed });
}

/** The lowest place over a fighter that no other number covers: blows that fall quickly pile up, so that each can be read. */
function freeAbove(data: FightRunnerData, role: ComFightRole, height: number) {
  const { adding, cuting, cutCriting, cutSubing } = data.flyTfMap;
  const taken = [...adding, ...cuting, ...cutCriting, ...cutSubing]
    .map(({ data }): Place => data)
    .filter((place) => place.role === role)
    .sort((a, b) => a.foot - b.foot);
  const { component, p_start } = role.ui.comHeadTxt;
  const top = role.ui.comHeadTxt.toGlobal({ x: 0, y: p_start.y - wordHeight });
  const words = Math.max(0, -role.ui.toLocal(top).y);
  // What binds him is told with the last stroke.
  const start = component.txtAniList.length || bondOf(data.getCurSkillData()?.postBuffs) ? words : 0;
  let foot = start;
  for (const other of taken) if (other.foot < foot + height && foot < other.top) foot = other.top;
  return foot + height > highest ? start : foot;
}

function create(kind: NumberKind, figure?: SkeletonData): NumberView {
  const view = views[kind].createInstance();
  view.comAni.component.setData(figure);
  view.comAni.component.addGObjectToPath('root/shuzi', view.tf);
  return view;
}
