import { addDays, type Day } from '@vandrel/core/day';
import { markSandboxOnly, sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { partition, sumBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
import type { PeopleShiftConflict } from '../../src/schedule/advanced';
import type { ShiftConflict, WorkerSchedulePreferences } from '../../src/schedule/schedule';
import type { TimeBook } from '../book';
import { dayIn, overlap } from '../wall-clock';
import type { PlannedSegment, PlannedShift } from './planned-shift';
import { segmentRecord } from './records';
import type { Roster } from './roster';

const { BREAK, TRANSFER } = payTypes;
const tenHoursInMinutes = 600;

/** Employees with a salary have no limits. */
export const limitsOf = ({ pay }: Person): Omit<WorkerSchedulePreferences, 'UserID'> =>
  pay.type === 'salary'
    ? { IsAllowMaxSchMinsInDay: false, IsAllowSchWithInMins: false }
    : {
        IsAllowMaxSchMinsInDay: true,
        MaxSchMinsInDayValue: tenHoursInMinutes,
        IsAllowSchWithInMins: true,
        SchWithInMinsValue: tenHoursInMinutes,
      };

/** True if a meal or break is outside its shift, or overlaps another one. */
function isMisplaced(one: PlannedSegment, { start, end, segments }: PlannedShift): boolean {
  if (one.type === TRANSFER) return false;
  const others = segments.filter((other) => other !== one && other.type !== TRANSFER);
  return one.start < start || end < one.end || others.some((other) => overlap(one, other));
}

function limitsBroken(
  shift: PlannedShift,
  shifts: readonly PlannedShift[],
  person: Person,
  { instant, secondsOf }: Roster,
) {
  const {
    MaxSchMinsInDayValue: mostMinutesPerDay = Number.POSITIVE_INFINITY,
    SchWithInMinsValue: minutesOfRest = 0,
  } = limitsOf(person);
  const ofDay = shifts.filter(({ start }) => dayIn(start) === dayIn(shift.start));
  const isRestTooShort = (from: string, to: string) =>
    from <= to && instant(to) - instant(from) < minutesOfRest * 60_000;
  return {
    ExceedsMaxSchMinsInDay: sumBy(ofDay, secondsOf) > mostMinutesPerDay * 60,
    IsWithinSchMins: shifts.some(
      (other) =>
        other !== shift &&
        (isRestTooShort(other.end, shift.start) || isRestTooShort(shift.end, other.start)),
    ),
  };
}

/**
 * Returns the conflicts of shifts that begin on these days. With `withLimits`, it also checks the
 * hours per day and the rest between shifts.
 */
function conflictsOf(
  person: Person,
  { timeOff, roster }: TimeBook,
  [from, to]: [Day, Day],
  shiftsBetween: Roster['shiftsBetween'],
  { withLimits = false } = {},
) {
  // Includes the days before and after, as night shifts go on into the next day.
  const shifts = shiftsBetween(person, addDays(from, -1), addDays(to, 1));
  const daysOff = timeOff
    .daysOffBetween(person, addDays(from, -1), addDays(to, 1))
    .filter(({ status }) => status === 'approved');
  return shifts.flatMap((shift) => {
    if (dayIn(shift.start) < from || dayIn(shift.start) > to) return [];
    const others = shifts.filter((other) => other !== shift && overlap(shift, other));
    const off = daysOff.filter((day) => overlap(shift, day));
    const misplaced = shift.segments.filter((one) => isMisplaced(one, shift));
    const brokenLimits = withLimits ? limitsBroken(shift, shifts, person, roster) : {};
    const hasConflict =
      others.length + off.length + misplaced.length > 0 ||
      Object.values(brokenLimits).some(Boolean);
    return hasConflict ? { shift, others, off, misplaced, brokenLimits } : [];
  });
}

export const publishedConflicts = (
  person: Person,
  book: TimeBook,
  range: [Day, Day],
  language: 'en' | 'es',
): ShiftConflict[] =>
  conflictsOf(person, book, range, book.roster.shiftsBetween).map(({ shift, off, misplaced }) => {
    const [breaks, meals] = partition(misplaced, ({ type }) => type === BREAK);
    const records = (segments: readonly PlannedSegment[]) =>
      segments.map((one) => segmentRecord(one, shift, book.roster));
    return {
      ScheduleID: shift.id,
      UserFirstName: person.firstName,
      ConflictingMealDetails: records(meals),
      ConflictingBreakDetails: records(breaks),
      ConflictingTimeOffRequests: off.map(({ name }) => ({ PayTypeName: name[language] })),
    };
  });

/** Includes drafts. */
export function plannedConflicts(
  person: Person,
  book: TimeBook,
  range: [Day, Day],
): PeopleShiftConflict[] {
  const { shiftsBetween } = book.roster.drafts;
  const conflicts = conflictsOf(person, book, range, shiftsBetween, { withLimits: true });
  return conflicts.map(({ shift, others, brokenLimits }) => {
    const conflict = {
      ScheduleID: shift.id,
      ScheduleDraftID: shift.draftId ?? 0,
      UserID: book.nameOf(person).UserID,
      ScheduleStartDateTime: shift.start,
      ConflictingSchedules: others.map(({ start, end }) => ({
        StartDateTime: start,
        EndDateTime: end,
      })),
      ...sandboxOnly(brokenLimits),
    };
    return markSandboxOnly(conflict, 'ScheduleID', 'ScheduleDraftID');
  });
}
