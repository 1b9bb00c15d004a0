import type { PictureTask, RawPixels } from './decode';

/** What shines through is dimmed by as much, which is how the game draws. */
function dim(data: Uint8Array) {
  for (let at = 0; at < data.length; at += 4) {
    const opacity = data[at + 3] / 255;
    if (opacity === 1) continue;
    data[at] = data[at] * opacity + 0.5;
    data[at + 1] = data[at + 1] * opacity + 0.5;
    data[at + 2] = data[at + 2] * opacity + 0.5;
  }
}

async function decode(file: Blob): Promise<RawPixels> {
  const decoder = new ImageDecoder({ type: file.type, data: await file.arrayBuffer() });
  const { image } = await decoder.decode();
  const { codedWidth: width, codedHeight: height } = image;
  const data = new Uint8Array(width * height * 4);
  await image.copyTo(data, { format: 'RGBA' });
  image.close();
  decoder.close();
  dim(data);
  return { width, height, data };
}

/** Decodes pictures beside the page. Where it fails, the page has another way. */
addEventListener('message', async ({ data: { id, file } }: MessageEvent<PictureTask>) => {
  const pixels = await decode(file).catch(() => undefined);
  postMessage({ id, pixels }, { transfer: pixels ? [pixels.data.buffer] : [] });
});
