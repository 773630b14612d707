import { addDays, type Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { type PunchType, punchTypes } from '../../src/codes/codes';
import { longestShiftMs, type Punch, type Shift, type TimeBook } from '../book';
import { workDetailsOf } from '../people/labor-levels';
import { dayIn } from '../wall-clock';
import type { WorkedStretch } from './worked-stretches';

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, END_BREAK, TRANSFER, CALLBACK } =
  punchTypes;
const isArrival = ({ type }: Punch) => type === CLOCK_IN || type === CALLBACK;

const punchesAtWork: readonly PunchType[] = [CLOCK_OUT, BEGIN_MEAL, BEGIN_BREAK, TRANSFER];
const punchesInBreak: Partial<Record<PunchType, readonly PunchType[]>> = {
  [BEGIN_MEAL]: [END_MEAL, CLOCK_OUT],
  [BEGIN_BREAK]: [END_BREAK, CLOCK_OUT],
};
const mayFollow = (punch: Punch, previousPunch: Punch) =>
  previousPunch.at < punch.at &&
  (punchesInBreak[previousPunch.type] ?? punchesAtWork).includes(punch.type);
const isInOrder = ({ punches }: Shift) =>
  punches.every((punch, index) => index === 0 || mayFollow(punch, punches[index - 1]!));

/** The longest time between the first and the last punch that are entered together. */
const oneDayMs = 24 * 3_600_000;

const startOf = ({ punches }: Shift) => punches[0]!.at;
const endOf = ({ punches }: Shift) => punches.at(-1)!.at;

/** If the punches before were removed, the first remaining punch becomes "clock in". */
function withClockIn(punches: readonly Punch[]): Punch[] {
  const [first, ...others] = punches;
  const needsClockIn = first && [END_MEAL, END_BREAK, TRANSFER].some((type) => type === first.type);
  return needsClockIn ? [{ ...first, type: CLOCK_IN }, ...others] : [...punches];
}
/**
 * If the punches after were removed, the last remaining punch becomes "clock out". For a transfer,
 * it is booked on the unit before the transfer.
 */
function withClockOut(punches: readonly Punch[]): Punch[] {
  const others = punches.slice(0, -1);
  const lastPunch = punches.at(-1);
  const needsClockOut =
    lastPunch && [BEGIN_MEAL, BEGIN_BREAK, TRANSFER].some((type) => type === lastPunch.type);
  if (others.length === 0 || !needsClockOut) return [...punches];
  const began = others.findLast(({ type }) => type !== BEGIN_BREAK && type !== END_BREAK);
  const place = lastPunch.type === TRANSFER && began ? workDetailsOf(began) : {};
  return [...others, { ...lastPunch, ...place, type: CLOCK_OUT }];
}

/** A copy of an employee's shifts that can be edited. Nothing changes until `save`. */
export class CardDraft {
  /** False if the punches are in an impossible order, such as two at the same time. */
  isInOrder = true;
  private readonly days = new Map<Day, Shift[]>();
  private readonly editedDays = new Set<Day>();
  /** Days whose shifts are stored, so that later changes of the schedule don't affect them. */
  private readonly daysToStore = new Set<Day>();

  constructor(
    private readonly person: Person,
    private readonly book: TimeBook,
  ) {}

  get changedDays(): readonly Day[] {
    return [...new Set([...this.editedDays, ...this.daysToStore])];
  }

  shiftsOn(day: Day): readonly Shift[] {
    const shifts = this.days.get(day) ?? [...this.book.shiftsOf(this.person, day)];
    this.days.set(day, shifts);
    return shifts;
  }

  /** Adds the punches of an entry, or its missing ones. They replace punches with the same ids. */
  put(punches: readonly Punch[], day = this.dayOf(punches[0]!)): void {
    const ids = new Set(punches.map(({ id }) => id));
    const isOther = ({ id }: Punch) => !ids.has(id);
    const isSorted = punches.every(
      (punch, index) => index === 0 || punch.at > punches[index - 1]!.at,
    );
    this.isInOrder &&= isSorted && punches.at(-1)!.at - punches[0]!.at <= oneDayMs;
    const nearDays = [addDays(day, -1), day, addDays(day, 1)];
    const nearShifts = nearDays.flatMap((one) => this.shiftsOn(one));
    const shift =
      nearShifts.find((one) => !one.punches.every(isOther)) ??
      nearShifts.find((one) => this.isMissingIn(one, punches));
    this.replace(shift, [...(shift?.punches.filter(isOther) ?? []), ...punches]);
  }

  /** Removes an entry, and returns its punches, so that they can be added elsewhere. */
  takeOut({ start, end }: WorkedStretch, day: Day): Punch[] {
    const isFirst = ({ id }: Punch) => id === (start ?? end)!.id;
    const shift = this.shiftsOn(day).find((one) => one.punches.some(isFirst))!;
    const { punches } = shift;
    const from = punches.findIndex(isFirst);
    const to = end ? punches.findIndex(({ id }) => id === end.id) : punches.length - 1;
    // With a transfer, one punch ends an entry and starts the next one. It stays for the other
    // entry.
    const startStays = from > 0 && start?.type === TRANSFER;
    const endStays = end?.type === TRANSFER;
    const punchesBefore = punches.slice(0, startStays ? from + 1 : from);
    const punchesAfter = punches.slice(endStays ? to : to + 1);
    this.replace(shift, [...withClockOut(punchesBefore), ...withClockIn(punchesAfter)]);
    const remainingIds = new Set([...punchesBefore, ...punchesAfter].map(({ id }) => id));
    const takenPunches = withClockOut(withClockIn(punches.slice(from, to + 1)));
    return takenPunches.map((punch) =>
      remainingIds.has(punch.id) ? { ...punch, id: this.book.newId() } : punch,
    );
  }

  clear(day: Day): readonly Shift[] {
    const shifts = this.shiftsOn(day);
    this.days.set(day, []);
    this.editedDays.add(day);
    return shifts;
  }

  keep(day: Day): void {
    this.shiftsOn(day);
    this.daysToStore.add(day);
  }

  add(shift: Shift): void {
    this.days.set(shift.day, sortBy([...this.shiftsOn(shift.day), shift], [startOf]));
    this.editedDays.add(shift.day);
  }

  save(): void {
    for (const day of this.changedDays) {
      const shifts = this.shiftsOn(day).map((shift) =>
        this.book.withUpcomingPunches(this.person, shift),
      );
      this.book.replaceShifts(this.person, day, shifts);
    }
  }

  private dayOf = ({ at }: Punch) => dayIn(this.book.wallClock(at));

  /**
   * True if new punches belong to this shift. They are either within it, or complete its missing
   * start or end.
   */
  private isMissingIn(shift: Shift, punches: readonly Punch[]): boolean {
    const firstPunch = punches[0]!;
    const lastPunch = punches.at(-1)!;
    const isOpen =
      shift.punches.at(-1)!.type !== CLOCK_OUT && firstPunch.at - startOf(shift) < longestShiftMs;
    if (
      !isArrival(firstPunch) &&
      firstPunch.at > startOf(shift) &&
      (firstPunch.at < endOf(shift) || isOpen)
    )
      return true;
    return (
      lastPunch.type !== CLOCK_OUT &&
      !isArrival(shift.punches[0]!) &&
      lastPunch.at < startOf(shift) &&
      endOf(shift) - firstPunch.at < longestShiftMs
    );
  }

  /**
   * Splits punches into shifts. A new shift begins with each "clock in", and after each "clock
   * out".
   */
  private replace(shift: Shift | undefined, punches: readonly Punch[]): void {
    if (shift) {
      this.days.set(
        shift.day,
        this.shiftsOn(shift.day).filter((one) => one !== shift),
      );
      this.editedDays.add(shift.day);
    }
    const newShifts: Shift[] = [];
    // An employee may clock out and in again in the same minute. So "clock out" comes first.
    const sortedPunches = sortBy(punches, ['at', ({ type }) => type !== CLOCK_OUT]);
    for (const punch of sortedPunches) {
      const currentShift = newShifts.at(-1);
      const isNew =
        !currentShift ||
        isArrival(punch) ||
        currentShift.punches.at(-1)!.type === CLOCK_OUT ||
        punch.at - startOf(currentShift) > oneDayMs;
      if (!isNew) {
        currentShift.punches.push(punch);
        continue;
      }
      // A night shift that begins a few minutes before midnight keeps the day that it counted for.
      const hasSameStart = shift && startOf(shift) === punch.at;
      newShifts.push({ day: hasSameStart ? shift.day : this.dayOf(punch), punches: [punch] });
    }
    this.isInOrder &&= newShifts.every(isInOrder);
    for (const one of newShifts) this.add(one);
  }
}
