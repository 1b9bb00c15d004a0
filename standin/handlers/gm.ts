/** Commands of developers for the whole world; those of a feature stand in its own file. */
import { type EventName, events, usualStage } from '../events';
import {
  type Command,
  type CommandRow,
  Config,
  fail,
  give,
  type Handlers,
  known,
  numberIn,
  onlyDevelopers,
  type Player,
  push,
} from '../game';
import { timeOf } from '../player';
import { hear } from './chat';
import { write } from './mail';

const unknownCommand = 8002;
const hour = 3600;
const day = 24 * hour;
/** Calendars end somewhere. */
const latest = Date.UTC(2100, 0) / 1000;

/** "4010010&100&木炭&5": items by number or name, each with its count. */
const itemsOf = (parts: readonly string[]) =>
  parts.flatMap((wanted, i) => {
    // Odd positions hold counts and are read together with the item before them. In
    // "4010010&100&木炭&5" positions 0 and 2 give two pairs; a last item without a count gets 1.
    if (i % 2) return [];
    const item = Config.Data.Item.find(({ id, name }) => `${id}` === wanted.trim() || name === wanted.trim());
    return [[known(item).id, numberIn(parts[i + 1] ?? '1')]];
  });

/**
 * Dates count in milliseconds, hence the factor. No time zone is given, so the text follows the
 * zone of the machine this runs on.
 */
const textOf = (seconds: number) =>
  new Date(seconds * 1000).toLocaleString('zh-CN', { dateStyle: 'short', timeStyle: 'short', hourCycle: 'h23' });
/**
 * Counts from 1: with two whole days between openedAt and today it gives 3. Rounding absorbs a
 * difference that is not quite a whole number of days.
 */
const openDay = ({ world }: Player) => Math.round((world.today - world.openedAt) / day) + 1;

function setClock({ world }: Player, seconds: number) {
  // Turns a time at or beyond the limit into null before known looks at it. NaN compares as false
  // and goes the same way.
  known(seconds < latest || null);
  world.setClock(seconds);
  // The clock belongs to the world, so its other players are told as well, not just the one who
  // gave the command.
  for (const player of world.players.values()) push(player, { serverTime: { time: timeOf(world).time } });
}

/** How an event stands, and its stages to choose from. */
function eventRow({ world }: Player, name: EventName): CommandRow {
  // The values of the choices have the form name&index because execGm splits them at "&" into the
  // name and stage that the run of GmEvent takes. The value for now has the same form, so it
  // equals one of the choices.
  const { kind, stage, isOpen, stageEnd } = events(world)[name];
  return {
    name: kind.name,
    tips: isOpen ? `${kind.stages[stage]}，到 ${textOf(stageEnd)}` : kind.stages[0],
    choices: kind.stages.map((stage, i) => [stage, `${name}&${i}`]),
    now: `${name}&${stage}`,
  };
}

/**
 * The key is what execGm looks up. A command without rows, like GmAddItem, can be run but does not
 * appear in the list of offers.
 */
export const commands: Record<string, Command> = {
  GmAddItem: { run: (player, ...parts) => void give(player, itemsOf(parts)) },

  GmClock: {
    page: '天时',
    rows: ({ world }) => [
      {
        name: '时辰',
        tips: `现在 ${textOf(world.now())}，可填小时`,
        param: '1',
        choices: [
          ['过一小时', '1'],
          ['过半日', '12'],
          ['过一日', '24'],
          ['过七日', '168'],
          ['回到今天', 'now'],
        ],
      },
    ],
    run: (player, hours) =>
      setClock(player, hours === 'now' ? player.world.trueTime : player.world.now() + numberIn(hours) * hour),
  },

  GmOpenDay: {
    page: '天时',
    rows: (player) => [
      {
        name: '开服',
        tips: `今天是开服第 ${openDay(player)} 天`,
        param: `${openDay(player)}`,
        choices: [1, 2, 3, 7, 8, 15, 30].map((day) => [`第${day}天`, `${day}`]),
        now: `${openDay(player)}`,
      },
    ],
    // Shifts the clock by whole days, so the time of day stays: day 7 wanted on day 3 adds 4 *
    // 86400 seconds. A smaller day than today's turns the clock back.
    run: (player, wanted) => setClock(player, player.world.now() + (numberIn(wanted) - openDay(player)) * day),
  },

  GmLine: {
    page: '天时',
    rows: ({ world: { trouble } }) => [
      {
        name: '线路',
        tips: '每个回答迟到多少毫秒',
        param: `${trouble.delay ?? 0}`,
        choices: [
          ['顺畅', '0'],
          ['慢', '500'],
          ['很慢', '3000'],
          ['断一次', 'cut'],
        ],
        now: `${trouble.delay ?? 0}`,
      },
    ],
    run(player, delay) {
      // Cutting concerns this player alone, whereas the delay is kept in the world and holds until
      // another one is set.
      if (delay === 'cut') player.hangUp?.();
      else player.world.trouble.delay = numberIn(delay);
    },
  },

  GmEvent: {
    page: '活动',
    rows: (player) =>
      (Object.keys(events(player.world)) as EventName[]).flatMap((name) => {
        const { kind, ends } = events(player.world)[name];
        // The tables may name no day for it.
        return kind.dates && !ends.length ? [] : [eventRow(player, name)];
      }),
    run({ world }, name, stage, minutes = `${usualStage / 60}`) {
      // The name is typed text. Without the check for an own property, a word like "toString"
      // would find something inherited that is no event.
      const event = known(Object.hasOwn(events(world), name) ? events(world)[name as EventName] : undefined);
      // Looks the stage up before entering it, since an index beyond the list finds nothing.
      known(event.kind.stages[numberIn(stage)]);
      event.enter(numberIn(stage), numberIn(minutes) * 60);
    },
  },
};

/** All that the panel offers beside its own table, as it stands now. */
const offers = (player: Player) =>
  [...player.world.commands].flatMap(([cmd, { page, rows }]) =>
    (rows?.(player) ?? []).map((row) => ({ cmd, page, ...row })),
  );

export const handlers = {
  /** The client's whole state comes anew, whatever the command has changed. */
  execGm(player, { cmd = '', param = '' }) {
    onlyDevelopers(player);
    // Answered before the lookup, because the list is no command of the world, and without sending
    // the whole state again.
    if (cmd === 'GmList') return { result: JSON.stringify(offers(player)) };
    const { run } = player.world.commands.get(cmd) ?? fail(unknownCommand);
    // An empty param still splits into one empty string, so the first argument of run is then ''
    // and a default value for it would not apply.
    run(player, ...param.split('&'));
    push(player, { loginGetData: player.loginData });
    return { result: '' };
  },

  sendWorldMail(player, { itemlist = '' }) {
    onlyDevelopers(player);
    // Splitting an empty text would give one empty name to look for, hence the check. The items
    // are read before the first mail is written, so a failure here leaves nobody with half the
    // work done.
    const items = itemsOf(itemlist ? itemlist.split('&') : []);
    for (const each of player.world.players.values())
      push(each, { notifyMail: { mail: write(each, 0, { type: 'MT_GM' }, items) } });
    return {};
  },

  /** Somebody else says it. */
  worldChat(player, { msg = '' }) {
    onlyDevelopers(player);
    hear(player, { msg });
    return {};
  },
} satisfies Handlers;
