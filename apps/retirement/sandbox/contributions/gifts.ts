import { addDays, type Day, isDay, yearOf } from '@vandrel/core/day';
import { groupBy, sortBy, sum, sumBy } from 'es-toolkit';
import { type AllocationOrder, type allocationStatuses, contributionTypes } from '../../src/shared/contribution-records';
import { bankingDayFrom, bankingDayUntil } from '../accounts/banking-days';
import { centsOf } from '../accounts/cents';
import type { Deposit } from '../accounts/deposits';
import type { Entry, Note } from '../accounts/ledger';
import type { Census } from '../census';
import type { Payrolls } from './payrolls';
import { type GiftType, type Shared, sharedAs, shareOutTo } from './shares';
import { type Period, periodFrom, sharersIn, yearFrom } from './year';

type Status = (typeof allocationStatuses)[number];
const notes = {
  profit_share: 'profitSharing',
  non_elective: 'nonElective',
  discretionary_year_end_match: 'yearEndMatch',
  forfeiture: 'forfeitureShare',
  qnec: 'qnec',
  top_heavy: 'topHeavy',
} as const satisfies Record<GiftType, Note>;
const typeOf = (note: Note) => (Object.keys(notes) as GiftType[]).find((type) => notes[type] === note);

/** What the employer gives, once it has been sent. */
export interface Gift {
  id: string;
  shared: Shared;
  achDate: Day;
  /** On this day it was worked out. */
  allocated: Day;
  /** Why it isn’t debited until somebody does something about it. */
  trouble?: Exclude<Status, 'complete' | 'processing' | 'cancelled'>;
  isCancelled?: true;
  /** Nothing of it can be changed: it is paid at once. */
  isAtOnce?: true;
  hasArrived?: boolean;
  /** A match that mends a test. */
  isMatch?: true;
}

/** Before the world began, one percent more each month: something has always come between. */
const troubles: readonly Status[] = ['processing', 'no_email_address', 'opted_out_auto_ach', 'negative_allocation', 'cancelled'];
const soonest = 2;
const latest = 90;

export class Gifts {
  private readonly own: Gift[] = [];
  private count = 0;

  constructor(
    private readonly census: Census,
    private readonly payrolls: Payrolls,
    private readonly clientId: number,
    isParent: boolean,
  ) {
    if (isParent && census.accounts.terms.given) this.begin();
  }

  private begin(): void {
    const { first } = this.census.accounts;
    for (const [at, status] of troubles.entries()) {
      const months = yearOf(first) * 12 + Number(first.slice(5, 7)) - 2 - at;
      const period = periodFrom(`${Math.floor(months / 12)}-${`${(months % 12) + 1}`.padStart(2, '0')}`, 'monthly')!;
      const order = {
        type: 'non_elective',
        inputType: 'Percentage',
        inputAmount: 1,
        inputPeriod: '',
        allocationFrequency: 'monthly',
      } as const;
      const gift = this.add(this.shareOut(order, period, 0), bankingDayFrom(addDays(first, 6)));
      if (status === 'cancelled') gift.isCancelled = true;
      else if (status !== 'processing') gift.trouble = status as Gift['trouble'];
      this.pay(gift);
    }
  }

  shareOut(order: AllocationOrder, period: Period, forfeitures = this.forfeitures): Shared {
    const { accounts } = this.census;
    const frame = { type: order.type as GiftType, period, frequency: order.allocationFrequency, clientId: this.clientId, forfeitures };
    return shareOutTo(order, sharersIn(this.census, this.payrolls, period), frame, accounts.terms.integratedFrom);
  }
  /** That nobody has been promised yet, in cents. */
  get forfeitures(): number {
    const { forfeitures, deposits } = this.census.accounts;
    const today = this.census.today();
    const onTheirWay = this.own.filter(({ isAtOnce, hasArrived }) => isAtOnce && !hasArrived);
    const promised =
      sumBy(deposits.forfeited, ({ day, cents }) => (day > today ? cents : 0)) + sumBy(onTheirWay, ({ shared }) => shared.forfeited);
    return Math.max(0, forfeitures.valueOn(today) - promised);
  }

  /** What came by itself, too. */
  get all(): Gift[] {
    return sortBy([...this.own, ...this.usual], [({ achDate }) => achDate]).toReversed();
  }
  private get usual(): Gift[] {
    const { accounts, members } = this.census;
    const given = accounts.all.flatMap((account) =>
      account.entries.flatMap((entry) => (typeOf(entry.note) && !entry.sentAs ? [{ account, entry }] : [])),
    );
    const byKind = groupBy(given, ({ entry }) => `${entry.note}-${entry.planYear}`);
    return Object.entries(byKind).map(([id, parts]): Gift => {
      const { note, planYear = 0, day }: Entry = parts[0]!.entry;
      const period = yearFrom(planYear);
      const people = members.flatMap((member) => {
        const own = parts.filter(({ account }) => account.employeeNumber === member.employeeNumber);
        const cents = sumBy(own, ({ entry }) => entry.cents);
        return cents > 0 ? [{ member, cents }] : [];
      });
      const all = sharersIn(this.census, this.payrolls, period).people;
      const sharers = { people: all.filter(({ member }) => people.some((one) => one.member === member)), missing: [] };
      const partsOf = sharers.people.map(({ member }) => people.find((one) => one.member === member)!.cents);
      const isForfeited = note === notes.forfeiture;
      const frame = { type: typeOf(note)!, period, frequency: 'annual', clientId: this.clientId } as const;
      const shared = sharedAs(partsOf, sharers, { ...frame, forfeitures: isForfeited ? sum(partsOf) : 0 });
      return { id, shared, achDate: day, allocated: day };
    });
  }
  find(id: string | undefined): Gift | undefined {
    return this.all.find((one) => one.id === id);
  }

  statusOf({ isCancelled, trouble, achDate, isAtOnce, hasArrived }: Gift): Status {
    if (isCancelled) return 'cancelled';
    if (trouble) return trouble;
    return (isAtOnce ? hasArrived : bankingDayUntil(achDate) <= this.census.today()) ? 'complete' : 'processing';
  }
  /** Until the day of the debit. */
  mayChange(gift: Gift): boolean {
    const status = this.statusOf(gift);
    return !gift.isAtOnce && status !== 'complete' && status !== 'cancelled';
  }

  send(shared: Shared): Gift {
    const gift = this.add(shared, this.nextDay);
    this.pay(gift);
    return gift;
  }
  /** Is in the accounts once `arrive` is called. */
  sendAtOnce(shared: Shared, isMatch?: true): { gift: Gift; arrive(): void } {
    const gift = this.add(shared, this.census.today());
    gift.isAtOnce = true;
    gift.isMatch = isMatch;
    const arrive = () => {
      gift.hasArrived = true;
      this.pay(gift);
    };
    return { gift, arrive };
  }
  /** What speaks against the change. */
  change(gift: Gift, { achDate, isCancelled }: { achDate?: unknown; isCancelled?: unknown }): string | undefined {
    if (isCancelled === true) gift.isCancelled = true;
    else {
      const isPossible = typeof achDate === 'string' && isDay(achDate) && bankingDayFrom(achDate) === achDate;
      if (!isPossible || achDate < this.nextDay || achDate > addDays(this.census.today(), latest)) return 'achDate.Invalid';
      if (gift.trouble === 'negative_allocation') return 'achDate.NotAllowed';
      gift.achDate = achDate;
      gift.trouble = gift.isCancelled = undefined;
    }
    this.pay(gift);
    return undefined;
  }
  private get nextDay(): Day {
    return bankingDayFrom(addDays(this.census.today(), soonest));
  }

  private add(shared: Shared, achDate: Day): Gift {
    this.count += 1;
    const gift: Gift = { id: `C${this.clientId}-${this.count}`, shared, achDate, allocated: this.census.today() };
    this.own.push(gift);
    return gift;
  }
  private pay({ id, shared, achDate, isCancelled, trouble, isMatch }: Gift): void {
    const { deposits } = this.census.accounts;
    if (isCancelled || trouble) {
      deposits.set(id, undefined);
      return;
    }
    const note = notes[shared.type];
    const planYear = yearOf(shared.period[1]);
    const source = isMatch || shared.type === contributionTypes.discretionary_year_end_match ? 'employerMatch' : 'profitSharing';
    const movement = { day: achDate, activity: 'CONTRIBUTIONS', note, planYear, sentAs: id, source } as const;
    const depositOf = (cents: number): Deposit[] => (cents > 0 ? [{ ...movement, cents }] : []);
    deposits.set(id, {
      deposits: new Map(shared.rows.map(({ empNbr, empTotalAllocAmt }) => [empNbr, depositOf(centsOf(empTotalAllocAmt))])),
      gift: { note, planYear },
      forfeited: { day: achDate, cents: shared.forfeited },
    });
  }
}
