import { App, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { host, log, random, timer, type WeChat, wechat } from '../../engine';
import { GameServerSenderNew, NewLoginRunnerData } from '../../net';
import { PanelManager } from '../../ui';

/** Tells the runtime of mini-games, once, what it has to know of the game. */
export function prepareMiniGame(runtime: WeChat = wechat()!) {
  log.info('================微信平台功能===============');
  runtime.showShareMenu({ withShareTicket: true, menus: ['shareAppMessage', 'shareTimeline'] });
  runtime.onShareAppMessage(invitation);
  const stayAwake = () => runtime.setKeepScreenOn({ keepScreenOn: true });
  stayAwake();
  runtime.onShow(() => {
    stayAwake();
    SoundPlayer.playAgain();
  });
  // On Apple's devices a line does not survive a change of networks, and nobody tells it.
  if (['ios', 'mac'].includes(host.os)) followNetwork(runtime);
  if (host.os === 'devtools') {
    timer.once(1000, () => Object.assign(globalThis, { PanelManager, ServerSender: GameServerSenderNew }));
  }
}

/** What friends read, and where the invitation leads them. */
function invitation() {
  const titles = Config.Data?.Lang.shareTilte;
  const { loginServer, useRole } = NewLoginRunnerData.instance;
  return {
    title: titles ? titles[Math.floor(random() * titles.length)] : '分享给你一个游戏',
    query: loginServer && useRole && Datas.role ? App.getShareArg() : '',
  };
}

function followNetwork(runtime: WeChat) {
  let known = '';
  runtime.getNetworkType({
    success({ networkType }) {
      known ||= networkType;
    },
  });
  runtime.onNetworkStatusChange(({ isConnected, networkType }) => {
    if (!isConnected || networkType === known) return;
    known = networkType;
    if (NewLoginRunnerData.instance.loginServer) GameServerSenderNew.gameWs?.lose('another network');
  });
}
