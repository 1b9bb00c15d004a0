import { registerFights } from './features/fight';
import { registerGuide } from './features/guide';
import { registerHub } from './features/hub';
import { registerItems } from './features/item';
import { registerMail } from './features/mail';
import { registerMain } from './features/main';
import { registerRole } from './features/role';
import { registerStages } from './features/stage';
import { joinViews } from './generated/logic';
import { registerSettings } from './login/settings';
import { registerDialogs } from './widgets/dialogs';
import { registerWidgets } from './widgets/register';

/** All that lies behind the login. */
export function registerGame() {
  joinViews();
  registerWidgets();
  registerDialogs();
  registerSettings();
  registerItems();
  registerMain();
  registerFights();
  registerStages();
  registerHub();
  registerGuide();
  registerRole();
  registerMail();
}
