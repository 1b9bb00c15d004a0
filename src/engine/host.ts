import { EventBus } from './events';
import { nativeShell, wechat } from './native';

export type HostKind = 'browser' | 'wechat' | 'android' | 'ios' | 'else';

interface HostFacts {
  kind: HostKind;
  /** The operating system: "windows", "mac", "linux", "android", "ios"; "devtools" in the tools of WeChat. */
  os: string;
  /** What runs the scripts, for reports. */
  runtime: string;
}

function detect(): HostFacts {
  const agent = navigator.userAgent;
  const runtime = /(Edg|Firefox|Chrome|Version|Node\.js)\/?[\d.]*/.exec(agent)?.[0] ?? agent;
  const shell = nativeShell()?.os;
  if (shell) return { kind: shell, os: shell, runtime };
  const platform = wechat()?.getSystemInfoSync().platform;
  if (platform) return { kind: 'wechat', os: platform, runtime };
  const systems: [RegExp, string][] = [
    [/android/i, 'android'],
    [/iphone|ipad|ipod/i, 'ios'],
    [/windows/i, 'windows'],
    [/mac os/i, 'mac'],
  ];
  return { kind: 'browser', os: systems.find(([name]) => name.test(agent))?.[1] ?? 'linux', runtime };
}

/** Where the game runs. */
class Host implements HostFacts {
  private facts?: HostFacts;

  get kind() {
    return this.known.kind;
  }
  get os() {
    return this.known.os;
  }
  get runtime() {
    return this.known.runtime;
  }

  /** For tests: another host, or the true one again. */
  pretend(facts?: Partial<HostFacts>) {
    this.facts = facts && { ...detect(), ...facts };
  }

  private get known() {
    this.facts ??= detect();
    return this.facts;
  }
}

export const host = new Host();

interface HostEvents {
  /** Back in the foreground. */
  resume: [];
  pause: [];
  /** Names of keys as browsers give them; "Escape" is the back key. */
  keyDown: [key: string];
  keyUp: [key: string];
  /** An uncaught error or an unhandled rejection. */
  error: [error: unknown, isRejection?: boolean];
}

/** Tells what happens to the page around the game. It listens there from the first subscription on. */
class PageEvents extends EventBus<HostEvents> {
  private listening = typeof document === 'undefined';

  /** The game is in the background, where no frames run. */
  get isAway() {
    return typeof document !== 'undefined' && document.hidden;
  }

  protected override add(...listener: Parameters<EventBus<HostEvents>['add']>) {
    super.add(...listener);
    if (this.listening) return;
    this.listening = true;
    document.addEventListener('visibilitychange', () => this.emit(document.hidden ? 'pause' : 'resume'));
    addEventListener('keydown', ({ key }) => this.emit('keyDown', key));
    addEventListener('keyup', ({ key }) => this.emit('keyUp', key));
    addEventListener('error', ({ error, message }) => this.emit('error', error ?? message));
    addEventListener('unhandledrejection', ({ reason }) => this.emit('error', reason, true));
  }
}

export const hostEvents = new PageEvents();
