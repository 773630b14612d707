import type { Person } from '@vandrel/sandbox/world';
import type { AvailabilityEntry } from '../../src/availability/availability';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { AvailabilityOperations } from '../../src/operations/availability';
import type { TimeBook } from '../book';
import { ownPersonOf, refuse, type TimeHandlers } from '../handlers';
import { visibleCrew, visiblePerson } from '../people/administrators';
import { storedPerBook } from '../stored-per-book';
import { scheduleOf, shiftMinutes, userIdOf } from './usual';

const at = (time: string) => `1900-01-01T${time}:00+00:00`;

const prefersNotToWork = 'W1021';
/**
 * The availability until the employee changes it: twelve hours from the usual start of their
 * shifts. On their first working day, it is all day.
 */
function initialAvailabilityOf(person: Person, { company }: TimeBook): AvailabilityEntry[] {
  const schedule = person.weid === prefersNotToWork ? undefined : scheduleOf(person, company);
  if (!schedule) return [];
  const { weekdays, start } = schedule;
  const [firstDay] = weekdays;
  const startHour = Number(start.slice(0, 2));
  const minutes = start.slice(2);
  const end = startHour >= 12 ? '00:00' : `${startHour + 12}${minutes}`;
  const periods = weekdays.map((day) =>
    day === firstDay ? { day, from: '00:00', to: '00:00' } : { day, from: start, to: end },
  );
  // A night shift goes on into the next day, which needs its own entry.
  const isAtNight = startHour * 60 + shiftMinutes > 24 * 60;
  const nextDays = isAtNight ? weekdays.map((day) => (day + 1) % 7) : [];
  for (const day of nextDays)
    if (day !== firstDay) periods.push({ day, from: '00:00', to: `${startHour - 12}${minutes}` });
  return periods.map(({ day, from, to }, index) => ({
    DayIndex: day,
    StartDateTime: at(from),
    EndDateTime: at(to),
    EmployeeAvailabilityID: userIdOf(person) * 100 + index,
    IsDefaultAvailability: true,
  }));
}

const changedAvailability = storedPerBook(() => new Map<string, AvailabilityEntry[]>());
export const availabilityOf = (person: Person, book: TimeBook) =>
  changedAvailability(book).get(person.weid) ?? initialAvailabilityOf(person, book);

let lastId = 0;
function saveAvailability(
  { weid }: Person,
  book: TimeBook,
  entries: readonly AvailabilityEntry[],
): undefined {
  const withIds = entries.map((one) => ({
    ...one,
    EmployeeAvailabilityID: one.EmployeeAvailabilityID || ++lastId,
  }));
  changedAvailability(book).set(weid, withIds);
}

export const availabilityHandlers: TimeHandlers<AvailabilityOperations> = {
  'EMPLOYEE.SCHEDULE.AVAILABILITY.GET_EMPLOYEE_AVAILABILITY': (_, context) => ({
    value: availabilityOf(ownPersonOf(context), context.book),
  }),
  'EMPLOYEE.SCHEDULE.AVAILABILITY.UPDATE_EMPLOYEE_AVAILABILITY': ({ AvailabilityList }, context) =>
    saveAvailability(ownPersonOf(context), context.book, AvailabilityList),
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID': ({ Weid }, context) => {
    const person =
      visibleCrew(context).find(({ weid }) => weid === Weid) ??
      refuse(serviceStatusCodes.USER_NOT_FOUND);
    return {
      Success: true,
      StatusCode: serviceStatusCodes.SUCCESS,
      WorkerEmployeeAvailability: {
        UserId: userIdOf(person),
        EmployeeAvailability: availabilityOf(person, context.book),
      },
    };
  },
  'ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY': ({ UserId, Availability }, context) =>
    saveAvailability(visiblePerson(context, UserId), context.book, Availability),
};
