import type { Screens } from '../generated/Screens';
import type { BasePanel } from './BasePanel';
import type { Coming } from './Coming';
import type { PanelKey } from './PanelNames';

/** The class behind a screen's key. */
export type ScreenOf<Key extends PanelKey> = Key extends keyof Screens
  ? InstanceType<Screens[Key]>
  : Key extends keyof Coming
    ? BasePanel & Coming[Key]
    : BasePanel;
