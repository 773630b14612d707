import { addDays, type Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { sortBy } from 'es-toolkit';
import { type PunchType, punchTypes } from '../../src/codes/codes';
import { longestShiftMs, type Punch, type Shift, type TimeBook } from '../book';
import { workDetailsOf } from '../people/labor-levels';
import { dayIn } from '../wall-clock';
import type { WorkedStretch } from './worked-stretches';

const { CLOCK_IN, CLOCK_OUT, BEGIN_MEAL, END_MEAL, BEGIN_BREAK, END_BREAK, TRANSFER, CALLBACK } = punchTypes;
const comes = ({ type }: Punch) => type === CLOCK_IN || type === CALLBACK;

const atWork: readonly PunchType[] = [CLOCK_OUT, BEGIN_MEAL, BEGIN_BREAK, TRANSFER];
const inPause: Partial<Record<PunchType, readonly PunchType[]>> = {
  [BEGIN_MEAL]: [END_MEAL, CLOCK_OUT],
  [BEGIN_BREAK]: [END_BREAK, CLOCK_OUT],
};
const mayFollow = (next: Punch, before: Punch) => before.at < next.at && (inPause[before.type] ?? atWork).includes(next.type);
const isInOrder = ({ punches }: Shift) => punches.every((punch, at) => at === 0 || mayFollow(punch, punches[at - 1]!));

/** Of what somebody has entered as one. */
const aroundTheClock = 24 * 3_600_000;

const startOf = ({ punches }: Shift) => punches[0]!.at;
const endOf = ({ punches }: Shift) => punches.at(-1)!.at;

/** Where what was before has gone, somebody comes with the first punch. */
const withComing = ([first, ...others]: readonly Punch[]): Punch[] =>
  first
    ? [{ ...first, type: ([END_MEAL, END_BREAK, TRANSFER] as PunchType[]).includes(first.type) ? CLOCK_IN : first.type }, ...others]
    : [];
/** Where what came next has gone, they leave with the last: from where they were, not from where a transfer was to take them. */
const withLeaving = (punches: readonly Punch[]): Punch[] =>
  punches.map((punch, at) => {
    const isPause = ([BEGIN_MEAL, BEGIN_BREAK, TRANSFER] as PunchType[]).includes(punch.type);
    if (at === 0 || at < punches.length - 1 || !isPause) return punch;
    const began = punches.slice(0, at).findLast(({ type }) => type !== BEGIN_BREAK && type !== END_BREAK);
    return { ...punch, ...(punch.type === TRANSFER && began && workDetailsOf(began)), type: CLOCK_OUT };
  });

/** Somebody's work as it would be. Nothing has changed until it is saved. */
export class CardDraft {
  /** Each punch is in its order. What is entered twice counts twice. */
  isInOrder = true;
  private readonly days = new Map<Day, Shift[]>();
  private readonly changed = new Set<Day>();
  /** Days that stay as they are, whatever becomes of the plan. */
  private readonly kept = new Set<Day>();

  constructor(
    private readonly person: Person,
    private readonly book: TimeBook,
  ) {}

  get changedDays(): readonly Day[] {
    return [...new Set([...this.changed, ...this.kept])];
  }

  /** What somebody has worked on a day. */
  shiftsOn(day: Day): readonly Shift[] {
    const known = this.days.get(day) ?? [...this.book.shiftsOf(this.person, day)];
    this.days.set(day, known);
    return known;
  }

  /** The punches of one entry, or those that one has lacked. They take the place of those with their ids, which `day` has. */
  put(punches: readonly Punch[], day = this.dayOf(punches[0]!)): void {
    const ids = new Set(punches.map(({ id }) => id));
    const isOther = ({ id }: Punch) => !ids.has(id);
    const goesOn = punches.every((punch, at) => at === 0 || punch.at > punches[at - 1]!.at);
    this.isInOrder &&= goesOn && punches.at(-1)!.at - punches[0]!.at <= aroundTheClock;
    const near = [addDays(day, -1), day, addDays(day, 1)].flatMap((one) => this.shiftsOn(one));
    const shift = near.find((one) => !one.punches.every(isOther)) ?? near.find((one) => this.lacks(one, punches));
    this.replace(shift, [...(shift?.punches.filter(isOther) ?? []), ...punches]);
  }

  /** One entry goes. Answers its punches, for whoever has another place for them. */
  takeOut({ start, end }: WorkedStretch, day: Day): Punch[] {
    const isFirst = ({ id }: Punch) => id === (start ?? end)!.id;
    const shift = this.shiftsOn(day).find((one) => one.punches.some(isFirst))!;
    const { punches } = shift;
    const from = punches.findIndex(isFirst);
    const to = end ? punches.findIndex(({ id }) => id === end.id) : punches.length - 1;
    // Where somebody goes on elsewhere, the next entry begins with the punch that ends this one.
    const before = from > 0 && start?.type === TRANSFER ? punches.slice(0, from + 1) : punches.slice(0, from);
    const after = end?.type === TRANSFER ? punches.slice(to) : punches.slice(to + 1);
    this.replace(shift, [...withLeaving(before), ...withComing(after)]);
    const stays = new Set([...before, ...after].map(({ id }) => id));
    const taken = withLeaving(withComing(punches.slice(from, to + 1)));
    return taken.map((punch) => (stays.has(punch.id) ? { ...punch, id: this.book.newId() } : punch));
  }

  /** All that somebody has worked on a day. */
  clear(day: Day): readonly Shift[] {
    const shifts = this.shiftsOn(day);
    this.days.set(day, []);
    this.changed.add(day);
    return shifts;
  }

  keep(day: Day): void {
    this.shiftsOn(day);
    this.kept.add(day);
  }

  add(shift: Shift): void {
    this.days.set(shift.day, sortBy([...this.shiftsOn(shift.day), shift], [startOf]));
    this.changed.add(shift.day);
  }

  save(): void {
    for (const day of this.changedDays) {
      const shifts = this.shiftsOn(day).map((shift) => this.book.withUpcomingPunches(this.person, shift));
      this.book.replaceShifts(this.person, day, shifts);
    }
  }

  private dayOf = ({ at }: Punch) => dayIn(this.book.wallClock(at));

  /** New punches belong to a shift that they lie in, or that has no end or no beginning yet. */
  private lacks(shift: Shift, punches: readonly Punch[]): boolean {
    const first = punches[0]!;
    const last = punches.at(-1)!;
    const isOpen = shift.punches.at(-1)!.type !== CLOCK_OUT && first.at - startOf(shift) < longestShiftMs;
    if (!comes(first) && first.at > startOf(shift) && (first.at < endOf(shift) || isOpen)) return true;
    return last.type !== CLOCK_OUT && !comes(shift.punches[0]!) && last.at < startOf(shift) && endOf(shift) - first.at < longestShiftMs;
  }

  /** One begins with whoever comes, and after whoever has left. */
  private replace(shift: Shift | undefined, punches: readonly Punch[]): void {
    if (shift) {
      this.days.set(
        shift.day,
        this.shiftsOn(shift.day).filter((one) => one !== shift),
      );
      this.changed.add(shift.day);
    }
    const made: Shift[] = [];
    // Whoever leaves may come back in the same minute.
    for (const punch of sortBy(punches, ['at', ({ type }) => (type === CLOCK_OUT ? 0 : 1)])) {
      const open = made.at(-1);
      const isNew = !open || comes(punch) || open.punches.at(-1)!.type === CLOCK_OUT || punch.at - startOf(open) > aroundTheClock;
      if (!isNew) open.punches.push(punch);
      // A night that begins some minutes early counts for its day all the same.
      else made.push({ day: punch.at === (shift && startOf(shift)) ? shift!.day : this.dayOf(punch), punches: [punch] });
    }
    this.isInOrder &&= made.every(isInOrder);
    for (const one of made) this.add(one);
  }
}
