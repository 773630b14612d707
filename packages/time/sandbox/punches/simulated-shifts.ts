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
interface SimulatedPunch {
  at: number;
  type: PunchType;
  /** For a transfer: where the employee works from then on. */
  to?: WorkDetails;
}

const punchesByShift = new WeakMap<PlannedShift, Punch[]>();

/**
 * Simulates the punches for the planned shifts of a day. Employees come a few minutes early or
 * late, and miss a day now and then.
 */
export function simulatedShiftsOn(person: Person, book: TimeBook, day: Day): Shift[] {
  const seed = userIdOf(person) * 31 + dayNumberOf(day) * 17;
  if (seed % 29 === 0) return [];
  const plannedShifts = sortBy(book.roster.expectedShifts(person, day), ['start']);
  // Leaves out shifts that overlap an earlier one.
  const workedShifts = plannedShifts.filter(({ start }, index) =>
    plannedShifts.slice(0, index).every(({ end }) => end <= start),
  );
  return workedShifts.map((shift) => {
    const punches = punchesByShift.get(shift) ?? punchesFor(shift, person, book, seed);
    punchesByShift.set(shift, punches);
    return { day, punches };
  });
}

function punchesFor(
  { start, end, segments, workDetails }: PlannedShift,
  person: Person,
  { roster, laborLevels, newId }: TimeBook,
  seed: number,
): Punch[] {
  /** Returns an instant that is a few minutes earlier or later, depending on the factor. */
  const about = (time: WallClock, factor: number) =>
    roster.instant(time) + (((seed * factor) % 9) - 5) * minute;
  const punchesWithin = segments.flatMap((segment): SimulatedPunch[] => {
    const at = about(segment.start, 5);
    if (segment.type === payTypes.TRANSFER)
      return [{ at, type: TRANSFER, to: segment.workDetails }];
    const isMeal = segment.type === payTypes.MEAL;
    return [
      { at, type: isMeal ? BEGIN_MEAL : BEGIN_BREAK },
      { at: at + roster.secondsOf(segment) * 1000, type: isMeal ? END_MEAL : END_BREAK },
    ];
  });
  const punches: SimulatedPunch[] = [
    { at: about(start, 3), type: CLOCK_IN },
    ...sortBy(punchesWithin, ['at']),
    { at: about(end, 7), type: CLOCK_OUT },
  ];
  let place = laborLevels.placeFor(person, workDetails);
  return punches.map(({ at, type, to }) => {
    if (to) place = laborLevels.placeFor(person, to);
    return { ...place, id: newId(), at, type, source: punchSources.TIME_CLOCK };
  });
}
