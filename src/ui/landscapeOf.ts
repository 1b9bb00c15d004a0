import { Config } from '../config';
import { packages } from '../kit';
import type { PackageName, PanelKey } from './PanelNames';

/** Component of the background picture. Its text `bgKey` names the picture and depends on its only controller. */
const ground = 'ComRemotBg';

/** Name of the background picture in a screen's layout. */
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
