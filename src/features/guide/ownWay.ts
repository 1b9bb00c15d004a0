import { Config, type GuideListRow } from '../../config';
import { DataLocal } from '../../data';
import type { Component, KitEvent, KitObject } from '../../kit';
import { questions } from '../../net';
import { PanelManager } from '../../ui';
import { meaningOf } from './conditions';
import { GuideHandlerData } from './GuideHandlerData';

/** What the player needs to have, with or without the lesson. */
const needed = ['learnKungfu', 'upKungfu', 'setBtnSysOpen', 'updateBtnState'];

const tabs = '-panel-comTabs-';

const actionsOf = ({ action }: GuideListRow, ...names: string[]) =>
  action.filter(([word]) => names.includes(meaningOf('GuideAction', word)));

/** The control that a lesson is about: the last one that it points at. Tabs only lead there, or back. */
function goalOf(row: GuideListRow) {
  const paths = actionsOf(row, 'handToOV', 'handToXV', 'handToXX').map(([, path]) => path);
  return row.series ? (paths.findLast((path) => !path.includes(tabs)) ?? paths.at(-1)) : undefined;
}

/** The object around it that takes its taps. */
const takerOf = (object?: KitObject | null): KitObject | null | undefined =>
  object && (object.has('click') || object.parent?.has('itemClick') ? object : takerOf(object.parent));

/** Nothing comes of a tap on it. */
export const isVain = (object: KitObject) =>
  object._isGreyed || (object as Component).controller?.('c_sysOpen')?.selectedIndex === 0;

/** Remembers the goals of lessons that the player has found, once the tap has done what it does. */
export function hearTap({ initiator }: KitEvent) {
  const screen = PanelManager.getTargetPanel(initiator)?.panelKey;
  const taker = takerOf(initiator);
  if (!screen || !taker || isVain(taker) || !DataLocal.data) return;
  // An empty box teaches nothing.
  if (!questions.isAwaited && !PanelManager.isBringing() && PanelManager.getTopPanelKey() === screen) return;
  const { foundGoals } = DataLocal.data;
  const hasTabs = 'comTabs' in PanelManager.getPanel(screen)!.panel;
  for (const goal of new Set(Config.Data.GuideList.map(goalOf))) {
    if (!goal || foundGoals.includes(goal)) continue;
    // The tabs of home are there on other screens, too.
    const [owner] = goal.split('-', 1);
    const path = goal.includes(tabs) && hasTabs ? goal.replace(owner, screen) : goal;
    if (!path.startsWith(`${screen}-`) || takerOf(PanelManager.getPanelTargetInfo(path)?.target) !== taker) continue;
    foundGoals.push(goal);
    DataLocal.save();
  }
}

/**
 * What is left of a lesson: whoever knows already what it teaches gets only what he needs to have. "unless" names a
 * condition that tells so; else he knows it who has found its goal.
 */
export function leftOf(row: GuideListRow): GuideListRow {
  const goal = goalOf(row);
  const signs = actionsOf(row, 'unless');
  const isKnown =
    (goal && DataLocal.data.foundGoals.includes(goal)) ||
    (signs.length && GuideHandlerData.instance.isGuideFit([['or'], ...signs.map(([, ...condition]) => condition)]));
  return { ...row, action: isKnown ? actionsOf(row, ...needed) : row.action.filter((each) => !signs.includes(each)) };
}
