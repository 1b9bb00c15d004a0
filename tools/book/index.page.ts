/** The picture book in the browser: all packages and components on the left, what is chosen on the right. */
import { allPackages } from './packages';

const nav = document.querySelector('nav')!;
const main = document.querySelector('main')!;

/** A sheet after the other, each in a frame of its own. */
function open() {
  const show = decodeURIComponent(location.hash.slice(1));
  for (const link of nav.querySelectorAll('a')) link.className = link.hash === location.hash ? 'open' : '';
  main.replaceChildren();
  const add = (sheet: number) => {
    const frame = document.createElement('iframe');
    frame.width = String(innerWidth - 250);
    frame.src = `tools/book/sheet.html?show=${show}&sheet=${sheet}`;
    main.append(frame);
    frame.onload = () => {
      const { dataset } = frame.contentDocument!.documentElement;
      const waiting = setInterval(() => {
        if (!frame.isConnected || dataset.ready) clearInterval(waiting);
        if (frame.isConnected && dataset.ready && sheet + 1 < Number(dataset.sheets)) add(sheet + 1);
      }, 100);
    };
  };
  if (show) add(0);
}

for (const { data } of await allPackages()) {
  const names = Object.keys(data.components);
  if (!names.length) continue;
  const part = nav.appendChild(document.createElement('details'));
  part.open = location.hash.slice(1).startsWith(data.name);
  part.innerHTML = `<summary>${data.name}</summary><a href="#${data.name}">all</a>`;
  for (const name of names) part.insertAdjacentHTML('beforeend', `<a href="#${data.name}/${name}">${name}</a>`);
}
addEventListener('hashchange', open);
open();
