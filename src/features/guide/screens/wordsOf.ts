import { Config } from '../../../config';
import { log } from '../../../engine';

/** What somebody says, by its key in `Lang`: a text, or the speaker and the text. */
export function wordsOf(key: string): readonly string[] {
  const words = (Config.Data.Lang as unknown as Record<string, string | readonly string[] | undefined>)[key];
  if (!words) log.error('【引导】没有这句话:', key);
  return words ? [words].flat() : [];
}
