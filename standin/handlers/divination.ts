/** The oracle. */
import { encodeDivineType, type RewardDTO } from '../../src/proto/server';
import type { EventName } from '../events';
import { Config, fail, give, type Handlers, type Items, type Player, push, rewardsOf, spend, store } from '../game';
import { sendOn } from './mail';
import { beginTasks, leftOf } from './tasks';

const group = 12;
const activity = 30140;

/** In which event the player has asked last. */
const last = store(() => ({ event: '' }));

/** Its record; each event begins with tasks of its own. */
export function divineOf(player: Player) {
  // Every caller gets the player's own record with its gaps filled in, so what they change stays.
  // Asking is also what notices a new event.
  const { divine } = player.allinfo;
  if (!divine) return fail('ErrSundryUnOpen');
  // Type and start time together tell events apart, so the same type coming round again still
  // counts as new.
  const event = `${divine.eventType} ${divine.startTime}`;
  if (last(player).event !== event) {
    last(player).event = event;
    divine.drawProgress = 0;
    beginTasks(player, group);
  }
  return Object.assign(divine, {
    drawCount: divine.drawCount ?? 0,
    /** Since the rarest thing came. */
    drawProgress: divine.drawProgress ?? 0,
    drawLimit: divine.drawLimit ?? [],
    awardIds: divine.awardIds ?? [],
  });
}

/** By the odds that the player can read; the rarest thing comes at the latest with its last chance. */
function drawOne(player: Player): RewardDTO {
  const divine = divineOf(player);
  const type = encodeDivineType[divine.eventType!];
  const chances = Config.Data.DivinePool.filter((row) => row.type === type);
  const drawn = (id: number) => divine.drawLimit.find(({ key }) => key === id);
  // Things without a limit stay open for good; one with a limit of 2 drops out after its second
  // time.
  const open = chances.filter(({ id, drawLimit }) => !drawLimit || (drawn(id)?.val ?? 0) < drawLimit);
  // This relies on the order of the table: the first row of a type must be its rarest thing.
  const [rarest] = chances;
  // The draw is counted before the comparison, so with an outNum of 50 the fiftieth draw since the
  // last rarest thing is due. Once that thing has reached its limit, the odds decide again.
  const isDue = ++divine.drawProgress >= Config.getDivineBasePool(type)!.outNum && open.includes(rarest);
  const found = isDue ? rarest : player.world.oneOf(open, ({ percent }) => percent);
  // Luck resets the count just as the promise does.
  if (found === rarest) divine.drawProgress = 0;
  if (found.drawLimit) {
    const known = drawn(found.id);
    if (known) known.val!++;
    else divine.drawLimit.push({ key: found.id, val: 1 });
  }
  return { items: give(player, found.items as Items) };
}

/** All that is reached, once. */
function claim(player: Player): Items {
  // Marks the steps as taken but gives nothing; the caller must pass the items on. divineAward
  // does so at once, over by mail.
  const divine = divineOf(player);
  const type = encodeDivineType[divine.eventType!];
  // Several steps may be open together: with 25 draws, unclaimed ones at 10 and 20 both come out.
  const open = Config.Data.DivineAward.filter(
    (row) => row.type === type && row.count <= divine.drawCount && !divine.awardIds.includes(row.id),
  );
  if (!open.length) fail('ErrRewardDrawn');
  divine.awardIds.push(...open.map(({ id }) => id));
  return open.flatMap(({ rewards }) => rewards as Items);
}

export const handlers = {
  divineInfo(player) {
    // With no event this stays undefined instead of failing. divineOf has to run before the tasks
    // are looked up, since it may begin new ones.
    const divine = player.allinfo.divine && divineOf(player);
    return { divine, divineTask: player.allinfo.taskLists.find((list) => list.group === group) };
  },

  divineDraw(player, { times = 1 }) {
    if (![1, 10].includes(times)) fail('ErrParam');
    const divine = divineOf(player);
    spend(player, [[Config.Data.ConstItemId.ZhanBuTQ, times]]);
    // The draws go one by one, because each may use up a limit or reset the progress for the next.
    const rewards = Array.from({ length: times }, () => drawOne(player));
    // This total decides which steps claim opens; unlike drawProgress, the rarest thing does not
    // reset it.
    divine.drawCount += times;
    push(player, { divineEventScoreNotify: { drawCount: divine.drawCount } });
    return { rewards, drawLimit: divine.drawLimit, drawProgress: divine.drawProgress };
  },

  divineAward(player) {
    const rewards = rewardsOf(player, claim(player));
    return { awardIds: divineOf(player).awardIds, rewards };
  },
} satisfies Handlers;

export function over(player: Player, event: EventName) {
  const tasks = () => leftOf(player, group, activity);
  // Both sources are handed over as functions, so nothing is claimed or collected before sendOn
  // calls them.
  if (event === 'divine') sendOn(player, { type: 'MT_DIVINE_SETTLE_AWARD' }, () => claim(player), tasks);
}
