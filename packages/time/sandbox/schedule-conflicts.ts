import { addDays, type Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { partition } from 'es-toolkit';
import { payTypes } from '../src/codes/codes';
import type { ShiftConflict } from '../src/schedule/schedule';
import type { TimeBook } from './book';
import { dayIn, overlap, type PlannedSegment, type PlannedShift } from './roster';
import { segmentRecord } from './schedule-records';

const { BREAK, TRANSFER } = payTypes;

/** Outside its shift, or over another one. */
function isMisplaced(one: PlannedSegment, { start, end, segments }: PlannedShift): boolean {
  if (one.type === TRANSFER) return false;
  const others = segments.filter((other) => other !== one && other.type !== TRANSFER);
  return one.start < start || end < one.end || others.some((other) => overlap(one, other));
}

/** What speaks against the shifts that begin on these days. */
export function conflictsOf(person: Person, book: TimeBook, from: Day, to: Day, language: 'en' | 'es'): ShiftConflict[] {
  // One at night reaches into the next day.
  const shifts = book.roster.between(person, addDays(from, -1), addDays(to, 1));
  const daysOff = book.timeOff.on(person, addDays(from, -1), addDays(to, 1)).filter(({ status }) => status === 'approved');
  return shifts.flatMap((shift) => {
    if (dayIn(shift.start) < from || dayIn(shift.start) > to) return [];
    const others = shifts.filter((other) => other !== shift && overlap(shift, other));
    const off = daysOff.filter((day) => overlap(shift, day));
    const misplaced = shift.segments.filter((one) => isMisplaced(one, shift));
    if (others.length + off.length + misplaced.length === 0) return [];
    const [breaks, meals] = partition(misplaced, ({ type }) => type === BREAK);
    const records = (segments: readonly PlannedSegment[]) => segments.map((one) => segmentRecord(one, shift));
    return {
      ScheduleID: shift.id,
      ScheduleDraftID: 0,
      UserID: book.nameOf(person).UserID,
      UserFirstName: person.firstName,
      ScheduleStartDateTime: shift.start,
      ConflictingSchedules: others.map(({ start, end }) => ({ StartDateTime: start, EndDateTime: end })),
      ConflictingMealDetails: records(meals),
      ConflictingBreakDetails: records(breaks),
      ConflictingTimeOffRequests: off.map(({ name }) => ({ PayTypeName: name[language] })),
    };
  });
}
