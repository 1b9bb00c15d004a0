import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { basename, dirname, join, relative } from 'node:path';
import type { ComponentData, ImageData, PackageData, ThemeData } from '../../src/kit/data.ts';
import { compile } from './compile.ts';
import { type Definition, expand } from './expand.ts';
import { type Face, faceOf, type References, within } from './face.ts';
import { arrange, isText, type Layout, type Measures } from './flex.ts';
import { Circle, Memo } from './memo.ts';
import { definitions, meant } from './schema.ts';
import { edges, number, numbers } from './values.ts';
import { logicOf } from './views.ts';
import { type Element, type Problem, parseXml } from './xml.ts';

interface Atlas {
  pages: string[];
  images: Record<string, ImageData>;
}

/** A UI package: the folder `assets/<bundle>/<name>/`. */
interface Folder {
  name: string;
  bundle: string;
  files: string[];
}

/** The bundles that hold UI packages. */
export const bundles = ['main', 'fgui', 'fguiFirstLogin', 'fguiFirstChooseRole'];

export interface Package {
  bundle: string;
  data: PackageData;
  faces: Map<string, Face>;
}

/** All layouts of the game. Building again makes only what changed files touch. */
export class Project {
  private readonly memo = new Memo<Problem>();
  private readonly stamps = new Map<string, number>();
  private readonly unreadable = new Map<string, Problem[]>();
  /** The component in which an element stands. */
  private readonly owners = new WeakMap<Element, Definition>();
  private templates = new Map<string, string>();
  private known: string[] = [];

  constructor(private readonly root: string) {}

  build(): { packages: Package[]; problems: Problem[] } {
    const folders = this.findFolders();
    const problems = new Map<string, Problem>();
    const add = (found: Problem[]) => {
      for (const problem of found) problems.set(`${problem.file}:${problem.line} ${problem.reason}`, problem);
    };
    const all = this.findDefinitions(folders, add);
    const packages = folders.map((folder) => this.pack(folder, all.get(folder.name)!, add));
    for (const [path, found] of this.unreadable) if (existsSync(path)) add(found);
    return {
      packages,
      problems: [...problems.values()].sort((a, b) => a.file.localeCompare(b.file) || a.line - b.line),
    };
  }

  // What lies on disk

  private findFolders(): Folder[] {
    const { memo } = this;
    const assets = join(this.root, 'assets');
    const theme = join(assets, 'main/Theme');
    this.input('theme', join(theme, 'theme.json'), JSON.parse);
    this.templates = new Map(list(join(theme, 'templates')).map((path) => [basename(path, '.xml'), path]));
    for (const [name, path] of this.templates) this.layoutFile(path, `template ${name}`);
    return bundles.flatMap((bundle) =>
      list(join(assets, bundle)).flatMap((path) => {
        if (!statSync(path, { throwIfNoEntry: false })?.isDirectory()) return [];
        const name = basename(path);
        const own = join(path, 'package.xml');
        const all = list(path, true);
        const files = all.filter((file) => /^(?!.*templates).*\.xml$/.test(file) && file !== own);
        this.atlas(
          name,
          path,
          all.filter((file) => basename(file) === 'atlas.json'),
        );
        this.input(`id ${name}`, own, (text) => /id="(\w+)"/.exec(text)?.[1]);
        for (const file of files) this.layoutFile(file);
        return files.length || memo.read(`atlas ${name}`) ? [{ name, bundle, files }] : [];
      }),
    );
  }

  /** The pictures of a package: those in its own folder, and those that features keep in folders inside it. */
  private atlas(name: string, folder: string, files: string[]) {
    const { memo } = this;
    for (const file of files) this.input(`pictures ${file}`, file, JSON.parse);
    memo.set(`atlases ${name}`, files.join('\n'));
    memo.get(`atlas ${name}`, () => {
      const whole: Atlas = { pages: [], images: {} };
      const homes = new Map<string, string>();
      for (const file of memo.read<string>(`atlases ${name}`)?.split('\n') ?? []) {
        const { pages, images } = memo.read<Atlas>(`pictures ${file}`) ?? { pages: [], images: {} };
        const here = relative(this.root, file);
        for (const [image, data] of Object.entries(images)) {
          const twin = homes.get(image);
          if (twin) memo.note({ file: here, line: 1, reason: `the picture "${image}" is in ${twin} already` });
          homes.set(image, here);
          whole.images[image] = { ...data, page: data.page + whole.pages.length };
        }
        whole.pages.push(...pages.map((page) => join(relative(folder, dirname(file)), page)));
      }
      return whole.pages.length ? whole : undefined;
    });
  }

  private layoutFile(path: string, key = path) {
    this.input(key, path, (text) => {
      const file = relative(this.root, path);
      const problems: Problem[] = [];
      this.unreadable.set(path, problems);
      return parseXml(text, file, (problem) => problems.push(problem));
    });
  }

  /** Reads a file again when it is another one than last time. */
  private input(key: string, path: string, parse: (text: string) => unknown) {
    const stamp = statSync(path, { throwIfNoEntry: false })?.mtimeMs;
    if (this.stamps.get(path) === stamp) return;
    if (stamp === undefined) {
      this.stamps.delete(path);
      this.unreadable.delete(path);
      return this.memo.set(key, undefined);
    }
    this.stamps.set(path, stamp);
    try {
      this.memo.set(key, parse(readFileSync(path, 'utf8')));
    } catch (error) {
      this.unreadable.set(path, [{ file: relative(this.root, path), line: 1, reason: String(error) }]);
    }
  }

  /** The components of all packages, under the names that layouts use for them. */
  private findDefinitions(folders: Folder[], add: (problems: Problem[]) => void) {
    const { memo } = this;
    const all = new Map<string, Map<string, Definition>>();
    const shownBy = new Map<string, Element>();
    for (const { name: pack, files } of folders) {
      const own = new Map<string, Definition>();
      all.set(pack, own);
      for (const file of files) {
        const key = `expanded ${file}`;
        const found = memo.get(key, () => expand(memo.read<Element[]>(file) ?? [], this.surroundings(pack)));
        add(memo.remarks(key));
        for (const definition of found) {
          const { name, root } = definition;
          const other = own.get(name);
          if (other) add([{ ...root, reason: `${name} is already in ${other.root.file}, line ${other.root.line}` }]);
          else own.set(name, definition);
        }
      }
    }
    const refs = [...all.values()].flatMap((own) => [...own.values()]);
    for (const definition of refs)
      for (const element of within(definition.root)) {
        this.owners.set(element, definition);
        const { item } = element.attrs;
        if (element.tag !== 'list' || !item) continue;
        for (const ref of this.meanings(item, definition.package)) if (!shownBy.has(ref)) shownBy.set(ref, element);
      }
    const now = refs.map(({ ref }) => ref);
    for (const gone of this.known)
      if (!all.get(gone.split('/')[0])?.has(gone.split('/')[1])) memo.set(`component ${gone}`, undefined);
    this.known = now;
    for (const definition of refs) {
      memo.set(`component ${definition.ref}`, definition);
      memo.set(`shown by ${definition.ref}`, shownBy.get(definition.ref));
    }
    return all;
  }

  private surroundings(pack: string) {
    return {
      package: pack,
      template: (name: string) => this.memo.read<Element[]>(`template ${name}`)?.[0],
      templates: () => [...this.templates.keys()],
      report: (at: Element, reason: string) => this.report(at, reason),
    };
  }

  private report({ file, line }: Element, reason: string) {
    this.memo.note({ file, line, reason });
  }

  // Results

  private pack({ name, bundle }: Folder, own: Map<string, Definition>, add: (problems: Problem[]) => void): Package {
    const { memo } = this;
    const atlas = memo.read<Atlas>(`atlas ${name}`);
    add(memo.remarks(`atlas ${name}`));
    const components: Record<string, ComponentData> = {};
    const faces = new Map<string, Face>();
    const ids = new Map<string, string>();
    for (const { ref, root, name } of own.values()) {
      const data = this.component(ref);
      const twin = ids.get(data.id);
      if (twin) add([{ ...root, reason: `${name} has the id "${data.id}" of ${twin}` }]);
      ids.set(data.id, name);
      components[name] = data;
      faces.set(name, this.withoutMissingLogic(this.face(ref), root, add));
      for (const key of ['data', 'layout', 'face', 'inside']) add(memo.remarks(`${key} ${ref}`));
    }
    const id = memo.read<string>(`id ${name}`) ?? shortId(name);
    const pages = (atlas?.pages ?? []).map((page) => `${name}/${page}`);
    return { bundle, data: { id, name, components, images: atlas?.images ?? {}, pages }, faces };
  }

  /** Layouts may be there before their code. */
  private withoutMissingLogic(face: Face, { file, line }: Element, add: (problems: Problem[]) => void): Face {
    if (!face.logic || existsSync(join(this.root, 'src', `${logicOf(face).path}.ts`))) return face;
    add([{ file, line, reason: `the logic src/${logicOf(face).path}.ts is not written yet`, mild: true }]);
    return { ...face, logic: undefined };
  }

  private definition(ref: string) {
    return this.memo.read<Definition>(`component ${ref}`)!;
  }

  private component(ref: string): ComponentData {
    return this.memo.get(`data ${ref}`, () => {
      const definition = this.definition(ref);
      this.inside(ref);
      const id = definition.root.attrs.id ?? shortId(definition.name);
      return compile(definition, id, this.layout(ref), this.references(definition));
    });
  }

  private face(ref: string): Face {
    return this.memo.get(
      `face ${ref}`,
      () => {
        const definition = this.definition(ref);
        return faceOf(definition, this.references(definition));
      },
      (a, b) => JSON.stringify(a) === JSON.stringify(b),
    );
  }

  /** Follows what stands inside a component, to find those that contain themselves. */
  private inside(ref: string): void {
    this.memo.get(`inside ${ref}`, () => {
      const definition = this.definition(ref);
      const refer = this.references(definition);
      for (const element of within(definition.root)) {
        const { tag, attrs } = element;
        const of = tag === 'use' ? refer.component(attrs.of ?? '', element) : undefined;
        if (of) this.outsideCircles(element, () => this.inside(of));
      }
    });
  }

  private outsideCircles<T>(element: Element, make: () => T): T | undefined {
    try {
      return make();
    } catch (error) {
      if (!(error instanceof Circle)) throw error;
      const name = element.attrs.of ?? element.attrs.item ?? element.attrs.name;
      this.report(element, `${name} contains the component in which it stands`);
      return undefined;
    }
  }

  private layout(ref: string): Layout {
    return this.memo.get(`layout ${ref}`, () => {
      const definition = this.definition(ref);
      const { width, height } = this.room(definition);
      const layout = arrange(definition.root, width, height, this.measures(definition));
      for (const [{ tag, file, line }, missing] of layout.cramped)
        this.memo.note({ file, line, reason: `<${tag}> is ${missing} for its place`, mild: true });
      return layout;
    });
  }

  private size(ref: string): [number, number] {
    return this.memo.get(
      `size ${ref}`,
      () => {
        const { attrs } = this.definition(ref).root;
        if (attrs.width && attrs.height) return [Number(attrs.width), Number(attrs.height)];
        const { width, height } = this.layout(ref);
        return [width, height];
      },
      (a, b) => a[0] === b[0] && a[1] === b[1],
    );
  }

  /** The size that a component has by its own word or by the place for which it is made. */
  private room({ ref, root, inside }: Definition): { width?: number; height?: number } {
    let width = number(root.attrs.width);
    let height = number(root.attrs.height);
    if (inside) {
      const { at } = this.layout(inside).boxes.get(root)!;
      width = at.w;
      height = at.h;
    }
    if (root.attrs.grow && !inside) height ??= this.panelHeight();
    if (width === undefined) {
      const list = this.memo.read<Element>(`shown by ${ref}`);
      if (list) width = this.outsideCircles(list, () => this.rowWidth(list));
    }
    return { width, height };
  }

  /** Rows are as wide as the list, or as a column of it. */
  private rowWidth(list: Element) {
    const { flow, columns, gap = '0', pad } = list.attrs;
    if (flow === 'row' || flow === 'grid-x' || (flow === 'grid' && !columns)) return undefined;
    const { at } = this.layout(this.owners.get(list)!.ref).boxes.get(list)!;
    const [left, , right] = edges(pad);
    const count = Number(columns ?? 1);
    const width = Math.floor((at.w - left - right - (count - 1) * numbers(gap)[0]!) / count);
    return width > 0 ? width : undefined;
  }

  /** How high a dialog can be on the smallest screen. */
  private panelHeight() {
    return this.memo.get('panel height', () => {
      const here = { children: [], text: '', file: 'templates/panel.xml', line: 1 };
      const filling = { ...here, tag: 'space', attrs: { grow: '1' } };
      const panel = { ...here, tag: 'component', attrs: { name: 'panel', frame: 'panel' }, children: [filling] };
      const [definition] = expand([panel], this.surroundings('Common'));
      const { boxes } = arrange(definition.root, 750, 1334, this.measures(definition));
      return Math.max(...[...boxes].filter(([{ tag }]) => tag === 'space').map(([, { at }]) => at.h));
    });
  }

  // What names stand for

  /** A plain name is looked up at home first, then among the controls of the theme and the shared components. */
  private meanings(name: string, pack: string) {
    return name.includes('/') ? [name] : [pack, 'Theme', 'Common'].map((home) => `${home}/${name}`);
  }

  /** How layouts of this package may call the components. */
  private namesFor(pack: string) {
    const plain = new Set([pack, 'Theme', 'Common']);
    return this.known.map((ref) => (plain.has(ref.split('/')[0]) ? ref.split('/')[1] : ref));
  }

  private references({ package: pack, root }: Definition): References {
    const { memo } = this;
    const theme = memo.read<ThemeData>('theme');
    const report = (at: Element, reason: string) => this.report(at, reason);
    return {
      report,
      face: (ref) => this.face(ref),
      component: (name, at) => {
        const found = this.meanings(name, pack).find((ref) => memo.read(`component ${ref}`));
        if (!found) report(at, `there is no component "${name}"${meant(name, this.namesFor(pack))}`);
        return found;
      },
      picture: (name, at) => {
        if (/^(bundle|https?):/.test(name)) return name;
        const found = this.image(name, pack);
        if (!found) report(at, `there is no picture "${name}"${meant(name, this.imageNames(pack))}`);
        return `ui://${found?.package ?? pack}/${found?.name ?? name}`;
      },
      color: (name, at) => {
        if (!theme?.colors[name])
          report(at, `there is no colour "${name}" in the theme${meant(name, Object.keys(theme?.colors ?? {}))}`);
        return name;
      },
      style: (element) => {
        const styles = theme?.text ?? {};
        const { bg = '' } = root.attrs;
        const usual = element.tag === 'input' ? 'input' : definitions.has(root.tag) && styles[bg] ? bg : 'body';
        const name = element.attrs.style ?? usual;
        const style = styles[name];
        if (!style) report(element, `there is no text style "${name}" in the theme${meant(name, Object.keys(styles))}`);
        const { size, lineHeight = size * 1.25, color } = style ?? { size: 26, color: '#ffffff' };
        const own = Number(element.attrs.size) || size;
        return { name, color, size: own, lineHeight: Math.round((lineHeight * own) / size) };
      },
    };
  }

  private image(address: string, pack: string) {
    const [name = '', home] = address.replace('ui://', '').split('/').reverse();
    for (const each of home ? [home] : [pack, 'Theme', 'Common']) {
      const image = this.memo.read<Atlas>(`atlas ${each}`)?.images[name];
      if (image) return { package: each, name, image };
    }
    return undefined;
  }

  private imageNames(pack: string) {
    return [pack, 'Theme', 'Common'].flatMap((each) =>
      Object.keys(this.memo.read<Atlas>(`atlas ${each}`)?.images ?? {}),
    );
  }

  /** Bars, and rows without a width of their own, are as wide as the place where they stand. */
  private placeSize(element: Element, refer: References) {
    const ref = refer.component(element.attrs.of ?? '', element);
    if (!ref) return { w: 0, h: 0 };
    const { tag, attrs: own } = this.definition(ref).root;
    const isRow = !own.width && !!this.memo.read(`shown by ${ref}`);
    const wide = isRow || tag === 'bar' || tag === 'slider';
    const { width = own.width, height = own.height } = element.attrs;
    if (height && (width || isRow)) return { w: number(width), h: number(height), wide };
    const [w, h] = this.outsideCircles(element, () => this.size(ref)) ?? [0, 0];
    return { w, h, wide };
  }

  private measures(definition: Definition): Measures {
    const refer = this.references(definition);
    const { package: pack } = definition;
    const natural = (name: string | undefined, element: Element) => {
      const ref = name && refer.component(name, element);
      return (ref && this.outsideCircles(element, () => this.size(ref))) || [0, 0];
    };
    return {
      size: (element) => {
        const { tag, attrs } = element;
        if (isText(element)) return {};
        if (tag === 'use') return this.placeSize(element, refer);
        if (tag === 'input') return { h: refer.style(element).lineHeight };
        if (tag === 'list')
          return listSize(element, () => natural(attrs.item ?? element.children[0]?.attrs.of, element));
        if (tag !== 'image') return {};
        const found = this.image(attrs.src ?? '', pack)?.image;
        if (!found) return { w: 0, h: 0 };
        const { w, h, density = 2, slice, tile } = found;
        const ratio = attrs.width ? Number(attrs.width) / w : attrs.height ? Number(attrs.height) / h : 1 / density;
        return { w: Math.round(w * ratio), h: Math.round(h * ratio), wide: !!(slice || tile), high: !!(slice || tile) };
      },
      text: (element) => {
        const { size, lineHeight } = refer.style(element);
        const text = element.tag === 'rich' ? element.text.replace(/\[[^\]]*\]|<[^>]*>/g, '') : element.text;
        return {
          lines: text
            .split('\n')
            .map((line) => ({ width: textWidth(line) * size, breaks: /[ \u2e80-\uffff]/.test(line) })),
          height: lineHeight,
        };
      },
    };
  }
}

/** A list that says how many lines or columns it shows is as large as these. */
function listSize({ attrs, children }: Element, row: () => number[]) {
  const { flow, columns, lines, gap = '0', pad } = attrs;
  const across = flow === 'row' || flow === 'grid-x';
  const rows = children.filter(({ tag }) => tag === 'use').length;
  const count = Number(lines ?? Math.ceil(rows / Number(columns ?? 1)));
  if (!count && !across) return {};
  const [w = 0, h = 0] = row();
  const [gapX = 0, gapY = gapX] = numbers(gap);
  const [left, top, right, bottom] = edges(pad);
  if (across) return { w: count ? count * (w + gapX) - gapX + left + right : undefined, h: h + top + bottom };
  const wide = columns ? Number(columns) * (w + gapX) - gapX + left + right : undefined;
  return { w: wide, h: count * (h + gapY) - gapY + top + bottom };
}

/** Widths of letters as shares of their size, near enough for all faces; Chinese characters are square. */
const letters: [RegExp, number][] = [
  [/[ .,:;!'"|/()-]/, 0.34],
  [/[a-z]/, 0.56],
  [/[\d+=A-Z]/, 0.62],
  [/[ -~]/, 0.9],
];

function textWidth(line: string) {
  let width = 0;
  for (const letter of line) width += letters.find(([like]) => like.test(letter))?.[1] ?? 1;
  return width;
}

/** The same eight letters and digits for the same name, always. */
function shortId(name: string) {
  const digest = createHash('sha1').update(name).digest();
  return digest.readBigUInt64BE().toString(36).padStart(8, '0').slice(-8);
}

/** Paths of what is in a folder; none when it does not exist. */
function list(folder: string, deep = false): string[] {
  if (!statSync(folder, { throwIfNoEntry: false })?.isDirectory()) return [];
  return readdirSync(folder, { recursive: deep, encoding: 'utf8' })
    .sort()
    .map((name) => join(folder, name));
}
