import { addDays, type Day, daysFrom } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeBook } from '../book';
import { bakery, userIdOf, usualStartTimeOf, workdaySeconds, worksOn } from '../schedules/usual';
import type { StoredDayOff, TimeOffBook } from './book';
import { enteredDaysOff } from './entered-days-off';
import { blackoutDaysBetween, holidaysBetween } from './holidays';
import { type TimeOffType, timeOffTypes } from './ledger';

const [vacation, sick, personal, bereavement] = timeOffTypes as [
  TimeOffType,
  TimeOffType,
  TimeOffType,
  TimeOffType,
];

/** The statuses of some employees' requests, day by day. */
const sampleStatuses: Readonly<Record<string, readonly StoredDayOff['status'][]>> = {
  Pellegrini: ['Approved', 'Denied'],
  Moreno: ['CancellationRequested', 'CancellationRequested'],
  Ishii: ['CancellationApproved'],
  Khalil: ['CancellationDenied'],
  Tetteh: ['CancellationApproved', 'CancellationDenied'],
};

/** Adds the time off that exists at first, in the past and in the future. */
export function addSampleTimeOff(person: Person, timeOff: TimeOffBook, time: TimeBook): void {
  const { company, today, now } = time;
  const userId = userIdOf(person);
  const isWorkday = (day: Day) =>
    worksOn(person, company, day) &&
    holidaysBetween(day, day).length + blackoutDaysBetween(day, day).length === 0;
  const workdaysFrom = (from: Day, count: number): Day[] =>
    daysFrom(from, addDays(from, 29)).filter(isWorkday).slice(0, count);
  const requestDays = (
    type: TimeOffType,
    { inDays, count = 1 }: { inDays: number; count?: number },
    status: StoredDayOff['status'],
    managerNote?: string,
  ): readonly StoredDayOff[] => {
    const start = usualStartTimeOf(person, company);
    const days = workdaysFrom(addDays(today, inDays), count).map((day) => ({
      day,
      start,
      seconds: workdaySeconds,
      managerNote,
    }));
    if (days.length === 0) return [];
    const submittedDaysAgo = inDays < 0 ? 20 - inDays : 3 + (userId % 4);
    const submitted = new Date(now - submittedDaysAgo * 86_400_000);
    const request = { type, isBuyout: false, note: '', days };
    return timeOff.addRequest(person, request, status, submitted).days;
  };
  requestDays(vacation, { inDays: -50 - (userId % 20), count: 1 + (userId % 2) }, 'Approved');
  if (userId % 3 === 0) requestDays(sick, { inDays: -80 }, 'Approved');
  if (userId % 5 === 0)
    requestDays(vacation, { inDays: 17 + (userId % 9), count: 1 + (userId % 3) }, 'Approved');
  if (userId % 10 === 0)
    requestDays(vacation, { inDays: 38 + (userId % 7), count: 2 }, 'Requested');
  if (userId % 7 === 3 && company.headcount > 100)
    requestDays(personal, { inDays: 31 + (userId % 5) }, 'Requested');
  if (userId % 50 === 0)
    requestDays(personal, { inDays: -30 }, 'Denied', 'Two others are off on that day.');
  if (userId % 50 === 11) {
    const days = [{ day: today, start: '00:00', seconds: workdaySeconds }];
    timeOff.addRequest(person, { type: vacation, isBuyout: true, note: '', days });
  }
  if (company.caid !== bakery) return;

  const statuses = sampleStatuses[person.lastName];
  if (statuses) {
    const period = { inDays: 60 + (userId % 20), count: statuses.length };
    for (const [index, day] of requestDays(vacation, period, 'Approved').entries()) {
      day.status = statuses[index]!;
      if (day.status !== 'CancellationRequested')
        day.decided = { by: 'Nora Okafor', on: new Date(now - 86_400_000).toISOString() };
    }
  }
  if (person.lastName === 'Larsen')
    for (const { id, day, start, seconds } of requestDays(bereavement, { inDays: -33 }, 'Approved'))
      enteredDaysOff(time).set(id, {
        day,
        start,
        seconds,
        note: '',
        type: bereavement.id,
        isOwn: false,
      });
}
