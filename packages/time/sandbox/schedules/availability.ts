import type { Person } from '@vandrel/sandbox/world';
import type { AvailabilityEntry } from '../../src/availability/availability';
import { statusCodes } from '../../src/codes/codes';
import type { AvailabilityOperations } from '../../src/operations/availability';
import type { TimeBook } from '../book';
import { ownPersonOf, refuse, type TimeHandlers } from '../handlers';
import { oncePerBook } from '../once-per-book';
import { crewFor } from '../people/administrators';
import { scheduleOf, shiftMinutes, userIdOf } from './usual';

const at = (time: string) => `1900-01-01T${time}:00+00:00`;

const allDay = ['00:00', '00:00'] as const;
const prefersNotToWork = 'W1021';
/**
 * The availability until the employee changes it: twelve hours from the usual start of their
 * shifts. On their first working day, it is all day.
 */
function firstOf(person: Person, { company }: TimeBook): AvailabilityEntry[] {
  const { weekdays = [], start = '' } =
    (person.weid !== prefersNotToWork && scheduleOf(person, company)) || {};
  const beginsAt = Number(start.slice(0, 2));
  const end = beginsAt >= 12 ? '00:00' : `${beginsAt + 12}${start.slice(2)}`;
  const [first] = weekdays;
  const stretches = weekdays.map((day): [day: number, from: string, to: string] => [
    day,
    ...(day === first ? allDay : ([start, end] as const)),
  ]);
  // A night shift goes on into the next day, which needs its own entry.
  if (beginsAt * 60 + shiftMinutes > 1440)
    for (const day of weekdays)
      if ((day + 1) % 7 !== first)
        stretches.push([(day + 1) % 7, '00:00', `${beginsAt - 12}${start.slice(2)}`]);
  return stretches.map(([DayIndex, from, to], place) => ({
    DayIndex,
    StartDateTime: at(from),
    EndDateTime: at(to),
    EmployeeAvailabilityID: userIdOf(person) * 100 + place,
    IsDefaultAvailability: true,
  }));
}

const changed = oncePerBook(() => new Map<string, AvailabilityEntry[]>());
export const availabilityOf = (person: Person, book: TimeBook) =>
  changed(book).get(person.weid) ?? firstOf(person, book);

let lastId = 0;
function keep({ weid }: Person, book: TimeBook, entries: readonly AvailabilityEntry[]): undefined {
  const known = entries.map((one) => ({
    ...one,
    EmployeeAvailabilityID: one.EmployeeAvailabilityID || ++lastId,
  }));
  changed(book).set(weid, known);
}

export const availabilityHandlers: TimeHandlers<AvailabilityOperations> = {
  'EMPLOYEE.SCHEDULE.AVAILABILITY.GET_EMPLOYEE_AVAILABILITY': (_, who) => ({
    value: availabilityOf(ownPersonOf(who), who.book),
  }),
  'EMPLOYEE.SCHEDULE.AVAILABILITY.UPDATE_EMPLOYEE_AVAILABILITY': ({ AvailabilityList }, who) =>
    keep(ownPersonOf(who), who.book, AvailabilityList),
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID': ({ Weid }, who) => {
    const person =
      crewFor(who).find(({ weid }) => weid === Weid) ?? refuse(statusCodes.USER_NOT_FOUND);
    return {
      Success: true,
      StatusCode: statusCodes.SUCCESS,
      WorkerEmployeeAvailability: {
        UserId: userIdOf(person),
        EmployeeAvailability: availabilityOf(person, who.book),
      },
    };
  },
  'ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY': ({ UserId, Availability }, who) =>
    keep(
      crewFor(who).find((one) => userIdOf(one) === UserId) ?? refuse(statusCodes.USER_NOT_FOUND),
      who.book,
      Availability,
    ),
};
