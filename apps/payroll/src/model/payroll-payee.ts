import { lastNameFirst, standardFormatName } from '@vandrel/core/person-name';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { DataError } from '@vandrel/framework/errors';
import { isHidden } from '@vandrel/framework/rights';
import { bigDecimalOf, bigDecimalOrHidden, sum } from '@vandrel/payroll/figures';
import type {
  AgencyInfo,
  CheckRecord,
  ClientPayComponent,
  EntityId,
  PartyName,
  PayeeRecord,
  PayTypeGroup,
  TotalsRecord,
  WorkerRecord,
} from '@vandrel/payroll/records';
import { isNil, partition } from 'es-toolkit';
import { runInAction } from 'mobx';
import { cachedGetter, ObservableRecord, observableField } from './observable-record';
import { PayrollCheck } from './payroll-check';

export interface Totals {
  /** Null where the user may not see it; undefined where nobody has told it. */
  amount: BigDecimal | null | undefined;
  /** Undefined where the service has left them out: that is not none. */
  hours: BigDecimal | undefined;
  /** Of those that pay somebody. */
  checkCount: number;
}

export function totalsOf(record: TotalsRecord | null | undefined): Totals {
  const { amount, hours, checkCount } = record ?? {};
  // Without a check nobody gets anything: a service may have no figure for that.
  if (record && checkCount === 0 && isNil(amount) && !isHidden(record, 'amount')) return zeroTotals;
  return { amount: bigDecimalOrHidden(amount), hours: bigDecimalOf(hours), checkCount: checkCount ?? 0 };
}

/** Hidden as soon as a part is; and there is none where a part is missing. */
function whole<Part extends BigDecimal | null | undefined>(parts: readonly Part[]): BigDecimal | Extract<Part, null> | undefined {
  if (parts.includes(null as Part)) return null as Extract<Part, null>;
  return parts.every((part) => part !== undefined) ? sum(parts as readonly BigDecimal[]) : undefined;
}

export function addTotals(all: readonly Totals[]): Totals {
  return {
    amount: whole(all.map((totals) => totals.amount)),
    hours: whole(all.map((totals) => totals.hours)),
    checkCount: all.reduce((count, totals) => count + totals.checkCount, 0),
  };
}

/** Where the user may not see amounts, only hours and checks are compared. */
export const isSameTotal = (one: Totals, other: Totals): boolean =>
  one.checkCount === other.checkCount && isSame(one.hours, other.hours) && isSame(one.amount, other.amount);
const isSame = (one: Totals['amount'], other: Totals['amount']) => !one || !other || one.equals(other);

/** "Ruiz, Ana M", or with the first name first; the name of a company as it is. */
export function workerName({ demographics }: WorkerRecord, isFirstNameFirst = false): string {
  const { companyName, partyName } = demographics ?? {};
  if (companyName || !partyName) return companyName ?? '';
  const { firstName, mi, lastName } = partyName;
  const initial = mi?.toUpperCase();
  return isFirstNameFirst ? standardFormatName(firstName, initial, lastName) : lastNameFirst(lastName, firstName, initial);
}

const isWhole = ({ id, checkType, checkParameters, payComponents }: CheckRecord) =>
  Boolean(id && payComponents && checkType && (checkType.value === 'VENDOR' || checkParameters));

const groups: readonly (PayTypeGroup | null | undefined)[] = ['HOURLY', 'SALARY', 'OTHER', 'VENDOR'];
/** Whoever the service puts in no group that we know is paid all the same, and stands among the others. */
const groupOf = ({ workerPayType, agencyInfo }: PayeeRecord): PayTypeGroup =>
  workerPayType && groups.includes(workerPayType) ? workerPayType : agencyInfo ? 'VENDOR' : 'OTHER';

/** A payee of the pay period, a worker or a vendor, with their checks as soon as somebody has looked at them. */
export class PayrollPayee extends ObservableRecord {
  readonly id: string;
  readonly workerPayType: PayTypeGroup;
  readonly agencyInfo: AgencyInfo | undefined;
  @observableField worker: WorkerRecord | undefined = undefined;
  /** None until they are loaded. */
  @observableField checks: readonly PayrollCheck[] | undefined = undefined;
  /** The first check has other hours than those that are approved by now. */
  @observableField isTimeCardChanged = false;
  /** Their checks pay nothing but a bonus or the like. Undefined where the service doesn't say, or not since something was saved here. */
  @observableField hasOnlyExtraPay: boolean | undefined = undefined;
  @observableField private savedTotals: Totals;
  /** Beside what is offered to be filled in. */
  private readonly added = new WeakSet<PayrollCheck>();
  private name?: PartyName | { companyName: string };
  private readonly fullNames = { lastFirst: '', firstLast: '' };

  constructor(
    record: PayeeRecord,
    private readonly dirtyChecks: Set<PayrollCheck>,
    /** The hours of the pay period. */
    readonly mostHours = Number.POSITIVE_INFINITY,
    /** What the company pays under a key. */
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
  /** Those that pay somebody: what takes back an earlier check does not. */
  get ownChecks(): readonly PayrollCheck[] | undefined {
    return this.checks?.filter((check) => !check.getIsVoid());
  }
  get vendorChecks(): readonly PayrollCheck[] {
    return this.isVendor ? (this.checks ?? []) : [];
  }
  getArrayIndexOfCheck(check: PayrollCheck): number {
    return this.checks?.indexOf(check) ?? -1;
  }

  /** A company's name, or the parts of a person's. Made once. */
  getName() {
    const { companyName, partyName } = this.worker?.demographics ?? {};
    this.name ??= companyName ? { companyName } : (partyName ?? undefined);
    return this.name;
  }
  /** "Ruiz, Ana M", or with the first name first; the name of a vendor or of a company as it is. Written once: thousands are sorted by it. */
  getFullNameV2(isFirstNameFirst = false): string {
    const form = isFirstNameFirst ? 'firstLast' : 'lastFirst';
    this.fullNames[form] ||= this.worker ? workerName(this.worker, isFirstNameFirst) : (this.agencyInfo?.name ?? '');
    return this.fullNames[form];
  }
  getEmploymentId(): string {
    return this.worker?.employmentId ?? '';
  }
  /** "Luca Haas (101)", for where the name stands in a text. In a list the ID stands beside it. Some people share their name. */
  get nameWithId(): string {
    const id = this.getEmploymentId();
    return standardFormatName(this.getFullNameV2(true), id && `(${id})`);
  }
  /** What a search among vendors looks at. */
  get _uiDisplaySequence(): string {
    return this.agencyInfo?.name ?? '';
  }

  /** Of the checks as they stand on the screen; until the checks are loaded, the totals that the service has sent. */
  @cachedGetter get totals(): Totals {
    if (!this.checks) return this.savedTotals;
    const counted = this.checks.filter((check) => check.isCounted);
    return {
      amount: whole(counted.map((check) => check.total)),
      hours: sum(counted.map((check) => check.totalHours)),
      checkCount: counted.filter((check) => !check.getIsVoid()).length,
    };
  }

  /** Their salary or hours are still to be entered. */
  get isUnpaid(): boolean {
    return this.totals.checkCount === 0 || this.hasOnlyExtraPay === true;
  }

  @cachedGetter get needsAttention(): boolean {
    return this.checks?.some((check) => check.needsAttention) ?? false;
  }

  /** Takes in the service's copy. Checks that it knows stay the same objects, with their unsaved edits. */
  receive({ worker, totals, checks, isTimeCardChanged = false, hasOnlyExtraPay }: PayeeRecord): void {
    runInAction(() => {
      this.isTimeCardChanged = isTimeCardChanged;
      this.hasOnlyExtraPay = hasOnlyExtraPay;
      this.worker = worker && {
        ...worker,
        // Photos come by themselves, and not with the checks.
        workerImgGuid: worker.workerImgGuid ?? this.worker?.workerImgGuid,
      };
      this.savedTotals = totalsOf(totals);
      if (checks) this.receiveChecks(checks);
    });
  }

  /** They have changed where the service keeps them: whoever looks at them next loads them again. */
  forgetChecks(): void {
    this.checks = undefined;
  }

  /** Adds a check that the service has prepared. */
  addCheck(record: CheckRecord): PayrollCheck {
    const check = new PayrollCheck(record, this, this.dirtyChecks);
    this.added.add(check);
    runInAction(() => {
      const [voids, own] = partition(this.checks ?? [], (one) => one.getIsVoid());
      this.checks = [...own, check, ...voids];
    });
    return check;
  }

  /** With the last check gone that pays somebody, loading the checks again brings an empty one to fill in. */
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
   * What the service has of each check. The one that is offered to be filled in may have another id each time: it is what somebody else has saved
   * since, so that nobody is paid twice, and stands for the one that they have deleted.
   */
  recordsOf(records: readonly CheckRecord[]): ReadonlyMap<PayrollCheck, CheckRecord> {
    const others = new Set(records);
    const found = new Map<PayrollCheck, CheckRecord>();
    for (const check of this.checks ?? []) {
      const record = records.find(({ id }) => isSameCheck(id, check.id));
      if (!record) continue;
      found.set(check, record);
      others.delete(record);
    }
    const [stored, offered] = partition([...others], ({ id }) => id.entityKey !== undefined);
    for (const record of [...offered, ...stored]) {
      const isIt = (check: PayrollCheck) =>
        check.checkType.value === record.checkType.value && (check.isNewCheck() || offered.includes(record));
      const check = this.checks?.find((one) => !found.has(one) && !this.added.has(one) && isIt(one));
      if (check) found.set(check, record);
    }
    return found;
  }

  private receiveChecks(records: readonly CheckRecord[]) {
    // Nobody enters pay on half a check. The payee stays one whose checks are not loaded.
    if (!records.every(isWhole)) throw new DataError('A check lacks what its pay is worked out from.');
    const known = new Map([...this.recordsOf(records)].map(([check, record]) => [record, check]));
    const received = records.map((record) => {
      const check = known.get(record);
      if (!check?.detectConflictsWith(record)) check?.receive(record);
      return check ?? new PayrollCheck(record, this, this.dirtyChecks);
    });
    const [unsaved, gone] = partition(
      (this.checks ?? []).filter((check) => !received.includes(check)),
      (check) => check.isNewCheck() && check.isUIDirty(),
    );
    for (const check of gone) this.dirtyChecks.delete(check);
    this.checks = [...received, ...unsaved];
  }
}

/** Some services know a check by its key alone, once it is stored. */
export const isSameCheck = (one: EntityId, other: EntityId): boolean =>
  one.correlationId === other.correlationId || (one.entityKey !== undefined && one.entityKey === other.entityKey);

export const zeroTotals: Totals = { amount: BigDecimal.ZERO, hours: BigDecimal.ZERO, checkCount: 0 };
