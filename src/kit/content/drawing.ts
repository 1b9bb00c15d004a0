import {
  type Batch,
  type Batcher,
  type Container,
  type DefaultBatchableMeshElement,
  type Instruction,
  type InstructionSet,
  type Renderer,
  type RenderLayer,
  type RenderPipe,
  type Texture,
  ViewContainer,
} from 'pixi.js';
import { asLight, inGrey, type Showing, timer } from '../../engine';

/** Corners of quads in the order that every patch uses, shared by all of them. */
let quadIndices = new Uint32Array(0);

function indicesFor(quads: number) {
  if (quadIndices.length >= quads * 6) return quadIndices;
  quadIndices = new Uint32Array(Math.max(quads, 256) * 12);
  for (let i = 0, corner = 0; i < quadIndices.length; i += 6, corner += 4) {
    quadIndices.set([corner, corner + 1, corner + 2, corner, corner + 2, corner + 3], i);
  }
  return quadIndices;
}

/** Quads of one texture in one colour, drawn in one batch with everything around them. */
export class Patch implements DefaultBatchableMeshElement {
  texture!: Texture;
  quads = 0;
  positions = new Float32Array(8);
  uvs = new Float32Array(8);
  rgb = 0xffffff;
  /** The same with red and blue in each other's place, as the batcher wants it. */
  private bgr = 0xffffff;

  readonly batcherName = 'default';
  readonly packAsQuad = false;
  readonly topology = 'triangle-list';
  readonly indexOffset = 0;
  readonly attributeOffset = 0;
  _textureId!: number;
  _attributeStart!: number;
  _indexStart!: number;
  _batcher!: Batcher;
  _batch!: Batch;

  constructor(private readonly drawing: Drawing) {}

  get attributeSize() {
    return this.quads * 4;
  }
  get indexSize() {
    return this.quads * 6;
  }
  get indices() {
    return indicesFor(this.quads);
  }
  get blendMode() {
    return this.drawing.groupBlendMode;
  }
  get transform() {
    return this.drawing.groupTransform;
  }
  get roundPixels() {
    const { isText, isGrey, isLight } = this.drawing;
    const { a, b, c, d } = this.transform;
    // Letters stay sharp on whole pixels of the screen, but would tremble there while they grow or turn.
    const onPixels = isText && a === 1 && d === 1 && b === 0 && c === 0;
    return ((onPixels ? 1 : 0) + (isGrey ? inGrey : 0) + (isLight ? asLight : 0)) as 0 | 1;
  }
  get color() {
    const group = this.drawing.groupColorAlpha;
    const tint = group & 0xffffff;
    const own = tint === 0xffffff ? this.bgr : this.bgr === 0xffffff ? tint : multiply(tint, this.bgr);
    return (own | (group & 0xff000000)) >>> 0;
  }

  /** Nothing to draw, or a texture that a screen has destroyed. */
  get isEmpty() {
    return !this.quads || !this.texture.source;
  }

  start(texture: Texture, rgb: number) {
    this.texture = texture;
    this.quads = 0;
    this.rgb = rgb;
    this.bgr = ((rgb & 0xff) << 16) | (rgb & 0xff00) | ((rgb >> 16) & 0xff);
    return this;
  }

  /** Adds an upright rectangle; the last four are places on the texture page from 0 to 1. */
  rect(left: number, top: number, right: number, bottom: number, u0: number, v0: number, u1: number, v1: number) {
    const { positions: p, uvs: t, at } = this.grow();
    p[at] = p[at + 6] = left;
    p[at + 1] = p[at + 3] = top;
    p[at + 2] = p[at + 4] = right;
    p[at + 5] = p[at + 7] = bottom;
    t[at] = t[at + 6] = u0;
    t[at + 1] = t[at + 3] = v0;
    t[at + 2] = t[at + 4] = u1;
    t[at + 5] = t[at + 7] = v1;
  }

  /** Adds any quad, as four corners (x, y) with their places on the texture page. */
  quad(corners: ArrayLike<number>, places: ArrayLike<number>) {
    const { positions, uvs, at } = this.grow();
    positions.set(corners, at);
    uvs.set(places, at);
  }

  private grow() {
    const at = this.quads++ * 8;
    if (at + 8 > this.positions.length) {
      this.positions = enlarged(this.positions);
      this.uvs = enlarged(this.uvs);
    }
    return { positions: this.positions, uvs: this.uvs, at };
  }
}

function enlarged(values: Float32Array) {
  const larger = new Float32Array(values.length * 2);
  larger.set(values);
  return larger;
}

function multiply(a: number, b: number) {
  const channel = (shift: number) => Math.round((((a >> shift) & 0xff) * ((b >> shift) & 0xff)) / 255) << shift;
  return channel(16) | channel(8) | channel(0);
}

/** The owner of a drawing: fills it when it has to be painted. */
export interface Painter {
  /** Fills the empty drawing; called only when it is on screen and something has changed. */
  _paint(drawing: Drawing): void;
  /** Names the textures of picture files that it paints. */
  _eachTexture?(see: (texture: Texture) => void): void;
}

let epoch = 1;
/** What draws the game, once something has been seen. */
export let renderer: Renderer | undefined;

/** Pixels of the screen for one design unit. */
export const density = () => renderer?.resolution ?? 1;

/** Has every drawing painted again before it is next shown. */
export function repaintAll() {
  epoch++;
  const refresh = (container: Container) => {
    if (container instanceof Drawing) container.refresh();
    else container.children.forEach(refresh);
  };
  if (renderer?.lastObjectRendered) refresh(renderer.lastObjectRendered);
}

const late = new Set<Drawing>();

/** For changes that are found while a frame is rendered: paints the drawing again before the next one. */
export function paintLater(drawing: Drawing) {
  late.add(drawing);
  if (late.size > 1) return;
  timer.once(0, () => {
    const all = [...late];
    late.clear();
    for (const each of all) each.repaint();
  });
}

/** Glyphs are made for steps of the scale on screen, so that a text that grows needs few of them. */
const zoomStep = 0.25;
const largestZoom = 3;

/**
 * The picture of one kit object: texts, nine-slice frames and filled bars are all quads on texture pages,
 * so a whole screen goes to the graphics card in a few batches. It is painted when it is first seen.
 */
export class Drawing extends ViewContainer implements Showing {
  override readonly renderPipeId = 'drawing';
  readonly patches: Patch[] = [];
  count = 0;
  isText = false;
  /** Additive blending. */
  isLight = false;
  /** How much larger than designed a text was seen when it was painted. */
  zoom = 1;
  private grey = false;
  /** The epoch of the last painting; 0 asks for a new one. */
  private painted = 0;
  private seen = false;

  constructor(private readonly painter: Painter) {
    super({});
  }

  get isGrey() {
    return this.grey;
  }
  set isGrey(value) {
    this.grey = value;
    this.refresh();
  }

  /** Asks for a new painting before the next frame in which the drawing is seen. */
  repaint() {
    this.painted = 0;
    this.refresh();
  }

  eachTexture(see: (texture: Texture) => void) {
    this.painter._eachTexture?.(see);
  }

  /** It shows another texture now: has PixiJS collect the scene again, which loads what is missing. */
  lookAgain() {
    if (this.parentRenderGroup) this.parentRenderGroup.structureDidChange = true;
  }

  /** Has the patches sent to the graphics card again. */
  refresh() {
    // The renderer does not know the pipe before it has collected a drawing.
    if (this.seen) this.onViewUpdate();
  }

  /** The next patch to fill, above those before it. */
  patch(texture: Texture, rgb = 0xffffff) {
    this.patches[this.count] ??= new Patch(this);
    return this.patches[this.count++].start(texture, rgb);
  }

  /** A patch of this painting from `from` on that has the texture and colour, or a new one. */
  patchLike(texture: Texture, rgb: number, from: number) {
    for (let i = from; i < this.count; i++) {
      const patch = this.patches[i];
      if (patch.texture === texture && patch.rgb === rgb) return patch;
    }
    return this.patch(texture, rgb);
  }

  private get seenZoom() {
    if (!this.isText) return 1;
    const { a, b } = this.worldTransform;
    const scale = Math.ceil((Math.hypot(a, b) - 0.1) / zoomStep) * zoomStep;
    return Math.max(1, Math.min(scale, largestZoom));
  }

  /** The scale of the text has changed, so that its glyphs are no longer sharp. */
  get isBlurred() {
    return this.zoom !== this.seenZoom;
  }

  /** Paints if needed; true if the drawing now takes another place in the batches. */
  update() {
    if (this.painted === epoch) return false;
    this.painted = epoch;
    this.zoom = this.seenZoom;
    const { patches, count } = this;
    const sizes = patches.slice(0, count).map((patch) => patch.quads);
    this.count = 0;
    this.painter._paint(this);
    if (this.count !== count) return true;
    return sizes.some((size, i) => {
      const patch = patches[i];
      if (patch.quads !== size || !patch.texture.source) return true;
      return size > 0 && !patch._batcher?.checkAndUpdateTexture(patch, patch.texture);
    });
  }

  override collectRenderablesSimple(instructions: InstructionSet, target: Renderer, layer: RenderLayer) {
    this.seen = true;
    renderer = target;
    const pipes = target.renderPipes as unknown as { drawing?: DrawingPipe };
    pipes.drawing ??= new DrawingPipe(target);
    super.collectRenderablesSimple(instructions, target, layer);
  }

  /** Always drawn in the common batches. */
  get batched() {
    return true;
  }

  protected override updateBounds() {
    this._bounds.clear();
    for (const { positions, quads } of this.patches.slice(0, this.count)) {
      for (let i = 0; i < quads * 8; i += 2) {
        this._bounds.addFrame(positions[i], positions[i + 1], positions[i], positions[i + 1]);
      }
    }
  }

  override destroy() {
    super.destroy();
    this.patches.length = this.count = 0;
  }
}

let beforeBatches = () => {};

/** Runs `fn` in each frame after all drawings have been painted, before the graphics card gets them. */
export const onceAllPainted = (fn: () => void) => {
  beforeBatches = fn;
};

/** Brings drawings into the batches of PixiJS. */
class DrawingPipe implements RenderPipe<Drawing> {
  private resolution: number;
  /** Stands before the batches, so that it is executed before them. */
  private readonly start: Instruction = { renderPipeId: 'drawing', canBundle: true };

  constructor(private readonly renderer: Renderer) {
    this.resolution = renderer.resolution;
    renderer.on('resize', () => {
      if (this.resolution === renderer.resolution) return;
      this.resolution = renderer.resolution;
      repaintAll();
    });
  }

  addRenderable(drawing: Drawing, instructions: InstructionSet) {
    const at = instructions.instructions.indexOf(this.start);
    if (at < 0 || at >= instructions.instructionSize) instructions.add(this.start);
    drawing.update();
    const { batch } = this.renderer.renderPipes;
    for (let i = 0; i < drawing.count; i++) {
      if (!drawing.patches[i].isEmpty) batch.addToBatch(drawing.patches[i], instructions);
    }
  }

  execute() {
    beforeBatches();
  }

  validateRenderable(drawing: Drawing) {
    return isSeen(drawing) && drawing.update();
  }

  updateRenderable(drawing: Drawing) {
    if (drawing.isBlurred) paintLater(drawing);
    for (let i = 0; i < drawing.count; i++) {
      const patch = drawing.patches[i];
      if (!patch.isEmpty) patch._batcher.updateElement(patch);
    }
  }
}

const isSeen = (container: Container) => container.globalDisplayStatus === 7;
