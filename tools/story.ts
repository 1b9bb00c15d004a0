/** Writes the battle of the prologue anew: `npx tsx tools/story.ts`. */
import { writeFileSync } from 'node:fs';
import { duel, monster } from '../standin/battle.ts';
import { World } from '../standin/world.ts';

/** Two masters, one of whom the player's own master once was. */
const [master, rival] = [11030, 11029];

const hero = monster(master);
// All monsters have the same id, and these two have to be told apart.
hero.group.id = 2;
const report = duel(new World({}, 7), hero, monster(rival), 'BT_TEST');
writeFileSync(new URL('../assets/resources/guideFightReport1.json', import.meta.url), JSON.stringify(report));
console.log(report.win ? 'won' : 'lost');
