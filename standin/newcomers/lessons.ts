/** What is wrong with the lessons of the guide, as newcomers have met them. */
import { Config } from '../tables';
import type { Lesson, Newcomer } from './Newcomer';

export type Game = Pick<Newcomer, 'seed' | 'temper' | 'lessons' | 'traps' | 'isArmed'>;

/** What most of the obedient have seen or done for the first time in a lesson is what that teaches. */
function teachings(games: readonly Game[]) {
  const obedient = games.filter(({ temper }) => temper === 'obedient');
  return (row: number) => {
    const lessons = obedient.flatMap(({ lessons }) => lessons.filter((lesson) => lesson.row === row));
    const all = new Set(lessons.flatMap(({ learned }) => learned));
    return [...all].filter(
      (deed) => 2 * lessons.filter(({ learned }) => learned.includes(deed)).length > lessons.length,
    );
  };
}

/** By lesson and by player what should not have happened. */
export function faultsOf(games: readonly Game[]) {
  const taughtBy = teachings(games);
  const isLate = ({ row, steps, known }: Lesson) => {
    const deeds = taughtBy(row);
    return steps.length > 0 && deeds.length > 0 && deeds.every((deed) => known.includes(deed));
  };
  return games.flatMap(({ seed, temper, lessons, traps, isArmed }) => {
    const faults = lessons.flatMap((lesson, i) => {
      const { row, steps, faults } = lesson;
      const isComplete = ({ row, steps }: Lesson) => steps.length === arrowsOf(row);
      return [
        ...(temper !== 'obedient' && isLate(lesson) ? [`${row} teaches what he knows`] : []),
        ...steps.flatMap(({ words, flaw }) => (flaw ? [`${row} 「${words}」 points at a ${flaw} control`] : [])),
        // Whoever is only shown the way may go another one.
        ...(isFree(row) ? [] : faults.map((fault) => `${row} breaks off: ${fault}`)),
        ...(steps.length && lessons.slice(0, i).some((each) => each.row === row && isComplete(each))
          ? [`${row} comes again`]
          : []),
      ];
    });
    if (!isArmed) faults.push('goes without a weapon');
    return [...faults, ...traps.map((trap) => `cannot leave ${trap}`)].map((fault) => `${temper} ${seed}: ${fault}`);
  });
}

const isFree = (row: number) => Config.getGuideList(row)!.action.some(([word]) => word === 'handToXX');
const arrowsOf = (row: number) => Config.getGuideList(row)!.action.filter(([word]) => word.startsWith('handTo')).length;
