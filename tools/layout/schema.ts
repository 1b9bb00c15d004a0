/** The elements and attributes of layout files. What is not listed here is refused. */

const room = 'name width height minWidth minHeight grow self x y right bottom inset margin dx dy hidden show repeat if';
/**
 * Builds on `room`, so a name added there reaches containers and placed elements alike, while one
 * added here stays closed to row, column, grid, stack and slot.
 */
const place = `${room} scale rotation alpha pivot anchor touch grey group follow`;
const flow = 'gap pad align valign wrap columns bg';
const definition =
  'id class logic frame screen flow opaque clip scroll sound mode keep press shows from whole popup rows';
const text = 'style color size align valign lines maxWidth';
/**
 * Shared by `step` and `when`: a name added here is accepted in both.
 */
const look = 'alpha scale rotation color grey touch';

/**
 * Each text is split at single blanks, so a doubled or trailing blank would make the empty name an
 * accepted attribute. A name that comes in through two of the shared lists counts once, since the
 * result is a set.
 */
export const elements: Record<string, Set<string>> = Object.fromEntries(
  Object.entries({
    component: `${place} ${flow} ${definition} as link`,
    button: `${place} ${flow} ${definition} as link`,
    label: `${place} ${flow} ${definition} as link`,
    bar: `${place} ${flow} ${definition} as link`,
    slider: `${place} ${flow} ${definition} as link`,
    combo: `${place} ${flow} ${definition} as link`,
    template: `${place} ${flow} ${definition}`,
    row: `${room} ${flow} live`,
    column: `${room} ${flow} live`,
    grid: `${room} ${flow}`,
    stack: `${room} ${flow}`,
    slot: `${room} ${flow} flow`,
    part: 'of if',
    use: `${place} of title icon selected disabled value max link color sample`,
    text: `${place} ${text}`,
    rich: `${place} ${text}`,
    input: `${place} ${text} prompt max digits multiline`,
    image: `${place} src color fill flip blend`,
    loader: `${place} url mode align valign color sample`,
    list: `${place} item flow gap columns lines select virtual loop scroll clip pad align valign sample`,
    graph: `${place} shape color line lineWidth radius points`,
    mark: place,
    space: 'width height grow if',
    data: 'name if',
    group: 'name show alpha if',
    controller: 'name pages count start plays if',
    transition: 'name auto times if',
    step: `child at seconds ease move xy size show page play sound ${look}`,
    when: `page x y dx dy width height text size style icon src seconds ease ${look}`,
    set: 'name text icon hidden',
    param: 'name default',
  }).map(([tag, attributes]) => [tag, new Set(attributes.split(' '))]),
);

const flags = 'hidden touch grey virtual loop opaque clip live digits multiline selected disabled keep whole auto wrap';
/**
 * The pattern for these takes "12", "-3" and ".5", but refuses "5.", "+3" and an empty value,
 * because a digit must come last and only a minus may lead.
 */
const figures =
  'x y right bottom dx dy grow rotation alpha minWidth minHeight maxWidth lineWidth radius count max seconds at times';
/**
 * One list serves every element that has the attribute: `align` covers text and containers, `mode`
 * covers loaders and components. Values are parted by blanks, so `value/max` is a single one.
 */
const choices = {
  align: 'left center right between around',
  valign: 'top middle bottom between around',
  self: 'left center right top middle bottom stretch',
  flow: 'row column stack grid grid-x',
  scroll: 'x y both none',
  select: 'none single multiple',
  mode: 'size fit fill stretch plain check radio',
  press: 'shrink none',
  shows: 'percent value value/max none',
  from: 'left right top bottom',
  shape: 'rect ellipse polygon none',
  fill: 'left right top bottom radial',
  flip: 'x y both',
  blend: 'add',
};
/**
 * Keyed by the attribute alone, never by its element. An array lists the exact values, a pattern
 * must match the whole value. Width and height may end in % but take no minus; `pad` and its like
 * take one to four numbers with one blank between them, so "12 8" passes and "12,8" does not.
 */
const forms: Record<string, string[] | RegExp> = {
  ...Object.fromEntries(flags.split(' ').map((name) => [name, ['true', 'false']])),
  ...Object.fromEntries(figures.split(' ').map((name) => [name, /^-?\d*\.?\d+$/])),
  ...Object.fromEntries(Object.entries(choices).map(([name, values]) => [name, values.split(' ')])),
  ...Object.fromEntries(['width', 'height'].map((name) => [name, /^\d*\.?\d+%?$/])),
  ...Object.fromEntries(['pad', 'inset', 'margin', 'gap'].map((name) => [name, /^-?[\d.]+( -?[\d.]+){0,3}$/])),
  repeat: /^\d+(-\d+)?$/,
};

/** What is wrong with the value of an attribute; nothing when it may stand. */
export function wrongValue(name: string, value: string) {
  const form = forms[name];
  // An attribute without a form may hold anything; whether an element may have it at all is for
  // `elements` to say. For example, align="middle" fails, as "middle" is listed only for `valign`
  // and `self`.
  if (!form || (Array.isArray(form) ? form.includes(value) : form.test(value))) return undefined;
  // All patterns except that of `repeat` end up as "a number", so a new pattern of another kind
  // needs a branch of its own here.
  const wanted = Array.isArray(form)
    ? `one of ${form.join(', ')}`
    : name === 'repeat'
      ? 'like "5" or "0-4"'
      : 'a number';
  return `${name}="${value}" should be ${wanted}`;
}

/** Elements that are components of their own: at the top of a file, or in place inside another one. */
export const definitions = new Set(['component', 'button', 'label', 'bar', 'slider', 'combo']);

/** What only the place where a component stands can say of it. */
export const placing = new Set(
  'hidden show x y right bottom inset margin dx dy scale rotation alpha grey group follow link'.split(' '),
);

/** Elements that only arrange what they hold. */
export const containers = new Set(['row', 'column', 'grid', 'stack', 'slot']);

/** Elements that take no room. */
export const roomless = new Set(['data', 'group']);

/** Elements that tell something about their parent instead of standing in it. */
export const remarks = new Set(['controller', 'transition', 'when', 'set', 'param', 'step']);

/** The name that the writer most likely meant, as the end of a message. */
export function meant(word: string, names: Iterable<string>) {
  let best = '';
  // One more than the largest distance accepted, as the test below is strict: words of up to eight
  // letters may be 2 off, one of twelve letters 4. "heigth" is 2 away from "height", since swapped
  // letters count as two changes, and still finds it.
  let least = Math.max(2, Math.floor(word.length / 3)) + 1;
  for (const name of names) {
    const distance = difference(word.toLowerCase(), name.toLowerCase());
    // Among equally close names the first one stays, so the order of `names` decides.
    if (distance < least) [best, least] = [name, distance];
  }
  // With no name close enough this is the empty text, which can be appended to a message as it is.
  return best && `; did you mean "${best}"?`;
}

/** How many letters must be added, dropped or changed. */
function difference(a: string, b: string) {
  // `row[j]` is the distance from the letters of `a` read so far to the first j letters of `b`.
  // Before any is read, that is j additions.
  let row = Array.from({ length: b.length + 1 }, (_, i) => i);
  for (let i = 1; i <= a.length; i++) {
    const next = [i];
    // The cheapest of three ways: drop a letter of `a`, add one of `b`, or go on from both shorter
    // words, which is free when the letters are equal. `next[j - 1]` must be there already, so j
    // runs upwards.
    for (let j = 1; j <= b.length; j++)
      next[j] = Math.min(row[j]! + 1, next[j - 1]! + 1, row[j - 1]! + (a[i - 1] === b[j - 1] ? 0 : 1));
    row = next;
  }
  return row[b.length]!;
}

/**
 * Unlike the attribute lists, these names are split at any white space, so the text may run over
 * several lines.
 */
const inAll = `addChild addChildAt alpha child childAt childCount childRemoved children childrenChanged clip color component
  constructor contains controller createDisplay createNode data display dispose disposeParts enabled frameChanged grey
  greyChanged group has height holder icon indexOf isAtWork isDisposed moveBefore name node off offAll on onConstruct onStage opaque
  parent pivotIsAnchor pivotX pivotY place placeDisplay removeChild removeFromParent rotation scaleX scaleY scroll selectPages
  setIndex setPivot setScale setSize setXY settle setup sizeChanged takeOut text toGlobal toLocal touchable transition visible
  width x y`;
const inLabels = `${inAll} setVars title titleColor`;
const inButtons = `${inLabels} clickItv resetClickItv selected setClickItvTmNow`;
const inBars = `${inLabels} max min value`;

/** What the kit's classes have already, so that no child can be a field of that name. */
export const members: Record<string, Set<string>> = Object.fromEntries(
  Object.entries({
    component: inAll,
    label: inLabels,
    button: inButtons,
    combo: `${inButtons} items selectedIndex value values`,
    bar: inBars,
    slider: inBars,
  }).map(([kind, names]) => [kind, new Set(names.split(/\s+/))]),
);
