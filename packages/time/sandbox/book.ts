import { TZDate } from '@date-fns/tz';
import { addDays, type Day, daysFrom, weekStart } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import {
  isPaid,
  type PunchSource,
  type PunchType,
  punchTypes,
  type StatusType,
  statusTypes,
} from '../src/codes/codes';
import type { PromptAnswer, Seconds, WallClock, WorkDetails } from '../src/records/records';
import { LaborLevelBook } from './people/labor-levels';
import { simulatedShiftsOn } from './punches/simulated-shifts';
import { Roster } from './schedules/roster';
import { userIdOf } from './schedules/usual';
import { payrollPolicyOn } from './settings';
import { type ApprovedPay, approvedPayOf } from './time-cards/payroll-hours';
import { TimeOffBook } from './time-off/book';
import { dayIn } from './wall-clock';

export interface Punch extends WorkDetails {
  id: number;
  /**
   * In milliseconds since 1970. A time on the company's clock wouldn't be unique, as one hour
   * repeats when the clocks go back.
   */
  at: number;
  type: PunchType;
  source: PunchSource;
  note?: string;
  managerNote?: string;
  answers?: PromptAnswer[];
}
/** The punches from clocking in to clocking out. The shift counts for the day on which it began. */
export interface Shift {
  day: Day;
  punches: Punch[];
  /** The future punches of an employee who is working now. */
  upcomingPunches?: readonly Punch[];
}

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, BEGIN_BREAK, CALLBACK } = punchTypes;
const { ABSENT, WORKING, OUT, AT_MEAL, ON_BREAK } = statusTypes;
const minute = 60_000;
/** Nobody works longer than this. After that, the employee has forgotten to clock out. */
export const longestShiftMs = 16 * 60 * minute;
const patience = 10 * minute;

const statusAfter = (type: PunchType): StatusType =>
  (
    ({ [CLOCK_OUT]: OUT, [BEGIN_MEAL]: AT_MEAL, [BEGIN_BREAK]: ON_BREAK }) as Partial<
      Record<PunchType, StatusType>
    >
  )[type] ?? WORKING;

const isEmployee = ({ pay }: Person) => pay.type !== 'contractor';
const isForgetful = (person: Person) => userIdOf(person) % 10 === 0;

/**
 * The time data of one company. It only stores punches. Everything else is calculated from them.
 */
export class TimeBook {
  readonly laborLevels: LaborLevelBook;
  /** The planned shifts. */
  readonly roster = new Roster(this);
  private readonly typist: Person | undefined;
  private readonly kept = new Map<string, Shift[]>();
  /** Days whose hours were entered by hand, by employee. */
  private readonly typed = new Map<string, Set<Day>>();
  /** The day on which an employee has forgotten to clock out, by employee and pay period. */
  private readonly forgotten = new Map<string, Day>();
  private lastId = 3_000_000_000;
  /** How far the company's clock is ahead of UTC, by quarter of an hour. */
  private readonly ahead = new Map<number, number>();
  private daysOff: TimeOffBook | undefined;
  private employees: { of: readonly Person[]; now: readonly Person[] } | undefined;
  private planned:
    | { now: readonly Person[]; others: readonly Person[]; all: readonly Person[] }
    | undefined;

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    this.laborLevels = new LaborLevelBook(company, world);
    this.typist =
      this.people.find(({ job }) => job === 'Bookkeeper') ??
      this.people.find(({ pay }) => pay.type === 'salary');
  }

  /** Without contractors, as they don't record time. */
  get people(): readonly Person[] {
    const { people } = this.company;
    if (this.employees?.of !== people)
      this.employees = { of: people, now: people.filter(isEmployee) };
    return this.employees.now;
  }
  person = (lastName: string): Person => this.people.find((one) => one.lastName === lastName)!;
  /** Everybody who can be scheduled. This includes future employees whose first day is known. */
  get crew(): readonly Person[] {
    const { people: now, company } = this;
    const { inactivePeople } = company;
    if (this.planned?.now !== now || this.planned.others !== inactivePeople) {
      const newcomers = inactivePeople.filter(
        (person) => person.status === 'to begin' && person.firstDay && isEmployee(person),
      );
      this.planned = { now, others: inactivePeople, all: [...now, ...newcomers] };
    }
    return this.planned.all;
  }

  get timeOff(): TimeOffBook {
    this.daysOff ??= new TimeOffBook(this);
    return this.daysOff;
  }

  get now(): number {
    return this.world.now().getTime();
  }
  get today(): Day {
    return this.company.today;
  }
  get yesterday(): Day {
    return addDays(this.today, -1);
  }
  wallClock = (at: number): WallClock => new Date(at + this.aheadAt(at)).toISOString().slice(0, 19);
  /**
   * Returns how far the company's clock is ahead of UTC. Cached by quarter of an hour, as time
   * zones are slow to calculate, and change only then.
   */
  private aheadAt(at: number): number {
    const quarter = Math.floor(at / (15 * minute));
    const known =
      this.ahead.get(quarter) ?? -new TZDate(at, this.company.zone).getTimezoneOffset() * minute;
    this.ahead.set(quarter, known);
    return known;
  }

  /** Returns the employee's last punch, and the status that follows from it. */
  punchStatusOf(person: Person): { status: StatusType; last?: Punch; shift?: Shift } {
    const { now } = this;
    const shift = this.shiftOf(person, this.today) ?? this.shiftOf(person, this.yesterday);
    const last = shift?.punches.findLast(({ at }) => at <= now);
    if (shift && last) {
      const status = statusAfter(last.type);
      if (status !== OUT && now - shift.punches[0]!.at < longestShiftMs)
        return { status, last, shift };
    }
    const isMissed = !this.fillsTimesheet(person) && this.isLate(person, last);
    return { status: isMissed ? ABSENT : OUT, last };
  }

  /**
   * True if a planned shift has begun and the employee hasn't clocked in. A night shift may have
   * begun yesterday.
   */
  private isLate(person: Person, last: Punch | undefined): boolean {
    const { now, today, roster } = this;
    const isMissing = roster.between(person, addDays(today, -1), today).some(({ start, end }) => {
      const from = roster.instant(start);
      return now > from + patience && now < roster.instant(end) && (last?.at ?? 0) < from;
    });
    return isMissing && !this.timeOff.isAway(person, today);
  }

  /** Without work that is still going on. */
  paidOn(person: Person, from: Day, to: Day): Seconds {
    let total = 0;
    for (const day of daysFrom(from, to)) {
      for (const { punches } of this.shiftsOf(person, day)) {
        for (const [at, punch] of punches.entries()) {
          const next = punches[at + 1];
          if (next && isPaid(statusAfter(punch.type))) total += next.at - punch.at;
        }
      }
    }
    return Math.round(total / 1000);
  }

  approvedPay(person: Person, from: Day, to: Day): ApprovedPay | undefined {
    return this.people.includes(person) ? approvedPayOf(person, from, to, this) : undefined;
  }

  punch(person: Person, punch: Omit<Punch, 'at' | 'id'>): void {
    const { shift } = this.punchStatusOf(person);
    const kept = this.kept.get(person.weid) ?? [];
    this.kept.set(person.weid, kept);
    const made = { ...punch, at: this.now, id: this.newId() };
    if (punch.type === CLOCK_IN || punch.type === CALLBACK || !shift)
      kept.push({ day: this.today, punches: [made] });
    // A simulated shift is stored once it has a real punch.
    else if (kept.includes(shift)) shift.punches = sortBy([...shift.punches, made], ['at']);
    else kept.push({ ...shift, punches: [...shift.punches, made] });
  }

  newId = (): number => {
    this.lastId += 1;
    return this.lastId;
  };

  /** Replaces all shifts of a day with those that were entered by hand. */
  replaceShifts(person: Person, day: Day, shifts: readonly Shift[]): void {
    this.typed.set(person.weid, (this.typed.get(person.weid) ?? new Set()).add(day));
    const others = (this.kept.get(person.weid) ?? []).filter((shift) => shift.day !== day);
    this.kept.set(person.weid, [...others, ...shifts]);
  }

  /**
   * True for the one employee in each company who uses a timesheet. They haven't entered this week
   * yet.
   */
  fillsTimesheet = (person: Person): boolean => person === this.typist;

  addForgottenPunch(person: Person, shift: Shift, punch: Omit<Punch, 'id'>): void {
    const kept = this.kept.get(person.weid) ?? [];
    this.kept.set(person.weid, kept);
    if (!kept.includes(shift)) kept.push(shift);
    shift.punches = sortBy([...shift.punches, { ...punch, id: this.newId() }], ['at']);
  }

  /**
   * Returns the last shift that has begun. Later shifts of the day may have been entered in
   * advance.
   */
  private shiftOf = (person: Person, day: Day) =>
    this.shiftsOf(person, day).findLast(({ punches }) => punches[0]!.at <= this.now);

  private isTyped = (person: Person, day: Day) => this.typed.get(person.weid)?.has(day) ?? false;

  /** True if the employee should have worked on a past day, and nothing else was entered for it. */
  wasExpected = (person: Person, day: Day): boolean =>
    day < this.today &&
    !this.fillsTimesheet(person) &&
    !this.isTyped(person, day) &&
    this.roster.expected(person, day).length > 0;

  /**
   * Returns the stored shifts. If there are none, they are simulated from the schedule, up to the
   * current time.
   */
  shiftsOf(person: Person, day: Day): Shift[] {
    const kept = (this.kept.get(person.weid) ?? []).flatMap((shift) =>
      shift.day === day ? this.soFar(shift) : [],
    );
    if (kept.length > 0 || this.isOnlyKept(person, day)) return kept;
    if (this.timeOff.stayedAway(person, day)) return [];
    const isForgotten = day < this.yesterday && this.hasForgottenToLeave(person, day);
    return simulatedShiftsOn(person, this, day).flatMap(({ punches: coming }) => {
      const { punches } = this.soFar({ day, punches: [], upcomingPunches: coming });
      if (isForgotten) punches.pop();
      return punches.length > 0 ? [{ day, punches }] : [];
    });
  }
  private soFar(shift: Shift): Shift {
    const { day, punches, upcomingPunches } = shift;
    const { now } = this;
    return upcomingPunches
      ? { day, punches: [...punches, ...upcomingPunches.filter(({ at }) => at <= now)] }
      : shift;
  }
  /**
   * Adds the future punches of an employee who is working now. So their shift goes on as planned,
   * even after their earlier punches were edited.
   */
  withUpcomingPunches(person: Person, shift: Shift): Shift {
    const isAtWork =
      shift.punches.at(-1)!.type !== CLOCK_OUT && this.now - shift.punches[0]!.at < longestShiftMs;
    if (!isAtWork || this.punchesHere(person)) return shift;
    const planned = simulatedShiftsOn(person, this, shift.day).flatMap(({ punches }) => punches);
    return { ...shift, upcomingPunches: planned.filter(({ at }) => at > this.now) };
  }

  private isOnlyKept(person: Person, day: Day): boolean {
    if (day === this.today && this.punchesHere(person)) return true;
    const isStillToCome =
      this.fillsTimesheet(person) && day >= weekStart(this.today, this.company.weekStartsOn);
    return isStillToCome || this.isTyped(person, day);
  }

  /** Only these employees may have missing punches. */
  mayLackPunch = (person: Person): boolean =>
    this.kept.has(person.weid) || this.punchesHere(person) || isForgetful(person);

  /**
   * True on the first working day of a pay period: the employee has forgotten to clock out. So
   * there is a missing punch to correct in the time card, from two days later on.
   */
  private hasForgottenToLeave(person: Person, day: Day): boolean {
    if (!this.punchesHere(person) && !isForgetful(person)) return false;
    // For employees who can sign in, only the current pay period has a missing punch.
    const from = dayIn(
      payrollPolicyOn(this.punchesHere(person) ? this.today : day, this).StartDateTime,
    );
    const period = `${person.weid} ${from}`;
    // The day is stored, so that a day off that is added later doesn't move the missing punch.
    const first =
      this.forgotten.get(period) ??
      daysFrom(from, day).find((one) => simulatedShiftsOn(person, this, one).length > 0);
    if (first) this.forgotten.set(period, first);
    return first === day;
  }

  /**
   * True for employees who can sign in. Their punches of today aren't simulated, as they punch
   * themselves.
   */
  punchesHere = ({ weid }: Person) =>
    this.world.users.some((user) => user.weid === weid && user.kind === 'employee');

  userOf(person: Person): { guid: string; username: string } {
    const { guid, username } = this.world.users.find((user) => user.weid === person.weid) ?? {
      guid: `guid-${person.weid.toLowerCase()}`,
      username: person.email.split('@')[0]!,
    };
    return { guid, username };
  }
  personOf = (userGuid: string) =>
    this.people.find((person) => this.userOf(person).guid === userGuid);

  nameOf = (person: Person) => ({
    UserID: userIdOf(person),
    FirstName: person.firstName,
    LastName: person.lastName,
    ...(person.employeeNumber && { EmpIdentifier: person.employeeNumber }),
  });
}
