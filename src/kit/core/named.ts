import type { ComponentData, ComponentRef } from '../data';

/** In compiled layouts: "Package/image" behind a picture's address, or another component that stands there. */
const named = /ui:\/\/(\w+\/[^\s"'\\<>[\]]+)|"(?:of|item|popup)":"([^"]+)"/g;

/** The pictures, as "Package/image", of a component and of all inside it. */
export function picturesIn(
  ref: ComponentRef,
  find: (ref: ComponentRef) => ComponentData | undefined,
  pictures = new Set<string>(),
  seen = new Set<ComponentRef>(),
) {
  seen.add(ref);
  for (const [, picture, inner] of JSON.stringify(find(ref) ?? 0).matchAll(named)) {
    if (picture) pictures.add(picture);
    else if (!seen.has(inner)) picturesIn(inner, find, pictures, seen);
  }
  return pictures;
}

/**
 * Calls `tell` with the letters that the layout of a component, and of all inside it, shows in each text style: glyphs
 * that can be loaded before it opens.
 */
export function eachText(
  ref: ComponentRef,
  find: (ref: ComponentRef) => ComponentData | undefined,
  tell: (style: string, letters: string) => void,
  /** Letters set from outside, such as the title of a button. */
  given = '',
  seen = new Set<string>(),
) {
  if (seen.has(ref + given)) return;
  seen.add(ref + given);
  for (const child of find(ref)?.children ?? []) {
    const letters = given + JSON.stringify(child).replaceAll(/[\0-~]+/g, '');
    if (child.textStyle && letters) tell(child.textStyle.style, letters);
    if (child.use) eachText(child.use.of, find, tell, letters, seen);
    if (child.list?.item) eachText(child.list.item, find, tell, '', seen);
  }
}
