import { addDays, type Day, dayOf, daysBetween } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { differenceInMonths } from 'date-fns';
import type { Seconds, UtcDateTime, WallClock } from '../../src/records/records';
import { type TimeOffStatus, unlimitedBalance } from '../../src/time-off/time-off';
import type { TimeBook } from '../book';
import type { Localized } from '../handlers';
import { workdaySeconds } from '../schedules/usual';
import { payrollPolicyOn } from '../settings';
import { dayIn } from '../wall-clock';
import { accountOf, assignmentOn, rulesOf } from './accounts';
import {
  type LedgerEntry,
  type LedgerLine,
  ledgerOf,
  type TimeOffPolicy,
  type TimeOffType,
  timeOffTypes,
} from './ledger';
import { addSampleTimeOff } from './sample-days';

/** One day off that an employee has or has requested. */
export interface DayOff {
  id: number;
  requestId: number;
  type: number;
  name: Localized;
  start: WallClock;
  end: WallClock;
  seconds: Seconds;
  status: 'requested' | 'approved' | 'denied' | 'cancelled';
}

export interface StoredDayOff {
  id: number;
  day: Day;
  /** A time such as "04:00". */
  start: string;
  seconds: Seconds;
  status: Exclude<TimeOffStatus, `${string}PartiallyApproved`>;
  managerNote?: string;
  decided?: { by: string; on: UtcDateTime };
}
export interface StoredRequest {
  id: number;
  weid: string;
  type: TimeOffType;
  /** True for a payout of hours. Its only day is the one on which it was requested. */
  isBuyout: boolean;
  submitted: UtcDateTime;
  note: string;
  days: StoredDayOff[];
}

const statuses: Record<StoredDayOff['status'], DayOff['status']> = {
  Requested: 'requested',
  Approved: 'approved',
  Denied: 'denied',
  // The employee stays off until a manager has approved the cancellation.
  CancellationRequested: 'approved',
  CancellationApproved: 'cancelled',
  CancellationDenied: 'approved',
};
export const statusOf = ({ status }: StoredDayOff): DayOff['status'] => statuses[status];
/** True if a manager has to decide about the day off, or about its cancellation. */
export const isPending = ({ status }: StoredDayOff): boolean =>
  status === 'Requested' || status === 'CancellationRequested';

interface BalanceOptions {
  /** If true, requested days off that aren't approved yet are subtracted as well. */
  withRequested?: boolean;
}
interface LedgerOptions extends BalanceOptions {
  /** More lines, to see their effect on the balance. */
  additionalLines?: readonly LedgerLine[];
}

const endOf = (day: Day, start: string, seconds: Seconds): WallClock =>
  new Date(Date.parse(`${day}T${start}:00Z`) + seconds * 1000).toISOString().slice(0, 19);

/**
 * The time off of one company. Only requests are stored. Balances are calculated from them and from
 * the hours earned.
 */
export class TimeOffBook {
  private readonly requests = new Map<string, StoredRequest[]>();
  /** The first day of the balances' history. */
  readonly since: Day;
  private lastId = 0;

  constructor(private readonly time: TimeBook) {
    this.since = addDays(time.today, -182);
    for (const person of time.people) addSampleTimeOff(person, this, time);
  }

  /**
   * Returns the requested days off in a range, including denied ones. They are in the order of the
   * requests.
   */
  daysOffBetween(person: Person, from: Day, to: Day): DayOff[] {
    return this.requestsOf(person).flatMap((request) =>
      request.isBuyout
        ? []
        : request.days
            .filter(({ day }) => from <= day && day <= to)
            .map((day) => dayOff(request, day)),
    );
  }
  isAway = (person: Person, on: Day): boolean =>
    this.isOffAllDay(person, on, (day) => statusOf(day) === 'approved');
  /** True if the employee really stayed away on that day. A later decision doesn't change this. */
  stayedAway = (person: Person, on: Day): boolean =>
    this.isOffAllDay(person, on, (day) => {
      const isDecidedLater = day.decided && dayOf(day.decided.on, this.time.company.zone) > on;
      return isDecidedLater ? day.status.startsWith('Cancellation') : statusOf(day) === 'approved';
    });
  private isOffAllDay(person: Person, on: Day, isOff: (day: StoredDayOff) => boolean): boolean {
    let secondsOff = 0;
    // Written as loops, as this is called for each employee and day of a range.
    for (const { isBuyout, days } of this.requestsOf(person)) {
      if (isBuyout) continue;
      for (const day of days) if (day.day === on && isOff(day)) secondsOff += day.seconds;
    }
    return secondsOff >= workdaySeconds;
  }

  /** In the order in which they were sent. */
  requestsOf = ({ weid }: Person): readonly StoredRequest[] => this.requests.get(weid) ?? [];

  pendingRequests = (): StoredRequest[] =>
    [...this.requests.values()].flat().filter(({ days }) => days.some(isPending));

  addRequest(
    person: Person,
    newRequest: Pick<StoredRequest, 'type' | 'isBuyout' | 'note'> & {
      days: readonly Omit<StoredDayOff, 'id' | 'status'>[];
    },
    status: StoredDayOff['status'] = 'Requested',
    submitted = this.time.world.now(),
  ): StoredRequest {
    const days = newRequest.days.map((day) => ({ ...day, id: ++this.lastId, status }));
    const request = {
      ...newRequest,
      days,
      id: ++this.lastId,
      weid: person.weid,
      submitted: submitted.toISOString(),
    };
    this.requests.set(person.weid, [...this.requestsOf(person), request]);
    return request;
  }

  policyOf = ({ weid }: Person, day: Day): TimeOffPolicy | undefined =>
    assignmentOn(accountOf(this.time, weid), day)?.policy;
  /** Returns how the employee earns this kind of time off on that day. */
  accrualOn = (person: Person, { id }: TimeOffType, day: Day) =>
    this.policyOf(person, day)?.earned[id];
  /** Returns the kinds of time off that the employee can take on that day. */
  typesOf = (person: Person, day: Day): TimeOffType[] =>
    timeOffTypes.filter((type) => this.accrualOn(person, type, day));

  /** Returns the balance at the end of the day. */
  balance(person: Person, type: TimeOffType, day: Day, options: BalanceOptions = {}): Seconds {
    if (this.accrualOn(person, type, day) === 'unlimited') return unlimitedBalance;
    return this.ledger(person, type, day, options).at(-1)?.balance ?? 0;
  }

  hiredOn = (person: Person): Day | undefined =>
    this.time.world.book('people', this.time.company)?.factsOf(person).hireDate;
  monthsOfServiceOn(person: Person, day: Day): number {
    const hireDate = this.hiredOn(person);
    return hireDate ? Math.max(0, differenceInMonths(day, hireDate)) : 0;
  }

  /** Returns the history of a balance up to a day. */
  ledger(
    person: Person,
    type: TimeOffType,
    to: Day,
    { withRequested = false, additionalLines = [] }: LedgerOptions = {},
  ): LedgerEntry[] {
    const account = accountOf(this.time, person.weid);
    const isSubtracted = (day: StoredDayOff) =>
      statusOf(day) === 'approved' || (withRequested && statusOf(day) === 'requested');
    const requests = this.requestsOf(person).filter((request) => request.type.id === type.id);
    const daysTaken = requests.flatMap(({ days, isBuyout }) =>
      days.filter(isSubtracted).map(
        ({ day, seconds }): LedgerLine => ({
          day,
          seconds: -seconds,
          action: isBuyout ? 'ADJUSTMENT' : 'USED',
        }),
      ),
    );
    const pauses = account.pauses
      .filter((pause) => pause.type === type.id)
      .map(
        ({ id, from, to: until }): LedgerLine => ({
          id,
          day: from,
          until,
          seconds: 0,
          action: 'PAUSE',
        }),
      );
    const lines = [
      ...account.adjustments.filter((one) => one.type === type.id),
      ...this.hoursMovedTo(person, type, to, { withRequested }),
      ...daysTaken,
      ...pauses,
      ...additionalLines,
    ];
    const rules = rulesOf(account, person, type.id, (day) => this.monthsOfServiceOn(person, day));
    const { StartDateTime, EndDateTime } = payrollPolicyOn(this.since, this.time);
    const start = dayIn(StartDateTime);
    const end = dayIn(EndDateTime);
    const payPeriod = { end, length: daysBetween(start, end) + 1 };
    return ledgerOf(rules, { from: this.since, to }, payPeriod, lines);
  }
  /** Returns the hours of other kinds that were moved to this one at the end of a year. */
  private hoursMovedTo = (
    person: Person,
    { id }: TimeOffType,
    to: Day,
    options: BalanceOptions,
  ): LedgerLine[] => {
    const { assignments } = accountOf(this.time, person.weid);
    const isMovedHere = (other: TimeOffType) =>
      assignments.some(({ policy }) => {
        const accrual = policy.earned[other.id];
        return typeof accrual === 'object' && accrual.transferredTo === id;
      });
    return timeOffTypes
      .filter(isMovedHere)
      .flatMap((other) => this.ledger(person, other, to, options))
      .filter(({ action }) => action === 'ROLLOVERTRANSFEROUT')
      .map(({ day, seconds }) => ({ day, seconds: -seconds, action: 'ROLLOVERTRANSFERIN' }));
  };
}

const dayOff = ({ id: requestId, type }: StoredRequest, storedDay: StoredDayOff): DayOff => ({
  id: storedDay.id,
  requestId,
  type: type.id,
  name: type.name,
  start: `${storedDay.day}T${storedDay.start}:00`,
  end: endOf(storedDay.day, storedDay.start, storedDay.seconds),
  seconds: storedDay.seconds,
  status: statusOf(storedDay),
});
