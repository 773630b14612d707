import { type Day, today } from '@vandrel/core/day';
import type { EditForm } from '@vandrel/framework/edit-form';
import { logAndSwallow } from '@vandrel/framework/errors';
import { Filters } from '@vandrel/framework/filters';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import type { AdminShift, AdminTimeCard } from '@vandrel/time/admin-time-card';
import { dayEndWallClock, dayStartWallClock } from '@vandrel/time/clock';
import type { TimeCardEmployee } from '@vandrel/time/operations';
import { loadPayPeriodOn, type ShownPeriod } from '@vandrel/time/pay-periods';
import { type TimePerson, type UserId, withoutPeopleLackingId } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import { delay } from 'es-toolkit';
import { reaction, runInAction } from 'mobx';
import {
  cardPersonMatcher,
  type DetailsFilters,
  type DetailsFilterValues,
  detailsFilters,
} from './details-filters';
import type { EntryFields } from './entry/entry';
import { readCard } from './read-card';

/**
 * The views of a time card. The first three show its entries, the planned schedule and the totals.
 * The last two show other records of the same days.
 */
export type DetailsView = 'entries' | 'schedule' | 'totals' | 'points' | 'adjustments';

export interface EntryEditing {
  day: Day;
  /** The entry as it was when editing began. Missing for a new entry. */
  entry?: AdminShift;
  /** The punch that the user clicked. Its field gets the focus. */
  punch?: 'in' | 'out';
  /**
   * The form. It keeps the user's input when the card is loaded again and the entry moves to
   * another row.
   */
  form?: EditForm<EntryFields>;
}

/**
 * The state with which a time card opens. The browser stores it under these names, so they can't
 * change.
 */
export interface DetailsStart {
  period: ShownPeriod;
  /** Defaults to the first employee. */
  person?: TimePerson;
  filters?: Partial<DetailsFilterValues>;
  /** Limits the filtered employees to these. */
  only?: readonly UserId[];
  /** Sorts the last names from Z to A. */
  isDescending?: boolean;
  /** Defaults to the entries. */
  view?: DetailsView;
  /** True if the user has moved to other days than those that the screen opened with. */
  hasTurned?: boolean;
}

export interface DetailsHost {
  account: TimeAccount;
  /** Rejects if the user stays to keep unsaved changes. */
  askToLeave(): Promise<unknown>;
  /** Called for the first card, and each time the user moves to another card. */
  onNavigate?(state: DetailsStart): void;
  /** Called when a change is saved after the user has left the screen. */
  onLateChange?(): void;
  measure?<T>(what: 'people' | 'card', read: (step?: MeasuredStep) => Promise<T>): Promise<T>;
  /**
   * The first card, if its request is already running. If it resolves to undefined, the card is
   * requested again here.
   */
  firstCard?: Promise<AdminTimeCard | undefined>;
}

/**
 * In milliseconds. A user who clicks "next" several times only needs the last card, so the request
 * waits this long.
 */
const cardRequestDelay = 150;

/**
 * Returns the day whose pay period is shown for the next employee. If the current period is shown,
 * it is today, because pay periods can differ in length.
 */
function payPeriodDayOf({ from, to }: ShownPeriod): Day {
  const now = today();
  return from <= now && now <= to ? now : from;
}

/**
 * Steps through the time cards of several employees. It knows the employee, the days and the entry
 * that is being edited.
 */
export class TimeCardDetails {
  readonly filters: Filters<DetailsFilters>;
  readonly people = new Load((period: ShownPeriod, filter: number) =>
    this.readPeople(period, filter),
  );
  /** Undefined if the company's service doesn't send whole cards. */
  readonly card = new Load((id: UserId, period: ShownPeriod) => this.readCard(id, period));
  period: ShownPeriod;
  person: TimePerson | undefined;
  view: DetailsView;
  /** The open day, on phones only. */
  day: Day | undefined = undefined;
  editing: EntryEditing | undefined = undefined;
  /** Counts the edits that were started. Each gets its own editor, even on the same day. */
  editCount = 0;
  /** The employees found by a search that the filters here can't express. */
  onlyUserIds: ReadonlySet<UserId> | undefined;
  private hasTurned: boolean;
  /** Each employee's pay period is the one that contains this day. */
  private payPeriodDay: Day;
  /**
   * The employee whose pay periods are shown. While undefined, they may be those of the company.
   */
  private payPeriodsUserId: UserId | undefined = undefined;
  private readonly isDescending: boolean;
  private cardRequestCount = 0;
  private lastCardRequestAt = 0;
  private hasEnded = false;

  constructor(
    private readonly host: DetailsHost,
    {
      period,
      person,
      filters,
      only,
      isDescending = false,
      view = 'entries',
      hasTurned = false,
    }: DetailsStart,
  ) {
    this.period = period;
    this.person = person;
    this.view = view;
    this.onlyUserIds = only && new Set(only);
    this.hasTurned = hasTurned;
    this.payPeriodDay = payPeriodDayOf(period);
    this.isDescending = isDescending;
    this.filters = new Filters(detailsFilters(() => this.period));
    this.filters.start();
    this.filters.edit(filters ?? {});
    this.filters.apply();
    observed(this);
  }

  connect() {
    this.hasEnded = false;
    const loadPeople = () => void this.people.clearAndLoad(this.period, this.customFilter);
    loadPeople();
    if (this.person) {
      this.loadCard();
      this.reportState();
    }
    return [
      reaction(() => [this.period, this.customFilter] as const, loadPeople),
      reaction(() => [this.filters.applied, this.onlyUserIds], this.reportState),
      // If the screen was opened by a link, no employee is chosen yet.
      reaction(
        () => this.person === undefined && (this.filteredPeople[0] ?? this.everybody[0]),
        (first) => first && this.show({ person: first }),
      ),
      this.people.end,
      this.card.end,
      () => {
        this.hasEnded = true;
      },
    ];
  }

  // ---- the employees

  get everybody(): readonly TimeCardEmployee[] {
    const { compare } = new Intl.Collator();
    const order = (one: TimeCardEmployee, other: TimeCardEmployee) =>
      compare(one.LastName ?? '', other.LastName ?? '') ||
      compare(one.FirstName ?? '', other.FirstName ?? '') ||
      one.UserID - other.UserID;
    const people = this.people.value ?? [];
    return people.toSorted((one, other) =>
      this.isDescending ? order(other, one) : order(one, other),
    );
  }
  get filteredPeople(): readonly TimeCardEmployee[] {
    return this.everybody.filter(this.isListed);
  }
  private get isListed(): (one: TimeCardEmployee) => boolean {
    const { onlyUserIds } = this;
    const matchesFilters = cardPersonMatcher(this.filters.applied);
    return onlyUserIds
      ? (one) => onlyUserIds.has(one.UserID) && matchesFilters(one)
      : matchesFilters;
  }
  /**
   * The employees that the user steps through, or all employees if the filters match none. The
   * current employee stays in the list even if a correction means that they no longer match.
   */
  get peopleToStepThrough(): readonly TimeCardEmployee[] {
    if (this.filteredPeople.length === 0) return this.everybody;
    return this.everybody.filter((one) => this.isListed(one) || one.UserID === this.person?.UserID);
  }
  /** -1 if the service doesn't list the employee. */
  get currentIndex(): number {
    return this.peopleToStepThrough.findIndex(({ UserID }) => UserID === this.person?.UserID);
  }

  async select(person: TimePerson): Promise<boolean> {
    if (person.UserID === this.person?.UserID) return true;
    return this.leaveEditorThen(() => this.show({ person }));
  }
  async step(by: -1 | 1): Promise<boolean> {
    return this.leaveEditorThen(() => {
      // The position is read after the user has answered, because it can have changed.
      const nextIndex = this.currentIndex < 0 ? 0 : this.currentIndex + by;
      const nextPerson = this.peopleToStepThrough[nextIndex];
      if (nextPerson) this.show({ person: nextPerson });
    });
  }

  searchPeople(search: string): void {
    this.filters.edit({ search });
    this.filters.apply('search');
  }
  clearOnlyUserIds(): void {
    this.onlyUserIds = undefined;
  }

  // ---- the days and the view

  turnTo(period: ShownPeriod): Promise<boolean> {
    return this.leaveEditorThen(() => {
      this.hasTurned = true;
      this.payPeriodDay = payPeriodDayOf(period);
      this.show({ period });
    });
  }
  turnView(view: DetailsView): Promise<boolean> {
    return this.leaveEditorThen(() => {
      this.view = view;
    });
  }
  openDay(day: Day): Promise<boolean> {
    return this.leaveEditorThen(() => {
      this.day = day;
    });
  }
  closeDay(): Promise<boolean> {
    return this.leaveEditorThen(() => {
      this.day = undefined;
    });
  }

  // ---- the edited entry

  /**
   * Only one entry can be edited at a time. If another one has unsaved changes, the user is asked
   * first.
   */
  edit(editing: EntryEditing): Promise<boolean> {
    return this.leaveEditorThen(() => {
      this.editing = editing;
      this.editCount += 1;
    });
  }
  /** Asks the user whether to discard the entry that they are editing. */
  askToLeave(): Promise<boolean> {
    return this.leaveEditorThen(() => undefined);
  }
  /** Closes the editor without asking, because the entry is saved or discarded. */
  endEditing(): void {
    this.editing = undefined;
  }

  /** Loads the card and the employees again after a change. */
  async reloadAfterChange(): Promise<void> {
    if (this.hasEnded) return this.host.onLateChange?.();
    await Promise.all([this.card.reload(), this.people.reload()]);
  }

  private get customFilter(): number {
    return Number(this.filters.applied.custom[0]?.id ?? 0);
  }

  /**
   * Asks about unsaved changes, closes the editor and calls `proceed`. Returns false if the user
   * stays.
   */
  private async leaveEditorThen(proceed: () => void): Promise<boolean> {
    try {
      await this.host.askToLeave();
    } catch {
      return false;
    }
    const { editing } = this;
    runInAction(() => {
      this.editing = undefined;
      proceed();
    });
    // The card is loaded again only now. Earlier, the editor would be drawn again and lose its
    // error message.
    if (editing?.form?.knownRecord.isInDoubt) void this.reloadAfterChange();
    return true;
  }

  private show({
    person = this.person,
    period = this.period,
  }: {
    person?: TimePerson;
    period?: ShownPeriod;
  }) {
    this.person = person;
    this.period = period;
    this.day = undefined;
    this.loadCard();
    this.reportState();
  }

  private reportState() {
    const { person, period, filters, onlyUserIds, isDescending, hasTurned } = this;
    this.host.onNavigate?.({
      person,
      period,
      filters: filters.applied,
      only: onlyUserIds && [...onlyUserIds],
      isDescending,
      hasTurned,
    });
  }

  private loadCard() {
    if (this.person) void this.card.clearAndLoad(this.person.UserID, this.period);
  }

  private async readPeople({ from, to }: ShownPeriod, filterID: number) {
    const request = { fromDate: dayStartWallClock(from), toDate: dayEndWallClock(to), filterID };
    const { account } = this.host;
    const read = (step?: MeasuredStep) =>
      account.call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', request, step);
    // The card can be shown even if the list of employees is missing.
    const answer = await this.measure('people', read).catch(undefinedIfMissing);
    return withoutPeopleLackingId(answer?.Employees);
  }

  private async readCard(UserID: UserId, period: ShownPeriod): Promise<AdminTimeCard | undefined> {
    this.cardRequestCount += 1;
    const requestNumber = this.cardRequestCount;
    const isLatest = () => requestNumber === this.cardRequestCount;
    const now = Date.now();
    const isSoonAfterAnother = now - this.lastCardRequestAt < 2 * cardRequestDelay;
    this.lastCardRequestAt = now;
    if (isSoonAfterAnother) await delay(cardRequestDelay);
    // The user has already moved on, so this response is not needed.
    if (!isLatest()) return undefined;
    const read = async () => {
      const firstCard = requestNumber === 1 ? await this.host.firstCard : undefined;
      if (firstCard) return firstCard;
      return this.measure('card', (step) =>
        readCard(this.host.account, UserID, period, step),
      ).catch(undefinedIfMissing);
    };
    const [card, ownPeriod] = await Promise.all([read(), this.readOwnPeriod(UserID, period)]);
    if (isLatest() && !this.hasEnded) this.showOwnPeriod(UserID, ownPeriod);
    return card;
  }

  private showOwnPeriod(UserID: UserId, ownPeriod: ShownPeriod | undefined) {
    this.payPeriodsUserId = UserID;
    if (ownPeriod && !this.editing) this.show({ period: ownPeriod });
  }

  /** Returns the employee's own pay period, if it differs from the shown one. */
  private async readOwnPeriod(
    UserID: UserId,
    { from, to, selection }: ShownPeriod,
  ): Promise<ShownPeriod | undefined> {
    if (selection !== 'PayPeriod' || this.payPeriodsUserId === UserID) return undefined;
    const ownPeriod = await loadPayPeriodOn(this.payPeriodDay, this.host.account, UserID).catch(
      logAndSwallow('The employee’s own pay period is not known.'),
    );
    return ownPeriod?.from === from && ownPeriod.to === to ? undefined : ownPeriod;
  }

  private measure<T>(
    what: 'people' | 'card',
    read: (step?: MeasuredStep) => Promise<T>,
  ): Promise<T> {
    return this.host.measure?.(what, read) ?? read();
  }
}
