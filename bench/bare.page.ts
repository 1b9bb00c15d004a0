import { BitmapText, Container, Graphics, NineSliceSprite, Sprite, TilingSprite } from 'pixi.js';
import { Component, colorOf, Graph, Image, type KitObject, Loader, TextField, theme } from '../src/kit';

/** The same things as somebody would draw them with PixiJS alone; `twins` learns which is which. */
export function bareOf(object: KitObject, twins: Map<KitObject, Container>): Container {
  const { display, width, height } = object;
  const bare = drawn(object) ?? new Container();
  const holder = new Container({ visible: display.visible, alpha: display.alpha, children: [bare] });
  twins.set(object, object instanceof TextField ? bare : holder);
  holder.position.copyFrom(display.position);
  holder.pivot.copyFrom(display.pivot);
  holder.scale.copyFrom(display.scale);
  if (object instanceof Component) {
    for (const child of object.children) bare.addChild(bareOf(child, twins));
    if (object.clip) bare.mask = holder.addChild(new Graphics().rect(0, 0, width, height).fill(0xffffff));
  }
  return holder;
}

function drawn(object: KitObject) {
  const { width, height } = object;
  if (object instanceof TextField) {
    const { text, fontSize, color } = object;
    const { family: fontFamily } = theme.fonts[object.font];
    return new BitmapText({ text, style: { fontFamily, fontSize, fill: colorOf(color) } });
  }
  if (object instanceof Graph) return new Graphics().rect(0, 0, width, height).fill(colorOf(object.color));
  const picture = object instanceof Image || object instanceof Loader ? object._picture : undefined;
  if (!picture) return undefined;
  const { texture, slice, tile } = picture;
  /** Pixels of the texture for a design unit. */
  const density = texture.width / picture.width;
  if (tile) return new TilingSprite({ texture, width, height, tileScale: { x: 1 / density, y: 1 / density } });
  if (!slice) return new Sprite({ texture, width, height });
  const [leftWidth, topHeight, rightWidth, bottomHeight] = slice.map((edge) => edge * density);
  const edges = { leftWidth, topHeight, rightWidth, bottomHeight };
  return new NineSliceSprite({
    texture,
    ...edges,
    width: width * density,
    height: height * density,
    scale: 1 / density,
  });
}
