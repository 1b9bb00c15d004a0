/**
 * The compiled form of a UI package: what the layout build writes and the kit builds objects from.
 * Units are design units; pages are numbered in the order of their controller.
 */

export interface PackageData {
  /** Short id that stands in component addresses: "ui://" + package id + component id. */
  id: string;
  name: string;
  components: Record<string, ComponentData>;
  images: Record<string, ImageData>;
  /** Texture pages, as paths inside the package's bundle. */
  pages: string[];
}

/** A picture on a texture page; place and size in pixels of that page. */
export interface ImageData {
  page: number;
  x: number;
  y: number;
  w: number;
  h: number;
  /** Pixels for one design unit; 2 unless stated. */
  density?: number;
  /** Widths of the unstretched edges in design units: left, top, right, bottom. */
  slice?: [number, number, number, number];
  /** The picture repeats instead of stretching. */
  tile?: boolean;
}

export type ComponentKind = 'component' | 'button' | 'label' | 'bar' | 'slider' | 'combo';

export interface ComponentData {
  id: string;
  name: string;
  kind: ComponentKind;
  width: number;
  height: number;
  /** Pivot as shares of the size; the third value makes it the anchor. */
  pivot?: [x: number, y: number, anchor?: boolean];
  /** Takes every touch on its rectangle, also where it has no children. */
  opaque?: boolean;
  /** Cuts off what lies outside its rectangle. */
  clip?: boolean;
  /** Left out of the hit test: touches go to what lies below. */
  untouchable?: boolean;
  scroll?: ScrollData;
  controllers?: ControllerData[];
  children: ChildData[];
  transitions?: TransitionData[];
  button?: ButtonData;
  bar?: BarData;
  slider?: { whole?: boolean };
  combo?: { popup: ComponentRef; rows?: number };
}

/** "Package/Component". */
export type ComponentRef = string;

export interface ScrollData {
  axis: 'x' | 'y' | 'both';
  /** Also cuts off what needs no scrolling. */
  clip?: boolean;
  /** Free space inside the edges: left, top, right, bottom. */
  padding?: [number, number, number, number];
}

export interface ControllerData {
  name: string;
  /** Names of the pages; an empty text for a page without name. */
  pages: string[];
  start?: number;
  /** Transition that starts when a page is entered, by page index. */
  plays?: Record<number, string>;
}

export interface ButtonData {
  mode?: 'plain' | 'check' | 'radio';
  /** A click leaves `selected` alone. */
  keep?: boolean;
  /** Name of the click sound; an empty text for silence; absent for the usual one. */
  sound?: string;
  /** How a press shows: smaller and darker (default), or only by the button's own pages. */
  press?: 'shrink' | 'none';
}

export interface BarData {
  title?: 'percent' | 'value' | 'value/max' | 'none';
  /** Side from which the child `bar` is filled. */
  from?: 'left' | 'right' | 'top' | 'bottom';
}

export type ChildKind =
  | 'use' // another component
  | 'text'
  | 'rich'
  | 'input'
  | 'image'
  | 'loader'
  | 'list'
  | 'graph'
  | 'group';

export interface ChildData {
  kind: ChildKind;
  name: string;
  /** Top left corner, or the anchor where the pivot is one. */
  x: number;
  y: number;
  w: number;
  h: number;
  pivot?: [x: number, y: number, anchor?: boolean];
  scale?: [number, number];
  rotation?: number;
  alpha?: number;
  hidden?: boolean;
  untouchable?: boolean;
  grey?: boolean;
  /** Name of the group that the child belongs to. */
  group?: string;
  follow?: FollowData[];
  steer?: SteerData[];
  /** A button that selects this page and is selected while the page is. */
  link?: { controller: string; page: number };
  /** Text shown by texts, labels and buttons. */
  text?: string;
  icon?: string;
  /** What `npm run book` shows there, where no code fills it. */
  sample?: string;

  use?: UseData;
  textStyle?: TextData;
  input?: InputData;
  image?: PictureData;
  loader?: LoaderData;
  list?: ListData;
  graph?: GraphData;
  groupLayout?: GroupData;
}

/** A layout constraint: how a child follows a change in size or place of its parent or of a sibling (`to`). */
export interface FollowData {
  to?: string;
  x?: 'left' | 'center' | 'right' | 'width' | 'share';
  y?: 'top' | 'middle' | 'bottom' | 'height' | 'share';
}

export type SteeredProperty =
  | 'show' // values: true on the pages that show the child
  | 'xy'
  | 'size'
  | 'scale'
  | 'rotation'
  | 'alpha'
  | 'color'
  | 'grey'
  | 'touchable'
  | 'text'
  | 'fontSize'
  | 'textStyle' // name of a style of the theme
  | 'icon'; // picture of an image, a loader or a button

/** What one controller does to one property: a value for each page, null where the page leaves it alone. */
export interface SteerData {
  controller: string;
  property: SteeredProperty;
  values: unknown[];
  /** The change is animated: duration and easing. */
  move?: { seconds: number; ease?: string };
}

export interface UseData {
  of: ComponentRef;
  /** Start pages of the component's own controllers. */
  pages?: Record<string, number | string>;
  /** Settings of named children inside it, applied before its logic is constructed. */
  set?: Record<string, { text?: string; icon?: string; hidden?: boolean; pages?: Record<string, number | string> }>;
  selected?: boolean;
  disabled?: boolean;
  value?: number;
  max?: number;
}

export interface TextData {
  /** Name of a text style of the theme. */
  style: string;
  size?: number;
  /** Colour name of the theme or "#rrggbb". */
  color?: string;
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  /** What grows with the text: both sides (default), only the height, nothing, or the letters shrink to fit. */
  auto?: 'both' | 'height' | 'none' | 'shrink';
  single?: boolean;
  /** Where both sides grow: letters of a wider text shrink. */
  maxWidth?: number;
  lineHeight?: number;
}

export interface InputData {
  prompt?: string;
  maxLength?: number;
  digits?: boolean;
  lines?: boolean;
}

export interface PictureData {
  /** "ui://Package/image". */
  src: string;
  color?: string;
  fill?: 'left' | 'right' | 'top' | 'bottom' | 'radial';
  flip?: 'x' | 'y' | 'both';
  blend?: 'add';
}

export interface LoaderData {
  url?: string;
  /** "size": takes the picture's size; "fit": inside the own rectangle, "fill": covers it, "stretch": exactly on it. */
  mode?: 'size' | 'fit' | 'fill' | 'stretch';
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
}

export interface ListData {
  item?: ComponentRef;
  flow: 'column' | 'row' | 'grid' | 'grid-x';
  gapX?: number;
  gapY?: number;
  /** Columns of a grid (rows of a "grid-x"); as many as fit when absent. */
  columns?: number;
  select?: 'none' | 'single' | 'multiple';
  virtual?: boolean;
  loop?: boolean;
  scroll?: ScrollData;
  align?: 'left' | 'center' | 'right';
  /** "around": free space is spread between the lines. */
  valign?: 'top' | 'middle' | 'bottom' | 'around';
  /** Rows written by hand. */
  rows?: (Omit<UseData, 'of'> & { of?: ComponentRef; name?: string; text?: string; icon?: string })[];
}

export interface GraphData {
  shape: 'none' | 'rect' | 'ellipse' | 'polygon';
  color?: string;
  line?: string;
  lineWidth?: number;
  radius?: number;
  points?: number[];
}

/** Members stand one after the other; hidden ones take no room. */
export interface GroupData {
  flow: 'row' | 'column';
  gap?: number;
  /** What stays in place when the length changes; "start" unless stated. */
  align?: 'start' | 'center' | 'end';
}

export interface TransitionData {
  name: string;
  /** Starts when the object comes on stage. */
  auto?: boolean;
  /** How often it runs; -1 without end. */
  times?: number;
  steps: TransitionStep[];
}

export interface TransitionStep {
  /** Name of the child; the component itself when absent. */
  target?: string;
  at: number;
  seconds?: number;
  ease?: string;
  /**
   * "move" shows the object [x, y] from its place; "show" takes a boolean, "page" "controller:page",
   * "play" the name of a transition of the target, "sound" the name of a sound; the others as in a steered property.
   */
  property: 'xy' | 'move' | 'scale' | 'rotation' | 'alpha' | 'size' | 'color' | 'show' | 'page' | 'play' | 'sound';
  /** Start value; absent: the target's current one. */
  from?: unknown;
  to: unknown;
}

/** Fonts, colours and text styles by the names that layouts use. */
export interface ThemeData {
  fonts: Record<string, { family: string; weight: number }>;
  colors: Record<string, string>;
  text: Record<string, TextStyle>;
}

export interface TextStyle {
  font: string;
  size: number;
  color: string;
  lineHeight?: number;
  /** Centred on the contour and painted under the fill: half of the width shows. */
  outline?: { width: number; color: string };
  shadow?: { x: number; y: number; color: string };
  letterSpacing?: number;
}
