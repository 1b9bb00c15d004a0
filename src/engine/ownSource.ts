import { ExtensionType, type GlTexture, TextureSource } from 'pixi.js';

/** A texture source that uploads itself to the GPU. */
// biome-ignore lint/suspicious/noExplicitAny: as PixiJS has it
export abstract class OwnSource<Resource extends Record<string, any> = any> extends TextureSource<Resource> {
  override uploadMethodId = 'own';

  /** Fills the bound texture: when it is first drawn, after each update, and after a lost context. */
  abstract send(texture: GlTexture, gl: WebGL2RenderingContext, version: number): void;
}

/** Gives the texture this size, with these pixels or none. */
export function allocate(
  texture: GlTexture,
  gl: WebGL2RenderingContext,
  width: number,
  height: number,
  data: Uint8Array | null = null,
) {
  gl.texImage2D(texture.target, 0, texture.internalFormat, width, height, 0, texture.format, texture.type, data);
  Object.assign(texture, { width, height });
}

export const ownUploader = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'own' },
  id: 'own',
  upload: (source: OwnSource, ...to: Parameters<OwnSource['send']>) => source.send(...to),
};
