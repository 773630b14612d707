import { addDays, type Day, weekdayOf } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { uniqBy } from 'es-toolkit';
import type { TimeBook } from './book';
import { kept } from './kept';
import { dayOfSchedule, instantOf, plannedStart, scheduleIdOf, userIdOf } from './schedule';
import { featuresOf } from './settings';

interface Offer {
  id: number;
  weid: string;
  note: string;
  /** Until an administrator has agreed, colleagues don't see it. */
  isApproved: boolean;
}
interface Wish {
  weid: string;
  /** Of the schedule, or of an open shift. */
  id: number;
  isOpen: boolean;
  note: string;
}
/** A shift that nobody works yet. */
interface OpenShift {
  id: number;
  start: number;
}

const saturday = 6;
const hour = 3_600_000;
/** Later than this, nobody else can be found. */
const notice = 2 * hour;
/** In days. With so much time ahead, nobody has to agree. */
const longAhead = 7;
const [aWhile, usualPeople] = [9, 7];

/** Shifts that people would give away, and those that they would like to have. Who has a shift in the end an administrator decides. */
class SwapBook {
  private offers: Offer[] = [];
  private wishes: Wish[] = [];
  /** Not every company lets its people do so. */
  private readonly isUsed: boolean;

  constructor(private readonly book: TimeBook) {
    this.isUsed = featuresOf(book.company).includes('ADVANCEDSCHEDULING');
    if (!this.isUsed) return;
    for (const person of book.people) {
      const at = userIdOf(person);
      if (at % usualPeople === 2) this.offerFirst(person, addDays(book.today, 2 + (at % aWhile)));
    }
    const [first, ...others] = book.people;
    if (!first) return;
    const shift = this.offerFirst(first, addDays(book.today, longAhead + 1), saturday);
    const wishing = others.filter(({ job }) => /counter/i.test(job)).slice(0, 3);
    if (shift) for (const person of wishing) this.wish(person, shift, false, '');
  }

  /** What an administrator has to decide. */
  get waiting(): { type: 'ShiftSwapPost' | 'ShiftSwapPick'; day: Day; weid: string }[] {
    const posts = this.offers
      .filter(({ isApproved }) => !isApproved)
      .map(({ id, weid }) => ({ type: 'ShiftSwapPost' as const, day: dayOfSchedule(id), weid }));
    // Several may want the same one: that is one thing to decide.
    const wished = uniqBy(this.wishes, ({ id }) => id);
    return [...posts, ...wished.map(({ id, weid }) => ({ type: 'ShiftSwapPick' as const, day: dayOfSchedule(id), weid }))];
  }

  isOffered = (id: number): boolean => this.offers.some((one) => one.id === id);
  /** Somebody else may have it. */
  isAvailable(id: number): boolean {
    const offer = this.offers.find((one) => one.id === id);
    const person = offer && this.personOf(offer.weid);
    return Boolean(offer?.isApproved && person && (this.startOf(person, id) ?? 0) > this.book.now);
  }

  /** Of others, in a range of days. */
  availableTo(person: Person, from: Day, to: Day): { id: number; start: number }[] {
    return this.offers.flatMap(({ id, weid }) => {
      const day = dayOfSchedule(id);
      if (weid === person.weid || day < from || day > to || !this.isAvailable(id)) return [];
      return [{ id, start: this.startOf(this.personOf(weid)!, id)! }];
    });
  }

  /** Undefined when it is too late, or not theirs. Twice is once. */
  offer(person: Person, id: number, note: string): Offer | undefined {
    const known = this.offers.find((one) => one.id === id && one.weid === person.weid);
    const start = this.startOf(person, id);
    if (known || start === undefined || start < this.book.now + notice) return known;
    const offer = { id, weid: person.weid, note, isApproved: dayOfSchedule(id) >= addDays(this.book.today, longAhead) };
    this.offers.push(offer);
    return offer;
  }
  /** Whoever wanted it is out of luck. */
  withdraw({ weid }: Person, id: number): void {
    const isIt = (one: Offer) => one.id === id && one.weid === weid;
    if (!this.offers.some(isIt)) return;
    this.offers = this.offers.filter((one) => !isIt(one));
    this.wishes = this.wishes.filter((one) => one.isOpen || one.id !== id);
  }

  hasWished = ({ weid }: Person, id: number, isOpen: boolean): boolean =>
    this.wishes.some((one) => one.weid === weid && one.id === id && one.isOpen === isOpen);
  wish(person: Person, id: number, isOpen: boolean, note: string): void {
    if (!this.hasWished(person, id, isOpen)) this.wishes.push({ weid: person.weid, id, isOpen, note });
  }
  unwish({ weid }: Person, id: number, isOpen: boolean): void {
    this.wishes = this.wishes.filter((one) => !(one.weid === weid && one.id === id && one.isOpen === isOpen));
  }

  /** On Saturdays everybody wants bread. */
  openOn(day: Day): OpenShift[] {
    const { company, now } = this.book;
    if (!this.isUsed || weekdayOf(day) !== saturday) return [];
    const starts = company.headcount > 100 ? ['06:00', '10:00', '13:00'] : ['08:00'];
    return starts
      .map((time, at) => ({
        id: (at + 1) * 10_000 + (scheduleIdOf(this.book.people[0]!, day) % 10_000),
        start: instantOf(day, time, company.zone),
      }))
      .filter(({ start }) => start > now);
  }

  private personOf = (weid: string) => this.book.people.find((one) => one.weid === weid);
  private startOf(person: Person, id: number): number | undefined {
    const day = dayOfSchedule(id);
    const isTheirs = scheduleIdOf(person, day) === id && !this.book.timeOff.isAway(person, day);
    return isTheirs ? plannedStart(person, this.book.company, day) : undefined;
  }

  /** The first shift from a day on, or the first on a weekday. */
  private offerFirst(person: Person, from: Day, weekday?: number): number | undefined {
    for (let day = from; day < addDays(from, 14); day = addDays(day, 1)) {
      const id = scheduleIdOf(person, day);
      if ((weekday !== undefined && weekdayOf(day) !== weekday) || this.startOf(person, id) === undefined) continue;
      this.offers.push({ id, weid: person.weid, note: '', isApproved: true });
      return id;
    }
    return undefined;
  }
}

export const swapsOf = kept((book) => new SwapBook(book));
