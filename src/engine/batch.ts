import { generateTextureBatchBitGl } from 'pixi.js';

/**
 * Flags for `roundPixels` of an element in PixiJS's batch: greyscale, and additive blending. A filter or a blend mode
 * would end the batch.
 */
export const inGrey = 2;
export const asLight = 4;

/** White in grey: gold and jade would shine like silver otherwise. */
const coldIron = 'vec3(0.64, 0.6, 0.55)';

/**
 * Textures in one batch. PixiJS would take as many as the GPU allows, and each of them lengthens the compilation of the
 * shader before the first frame.
 */
export const texturesInBatch = 8;
let taught = false;

/** Extends PixiJS's batch shader by these flags; before the first frame is drawn. */
export function teachBatch() {
  if (taught) return;
  taught = true;
  const { vertex, fragment } = generateTextureBatchBitGl(texturesInBatch);
  vertex!.header += 'out float vGrey; out float vLight;';
  vertex!.main += `
    vGrey = step(${inGrey}., mod(aTextureIdAndRound.x, ${asLight}.));
    vLight = step(${asLight}., aTextureIdAndRound.x);`;
  const rounds = 'aTextureIdAndRound.x == 1.';
  if (!vertex?.end?.includes(rounds)) throw new Error(`The batch shader of PixiJS has changed: no "${rounds}" in it`);
  vertex.end = vertex.end.replace(rounds, 'mod(aTextureIdAndRound.x, 2.) == 1.');
  fragment!.header += 'in float vGrey; in float vLight;';
  fragment!.end = `${fragment!.end ?? ''}
    if (vGrey > 0.5) finalColor.rgb = ${coldIron} * dot(finalColor.rgb, vec3(0.299, 0.587, 0.114));
    if (vLight > 0.5) finalColor.a = 0.0;`;
}
