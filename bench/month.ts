import type { World } from '../standin/game';
import { startServer } from '../standin/server';
import { Config } from '../standin/tables';
import { playSeasons } from './month.seasons';
import { items, Visitor } from './month.visitor';

const days = 60;
/** When he plays, in hours, and how many minutes he has: a long first evening, later before work, at noon and in the evening. */
const firstEvening = [[19, 170]];
const visits = [
  [7.8, 15],
  [12.5, 15],
  [20, 40],
];
const day = 86_400;

/** A new player of a new world, who knows his way around. */
async function begin(address: string, world: World) {
  const get = async (call: string) => (await fetch(address + call)).json();
  await get('/register?name=month');
  const { session } = await get('/login?name=month');
  await get(`/newrole?session=${session}&server=2&skin=1`);
  const player = [...world.players.values()].at(-1)!;
  player.isInGame = true;
  return new Visitor(player);
}

/** Where he stands, and what keeps him there. */
function standing(visitor: Visitor) {
  const { level, stage, eliteStage, power, obstacles, nextDoor } = visitor;
  const { role, allinfo } = visitor.player;
  const realm = Config.getRealmTable(role.base.realmId)!.name;
  const ladders = {
    temple: allinfo.taoist?.tplId,
    tower: allinfo.pickStarInfo.maxStageId,
    peak: allinfo.swordInfo?.id,
    springs: allinfo.yueYaSpringGamerInfo.stageId,
  };
  const climbed = Object.entries(ladders).flatMap(([name, step]) => (step ? `, ${name} ${step}` : []));
  return [
    `level ${level} ${realm}, stages ${stage} + ${eliteStage}${climbed.join('')}, power ${power}, forge ${role.forging.level}`,
    `silver ${visitor.has(items.silver)}, ingots ${visitor.has(items.ingots)}`,
    obstacles.join(', '),
    nextDoor && `next ${nextDoor}`,
  ];
}

/** What he has earned and spent, with the richest sources and the dearest uses. */
function accounts({ flow }: Visitor) {
  const top = (flow: [string, number][]) =>
    flow
      .sort(([, one], [, other]) => Math.abs(other) - Math.abs(one))
      .slice(0, 4)
      .map(([name, more]) => `${name} ${Math.abs(more)}`)
      .join(', ');
  return [...flow]
    .filter(([item]) => item < 4_030_000)
    .sort(([one], [other]) => one - other)
    .map(([item, flow]) => {
      const earned = [...flow].filter(([, more]) => more > 0);
      const spent = [...flow].filter(([, more]) => more < 0);
      const sum = (flow: [string, number][]) => Math.abs(flow.reduce((sum, [, more]) => sum + more, 0));
      return `  ${Config.getItem(item)!.name}: earned ${sum(earned)} (${top(earned)}), spent ${sum(spent)} (${top(spent)})`;
    });
}

/** How a player's first two months go: a day should not ask for more than an hour of him, and bring something new. */
export default async function month() {
  // He is refused thousands of times a day, and only his own deeds take time.
  Error.stackTraceLimit = 0;
  const now = Date.now();
  Date.now = () => now;
  const server = await startServer({ seed: 3, isGuided: false });
  const { world } = server;
  const visitor = await begin(server.address, world);
  const { player } = visitor;
  const lines: string[] = [];
  const tell = (when: string, since: number, news: readonly string[] = []) => {
    const minutes = `${Math.round((visitor.spent - since) / 60)} minutes`;
    lines.push(`  ${when}: ${[minutes, ...standing(visitor), news.join(' ')].filter(Boolean).join('; ')}`);
  };
  let emptyDays = 0;
  for (let today = 1; today <= days; today++) {
    const before = visitor.spent;
    const news: string[] = [];
    for (const [hour, minutes] of today > 1 ? visits : firstEvening) {
      world.setClock(world.today + hour * 3600);
      world.enter(player);
      const start = visitor.spent;
      const known = news.length;
      let quarters = 0;
      visitor.visit(minutes, playSeasons, () => {
        const minute = Math.round((visitor.spent - before) / 60);
        news.push(...visitor.novelties().map((name) => (today > 1 ? name : `${name} ${minute}'`)));
        if (today > 1 || minute < 15 * (quarters + 1)) return;
        quarters = Math.floor(minute / 15);
        tell(`minute ${minute}`, before);
      });
      if (today > 1 && today < 8) tell(`day ${today}, ${hour} h`, start, news.slice(known));
    }
    tell(`day ${today}`, before, news);
    if (!news.length) emptyDays++;
    world.setClock(world.today + day + 60);
  }
  await server.close();
  const minutes = Math.round(visitor.spent / 60 / days);
  return [
    `month: ${(minutes / 60).toFixed(2)} (a day takes ${minutes} minutes, an hour 60; ${emptyDays} of ${days} days bring nothing new)`,
    ...lines,
    ...accounts(visitor),
  ];
}
