import { addDays, type Day, weekdayOf } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { compact, partition, sortBy, uniqBy } from 'es-toolkit';
import type { TimeBook } from '../book';
import { featuresOf } from '../settings';
import { storedPerBook } from '../stored-per-book';
import { addMinutes, dayIn, overlap } from '../wall-clock';
import { type PlannedShift, usualWorkDetails } from './planned-shift';
import {
  dailyIdOf,
  dayOfId,
  instantOf,
  shiftMinutes,
  userIdOf,
  wantedSaturday,
  wantsMoreHours,
} from './usual';

interface Offer {
  id: number;
  weid: string;
  note: string;
  /** Colleagues see the offer only after an administrator has approved it. */
  isApproved: boolean;
}
interface RequestedShift {
  /** The id of a colleague's planned shift, or of an open shift. */
  id: number;
  isOpen: boolean;
}
interface ShiftRequest extends RequestedShift {
  /** The id of this employee's own request. */
  requestId: number;
  weid: string;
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
  requests: readonly ShiftRequest[];
}

const sunday = 0;
const hour = 3_600_000;
/**
 * Shifts can't be offered later than this before their start, as nobody else could be found in
 * time.
 */
const minimumNoticeMs = 2 * hour;
/** In days. Shifts that are offered this early don't need an approval. */
const daysWithoutApproval = 7;

/**
 * The shifts that employees offer, and those that they want to take over. An administrator decides
 * who gets them.
 */
class SwapBook {
  private offers: Offer[] = [];
  private requests: ShiftRequest[] = [];
  private lastRequest = 0;
  /** False if the company doesn't allow swaps. */
  private readonly areSwapsAllowed: boolean;

  constructor(private readonly book: TimeBook) {
    this.areSwapsAllowed = featuresOf(book.company).includes('ADVANCEDSCHEDULING');
    if (!this.areSwapsAllowed) return;
    for (const person of book.people) {
      const userId = userIdOf(person);
      if (userId % 7 === 2) this.addSampleOffer(person, addDays(book.today, 2 + (userId % 9)));
      if (userId % 21 === 4)
        this.addSampleOffer(person, addDays(book.today, 5), { isApproved: false });
    }
    // Three employees want the same shift of a colleague.
    const [firstPerson, ...otherPeople] = book.people;
    if (!firstPerson) return;
    const id = this.addSampleOffer(firstPerson, wantedSaturday(book.today));
    if (!id) return;
    const sellers = otherPeople.filter(
      ({ job, status }) => /counter|cashier/i.test(job) && status === 'active',
    );
    const sortedSellers = sortBy(sellers, [(person) => !wantsMoreHours(person, book.company)]);
    for (const person of sortedSellers.slice(0, 3))
      this.requestShift(person, { id, isOpen: false });
  }

  /** The open decisions about shifts that haven't begun yet. */
  get swapsToDecide(): SwapToDecide[] {
    const newOffers = this.offers.filter(({ isApproved }) => !isApproved);
    // If several employees want the same shift, it is one decision.
    const requestedShifts = uniqBy(this.requests.filter(this.isStillEmployed), ({ id }) => id);
    const swaps = [
      ...newOffers.map(({ id }) => this.offerToDecide('ShiftSwapPost', id)),
      ...requestedShifts.map(({ id, isOpen }) =>
        isOpen ? this.openShiftToDecide(id) : this.offerToDecide('ShiftSwapPick', id),
      ),
    ];
    return compact(swaps).filter(({ start }) => start > this.book.now);
  }
  private offerToDecide(type: SwapToDecide['type'], id: number): SwapToDecide | undefined {
    const offer = this.offers.find((one) => one.id === id);
    const shift = offer && this.shiftOf(offer);
    if (!shift) return undefined;
    return {
      type,
      id,
      day: dayIn(shift.start),
      start: this.book.roster.instant(shift.start),
      shift,
      note: offer.note,
      requests: type === 'ShiftSwapPick' ? this.requestsFor(id) : [],
    };
  }
  private openShiftToDecide(id: number): SwapToDecide | undefined {
    const day = dayOfId(id);
    const openShift = this.openShiftsOn(day).find((one) => one.id === id);
    if (!openShift) return undefined;
    const { start } = openShift;
    return { type: 'ShiftSwapPick', id, day, start, note: '', requests: this.requestsFor(id) };
  }
  private requestsFor = (id: number) =>
    this.requests.filter((one) => one.id === id && this.isStillEmployed(one));
  /** False for former employees, who can't get a shift. */
  private isStillEmployed = ({ weid }: ShiftRequest) =>
    this.book.people.some((person) => person.weid === weid);

  /** `newWeid` is the employee who gets the shift. All other requests are denied. */
  decide(
    { type, id, shift, start, requests }: SwapToDecide,
    { isApproved, newWeid }: { isApproved: boolean; newWeid?: string },
  ): void {
    if (type === 'ShiftSwapPost') {
      this.offers = isApproved
        ? this.offers.map((one) => (one.id === id ? { ...one, isApproved } : one))
        : this.offers.filter((one) => one.id !== id);
      return;
    }
    this.requests = this.requests.filter((one) => !requests.includes(one));
    if (!isApproved || !newWeid) return;
    const { roster, wallClock } = this.book;
    if (shift) {
      this.offers = this.offers.filter((one) => one.id !== id);
      roster.change(shift, { weid: newWeid });
    } else {
      const startTime = wallClock(start);
      roster.add({
        weid: newWeid,
        start: startTime,
        end: addMinutes(startTime, shiftMinutes),
        segments: [],
        workDetails: usualWorkDetails,
        note: '',
        openId: id,
      });
    }
  }

  isOffered = (id: number): boolean => this.offers.some((one) => one.id === id);

  /**
   * Returns the colleagues' shifts in this range that the employee could take over. Leaves out
   * shifts that overlap their own.
   */
  offeredShiftsFor(person: Person, from: Day, to: Day): { id: number; start: number }[] {
    const { now, roster } = this.book;
    const offersOfOthers = this.offers.filter(
      ({ isApproved, weid }) => isApproved && weid !== person.weid,
    );
    const shifts = offersOfOthers.flatMap((offer) => this.shiftOf(offer) ?? []);
    return shifts
      .filter((shift) => from <= dayIn(shift.start) && dayIn(shift.start) <= to)
      .filter((shift) => !this.isBusy(person, shift))
      .map((shift) => ({ id: shift.id, start: roster.instant(shift.start) }))
      .filter(({ start }) => start > now);
  }
  private isBusy(person: Person, shift: Pick<PlannedShift, 'start' | 'end'>): boolean {
    const day = dayIn(shift.start);
    return this.book.roster
      .shiftsBetween(person, addDays(day, -1), addDays(day, 1))
      .some((one) => overlap(one, shift));
  }

  /**
   * Returns `undefined` if it is too late, or if the shift isn't theirs. Offering a shift twice has
   * no effect.
   */
  offer(person: Person, id: number, note: string): Offer | undefined {
    const { weid } = person;
    const knownOffer = this.offers.find((one) => one.id === id && one.weid === weid);
    if (knownOffer) return knownOffer;
    const { now, today, roster } = this.book;
    const shift = this.shiftOf({ id, weid });
    if (!shift || roster.instant(shift.start) < now + minimumNoticeMs) return undefined;
    const isApproved = dayIn(shift.start) >= addDays(today, daysWithoutApproval);
    const offer = { id, weid, note, isApproved };
    this.offers.push(offer);
    return offer;
  }
  /** Returns the employees who wanted the shift, so that they can be notified. */
  withdrawOffer({ weid }: Person, id: number): string[] {
    const isOther = (one: Offer) => one.id !== id || one.weid !== weid;
    if (this.offers.every(isOther)) return [];
    this.offers = this.offers.filter(isOther);
    const [endedRequests, otherRequests] = partition(
      this.requests,
      (one) => !one.isOpen && one.id === id,
    );
    this.requests = otherRequests;
    return endedRequests.map((one) => one.weid);
  }

  private findRequest = ({ weid }: Person, { id, isOpen }: RequestedShift) =>
    this.requests.find((one) => one.weid === weid && one.id === id && one.isOpen === isOpen);
  hasRequested = (person: Person, shift: RequestedShift): boolean =>
    this.findRequest(person, shift) !== undefined;
  requestShift(person: Person, { id, isOpen }: RequestedShift, note = ''): void {
    if (this.hasRequested(person, { id, isOpen })) return;
    this.lastRequest += 1;
    this.requests.push({ requestId: this.lastRequest, weid: person.weid, id, isOpen, note });
  }
  withdrawRequest(person: Person, shift: RequestedShift): void {
    const request = this.findRequest(person, shift);
    this.requests = this.requests.filter((one) => one !== request);
  }

  /** Returns the open shifts that don't overlap the employee's own. */
  openShiftsFor(person: Person, day: Day): OpenShift[] {
    return this.openShiftsOn(day).filter((shift) => {
      const start = this.book.wallClock(shift.start);
      return !this.isBusy(person, { start, end: addMinutes(start, shiftMinutes) });
    });
  }
  /** Open shifts are only on Sundays, when most employees are off. */
  private openShiftsOn(day: Day): OpenShift[] {
    const { company, now, crew, roster } = this.book;
    if (!this.areSwapsAllowed || weekdayOf(day) !== sunday) return [];
    const shifts = crew.flatMap((person) => roster.shiftsOn(person, day));
    const takenIds = shifts.map(({ openId }) => openId);
    const starts = company.headcount > 100 ? ['06:00', '10:00', '13:00'] : ['08:00'];
    return starts
      .map((time, index) => ({
        id: dailyIdOf(index + 1, day),
        start: instantOf(day, time, company.zone),
      }))
      .filter(({ id, start }) => start > now && !takenIds.includes(id));
  }

  /**
   * Returns `undefined` if an administrator has given the shift to another employee or deleted it.
   */
  private shiftOf({ id, weid }: Pick<Offer, 'id' | 'weid'>): PlannedShift | undefined {
    const shift = this.book.roster.find(id);
    return shift?.weid === weid ? shift : undefined;
  }

  /** Returns the id of the offered shift. */
  private addSampleOffer(
    person: Person,
    from: Day,
    { isApproved = true } = {},
  ): number | undefined {
    const [shift] = this.book.roster.shiftsBetween(person, from, addDays(from, 13));
    if (shift && !this.isOffered(shift.id))
      this.offers.push({ id: shift.id, weid: person.weid, note: '', isApproved });
    return shift?.id;
  }
}

export const swapsOf = storedPerBook((book) => new SwapBook(book));
