import { type Day, today } from '@vandrel/core/day';
import type { EditForm } from '@vandrel/framework/edit-form';
import { logAndSwallow } from '@vandrel/framework/errors';
import { Filters } from '@vandrel/framework/filters';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import type { AdminShift, AdminTimeCard } from '@vandrel/time/admin-time-card';
import { endOf, startOf } from '@vandrel/time/clock';
import type { TimeCardEmployee } from '@vandrel/time/operations';
import { payPeriodOn, type ShownPeriod } from '@vandrel/time/pay-periods';
import { peopleWithId, type TimePerson, type UserId } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import { delay } from 'es-toolkit';
import { reaction, runInAction } from 'mobx';
import { cardPersonMatcher, type DetailsFilters, type DetailsFilterValues, detailsFilters } from './details-filters';
import type { EntryFields } from './entry/entry';
import { readCard } from './read-card';

/** Of the time card: its entries, what was planned beside them, or what it comes to. And what belongs to the same days. */
export type DetailsView = 'entries' | 'schedule' | 'totals' | 'points' | 'adjustments';

/** Somebody enters something for a day: a new entry, or another one than there is. */
export interface EntryEditing {
  day: Day;
  /** As it was when they began. */
  entry?: AdminShift;
  /** What they have pressed, and want to change first. */
  punch?: 'in' | 'out';
  /** What they type stays also when the card is read anew, and the entry stands elsewhere in it. */
  form?: EditForm<EntryFields>;
}

/** With what the card of somebody opens, and is found again: the browser keeps it by these names. */
export interface DetailsStart {
  period: ShownPeriod;
  /** Left out, the first one. */
  person?: TimePerson;
  filters?: Partial<DetailsFilterValues>;
  /** Of those whom the filters leave, only these. */
  only?: readonly UserId[];
  /** From the last name to the first. */
  isDescending?: boolean;
  /** Left out, its entries. */
  view?: DetailsView;
  /** Somebody has turned to other days than they came with. */
  hasTurned?: boolean;
}

export interface DetailsHost {
  account: TimeAccount;
  /** Rejects when somebody stays with what they have not saved. */
  askToLeave(): Promise<unknown>;
  /** Told of each step, and of the first card. */
  onNavigate?(left: DetailsStart): void;
  /** Something was saved after somebody had gone back. */
  onLateChange?(): void;
  /** Runs what is read, and follows how long it takes. */
  measure?<T>(what: 'people' | 'card', read: (step?: MeasuredStep) => Promise<T>): Promise<T>;
  /** Of the person and the days that it opens with, where it is on its way already. Without an answer it is asked for here. */
  firstCard?: Promise<AdminTimeCard | undefined>;
}

/** Whoever takes several steps at once wants to see where they end. In milliseconds. */
const pause = 150;

/** Whoever looks at the present period wants to see it of others, too, however long theirs is. */
function dayOf({ from, to }: ShownPeriod): Day {
  const now = today();
  return from <= now && now <= to ? now : from;
}

/** The time card of one person after another: whose, of which days, and what is entered. */
export class TimeCardDetails {
  readonly filters: Filters<DetailsFilters>;
  readonly people = new Load((period: ShownPeriod, filter: number) => this.readPeople(period, filter));
  /** None where the company’s service does not tell it. */
  readonly card = new Load((id: UserId, period: ShownPeriod) => this.readCard(id, period));
  period: ShownPeriod;
  person: TimePerson | undefined;
  view: DetailsView;
  /** On a phone: the one that is open. */
  day: Day | undefined = undefined;
  editing: EntryEditing | undefined = undefined;
  /** How many entries somebody has begun to edit: each has an editor of its own, also on the same day. */
  editCount = 0;
  /** Those whom somebody has looked for by something that no filter here tells. */
  onlyUserIds: ReadonlySet<UserId> | undefined;
  private hasTurned: boolean;
  /** Each person's pay period is the one that holds this day. */
  private turnedTo: Day;
  /** Whose pay periods these are. Left out, they may still be the company’s. */
  private paidAs: UserId | undefined = undefined;
  private readonly sign: 1 | -1;
  private lastAsked = 0;
  private asked = 0;
  private hasEnded = false;

  constructor(
    private readonly host: DetailsHost,
    { period, person, filters, only, isDescending, view = 'entries', hasTurned = false }: DetailsStart,
  ) {
    this.period = period;
    this.person = person;
    this.view = view;
    this.onlyUserIds = only && new Set(only);
    this.hasTurned = hasTurned;
    this.turnedTo = dayOf(period);
    this.sign = isDescending ? -1 : 1;
    this.filters = new Filters(detailsFilters(() => this.period));
    this.filters.start();
    this.filters.edit(filters ?? {});
    this.filters.apply();
    observed(this);
  }

  connect() {
    this.hasEnded = false;
    const people = () => void this.people.run(this.period, this.customFilter);
    people();
    if (this.person) {
      this.follow();
      this.note();
    }
    return [
      reaction(() => [this.period, this.customFilter] as const, people),
      reaction(() => [this.filters.applied, this.onlyUserIds], this.note),
      // By a link there is nobody yet.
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

  // ---- whose

  get everybody(): readonly TimeCardEmployee[] {
    const { compare } = new Intl.Collator();
    const order = (one: TimeCardEmployee, other: TimeCardEmployee) =>
      compare(one.LastName ?? '', other.LastName ?? '') || compare(one.FirstName ?? '', other.FirstName ?? '') || one.UserID - other.UserID;
    return (this.people.value ?? []).toSorted((one, other) => this.sign * order(one, other));
  }
  /** Whom the filters let through. */
  get filteredPeople(): readonly TimeCardEmployee[] {
    return this.everybody.filter(this.isListed);
  }
  private get isListed(): (one: TimeCardEmployee) => boolean {
    const { onlyUserIds } = this;
    const isMeant = cardPersonMatcher(this.filters.applied);
    return onlyUserIds ? (one) => onlyUserIds.has(one.UserID) && isMeant(one) : isMeant;
  }
  /**
   * Through whom somebody steps: where nobody is left, through all. Whose card is open keeps their place, also once it was mended: from
   * there it goes on to the next.
   */
  get peopleToStepThrough(): readonly TimeCardEmployee[] {
    if (this.filteredPeople.length === 0) return this.everybody;
    return this.everybody.filter((one) => this.isListed(one) || one.UserID === this.person?.UserID);
  }
  /** -1 for somebody whom the service does not list. */
  get currentIndex(): number {
    return this.peopleToStepThrough.findIndex(({ UserID }) => UserID === this.person?.UserID);
  }

  select(person: TimePerson): Promise<boolean> {
    return person.UserID === this.person?.UserID ? Promise.resolve(true) : this.leave(() => this.show({ person }));
  }
  async step(by: -1 | 1): Promise<boolean> {
    return this.leave(() => {
      // Counted from where somebody is once they have answered.
      const next = this.peopleToStepThrough[this.currentIndex < 0 ? 0 : this.currentIndex + by];
      if (next) this.show({ person: next });
    });
  }

  /** For people by their name or number. */
  searchPeople(search: string): void {
    this.filters.edit({ search });
    this.filters.apply('search');
  }
  clearOnlyUserIds(): void {
    this.onlyUserIds = undefined;
  }

  // ---- what of it

  turnTo(period: ShownPeriod): Promise<boolean> {
    return this.leave(() => {
      this.hasTurned = true;
      this.turnedTo = dayOf(period);
      this.show({ period });
    });
  }
  turnView(view: DetailsView): Promise<boolean> {
    return this.leave(() => {
      this.view = view;
    });
  }
  open(day: Day | undefined): Promise<boolean> {
    return this.leave(() => {
      this.day = day;
    });
  }

  // ---- what is entered

  /** One at a time: whoever begins another one is asked about the first. */
  edit(editing: EntryEditing): Promise<boolean> {
    return this.leave(() => {
      this.editing = editing;
      this.editCount += 1;
    });
  }
  /** Whoever wants to do something else gives up what they are entering, or stays. */
  askToLeave(): Promise<boolean> {
    return this.leave(() => undefined);
  }
  /** Without a question: it is saved, or given up. */
  endEditing(): void {
    this.editing = undefined;
  }

  /** Something was saved: hours, approvals and what the list says of the person are others now. */
  async changed(): Promise<void> {
    if (this.hasEnded) return this.host.onLateChange?.();
    await Promise.all([this.card.again(), this.people.again()]);
  }

  private get customFilter(): number {
    return Number(this.filters.applied.custom[0]?.id ?? 0);
  }

  private async leave(go: () => void): Promise<boolean> {
    try {
      await this.host.askToLeave();
    } catch {
      return false;
    }
    const { editing } = this;
    runInAction(() => {
      this.editing = undefined;
      go();
    });
    // Not before: the card would be drawn anew around the editor, and why it was not saved would be gone.
    if (editing?.form?.known.isInDoubt) void this.changed();
    return true;
  }

  private show({ person = this.person, period = this.period }: { person?: TimePerson; period?: ShownPeriod }) {
    this.person = person;
    this.period = period;
    this.day = undefined;
    this.follow();
    this.note();
  }

  private note() {
    const { person, period, filters, onlyUserIds, hasTurned } = this;
    this.host.onNavigate?.({
      person,
      period,
      filters: filters.applied,
      only: onlyUserIds && [...onlyUserIds],
      isDescending: this.sign < 0,
      hasTurned,
    });
  }

  private follow() {
    if (this.person) void this.card.run(this.person.UserID, this.period);
  }

  private async readPeople({ from, to }: ShownPeriod, filterID: number) {
    const asked = { fromDate: startOf(from), toDate: endOf(to), filterID };
    const { account } = this.host;
    const read = (step?: MeasuredStep) => account.call('ADMIN.TIMETRACK.USERINFO.GET_EMPLOYEE_LIST', asked, step);
    // Somebody’s card is there without the others.
    return peopleWithId((await this.measure('people', read).catch(undefinedIfMissing))?.Employees);
  }

  private async readCard(UserID: UserId, period: ShownPeriod): Promise<AdminTimeCard | undefined> {
    this.asked += 1;
    const { asked, lastAsked } = this;
    this.lastAsked = Date.now();
    if (this.lastAsked - lastAsked < 2 * pause) await delay(pause);
    // Another one is wanted by now, and this answer would count no more.
    if (asked !== this.asked) return undefined;
    const first = async () => (asked === 1 ? this.host.firstCard : undefined);
    const read = () => this.measure('card', (step) => readCard(this.host.account, UserID, period, step)).catch(undefinedIfMissing);
    const [card, own] = await Promise.all([first().then((found) => found ?? read()), this.ownPeriod(UserID, period)]);
    if (asked === this.asked && !this.hasEnded) this.fit(UserID, own);
    return card;
  }

  private fit(UserID: UserId, own: ShownPeriod | undefined) {
    this.paidAs = UserID;
    if (own && !this.editing) this.show({ period: own });
  }

  /** Where somebody is paid by other pay periods than these. */
  private async ownPeriod(UserID: UserId, { from, to, selection }: ShownPeriod): Promise<ShownPeriod | undefined> {
    if (selection !== 'PayPeriod' || this.paidAs === UserID) return undefined;
    const own = await payPeriodOn(this.turnedTo, this.host.account, UserID).catch(logAndSwallow('Somebody’s own pay period is not known.'));
    return own?.from === from && own.to === to ? undefined : own;
  }

  private measure<T>(what: 'people' | 'card', read: (step?: MeasuredStep) => Promise<T>): Promise<T> {
    return this.host.measure?.(what, read) ?? read();
  }
}
