import { addDays, type Day, daysFrom, weekdayOf, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy, uniq } from 'es-toolkit';
import { payTypes, userGroupGroupingId } from '../../src/codes/codes';
import type { WallClock } from '../../src/records/records';
import type { ScheduleGrouping } from '../../src/schedule/advanced';
import type { TimeBook } from '../book';
import { oncePerBook } from '../once-per-book';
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
export const userGroupsOf = oncePerBook((book) => {
  const jobs = book.people.map(({ job }) => job);
  const several = uniq(jobs).filter((job) => jobs.filter((one) => one === job).length > 1);
  return several
    .sort()
    .map((name, index) => ({ ID: index + 1, Name: name, has: ({ job }: Person) => job === name }));
});

const names = {
  location: { en: 'Location', es: 'Ubicación' },
  department: { en: 'Department', es: 'Departamento' },
  userGroup: { en: 'User group', es: 'Grupo de usuarios' },
} as const;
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
  const { units, placeOf } = book.laborLevels;
  const on = (wanted: number) => units.filter(({ level }) => level === wanted);
  const byUnit = [
    {
      ID: departments,
      Name: names.department[language],
      Details: on(departments).map((unit) => ({ ID: unit.LLDetailID, Name: placeOf(unit) })),
    },
    {
      ID: locations,
      Name: names.location[language],
      Details: on(locations).map((unit) => ({ ID: unit.LLDetailID, Name: unit.DetailName })),
    },
  ];
  return [
    // The company's usual grouping comes first.
    ...sortBy(byUnit, [({ ID }) => ID !== usualGrouping(book)]),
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
  const unitOf = ({ LaborLevelDetailID }: PlannedShift['where']) =>
    LaborLevelDetailID > 0 ? LaborLevelDetailID : home;
  const transfers = shift.segments.filter(({ type }) => type === payTypes.TRANSFER);
  const found: Omit<Presence, 'person'>[] = [];
  for (const [at, { start, where }] of [
    { start: shift.start, where: shift.where },
    ...transfers,
  ].entries()) {
    const end = transfers[at]?.start ?? shift.end;
    for (const group of groupsAt(unitOf(where))) {
      const before = found.find((one) => one.group === group && one.end === start);
      if (before) before.end = end;
      else found.push({ shift, group, start, end });
    }
  }
  return found;
}

export function presences(
  book: TimeBook,
  type: number,
  from: Day,
  to: Day,
): ReadonlyMap<number, Presence[]> {
  const { roster, laborLevels } = book;
  const groupOf = new Map<number, number[]>();
  const groupsAt = (unit: number) => {
    const known =
      groupOf.get(unit) ??
      laborLevels
        .pathTo(unit)
        .flatMap(({ LLDetailID, level }) => (level === type ? LLDetailID : []));
    groupOf.set(unit, known);
    return known;
  };
  const groups = userGroupsOf(book);
  const found = new Map<number, Presence[]>();
  for (const person of book.crew) {
    const own =
      type === userGroupGroupingId
        ? groups.filter((group) => group.has(person)).map(({ ID }) => ID)
        : undefined;
    if (own?.length === 0) continue;
    const home = laborLevels.homeOf(person).LLDetailID;
    // A night shift may have begun on the day before.
    for (const shift of roster.drafts.between(person, addDays(from, -1), to))
      for (const one of presencesIn(shift, own ? () => own : groupsAt, home)) {
        const inGroup = found.get(one.group);
        if (inGroup) inGroup.push({ ...one, person });
        else found.set(one.group, [{ ...one, person }]);
      }
  }
  return found;
}

// ---- needs

type Usual = readonly [
  group: number,
  weekdays: readonly number[],
  from: string,
  to: string,
  totals: readonly number[],
  note?: string,
];
const tuesdayToSaturday = [2, 3, 4, 5, 6];
const mainBakery = 111;
const mainDeliveries = 112;
const mainShop = 113;
const mainOffice = 114;
const harborShop = 122;
/**
 * The weekly needs of the bakery. On some days, they match the planned employees. On others, there
 * are too many or too few.
 */
const usualNeeds: readonly Usual[] = [
  [mainBakery, tuesdayToSaturday, '04:00', '12:30', [6, 5, 6, 6, 7]],
  [mainBakery, tuesdayToSaturday, '22:00', '04:00', [1, 1, 1, 1, 2]],
  [mainDeliveries, tuesdayToSaturday, '06:00', '14:00', [1, 1, 1, 2, 2]],
  [mainShop, tuesdayToSaturday, '07:00', '11:00', [1, 1, 1, 2, 2]],
  [mainShop, tuesdayToSaturday, '11:00', '15:00', [4, 5, 5, 5, 4]],
  [harborShop, tuesdayToSaturday, '07:00', '11:00', [2, 2, 1, 2, 3]],
  [mainOffice, [6], '09:00', '12:00', [0], 'No stock-taking this time.'],
];
const allWeek = [0, 1, 2, 3, 4, 5, 6];
const branchesAtWork = 60;

function usualOf(book: TimeBook): readonly (readonly [type: number, Usual])[] {
  const { company, laborLevels } = book;
  if (company.caid === bakery) {
    const atCounter = userGroupsOf(book).filter(({ Name }) => Name === 'Counter');
    return [
      ...usualNeeds.map((need) => [departments, need] as const),
      ...atCounter.map(
        ({ ID }) =>
          [
            userGroupGroupingId,
            [ID, tuesdayToSaturday, '11:00', '15:00', [5, 5, 6, 6, 7]],
          ] as const,
      ),
    ];
  }
  if (company.headcount <= 100) return [];
  const branches = laborLevels.units
    .filter(({ level }) => level === locations)
    .slice(0, branchesAtWork);
  const inBranch = ({ LLDetailID }: { LLDetailID: number }, at: number): Usual[] => [
    [LLDetailID, allWeek, '10:00', '14:00', allWeek.map((day) => 3 + ((at + day) % 2))],
    [LLDetailID, allWeek, '15:00', '21:00', allWeek.map((day) => (at + day) % 4)],
  ];
  return branches.flatMap(inBranch).map((need) => [locations, need]);
}

const needsOn = (day: Day, usual: ReturnType<typeof usualOf>): Omit<NewStaffingNeed, 'isDraft'>[] =>
  usual.flatMap(([type, [group, weekdays, from, to, totals, note = '']]) => {
    const total = totals[weekdays.indexOf(weekdayOf(day))];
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
    const first = weekStart(day, this.book.company.weekStartsOn);
    const known = this.weeks.get(first);
    if (known) return known;
    const week = new Set<StaffingNeed>();
    this.weeks.set(first, week);
    const { roster } = this.book;
    if (roster.isUnplanned(first)) return week;
    // In the last planned week, the needs aren't published yet.
    const isDraft = roster.isUnplanned(addDays(first, 7));
    const usual = usualOf(this.book);
    for (const day of daysFrom(first, addDays(first, 6)))
      for (const need of needsOn(day, usual)) this.add({ ...need, isDraft });
    return week;
  }

  between(type: number, groups: ReadonlySet<number>, from: Day, to: Day): StaffingNeed[] {
    const weeks = new Set(daysFrom(from, to).map((day) => this.weekOf(day)));
    const isMeant = ({ start, ...need }: StaffingNeed) =>
      need.type === type && groups.has(need.group) && from <= dayIn(start) && dayIn(start) <= to;
    return [...weeks].flatMap((week) => [...week].filter(isMeant));
  }
  /** Returns `undefined` if the need was changed, published or deleted since it was loaded. */
  find(id: number, isDraft: boolean): StaffingNeed | undefined {
    const need = this.byId.get(id);
    return need?.isDraft === isDraft ? need : undefined;
  }
  add(need: NewStaffingNeed): void {
    this.lastId += 1;
    const added = { ...need, id: this.lastId };
    this.byId.set(added.id, added);
    this.weekOf(dayIn(added.start)).add(added);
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
export const needsOf = oncePerBook((book) => new Needs(book));
