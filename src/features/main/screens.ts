/*
 * Sets the bottom tabs back to the main page on an account change, once registered.
 */
import { onAccountChange } from '../../data';
import { PanelNames } from '../../ui';
import { ComBottomTabs } from './home/ComBottomTabs';

export function register() {
  onAccountChange('featureScreens', () => {
    ComBottomTabs.nowShowPageKey = PanelNames.PanelMain;
  });
}
