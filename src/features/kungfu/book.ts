import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelKungFuWindows: () => openPanel('PanelKungFuWindows', (panel) => panel.setKungfu(1013)),
  PanelKungfuTaskInfo: () => openPanel('PanelKungfuTaskInfo', (panel) => panel.setSchool(1)),
  PanelKungfuProbability: () => openPanel('PanelKungfuProbability', (panel) => panel.setData(1)),
};
