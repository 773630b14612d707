import { addDays, type Day, daysBetween, weekdayOf } from '@vandrel/core/day';
import type { Person, World } from '@vandrel/sandbox/world';
import type { Seconds, UtcDateTime, WallClock } from '../src/records/records';
import type { TimeOffStatus } from '../src/time-off/time-off';
import type { TimeBook } from './book';
import type { Localized } from './handlers';
import { plannedStart, scheduleOf, userIdOf, workday } from './schedule';
import { policyOf } from './settings';
import { type LedgerEntry, ledgerOf, type Taken, type TimeOffType, timeOffTypes } from './time-off-ledger';

/** One day that somebody has off, or has asked for. */
export interface DayOff {
  id: number;
  requestId: number;
  /** One of `payTypes`. */
  type: number;
  name: Localized;
  start: WallClock;
  end: WallClock;
  seconds: Seconds;
  status: 'requested' | 'approved' | 'denied' | 'cancelled';
}

export interface KeptDay {
  id: number;
  day: Day;
  /** "04:00" */
  start: string;
  seconds: Seconds;
  status: Exclude<TimeOffStatus, `${string}PartiallyApproved`>;
  managerNote?: string;
}
export interface KeptRequest {
  id: number;
  weid: string;
  type: TimeOffType;
  /** Hours that are paid for; its only day is the one on which it was asked. */
  isBuyout: boolean;
  submitted: UtcDateTime;
  note: string;
  days: KeptDay[];
}

const statuses: Record<KeptDay['status'], DayOff['status']> = {
  Requested: 'requested',
  Approved: 'approved',
  Denied: 'denied',
  // Until somebody has agreed, the day stays free.
  CancellationRequested: 'approved',
  CancellationApproved: 'cancelled',
  CancellationDenied: 'approved',
};
export const statusOf = ({ status }: KeptDay): DayOff['status'] => statuses[status];

const clockAfter = (day: Day, start: string, seconds: Seconds): WallClock =>
  new Date(Date.parse(`${day}T${start}:00Z`) + seconds * 1000).toISOString().slice(0, 19);

/** The n-th of a weekday in a month, such as 11 for November. */
const nth = (year: number, month: number, weekday: number, count: number): Day => {
  const first = `${year}-${`${month}`.padStart(2, '0')}-01`;
  return addDays(first, ((weekday - weekdayOf(first) + 7) % 7) + 7 * (count - 1));
};
const holidaysOf = (year: number): { day: Day; name: Localized }[] => [
  { day: `${year}-01-01`, name: { en: 'New Year’s Day', es: 'Año Nuevo' } },
  { day: addDays(nth(year, 6, 1, 1), -7), name: { en: 'Memorial Day', es: 'Día de los Caídos' } },
  { day: `${year}-07-04`, name: { en: 'Independence Day', es: 'Día de la Independencia' } },
  { day: nth(year, 9, 1, 1), name: { en: 'Labor Day', es: 'Día del Trabajo' } },
  { day: nth(year, 11, 4, 4), name: { en: 'Thanksgiving', es: 'Día de Acción de Gracias' } },
  { day: `${year}-12-25`, name: { en: 'Christmas Day', es: 'Navidad' } },
];
/** When a bakery needs everybody. */
const blackoutOf = (year: number): Day[] => [
  `${year}-02-13`,
  `${year}-02-14`,
  addDays(nth(year, 11, 4, 4), -1),
  `${year}-12-23`,
  `${year}-12-24`,
];

const yearsOf = (from: Day, to: Day) => {
  const first = Number(from.slice(0, 4));
  return Array.from({ length: Number(to.slice(0, 4)) - first + 1 }, (_, at) => first + at);
};

/** Days off of one company. Only requests are kept; balances follow from them and from what is earned. */
export class TimeOffBook {
  private readonly requests = new Map<string, KeptRequest[]>();
  /** The day on which the ledgers begin. */
  private readonly since: Day;
  private lastId = 0;

  constructor(
    private readonly time: TimeBook,
    private readonly world: World,
  ) {
    this.since = addDays(time.today, -182);
    for (const person of time.people) this.askFirst(person);
  }

  /** The days of a range that somebody has off, has asked for or did not get, in their order of asking. */
  on(person: Person, from: Day, to: Day): DayOff[] {
    return this.requestsOf(person).flatMap((request) =>
      request.isBuyout ? [] : request.days.filter(({ day }) => from <= day && day <= to).map((day) => dayOff(request, day)),
    );
  }
  blackoutDays = (from: Day, to: Day): Day[] =>
    yearsOf(from, to)
      .flatMap(blackoutOf)
      .filter((day) => from <= day && day <= to);
  holidays = (from: Day, to: Day): { day: Day; name: Localized }[] =>
    yearsOf(from, to)
      .flatMap(holidaysOf)
      .filter(({ day }) => from <= day && day <= to);

  /** Somebody is not expected at work. */
  isAway(person: Person, on: Day): boolean {
    let free = 0;
    // Asked for each person and day of a range.
    for (const { isBuyout, days } of this.requestsOf(person))
      if (!isBuyout) for (const day of days) if (day.day === on && statusOf(day) === 'approved') free += day.seconds;
    return free >= workday;
  }

  /** In their order of asking. */
  requestsOf = ({ weid }: Person): readonly KeptRequest[] => this.requests.get(weid) ?? [];

  /** What waits for a manager. */
  waiting = (): KeptRequest[] =>
    [...this.requests.values()].flat().filter(({ days }) => days.some(({ status }) => /Requested$/.test(status)));

  ask(
    person: Person,
    asked: Pick<KeptRequest, 'type' | 'isBuyout' | 'note'> & { days: readonly Omit<KeptDay, 'id' | 'status'>[] },
    status: KeptDay['status'] = 'Requested',
    submitted = this.world.now(),
  ): KeptRequest {
    const days = asked.days.map((day) => ({ ...day, id: ++this.lastId, status }));
    const request = { ...asked, days, id: ++this.lastId, weid: person.weid, submitted: submitted.toISOString() };
    this.requests.set(person.weid, [...this.requestsOf(person), request]);
    return request;
  }

  /** Up to a day, with what is only asked for where `withRequested` says so, and as if `more` had been taken, too. */
  ledger(person: Person, { id, earned }: TimeOffType, to: Day, withRequested: boolean, more: readonly Taken[] = []): LedgerEntry[] {
    if (!earned) return [];
    const taken = this.requestsOf(person)
      .filter((request) => request.type.id === id)
      .flatMap(({ days, isBuyout }) =>
        days
          .filter((day) => statusOf(day) === 'approved' || (withRequested && statusOf(day) === 'requested'))
          .map(({ day, seconds }): Taken => ({ day, seconds, action: isBuyout ? 'ADJUSTMENT' : 'USED' })),
      );
    const { StartDateTime, EndDateTime } = policyOf(this.since, this.time.company, this.world);
    const [start, end] = [StartDateTime.slice(0, 10), EndDateTime.slice(0, 10)];
    const pays = { end, length: daysBetween(start, end) + 1 };
    return ledgerOf(person, earned, { from: this.since, to }, pays, [...taken, ...more]);
  }

  /** What the sample world begins with: days of the last months, and some that are still to come. */
  private askFirst(person: Person) {
    const seed = userIdOf(person);
    const workdaysFrom = (from: Day, count: number): Day[] => {
      const days: Day[] = [];
      for (let day = from; days.length < count && day < addDays(from, 30); day = addDays(day, 1))
        if (this.isWorkday(person, day)) days.push(day);
      return days;
    };
    const plan = (inDays: number, count: number, type: number, status: KeptDay['status'], managerNote?: string) => {
      const start = scheduleOf(person, this.time.company)?.start ?? '09:00';
      const days = workdaysFrom(addDays(this.time.today, inDays), count).map((day) => ({ day, start, seconds: workday, managerNote }));
      const submitted = new Date(this.world.now().getTime() - (inDays < 0 ? 20 - inDays : 3 + (seed % 4)) * 86_400_000);
      if (days.length > 0) this.ask(person, { type: timeOffTypes[type]!, isBuyout: false, note: '', days }, status, submitted);
    };
    plan(-50 - (seed % 20), 1 + (seed % 2), 0, 'Approved');
    if (seed % 3 === 0) plan(-80, 1, 1, 'Approved');
    if (seed % 5 === 0) plan(17 + (seed % 9), 1 + (seed % 3), 0, 'Approved');
    if (seed % 10 === 0) plan(38 + (seed % 7), 2, 0, 'Requested');
    if (seed % 50 === 0) plan(-30, 1, 2, 'Denied', 'Two others are off on that day.');
  }

  /** A shift is planned, and nothing speaks against it. */
  private isWorkday = (person: Person, day: Day) =>
    plannedStart(person, this.time.company, day) !== undefined &&
    this.holidays(day, day).length === 0 &&
    this.blackoutDays(day, day).length === 0;
}

const dayOff = ({ id: requestId, type }: KeptRequest, kept: KeptDay): DayOff => ({
  id: kept.id,
  requestId,
  type: type.id,
  name: type.name,
  start: `${kept.day}T${kept.start}:00`,
  end: clockAfter(kept.day, kept.start, kept.seconds),
  seconds: kept.seconds,
  status: statusOf(kept),
});
