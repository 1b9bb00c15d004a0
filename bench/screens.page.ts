/** Opens every screen as the picture book does. It is built together with the game, and so shares its code. */
import { Container, Texture } from 'pixi.js';
import { App, SoundPlayer } from '../src/app';
import { clock, Movement, textureMemory } from '../src/engine';
import { KitObject } from '../src/kit';
import { type PanelKey, PanelManager, panelsOfPackages } from '../src/ui';

type Scenes = Record<string, () => unknown>;
const books = import.meta.glob<Scenes>('../src/features/**/book.ts', { import: 'scenes' });

const home = 'PanelMain';
const nextFrame = () => new Promise(requestAnimationFrame);

export async function gather() {
  const scenes: Scenes = Object.assign({}, ...(await Promise.all(Object.values(books).map((load) => load()))));
  const keys = Object.values(panelsOfPackages).flat() as PanelKey[];
  return {
    /** What may pile up. */
    kinds: { KitObject, Container, Texture, Movement },
    keys: keys.filter((key) => key !== home && !/Login|ChooseRole/.test(key) && PanelManager.knows(key)),

    /** What the textures take, in bytes. */
    pictures: () => textureMemory().reduce((sum, { bytes }) => sum + bytes, 0),

    /** One piece after the other, as screens do. */
    async hearAllMusic() {
      const files = ['home', 'exercise', 'meditate', 'fight', 'boss', 'board', 'cricket'];
      for (const file of files) {
        SoundPlayer.inst.play(App.getSoundPath(`${file}.mp3`));
        await new Promise((done) => setTimeout(done, 1000));
      }
      SoundPlayer.playBg();
    },

    /** Ends when the screen is there, or has not come for some seconds. */
    async open(key: PanelKey, patience = 5000) {
      const start = clock.ticks();
      const isThere = () => {
        const panel = PanelManager.getPanel(key);
        return key === home || (panel?.onStage && panel.panelOpenTm > start);
      };
      if (scenes[key]) await scenes[key]();
      else PanelManager.open(key);
      while (!isThere() && clock.ticks() - start < patience) await nextFrame();
    },

    /** Closes all that lies over home. */
    close() {
      for (const { panelKey } of [...PanelManager.panelList])
        if (panelKey !== home) PanelManager.disposePanelByKey(panelKey);
      PanelManager.getPanel(home)!.panel.visible = true;
    },
  };
}

declare global {
  /** Set by the bench. */
  var screens: Awaited<ReturnType<typeof gather>>;
}
