import { onAccountChange } from '../../data';
import { ComKungfuDetailsCtrl } from './ComKungfuDetails';
import { ComSkillInfoPanelCtrl } from './ComSkillInfoPanel';

/** The slips that tell about arts know the player who was here before. */
export function register() {
  onAccountChange('tips', () => {
    ComKungfuDetailsCtrl.dispose();
    ComSkillInfoPanelCtrl.dispose();
  });
}
