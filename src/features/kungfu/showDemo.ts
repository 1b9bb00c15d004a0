import { toast } from '../../app';
import { Config, type KungFuRow } from '../../config';
import { openPanel, PanelManager, UIPackages } from '../../ui';

/** Only swords and ultimate arts strike: the others have nothing to show. */
export const canDemo = ({ type }: KungFuRow) => type <= 2;

/** Shows an art in a fight; the stage may have gone with the last battle. */
export function showDemo(kungfuId: number, withSecret = false) {
  const art = Config.getKungFu(kungfuId);
  if (art && !canDemo(art)) return toast('这门武学不出招，无从演武');
  UIPackages.Fight.loadFromBundle(PanelManager.fguiBundle!, (error) => {
    if (error) toast('加载失败，请重试');
    else openPanel('PanelFightSkillDemo', (demo) => demo.setSkill(kungfuId, withSecret));
  });
}
