import { Texture } from 'pixi.js';
import { vi } from 'vitest';
import { type Bundle, bundles, type Done, type SkeletonData, skeletonData } from '../../engine';
import { Component } from '../../kit';
import { UI_PanelPowUpAni } from '../../ui/views/Common';
import { PanelPowUpAni } from './PanelPowUpAni';

const numbers = { show: 0.1, change: 0.3 };
/** When which clips tell what. */
const events: Record<string, Record<string, number>> = { cut: { hit: 0.25 }, shang: numbers, xia: numbers };

/** A figure whose clips all last half a second; a bone stands 100 to the right of the origin and 200 below. */
export function figure(...clips: string[]): SkeletonData {
  const clip = (name: string) => ({
    bones: { root: { rotate: [{ time: 0 }, { time: 0.5, value: 0 }] } },
    events: Object.entries(events[name] ?? {}).map(([name, time]) => ({ name, time })),
  });
  const json = {
    bones: [{ name: 'root' }, { name: '境界按钮', parent: 'root', x: 100, y: -200 }],
    events: { hit: {}, show: {}, change: {} },
    animations: Object.fromEntries(clips.map((name) => [name, clip(name)])),
  };
  return skeletonData('', json, Texture.EMPTY);
}

/** The bundle of the figures, whose loads a test answers by hand. */
export function localFiles() {
  const asked: string[] = [];
  let answer: Done<SkeletonData> = () => {};
  const load = (path: string, _: string, done: Done<SkeletonData>) => {
    asked.push(path);
    answer = done;
  };
  bundles.register('localRemoteRes', { name: 'localRemoteRes', paths: [], has: () => true, load } as unknown as Bundle);
  return { asked, answer: (...result: Parameters<Done<SkeletonData>>) => answer(...result) };
}

/** Changes of power that the player reads from now on. */
export function powerChanges() {
  const changes: number[] = [];
  vi.spyOn(UI_PanelPowUpAni, 'createInstance').mockImplementation(
    () =>
      Object.assign(new Component(), {
        comAni: { component: { play: (_: number, by: number) => changes.push(by) } },
      }) as never,
  );
  PanelPowUpAni.reset();
  return changes;
}
