import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { EventingService } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import type { GlobalState } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { Place } from '@vandrel/framework/place';
import type { PaymentMethod } from '@vandrel/payroll/records';
import { isEqual } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../../constants';
import type { PayrollKey } from '../../data/payroll-data-service';
import { RestQuickPaymentsEligibilityService } from '../../data/review-services';
import { PayrollAnalytics } from '../../services/payroll-analytics';
import { PayrollState } from '../../state/payroll-state';
import { SinglePayrollInitializeManager } from '../../state/single-payroll-initialize-manager';
import type { QuickPaymentOptionsContext } from '../drawer-contexts';
import { ACH, isAllowed, methodOf, optionsOf, RTP, SDACH } from './payment-methods';

export const quickPaymentErrors = 'quick-paymentOption-drawer-error';
const guard = 'vandrel.app.payroll.quickPaymentOptions';
/** After so many failures in a row no further try is offered. */
const maxFailures = 3;

/** The drawer that compares the ways to pay: which are possible, and how many people's banks take the fastest. */
export class QuickPaymentOptionsController {
  quickPaymentOptions = optionsOf(ACH);
  private quickPaymentOptionsBackup = this.quickPaymentOptions;
  isRtpEligible = true;
  isSdaEligible = true;
  isEligibilityDataLoading = true;
  fpaRtpEligibleWorkerCount: number | null = null;
  fpaTotalWorkerCount: number | null = null;
  isRtpWorkerEligibilityDataLoading = false;
  /** In a row. */
  rtpEligibilityCallFailCount = 0;
  readonly drawer = new DrawerBase<QuickPaymentOptionsContext>({ forms: guard });
  private readonly checks = latest();
  private readonly counts = latest();

  constructor(
    private readonly state = inject(PayrollState),
    private readonly access = inject(SinglePayrollInitializeManager),
    private readonly service = inject(RestQuickPaymentsEligibilityService),
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: this.init, load: this.load });
    return [inject(FormManager).registerGuard(guard, { isDirty: () => this.isDirty }), this.checks.end, this.counts.end];
  }

  get isDirty(): boolean {
    return !isEqual(this.quickPaymentOptions, this.quickPaymentOptionsBackup);
  }
  get selection(): PaymentMethod {
    return methodOf(this.quickPaymentOptions);
  }
  /** Opened from the dashboard, it brings company and pay period with it. */
  get isIntelligentPayrollTileActive(): boolean {
    return this.drawer.context?.payPeriodId !== undefined;
  }
  isClosed(method: PaymentMethod): boolean {
    const { isRtpDisabled, isSdachDisabled } = this.drawer.context ?? {};
    if (method === ACH) return false;
    return method === RTP ? Boolean(isRtpDisabled) || !this.isRtpEligible : Boolean(isSdachDisabled) || !this.isSdaEligible;
  }
  get displayRTPEligibilityData(): boolean {
    return (this.fpaTotalWorkerCount ?? 0) > 0;
  }
  get canRetryCount(): boolean {
    return this.rtpEligibilityCallFailCount < maxFailures;
  }

  choose(method: PaymentMethod): void {
    this.quickPaymentOptions = optionsOf(method);
  }

  /** Which of the faster ways are possible. For users without access to payroll, none: then the service is not asked. */
  async load(): Promise<void> {
    void this.getFPAWorkersEligibilityCount();
    this.isEligibilityDataLoading = true;
    try {
      const answers = await this.checks.take(Promise.all([this.checkRtpEligibility(), this.checkSdaEligibility()]));
      if (answers === OVERTAKEN) return;
      runInAction(() => {
        [this.isRtpEligible, this.isSdaEligible] = answers;
      });
    } catch (error) {
      inject(ErrorHandler).createErrorHandler(quickPaymentErrors)(error);
    }
    runInAction(() => {
      this.isEligibilityDataLoading = false;
    });
  }

  async checkRtpEligibility(): Promise<boolean> {
    const key = await this.keyIfPermitted();
    return key !== undefined && isAllowed((await this.service.getRtpEligibility(key.clientId, key.payPeriodId, true)).data.data);
  }
  async checkSdaEligibility(): Promise<boolean> {
    const key = await this.keyIfPermitted();
    return key !== undefined && isAllowed((await this.service.getSdachEligibility(key.clientId, key.payPeriodId, true)).data.data);
  }

  async getFPAWorkersEligibilityCount(): Promise<void> {
    const { clientId, payPeriodId } = this.key;
    const { guid } = this.state.clientHelper.userInfoHelper.getUserInfo();
    this.setCounts(null, null);
    this.isRtpWorkerEligibilityDataLoading = true;
    const isForPayPeriod = !this.isIntelligentPayrollTileActive;
    const answer = await this.counts.take(
      this.service.getFPAWorkersEligibilityCount(clientId, guid, payPeriodId, isForPayPeriod).catch(() => undefined),
    );
    if (answer === OVERTAKEN) return;
    const counts = answer?.data.data;
    runInAction(() => {
      this.isRtpWorkerEligibilityDataLoading = false;
      this.rtpEligibilityCallFailCount = counts ? 0 : this.rtpEligibilityCallFailCount + 1;
    });
    if (counts) this.setCounts(counts.rtpEligibleWorkerCount, counts.totalWorkerCount);
  }

  applyQuickPaymentOptions(): void {
    this.quickPaymentOptionsBackup = { ...this.quickPaymentOptions };
    const { PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE } = PayrollApplicationConstants;
    void inject(EventingService).announce(
      'Passing from QuickPaymentOptionsDrawer',
      PAYROLL_QUICK_PAYMENT_OPTIONS_TOGGLE,
      this.quickPaymentOptions,
    );
    const analytics = inject(PayrollAnalytics);
    const { isRtpDisabled = false, isSdachDisabled = false, defaultPaymentOptionForGA } = this.drawer.context ?? {};
    // With both flags set, same-day payment is reported.
    const reported = this.quickPaymentOptions.sdachFlag ? SDACH : this.selection;
    analytics.selectQuickPaymentOption('Drawer', { isRtpDisabled, isSdachDisabled, defaultPaymentOptionForGA }, reported);
    analytics.applyQuickPaymentOptions(`Eligible: ${this.fpaRtpEligibleWorkerCount} of ${this.fpaTotalWorkerCount}`);
    void this.drawer.goBack();
  }

  private init(_state: GlobalState, context?: QuickPaymentOptionsContext) {
    this.quickPaymentOptions = optionsOf(context?.quickpaymentSelection ?? ACH);
    this.quickPaymentOptionsBackup = this.quickPaymentOptions;
  }

  private get key(): PayrollKey {
    const { clientId = this.state.key.clientId, payPeriodId = this.state.key.payPeriodId } = this.drawer.context ?? {};
    return { clientId, payPeriodId };
  }
  private async keyIfPermitted(): Promise<PayrollKey | undefined> {
    await this.access.lookupPayrollAccess();
    return this.access.userHasPayroll ? this.key : undefined;
  }
  private setCounts(eligible: number | null, total: number | null) {
    this.fpaRtpEligibleWorkerCount = eligible;
    this.fpaTotalWorkerCount = total;
  }
}
