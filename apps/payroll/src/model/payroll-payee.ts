import { lastNameFirst, standardFormatName } from '@vandrel/core/person-name';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { DataError } from '@vandrel/framework/errors';
import { isHidden } from '@vandrel/framework/rights';
import { bigDecimalOf, bigDecimalOrHidden, sum } from '@vandrel/payroll/figures';
import type {
  AgencyInfo,
  CheckRecord,
  ClientPayComponent,
  PartyName,
  PayeeRecord,
  PayTypeGroup,
  TotalsRecord,
  WorkerRecord,
} from '@vandrel/payroll/records';
import { isSameCheck } from '@vandrel/payroll/saving';
import { isNil, partition } from 'es-toolkit';
import { runInAction } from 'mobx';
import { cachedGetter, ObservableRecord, observableField } from './observable-record';
import { PayrollCheck } from './payroll-check';

export interface Totals {
  /** Null if the user may not see it. Undefined if the service didn't send it. */
  amount: BigDecimal | null | undefined;
  /** Undefined if the service didn't send them, which doesn't mean zero. */
  hours: BigDecimal | undefined;
  /** The number of checks that pay something. */
  checkCount: number;
}

export function totalsOf(record: TotalsRecord | null | undefined): Totals {
  const { amount, hours, checkCount } = record ?? {};
  // Without checks the total is zero. Some services omit it then.
  if (record && checkCount === 0 && isNil(amount) && !isHidden(record, 'amount')) return zeroTotals;
  return {
    amount: bigDecimalOrHidden(amount),
    hours: bigDecimalOf(hours),
    checkCount: checkCount ?? 0,
  };
}

/** Adds the parts. Null if a part is hidden, and undefined if one is missing. */
function sumIfKnown<Part extends BigDecimal | null | undefined>(
  parts: readonly Part[],
): BigDecimal | Extract<Part, null> | undefined {
  if (parts.includes(null as Part)) return null as Extract<Part, null>;
  return parts.every((part) => part !== undefined)
    ? sum(parts as readonly BigDecimal[])
    : undefined;
}

export function addTotals(all: readonly Totals[]): Totals {
  return {
    amount: sumIfKnown(all.map((totals) => totals.amount)),
    hours: sumIfKnown(all.map((totals) => totals.hours)),
    checkCount: all.reduce((count, totals) => count + totals.checkCount, 0),
  };
}

/** True if both totals are equal. Amounts that the user may not see are ignored. */
export const isSameTotal = (one: Totals, other: Totals): boolean =>
  one.checkCount === other.checkCount &&
  isSameIfKnown(one.hours, other.hours) &&
  isSameIfKnown(one.amount, other.amount);
const isSameIfKnown = (one: Totals['amount'], other: Totals['amount']) =>
  !one || !other || one.equals(other);

/**
 * Returns the name, such as "Ruiz, Ana M", or with the first name first. Company names are
 * unchanged.
 */
export function workerName({ demographics }: WorkerRecord, isFirstNameFirst = false): string {
  const { companyName, partyName } = demographics ?? {};
  if (companyName || !partyName) return companyName ?? '';
  const { firstName, mi, lastName } = partyName;
  const initial = mi?.toUpperCase();
  return isFirstNameFirst
    ? standardFormatName(firstName, initial, lastName)
    : lastNameFirst(lastName, firstName, initial);
}

/** True if the record has everything that is needed to edit the check. */
const isComplete = ({ id, checkType, checkParameters, payComponents }: CheckRecord) =>
  Boolean(id && payComponents && checkType && (checkType.value === 'VENDOR' || checkParameters));

const groups: readonly (PayTypeGroup | null | undefined)[] = [
  'HOURLY',
  'SALARY',
  'OTHER',
  'VENDOR',
];
/** Payees in an unknown group belong to the group OTHER, so that they are still displayed. */
function groupOf({ workerPayType, agencyInfo }: PayeeRecord): PayTypeGroup {
  if (workerPayType && groups.includes(workerPayType)) return workerPayType;
  return agencyInfo ? 'VENDOR' : 'OTHER';
}

/** A worker or vendor in the pay period. Their checks are loaded when they are first displayed. */
export class PayrollPayee extends ObservableRecord {
  readonly id: string;
  readonly workerPayType: PayTypeGroup;
  readonly agencyInfo: AgencyInfo | undefined;
  @observableField worker: WorkerRecord | undefined = undefined;
  /** Undefined until they are loaded. */
  @observableField checks: readonly PayrollCheck[] | undefined = undefined;
  /** True if the approved hours have changed since they were copied to the first check. */
  @observableField isTimeCardChanged = false;
  /**
   * True if the checks pay only extras such as a bonus. Undefined if the service didn't send it, or
   * if something was saved since.
   */
  @observableField hasOnlyExtraPay: boolean | undefined = undefined;
  @observableField private savedTotals: Totals;
  /** Checks that the user added, as opposed to the offered one. */
  private readonly addedChecks = new WeakSet<PayrollCheck>();
  private name?: PartyName | { companyName: string };
  private readonly fullNames = { lastFirst: '', firstLast: '' };

  constructor(
    record: PayeeRecord,
    private readonly dirtyChecks: Set<PayrollCheck>,
    /** The most hours that the worker can have in the pay period. */
    readonly mostHours = Number.POSITIVE_INFINITY,
    readonly componentOf: (key: string) => ClientPayComponent | undefined = () => undefined,
  ) {
    super();
    this.id = record.pk;
    this.workerPayType = groupOf(record);
    this.agencyInfo = record.agencyInfo ?? undefined;
    this.savedTotals = totalsOf(record.totals);
    this.receive(record);
  }

  get isVendor(): boolean {
    return this.agencyInfo !== undefined;
  }
  get payPeriodChecks(): readonly PayrollCheck[] {
    return this.isVendor ? [] : (this.checks ?? []);
  }
  /** The checks that pay something, without those that void earlier ones. */
  get ownChecks(): readonly PayrollCheck[] | undefined {
    return this.checks?.filter((check) => !check.getIsVoid());
  }
  get vendorChecks(): readonly PayrollCheck[] {
    return this.isVendor ? (this.checks ?? []) : [];
  }
  getArrayIndexOfCheck(check: PayrollCheck): number {
    return this.checks?.indexOf(check) ?? -1;
  }

  /** Returns a company name, or the parts of a person's name. Created only once. */
  getName() {
    const { companyName, partyName } = this.worker?.demographics ?? {};
    this.name ??= companyName ? { companyName } : (partyName ?? undefined);
    return this.name;
  }
  /**
   * Returns the name, such as "Ruiz, Ana M", or with the first name first. Vendor and company names
   * are unchanged. The result is cached, because thousands of payees are sorted by it.
   */
  getFullNameV2({ isFirstNameFirst = false } = {}): string {
    const form = isFirstNameFirst ? 'firstLast' : 'lastFirst';
    this.fullNames[form] ||= this.worker
      ? workerName(this.worker, isFirstNameFirst)
      : (this.agencyInfo?.name ?? '');
    return this.fullNames[form];
  }
  getEmploymentId(): string {
    return this.worker?.employmentId ?? '';
  }
  /**
   * The name for use in sentences, such as "Luca Haas (101)". The id is needed because some workers
   * have the same name.
   */
  get nameWithId(): string {
    const id = this.getEmploymentId();
    return standardFormatName(this.getFullNameV2({ isFirstNameFirst: true }), id && `(${id})`);
  }
  /** The text that a search for vendors compares. */
  get _uiDisplaySequence(): string {
    return this.agencyInfo?.name ?? '';
  }

  /**
   * The totals of the checks with all current entries. Until the checks are loaded, these are the
   * totals from the service.
   */
  @cachedGetter get totals(): Totals {
    if (!this.checks) return this.savedTotals;
    const counted = this.checks.filter((check) => check.isCounted);
    return {
      amount: sumIfKnown(counted.map((check) => check.total)),
      hours: sum(counted.map((check) => check.totalHours)),
      checkCount: counted.filter((check) => !check.getIsVoid()).length,
    };
  }

  /** True if the payee's salary or hours aren't entered yet. */
  get isUnpaid(): boolean {
    return this.totals.checkCount === 0 || this.hasOnlyExtraPay === true;
  }

  @cachedGetter get needsAttention(): boolean {
    return this.checks?.some((check) => check.needsAttention) ?? false;
  }

  /**
   * Takes the latest copy from the service. Known checks stay the same objects, with their unsaved
   * changes.
   */
  receive({
    worker,
    totals,
    checks,
    isTimeCardChanged = false,
    hasOnlyExtraPay,
  }: PayeeRecord): void {
    runInAction(() => {
      this.isTimeCardChanged = isTimeCardChanged;
      this.hasOnlyExtraPay = hasOnlyExtraPay;
      this.worker = worker && {
        ...worker,
        // Photos are loaded separately, so the record doesn't contain them.
        workerImgGuid: worker.workerImgGuid ?? this.worker?.workerImgGuid,
      };
      this.savedTotals = totalsOf(totals);
      if (checks) this.receiveChecks(checks);
    });
  }

  /**
   * Drops the checks, because the service has changed them. They are loaded again when they are
   * next displayed.
   */
  forgetChecks(): void {
    this.checks = undefined;
  }

  addCheck(record: CheckRecord): PayrollCheck {
    const check = new PayrollCheck(record, this, this.dirtyChecks);
    this.addedChecks.add(check);
    runInAction(() => {
      const [voidingChecks, ownChecks] = partition(this.checks ?? [], (one) => one.getIsVoid());
      this.checks = [...ownChecks, check, ...voidingChecks];
    });
    return check;
  }

  /**
   * Removes a check. If no other check pays something, the checks are dropped and loaded again,
   * which adds an empty one.
   */
  removeCheck(check: PayrollCheck): void {
    runInAction(() => {
      this.checks = this.checks?.filter((other) => other !== check) ?? [];
      if (this.ownChecks!.length === 0) {
        this.savedTotals = this.totals;
        this.checks = undefined;
      }
      this.dirtyChecks.delete(check);
    });
  }

  /**
   * Matches the payee's checks with these records. The offered, empty check may have another id
   * each time. It matches a check that another user has saved since, so that nobody is paid twice.
   * It also matches the one that replaces a deleted check.
   */
  recordsOf(records: readonly CheckRecord[]): ReadonlyMap<PayrollCheck, CheckRecord> {
    const unmatchedRecords = new Set(records);
    const matches = new Map<PayrollCheck, CheckRecord>();
    for (const check of this.checks ?? []) {
      const record = records.find(({ id }) => isSameCheck(id, check.id));
      if (!record) continue;
      matches.set(check, record);
      unmatchedRecords.delete(record);
    }
    const [savedRecords, offeredRecords] = partition(
      [...unmatchedRecords],
      ({ id }) => id.entityKey !== undefined,
    );
    for (const record of [...offeredRecords, ...savedRecords]) {
      const isOffered = offeredRecords.includes(record);
      const check = this.checks?.find(
        (one) =>
          !matches.has(one) &&
          !this.addedChecks.has(one) &&
          one.checkType.value === record.checkType.value &&
          (isOffered || one.isNewCheck()),
      );
      if (check) matches.set(check, record);
    }
    return matches;
  }

  private receiveChecks(records: readonly CheckRecord[]) {
    // Incomplete checks can't be edited. The payee stays without checks, so they are loaded again.
    if (!records.every(isComplete))
      throw new DataError('A check lacks what its pay is worked out from.');
    const knownChecks = new Map(
      [...this.recordsOf(records)].map(([check, record]) => [record, check]),
    );
    const receivedChecks = records.map((record) => {
      const check = knownChecks.get(record);
      if (!check) return new PayrollCheck(record, this, this.dirtyChecks);
      if (!check.detectConflictsWith(record)) check.receive(record);
      return check;
    });
    const otherChecks = (this.checks ?? []).filter((check) => !receivedChecks.includes(check));
    const [unsavedChecks, removedChecks] = partition(
      otherChecks,
      (check) => check.isNewCheck() && check.isUIDirty(),
    );
    for (const check of removedChecks) this.dirtyChecks.delete(check);
    this.checks = [...receivedChecks, ...unsavedChecks];
  }
}

export const zeroTotals: Totals = {
  amount: BigDecimal.ZERO,
  hours: BigDecimal.ZERO,
  checkCount: 0,
};
