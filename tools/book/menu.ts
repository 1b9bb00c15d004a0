/** The picture book in the browser: all packages on the left, what is chosen on the right. It follows every change. */
import { allPackages } from './packages.ts';

const nav = document.querySelector('nav')!;
const main = document.querySelector('main')!;
const screens = new Set<string>();

function frame(address: string, width: number, height = 0) {
  const frame = document.createElement('iframe');
  Object.assign(frame, { width, height, src: address });
  main.append(frame);
  return frame;
}

/** A screen lives on; of the rest comes a sheet after the other, each in a frame of its own. */
function open() {
  const show = decodeURIComponent(location.hash.slice(1));
  for (const link of nav.querySelectorAll('a')) link.className = link.hash === location.hash ? 'open' : '';
  main.replaceChildren();
  if (screens.has(show)) return frame(`screen.html?show=${show}`, 750, Math.max(innerHeight, 1334));
  const add = (sheet: number) => {
    const shown = frame(`screen.html?show=${show}&sheet=${sheet}`, 750, 1334);
    const waiting = setInterval(() => {
      const sheets = Number(shown.contentDocument?.documentElement.dataset.sheets);
      if (!shown.isConnected || sheets) clearInterval(waiting);
      if (shown.isConnected && sheet + 1 < sheets) add(sheet + 1);
    }, 100);
  };
  if (show) add(0);
}

for (const { data } of await allPackages()) {
  const components = Object.values(data.components);
  const part = nav.appendChild(document.createElement('details'));
  part.open = location.hash.slice(1).startsWith(data.name);
  part.innerHTML = `<summary>${data.name}</summary><a href="#${data.name}">all parts</a><a href="#${data.name}/pictures">pictures</a>`;
  for (const { name, width, height } of components) {
    if (width === 750 && height === 1334) screens.add(`${data.name}/${name}`);
    part.insertAdjacentHTML('beforeend', `<a href="#${data.name}/${name}">${name}</a>`);
  }
}
addEventListener('hashchange', open);
new EventSource('changes').onmessage = open;
open();
