import { Config } from '../config';
import { packages } from '../kit';
import type { PackageName, PanelKey } from './PanelNames';

/** Shows a landscape: the one that stands in its text `bgKey`, which follows the pages of its only controller. */
const ground = 'ComRemotBg';

/** The name of the landscape that a screen's layout puts behind it. */
export function landscapeOf(name: PackageName, screen: PanelKey): string | undefined {
  const layouts = packages.get('Common')?.components;
  const { use } =
    packages.get(name)?.components[screen]?.children?.find(({ use }) => use?.of === `Common/${ground}`) ?? {};
  if (!use || !layouts) return undefined;
  const { controllers = [], children = [] } = layouts[ground];
  const keys = children.find(({ name }) => name === 'bgKey')?.steer?.[0].values ?? [];
  const key = use.set?.bgKey.text ?? keys[controllers[0].pages.indexOf(`${use.pages?.c_default}`)];
  return (Config.Data.NormalBg as unknown as Record<string, string | undefined>)[`${key}`];
}
