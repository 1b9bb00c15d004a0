import { App } from '../../app';
import { httpGet, log } from '../../engine';
import { NewLoginRunnerData } from '../../net';
import type { VersionFile } from '../../net/LoginRoot';
import { loadLocalResources } from '../flow/loading';
import { loginScreen } from '../flow/screens';

/** The game does not wait longer for it, in ms. */
const patience = 5000;

/** Reads which login server and which resources this version of a mini-game uses; without an answer the usual ones. */
export function readVersion(done: () => void) {
  httpGet<VersionFile>(App.wxVerSerFilePath, patience, (failure, file) => {
    if (failure) log.error('获取版本配置失败:', failure);
    const data = NewLoginRunnerData.instance;
    data.wechatVerSerConf = file && typeof file === 'object' ? file : {};
    data.updateVerSerOnGetVersion();
    // The name of the game is among the resources.
    loadLocalResources(() => loginScreen()?.loadLoginSpine());
    done();
  });
}
