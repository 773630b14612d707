import { TZDate } from '@date-fns/tz';
import { addDays, type Day, daysFrom, weekStart } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { partition, sortBy } from 'es-toolkit';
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
const lateAfter = 10 * minute;

function statusAfter(type: PunchType): StatusType {
  if (type === CLOCK_OUT) return OUT;
  if (type === BEGIN_MEAL) return AT_MEAL;
  return type === BEGIN_BREAK ? ON_BREAK : WORKING;
}

const isEmployee = ({ pay }: Person) => pay.type !== 'contractor';
const isForgetful = (person: Person) => userIdOf(person) % 10 === 0;

/**
 * The time data of one company. It only stores punches. Everything else is calculated from them.
 */
export class TimeBook {
  readonly laborLevels: LaborLevelBook;
  /** The planned shifts. */
  readonly roster = new Roster(this);
  private readonly timesheetUser: Person | undefined;
  /** Stored shifts, by employee. */
  private readonly storedShifts = new Map<string, Shift[]>();
  /** Days whose hours were entered by hand, by employee. */
  private readonly daysEnteredByHand = new Map<string, Set<Day>>();
  /** The day on which an employee has forgotten to clock out, by employee and pay period. */
  private readonly forgottenClockOuts = new Map<string, Day>();
  private lastId = 3_000_000_000;
  /** How far the company's clock is ahead of UTC, by quarter of an hour. */
  private readonly utcOffsets = new Map<number, number>();
  private daysOff: TimeOffBook | undefined;
  /** Calculated again when the company's lists of people have changed. */
  private cachedPeople: { everybody: readonly Person[]; employees: readonly Person[] } | undefined;
  private cachedCrew:
    | { people: readonly Person[]; inactivePeople: readonly Person[]; crew: readonly Person[] }
    | undefined;

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    this.laborLevels = new LaborLevelBook(company, world);
    this.timesheetUser =
      this.people.find(({ job }) => job === 'Bookkeeper') ??
      this.people.find(({ pay }) => pay.type === 'salary');
  }

  /** Without contractors, as they don't record time. */
  get people(): readonly Person[] {
    const { people: everybody } = this.company;
    if (this.cachedPeople?.everybody !== everybody)
      this.cachedPeople = { everybody, employees: everybody.filter(isEmployee) };
    return this.cachedPeople.employees;
  }
  person = (lastName: string): Person => this.people.find((one) => one.lastName === lastName)!;
  /** Everybody who can be scheduled. This includes future employees whose first day is known. */
  get crew(): readonly Person[] {
    const { people, company, cachedCrew } = this;
    const { inactivePeople } = company;
    if (cachedCrew?.people === people && cachedCrew.inactivePeople === inactivePeople)
      return cachedCrew.crew;
    const newcomers = inactivePeople.filter(
      (person) => person.status === 'to begin' && person.firstDay && isEmployee(person),
    );
    const crew = [...people, ...newcomers];
    this.cachedCrew = { people, inactivePeople, crew };
    return crew;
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
  wallClock = (at: number): WallClock =>
    new Date(at + this.utcOffsetAt(at)).toISOString().slice(0, 19);
  /**
   * Returns how far the company's clock is ahead of UTC. Cached by quarter of an hour, as time
   * zones are slow to calculate, and change only then.
   */
  private utcOffsetAt(at: number): number {
    const quarter = Math.floor(at / (15 * minute));
    const offset =
      this.utcOffsets.get(quarter) ??
      -new TZDate(at, this.company.zone).getTimezoneOffset() * minute;
    this.utcOffsets.set(quarter, offset);
    return offset;
  }

  /** Returns the employee's last punch, and the status that follows from it. */
  punchStatusOf(person: Person): { status: StatusType; lastPunch?: Punch; shift?: Shift } {
    const { now } = this;
    const shift = this.shiftOf(person, this.today) ?? this.shiftOf(person, this.yesterday);
    const lastPunch = shift?.punches.findLast(({ at }) => at <= now);
    if (shift && lastPunch) {
      const status = statusAfter(lastPunch.type);
      if (status !== OUT && now - shift.punches[0]!.at < longestShiftMs)
        return { status, lastPunch, shift };
    }
    const isAbsent = !this.fillsTimesheet(person) && this.isLate(person, lastPunch);
    return { status: isAbsent ? ABSENT : OUT, lastPunch };
  }

  /**
   * True if a planned shift has begun and the employee hasn't clocked in. A night shift may have
   * begun yesterday.
   */
  private isLate(person: Person, lastPunch: Punch | undefined): boolean {
    const { now, today, roster } = this;
    const isMissing = roster
      .shiftsBetween(person, addDays(today, -1), today)
      .some(({ start, end }) => {
        const from = roster.instant(start);
        return now > from + lateAfter && now < roster.instant(end) && (lastPunch?.at ?? 0) < from;
      });
    return isMissing && !this.timeOff.isAway(person, today);
  }

  /** Without work that is still going on. */
  paidSecondsBetween(person: Person, from: Day, to: Day): Seconds {
    let milliseconds = 0;
    for (const day of daysFrom(from, to)) {
      for (const { punches } of this.shiftsOf(person, day)) {
        for (const [index, punch] of punches.entries()) {
          const nextPunch = punches[index + 1];
          if (nextPunch && isPaid(statusAfter(punch.type))) milliseconds += nextPunch.at - punch.at;
        }
      }
    }
    return Math.round(milliseconds / 1000);
  }

  approvedPay(person: Person, from: Day, to: Day): ApprovedPay | undefined {
    return this.people.includes(person) ? approvedPayOf(person, from, to, this) : undefined;
  }

  punch(person: Person, punch: Omit<Punch, 'at' | 'id'>): void {
    const { shift } = this.punchStatusOf(person);
    const storedShifts = this.storedShifts.get(person.weid) ?? [];
    this.storedShifts.set(person.weid, storedShifts);
    const newPunch = { ...punch, at: this.now, id: this.newId() };
    if (punch.type === CLOCK_IN || punch.type === CALLBACK || !shift)
      storedShifts.push({ day: this.today, punches: [newPunch] });
    else if (storedShifts.includes(shift)) {
      shift.punches = sortBy([...shift.punches, newPunch], ['at']);
      // The employee punches for themselves now.
      shift.upcomingPunches = undefined;
    }
    // A simulated shift is stored once it has a real punch.
    else storedShifts.push({ ...shift, punches: [...shift.punches, newPunch] });
  }

  newId = (): number => {
    this.lastId += 1;
    return this.lastId;
  };

  /** Replaces all shifts of a day with those that were entered by hand. */
  replaceShifts(person: Person, day: Day, shifts: readonly Shift[]): void {
    const daysByHand = this.daysEnteredByHand.get(person.weid) ?? new Set<Day>();
    this.daysEnteredByHand.set(person.weid, daysByHand.add(day));
    const shiftsOfOtherDays = (this.storedShifts.get(person.weid) ?? []).filter(
      (shift) => shift.day !== day,
    );
    this.storedShifts.set(person.weid, [...shiftsOfOtherDays, ...shifts]);
  }

  /**
   * True for the one employee in each company who uses a timesheet. They haven't entered this week
   * yet.
   */
  fillsTimesheet = (person: Person): boolean => person === this.timesheetUser;

  addForgottenPunch(person: Person, shift: Shift, punch: Omit<Punch, 'id'>): void {
    const kept = this.storedShifts.get(person.weid) ?? [];
    this.storedShifts.set(person.weid, kept);
    if (!kept.includes(shift)) kept.push(shift);
    shift.punches = sortBy([...shift.punches, { ...punch, id: this.newId() }], ['at']);
  }

  /**
   * Returns the last shift that has begun. Later shifts of the day may have been entered in
   * advance.
   */
  private shiftOf = (person: Person, day: Day) =>
    this.shiftsOf(person, day).findLast(({ punches }) => punches[0]!.at <= this.now);

  private isEnteredByHand = (person: Person, day: Day) =>
    this.daysEnteredByHand.get(person.weid)?.has(day) ?? false;

  /** True if the employee should have worked on a past day, and nothing else was entered for it. */
  shouldHaveWorked = (person: Person, day: Day): boolean =>
    day < this.today &&
    !this.fillsTimesheet(person) &&
    !this.isEnteredByHand(person, day) &&
    this.roster.expectedShifts(person, day).length > 0;

  /**
   * Returns the stored shifts. If there are none, they are simulated from the schedule, up to the
   * current time.
   */
  shiftsOf(person: Person, day: Day): Shift[] {
    const storedShifts = (this.storedShifts.get(person.weid) ?? [])
      .filter((shift) => shift.day === day)
      .map((shift) => this.withPunchesUntilNow(shift));
    if (storedShifts.length > 0 || this.isNeverSimulated(person, day)) return storedShifts;
    if (this.timeOff.stayedAway(person, day)) return [];
    const lacksClockOut = day < this.yesterday && this.hasForgottenToClockOut(person, day);
    const { now } = this;
    return simulatedShiftsOn(person, this, day)
      .map((shift) => {
        const punches = shift.punches.filter(({ at }) => at <= now);
        if (lacksClockOut) punches.pop();
        return { day, punches };
      })
      .filter(({ punches }) => punches.length > 0);
  }
  /** Adds the upcoming punches whose time has come to the stored shift, and returns it. */
  private withPunchesUntilNow(shift: Shift): Shift {
    if (!shift.upcomingPunches) return shift;
    const [pastPunches, upcomingPunches] = partition(
      shift.upcomingPunches,
      ({ at }) => at <= this.now,
    );
    shift.punches = [...shift.punches, ...pastPunches];
    shift.upcomingPunches = upcomingPunches;
    return shift;
  }
  /**
   * Adds the future punches of an employee who is working now. So their shift goes on as planned,
   * even after their earlier punches were edited.
   */
  withUpcomingPunches(person: Person, shift: Shift): Shift {
    const isAtWork =
      shift.punches.at(-1)!.type !== CLOCK_OUT && this.now - shift.punches[0]!.at < longestShiftMs;
    if (!isAtWork || this.canSignIn(person)) return shift;
    const simulatedPunches = simulatedShiftsOn(person, this, shift.day).flatMap(
      ({ punches }) => punches,
    );
    return { ...shift, upcomingPunches: simulatedPunches.filter(({ at }) => at > this.now) };
  }

  private isNeverSimulated(person: Person, day: Day): boolean {
    if (day === this.today && this.canSignIn(person)) return true;
    const currentWeek = weekStart(this.today, this.company.weekStartsOn);
    const isStillToEnter = this.fillsTimesheet(person) && day >= currentWeek;
    return isStillToEnter || this.isEnteredByHand(person, day);
  }

  /** Only these employees may have missing punches. */
  canLackPunches = (person: Person): boolean =>
    this.storedShifts.has(person.weid) || this.canSignIn(person) || isForgetful(person);

  /**
   * True on the first working day of a pay period: the employee has forgotten to clock out. So
   * there is a missing punch to correct in the time card, from two days later on.
   */
  private hasForgottenToClockOut(person: Person, day: Day): boolean {
    if (!this.canSignIn(person) && !isForgetful(person)) return false;
    // For employees who can sign in, only the current pay period has a missing punch.
    const dayInPeriod = this.canSignIn(person) ? this.today : day;
    const from = dayIn(payrollPolicyOn(dayInPeriod, this).StartDateTime);
    const key = `${person.weid} ${from}`;
    // The day is stored, so that a day off that is added later doesn't move the missing punch.
    const firstWorkday =
      this.forgottenClockOuts.get(key) ??
      daysFrom(from, day).find((one) => simulatedShiftsOn(person, this, one).length > 0);
    if (firstWorkday) this.forgottenClockOuts.set(key, firstWorkday);
    return firstWorkday === day;
  }

  /**
   * True for employees who can sign in. Their punches of today aren't simulated, as they punch
   * themselves.
   */
  canSignIn = ({ weid }: Person) =>
    this.world.users.some((user) => user.weid === weid && user.kind === 'employee');

  userOf(person: Person): { guid: string; username: string } {
    const user = this.world.users.find(({ weid }) => weid === person.weid);
    return {
      guid: user?.guid ?? `guid-${person.weid.toLowerCase()}`,
      username: user?.username ?? person.email.split('@')[0]!,
    };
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
