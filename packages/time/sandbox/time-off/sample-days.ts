import { addDays, type Day, daysFrom } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeBook } from '../book';
import { bakery, scheduleOf, userIdOf, workdaySeconds, worksOn } from '../schedules/usual';
import type { KeptDay, TimeOffBook } from './book';
import { enteredDaysOff } from './entered-days-off';
import { blackoutDays, holidays } from './holidays';
import { type TimeOffType, timeOffTypes } from './ledger';

const [vacation, sick, personal, bereavement] = timeOffTypes as [
  TimeOffType,
  TimeOffType,
  TimeOffType,
  TimeOffType,
];

/** The statuses of some employees' requests, day by day. */
const becomes: Readonly<Record<string, readonly KeptDay['status'][]>> = {
  Pellegrini: ['Approved', 'Denied'],
  Moreno: ['CancellationRequested', 'CancellationRequested'],
  Ishii: ['CancellationApproved'],
  Khalil: ['CancellationDenied'],
  Tetteh: ['CancellationApproved', 'CancellationDenied'],
};

/** Adds the time off that exists at first, in the past and in the future. */
export function addSampleTimeOff(person: Person, timeOff: TimeOffBook, time: TimeBook): void {
  const { company, today, now } = time;
  const seed = userIdOf(person);
  const isWorkday = (day: Day) =>
    worksOn(person, company, day) &&
    holidays(day, day).length + blackoutDays(day, day).length === 0;
  const workdaysFrom = (from: Day, count: number): Day[] =>
    daysFrom(from, addDays(from, 29)).filter(isWorkday).slice(0, count);
  const plan = (
    inDays: number,
    count: number,
    type: TimeOffType,
    status: KeptDay['status'],
    managerNote?: string,
  ): readonly KeptDay[] => {
    const start = scheduleOf(person, company)?.start ?? '09:00';
    const days = workdaysFrom(addDays(today, inDays), count).map((day) => ({
      day,
      start,
      seconds: workdaySeconds,
      managerNote,
    }));
    const submitted = new Date(now - (inDays < 0 ? 20 - inDays : 3 + (seed % 4)) * 86_400_000);
    return days.length > 0
      ? timeOff.ask(person, { type, isBuyout: false, note: '', days }, status, submitted).days
      : [];
  };
  plan(-50 - (seed % 20), 1 + (seed % 2), vacation, 'Approved');
  if (seed % 3 === 0) plan(-80, 1, sick, 'Approved');
  if (seed % 5 === 0) plan(17 + (seed % 9), 1 + (seed % 3), vacation, 'Approved');
  if (seed % 10 === 0) plan(38 + (seed % 7), 2, vacation, 'Requested');
  if (seed % 7 === 3 && company.headcount > 100) plan(31 + (seed % 5), 1, personal, 'Requested');
  if (seed % 50 === 0) plan(-30, 1, personal, 'Denied', 'Two others are off on that day.');
  const paidOut = { day: today, start: '00:00', seconds: workdaySeconds };
  if (seed % 50 === 11)
    timeOff.ask(person, { type: vacation, isBuyout: true, note: '', days: [paidOut] });
  if (company.caid !== bakery) return;

  const statuses = becomes[person.lastName];
  const decided = { by: 'Nora Okafor', on: new Date(now - 86_400_000).toISOString() };
  if (statuses)
    for (const [at, day] of plan(60 + (seed % 20), statuses.length, vacation, 'Approved').entries())
      Object.assign(day, {
        status: statuses[at],
        ...(statuses[at] !== 'CancellationRequested' && { decided }),
      });
  if (person.lastName === 'Larsen')
    for (const { id, day, start, seconds } of plan(-33, 1, bereavement, 'Approved'))
      enteredDaysOff(time).set(id, {
        day,
        start,
        seconds,
        note: '',
        type: bereavement.id,
        isOwn: false,
      });
}
