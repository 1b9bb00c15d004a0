import {
  type BLEND_MODES,
  ExtensionType,
  type InstructionSet,
  type Renderer,
  type RenderPipe,
  Texture,
  ViewContainer,
} from 'pixi.js';
import { asLight } from '../batch';
import type { Attachment } from './attachment';
import type { Blend, SkeletonData } from './data';
import { type Pose, place } from './pose';

const nothing = new Float32Array(8);
const corners = new Uint16Array([0, 1, 2, 0, 2, 3]);

/** One slot as the renderer's batches take it: points, their places on the texture, and a colour. */
class SlotElement {
  readonly batcherName = 'default';
  readonly topology = 'triangle-list';
  readonly packAsQuad = false;
  readonly indexOffset = 0;
  readonly attributeOffset = 0;
  readonly roundPixels: 0 | 1;
  positions = new Float32Array(8);
  uvs: Float32Array = nothing;
  indices: Uint16Array = corners;
  attachment: Attachment | undefined;
  tint = 0xffffffff;
  // Written by the batcher.
  _textureId = 0;
  _attributeStart = 0;
  _indexStart = 0;
  _batcher = null!;
  _batch = null!;

  constructor(
    private readonly view: SkeletonView,
    private readonly blend: Blend,
    public texture = Texture.EMPTY,
  ) {
    this.roundPixels = (blend === 'add' ? asLight : 0) as 0;
  }

  get transform() {
    return this.view.groupTransform;
  }
  get blendMode(): BLEND_MODES {
    return this.blend === 'normal' || this.blend === 'add' ? this.view.groupBlendMode : this.blend;
  }
  get color() {
    return multiply(this.view.groupColorAlpha, this.tint);
  }
  get attributeSize() {
    return this.positions.length / 2;
  }
  get indexSize() {
    return this.indices.length;
  }
}

/** Two colours of four bytes, each byte a share of 255. */
function multiply(a: number, b: number) {
  if (b === 0xffffffff) return a;
  let result = 0;
  for (let shift = 0; shift < 32; shift += 8) {
    result |= Math.round((((a >>> shift) & 255) * ((b >>> shift) & 255)) / 255) << shift;
  }
  return result >>> 0;
}

/**
 * The drawing of a figure. All its slots go into the renderer's common batches, so that figures which share a texture
 * cost no draw call of their own; what is hidden stays there without size, since only another order is a new batch.
 */
export class SkeletonView extends ViewContainer {
  override readonly renderPipeId = 'skeleton';
  override batched = true;
  elements: SlotElement[] = [];
  order: Uint16Array = new Uint16Array();
  /** The render instructions must be rebuilt. */
  rebuild = false;

  constructor() {
    super({ label: 'skeleton' });
  }

  eachTexture(see: (texture: Texture) => void) {
    for (const { texture } of this.elements) see(texture);
  }

  /** Takes the slots of another figure; without one nothing is drawn. */
  setData(data: SkeletonData | undefined) {
    const texture = data?.textures.values().next().value;
    this.elements = data?.slots.map((slot) => new SlotElement(this, slot.blend, texture)) ?? [];
    this.order = new Uint16Array();
    this.rebuild = true;
    this.onViewUpdate();
  }

  /** Shows a pose, with the attachment that each slot has in it. */
  show(pose: Pose, attachments: readonly (Attachment | undefined)[]) {
    const { slots, textures } = pose.data;
    if (this.order !== pose.order) {
      this.order = pose.order;
      this.rebuild = true;
    }
    for (let i = 0; i < slots.length; i++) {
      const element = this.elements[i];
      const attachment = attachments[i];
      const alpha = pose.colours[i * 4 + 3];
      if (!attachment || alpha <= 0) {
        element.positions.fill(0);
        continue;
      }
      if (element.attachment !== attachment) this.attach(element, attachment, textures.get(attachment.page));
      place(pose, slots[i].bone, attachment, pose.bends[i], element.positions);
      element.tint = pack(pose.colours, i * 4, attachment.colour);
    }
    this.onViewUpdate();
  }

  private attach(element: SlotElement, attachment: Attachment, texture = Texture.EMPTY) {
    element.attachment = attachment;
    element.uvs = attachment.uvs;
    if (element.positions.length !== attachment.uvs.length || element.texture.source !== texture.source)
      this.rebuild = true;
    if (element.indices !== attachment.indices) this.rebuild = true;
    if (element.positions.length !== attachment.uvs.length) element.positions = new Float32Array(attachment.uvs.length);
    element.indices = attachment.indices;
    element.texture = texture;
  }

  protected override updateBounds() {
    const bounds = this._bounds;
    bounds.clear();
    for (const { positions } of this.elements) {
      for (let i = 0; i < positions.length; i += 2) {
        if (positions[i] || positions[i + 1])
          bounds.addFrame(positions[i], positions[i + 1], positions[i], positions[i + 1]);
      }
    }
    if (!bounds.isValid) bounds.set(0, 0, 0, 0);
  }
}

/** A slot's colour times its attachment's, in the renderer's order of bytes. */
function pack(colours: Float32Array, at: number, own: readonly number[]) {
  let result = 0;
  for (let i = 0; i < 4; i++) result |= Math.round(Math.min(1, Math.max(0, colours[at + i] * own[i])) * 255) << (i * 8);
  return result >>> 0;
}

/** Hands the slots of figures to the renderer. `startRenderer` adds it to PixiJS before the renderer exists. */
export class SkeletonPipe implements RenderPipe<SkeletonView> {
  static readonly extension = {
    type: [ExtensionType.WebGLPipes, ExtensionType.WebGPUPipes],
    name: 'skeleton',
  } as const;

  constructor(private renderer: Renderer) {}

  validateRenderable(view: SkeletonView) {
    return view.rebuild;
  }

  addRenderable(view: SkeletonView, instructions: InstructionSet) {
    view.rebuild = false;
    for (const slot of view.order) this.renderer.renderPipes.batch.addToBatch(view.elements[slot], instructions);
  }

  updateRenderable(view: SkeletonView) {
    for (const slot of view.order) {
      const element = view.elements[slot];
      (element._batcher as { updateElement(element: SlotElement): void }).updateElement(element);
    }
  }

  destroyRenderable(_view: SkeletonView) {}

  destroy() {
    this.renderer = null!;
  }
}
