import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { type PunchType, payTypes, punchSources, punchTypes } from '../../src/codes/codes';
import type { WallClock, WorkDetails } from '../../src/records/records';
import type { Punch, Shift, TimeBook } from '../book';
import type { PlannedShift } from '../schedules/planned-shift';
import { dayNumberOf, userIdOf } from '../schedules/usual';

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, END_BREAK, TRANSFER } = punchTypes;
const minute = 60_000;
/** A future punch. For a transfer, `to` is where the employee works from then on. */
type Coming = readonly [at: number, type: PunchType, to?: WorkDetails];

const made = new WeakMap<PlannedShift, Punch[]>();

/**
 * Simulates the punches for the planned shifts of a day. Employees come a few minutes early or
 * late, and miss a day now and then.
 */
export function simulatedShiftsOn(person: Person, book: TimeBook, day: Day): Shift[] {
  const seed = userIdOf(person) * 31 + dayNumberOf(day) * 17;
  if (seed % 29 === 0) return [];
  const planned = sortBy(book.roster.expected(person, day), ['start']);
  // Leaves out shifts that overlap an earlier one.
  const kept = planned.filter(({ start }, index) =>
    planned.slice(0, index).every(({ end }) => end <= start),
  );
  return kept.map((shift) => {
    const punches = made.get(shift) ?? punchesFor(shift, person, book, seed);
    made.set(shift, punches);
    return { day, punches };
  });
}

function punchesFor(
  { start, end, segments, where }: PlannedShift,
  person: Person,
  { roster, laborLevels, newId }: TimeBook,
  seed: number,
): Punch[] {
  const about = (time: WallClock, turn: number) =>
    roster.instant(time) + (((seed * turn) % 9) - 5) * minute;
  const pauses = segments.flatMap((one): Coming[] => {
    const at = about(one.start, 5);
    if (one.type === payTypes.TRANSFER) return [[at, TRANSFER, one.where]];
    const isMeal = one.type === payTypes.MEAL;
    return [
      [at, isMeal ? BEGIN_MEAL : BEGIN_BREAK],
      [at + roster.lengthOf(one) * 1000, isMeal ? END_MEAL : END_BREAK],
    ];
  });
  const all: Coming[] = [
    [about(start, 3), CLOCK_IN],
    ...sortBy(pauses, [([at]) => at]),
    [about(end, 7), CLOCK_OUT],
  ];
  let place = laborLevels.placeFor(person, where);
  return all.map(([at, type, to]) => {
    if (to) place = laborLevels.placeFor(person, to);
    return { ...place, id: newId(), at, type, source: punchSources.TIME_CLOCK };
  });
}
