import { addDays, type Day, daysFrom, weekdayOf, weekStart } from '@vandrel/core/day';
import type { Company, Person } from '@vandrel/sandbox/world';
import { sortBy, sumBy } from 'es-toolkit';
import { payTypes } from '../../src/codes/codes';
import type { Seconds, WallClock } from '../../src/records/records';
import type { TimeBook } from '../book';
import { addMinutes, dayIn, timeOfDay } from '../wall-clock';
import { Drafts } from './drafts';
import {
  deliveriesUnitId,
  longestPaidBreak,
  type NewShift,
  type PlannedShift,
  usualWorkDetails,
} from './planned-shift';
import { addSampleScheduleChanges } from './sample-changes';
import {
  dailyIdOf,
  dayOfId,
  initialTemplateIdOf,
  instantOf,
  scheduleOf,
  shiftMinutes,
  userIdIn,
  userIdOf,
} from './usual';

const { MEAL, BREAK, TRANSFER } = payTypes;

/** How many weeks from now the period begins that is planned by hand and still empty. */
const weeksBefore = 8;
const weeksByHand = 3;

/**
 * Weekly shifts have ids that are calculated from the employee and the day. All other shifts have
 * higher ids.
 */
const firstOwnId = 1_000_000_000;

/**
 * The schedule of a company. Weekly shifts follow from the employees' jobs, and only changed or
 * added shifts are stored.
 */
export class Roster {
  readonly drafts = new Drafts(this);
  /** By employee and day. */
  private readonly storedShifts = new Map<string, PlannedShift[]>();
  private readonly storedShiftsById = new Map<number, PlannedShift>();
  /** Weekly shifts, by employee and start. Cached, as they are used very often. */
  private readonly weeklyShifts = new Map<string, PlannedShift>();
  /** The ids of weekly shifts that were changed or deleted. */
  private readonly replacedIds = new Set<number>();
  /**
   * Shifts that were changed after they had begun, in their original version. So later changes
   * don't affect the hours that were worked.
   */
  private readonly originalVersions = new Map<string, PlannedShift[]>();
  /** Days of weeks that were planned by hand, by employee. They have no weekly shifts. */
  private readonly daysPlannedByHand = new Set<string>();
  /** The weeks that aren't planned yet. `today` is the day on which they were calculated. */
  private unplannedRange: { today: Day; from: Day; to: Day } | undefined;
  /** Deleted or moved shifts whose employees haven't been notified yet. */
  private lostShifts: PlannedShift[] = [];
  private lastId = firstOwnId;
  private hasSampleChanges = false;
  /** Calculated again when the crew has changed. */
  private cachedCrew:
    | { crew: readonly Person[]; byUserId: ReadonlyMap<number, Person> }
    | undefined;

  constructor(private readonly book: TimeBook) {}

  shiftsOn(person: Person, day: Day): readonly PlannedShift[] {
    if (!this.hasSampleChanges) {
      this.hasSampleChanges = true;
      addSampleScheduleChanges(this.book);
    }
    const storedShifts = this.storedShifts.get(keyOf(person.weid, day));
    const weeklyShift = this.weeklyShiftOn(person, day);
    if (!storedShifts) return weeklyShift ? [weeklyShift] : [];
    return sortBy(weeklyShift ? [weeklyShift, ...storedShifts] : storedShifts, ['start', 'id']);
  }
  shiftsBetween = (person: Person, from: Day, to: Day): PlannedShift[] =>
    daysFrom(from, to).flatMap((day) => this.shiftsOn(person, day));

  /**
   * Returns the shifts that the employee had to work, without changes that were made after their
   * start.
   */
  expectedShifts(person: Person, day: Day): readonly PlannedShift[] {
    const originalShifts = this.originalVersions.get(keyOf(person.weid, day)) ?? [];
    const unchangedShifts = this.shiftsOn(person, day).filter(this.wasPlannedBeforeStart);
    return [...originalShifts, ...unchangedShifts];
  }

  find(id: number): PlannedShift | undefined {
    if (id >= firstOwnId || this.replacedIds.has(id)) return this.storedShiftsById.get(id);
    const person = this.personBy(userIdIn(id));
    return person && this.weeklyShiftOn(person, dayOfId(id));
  }
  /** True if the day is in a week that hasn't been planned yet. */
  isUnplanned(day: Day): boolean {
    const { today, company } = this.book;
    // Cached, as this is called for each employee and day.
    if (this.unplannedRange?.today !== today) {
      const from = addDays(weekStart(today, company.weekStartsOn), weeksBefore * 7);
      this.unplannedRange = { today, from, to: addDays(from, weeksByHand * 7 - 1) };
    }
    return this.unplannedRange.from <= day && day <= this.unplannedRange.to;
  }
  /** Marks the week of a shift as planned by hand, so that it gets no weekly shifts later. */
  planByHand({ weid, start }: Pick<PlannedShift, 'weid' | 'start'>): void {
    if (!this.isUnplanned(dayIn(start))) return;
    const firstDay = weekStart(dayIn(start), this.book.company.weekStartsOn);
    for (const day of daysFrom(firstDay, addDays(firstDay, 6)))
      this.daysPlannedByHand.add(keyOf(weid, day));
  }
  get now(): number {
    return this.book.now;
  }
  personBy(userId: number): Person | undefined {
    const { crew } = this.book;
    if (this.cachedCrew?.crew !== crew)
      this.cachedCrew = { crew, byUserId: new Map(crew.map((one) => [userIdOf(one), one])) };
    return this.cachedCrew.byUserId.get(userId);
  }

  add = (shift: NewShift): PlannedShift =>
    this.store({ ...shift, id: this.newId(), isNotified: true, wasEverNotified: false });
  change(shift: PlannedShift, to: Partial<NewShift>): PlannedShift {
    const changedShift = { ...shift, templateId: undefined, ...to };
    // If the shift goes to another employee, it becomes a new shift.
    if (changedShift.weid !== shift.weid) {
      this.remove(shift);
      return this.add(changedShift);
    }
    this.forget(shift);
    // If the shift moves to another day, the employee has to be told that the old day is cancelled.
    const isSame = (one: PlannedShift) =>
      one.weid === changedShift.weid &&
      one.start === changedShift.start &&
      one.end === changedShift.end;
    this.lostShifts = this.lostShifts.filter((one) => !isSame(one));
    if (dayIn(changedShift.start) !== dayIn(shift.start)) this.addToLost(shift);
    return this.store(changedShift);
  }
  remove(shift: PlannedShift): void {
    this.forget(shift);
    this.addToLost(shift);
  }
  private addToLost(shift: PlannedShift): void {
    if (shift.wasEverNotified && this.needsNotification(shift)) this.lostShifts.push(shift);
  }
  newId(): number {
    this.lastId += 1;
    return this.lastId;
  }

  /**
   * Returns the changes that an employee hasn't been told: new or changed shifts, and shifts that
   * they no longer have.
   */
  changesToNotify(
    person: Person,
    from: Day,
    to: Day,
  ): { changedShifts: PlannedShift[]; lostShifts: PlannedShift[] } {
    const isIn = ({ weid, start }: PlannedShift) =>
      weid === person.weid && from <= dayIn(start) && dayIn(start) <= to;
    const changedShifts = this.shiftsBetween(person, from, to).filter((shift) => !shift.isNotified);
    // If a shift has moved here from another week, its old day is included.
    const hasMoved = (one: PlannedShift) => changedShifts.some(({ id }) => id === one.id);
    return {
      changedShifts,
      lostShifts: this.lostShifts.filter((one) => isIn(one) || hasMoved(one)),
    };
  }
  hasChangesToNotify(person: Person, from: Day, to: Day): boolean {
    const { changedShifts, lostShifts } = this.changesToNotify(person, from, to);
    return changedShifts.length + lostShifts.length > 0;
  }
  markAsNotified(person: Person, from: Day, to: Day): void {
    const { changedShifts, lostShifts } = this.changesToNotify(person, from, to);
    for (const shift of changedShifts)
      Object.assign(shift, { isNotified: true, wasEverNotified: true });
    this.lostShifts = this.lostShifts.filter((shift) => !lostShifts.includes(shift));
  }

  instant = (time: WallClock): number =>
    instantOf(dayIn(time), timeOfDay(time), this.book.company.zone);
  /** The time that really passes, even if the clocks change during the shift. */
  secondsOf = ({ start, end }: { start: WallClock; end: WallClock }): Seconds =>
    (this.instant(end) - this.instant(start)) / 1000;
  unpaidSecondsOf = ({ segments }: Pick<PlannedShift, 'segments'>): Seconds =>
    sumBy(segments, (one) => {
      if (one.type === TRANSFER) return 0;
      return Math.max(0, this.secondsOf(one) - (one.type === BREAK ? longestPaidBreak : 0));
    });
  paidSecondsOf = (shift: PlannedShift): Seconds =>
    Math.max(0, this.secondsOf(shift) - this.unpaidSecondsOf(shift));

  private store(shift: Omit<PlannedShift, 'plannedAt'>): PlannedShift {
    this.planByHand(shift);
    const storedShift = {
      ...shift,
      isNotified: shift.isNotified && !this.needsNotification(shift),
      plannedAt: this.book.now,
    };
    const key = keyOf(storedShift.weid, dayIn(storedShift.start));
    this.storedShifts.set(key, [...(this.storedShifts.get(key) ?? []), storedShift]);
    this.storedShiftsById.set(storedShift.id, storedShift);
    return storedShift;
  }
  private forget(shift: PlannedShift): void {
    this.drafts.dropFor(shift);
    const key = keyOf(shift.weid, dayIn(shift.start));
    if (this.instant(shift.start) <= this.book.now && this.wasPlannedBeforeStart(shift))
      this.originalVersions.set(key, [...(this.originalVersions.get(key) ?? []), shift]);
    if (shift.id < firstOwnId) this.replacedIds.add(shift.id);
    this.storedShiftsById.delete(shift.id);
    this.storedShifts.set(
      key,
      (this.storedShifts.get(key) ?? []).filter(({ id }) => id !== shift.id),
    );
  }
  /** Employees aren't notified of changes in past weeks. */
  private needsNotification = ({ start }: PlannedShift | Omit<PlannedShift, 'plannedAt'>) =>
    dayIn(start) >= weekStart(this.book.today);
  private wasPlannedBeforeStart = ({ plannedAt, start }: PlannedShift) =>
    plannedAt <= this.instant(start);

  /** Returns the weekly shift of an employee. None if they are off on that day. */
  private weeklyShiftOn(person: Person, day: Day): PlannedShift | undefined {
    const { company, timeOff } = this.book;
    if (this.isUnplanned(day) || this.daysPlannedByHand.has(keyOf(person.weid, day)))
      return undefined;
    if (person.firstDay && day < person.firstDay) return undefined;
    const schedule = scheduleOf(person, company);
    if (!schedule?.weekdays.includes(weekdayOf(day)) || timeOff.stayedAway(person, day))
      return undefined;
    const start = `${day}T${schedule.start}:00`;
    const key = keyOf(person.weid, start);
    const shift = this.weeklyShifts.get(key) ?? createWeeklyShift(person, company, start);
    this.weeklyShifts.set(key, shift);
    return this.replacedIds.has(shift.id) ? undefined : shift;
  }
}

const keyOf = (weid: string, time: Day | WallClock) => `${weid} ${time}`;

/**
 * A weekly shift with a meal in the middle. Night shifts first bake the bread, and then deliver it
 * to the shops.
 */
function createWeeklyShift(person: Person, company: Company, start: WallClock): PlannedShift {
  const id = dailyIdOf(userIdOf(person), dayIn(start));
  const meal = {
    id: id * 10,
    type: MEAL,
    start: addMinutes(start, 240),
    end: addMinutes(start, 270),
    workDetails: usualWorkDetails,
  };
  const deliveries = { ...usualWorkDetails, LaborLevelDetailID: deliveriesUnitId };
  return {
    id,
    weid: person.weid,
    start,
    end: addMinutes(start, shiftMinutes),
    segments: person.isAtNight
      ? [
          meal,
          {
            id: id * 10 + 1,
            type: TRANSFER,
            start: addMinutes(start, 360),
            end: '',
            workDetails: deliveries,
          },
        ]
      : [meal],
    workDetails: usualWorkDetails,
    note: '',
    isNotified: true,
    wasEverNotified: true,
    templateId: initialTemplateIdOf(person, company),
    plannedAt: 0,
  };
}
