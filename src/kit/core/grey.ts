import { generateTextureBatchBitGl } from 'pixi.js';

/**
 * Added to `roundPixels` of an element of PixiJS's batch, it draws the element in greys.
 * Filters would cost a texture for every grey icon, and a new batch.
 */
export const greyFlag = 2;

/** White in grey: gold and jade would shine like silver otherwise. */
const coldIron = 'vec3(0.64, 0.6, 0.55)';

const greatestTextureCount = 32;
let taught = false;

/** Teaches the shader of the batch what `greyFlag` means; before the first frame is drawn. */
export function teachGrey() {
  if (taught) return;
  taught = true;
  for (let textures = 1; textures <= greatestTextureCount; textures++) {
    const { vertex, fragment } = generateTextureBatchBitGl(textures);
    vertex!.header += 'out float vGrey;';
    vertex!.main += `vGrey = step(${greyFlag}.0, aTextureIdAndRound.x);`;
    vertex!.end = vertex!.end!.replace('aTextureIdAndRound.x == 1.', 'mod(aTextureIdAndRound.x, 2.) == 1.');
    fragment!.header += 'in float vGrey;';
    fragment!.end = `${fragment!.end ?? ''}
      if (vGrey > 0.5) finalColor.rgb = ${coldIron} * dot(finalColor.rgb, vec3(0.299, 0.587, 0.114));`;
  }
}
