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
export function stretchesOf(
  shift: PlannedShift,
  person: Person,
  book: TimeBook,
  language: 'en' | 'es' = 'en',
): ScheduleDetail[] {
  const { id, start, end, segments, note } = shift;
  const times = [start, end, ...segments.flatMap((one) => [one.start, one.end])].filter(
    (time) => start <= time && time <= end,
  );
  const changes = uniq(times).sort();
  return changes.slice(1).map((to, index) => {
    const from = changes[index]!;
    const type =
      segments.find((one) => one.type !== TRANSFER && one.start <= from && to <= one.end)?.type ??
      WORK;
    const transfer = segments.findLast((one) => one.type === TRANSFER && one.start <= from);
    const place = book.laborLevels.placeFor(person, (transfer ?? shift).where);
    const path = book.laborLevels.pathTo(place.LaborLevelDetailID);
    return {
      ScheduleID: id,
      EventType: eventTypes.SCHEDULE,
      PayTypeID: type,
      PayTypeName: names[type]![language],
      StartDateTime: from,
      EndDateTime: to,
      DurationSeconds: book.roster.lengthOf({ start: from, end: to }),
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
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': ({ StartDate, EndDate }, who) => {
    const person = ownPersonOf(who);
    const shifts = who.book.roster.between(person, dayIn(StartDate), dayIn(EndDate));
    return { value: shifts.flatMap((shift) => stretchesOf(shift, person, who.book, who.language)) };
  },
};
