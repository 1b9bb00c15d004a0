import { App } from '../../app';
import type { ItemRow } from '../../config';
import { type Loader, packages } from '../../kit';
import { UI_ComSeal } from '../../ui/views/Common';

/** What an item looks like; an unknown one changes nothing. */
export function showItem(loader: Loader, item: ItemRow | null) {
  if (item) showPicture(loader, App.getResPath(item.icon), item.name);
}

/** Shows a drawing; what has none gets the first character of its name in a seal. */
export function showPicture(loader: Loader, url: string, name: string) {
  const { parent } = loader;
  const isDrawn = !url.startsWith('ui://') || !!packages.image(url);
  const sealName = `${loader.name}Seal`;
  loader.url = isDrawn ? url : '';
  parent?.child(sealName)?.dispose();
  if (isDrawn || !parent) return;
  const seal = UI_ComSeal.createInstance();
  const { x, y } = loader._anchor;
  const scale = (0.85 * Math.min(loader.width, loader.height)) / seal.width;
  seal.name = sealName;
  seal.touchable = false;
  seal.title.text = [...name][0] ?? '?';
  seal.setPivot(0.5, 0.5, true);
  seal.setScale(scale, scale);
  seal.setXY(loader.x - x + loader.width / 2, loader.y - y + loader.height / 2);
  parent.addChildAt(seal, parent.indexOf(loader) + 1);
  seal.group = loader.group;
}
