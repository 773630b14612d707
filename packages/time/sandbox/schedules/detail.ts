import type { Person } from '@vandrel/sandbox/world';
import { uniq } from 'es-toolkit';
import {
  eventTypes,
  jobCostingLevel,
  laborDistributionLevel,
  payTypes,
} from '../../src/codes/codes';
import type {
  ScheduleDetail,
  ScheduleDetailOperations,
} from '../../src/operations/schedule-detail';
import type { TimeBook } from '../book';
import { ownPersonOf, type TimeHandlers } from '../handlers';
import { dayIn } from '../wall-clock';
import type { PlannedShift } from './planned-shift';

const { WORK, MEAL, BREAK, TRANSFER } = payTypes;
const names: Record<number, Record<'en' | 'es', string>> = {
  [WORK]: { en: 'Work', es: 'Trabajo' },
  [MEAL]: { en: 'Meal', es: 'Comida' },
  [BREAK]: { en: 'Break', es: 'Descanso' },
};

/** Splits a shift into its parts: work, meals, breaks, and work in another unit. */
export function scheduleDetailsOf(
  shift: PlannedShift,
  person: Person,
  book: TimeBook,
  language: 'en' | 'es' = 'en',
): ScheduleDetail[] {
  const { id, start, end, segments, note } = shift;
  const segmentTimes = segments.flatMap((one) => [one.start, one.end]);
  const timesWithin = segmentTimes.filter((time) => start <= time && time <= end);
  const boundaries = uniq([start, end, ...timesWithin]).sort();
  return boundaries.slice(1).map((to, index) => {
    const from = boundaries[index]!;
    const pause = segments.find(
      (one) => one.type !== TRANSFER && one.start <= from && to <= one.end,
    );
    const type = pause?.type ?? WORK;
    const transfer = segments.findLast((one) => one.type === TRANSFER && one.start <= from);
    const place = book.laborLevels.placeFor(person, (transfer ?? shift).workDetails);
    const path = book.laborLevels.pathTo(place.LaborLevelDetailID);
    return {
      ScheduleID: id,
      EventType: eventTypes.SCHEDULE,
      PayTypeID: type,
      PayTypeName: names[type]![language],
      StartDateTime: from,
      EndDateTime: to,
      DurationSeconds: book.roster.secondsOf({ start: from, end: to }),
      LaborLevelDetailName: path.at(-1)?.DetailName ?? '',
      LaborLevelHierarchyIDs: path.map((unit) => unit.LLDetailID),
      LaborLevelHierarchyDisplayNames: path.map((unit) => unit.DetailName ?? ''),
      JobCostingID: place.JobCostingDetailID,
      JobCostingDisplayName: book.laborLevels.nameOf(jobCostingLevel, place.JobCostingDetailID),
      LaborDistributionID: place.LaborDistributionDetailID,
      LaborDistributionDisplayName: book.laborLevels.nameOf(
        laborDistributionLevel,
        place.LaborDistributionDetailID,
      ),
      Notes: note,
    };
  });
}

export const scheduleDetailHandlers: TimeHandlers<ScheduleDetailOperations> = {
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': ({ StartDate, EndDate }, context) => {
    const person = ownPersonOf(context);
    const shifts = context.book.roster.shiftsBetween(person, dayIn(StartDate), dayIn(EndDate));
    return {
      value: shifts.flatMap((shift) =>
        scheduleDetailsOf(shift, person, context.book, context.language),
      ),
    };
  },
};
