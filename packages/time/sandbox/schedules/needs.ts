import { addDays, type Day, daysFrom, weekdayOf, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { compact, memoize, sortBy, uniq } from 'es-toolkit';
import { payTypes, userGroupGroupingId } from '../../src/codes/codes';
import type { WallClock } from '../../src/records/records';
import type { ScheduleGrouping } from '../../src/schedule/advanced';
import type { TimeBook } from '../book';
import { storedPerBook } from '../stored-per-book';
import { dayIn } from '../wall-clock';
import type { PlannedShift } from './planned-shift';
import { bakery } from './usual';

export interface StaffingNeed {
  id: number;
  isDraft: boolean;
  /** The kind of the group: the level of its unit, or `userGroupGroupingId`. */
  type: number;
  group: number;
  start: WallClock;
  end: WallClock;
  total: number;
  note: string;
}
export type NewStaffingNeed = Omit<StaffingNeed, 'id'>;

// ---- groups

/** A group for each job that several employees have. */
export const userGroupsOf = storedPerBook((book) => {
  const jobs = book.people.map(({ job }) => job);
  const commonJobs = uniq(jobs).filter((job) => jobs.filter((one) => one === job).length > 1);
  return commonJobs
    .sort()
    .map((name, index) => ({ ID: index + 1, Name: name, has: ({ job }: Person) => job === name }));
});

const names = {
  location: { en: 'Location', es: 'Ubicación' },
  department: { en: 'Department', es: 'Departamento' },
  userGroup: { en: 'User group', es: 'Grupo de usuarios' },
} as const;
/** The levels of these units. */
const locations = 2;
const departments = 3;

/** Large companies plan by location, as their departments have few employees. */
const usualGrouping = ({ company }: TimeBook) =>
  company.headcount > 100 ? locations : departments;

export function groupingsOf({
  book,
  language,
}: {
  book: TimeBook;
  language: 'en' | 'es';
}): ScheduleGrouping[] {
  const { units, nameWithParentOf } = book.laborLevels;
  const unitsOnLevel = (wanted: number) => units.filter(({ level }) => level === wanted);
  const unitGroupings = [
    {
      ID: departments,
      Name: names.department[language],
      Details: unitsOnLevel(departments).map((unit) => ({
        ID: unit.LLDetailID,
        Name: nameWithParentOf(unit),
      })),
    },
    {
      ID: locations,
      Name: names.location[language],
      Details: unitsOnLevel(locations).map((unit) => ({
        ID: unit.LLDetailID,
        Name: unit.DetailName,
      })),
    },
  ];
  return [
    // The company's usual grouping comes first.
    ...sortBy(unitGroupings, [({ ID }) => ID !== usualGrouping(book)]),
    {
      ID: userGroupGroupingId,
      Name: names.userGroup[language],
      Details: userGroupsOf(book).map(({ ID, Name }) => ({ ID, Name })),
    },
  ];
}

// ---- who works in them

/** A period in which an employee works in a group. */
export interface Presence {
  person: Person;
  shift: PlannedShift;
  group: number;
  start: WallClock;
  end: WallClock;
}
export const isNeedCovered = (
  need: Pick<StaffingNeed, 'start' | 'end'>,
  { start, end }: Presence,
): boolean => start <= need.start && need.end <= end;

/**
 * Returns the periods of a shift by group. A transfer to another unit may stay in the same group.
 */
function presencesIn(
  shift: PlannedShift,
  groupsAt: (unit: number) => readonly number[],
  home: number,
): Omit<Presence, 'person'>[] {
  const unitOf = ({ LaborLevelDetailID }: PlannedShift['workDetails']) =>
    LaborLevelDetailID > 0 ? LaborLevelDetailID : home;
  const transfers = shift.segments.filter(({ type }) => type === payTypes.TRANSFER);
  const parts = [shift, ...transfers];
  const presencesOfShift: Omit<Presence, 'person'>[] = [];
  for (const [index, { start, workDetails }] of parts.entries()) {
    const end = parts[index + 1]?.start ?? shift.end;
    for (const group of groupsAt(unitOf(workDetails))) {
      const previousPresence = presencesOfShift.find(
        (one) => one.group === group && one.end === start,
      );
      if (previousPresence) previousPresence.end = end;
      else presencesOfShift.push({ shift, group, start, end });
    }
  }
  return presencesOfShift;
}

/** Returns who works in each group of one kind. */
export function presences(
  book: TimeBook,
  type: number,
  from: Day,
  to: Day,
): ReadonlyMap<number, Presence[]> {
  const { roster, laborLevels } = book;
  const unitOfLevel = memoize(
    (unitId: number) => laborLevels.pathTo(unitId).find(({ level }) => level === type)?.LLDetailID,
  );
  const presencesByGroup = new Map<number, Presence[]>();
  for (const person of book.crew) {
    const userGroupIds = userGroupsOf(book)
      .filter((group) => group.has(person))
      .map(({ ID }) => ID);
    const groupsAt = (unitId: number) =>
      type === userGroupGroupingId ? userGroupIds : compact([unitOfLevel(unitId)]);
    const home = laborLevels.homeOf(person).LLDetailID;
    // A night shift may have begun on the day before.
    for (const shift of roster.drafts.shiftsBetween(person, addDays(from, -1), to))
      for (const presence of presencesIn(shift, groupsAt, home)) {
        const presencesOfGroup = presencesByGroup.get(presence.group) ?? [];
        presencesByGroup.set(presence.group, presencesOfGroup);
        presencesOfGroup.push({ ...presence, person });
      }
  }
  return presencesByGroup;
}

// ---- needs

interface WeeklyNeed extends Pick<StaffingNeed, 'type' | 'group'> {
  /** Times such as "04:00". */
  from: string;
  to: string;
  /** The number of employees by weekday, where 0 is Sunday. Days without a need are missing. */
  totals: Readonly<Partial<Record<number, number>>>;
  note?: string;
}
const saturday = 6;
const tuesdayToSaturday = (...totals: readonly number[]) =>
  Object.fromEntries(totals.map((total, index) => [index + 2, total]));
const mainBakery = 111;
const mainDeliveries = 112;
const mainShop = 113;
const mainOffice = 114;
const harborShop = 122;
/**
 * The weekly needs of the bakery. On some days, they match the planned employees. On others, there
 * are too many or too few.
 */
const bakeryNeeds: readonly Omit<WeeklyNeed, 'type'>[] = [
  { group: mainBakery, from: '04:00', to: '12:30', totals: tuesdayToSaturday(6, 5, 6, 6, 7) },
  { group: mainBakery, from: '22:00', to: '04:00', totals: tuesdayToSaturday(1, 1, 1, 1, 2) },
  { group: mainDeliveries, from: '06:00', to: '14:00', totals: tuesdayToSaturday(1, 1, 1, 2, 2) },
  { group: mainShop, from: '07:00', to: '11:00', totals: tuesdayToSaturday(1, 1, 1, 2, 2) },
  { group: mainShop, from: '11:00', to: '15:00', totals: tuesdayToSaturday(4, 5, 5, 5, 4) },
  { group: harborShop, from: '07:00', to: '11:00', totals: tuesdayToSaturday(2, 2, 1, 2, 3) },
  {
    group: mainOffice,
    from: '09:00',
    to: '12:00',
    totals: { [saturday]: 0 },
    note: 'No stock-taking this time.',
  },
];
const counterTotals = tuesdayToSaturday(5, 5, 6, 6, 7);
const allWeek = [0, 1, 2, 3, 4, 5, 6];
const branchesAtWork = 60;

function weeklyNeedsOf(book: TimeBook): readonly WeeklyNeed[] {
  const { company, laborLevels } = book;
  if (company.caid === bakery) {
    const counterGroups = userGroupsOf(book).filter(({ Name }) => Name === 'Counter');
    return [
      ...bakeryNeeds.map((need) => ({ ...need, type: departments })),
      ...counterGroups.map(({ ID }) => ({
        type: userGroupGroupingId,
        group: ID,
        from: '11:00',
        to: '15:00',
        totals: counterTotals,
      })),
    ];
  }
  if (company.headcount <= 100) return [];
  const branches = laborLevels.units
    .filter(({ level }) => level === locations)
    .slice(0, branchesAtWork);
  return branches.flatMap(({ LLDetailID }, index) => {
    const branch = { type: locations, group: LLDetailID };
    const noonTotals = allWeek.map((weekday) => 3 + ((index + weekday) % 2));
    const lateTotals = allWeek.map((weekday) => (index + weekday) % 4);
    return [
      { ...branch, from: '10:00', to: '14:00', totals: noonTotals },
      { ...branch, from: '15:00', to: '21:00', totals: lateTotals },
    ];
  });
}

const needsOn = (
  day: Day,
  weeklyNeeds: readonly WeeklyNeed[],
): Omit<NewStaffingNeed, 'isDraft'>[] =>
  weeklyNeeds.flatMap(({ type, group, from, to, totals, note = '' }) => {
    const total = totals[weekdayOf(day)];
    if (total === undefined) return [];
    const start = `${day}T${from}:00`;
    const end = `${to > from ? day : addDays(day, 1)}T${to}:00`;
    return { type, group, start, end, total, note };
  });

class Needs {
  private readonly byId = new Map<number, StaffingNeed>();
  /** By the first day of the week. Weekly needs are created when the week is first requested. */
  private readonly weeks = new Map<Day, Set<StaffingNeed>>();
  private lastId = 0;

  constructor(private readonly book: TimeBook) {}

  private weekOf(day: Day): Set<StaffingNeed> {
    const firstDay = weekStart(day, this.book.company.weekStartsOn);
    const knownWeek = this.weeks.get(firstDay);
    if (knownWeek) return knownWeek;
    const week = new Set<StaffingNeed>();
    this.weeks.set(firstDay, week);
    const { roster } = this.book;
    if (roster.isUnplanned(firstDay)) return week;
    // In the last planned week, the needs aren't published yet.
    const isDraft = roster.isUnplanned(addDays(firstDay, 7));
    const weeklyNeeds = weeklyNeedsOf(this.book);
    for (const day of daysFrom(firstDay, addDays(firstDay, 6)))
      for (const need of needsOn(day, weeklyNeeds)) this.add({ ...need, isDraft });
    return week;
  }

  between(type: number, groups: ReadonlySet<number>, from: Day, to: Day): StaffingNeed[] {
    const weeks = new Set(daysFrom(from, to).map((day) => this.weekOf(day)));
    const needs = [...weeks].flatMap((week) => [...week]);
    return needs.filter(
      ({ start, ...need }) =>
        need.type === type && groups.has(need.group) && from <= dayIn(start) && dayIn(start) <= to,
    );
  }
  /** Returns `undefined` if the need was changed, published or deleted since it was loaded. */
  find(id: number, isDraft: boolean): StaffingNeed | undefined {
    const need = this.byId.get(id);
    return need?.isDraft === isDraft ? need : undefined;
  }
  add(need: NewStaffingNeed): void {
    this.lastId += 1;
    const newNeed = { ...need, id: this.lastId };
    this.byId.set(newNeed.id, newNeed);
    this.weekOf(dayIn(newNeed.start)).add(newNeed);
  }
  change(need: StaffingNeed, to: Partial<NewStaffingNeed>): void {
    this.weekOf(dayIn(need.start)).delete(need);
    Object.assign(need, to);
    this.weekOf(dayIn(need.start)).add(need);
  }
  remove(need: StaffingNeed): void {
    this.byId.delete(need.id);
    this.weekOf(dayIn(need.start)).delete(need);
  }
}
export const needsOf = storedPerBook((book) => new Needs(book));
