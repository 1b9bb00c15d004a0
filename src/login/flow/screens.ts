import type { Button, Component, ProgressBar } from '../../kit';
import { type BasePanel, PanelManager, PanelNames } from '../../ui';

interface LoginView extends Component {
  readonly btnEnterGame: Button;
  readonly barPreEnterMain: ProgressBar;
  c_turnAni_to_start(): void;
}
interface LoginScreen extends BasePanel<LoginView> {
  newLoginUpdate(): void;
  showNotice(): void;
  stopTweenResLoading(hide?: boolean): void;
}
export const PanelLogin = {
  show: () => PanelManager.open(PanelNames.PanelLogin),
  instance: () => PanelManager.getPanel(PanelNames.PanelLogin) as LoginScreen | null,
};
export const PanelFirstChooseRole = {
  show: () => PanelManager.open(PanelNames.PanelFirstChooseRole),
  hide: () => PanelManager.hidePanelByKey(PanelNames.PanelFirstChooseRole),
};
interface CodeDialog extends BasePanel {
  setData(data: { code: string; codes: string[]; canClose: boolean }, done: (code: string) => void): void;
}
export const PanelLoginCode = {
  ask: (data: { code: string; codes: string[]; canClose: boolean }, done: (code: string) => void) =>
    PanelManager.open(PanelNames.PanelLoginCode, (panel) => (panel as CodeDialog).setData(data, done)),
};
interface WaitMask extends BasePanel {
  setData(text: string, touchable: boolean): void;
  startTickTm(start: number, from: number, to: number): void;
}
export const PanelLoading = {
  show(text: string, touchable: boolean) {
    PanelManager.open(PanelNames.PanelLoading, (panel) => (panel as WaitMask).setData(text, touchable));
  },
  instance: () => PanelManager.getPanel(PanelNames.PanelLoading) as WaitMask | null,
  hide: () => PanelManager.disposePanelByKey(PanelNames.PanelLoading),
};
