import { addDays, type Day, isDay, yearOf } from '@vandrel/core/day';
import { lightFormat, parseISO, subMonths } from 'date-fns';
import { groupBy, sortBy, sum, sumBy } from 'es-toolkit';
import {
  type AllocationOrder,
  type allocationStatuses,
  contributionTypes,
} from '../../src/shared/contribution-records';
import { bankingDayOnOrAfter, bankingDayOnOrBefore } from '../accounts/banking-days';
import { centsOf } from '../accounts/cents';
import type { Deposit } from '../accounts/deposits';
import type { LedgerEntry, MovementKind } from '../accounts/ledger';
import type { Census } from '../census';
import type { Member } from '../member';
import type { Payrolls } from './payrolls';
import {
  type EmployerContributionType,
  type SharedAmount,
  sharedAmountOf,
  shareOutOrder,
} from './shares';
import { eligibleMembersIn, type Period, periodFrom, periodOfYear } from './year';

type Status = (typeof allocationStatuses)[number];
const kinds = {
  profit_share: 'profitSharing',
  non_elective: 'nonElective',
  discretionary_year_end_match: 'yearEndMatch',
  forfeiture: 'forfeitureShare',
  qnec: 'qnec',
  top_heavy: 'topHeavy',
} as const satisfies Record<EmployerContributionType, MovementKind>;
const typeOf = (kind: MovementKind) =>
  (Object.keys(kinds) as EmployerContributionType[]).find((type) => kinds[type] === kind);

export interface KeptContribution {
  id: string;
  shared: SharedAmount;
  achDate: Day;
  /** The day on which it was calculated. */
  allocated: Day;
  /** The problem that prevents the debit until it is solved. */
  problemStatus?: Exclude<Status, 'complete' | 'processing' | 'cancelled'>;
  isCancelled?: true;
  /** The contribution is paid immediately, so it can't be changed. */
  isPaidAtOnce?: true;
  hasArrived?: boolean;
  isMatch?: true;
}

/**
 * The statuses of earlier contributions. There was one for each month before the sandbox started,
 * and none was completed by then.
 */
const earlierStatuses: readonly Status[] = [
  'processing',
  'no_email_address',
  'opted_out_auto_ach',
  'negative_allocation',
  'cancelled',
];
/** The first and last day on which a debit is possible, in days from today. */
const minDaysAhead = 2;
const maxDaysAhead = 90;

export class EmployerContributions {
  private readonly sentContributions: KeptContribution[] = [];
  private count = 0;

  constructor(
    private readonly census: Census,
    private readonly payrolls: Payrolls,
    private readonly clientId: number,
    isParent: boolean,
  ) {
    if (isParent && census.accounts.terms.earlierContributions) this.addEarlierContributions();
  }

  private addEarlierContributions(): void {
    const { worldStart } = this.census.accounts;
    for (const [index, status] of earlierStatuses.entries()) {
      const month = lightFormat(subMonths(parseISO(worldStart), index + 1), 'yyyy-MM');
      const period = periodFrom(month, 'monthly')!;
      const order = {
        type: 'non_elective',
        inputType: 'Percentage',
        inputAmount: 1,
        inputPeriod: '',
        allocationFrequency: 'monthly',
      } as const;
      const contribution = this.add(
        this.shareOut(order, period, 0),
        bankingDayOnOrAfter(addDays(worldStart, 6)),
      );
      if (status === 'cancelled') contribution.isCancelled = true;
      else if (status !== 'processing')
        contribution.problemStatus = status as KeptContribution['problemStatus'];
      this.pay(contribution);
    }
  }

  shareOut(order: AllocationOrder, period: Period, forfeitures = this.forfeitures): SharedAmount {
    const { accounts } = this.census;
    const frame = {
      type: order.type as EmployerContributionType,
      period,
      frequency: order.allocationFrequency,
      clientId: this.clientId,
      forfeitures,
    };
    return shareOutOrder(
      order,
      eligibleMembersIn(this.census, this.payrolls, period),
      frame,
      accounts.terms.integratedFrom,
    );
  }
  /** The forfeitures that aren't reserved for other contributions, in cents. */
  get forfeitures(): number {
    const { forfeitures, deposits } = this.census.accounts;
    const today = this.census.today();
    const notArrived = this.sentContributions.filter(
      ({ isPaidAtOnce, hasArrived }) => isPaidAtOnce && !hasArrived,
    );
    const reserved =
      sumBy(deposits.forfeited, ({ day, cents }) => (day > today ? cents : 0)) +
      sumBy(notArrived, ({ shared }) => shared.forfeited);
    return Math.max(0, forfeitures.valueOn(today) - reserved);
  }

  /** All contributions, including the automatic ones. The latest comes first. */
  get allContributions(): KeptContribution[] {
    return sortBy(
      [...this.sentContributions, ...this.automaticContributions],
      [({ achDate }) => achDate],
    ).toReversed();
  }
  private get automaticContributions(): KeptContribution[] {
    const { accounts } = this.census;
    const automaticEntries = accounts.allAccounts
      .flatMap((account) => account.entries.map((entry) => ({ account, entry })))
      .filter(({ entry }) => typeOf(entry.kind) && !entry.confirmationNumber);
    const byKind = groupBy(automaticEntries, ({ entry }) => `${entry.kind}-${entry.planYear}`);
    return Object.entries(byKind).map(([id, entries]): KeptContribution => {
      const { kind, planYear = 0, day }: LedgerEntry = entries[0]!.entry;
      const period = periodOfYear(planYear);
      const centsOfMember = ({ employeeNumber }: Member) =>
        sumBy(entries, ({ account, entry }) =>
          account.employeeNumber === employeeNumber ? entry.cents : 0,
        );
      const people = eligibleMembersIn(this.census, this.payrolls, period).people.filter(
        ({ member }) => centsOfMember(member) > 0,
      );
      const parts = people.map(({ member }) => centsOfMember(member));
      const isForfeited = kind === kinds.forfeiture;
      const frame = {
        type: typeOf(kind)!,
        period,
        frequency: 'annual',
        clientId: this.clientId,
      } as const;
      const shared = sharedAmountOf(
        parts,
        { people, missing: [] },
        {
          ...frame,
          forfeitures: isForfeited ? sum(parts) : 0,
        },
      );
      return { id, shared, achDate: day, allocated: day };
    });
  }
  find(id: string | undefined): KeptContribution | undefined {
    return this.allContributions.find((one) => one.id === id);
  }

  statusOf({
    isCancelled,
    problemStatus,
    achDate,
    isPaidAtOnce,
    hasArrived,
  }: KeptContribution): Status {
    if (isCancelled) return 'cancelled';
    if (problemStatus) return problemStatus;
    const isComplete = isPaidAtOnce
      ? hasArrived
      : bankingDayOnOrBefore(achDate) <= this.census.today();
    return isComplete ? 'complete' : 'processing';
  }
  /** True if the contribution can still be changed, which is until the debit. */
  mayChange(contribution: KeptContribution): boolean {
    const status = this.statusOf(contribution);
    return !contribution.isPaidAtOnce && status !== 'complete' && status !== 'cancelled';
  }

  send(shared: SharedAmount): KeptContribution {
    const contribution = this.add(shared, this.nextDay);
    this.pay(contribution);
    return contribution;
  }
  /**
   * Sends a contribution that is paid immediately. The money reaches the accounts when `arrive` is
   * called.
   */
  sendAtOnce(
    shared: SharedAmount,
    { isMatch }: Pick<KeptContribution, 'isMatch'> = {},
  ): { contribution: KeptContribution; arrive(): void } {
    const contribution = this.add(shared, this.census.today());
    contribution.isPaidAtOnce = true;
    contribution.isMatch = isMatch;
    const arrive = () => {
      contribution.hasArrived = true;
      this.pay(contribution);
    };
    return { contribution, arrive };
  }
  /** Changes or cancels a contribution. Returns an error code if that isn't possible. */
  change(
    contribution: KeptContribution,
    { achDate, isCancelled }: { achDate?: unknown; isCancelled?: unknown },
  ): string | undefined {
    if (isCancelled === true) contribution.isCancelled = true;
    else {
      const isBankingDay =
        typeof achDate === 'string' && isDay(achDate) && bankingDayOnOrAfter(achDate) === achDate;
      if (
        !isBankingDay ||
        achDate < this.nextDay ||
        achDate > addDays(this.census.today(), maxDaysAhead)
      )
        return 'achDate.Invalid';
      if (contribution.problemStatus === 'negative_allocation') return 'achDate.NotAllowed';
      contribution.achDate = achDate;
      contribution.problemStatus = undefined;
      contribution.isCancelled = undefined;
    }
    this.pay(contribution);
    return undefined;
  }
  private get nextDay(): Day {
    return bankingDayOnOrAfter(addDays(this.census.today(), minDaysAhead));
  }

  private add(shared: SharedAmount, achDate: Day): KeptContribution {
    this.count += 1;
    const contribution: KeptContribution = {
      id: `C${this.clientId}-${this.count}`,
      shared,
      achDate,
      allocated: this.census.today(),
    };
    this.sentContributions.push(contribution);
    return contribution;
  }
  private pay({
    id,
    shared,
    achDate,
    isCancelled,
    problemStatus,
    isMatch,
  }: KeptContribution): void {
    const { deposits } = this.census.accounts;
    if (isCancelled || problemStatus) {
      deposits.set(id, undefined);
      return;
    }
    const kind = kinds[shared.type];
    const planYear = yearOf(shared.period[1]);
    const source =
      isMatch || shared.type === contributionTypes.discretionary_year_end_match
        ? 'employerMatch'
        : 'profitSharing';
    const movement = {
      day: achDate,
      activity: 'CONTRIBUTIONS',
      kind,
      planYear,
      confirmationNumber: id,
      source,
    } as const;
    const depositOf = (cents: number): Deposit[] => (cents > 0 ? [{ ...movement, cents }] : []);
    deposits.set(id, {
      deposits: new Map(
        shared.rows.map(({ empNbr, empTotalAllocAmt }) => [
          empNbr,
          depositOf(centsOf(empTotalAllocAmt)),
        ]),
      ),
      employerContribution: { kind, planYear },
      forfeited: { day: achDate, cents: shared.forfeited },
    });
  }
}
