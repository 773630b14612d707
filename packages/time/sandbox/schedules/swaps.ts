import { addDays, type Day, weekdayOf } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { partition, sortBy, uniqBy } from 'es-toolkit';
import type { TimeBook } from '../book';
import { oncePerBook } from '../once-per-book';
import { featuresOf } from '../settings';
import { after, dayIn, overlap } from '../wall-clock';
import { type PlannedShift, usualPlace } from './planned-shift';
import {
  dayOfId,
  idOn,
  instantOf,
  shiftMinutes,
  userIdOf,
  wantedSaturday,
  wantsMore,
} from './usual';

interface Offer {
  id: number;
  weid: string;
  note: string;
  /** Colleagues see the offer only after an administrator has approved it. */
  isApproved: boolean;
}
interface Wish {
  /** The id of this employee's own request. */
  requestId: number;
  weid: string;
  /** The id of the planned or open shift. */
  id: number;
  isOpen: boolean;
  note: string;
}
interface OpenShift {
  id: number;
  start: number;
}
export interface SwapToDecide {
  type: 'ShiftSwapPost' | 'ShiftSwapPick';
  id: number;
  day: Day;
  start: number;
  /** Missing for an open shift. */
  shift?: PlannedShift;
  note: string;
  wishes: readonly Wish[];
}

const sunday = 0;
const hour = 3_600_000;
/**
 * Shifts can't be offered later than this before their start, as nobody else could be found in
 * time.
 */
const notice = 2 * hour;
/** In days. Shifts that are offered this early don't need an approval. */
const longAhead = 7;
const aWhile = 9;
const usualPeople = 7;
const fewPeople = 21;

/**
 * The shifts that employees offer, and those that they want to take over. An administrator decides
 * who gets them.
 */
class SwapBook {
  private offers: Offer[] = [];
  private wishes: Wish[] = [];
  private lastRequest = 0;
  /** False if the company doesn't allow swaps. */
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
    const wishing = others.filter(
      ({ job, status }) => /counter|cashier/i.test(job) && status === 'active',
    );
    const inOrder = sortBy(wishing, [(person) => !wantsMore(person, book.company)]);
    if (shift) for (const person of inOrder.slice(0, 3)) this.wish(person, shift, false, '');
  }

  /** The open decisions about shifts that haven't begun yet. */
  get swapsToDecide(): SwapToDecide[] {
    const offered = this.offers.filter(({ isApproved }) => !isApproved);
    // If several employees want the same shift, it is one decision.
    const wanted = uniqBy(this.wishes.filter(this.isHere), ({ id }) => id);
    return [
      ...offered.map((offer) => this.toDecide('ShiftSwapPost', offer)),
      ...wanted.map(({ id, isOpen }) =>
        isOpen ? this.openToDecide(id) : this.toDecide('ShiftSwapPick', { id }),
      ),
    ].flatMap((one) => (one && one.start > this.book.now ? one : []));
  }
  private toDecide(
    type: SwapToDecide['type'],
    { id }: Pick<Offer, 'id'>,
  ): SwapToDecide | undefined {
    const offer = this.offers.find((one) => one.id === id);
    const shift = offer && this.shiftOf(offer);
    const wishes = type === 'ShiftSwapPick' ? this.wishesFor(id) : [];
    return (
      shift && {
        type,
        id,
        day: dayIn(shift.start),
        start: this.book.roster.instant(shift.start),
        shift,
        note: offer.note,
        wishes,
      }
    );
  }
  private openToDecide(id: number): SwapToDecide | undefined {
    const open = this.openOn(dayOfId(id)).find((one) => one.id === id);
    return (
      open && {
        type: 'ShiftSwapPick',
        id,
        day: dayOfId(id),
        start: open.start,
        note: '',
        wishes: this.wishesFor(id),
      }
    );
  }
  private wishesFor = (id: number) =>
    this.wishes.filter((one) => one.id === id && this.isHere(one));
  /** False for former employees, who can't get a shift. */
  private isHere = ({ weid }: Wish) => this.book.people.some((person) => person.weid === weid);

  /** `chosen` is the employee who gets the shift. All other requests are denied. */
  decide(
    { type, id, shift, start, wishes }: SwapToDecide,
    isApproved: boolean,
    chosen: string | undefined,
  ): void {
    if (type === 'ShiftSwapPost') {
      const others = this.offers.filter((one) => one.id !== id);
      this.offers = isApproved
        ? this.offers.map((one) => (one.id === id ? { ...one, isApproved } : one))
        : others;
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
      roster.add({
        weid: chosen,
        start: from,
        end,
        segments: [],
        where: usualPlace,
        note: '',
        openId: id,
      });
    }
  }

  isOffered = (id: number): boolean => this.offers.some((one) => one.id === id);
  private isAvailable(id: number): boolean {
    const offer = this.offers.find((one) => one.id === id);
    return Boolean(offer?.isApproved && (this.startOf(offer) ?? 0) > this.book.now);
  }

  /**
   * Returns the colleagues' shifts in this range that the employee could take over. Leaves out
   * shifts that overlap their own.
   */
  availableTo(person: Person, from: Day, to: Day): { id: number; start: number }[] {
    return this.offers.flatMap((offer) => {
      const { id, weid } = offer;
      const shift = this.shiftOf(offer);
      const day = shift ? dayIn(shift.start) : '';
      if (!shift || weid === person.weid || day < from || day > to || !this.isAvailable(id))
        return [];
      return this.isBusy(person, shift) ? [] : [{ id, start: this.startOf(offer)! }];
    });
  }
  private isBusy(person: Person, shift: Pick<PlannedShift, 'start' | 'end'>): boolean {
    const day = dayIn(shift.start);
    return this.book.roster
      .between(person, addDays(day, -1), addDays(day, 1))
      .some((one) => overlap(one, shift));
  }

  /**
   * Returns `undefined` if it is too late, or if the shift isn't theirs. Offering a shift twice has
   * no effect.
   */
  offer(person: Person, id: number, note: string): Offer | undefined {
    const known = this.offers.find((one) => one.id === id && one.weid === person.weid);
    const start = this.startOf({ id, weid: person.weid });
    if (known || start === undefined || start < this.book.now + notice) return known;
    const offer = {
      id,
      weid: person.weid,
      note,
      isApproved: this.dayOf(id)! >= addDays(this.book.today, longAhead),
    };
    this.offers.push(offer);
    return offer;
  }
  /** Returns the employees who wanted the shift, so that they can be notified. */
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
    if (!this.hasWished(person, id, isOpen))
      this.wishes.push({ requestId: ++this.lastRequest, weid: person.weid, id, isOpen, note });
  }
  unwish({ weid }: Person, id: number, isOpen: boolean): void {
    this.wishes = this.wishes.filter(
      (one) => !(one.weid === weid && one.id === id && one.isOpen === isOpen),
    );
  }

  /** Returns the open shifts that don't overlap the employee's own. */
  openTo(person: Person, day: Day): OpenShift[] {
    return this.openOn(day).filter(({ start }) => {
      const from = this.book.wallClock(start);
      return !this.isBusy(person, { start: from, end: after(from, shiftMinutes) });
    });
  }
  /** Open shifts are only on Sundays, when most employees are off. */
  private openOn(day: Day): OpenShift[] {
    const { company, now, crew, roster } = this.book;
    if (!this.isUsed || weekdayOf(day) !== sunday) return [];
    const taken = crew.flatMap((person) =>
      roster.shiftsOn(person, day).map(({ openId }) => openId),
    );
    const starts = company.headcount > 100 ? ['06:00', '10:00', '13:00'] : ['08:00'];
    return starts
      .map((time, index) => ({
        id: idOn(index + 1, day),
        start: instantOf(day, time, company.zone),
      }))
      .filter(({ id, start }) => start > now && !taken.includes(id));
  }

  /**
   * Returns `undefined` if an administrator has given the shift to another employee or deleted it.
   */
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

  private offerFirst(person: Person, from: Day, isApproved = true): number | undefined {
    const [shift] = this.book.roster.between(person, from, addDays(from, 13));
    if (shift && !this.isOffered(shift.id))
      this.offers.push({ id: shift.id, weid: person.weid, note: '', isApproved });
    return shift?.id;
  }
}

export const swapsOf = oncePerBook((book) => new SwapBook(book));
