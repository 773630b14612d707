import { DataError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { reaction } from 'mobx';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import {
  type BannerCase,
  bannerTexts,
  MULTI_PAYROLL_HOLD,
  SINGLE_PAYROLL_HOLD,
  submitBannerCase,
  TIME_HOLD,
  WIRE_TRANSFER,
} from './banner-cases';
import { reviewAnalytics } from './review-analytics';
import { ReviewPayrollStateManager } from './review-payroll-state-manager';
import { isReviewFeatureOn } from './review-switches';
import type { ReviewedPayroll } from './reviewed-payroll';
import { WireThresholdDrawerMessageHelper } from './wire-messages';

/** The banner that shows what delays the payment, before and after the submission. */
export class SubmitBanner {
  private readonly review = inject(ReviewPayrollStateManager);
  private readonly locale = inject(LocaleService);
  private readonly wire = inject(WireThresholdDrawerMessageHelper);

  constructor(
    private readonly payroll: ReviewedPayroll,
    private readonly page: { readonly refusal: string | undefined },
  ) {
    observed(this);
  }

  connect() {
    return [
      reaction(() => this.getSubmitBannerCase, this.report, { fireImmediately: true }),
      reaction(() => this.review.payrollState.selectedPayPeriod, this.logHoldWithoutReason, {
        fireImmediately: true,
      }),
    ];
  }

  get getSubmitBannerCase(): BannerCase {
    const { payrollHolds: holds, payrollState } = this.review;
    const hasFailed = this.page.refusal !== undefined && !this.review.isSubmitSuccessful();
    const payPeriod = hasFailed ? undefined : payrollState.selectedPayPeriod;
    return submitBannerCase({
      needsWireTransfer: this.review.needWireTransfer(),
      holds,
      payPeriod,
    });
  }
  /**
   * True if something must happen before the payment. A time delay doesn't count, because it ends
   * by itself.
   */
  get isHeld(): boolean {
    const name = this.getSubmitBannerCase;
    return name !== '' && name !== TIME_HOLD;
  }
  get getPayrollSubmitSuccessHeader(): string {
    const name = this.getSubmitBannerCase;
    if (name === WIRE_TRANSFER && isReviewFeatureOn('isWireTransferChangeActive'))
      return this.locale.text('payroll.review.wireTransferHoldHeader');
    return name && this.locale.text(bannerTexts[name]!.header);
  }
  get getPayrollSubmitSuccessBody1(): string {
    const name = this.getSubmitBannerCase;
    if (name === WIRE_TRANSFER) return this.getWireHoldMessage();
    if (name === SINGLE_PAYROLL_HOLD) return this.review.payrollHolds[0]!.message ?? '';
    return name && this.locale.text(bannerTexts[name]!.body ?? '');
  }

  onViewPayrollDetails(): Promise<void> {
    const { payrollState, payrollHolds: holds } = this.review;
    return inject(PayrollDrawerHelper).openPayrollDetailsDrawer({
      holds,
      payPeriod: {
        checkDate: this.payroll.checkDay,
        name: payrollState.selectedPayPeriod?.description ?? '',
      },
      clientInfo: { companyId: this.payroll.key.clientId, companyName: this.payroll.companyName },
    });
  }
  openWireThresholdDrawer(): Promise<void> {
    const isTransferKnown =
      this.review.isSubmitSuccessful() || isReviewFeatureOn('isWireTransferChangeActive');
    return inject(PayrollDrawerHelper).openWireThresholdDrawer(
      isTransferKnown ? this.review.wireTransfer : undefined,
    );
  }

  private getWireHoldMessage(): string {
    const generalText = this.locale.text('payroll.review.wireTransferHoldMessage');
    if (isReviewFeatureOn('isWireTransferChangeActive')) return generalText;
    try {
      return this.wire.mapWireTransferMessageForQuickPayroll(this.review.wireTransfer);
    } catch {
      // The error is already logged. The transfer is needed even if its kind is unknown, so a
      // general text is used.
      return generalText;
    }
  }

  /** Sends one analytics event for each case that is shown. */
  private report(name: BannerCase) {
    if (!name) return;
    const { payrollHolds, payrollState } = this.review;
    const linkText =
      name === MULTI_PAYROLL_HOLD ? this.locale.text('payroll.review.viewPayrollDetails') : '';
    const isDelayedByHolds = name !== WIRE_TRANSFER && name !== TIME_HOLD;
    const { holds, payPeriodHolds = [] } = payrollState.selectedPayPeriod ?? {};
    // Both lists have the same order. Unknown holds have the id -1.
    const unknownHoldTypes = payrollHolds.flatMap(({ id }, index) =>
      isDelayedByHolds && Number(id) === -1 ? [(holds ?? payPeriodHolds)[index]?.holdTypeId] : [],
    );
    const hasUnknownHolds = unknownHoldTypes.length > 0;
    reviewAnalytics.showHold(
      name === TIME_HOLD ? SINGLE_PAYROLL_HOLD : name,
      this.getPayrollSubmitSuccessHeader,
      this.getPayrollSubmitSuccessBody1 + linkText,
      hasUnknownHolds ? `Unknown Hold (${unknownHoldTypes.length})` : undefined,
      hasUnknownHolds ? unknownHoldTypes.join(', ') : undefined,
    );
  }

  /** Logs a payroll that is on hold without a reason, so that it can be investigated. */
  private logHoldWithoutReason(payPeriod = this.review.payrollState.selectedPayPeriod) {
    if (payPeriod?.holdDescriptions?.length !== 0) return;
    if (payPeriod.holdMessageDisplayCategory === 'HOLD_CATEGORY_ONE') return;
    const text =
      'ReviewPayrollViewController::getSubmitBannerCase - HoldDescriptions is empty for payPeriod pk: ';
    Tracker.errors.log(new DataError(text + this.payroll.key.payPeriodId, { severity: 'NONE' }));
  }
}
