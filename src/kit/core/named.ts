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
