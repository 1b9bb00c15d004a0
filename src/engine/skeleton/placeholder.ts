import { type Clip, type SkeletonEvent, stillClip } from './clip';
import { SkeletonData } from './data';

/** An entry of the effect catalogue as far as it tells of clips: `ani_<clip>` with `evt_<event>` in it. */
type CatalogueEntry = object;

interface CatalogueClip {
  name: string;
  [event: `evt_${string}`]: { name: string; time?: number } | undefined;
}

/** How long a clip lasts of which nothing is known. */
const usualLength = 0.6;

class Placeholder extends SkeletonData {
  constructor(private readonly entry: CatalogueEntry) {
    super();
  }

  override clip(name: string): Clip | undefined {
    if (!name) return undefined;
    const known = this.clips.get(name) ?? this.make(name);
    this.clips.set(name, known);
    return known;
  }

  private make(name: string): Clip {
    const listed = (this.entry as Record<string, CatalogueClip | undefined>)[`ani_${name}`] ?? { name };
    const events: SkeletonEvent[] = [];
    for (const event of Object.values(listed)) {
      if (typeof event === 'object')
        events.push({ name: event.name, time: event.time ?? usualLength / 2, int: 0, float: 0, string: '' });
    }
    events.sort((a, b) => a.time - b.time);
    const seconds = Math.max(usualLength, events.at(-1)?.time ?? 0);
    return { ...stillClip(name), seconds, events };
  }
}

/**
 * Stands in for a figure that could not be loaded, so that every flow runs without its pictures: it draws nothing,
 * knows every clip name, and tells the events that the catalogue lists.
 */
export const placeholderSkeleton = (entry: CatalogueEntry = {}): SkeletonData => new Placeholder(entry);
