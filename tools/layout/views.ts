/*
 * Writes the TypeScript source of a package's views: a class for each face, a binder that
 * registers them, and a class with the image names. `viewsOf` composes the classes first, and on
 * the way `typeOf` and `viewOf` collect which names they use from the kit and from other packages.
 * The import lines are made from these collections afterwards, although they stand above the
 * classes in the result. `viewName` and `logicOf` are exported so that other build steps arrive at
 * the same names.
 */
import type { Face, Part } from './face.ts';
import type { Package } from './project.ts';

/** The kit's class for each kind of component and child. */
const classes: Record<string, string> = {
  component: 'Component',
  button: 'Button',
  label: 'Label',
  bar: 'ProgressBar',
  slider: 'Slider',
  combo: 'ComboBox',
  text: 'TextField',
  rich: 'RichText',
  input: 'TextInput',
  image: 'Image',
  loader: 'Loader',
  list: 'List',
  graph: 'Graph',
  group: 'Group',
  use: 'Component',
};

const header = '// Written by the layout build: change the layout files instead.\n';
/**
 * Letters of any script count, so a Chinese name stays bare, while "btn-1" or "1st" has to be
 * quoted.
 */
const identifier = /^[\p{L}_$][\p{L}\p{N}_$]*$/u;
const quoted = (name: string) => (identifier.test(name) ? name : `'${name}'`);
export const viewName = (name: string, face: Face) => face.class ?? `UI_${name}`;

/** The module and the class that "widgets/item/ComItemIcon" or "widgets/item/icons:ComItemIcon" names. */
export function logicOf({ logic = '' }: Face) {
  // Without a colon the last part of the path is the class as well. A face without logic gives two
  // empty texts, so callers check `logic` first.
  const [path = '', name = path.split('/').at(-1)!] = logic.split(':');
  return { path, name };
}

/** View classes, binder and image names of a package. */
export function viewsOf({ data, faces }: Package, all: Map<string, Package>): string {
  // Classes needed at run time go here, those needed only as types into the next set.
  const values = new Set<string>();
  const types = new Set<string>();
  const packages = new Set<string>();

  const typeOf = ({ kind, of, holds = [] }: Part): string => {
    const [pack = '', name = ''] = of?.split('/') ?? [];
    const face = all.get(pack)?.faces.get(name);
    // A part without `of`, or one whose component is not found, falls back to the kit's class.
    // What it holds becomes a union, such as `List<UI_A | UI_B>`.
    if (!face) {
      types.add(classes[kind]!);
      const inside = [...new Set(holds.map(typeOf))].join(' | ');
      return inside ? `${classes[kind]}<${inside}>` : classes[kind]!;
    }
    if (pack === data.name) return viewName(name, face);
    packages.add(pack);
    return `${pack}.${viewName(name, face)}`;
  };

  const viewOf = ([name, face]: [string, Face]) => {
    const view = viewName(name, face);
    const base = classes[face.kind]!;
    const fields: string[] = [];
    // `declare` emits no code; a plain field could be reset to undefined after the base
    // constructor has run.
    const declare = (field: string, type: string) => fields.push(`  declare ${quoted(field)}: ${type};\n`);
    for (const controller of face.controllers) {
      types.add('Controller');
      // Numbers are worked out by code, so any of them may stand there.
      const pages = controller.pages.map((page) => (/^\d+$/.test(page) ? `\`\${number}\`` : `'${page}'`));
      // Numbered pages all turn into the same type, so the set merges them: pages 0, 1 and up give
      // two members.
      declare(controller.name, `Controller<${[...new Set(pages)].join(' | ')}>`);
      for (const page of controller.pages.filter(Boolean)) {
        declare(`${controller.name}_to_${page}`, '() => void');
        fields.push(`  declare readonly ${quoted(`${controller.name}_is_${page}`)}: boolean;\n`);
      }
    }
    // Children left out here are still known to `child()`, as `childNames` gets all of them.
    for (const [child, what] of Object.entries(face.children))
      if (!isOwnProperty(child, face.kind)) declare(child, typeOf(what));
    for (const transition of face.transitions) {
      types.add('Transition');
      declare(transition, 'Transition');
    }
    if (face.logic) {
      const logic = logicOf(face);
      // An `import()` in a type is erased, so the view does not load its logic.
      declare('component', `import('../../../${logic.path}').${logic.name}`);
      fields.push(`  static Logic?: new (view: ${view}) => object;\n`);
    }
    values.add(base);
    return `
export class ${view} extends ${base} {
  static readonly URL = 'ui://${data.id}${data.components[name]!.id}';
  static createInstance() {
    return packages.create('${data.name}', '${name}') as ${view};
  }
${fields.join('')}}
${childNames(view, Object.keys(face.children))}`;
  };

  const childNames = (view: string, names: string[]) => {
    if (!names.length) return '';
    // The interface merges with the class of the same name and adds a signature of `child` for the
    // known names.
    types.add('KitObject');
    const known = names.map((name) => `'${name}'`).join(' | ');
    return `export interface ${view} {
  child<Child extends KitObject = KitObject>(name: ${known}): Child | undefined;
}
`;
  };

  const views = [...faces].map(viewOf);
  const binder = `
export class ${data.name}Binder {
  static bindAll() {
    for (const view of [${[...faces].map(([name, face]) => viewName(name, face)).join(', ')}])
      UIObjectFactory.setExtension(view.URL, view);
  }
}
`;
  // The package name is filled in now; the escaped `${name}` stays as a placeholder for the
  // written functions.
  const address = `ui://${data.name}/\${name}`;
  // Names that every function already has, such as "name" or "length", would clash as static
  // fields.
  const images = Object.keys(data.images).filter((name) => !(name in Function));
  const imageNames = `
export class FguiImg_${data.name} {
  static GetImgUrl(name: string) {
    return \`${address}\`;
  }
  static ImgToHtmlElement(name: string, width: number, height: number) {
    return \`<img src='${address}' width='\${width}' height='\${height}'/>\`;
  }
${images.map((name) => `  static readonly ${quoted(name)} = '${name}';\n`).join('')}}
`;
  // A class imported as a value serves as a type too; importing it twice would be a duplicate.
  const needed = [...types].filter((type) => !values.has(type));
  return [
    header,
    views.length && `import { ${[...values, 'packages', 'UIObjectFactory'].join(', ')} } from '../../../kit';\n`,
    needed.length && `import type { ${needed.join(', ')} } from '../../../kit';\n`,
    ...[...packages].map((pack) => `import type * as ${pack} from '../${pack}';\n`),
    ...views,
    views.length && binder,
    imageNames,
  ]
    .filter(Boolean)
    .join('');
}

/** Buttons, bars and the like show these children through texts of the same name. */
export const isOwnProperty = (name: string, kind: string) =>
  (name === 'title' || name === 'icon') && kind !== 'component';
