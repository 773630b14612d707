import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { DataError, objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import type { PayeeRecord } from '@vandrel/payroll/records';
import type { PaidPayees } from '@vandrel/payroll/saving';
import { compact, groupBy, partition } from 'es-toolkit';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { maxHoursIn } from '../model/pay-period';
import type { PayrollCheck } from '../model/payroll-check';
import { addTotals, isSameTotal, PayrollPayee, type Totals, totalsOf, zeroTotals } from '../model/payroll-payee';
import { EarningLayouts } from './earning-layouts';
import { PayrollDataService } from './payroll-data-service';
import { PayrollState } from './payroll-state';

const { ALL_EMPLOYEES, NEWLY_ADDED_PAYEE } = PayrollApplicationConstants;
/** The sections of the grouped layout, from the top down. */
export const sections = [NEWLY_ADDED_PAYEE, 'HOURLY', 'SALARY', 'OTHER', 'VENDOR'] as const;
export type Section = (typeof sections)[number];

/** The payees of the open payroll: who they are, what they get, and which of their checks have been loaded. */
export class PayEntryStateManager {
  static readonly registeredName = 'PayEntryStateManager';
  readonly payrollState = inject(PayrollState);
  private readonly layouts = inject(EarningLayouts);
  private readonly data = inject(PayrollDataService);
  /** Payees added since the payroll was opened. */
  private added: ReadonlySet<PayrollPayee> = new Set();
  /** Payees may come without totals. */
  private areTotalsTold = true;
  /** The answer to a change was lost, and so was the look at what has become of it. */
  isInDoubt = false;
  /** Requests for checks that are out. By object, not by id: another payroll has the same people. */
  private readonly loading = new Map<PayrollPayee, Promise<unknown>>();
  private readonly reloads = latestCallGuard(() => this.payrollState.key.payPeriodId);

  constructor() {
    observed(this);
  }

  get workers(): Readonly<Record<Section, readonly PayrollPayee[]>> {
    const empty = Object.fromEntries(sections.map((section) => [section, []])) as unknown as Record<Section, PayrollPayee[]>;
    return {
      ...empty,
      ...groupBy(this.payrollState.payeeList, (item) => (this.added.has(item) ? NEWLY_ADDED_PAYEE : item.workerPayType)),
    };
  }
  getTotalWorkerCount(): number {
    return this.payrollState.payeeList.length;
  }
  getWorkersForChecks(checks: readonly PayrollCheck[]): PayrollPayee[] {
    return [...new Set(checks.map((check) => check.payee))];
  }

  /** What several payees get together. */
  totalsOf(payees: readonly PayrollPayee[]): Totals {
    return this.payrollState.asSeen(addTotals(payees.map((item) => item.totals)));
  }
  /** Of every section, with unsaved changes. */
  get totals(): Readonly<Record<Section | typeof ALL_EMPLOYEES, Totals>> {
    const all = Object.fromEntries(sections.map((section) => [section, this.totalsOf(this.workers[section])])) as Record<Section, Totals>;
    return { ...all, [ALL_EMPLOYEES]: addTotals(Object.values(all)) };
  }
  /**
   * Where nobody tells what each payee gets, those that the service has of all stand until every check is here. So they do where pay
   * was entered too late: it isn't part of what was submitted.
   */
  get payPeriodTotals(): Totals {
    const { payrollState } = this;
    const isTooLate = payrollState.isSelectedPayPeriodReleased() && payrollState.checksAreDirty();
    const isKnown = this.areTotalsTold || payrollState.payeeList.every((item) => item.checks);
    return isKnown && !isTooLate ? this.totals[ALL_EMPLOYEES] : payrollState.savedTotals;
  }
  /** Whether the service has the same total. If not, there is unsaved work, or somebody else has changed the payroll. */
  get areTotalsConfirmed(): boolean {
    return !this.isInDoubt && !this.payrollState.checksAreDirty() && isSameTotal(this.payrollState.savedTotals, this.payPeriodTotals);
  }

  /** Payees that are known stay the same objects, with their unsaved checks. */
  receivePayees(records: readonly PayeeRecord[]): void {
    this.isInDoubt = false;
    const known = new Map(this.payrollState.payeeList.map((item) => [item.id, item]));
    this.payrollState.payeeList = records.map((record) => {
      const item = known.get(record.pk);
      item?.receive(record);
      return item ?? this.payeeOf(record);
    });
    this.areTotalsTold = records.some(({ totals }) => totals);
    const checkCount = this.payrollState.selectedPayPeriod?.checkCount ?? 0;
    const untold = checkCount > 0 ? { ...totalsOf(undefined), checkCount } : zeroTotals;
    const told = () => this.payrollState.asSeen(addTotals(records.map((record) => totalsOf(record.totals))));
    this.payrollState.savedTotals = this.areTotalsTold ? told() : untold;
  }
  /** The new payees stand in a section of their own until the payroll is closed. */
  addPayees(records: readonly PayeeRecord[]): PayrollPayee[] {
    const known = new Set(this.payrollState.payeeList.map((item) => item.id));
    const items = records.filter(({ pk }) => !known.has(pk)).map((record) => this.payeeOf(record));
    this.added = new Set([...this.added, ...items]);
    this.payrollState.payeeList = [...items, ...this.payrollState.payeeList];
    return items;
  }

  private readonly componentOf = (key: string) =>
    this.payrollState.clientPayrollData?.clientPayComponents.find(({ clientPayComponentId }) => clientPayComponentId.entityKey === key);

  private payeeOf(record: PayeeRecord): PayrollPayee {
    const { unsavedChecks, selectedPayPeriod } = this.payrollState;
    return new PayrollPayee(record, unsavedChecks, selectedPayPeriod && maxHoursIn(selectedPayPeriod), this.componentOf);
  }

  /** Loads the checks of payees that have none yet, in one request. Those that are being loaded are not asked for again. */
  async loadChecks(items: readonly PayrollPayee[]): Promise<void> {
    const missing = items.filter((item) => !item.checks && !this.loading.has(item));
    if (missing.length > 0) this.request(missing);
    await Promise.all(items.map((item) => this.loading.get(item)));
  }
  /** Loads the checks again. Unsaved edits stay: discard them before if they are to go. */
  async reloadPayeesChecks(items: readonly PayrollPayee[]): Promise<void> {
    if (items.length > 0) await this.request(items);
  }
  /** Before what a check pays is deleted or replaced: rejects, once, where a colleague has entered other pay since, or has printed it. */
  async mustHaveSeenPayOf(check: PayrollCheck): Promise<void> {
    const { unansweredSave, isOnPaper } = check;
    const wasEmpty = check.isNewCheck();
    // Some answers leave out the gross pay.
    const pay = () => [check.grossAmount, check.totalHours, check.amount];
    const shown = pay();
    await Promise.all([this.reloadPayeesChecks([check.payee]), this.payrollState.mustBeOpen()]);
    const isOther = pay().some((now, at) => now && shown[at] && !now.equals(shown[at]));
    const isPrinted = check.isOnPaper && !isOnPaper;
    if (!unansweredSave && (isOther || isPrinted || (wasEmpty && !check.isNewCheck()))) throw objection('qel.core.edit.theirsToo');
  }

  /**
   * Takes in what the service has made of standing pay. Unsaved edits stay on top of it. For many payees it comes without their
   * checks: resolves when those in use have been loaded again.
   */
  async receivePaidPayees(answer: PaidPayees): Promise<void> {
    this.take(answer.payees, this.payrollState.payeeList);
    this.payrollState.receiveStanding(answer);
    const changed = new Set(answer.payees.filter(({ checks }) => !checks).map(({ pk }) => pk));
    await this.renewChecks(this.payrollState.payeeList.filter((item) => changed.has(item.id)));
  }

  /** Loads the payees again, with the checks that are in use. */
  async reload(): Promise<void> {
    const { key } = this.payrollState;
    // Somebody else may have submitted it. Without an answer it stays what it was.
    const payPeriod = this.data.getPayPeriod(key).catch(() => undefined);
    const answers = await this.reloads.take(Promise.all([this.data.getPayees(key), payPeriod]));
    if (answers === OVERTAKEN) return;
    const [records, standing] = answers;
    runInAction(() => {
      if (standing?.primaryId.entityKey === key.payPeriodId) this.payrollState.takePayPeriod(standing);
      this.receivePayees(records);
    });
    await this.renewChecks(this.payrollState.payeeList);
  }

  /** After a change whose answer was lost. Without a connection nobody knows how the payroll stands, and the page says so. */
  async lookAgain(): Promise<void> {
    const { key } = this.payrollState;
    try {
      await this.reload();
    } catch (error) {
      Tracker.errors.log(error);
      if (this.payrollState.isOpen(key)) this.isInDoubt = true;
    }
  }
  /** A change of the payroll. Without an answer it may have been made all the same, and what is refused a colleague may have changed. */
  async reloadOnFailure<T>(change: Promise<T>): Promise<T> {
    try {
      return await change;
    } catch (error) {
      void this.lookAgain();
      throw error;
    }
  }

  /** Loads the payees again, but none of their checks. Without an answer they stand as they were. */
  async renewPayees(): Promise<void> {
    const { payrollState } = this;
    const { key } = payrollState;
    try {
      const records = await payrollState.askUntilCurrent(() => this.data.getPayees(key));
      if (payrollState.isOpen(key)) runInAction(() => this.receivePayees(records));
    } catch (error) {
      Tracker.errors.log(error);
    }
  }

  /** Checks on the screen, in a drawer, or with unsaved edits are loaded again in their place; all others when somebody looks at them. */
  private async renewChecks(items: readonly PayrollPayee[]) {
    const { currentPagePayeeList = [], selectedChecksItem, dirtyChecks } = this.payrollState;
    const kept = new Set([selectedChecksItem, ...this.getWorkersForChecks(dirtyChecks)]);
    const forget = (some: readonly PayrollPayee[]) =>
      runInAction(() => {
        for (const item of some) if (!kept.has(item)) item.forgetChecks();
      });
    const loaded = items.filter((item) => item.checks);
    const [inUse, others] = partition(loaded, (item) => kept.has(item) || currentPagePayeeList.includes(item));
    forget(others);
    try {
      await this.reloadPayeesChecks(inUse);
    } catch (error) {
      // Rather none than those of before: the screen finds them missing, and tells if they don't load.
      Tracker.errors.log(error);
      forget(inUse);
    }
  }

  /** Resolves once no checks are on their way: totals come before the checks that they are about. */
  async waitForChecks(): Promise<void> {
    do await Promise.allSettled(this.loading.values());
    while (this.loading.size > 0);
  }
  private request(items: readonly PayrollPayee[]): Promise<void> {
    const work = this.fetch(items).finally(() => {
      for (const item of items) this.loading.delete(item);
    });
    for (const item of items) this.loading.set(item, work);
    return work;
  }

  private async fetch(items: readonly PayrollPayee[]) {
    // Whoever the service has left without a key stays in the list, without checks: asking for them would be refused for all.
    const pks = compact(items.map((item) => item.id));
    const { key } = this.payrollState;
    const ask = () =>
      this.payrollState.isSelectedPayPeriodReleased() ? this.data.getChecks(key, pks) : this.data.getChecksToFillIn(key, pks);
    const isWhole = this.take(await this.payrollState.askUntilCurrent(ask), items);
    // Another try may bring them.
    if (!isWhole || (this.payrollState.isOpen(key) && items.some((item) => !item.checks))) throw new DataError('Not all checks have come.');
  }

  /** Whether all could be read. One odd payee is no reason to go without the others: their checks have to be loaded again. */
  private take(records: readonly PayeeRecord[], items: readonly PayrollPayee[]): boolean {
    const known = new Map(items.map((item) => [item.id, item]));
    let isWhole = true;
    runInAction(() => {
      for (const record of records) {
        const item = known.get(record.pk);
        try {
          item?.receive(record);
        } catch (error) {
          Tracker.errors.log(error);
          isWhole = false;
          // What somebody has entered there stays.
          if (!item?.checks?.some((check) => check.isUIDirty())) item?.forgetChecks();
        }
        for (const check of item?.checks ?? []) this.layouts.addLayoutEarnings(check);
      }
    });
    return isWhole;
  }
}
