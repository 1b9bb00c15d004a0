/*
 * Checks what a loader asks for and shows as addresses change, fail, vanish from the cache or
 * outlive it. No file is read: `useFiles` puts each request for an image into `asked`, and a test
 * decides when and in what order to answer. In the `size` mode the loader takes the width of its
 * picture, so differing widths tell which picture it got.
 */
import { Texture, TextureSource } from 'pixi.js';
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { type Bundle, bundles, type Done } from '../../engine';
import { useFiles } from '../../engine/files';
import { headless } from '../../engine/testing';
import { createRoot, type Loader, packages, Root, root } from '..';
import type { LoaderData } from '../data';
import { addPackage } from '../testing';

let time: ReturnType<typeof headless>;
/** The pictures that are being loaded, by address. */
let asked: Record<string, Done<ImageBitmap>>;
const failures: unknown[] = [];

beforeEach(() => {
  time = headless();
  createRoot();
  asked = {};
  failures.length = 0;
  Root.TextureCache = {};
  // Keeps the message, which the tests expect to be the address that failed.
  Root.OnLoadRemoteError = (error) => failures.push(error.message);
  const none = () => {};
  useFiles({ text: none, bytes: none, audio: none, image: (url, done) => (asked[url] = done) });
});
afterEach(() => useFiles());

const textureOf = (width: number) => new Texture({ source: new TextureSource({ width, height: 50 }) });

/**
 * Removes the request once answered, so `asked` holds what is still open. It throws if the address
 * was never asked for, which makes a call to it a check as well.
 */
function answer(url: string, width = 100) {
  asked[url](undefined, { width, height: 50, close() {} } as ImageBitmap);
  delete asked[url];
}

function create(loader: LoaderData = { mode: 'size' }) {
  addPackage('P', { View: { children: [{ kind: 'loader', name: 'ld', loader }] } });
  return root.addChild(packages.create('P', 'View')).child<Loader>('ld')!;
}

describe('a loader', () => {
  // The answer for b1 comes after that for c1 and must not replace it. An empty address drops the
  // picture and the request for d1, while the width stays at 30.
  test('shows the address it was given last, and nothing until that has come', () => {
    const loader = create();
    loader.url = '/a1.png';
    answer('/a1.png', 10);
    expect(loader.width).toBe(10);
    loader.url = '/b1.png';
    loader.url = '/c1.png';
    expect([loader.width, loader._picture]).toEqual([10, undefined]);
    answer('/c1.png', 30);
    answer('/b1.png', 20);
    expect(loader.width).toBe(30);
    loader.url = '/d1.png';
    loader.url = '';
    answer('/d1.png', 40);
    expect([loader.width, loader._picture]).toEqual([30, undefined]);
  });

  test('reports a failure, draws nothing, and tries the same address again', () => {
    const loader = create();
    loader.url = '/a2.png';
    asked['/a2.png'](new Error('404'));
    delete asked['/a2.png'];
    expect([failures, loader._picture]).toEqual([['/a2.png'], undefined]);
    loader.url = '/a2.png';
    answer('/a2.png', 70);
    expect(loader.width).toBe(70);
    // The picture is there by now, so writing its address once more asks for nothing.
    loader.url = '/a2.png';
    expect(asked).toEqual({});
  });

  // Off the stage 9000 ms pass without a request; back on it, one comes within 3000 ms. Two
  // attempts fail, but the failure is reported once.
  test('asks again for what it could not get, while it is on the stage', () => {
    const loader = create();
    const view = loader.parent!;
    const fail = () => {
      asked['/a5.png'](new Error('no line'));
      delete asked['/a5.png'];
    };
    loader.url = '/a5.png';
    fail();
    time.advance(3000);
    fail();
    view.removeFromParent();
    time.advance(9000);
    expect(asked).toEqual({});
    root.addChild(view);
    time.advance(3000);
    answer('/a5.png', 80);
    time.advance(9000);
    expect([loader.width, asked, failures]).toEqual([80, {}, ['/a5.png']]);
  });

  // With the texture destroyed and its cache entry null, the loader must give up its picture, and
  // writing the same address has to load it afresh.
  test('loads again what a screen has destroyed, and lets go of it meanwhile', () => {
    const loader = create();
    loader.url = '/a3.png';
    answer('/a3.png');
    Root.TextureCache['/a3.png']?.destroy(true);
    Root.TextureCache['/a3.png'] = null;
    expect(loader._picture).toBeUndefined();
    loader.url = '/a3.png';
    answer('/a3.png', 60);
    expect(loader.width).toBe(60);
  });

  test('asks for nothing and shows nothing after it was disposed', () => {
    const loader = create();
    loader.url = '/a4.png';
    loader.dispose();
    // The answer arrives after disposal and must not bring a picture back.
    answer('/a4.png');
    loader.url = '/b4.png';
    expect([asked, loader._picture]).toEqual([{}, undefined]);
  });

  test('finds pictures in bundles, and those of the language through the hooks of the root', () => {
    bundles.register('art', {
      // Makes the width the length of the path it receives. A width of 4 thus shows that the
      // bundle was asked for `x/yz`, without ending or query.
      load: (path: string, _kind: string, done: Done<Texture>) => done(undefined, textureOf(path.length)),
    } as unknown as Bundle);
    const loader = create();
    loader.loadRemote('bundle://art/x/yz.png?h=38');
    expect(loader.width).toBe(4);
    // The address is put together from this prefix, the name, `.png` and `imgResVer`.
    Root.langImgUrl = '/zh/';
    Root.imgResVer = '?h=38';
    loader.url = 'lang://title';
    time.advance(1);
    expect(Object.keys(asked)).toEqual(['/zh/title.png?h=38']);
  });
});
