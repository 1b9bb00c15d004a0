import { App } from '../app';
import { rest, wechat } from '../engine';
import type { ClientInfo } from '../proto';

/** How long the runtime may think, in ms. */
const patience = 2000;

/** What the game server wants to know of the device; only mini-games tell it. */
export function clientInfo(): Promise<ClientInfo> | undefined {
  const runtime = wechat();
  if (!runtime) return undefined;
  return new Promise((resolve) => {
    const tell = ({ networkType = '' } = {}) => {
      const { wifiEnabled, platform, version, system, pixelRatio, ...about } = runtime.getSystemInfoSync();
      resolve({
        DeviceModel: about.model,
        DeviceMac: wifiEnabled ? 'wifi' : '',
        DeviceNetwork: networkType,
        Platform: platform,
        Version: App.getClientVersion(),
        ClientType: 'wx',
        ClientVersion: version,
        DeviceOS: system,
        Language: about.language,
        SDKVersion: about.SDKVersion,
        BSDKVersion: version,
        Brand: about.brand,
        PixelRatio: Math.round(pixelRatio),
        ScreenWidth: Math.round(about.screenWidth),
        ScreenHeight: Math.round(about.screenHeight),
      });
    };
    runtime.getNetworkType({ success: tell, fail: () => tell() });
    // The login does not hang on this.
    rest(patience).then(() => tell());
  });
}
