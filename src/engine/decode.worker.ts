import type { PictureTask, RawPixels } from './decode';

/** Browsers keep blue before red, graphics cards red before blue. */
function turn(pixels: Uint32Array) {
  for (let i = 0; i < pixels.length; i++) {
    const pixel = pixels[i];
    pixels[i] = (pixel & 0xff00ff00) | ((pixel >>> 16) & 255) | ((pixel & 255) << 16);
  }
}

async function decode(file: Blob): Promise<RawPixels> {
  const bitmap = await createImageBitmap(file);
  const frame = new VideoFrame(bitmap, { timestamp: 0 });
  bitmap.close();
  const { codedWidth: width, codedHeight: height, format } = frame;
  if (format !== 'BGRA' && format !== 'RGBA') throw new Error(`Colours in an order of their own: ${format}`);
  const pixels = new Uint32Array(width * height);
  await frame.copyTo(pixels);
  frame.close();
  if (format === 'BGRA') turn(pixels);
  return { width, height, data: new Uint8Array(pixels.buffer) };
}

/** Decodes pictures off the main thread. Where that fails, `decode` falls back to `createImageBitmap`. */
addEventListener('message', async ({ data: { id, file } }: MessageEvent<PictureTask>) => {
  const pixels = await decode(file).catch(() => undefined);
  postMessage({ id, pixels }, { transfer: pixels ? [pixels.data.buffer] : [] });
});

postMessage({});
