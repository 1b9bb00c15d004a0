import { openPanel } from '../../ui';
import { announce } from './newArts';
import { showDemo } from './showDemo';

/** What lies over the secret manual tells of it. */
const behind = (next: () => void) =>
  openPanel('PanelKungfuMiyaoMain', (panel) => {
    panel.setKungfu(1013);
    next();
  });

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelKungFuWindows: () => openPanel('PanelKungFuWindows', (panel) => panel.setKungfu(1013)),
  PanelKungfuTaskInfo: () => openPanel('PanelKungfuTaskInfo', (panel) => panel.setSchool(1)),
  PanelKungfuMiyaoMain: () => openPanel('PanelKungfuMiyaoMain', (panel) => panel.setKungfu(3013)),
  PanelKungfuMiyaoAdd: () => behind(() => openPanel('PanelKungfuMiyaoAdd')),
  PanelKungfuMIyaoDetails: () => behind(() => openPanel('PanelKungfuMIyaoDetails')),
  PanelMiyaoChongZhi: () => behind(() => openPanel('PanelMiyaoChongZhi')),
  PanelKungfuGetInfo: () => openPanel('PanelKungfuGetInfo', (panel) => panel.setGroupId(1)),
  PanelFightSkillDemo: () => showDemo(1013),
  PanelNewKungfu: () => announce(1013),
  PanelKungfuProbability: () => openPanel('PanelKungfuProbability', (panel) => panel.setData(1)),
};
