import { Config } from '../../config';
import { log } from '../../engine';
import { leaveApp, platform } from '../../platform';
import { ComTipsCtrl, PanelAlert, PanelLoading } from '../../widgets/dialogs';

/** Deletes the account through the host, after the player has said so twice: nothing brings it back. */
export function removeAccount() {
  const { accountCancelPrompt1, accountCancelPrompt3 } = Config.Data.Lang;
  PanelAlert.showWithContents(accountCancelPrompt1, () => PanelAlert.showWithContents(accountCancelPrompt3, remove));
}

function remove() {
  PanelLoading.show('正在注销账号，请稍候...');
  const removed = () => {
    log.info('删除苹果账号成功1');
    leaveApp();
  };
  platform.apple.deleteAccount().then(removed, (reason) => {
    log.error('删除苹果账号失败: ', reason);
    ComTipsCtrl.show('删除账号失败');
    PanelLoading.hide();
  });
}
