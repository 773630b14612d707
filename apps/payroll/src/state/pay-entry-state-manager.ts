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
  private addedPayees: ReadonlySet<PayrollPayee> = new Set();
  /** False if the service sent payees without totals. */
  private hasTotalsOfPayees = true;
  /** True if the response to a change was lost, and the payroll couldn't be loaded again either. */
  isInDoubt = false;
  /**
   * The running requests for checks. The key is the payee object and not the id, because another
   * payroll may have the same people.
   */
  private readonly loadingByPayee = new Map<PayrollPayee, Promise<unknown>>();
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
      ...groupBy(this.payrollState.payeeList, (payee) =>
        this.addedPayees.has(payee) ? NEWLY_ADDED_PAYEE : payee.workerPayType,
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
    return this.payrollState.withoutHiddenAmount(addTotals(payees.map((payee) => payee.totals)));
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
    const canAddUp =
      this.hasTotalsOfPayees || payrollState.payeeList.every((payee) => payee.checks);
    return canAddUp && !isTooLate ? this.totals[ALL_EMPLOYEES] : payrollState.savedTotals;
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
    const { payrollState } = this;
    const knownPayees = new Map(payrollState.payeeList.map((payee) => [payee.id, payee]));
    payrollState.payeeList = records.map((record) => {
      const payee = knownPayees.get(record.pk);
      payee?.receive(record);
      return payee ?? this.createPayee(record);
    });
    this.hasTotalsOfPayees = records.some(({ totals }) => totals);
    payrollState.savedTotals = this.hasTotalsOfPayees
      ? payrollState.withoutHiddenAmount(addTotals(records.map(({ totals }) => totalsOf(totals))))
      : this.totalsOfPayPeriod;
  }
  /** The totals if the service sent none for the payees. Only the number of checks is known. */
  private get totalsOfPayPeriod(): Totals {
    const checkCount = this.payrollState.selectedPayPeriod?.checkCount ?? 0;
    return checkCount > 0 ? { ...totalsOf(undefined), checkCount } : zeroTotals;
  }
  /** Adds payees. They stay in a separate section until the payroll is closed. */
  addPayees(records: readonly PayeeRecord[]): PayrollPayee[] {
    const knownIds = new Set(this.payrollState.payeeList.map((payee) => payee.id));
    const newRecords = records.filter(({ pk }) => !knownIds.has(pk));
    const payees = newRecords.map((record) => this.createPayee(record));
    this.addedPayees = new Set([...this.addedPayees, ...payees]);
    this.payrollState.payeeList = [...payees, ...this.payrollState.payeeList];
    return payees;
  }

  private readonly componentOf = (key: string) =>
    this.payrollState.clientPayrollData?.clientPayComponents.find(
      ({ clientPayComponentId }) => clientPayComponentId.entityKey === key,
    );

  private createPayee(record: PayeeRecord): PayrollPayee {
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
  async loadChecks(payees: readonly PayrollPayee[]): Promise<void> {
    const payeesWithoutChecks = payees.filter(
      (payee) => !payee.checks && !this.loadingByPayee.has(payee),
    );
    if (payeesWithoutChecks.length > 0) this.startLoading(payeesWithoutChecks);
    await Promise.all(payees.map((payee) => this.loadingByPayee.get(payee)));
  }
  /** Loads the checks again. Unsaved changes are kept, unless you discard them first. */
  async reloadPayeesChecks(payees: readonly PayrollPayee[]): Promise<void> {
    if (payees.length > 0) await this.startLoading(payees);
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
    const shownPay = pay();
    await Promise.all([this.reloadPayeesChecks([check.payee]), this.payrollState.mustBeOpen()]);
    const isPayChanged = pay().some((figure, index) => {
      const shownFigure = shownPay[index];
      return figure && shownFigure && !figure.equals(shownFigure);
    });
    const isPrinted = check.isOnPaper && !isOnPaper;
    const isFilledIn = wasEmpty && !check.isNewCheck();
    if (!unansweredSave && (isPayChanged || isPrinted || isFilledIn))
      throw objection('qel.core.edit.theirsToo');
  }

  /**
   * Stores the result of a request for standard pay. Unsaved changes are kept. For many payees, the
   * response has no checks, so this resolves after the displayed ones are loaded again.
   */
  async receivePaidPayees(answer: PaidPayees): Promise<void> {
    const { payeeList } = this.payrollState;
    this.receiveRecords(answer.payees, payeeList);
    this.payrollState.receivePayPeriodWithTotals(answer);
    const recordsWithoutChecks = answer.payees.filter(({ checks }) => !checks);
    const outdatedIds = new Set(recordsWithoutChecks.map(({ pk }) => pk));
    await this.reloadUsedChecks(payeeList.filter((payee) => outdatedIds.has(payee.id)));
  }

  /**
   * Loads the payees again, with the checks that are in use. Resolves with false if the response
   * came too late, because the payroll was closed or loaded again meanwhile.
   */
  async reload(): Promise<boolean> {
    const { key } = this.payrollState;
    // Another user may have submitted the payroll. If the request fails, the known status stays.
    const loadingPayPeriod = this.data.getPayPeriod(key).catch(() => undefined);
    const answers = await this.reloads.take(
      Promise.all([this.data.getPayees(key), loadingPayPeriod]),
    );
    if (answers === OVERTAKEN) return false;
    const [records, payPeriod] = answers;
    runInAction(() => {
      if (payPeriod?.primaryId.entityKey === key.payPeriodId)
        this.payrollState.storePayPeriod(payPeriod);
      this.receivePayees(records);
    });
    await this.reloadUsedChecks(this.payrollState.payeeList);
    return true;
  }
  /**
   * Call this before a change that depends on who is already paid. It loads the payroll again, and
   * rejects if that fails, or if the payroll was submitted or closed meanwhile.
   */
  async mustBeCurrent(): Promise<void> {
    const { key } = this.payrollState;
    const [isReloaded] = await Promise.all([this.reload(), this.payrollState.mustBeOpen()]);
    if (!isReloaded || !this.payrollState.isOpen(key))
      throw new DataError('The payroll was closed before its current pay was loaded.');
  }

  /**
   * Loads the payroll after the response to a change was lost. If that fails as well, the page says
   * that the state is unknown.
   */
  async reloadAfterLostAnswer(): Promise<void> {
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
      void this.reloadAfterLostAnswer();
      throw error;
    }
  }

  /** Loads the payees again, without their checks. If that fails, the old data stays. */
  async reloadPayees(): Promise<void> {
    const { payrollState } = this;
    const { key } = payrollState;
    try {
      const records = await payrollState.loadUntilCurrent(() => this.data.getPayees(key));
      if (payrollState.isOpen(key)) runInAction(() => this.receivePayees(records));
    } catch (error) {
      Tracker.errors.log(error);
    }
  }

  /**
   * Loads checks again if they are displayed, open in a drawer, or unsaved. All others are dropped,
   * and loaded when they are next displayed.
   */
  private async reloadUsedChecks(payees: readonly PayrollPayee[]) {
    const { currentPagePayeeList = [], selectedChecksItem, dirtyChecks } = this.payrollState;
    const editedPayees = new Set([selectedChecksItem, ...this.getWorkersForChecks(dirtyChecks)]);
    const forgetChecksOf = (payeesToForget: readonly PayrollPayee[]) =>
      runInAction(() => {
        for (const payee of payeesToForget) if (!editedPayees.has(payee)) payee.forgetChecks();
      });
    const loaded = payees.filter((payee) => payee.checks);
    const [inUse, others] = partition(
      loaded,
      (payee) => editedPayees.has(payee) || currentPagePayeeList.includes(payee),
    );
    forgetChecksOf(others);
    try {
      await this.reloadPayeesChecks(inUse);
    } catch (error) {
      // The old checks are dropped although loading failed. The view then requests them again, and
      // shows an error if that fails too.
      Tracker.errors.log(error);
      forgetChecksOf(inUse);
    }
  }

  /**
   * Resolves when no checks are being loaded. Totals arrive before the checks that they include.
   */
  async waitForChecks(): Promise<void> {
    do await Promise.allSettled(this.loadingByPayee.values());
    while (this.loadingByPayee.size > 0);
  }
  private startLoading(payees: readonly PayrollPayee[]): Promise<void> {
    const loaded = this.requestChecks(payees).finally(() => {
      for (const payee of payees) this.loadingByPayee.delete(payee);
    });
    for (const payee of payees) this.loadingByPayee.set(payee, loaded);
    return loaded;
  }

  private async requestChecks(payees: readonly PayrollPayee[]) {
    // Payees without a key stay in the list without checks. Requesting them would make the whole
    // request fail.
    const pks = compact(payees.map((payee) => payee.id));
    const { key } = this.payrollState;
    const ask = () =>
      this.payrollState.isSelectedPayPeriodReleased()
        ? this.data.getChecks(key, pks)
        : this.data.getChecksToFillIn(key, pks);
    const records = await this.payrollState.loadUntilCurrent(ask);
    const areAllValid = this.receiveRecords(records, payees);
    const isIncomplete = this.payrollState.isOpen(key) && payees.some((payee) => !payee.checks);
    // A retry may bring the missing checks.
    if (!areAllValid || isIncomplete) throw new DataError('Not all checks have come.');
  }

  /**
   * Stores the records. Returns false if one was invalid. The others are still used, and the
   * invalid one's checks must be loaded again.
   */
  private receiveRecords(
    records: readonly PayeeRecord[],
    payees: readonly PayrollPayee[],
  ): boolean {
    const payeesById = new Map(payees.map((payee) => [payee.id, payee]));
    let areAllValid = true;
    runInAction(() => {
      for (const record of records) {
        const payee = payeesById.get(record.pk);
        try {
          payee?.receive(record);
        } catch (error) {
          Tracker.errors.log(error);
          areAllValid = false;
          // The checks are kept if the user has entered something.
          if (!payee?.checks?.some((check) => check.isUIDirty())) payee?.forgetChecks();
        }
        for (const check of payee?.checks ?? []) this.layouts.addLayoutEarnings(check);
      }
    });
    return areAllValid;
  }
}
