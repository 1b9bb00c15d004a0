import { Config } from '../src/config';
import { byTurns } from '../tools/figure';

/** The design tables against the mere reading of their JSON: when they are ready, and when every one has been read. */
export default async function measure() {
  const text = await fetch('/.cache/packages/resources/config/config.json').then((answer) => answer.text());
  const parse = () => JSON.parse(text);
  const set = () => Config.setData(parse());
  const read = () => {
    set();
    Object.values(Config.Data);
  };
  return { size: text.length, ready: byTurns(set, parse), read: byTurns(read, parse) };
}
