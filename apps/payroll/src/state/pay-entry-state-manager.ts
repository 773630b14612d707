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
import {
  addTotals,
  isSameTotal,
  PayrollPayee,
  type Totals,
  totalsOf,
  zeroTotals,
} from '../model/payroll-payee';
import { EarningLayouts } from './earning-layouts';
import { PayrollDataService } from './payroll-data-service';
import { PayrollState } from './payroll-state';

const { ALL_EMPLOYEES, NEWLY_ADDED_PAYEE } = PayrollApplicationConstants;
/** The sections of the grouped view, from top to bottom. */
export const sections = [NEWLY_ADDED_PAYEE, 'HOURLY', 'SALARY', 'OTHER', 'VENDOR'] as const;
export type Section = (typeof sections)[number];

export class PayEntryStateManager {
  static readonly registeredName = 'PayEntryStateManager';
  readonly payrollState = inject(PayrollState);
  private readonly layouts = inject(EarningLayouts);
  private readonly data = inject(PayrollDataService);
  private added: ReadonlySet<PayrollPayee> = new Set();
  /** False if the service sent payees without totals. */
  private areTotalsTold = true;
  /** True if the response to a change was lost, and the payroll couldn't be loaded again either. */
  isInDoubt = false;
  /**
   * The running requests for checks. The key is the payee object and not the id, because another
   * payroll may have the same people.
   */
  private readonly loading = new Map<PayrollPayee, Promise<unknown>>();
  private readonly reloads = latestCallGuard(() => this.payrollState.key.payPeriodId);

  constructor() {
    observed(this);
  }

  get workers(): Readonly<Record<Section, readonly PayrollPayee[]>> {
    const empty = Object.fromEntries(sections.map((section) => [section, []])) as unknown as Record<
      Section,
      PayrollPayee[]
    >;
    return {
      ...empty,
      ...groupBy(this.payrollState.payeeList, (item) =>
        this.added.has(item) ? NEWLY_ADDED_PAYEE : item.workerPayType,
      ),
    };
  }
  getTotalWorkerCount(): number {
    return this.payrollState.payeeList.length;
  }
  getWorkersForChecks(checks: readonly PayrollCheck[]): PayrollPayee[] {
    return [...new Set(checks.map((check) => check.payee))];
  }

  totalsOf(payees: readonly PayrollPayee[]): Totals {
    return this.payrollState.asSeen(addTotals(payees.map((item) => item.totals)));
  }
  /** The totals of each section, including unsaved changes. */
  get totals(): Readonly<Record<Section | typeof ALL_EMPLOYEES, Totals>> {
    const all = Object.fromEntries(
      sections.map((section) => [section, this.totalsOf(this.workers[section])]),
    ) as Record<Section, Totals>;
    return { ...all, [ALL_EMPLOYEES]: addTotals(Object.values(all)) };
  }
  /**
   * The totals of the payroll. If the service sent no totals for each payee, its overall totals
   * apply until all checks are loaded. They also apply if pay was entered after the submission,
   * because that isn't part of it.
   */
  get payPeriodTotals(): Totals {
    const { payrollState } = this;
    const isTooLate = payrollState.isSelectedPayPeriodReleased() && payrollState.checksAreDirty();
    const isKnown = this.areTotalsTold || payrollState.payeeList.every((item) => item.checks);
    return isKnown && !isTooLate ? this.totals[ALL_EMPLOYEES] : payrollState.savedTotals;
  }
  /**
   * True if the service has the same totals. If not, there are unsaved changes, or another user has
   * changed the payroll.
   */
  get areTotalsConfirmed(): boolean {
    return (
      !this.isInDoubt &&
      !this.payrollState.checksAreDirty() &&
      isSameTotal(this.payrollState.savedTotals, this.payPeriodTotals)
    );
  }

  /** Stores the list of payees. Known payees stay the same objects, with their unsaved checks. */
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
    const told = () =>
      this.payrollState.asSeen(addTotals(records.map((record) => totalsOf(record.totals))));
    this.payrollState.savedTotals = this.areTotalsTold ? told() : untold;
  }
  /** Adds payees. They stay in a separate section until the payroll is closed. */
  addPayees(records: readonly PayeeRecord[]): PayrollPayee[] {
    const known = new Set(this.payrollState.payeeList.map((item) => item.id));
    const items = records.filter(({ pk }) => !known.has(pk)).map((record) => this.payeeOf(record));
    this.added = new Set([...this.added, ...items]);
    this.payrollState.payeeList = [...items, ...this.payrollState.payeeList];
    return items;
  }

  private readonly componentOf = (key: string) =>
    this.payrollState.clientPayrollData?.clientPayComponents.find(
      ({ clientPayComponentId }) => clientPayComponentId.entityKey === key,
    );

  private payeeOf(record: PayeeRecord): PayrollPayee {
    const { unsavedChecks, selectedPayPeriod } = this.payrollState;
    return new PayrollPayee(
      record,
      unsavedChecks,
      selectedPayPeriod && maxHoursIn(selectedPayPeriod),
      this.componentOf,
    );
  }

  /**
   * Loads missing checks with one request. Checks that are already being loaded aren't requested
   * again.
   */
  async loadChecks(items: readonly PayrollPayee[]): Promise<void> {
    const missing = items.filter((item) => !item.checks && !this.loading.has(item));
    if (missing.length > 0) this.request(missing);
    await Promise.all(items.map((item) => this.loading.get(item)));
  }
  /** Loads the checks again. Unsaved changes are kept, unless you discard them first. */
  async reloadPayeesChecks(items: readonly PayrollPayee[]): Promise<void> {
    if (items.length > 0) await this.request(items);
  }
  /**
   * Call this before pay is deleted or replaced. It rejects once if a colleague has changed the pay
   * or printed the check since, so that the user can look at it.
   */
  async mustHaveSeenPayOf(check: PayrollCheck): Promise<void> {
    const { unansweredSave, isOnPaper } = check;
    const wasEmpty = check.isNewCheck();
    // Compares several figures, because some responses have no gross pay.
    const pay = () => [check.grossAmount, check.totalHours, check.amount];
    const shown = pay();
    await Promise.all([this.reloadPayeesChecks([check.payee]), this.payrollState.mustBeOpen()]);
    const isOther = pay().some((now, index) => now && shown[index] && !now.equals(shown[index]));
    const isPrinted = check.isOnPaper && !isOnPaper;
    if (!unansweredSave && (isOther || isPrinted || (wasEmpty && !check.isNewCheck())))
      throw objection('qel.core.edit.theirsToo');
  }

  /**
   * Stores the result of a request for standard pay. Unsaved changes are kept. For many payees, the
   * response has no checks, so this resolves after the displayed ones are loaded again.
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
    // Another user may have submitted the payroll. If the request fails, the known status stays.
    const payPeriod = this.data.getPayPeriod(key).catch(() => undefined);
    const answers = await this.reloads.take(Promise.all([this.data.getPayees(key), payPeriod]));
    if (answers === OVERTAKEN) return;
    const [records, standing] = answers;
    runInAction(() => {
      if (standing?.primaryId.entityKey === key.payPeriodId)
        this.payrollState.takePayPeriod(standing);
      this.receivePayees(records);
    });
    await this.renewChecks(this.payrollState.payeeList);
  }

  /**
   * Loads the payroll after the response to a change was lost. If that fails as well, the page says
   * that the state is unknown.
   */
  async lookAgain(): Promise<void> {
    const { key } = this.payrollState;
    try {
      await this.reload();
    } catch (error) {
      Tracker.errors.log(error);
      if (this.payrollState.isOpen(key)) this.isInDoubt = true;
    }
  }
  /**
   * Runs a change, and loads the payroll again if it fails. It may have been saved although the
   * response was lost. If it was refused, a colleague may have changed something.
   */
  async reloadOnFailure<T>(change: Promise<T>): Promise<T> {
    try {
      return await change;
    } catch (error) {
      void this.lookAgain();
      throw error;
    }
  }

  /** Loads the payees again, without their checks. If that fails, the old data stays. */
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

  /**
   * Loads checks again if they are displayed, open in a drawer, or unsaved. All others are dropped,
   * and loaded when they are next displayed.
   */
  private async renewChecks(items: readonly PayrollPayee[]) {
    const { currentPagePayeeList = [], selectedChecksItem, dirtyChecks } = this.payrollState;
    const kept = new Set([selectedChecksItem, ...this.getWorkersForChecks(dirtyChecks)]);
    const forget = (some: readonly PayrollPayee[]) =>
      runInAction(() => {
        for (const item of some) if (!kept.has(item)) item.forgetChecks();
      });
    const loaded = items.filter((item) => item.checks);
    const [inUse, others] = partition(
      loaded,
      (item) => kept.has(item) || currentPagePayeeList.includes(item),
    );
    forget(others);
    try {
      await this.reloadPayeesChecks(inUse);
    } catch (error) {
      // The old checks are dropped although loading failed. The view then requests them again, and
      // shows an error if that fails too.
      Tracker.errors.log(error);
      forget(inUse);
    }
  }

  /**
   * Resolves when no checks are being loaded. Totals arrive before the checks that they include.
   */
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
    // Payees without a key stay in the list without checks. Requesting them would make the whole
    // request fail.
    const pks = compact(items.map((item) => item.id));
    const { key } = this.payrollState;
    const ask = () =>
      this.payrollState.isSelectedPayPeriodReleased()
        ? this.data.getChecks(key, pks)
        : this.data.getChecksToFillIn(key, pks);
    const isWhole = this.take(await this.payrollState.askUntilCurrent(ask), items);
    // A retry may bring the missing checks.
    if (!isWhole || (this.payrollState.isOpen(key) && items.some((item) => !item.checks)))
      throw new DataError('Not all checks have come.');
  }

  /**
   * Stores the records. Returns false if one was invalid. The others are still used, and the
   * invalid one's checks must be loaded again.
   */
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
          // The checks are kept if the user has entered something.
          if (!item?.checks?.some((check) => check.isUIDirty())) item?.forgetChecks();
        }
        for (const check of item?.checks ?? []) this.layouts.addLayoutEarnings(check);
      }
    });
    return isWhole;
  }
}
