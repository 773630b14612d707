import { type Day, daysFrom } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { eventTypes, payTypes, unassigned } from '../src/codes/codes';
import type { ScheduleDetail, ScheduleDetailOperations } from '../src/operations/schedule-detail';
import type { TimeBook } from './book';
import { own, type TimeHandlers } from './handlers';
import { plannedStart, scheduleIdOf, shiftMinutes } from './schedule';

const minute = 60_000;
const names = { work: { en: 'Work', es: 'Trabajo' }, meal: { en: 'Meal', es: 'Comida' } } as const;

/** The shift of a day, with its meal in the middle. */
export function plannedOn(person: Person, book: TimeBook, day: Day, language: 'en' | 'es' = 'en'): ScheduleDetail[] {
  const start = plannedStart(person, book.company, day);
  if (start === undefined || book.timeOff.isAway(person, day)) return [];
  const path = book.laborLevels.pathTo(book.laborLevels.homeOf(person).LLDetailID);
  const stretch = (from: number, to: number, name: keyof typeof names, PayTypeID: number): ScheduleDetail => ({
    ScheduleID: scheduleIdOf(person, day),
    EventType: eventTypes.SCHEDULE,
    PayTypeID,
    PayTypeName: names[name][language],
    StartDateTime: book.wallClock(start + from * minute),
    EndDateTime: book.wallClock(start + to * minute),
    DurationSeconds: (to - from) * 60,
    LaborLevelDetailName: path.at(-1)?.DetailName ?? '',
    LaborLevelHierarchyIDs: path.map((unit) => unit.LLDetailID),
    LaborLevelHierarchyDisplayNames: path.map((unit) => unit.DetailName),
    JobCostingID: unassigned,
    JobCostingDisplayName: '',
    LaborDistributionID: unassigned,
    LaborDistributionDisplayName: '',
    Notes: '',
  });
  return [
    stretch(0, 240, 'work', payTypes.WORK),
    stretch(240, 270, 'meal', payTypes.MEAL),
    stretch(270, shiftMinutes, 'work', payTypes.WORK),
  ];
}

export const scheduleDetail: TimeHandlers<ScheduleDetailOperations> = {
  'EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL': ({ StartDate, EndDate }, who) => {
    const days = daysFrom(StartDate.slice(0, 10), EndDate.slice(0, 10));
    return { value: days.flatMap((day) => plannedOn(own(who), who.book, day, who.language)) };
  },
};
