/*
 * Renders the effects and the music to MP3 files named by their table keys; effects get their echo
 * and level here, while pieces arrive finished.
 */
import { mkdir, readdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { createMp3Encoder } from 'wasm-media-encoders';
import type { Job } from '../build.ts';
import { ROOT } from '../studio.ts';
import { effects } from './effects.ts';
import { music } from './music.ts';
import { RATE, Tape } from './tape.ts';

const FOLDER = join(ROOT, 'assets/localRemoteRes/sound');

async function press(name: string, tape: Tape, bitrate: 40 | 64) {
  const encoder = await createMp3Encoder();
  encoder.configure({ sampleRate: RATE, channels: 2, bitrate });
  // Buffer.from copies the bytes, since the encoder hands out a view of memory it uses again.
  const parts = [Buffer.from(encoder.encode([tape.left, tape.right]))];
  parts.push(Buffer.from(encoder.finalize()));
  await writeFile(join(FOLDER, `${name}.mp3`), Buffer.concat(parts));
}

export const sounds: Job = {
  name: 'sound',
  inputs: ['tools/art/sound'],
  async run() {
    await mkdir(FOLDER, { recursive: true });
    // Clears out sounds whose key is gone, and anything else put here.
    for (const file of await readdir(FOLDER)) await rm(join(FOLDER, file));
    for (const [name, make] of Object.entries(effects)) {
      const { sound, loud, room = 0.2 } = make();
      // Room for the echo to die: the 3 s gong gets 3.9 s.
      const tape = new Tape(sound.length / RATE + (room > 0.25 ? 0.9 : 0.35));
      await press(name, tape.lay(sound, 0, 1, 0, room).echo(0.45).finish(loud, 0.001, 0.2), 64);
    }
    for (const [name, make] of Object.entries(music)) await press(name, make(), 40);
  },
};
