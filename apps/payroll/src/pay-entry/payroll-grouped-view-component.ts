import { inject } from '@vandrel/framework/injector';
import { INotificationService } from '@vandrel/framework/notifications';
import { M3Service } from '@vandrel/framework/server-messages';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { delay } from 'es-toolkit';
import { action, actionBound, computed, makeObservable, observableRef, reaction, runInAction, when } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import type { ChecksItem } from '../model/checks-item';
import type { SaveOutcome } from '../services/check-processing-queue';
import { PayrollAnalytics } from '../services/payroll-analytics';
import { PayrollGroupTotalsHelper } from '../services/payroll-group-totals-helper';
import { hasOnsiteChecks } from '../services/products';
import { EarningLayouts } from '../state/earning-layouts';
import type { Section } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { ChecksInSight } from './checks-in-sight';
import { PayeeSections } from './payee-sections';
import { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import { tellOfUnflaggedChecks } from './unflagged-checks';

/** Milliseconds that the review waits to hear whether there is something to say before it. */
const PATIENCE = 5000;

/** The layout that shows everybody who is paid, in sections by how they are paid. */
export class PayrollGroupedViewComponent extends PayrollEntryViewComponentMixin {
  readonly sections = new PayeeSections();
  readonly inSight = new ChecksInSight();
  /** The payee whose checks are open. */
  selectedPayee: ChecksItem | undefined = undefined;
  /** The payee that the view is to scroll to and focus. If the user has not asked for it, not while they are typing. */
  wanted: { readonly item: ChecksItem; readonly isAsked: boolean } | undefined = undefined;
  private telling: Promise<void> | undefined;

  constructor(
    private readonly layouts = inject(EarningLayouts),
    private readonly analytics = inject(PayrollAnalytics),
  ) {
    super();
    makeObservable(this, {
      selectedPayee: observableRef,
      wanted: observableRef,
      needingAttention: computed,
      paidCount: computed,
      select: actionBound,
      closeEditor: action,
      reveal: action,
    });
  }

  override connect(): (() => void)[] {
    this.analytics.payEntryOpened();
    void this.updateGroupTotals();
    this.applyOverrideLayout();
    return [
      ...super.connect(),
      ...this.sections.connect(),
      this.inSight.end,
      PayrollState.EVENTS.SECTION_LAYOUT_CHANGED.subscribe((section) => this._handleLayoutChangedEvent(section)).dispose,
      when(() => this.inSight.isReady, this.checksLoaded),
      reaction(() => this.checkUtility.lastOutcome, this.leadToRefused),
    ];
  }

  /** Before the review unsaved pay is settled, and said what there is to say about the checks. If the service is too slow, it is said at the review. */
  readonly tellFirst = async (): Promise<void> => {
    await this.checkUtility.navigateCheck();
    await Promise.race([this.tell(), delay(PATIENCE)]);
    await inject(INotificationService).showUnasked();
  };
  private tell(): Promise<void> {
    this.telling ??= tellOfUnflaggedChecks();
    return this.telling;
  }

  /** Fetches the present totals: others may have changed the payroll since it was opened. */
  private async updateGroupTotals(): Promise<void> {
    const { client, selectedPayPeriod, savedTotals } = this.payrollState;
    const request = { clientAcctNbr: client!.displayId, payPeriodId: selectedPayPeriod!.primaryId, refreshTotals: true, payType: 'ALL' };
    const totals = await inject(PayrollGroupTotalsHelper).loadGroupTotals(request);
    // A save has brought newer ones, or another payroll is open.
    if (totals.isError || this.payrollState.savedTotals !== savedTotals) return;
    runInAction(() => {
      this.payrollState.savedTotals = totals;
    });
    const { GROUP_TOTALS_ACTION_INITIAL, GRID_LAYOUT_GROUPED } = PayrollApplicationConstants;
    this.analytics.setGroupTotalsLoadComplete(GROUP_TOTALS_ACTION_INITIAL, totals.checkCount, GRID_LAYOUT_GROUPED);
  }

  private readonly checksLoaded = () => {
    void this.tell();
    const { analytics, payrollState: state, payEntryStateManager: entry } = this;
    analytics.countPayees(this.payees);
    analytics.payEntryReady({
      ...analytics.counts,
      93: entry.payPeriodTotals.checkCount,
      116: state.selectedPayPeriod!.checkDate.day,
      168: PayrollApplicationConstants.GRID_LAYOUT_GROUPED,
      workerCount: entry.getTotalWorkerCount(),
      payComponentCount: this.layouts.clientPayComponents.length,
      organizationCount: state.clientPayrollData?.clientOrganizations.length,
      hasLineDates: state.payrollPreferences.line_dates,
      hasOnsiteChecks: hasOnsiteChecks(),
      startedWith: state.selectedStartPayrollOption,
      origin: state._originOfStartPayrollView,
    });
  };

  protected get payees(): readonly ChecksItem[] {
    return this.payrollState.payeeList;
  }
  /** How many payees get something. */
  get paidCount(): number {
    return this.payees.filter((item) => item.totals.checkCount > 0).length;
  }
  /** From the top down. */
  get needingAttention(): readonly ChecksItem[] {
    return this.sections.everybody.filter((item) => item.needsAttention);
  }
  /** Somebody else has changed the payroll: nothing is unsaved here, and still the service has other totals. */
  get isOutdated(): boolean {
    const isBusy = this.payrollState.checksAreDirty() || this.checkUtility.checkProcessingQueue.isCheckProcessing;
    return !isBusy && !this.payEntryStateManager.areTotalsConfirmed;
  }

  select(item: ChecksItem | undefined) {
    this.selectedPayee = item;
    this.checkDetail.selectCheck(item?.checks?.[0]);
  }
  closeEditor() {
    this.selectedPayee = undefined;
  }

  /** From the last field of one payee to the next payee or, with -1, from the first field to the one before. */
  selectNext(item: ChecksItem, step: 1 | -1) {
    const { payees } = this.sections;
    this.reveal(payees[payees.indexOf(item) + step]);
  }

  /** Also when the checks were saved on the way out. A drawer over the list tells by itself what was refused. */
  private readonly leadToRefused = (outcome: SaveOutcome | undefined) => {
    if (outcome?.refused.length && !outcome.failure && !this.hideGridSaveBtn) this.reveal(this.needingAttention[0], false);
  };

  /** Has the view scroll to a payee. The view calls it without one when it is there. */
  reveal(item: ChecksItem | undefined, isAsked = true) {
    if (item && !this.sections.payees.includes(item)) this.sections.filterWorkers('');
    this.wanted = item && { item, isAsked };
  }
  /** Goes through `needingAttention`, from the last to the first again. */
  revealNext() {
    const all = this.needingAttention;
    this.reveal(all[(all.indexOf(this.selectedPayee!) + 1) % all.length]);
  }

  async refresh(areaId: string = this.M3_HANDLER_ID): Promise<void> {
    await this.payEntryStateManager.reload().catch(inject(M3Service).createDefaultHandler(areaId));
  }
  protected refreshAfterPayAll(): Promise<void> {
    return this.refresh(PayrollApplicationConstants.PAYALL_GROUPVIEW_REFRESH_M3_HANDLER_ID);
  }

  /** Shows the layout that an import has made for this payroll, in all sections. */
  private applyOverrideLayout() {
    const { overrideLayoutId } = this.payrollState;
    if (!overrideLayoutId || !inject(FeatureSwitchService).isActive('PAYROLL_ITT_APPLY_CUSTOM_FILTER_AND_LAYOUT')) return;
    this.layouts.setSelectedLayout(overrideLayoutId);
    this.offerEarnings(this.payees);
  }
  /** The user has chosen another layout for a section, which ends the one that an import has made. */
  private _handleLayoutChangedEvent(section: string) {
    runInAction(() => {
      this.payrollState.overrideLayoutId = undefined;
    });
    this.offerEarnings(this.payEntryStateManager.workers[section as Section]);
  }
  private offerEarnings(items: readonly ChecksItem[]) {
    runInAction(() => {
      for (const check of items.flatMap((item) => item.checks ?? [])) this.layouts.addLayoutEarnings(check);
    });
  }
}
