import { toast } from '../../app';
import { Config } from '../../config';
import { DataGuide, DatasExtKungfu } from '../../data';
import type { Component } from '../../kit';
import { GameServerSenderNew } from '../../net';
import { BasePanel, openPanel, PanelManager } from '../../ui';
import { updateBtnStateOnPanelOpen } from './buttonLocks';
import type { GuideStep } from './GuideDoHandler';
import { closeElse, openButton } from './places';
import { offerToSkip, showFightReport } from './prologue';
import type { GuideScreen } from './screens/GuideScreen';

/** What an action of `GuideList` does with its values. Whatever comes of it ends the step once. */
type Action = (step: GuideStep, ...values: string[]) => void;

/** A screen of the guide speaks to the player; the step ends when it closes. */
type Speaker =
  | 'PanelGuideAni'
  | 'PanelGuideAniSkip'
  | 'PanelGuideClick'
  | 'PanelGuideDialog'
  | 'PanelGuideNewSys'
  | 'PanelGuideText'
  | 'PanelGuideTip';

const speak =
  (key: Speaker): Action =>
  (step, ...values) =>
    openPanel(key, (panel: GuideScreen<Component>) => {
      if (step.isOver) return PanelManager.disposePanelByKey(key);
      panel.doSetClickAble = () => step.ready();
      panel.onPanelClose = () => step.end();
      panel.onPanelCancelClose = () => step.cancel();
      panel.setData(...values);
    });

const point =
  (form: 'handToOV' | 'handToXV' | 'handToXX'): Action =>
  (step, ...values) =>
    speak('PanelGuideClick')(step, form, ...values);

/** What it explains is lifted out of its screen, which has to be there, and at rest. */
const explain: Action = (step, key, paths = '', anchor = '', ...more) => {
  const screens = `${paths},${anchor}`.split(',').map((path) => path.split('-', 1)[0]);
  const isThere = screens.every((screen) => !screen || PanelManager.getPanel(screen)?.isShowing);
  if (isThere && !BasePanel.isOpening) speak('PanelGuideTip')(step, key, paths, anchor, ...more);
  else step.after(100, () => explain(step, key, paths, anchor, ...more));
};

/** Ends at once. */
const just =
  (act: (...values: string[]) => void): Action =>
  (step, ...values) => {
    act(...values);
    step.end();
  };

/** A page of the martial arts, unless that is still locked. */
const showKungfu = (feature: 'Kungfu_BtnToGet' | 'ZhuJieMian_GF', type: number) =>
  just(() => {
    const lock = DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId[feature]);
    if (lock) toast(lock);
    else
      openPanel('PanelKungfu', (panel) => {
        if (feature === 'ZhuJieMian_GF') panel.setChooseChooseTab(type);
        else panel.showDrawPanel(type);
      });
  });
const showDraw = (group: number) => showKungfu('Kungfu_BtnToGet', group);
const showArts = (type: number) => showKungfu('ZhuJieMian_GF', type);

const idsIn = (text = '') => text.split(',').filter(Boolean).map(Number);

/** By their keys in the table `GuideAction`. */
export const actions: Record<string, Action | undefined> = {
  closeElse: just(closeElse),
  delay(step, ms) {
    step.after(Number(ms), () => step.end());
  },
  handToOV: point('handToOV'),
  handToXV: point('handToXV'),
  handToXX: point('handToXX'),
  showGuideText: speak('PanelGuideText'),
  showGuideDialog: speak('PanelGuideDialog'),
  showTip: explain,
  showNewSys: speak('PanelGuideNewSys'),
  showAni: speak('PanelGuideAni'),
  showAniSkip(step, ...values) {
    speak('PanelGuideAniSkip')(step, ...values);
    offerToSkip(step);
  },
  updateBtnState: just(() => updateBtnStateOnPanelOpen('PanelMain')),
  showPanelMainOpen: just(() => {}),
  setBtnSysOpen: just(openButton),
  showPanelKungfuDrawJian: showDraw(1),
  showPanelKungfuDrawJue: showDraw(2),
  showPanelKungfuDrawNei: showDraw(3),
  showPanelKungfuDrawShen: showDraw(4),
  showPanelKungfuJian: showArts(1),
  showPanelKungfuJue: showArts(2),
  showPanelKungfuNei: showArts(3),
  showPanelKungfuShen: showArts(4),
  showPanelKungfuMiyao: just(() => openPanel('PanelKungfu', (panel) => panel.showManual())),
  learnKungfu: just((ids) => {
    for (const id of idsIn(ids)) if (!DatasExtKungfu.isKungfuLearned(id)) GameServerSenderNew.skillRankUp(id);
  }),
  upKungfu: just((ids) => {
    for (const id of idsIn(ids)) if (!DatasExtKungfu.isKungfuOnPos(id)) GameServerSenderNew.skillUse(id, true);
  }),
  showFightReport,
};
