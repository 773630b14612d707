import { TZDate } from '@date-fns/tz';
import { addDays, type Day, daysFrom, weekStart } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { isPaid, type PunchSource, type PunchType, punchTypes, type StatusType, statusTypes } from '../src/codes/codes';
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
  /** In milliseconds since the epoch. The company's clock shows one time of day twice in a night of autumn. */
  at: number;
  type: PunchType;
  source: PunchSource;
  note?: string;
  managerNote?: string;
  answers?: PromptAnswer[];
}
/** From one clocking in to the next. It counts for the day on which it began. */
export interface Shift {
  day: Day;
  punches: Punch[];
  /** How somebody who is at work goes on. */
  upcomingPunches?: readonly Punch[];
}

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, BEGIN_BREAK, CALLBACK } = punchTypes;
const { ABSENT, WORKING, OUT, AT_MEAL, ON_BREAK } = statusTypes;
const minute = 60_000;
/** Nobody works longer: after that, a clocking out was forgotten. */
export const longestShiftMs = 16 * 60 * minute;
const patience = 10 * minute;

const statusAfter = (type: PunchType): StatusType =>
  (({ [CLOCK_OUT]: OUT, [BEGIN_MEAL]: AT_MEAL, [BEGIN_BREAK]: ON_BREAK }) as Partial<Record<PunchType, StatusType>>)[type] ?? WORKING;

const isEmployee = ({ pay }: Person) => pay.type !== 'contractor';
const isForgetful = (person: Person) => userIdOf(person) % 10 === 0;

/** The time of one company. Only punches are kept; whatever follows from them is worked out when somebody asks. */
export class TimeBook {
  readonly laborLevels: LaborLevelBook;
  /** What is planned. */
  readonly roster = new Roster(this);
  private readonly typist: Person | undefined;
  /** By person. */
  private readonly kept = new Map<string, Shift[]>();
  /** Days whose hours were typed, by person. */
  private readonly typed = new Map<string, Set<Day>>();
  /** Days on which somebody has forgotten to leave, by person and pay period. */
  private readonly forgotten = new Map<string, Day>();
  private lastId = 3_000_000_000;
  /** By the quarter of an hour. */
  private readonly ahead = new Map<number, number>();
  private daysOff: TimeOffBook | undefined;
  private employees: { of: readonly Person[]; now: readonly Person[] } | undefined;
  private planned: { now: readonly Person[]; others: readonly Person[]; all: readonly Person[] } | undefined;

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    this.laborLevels = new LaborLevelBook(company, world);
    this.typist = this.people.find(({ job }) => job === 'Bookkeeper') ?? this.people.find(({ pay }) => pay.type === 'salary');
  }

  /** Contractors have no time of their own. */
  get people(): readonly Person[] {
    const { people } = this.company;
    if (this.employees?.of !== people) this.employees = { of: people, now: people.filter(isEmployee) };
    return this.employees.now;
  }
  person = (lastName: string): Person => this.people.find((one) => one.lastName === lastName)!;
  /** Who can be scheduled: also who is still to begin, as soon as somebody has said when. */
  get crew(): readonly Person[] {
    const { people: now, company } = this;
    const { inactivePeople } = company;
    if (this.planned?.now !== now || this.planned.others !== inactivePeople) {
      const newcomers = inactivePeople.filter((person) => person.status === 'to begin' && person.firstDay && isEmployee(person));
      this.planned = { now, others: inactivePeople, all: [...now, ...newcomers] };
    }
    return this.planned.all;
  }

  /** Made when somebody first asks. */
  get timeOff(): TimeOffBook {
    this.daysOff ??= new TimeOffBook(this);
    return this.daysOff;
  }

  /** In milliseconds since the epoch. */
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
  /** How far the clock on the wall is ahead of UTC. Zones are slow to reckon with, and change only on the quarter of an hour. */
  private aheadAt(at: number): number {
    const quarter = Math.floor(at / (15 * minute));
    const known = this.ahead.get(quarter) ?? -new TZDate(at, this.company.zone).getTimezoneOffset() * minute;
    this.ahead.set(quarter, known);
    return known;
  }

  /** What somebody has punched last, and where that leaves them. */
  punchStatusOf(person: Person): { status: StatusType; last?: Punch; shift?: Shift } {
    const { now } = this;
    const shift = this.shiftOf(person, this.today) ?? this.shiftOf(person, this.yesterday);
    const last = shift?.punches.findLast(({ at }) => at <= now);
    if (shift && last) {
      const status = statusAfter(last.type);
      if (status !== OUT && now - shift.punches[0]!.at < longestShiftMs) return { status, last, shift };
    }
    const isMissed = !this.fillsTimesheet(person) && this.isLate(person, last);
    return { status: isMissed ? ABSENT : OUT, last };
  }

  /** A shift runs without them. One at night may have begun yesterday. */
  private isLate(person: Person, last: Punch | undefined): boolean {
    const { now, today, roster } = this;
    const isMissing = roster.between(person, addDays(today, -1), today).some(({ start, end }) => {
      const from = roster.instant(start);
      return now > from + patience && now < roster.instant(end) && (last?.at ?? 0) < from;
    });
    return isMissing && !this.timeOff.isAway(person, today);
  }

  /** Without the stretch that still runs. */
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

  /** For payroll. */
  approvedPay(person: Person, from: Day, to: Day): ApprovedPay | undefined {
    return this.people.includes(person) ? approvedPayOf(person, from, to, this) : undefined;
  }

  punch(person: Person, punch: Omit<Punch, 'at' | 'id'>): void {
    const { shift } = this.punchStatusOf(person);
    const kept = this.kept.get(person.weid) ?? [];
    this.kept.set(person.weid, kept);
    const made = { ...punch, at: this.now, id: this.newId() };
    if (punch.type === CLOCK_IN || punch.type === CALLBACK || !shift) kept.push({ day: this.today, punches: [made] });
    // One that follows from the schedule is kept from now on.
    else if (kept.includes(shift)) shift.punches = sortBy([...shift.punches, made], ['at']);
    else kept.push({ ...shift, punches: [...shift.punches, made] });
  }

  newId = (): number => {
    this.lastId += 1;
    return this.lastId;
  };

  /** What somebody has typed for a day takes the place of all that it had. */
  replaceShifts(person: Person, day: Day, shifts: readonly Shift[]): void {
    this.typed.set(person.weid, (this.typed.get(person.weid) ?? new Set()).add(day));
    const others = (this.kept.get(person.weid) ?? []).filter((shift) => shift.day !== day);
    this.kept.set(person.weid, [...others, ...shifts]);
  }

  /** One person in each company types their hours. Those of the present week are still to come. */
  fillsTimesheet = (person: Person): boolean => person === this.typist;

  addForgottenPunch(person: Person, shift: Shift, punch: Omit<Punch, 'id'>): void {
    const kept = this.kept.get(person.weid) ?? [];
    this.kept.set(person.weid, kept);
    if (!kept.includes(shift)) kept.push(shift);
    shift.punches = sortBy([...shift.punches, { ...punch, id: this.newId() }], ['at']);
  }

  /** The latest of the day. What comes after it may have been entered beforehand. */
  private shiftOf = (person: Person, day: Day) => this.shiftsOf(person, day).findLast(({ punches }) => punches[0]!.at <= this.now);

  private isTyped = (person: Person, day: Day) => this.typed.get(person.weid)?.has(day) ?? false;

  /** They should have come on a day that is over, and nobody has typed anything else for it. */
  wasExpected = (person: Person, day: Day): boolean =>
    day < this.today && !this.fillsTimesheet(person) && !this.isTyped(person, day) && this.roster.expected(person, day).length > 0;

  /** Those that were punched here; else what the schedule lets one expect, up to now. */
  shiftsOf(person: Person, day: Day): Shift[] {
    const kept = (this.kept.get(person.weid) ?? []).flatMap((shift) => (shift.day === day ? this.soFar(shift) : []));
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
    return upcomingPunches ? { day, punches: [...punches, ...upcomingPunches.filter(({ at }) => at <= now)] } : shift;
  }
  /** Whoever is at work goes on as planned, whatever was changed of what they have done so far. */
  withUpcomingPunches(person: Person, shift: Shift): Shift {
    const isAtWork = shift.punches.at(-1)!.type !== CLOCK_OUT && this.now - shift.punches[0]!.at < longestShiftMs;
    if (!isAtWork || this.punchesHere(person)) return shift;
    const planned = simulatedShiftsOn(person, this, shift.day).flatMap(({ punches }) => punches);
    return { ...shift, upcomingPunches: planned.filter(({ at }) => at > this.now) };
  }

  private isOnlyKept(person: Person, day: Day): boolean {
    if (day === this.today && this.punchesHere(person)) return true;
    const isStillToCome = this.fillsTimesheet(person) && day >= weekStart(this.today, this.company.weekStartsOn);
    return isStillToCome || this.isTyped(person, day);
  }

  /** The cards of all others are whole. */
  mayLackPunch = (person: Person): boolean => this.kept.has(person.weid) || this.punchesHere(person) || isForgetful(person);

  /** Once in a pay period, on their first day at work: whoever tries their time card two days later finds something to mend. */
  private hasForgottenToLeave(person: Person, day: Day): boolean {
    if (!this.punchesHere(person) && !isForgetful(person)) return false;
    // Their own former time cards are whole.
    const from = dayIn(payrollPolicyOn(this.punchesHere(person) ? this.today : day, this).StartDateTime);
    const period = `${person.weid} ${from}`;
    // A day off that is entered later is not to move it to another day.
    const first = this.forgotten.get(period) ?? daysFrom(from, day).find((one) => simulatedShiftsOn(person, this, one).length > 0);
    if (first) this.forgotten.set(period, first);
    return first === day;
  }

  /** Whoever can sign in as an employee punches today's times in person. */
  punchesHere = ({ weid }: Person) => this.world.users.some((user) => user.weid === weid && user.kind === 'employee');

  userOf(person: Person): { guid: string; username: string } {
    const { guid, username } = this.world.users.find((user) => user.weid === person.weid) ?? {
      guid: `guid-${person.weid.toLowerCase()}`,
      username: person.email.split('@')[0]!,
    };
    return { guid, username };
  }
  personOf = (userGuid: string) => this.people.find((person) => this.userOf(person).guid === userGuid);

  nameOf = (person: Person) => ({
    UserID: userIdOf(person),
    FirstName: person.firstName,
    LastName: person.lastName,
    ...(person.employeeNumber && { EmpIdentifier: person.employeeNumber }),
  });
}
