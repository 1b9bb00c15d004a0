import { App, settings } from '../app';
import { host, nativeShell } from '../engine';

/** Shells of Android have a reporter of their own, which wants to know the version of the game. */
export function reportCrashes() {
  if (host.kind !== 'android') return;
  const about = { appVersion: App.getClientVersion(), appId: settings.crashReporterId };
  nativeShell()?.send('InitBugly', JSON.stringify(about));
}
