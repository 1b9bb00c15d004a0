import type { Screens } from '../generated/Screens';
import type { BasePanel } from './BasePanel';
import type { PanelKey } from './PanelNames';

/** The class behind a screen's key. */
export type ScreenOf<Key extends PanelKey> = Key extends keyof Screens ? InstanceType<Screens[Key]> : BasePanel;
