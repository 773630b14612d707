import type { Person } from '@vandrel/sandbox/world';
import type { AvailabilityEntry } from '../src/availability/availability';
import { statusCodes } from '../src/codes/codes';
import type { AvailabilityOperations } from '../src/operations/availability';
import { bookFor } from './administrators';
import type { TimeBook } from './book';
import { own, refuse, type TimeHandlers } from './handlers';
import { kept } from './kept';
import { scheduleOf, userIdOf } from './schedule';

const at = (time: string) => `1900-01-01T${time}:00+00:00`;

/** Until somebody says otherwise: twelve hours from when their shifts begin, and on their first day all day. */
function firstOf(person: Person, { company }: TimeBook): AvailabilityEntry[] {
  const { weekdays = [], start = '' } = scheduleOf(person, company) ?? {};
  const end = Number(start.slice(0, 2)) + 12;
  return weekdays.map((DayIndex, place) => ({
    DayIndex,
    StartDateTime: at(place === 0 ? '00:00' : start),
    EndDateTime: at(place === 0 || end >= 24 ? '00:00' : `${end}${start.slice(2)}`),
    EmployeeAvailabilityID: userIdOf(person) * 10 + place,
    IsDefaultAvailability: true,
  }));
}

/** By person. */
const changed = kept(() => new Map<string, AvailabilityEntry[]>());
const availabilityOf = (person: Person, book: TimeBook) => changed(book).get(person.weid) ?? firstOf(person, book);

let lastId = 0;
function keep({ weid }: Person, book: TimeBook, entries: readonly AvailabilityEntry[]): undefined {
  const known = entries.map((one) => ({ ...one, EmployeeAvailabilityID: one.EmployeeAvailabilityID || ++lastId }));
  changed(book).set(weid, known);
}

export const availability: TimeHandlers<AvailabilityOperations> = {
  'EMPLOYEE.SCHEDULE.AVAILABILITY.GET_EMPLOYEE_AVAILABILITY': (_, who) => ({ value: availabilityOf(own(who), who.book) }),
  'EMPLOYEE.SCHEDULE.AVAILABILITY.UPDATE_EMPLOYEE_AVAILABILITY': ({ AvailabilityList }, who) => keep(own(who), who.book, AvailabilityList),
  'ADMIN.SCHEDULE.AVAILABILITY.GET_WORKER_AVAILABILITY_BY_WEID': ({ Weid }, who) => {
    const book = bookFor(who);
    const person = book.people.find(({ weid }) => weid === Weid) ?? refuse(statusCodes.USER_NOT_FOUND);
    return {
      Success: true,
      StatusCode: statusCodes.SUCCESS,
      WorkerEmployeeAvailability: { UserId: userIdOf(person), EmployeeAvailability: availabilityOf(person, book) },
    };
  },
  'ADMIN.SCHEDULE.AVAILABILITY.UPDATE_WORKER_AVAILABILITY': ({ UserId, Availability }, who) => {
    const book = bookFor(who);
    return keep(book.people.find((one) => userIdOf(one) === UserId) ?? refuse(statusCodes.USER_NOT_FOUND), book, Availability);
  },
};
