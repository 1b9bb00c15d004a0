import type { Fields } from './Bridge';

type Agent = Partial<Pick<Navigator, 'userAgent'>> & { connection?: { type?: string; effectiveType?: string } };

/** What the host's own description says of the device: "Name/1.0 (part; part) Token/2 …". */
export function ApmHost(agent: string): Fields {
  if (!agent) return {};
  const isIos = /\(i[^;]+;( U;)? CPU.+Mac OS X/.test(agent);
  const words = agent.replace(/\([^)]*\)/g, ' ').split(/\s+/);
  const tokens = Object.fromEntries(words.map((word) => word.split('/')));
  const [first = '', second = '', third = ''] = /\(([^)]*)\)/.exec(agent)?.[1].split(/;\s*/) ?? [];
  const [brand = '', model = ''] = third.split(' ');
  return {
    version: tokens.Version,
    system: isIos ? second.replace(' like Mac OS X', '').replace('CPU ', '') : second,
    platform: isIos ? first : second,
    sdk: tokens.SDKVersion,
    model: isIos ? undefined : model.replace('Build/', ''),
    brand: isIos ? first : brand,
    netType: tokens.NetType ?? '',
  };
}

/** By which network the device is on the line now, where the host tells. */
export function netType() {
  const { connection } = navigator as Agent;
  return connection ? (connection.type ?? connection.effectiveType) : 'unknow';
}
