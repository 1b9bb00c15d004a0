import { figure } from '../tools/figure';
import { onBuiltGame } from './home';

/** The longest turn of the red dots at home, for a player who has plenty of everything, against the ms that it may take. */
export default async function dots() {
  return onBuiltGame(async ({ page }) => {
    await page.waitForFunction(() => 'measureDots' in globalThis);
    // Other features bring their dots a little later.
    await page.waitForTimeout(3000);
    const spent = await page.evaluate(() => (globalThis as unknown as { measureDots(): number[] }).measureDots());
    return [figure('dots', `the longest of ${spent.length}`, spent[0], 1, 'a turn may take')];
  });
}
