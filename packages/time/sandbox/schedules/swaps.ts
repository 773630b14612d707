import { addDays, type Day, weekdayOf } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { partition, sortBy, uniqBy } from 'es-toolkit';
import type { TimeBook } from '../book';
import { oncePerBook } from '../once-per-book';
import { featuresOf } from '../settings';
import { after, dayIn, overlap } from '../wall-clock';
import { type PlannedShift, usualPlace } from './planned-shift';
import { dayOfId, idOn, instantOf, shiftMinutes, userIdOf, wantedSaturday, wantsMore } from './usual';

interface Offer {
  id: number;
  weid: string;
  note: string;
  /** Until an administrator has agreed, colleagues don't see it. */
  isApproved: boolean;
}
interface Wish {
  /** Of what this one has asked for. */
  requestId: number;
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
/** What an administrator has to decide about one shift. */
export interface SwapToDecide {
  type: 'ShiftSwapPost' | 'ShiftSwapPick';
  id: number;
  day: Day;
  start: number;
  /** An open one has none yet. */
  shift?: PlannedShift;
  note: string;
  wishes: readonly Wish[];
}

const sunday = 0;
const hour = 3_600_000;
/** Later than this, nobody else can be found. */
const notice = 2 * hour;
/** In days. With so much time ahead, nobody has to agree. */
const longAhead = 7;
const aWhile = 9;
const usualPeople = 7;
const fewPeople = 21;

/** Shifts that people would give away, and those that they would like to have. Who has a shift in the end an administrator decides. */
class SwapBook {
  private offers: Offer[] = [];
  private wishes: Wish[] = [];
  private lastRequest = 0;
  /** Not every company lets its people do so. */
  private readonly isUsed: boolean;

  constructor(private readonly book: TimeBook) {
    this.isUsed = featuresOf(book.company).includes('ADVANCEDSCHEDULING');
    if (!this.isUsed) return;
    for (const person of book.people) {
      const at = userIdOf(person);
      if (at % usualPeople === 2) this.offerFirst(person, addDays(book.today, 2 + (at % aWhile)));
      if (at % fewPeople === 4) this.offerFirst(person, addDays(book.today, 5), false);
    }
    const [first, ...others] = book.people;
    if (!first) return;
    const shift = this.offerFirst(first, wantedSaturday(book.today));
    const wishing = others.filter(({ job, status }) => /counter|cashier/i.test(job) && status === 'active');
    const inOrder = sortBy(wishing, [(person) => !wantsMore(person, book.company)]);
    if (shift) for (const person of inOrder.slice(0, 3)) this.wish(person, shift, false, '');
  }

  /** What an administrator has to decide, as long as the shift is still to come. */
  get swapsToDecide(): SwapToDecide[] {
    const offered = this.offers.filter(({ isApproved }) => !isApproved);
    // Several may want the same one: that is one thing to decide.
    const wanted = uniqBy(this.wishes.filter(this.isHere), ({ id }) => id);
    return [
      ...offered.map((offer) => this.toDecide('ShiftSwapPost', offer)),
      ...wanted.map(({ id, isOpen }) => (isOpen ? this.openToDecide(id) : this.toDecide('ShiftSwapPick', { id }))),
    ].flatMap((one) => (one && one.start > this.book.now ? one : []));
  }
  private toDecide(type: SwapToDecide['type'], { id }: Pick<Offer, 'id'>): SwapToDecide | undefined {
    const offer = this.offers.find((one) => one.id === id);
    const shift = offer && this.shiftOf(offer);
    const wishes = type === 'ShiftSwapPick' ? this.wishesFor(id) : [];
    return shift && { type, id, day: dayIn(shift.start), start: this.book.roster.instant(shift.start), shift, note: offer.note, wishes };
  }
  private openToDecide(id: number): SwapToDecide | undefined {
    const open = this.openOn(dayOfId(id)).find((one) => one.id === id);
    return open && { type: 'ShiftSwapPick', id, day: dayOfId(id), start: open.start, note: '', wishes: this.wishesFor(id) };
  }
  private wishesFor = (id: number) => this.wishes.filter((one) => one.id === id && this.isHere(one));
  /** Whoever has left gets no shift. */
  private isHere = ({ weid }: Wish) => this.book.people.some((person) => person.weid === weid);

  /** `chosen`: who gets the shift. All others who wanted it are out of luck. */
  decide({ type, id, shift, start, wishes }: SwapToDecide, isApproved: boolean, chosen: string | undefined): void {
    if (type === 'ShiftSwapPost') {
      const others = this.offers.filter((one) => one.id !== id);
      this.offers = isApproved ? this.offers.map((one) => (one.id === id ? { ...one, isApproved } : one)) : others;
      return;
    }
    this.wishes = this.wishes.filter((one) => !wishes.includes(one));
    if (!isApproved || !chosen) return;
    const { roster, wallClock } = this.book;
    if (shift) {
      this.offers = this.offers.filter((one) => one.id !== id);
      roster.change(shift, { weid: chosen });
    } else {
      const from = wallClock(start);
      const end = after(from, shiftMinutes);
      roster.add({ weid: chosen, start: from, end, segments: [], where: usualPlace, note: '', openId: id });
    }
  }

  isOffered = (id: number): boolean => this.offers.some((one) => one.id === id);
  /** Somebody else may have it. */
  private isAvailable(id: number): boolean {
    const offer = this.offers.find((one) => one.id === id);
    return Boolean(offer?.isApproved && (this.startOf(offer) ?? 0) > this.book.now);
  }

  /** Of others, in a range of days. Nobody works twice at the same time. */
  availableTo(person: Person, from: Day, to: Day): { id: number; start: number }[] {
    return this.offers.flatMap((offer) => {
      const { id, weid } = offer;
      const shift = this.shiftOf(offer);
      const day = shift ? dayIn(shift.start) : '';
      if (!shift || weid === person.weid || day < from || day > to || !this.isAvailable(id)) return [];
      return this.isBusy(person, shift) ? [] : [{ id, start: this.startOf(offer)! }];
    });
  }
  private isBusy(person: Person, shift: Pick<PlannedShift, 'start' | 'end'>): boolean {
    const day = dayIn(shift.start);
    return this.book.roster.between(person, addDays(day, -1), addDays(day, 1)).some((one) => overlap(one, shift));
  }

  /** Undefined when it is too late, or not theirs. Twice is once. */
  offer(person: Person, id: number, note: string): Offer | undefined {
    const known = this.offers.find((one) => one.id === id && one.weid === person.weid);
    const start = this.startOf({ id, weid: person.weid });
    if (known || start === undefined || start < this.book.now + notice) return known;
    const offer = { id, weid: person.weid, note, isApproved: this.dayOf(id)! >= addDays(this.book.today, longAhead) };
    this.offers.push(offer);
    return offer;
  }
  /** Gives those who wanted it: they are out of luck. */
  withdraw({ weid }: Person, id: number): string[] {
    const isIt = (one: Offer) => one.id === id && one.weid === weid;
    if (!this.offers.some(isIt)) return [];
    this.offers = this.offers.filter((one) => !isIt(one));
    const [lost, others] = partition(this.wishes, (one) => !one.isOpen && one.id === id);
    this.wishes = others;
    return lost.map((one) => one.weid);
  }

  hasWished = ({ weid }: Person, id: number, isOpen: boolean): boolean =>
    this.wishes.some((one) => one.weid === weid && one.id === id && one.isOpen === isOpen);
  wish(person: Person, id: number, isOpen: boolean, note: string): void {
    if (!this.hasWished(person, id, isOpen)) this.wishes.push({ requestId: ++this.lastRequest, weid: person.weid, id, isOpen, note });
  }
  unwish({ weid }: Person, id: number, isOpen: boolean): void {
    this.wishes = this.wishes.filter((one) => !(one.weid === weid && one.id === id && one.isOpen === isOpen));
  }

  /** Those that somebody has time for. */
  openTo(person: Person, day: Day): OpenShift[] {
    return this.openOn(day).filter(({ start }) => {
      const from = this.book.wallClock(start);
      return !this.isBusy(person, { start: from, end: after(from, shiftMinutes) });
    });
  }
  /** On Sundays most people are free. */
  private openOn(day: Day): OpenShift[] {
    const { company, now, crew, roster } = this.book;
    if (!this.isUsed || weekdayOf(day) !== sunday) return [];
    const taken = crew.flatMap((person) => roster.shiftsOn(person, day).map(({ openId }) => openId));
    const starts = company.headcount > 100 ? ['06:00', '10:00', '13:00'] : ['08:00'];
    return starts
      .map((time, at) => ({
        id: idOn(at + 1, day),
        start: instantOf(day, time, company.zone),
      }))
      .filter(({ id, start }) => start > now && !taken.includes(id));
  }

  /** Undefined once an administrator has given it to somebody else, or taken it out. */
  private shiftOf({ id, weid }: Pick<Offer, 'id' | 'weid'>): PlannedShift | undefined {
    const shift = this.book.roster.find(id);
    return shift?.weid === weid ? shift : undefined;
  }
  private startOf(offer: Pick<Offer, 'id' | 'weid'>): number | undefined {
    const shift = this.shiftOf(offer);
    return shift && this.book.roster.instant(shift.start);
  }
  private dayOf(id: number): Day | undefined {
    const shift = this.book.roster.find(id);
    return shift && dayIn(shift.start);
  }

  /** The first shift from a day on. */
  private offerFirst(person: Person, from: Day, isApproved = true): number | undefined {
    const [shift] = this.book.roster.between(person, from, addDays(from, 13));
    if (shift && !this.isOffered(shift.id)) this.offers.push({ id: shift.id, weid: person.weid, note: '', isApproved });
    return shift?.id;
  }
}

export const swapsOf = oncePerBook((book) => new SwapBook(book));
