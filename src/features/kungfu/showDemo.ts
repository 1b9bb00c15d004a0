import { toast } from '../../app';
import { openPanel, PanelManager, UIPackages } from '../../ui';

/** Shows an art in a fight; the stage may have gone with the last battle. */
export function showDemo(kungfuId: number, withSecret = false) {
  UIPackages.Fight.loadFromBundle(PanelManager.fguiBundle!, (error) => {
    if (error) toast('加载失败，请重试');
    else openPanel('PanelFightSkillDemo', (demo) => demo.setSkill(kungfuId, withSecret));
  });
}
