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

/** The pile of numbers begins so far above the head, or on the words that stand there, each so high. */
const [clear, wordHeight] = [30, 84];
/** So much of its text's height a number needs, and so high are the words above some of them. */
const dense = 0.72;
const words: Partial<Record<NumberKind, number>> = { cutCrit: 90, cutSub: 70 };
/** Flights hold a number so far above its view, and at the end a little higher. */
const [lift, rise] = [112, 14];

/** What a number covers, from its foot to its top on the screen. */
interface Place {
  role: ComFightRole;
  foot: number;
  top: number;
  /** Older ones have lower ones. */
  number: number;
  /** Takes the number away. */
  land(): void;
}

/** Numbers that have flown so far. */
let count = 0;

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
  const { component } = view.comAni;
  view.tf.setVars(CnTools.formatNum(Math.abs(value)));
  const max = role.isLeft ? data.leftHpMax : data.rightHpMax;
  const size = 1 + heaviest * Math.min(1, (2 * Math.abs(value)) / (max || 1));
  // One word tells of all that fly at the same time.
  const isTold = !!words[kind] && flying.some(({ data }) => (data as Place).role === role);
  const height = view.tf.height * size * dense;
  const tall = height + (isTold ? 0 : (words[kind] ?? 0) * size);
  const foot = makeRoom(data, role, tall);
  const land = () => {
    if (view.isDisposed || view.data !== place) return;
    view.data = undefined;
    component.stop();
    view.removeFromParent();
    flying.splice(flying.indexOf(view), 1);
    free.push(view);
  };
  const place: Place = { role, foot, top: foot - tall, number: count++, land };
  view.data = place;
  flying.push(view);
  panel.addChild(view);
  view.setXY(role.roleXToPanelX(role.ui.width / 2), foot - height / 2 + lift * size);
  view.setScale(size, size);
  const { track, flight, look } = flights[kind](role.isLeft);
  if (look && !isTold) component.playInChan(1 - track, look, false, speed);
  playOnce(view.comAni, flight, land, { track, timeScale: speed });
}

/**
 * The foot of the lowest place over a fighter that no other number covers: blows that fall quickly pile up, so that each
 * can be read. There is no room for many below his health: then the oldest ones make way.
 */
function makeRoom(data: FightRunnerData, role: ComFightRole, height: number) {
  const { panel, flyTfMap } = data;
  const { adding, cuting, cutCriting, cutSubing } = flyTfMap;
  const { component, p_start } = role.ui.comHeadTxt;
  const wordTop = panel.toLocal(role.ui.comHeadTxt.toGlobal({ x: 0, y: p_start.y - wordHeight })).y;
  // What binds him is told with the last stroke.
  const hasWord = component.txtAniList.length || bondOf(data.getCurSkillData()?.postBuffs);
  const head = role.roleYToPanelY(0) - clear;
  const start = hasWord ? Math.min(head, wordTop) : head;
  const highest = panel.barHpLeft.y + panel.barHpLeft.height + rise + height;
  const taken = [...adding, ...cuting, ...cutCriting, ...cutSubing]
    .map(({ data }): Place => data)
    .filter((place) => place.role === role)
    .sort((a, b) => b.foot - a.foot);
  for (;;) {
    let foot = start;
    for (const other of taken) if (other.top < foot && foot - height < other.foot) foot = other.top;
    if (foot >= highest) return foot;
    if (!taken.length) return highest;
    const oldest = taken.reduce((one, other) => (other.number < one.number ? other : one));
    taken.splice(taken.indexOf(oldest), 1);
    oldest.land();
  }
}

function create(kind: NumberKind, figure?: SkeletonData): NumberView {
  const view = views[kind].createInstance();
  view.comAni.component.setData(figure);
  view.comAni.component.addGObjectToPath('root/shuzi', view.tf);
  return view;
}
