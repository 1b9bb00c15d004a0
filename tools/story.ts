/** Writes the battle of the prologue anew: `npx tsx tools/story.ts`. */
import { writeFileSync } from 'node:fs';
import { duel, monster } from '../standin/battle.ts';
import { World } from '../standin/world.ts';

/** Two masters, one of whom the player's own master once was. */
const [master, rival] = [11030, 11029];
/** The rival's: each shows another one. */
const ownArt = 1012;

const hero = monster(master);
// All monsters have the same id, and these two have to be told apart.
hero.group.id = 2;
const foe = monster(rival);
foe.group.skills![0].tplId = ownArt;
foe.arts = foe.arts.map(([place, art, ...rank]) => [place, place === 1 ? ownArt : art, ...rank]);
const report = duel(new World({}, 7), hero, foe, 'BT_TEST');
writeFileSync(new URL('../assets/resources/guideFightReport1.json', import.meta.url), JSON.stringify(report));
console.log(report.win ? 'won' : 'lost');
