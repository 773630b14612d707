import { TZDate } from '@date-fns/tz';
import { addDays, type Day, dayOf, daysFrom, weekStart } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { lightFormat } from 'date-fns';
import { sortBy } from 'es-toolkit';
import { isPaid, type PunchSource, type PunchType, punchSources, punchTypes, type StatusType, statusTypes } from '../src/codes/codes';
import type { PromptAnswer, Seconds, WallClock, WorkDetails } from '../src/records/records';
import { LaborLevelBook } from './labor-levels';
import { plannedStart, shiftMinutes, userIdOf, workedTimes } from './schedule';
import { policyOf } from './settings';
import { TimeOffBook } from './time-off';

export interface Punch extends WorkDetails {
  id: number;
  /** In milliseconds since the epoch. The company's clock shows one time of day twice in a night of autumn. */
  at: number;
  type: PunchType;
  source: PunchSource;
  note?: string;
  answers?: PromptAnswer[];
}
/** From one clocking in to the next. It counts for the day on which it began. */
export interface Shift {
  day: Day;
  punches: Punch[];
}

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, CALLBACK } = punchTypes;
const { ABSENT, WORKING, OUT, AT_MEAL, ON_BREAK } = statusTypes;
const minute = 60_000;
/** Nobody works longer: after that, a clocking out was forgotten. */
const longestShift = 16 * 60 * minute;
const patience = 10 * minute;

const statusAfter = (type: PunchType): StatusType =>
  (({ [CLOCK_OUT]: OUT, [BEGIN_MEAL]: AT_MEAL, [BEGIN_BREAK]: ON_BREAK }) as Partial<Record<PunchType, StatusType>>)[type] ?? WORKING;

/** The time of one company. Only punches are kept; whatever follows from them is worked out when somebody asks. */
export class TimeBook {
  readonly laborLevels: LaborLevelBook;
  private readonly typist: Person | undefined;
  /** By person. */
  private readonly kept = new Map<string, Shift[]>();
  /** Days whose hours were typed, by person. */
  private readonly typed = new Set<string>();
  private lastId = 3_000_000_000;
  private known: { at: number; today: Day } | undefined;
  private daysOff: TimeOffBook | undefined;
  private crew: { of: readonly Person[]; employees: readonly Person[] } | undefined;

  constructor(
    readonly company: Company,
    private readonly world: World,
  ) {
    this.laborLevels = new LaborLevelBook(company, world);
    this.typist = this.people.find(({ job }) => job === 'Bookkeeper') ?? this.people.find(({ pay }) => pay.type === 'salary');
  }

  /** Contractors have no time of their own. */
  get people(): readonly Person[] {
    const { people } = this.company;
    if (this.crew?.of !== people) this.crew = { of: people, employees: people.filter(({ pay }) => pay.type !== 'contractor') };
    return this.crew.employees;
  }

  /** Made when somebody first asks. */
  get timeOff(): TimeOffBook {
    this.daysOff ??= new TimeOffBook(this, this.world);
    return this.daysOff;
  }

  /** In milliseconds since the epoch. */
  get now(): number {
    return this.world.now().getTime();
  }
  get today(): Day {
    // Asked for each person and day, and zones are slow to reckon with.
    const at = Math.floor(this.now / minute);
    if (this.known?.at !== at) this.known = { at, today: dayOf(this.now, this.company.zone) };
    return this.known.today;
  }
  wallClock = (at: number): WallClock => lightFormat(new TZDate(at, this.company.zone), "yyyy-MM-dd'T'HH:mm:ss");

  /** What somebody has punched last, and where that leaves them. */
  standing(person: Person): { status: StatusType; last?: Punch; shift?: Shift } {
    const { now } = this;
    const shift = this.shiftOf(person, this.today) ?? this.shiftOf(person, addDays(this.today, -1));
    const last = shift?.punches.at(-1);
    if (shift && last) {
      const status = statusAfter(last.type);
      if (status !== OUT && now - shift.punches[0]!.at < longestShift) return { status, last, shift };
    }
    const start = plannedStart(person, this.company, this.today) ?? Number.POSITIVE_INFINITY;
    const isLate = shift?.day !== this.today && now > start + patience && now < start + shiftMinutes * minute;
    const isMissed = isLate && !this.fillsTimesheet(person) && !this.timeOff.isAway(person, this.today);
    return { status: isMissed ? ABSENT : OUT, last };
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

  punch(person: Person, punch: Omit<Punch, 'at' | 'id'>): void {
    const { shift } = this.standing(person);
    const kept = this.kept.get(person.weid) ?? [];
    this.kept.set(person.weid, kept);
    const made = { ...punch, at: this.now, id: this.newId() };
    if (punch.type === CLOCK_IN || punch.type === CALLBACK || !shift) kept.push({ day: this.today, punches: [made] });
    // One that follows from the schedule is kept from now on.
    else if (kept.includes(shift)) shift.punches.push(made);
    else kept.push({ ...shift, punches: [...shift.punches, made] });
  }

  /** Beyond those that follow from the schedule, which are known by their seconds. */
  newId(): number {
    this.lastId += 1;
    return this.lastId;
  }

  /** What somebody has typed for a day takes the place of all that it had. */
  retype(person: Person, day: Day, shifts: readonly Shift[]): void {
    this.typed.add(`${person.weid} ${day}`);
    const others = (this.kept.get(person.weid) ?? []).filter((shift) => shift.day !== day);
    this.kept.set(person.weid, [...others, ...shifts]);
  }

  /** One person in each company types their hours. Those of the present week are still to come. */
  fillsTimesheet = (person: Person): boolean => person === this.typist;

  /** Adds one that was forgotten to a shift. */
  amend(person: Person, shift: Shift, punch: Omit<Punch, 'id'>): void {
    const kept = this.kept.get(person.weid) ?? [];
    this.kept.set(person.weid, kept);
    if (!kept.includes(shift)) kept.push(shift);
    shift.punches = sortBy([...shift.punches, { ...punch, id: this.newId() }], ['at']);
  }

  /** The latest of the day. */
  private shiftOf = (person: Person, day: Day) => this.shiftsOf(person, day).at(-1);

  /** Those that were punched here; else what the schedule lets one expect, up to now. */
  shiftsOf(person: Person, day: Day): Shift[] {
    const kept = (this.kept.get(person.weid) ?? []).filter((shift) => shift.day === day);
    if (kept.length > 0 || this.isOnlyKept(person, day)) return kept;
    const times = workedTimes(person, this.company, day);
    if (!times || this.timeOff.isAway(person, day)) return [];
    const { now } = this;
    const where = this.laborLevels.usualFor(person);
    const types = [CLOCK_IN, BEGIN_MEAL, END_MEAL, CLOCK_OUT];
    const source = punchSources.TIME_CLOCK;
    const punches = times.map((at, index) => ({ ...where, id: Math.round(at / 1000), at, type: types[index]!, source }));
    const made = punches.filter(({ at }) => at <= now);
    if (day < addDays(this.today, -1) && this.hasForgottenToLeave(person, day)) made.pop();
    return made.length > 0 ? [{ day, punches: made }] : [];
  }

  private isOnlyKept(person: Person, day: Day): boolean {
    if (day === this.today && this.punchesHere(person)) return true;
    const isStillToCome = this.fillsTimesheet(person) && day >= weekStart(this.today, this.company.weekStartsOn);
    return isStillToCome || this.typed.has(`${person.weid} ${day}`);
  }

  /** Once in a pay period, on their first day at work: whoever tries their time card two days later finds something to mend. */
  private hasForgottenToLeave(person: Person, day: Day): boolean {
    const isForgetful = userIdOf(person) % 10 === 0;
    if (!this.punchesHere(person) && !isForgetful) return false;
    // Their own former time cards are whole.
    let first = policyOf(this.punchesHere(person) ? this.today : day, this.company, this.world).StartDateTime.slice(0, 10);
    while (first < day && !workedTimes(person, this.company, first)) first = addDays(first, 1);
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
