import { readFileSync } from 'node:fs';
import { Config } from '../src/config/Config';
import { byTurns, figure } from '../tools/figure';

const asset = new URL('../.cache/packages/resources/config/config.json', import.meta.url);

/** The design tables against the mere reading of their JSON: when they are ready, and when every one has been read. */
export default async function tables() {
  const text = readFileSync(asset, 'utf8');
  const size = `${Math.round(text.length / 1024)} KB`;
  const parse = () => JSON.parse(text);
  const set = () => Config.setData(parse());
  const read = () => {
    set();
    Object.values(Config.Data);
  };
  return [
    figure('tables ready', size, ...byTurns(set, parse), 'parsed'),
    figure('tables read', size, ...byTurns(read, parse), 'parsed'),
  ];
}
