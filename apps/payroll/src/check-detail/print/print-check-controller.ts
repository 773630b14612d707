import { Action } from '@vandrel/framework/action';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { userInfo } from '@vandrel/framework/user';
import { runInAction } from 'mobx';
import type { PayrollCheck } from '../../model/payroll-check';
import { CheckUtility } from '../../services/check-utility';
import {
  hasOnsiteChecks,
  printsBeforeProcessing,
  SOLVETTA_PRODUCT_ID,
} from '../../services/products';
import { PayEntryStateManager } from '../../state/pay-entry-state-manager';
import { PayrollState } from '../../state/payroll-state';
import { checkDetailAnalytics } from '../check-detail-analytics';
import { checkDetailMessageAreaOf } from '../check-detail-controller';
import {
  confirmReprint,
  ManagePayPeriodService,
  OnsiteChecksPDFService,
  type OpenDocumentCallback,
  PrintCheckService,
  printDateOf,
} from './print-services';

export class PrintCheckController {
  private readonly state = inject(PayrollState);
  private readonly utility = inject(CheckUtility);
  readonly printing = new Action(
    () => this.print(),
    () => checkDetailMessageAreaOf(this.check.payee),
  );
  /** True if an earlier payroll must be submitted first. */
  isPrintOptionDisabled = false;
  /** Opens the finished document. Set if the browser blocked it and needs another click. */
  document: OpenDocumentCallback | undefined = undefined;
  /**
   * True while this part of the drawer is displayed. After that, the document can't be opened any
   * more.
   */
  private isShown = true;

  constructor(readonly check: PayrollCheck) {
    observed(this);
  }

  connect() {
    this.isShown = true;
    if (this.canPrint)
      this.findEarlierPayrolls().catch(logAndSwallow('They are looked for again before printing:'));
    return () => {
      this.isShown = false;
      this.updateLock();
    };
  }
  /** Locks the check while it is printed. New entries would be missing on the document. */
  private updateLock() {
    this.check.isPrinting =
      this.printing.isRunning || (this.isShown && this.document !== undefined);
  }

  get canPrint(): boolean {
    const { check, state } = this;
    const { payrollSecurity: security, isPayMasked, isOpenForEntry } = state;
    if (!security || isPayMasked || !isOpenForEntry) return false;
    return (
      (check.getIsManual() || check.getIsPrecalc()) &&
      printsBeforeProcessing() &&
      security.isEnabled(security.printChecksOnsitePermissions)
    );
  }

  /** True if the company prints this check with a separate program. */
  get shouldDisplaySolvettaMessage(): boolean {
    const { check, state } = this;
    const { printLocationType } = check.checkParameters;
    const isPrintedByCompany = printLocationType?.value.startsWith('COMPANY') ?? false;
    return (
      !check.isNewCheck() &&
      (check.getIsManual() || check.getIsPrecalc()) &&
      isPrintedByCompany &&
      printsBeforeProcessing() &&
      state.clientHelper.selectedClientHasProduct(SOLVETTA_PRODUCT_ID)
    );
  }

  private async findEarlierPayrolls() {
    const { key, selectedPayPeriod } = this.state;
    if (!selectedPayPeriod) return;
    const hasOpenEarlierPayrolls = await inject(ManagePayPeriodService).hasOpenEarlierPayrolls(
      key.clientId,
      selectedPayPeriod,
    );
    this.isPrintOptionDisabled = hasOpenEarlierPayrolls;
  }

  /**
   * Saves and prints the check. The service prints only saved data, so a failed save prints
   * nothing.
   */
  async onPrintCheck(): Promise<void> {
    await this.printing.run();
    this.updateLock();
  }
  private async print() {
    await this.findEarlierPayrolls();
    // The view shows the reason.
    if (this.isPrintOptionDisabled) return;
    const isPrinted = await this.loadIsPrinted();
    const payeeName = this.check.payee.getFullNameV2({ isFirstNameFirst: true });
    const isConfirmed = await confirmReprint(isPrinted ? [payeeName] : []);
    if (!isConfirmed) return;
    this.document = undefined;
    this.updateLock();
    checkDetailAnalytics.beginPrinting();
    try {
      await this.save();
      await this.printCheck();
    } finally {
      checkDetailAnalytics.print(this.check.checkType.value);
    }
  }

  /** Resolves with true if the check is already printed, perhaps by a colleague. */
  private async loadIsPrinted(): Promise<boolean> {
    const { check } = this;
    if (!check.locallyPrintedIndicator && !check.isNewCheck())
      await inject(PayEntryStateManager).reloadPayeesChecks([check.payee]);
    return check.locallyPrintedIndicator;
  }

  private async save() {
    const { check } = this;
    const { checkParameters: previous } = check;
    const isPrintedElsewhere = hasOnsiteChecks() && previous.printLocationType?.value !== 'COMPANY';
    if (isPrintedElsewhere)
      check.checkParameters = { ...previous, printLocationType: { value: 'COMPANY' } };
    if (!check.isUIDirty()) return;
    try {
      await this.utility.saveCheck(check, {
        m3HandlerId: checkDetailMessageAreaOf(check.payee),
        isOnCheck: true,
      });
    } catch (error) {
      // Restores the print settings, because the user didn't ask to print the check later.
      check.checkParameters = previous;
      throw error;
    }
  }

  private async printCheck() {
    const { check, state } = this;
    const { selectedPayPeriod: payPeriod, key } = state;
    const id = check.getId();
    if (!payPeriod || !id) return;
    await inject(PrintCheckService).createClientSiteChecks([id], key.clientId);
    const document = await inject(OnsiteChecksPDFService).loadCompanyOnsiteCheckPDF(
      check.alternateID ?? '',
      printDateOf(check.printCheckDate),
      payPeriod,
      userInfo().guid,
      key.clientId,
    );
    checkDetailAnalytics.receivePrint();
    await this.open(document);
  }

  /** Opens the document. The check counts as printed only after that. */
  async open(document: OpenDocumentCallback): Promise<void> {
    const { check } = this;
    try {
      await document();
    } catch {
      this.document = document;
      return;
    }
    runInAction(() => {
      this.document = undefined;
      this.updateLock();
      check.markPrinted();
    });
    checkDetailAnalytics.endPrinting();
    PayrollState.EVENTS.CHECK_PRINT_STATUS_CHANGED.onNext({ success: true });
  }
}
