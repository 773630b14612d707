import type { PayPeriod, PayrollHold } from '@vandrel/payroll/records';
import { uniqBy } from 'es-toolkit';
import type { Key } from './texts/en';

export const WIRE_TRANSFER = 'WIRE_TRANSFER';
export const SINGLE_PAYROLL_HOLD = 'SINGLE_PAYROLL_HOLD';
export const MULTI_PAYROLL_HOLD = 'MULTI_PAYROLL_HOLD';
export const TIME_HOLD = 'TIME_HOLD';
export type BannerCase =
  | typeof WIRE_TRANSFER
  | typeof SINGLE_PAYROLL_HOLD
  | typeof MULTI_PAYROLL_HOLD
  | typeof TIME_HOLD
  | '';

interface BannerFacts {
  needsWireTransfer: boolean;
  holds: readonly PayrollHold[];
  /** Undefined after a refused submission, because a time delay doesn't matter then. */
  payPeriod: Pick<PayPeriod, 'timeDelayHold' | 'hasTimeDelay'> | undefined;
}

/**
 * Returns the most important reason for a delayed payment: first missing money, then holds, then a
 * time delay.
 */
export function submitBannerCase({ needsWireTransfer, holds, payPeriod }: BannerFacts): BannerCase {
  if (needsWireTransfer) return WIRE_TRANSFER;
  const reasons = uniqBy(holds, ({ message }) => message).length;
  if (reasons > 0) return reasons === 1 ? SINGLE_PAYROLL_HOLD : MULTI_PAYROLL_HOLD;
  return payPeriod?.timeDelayHold || payPeriod?.hasTimeDelay ? TIME_HOLD : '';
}

interface BannerTexts {
  header: Key;
  /** Missing if the text comes with the payroll. */
  body?: Key;
}

/** The banner texts by case. Some cases are the service's names for other holds. */
export const bannerTexts: Readonly<Record<string, BannerTexts>> = {
  [WIRE_TRANSFER]: { header: 'payroll.review.payrollSubmitWireTransferHeader' },
  [SINGLE_PAYROLL_HOLD]: { header: 'payroll.review.payrollSubmitHoldTitle' },
  [MULTI_PAYROLL_HOLD]: {
    header: 'payroll.review.multiHoldTitle',
    body: 'payroll.review.multiHoldMessage',
  },
  [TIME_HOLD]: {
    header: 'payroll.review.payrollSubmitReleasedHeader',
    body: 'payroll.review.payrollSubmitReleasedBodyLine1',
  },
  HOLD_CATEGORY_ONE: {
    header: 'payroll.review.payrollSubmitHoldHeader',
    body: 'payroll.review.payrollSubmitContactRepresentative',
  },
  HOLD_CATEGORY_TWO: {
    header: 'payroll.review.payrollSubmitReviewingheader',
    body: 'payroll.review.payrollSubmitReviewingBody',
  },
  MULTI_ONLINE_BANKING_HOLD: {
    header: 'payroll.review.payrollSubmitReviewingheader',
    body: 'payroll.review.payrollSubmitBankChangesBody',
  },
  HOLD_CATEGORY_THREE: {
    header: 'payroll.review.payrollSubmitSuccessChecking',
    body: 'payroll.review.payrollSubmitCheckingBody',
  },
  HOLD_CATEGORY_TEN: {
    header: 'payroll.review.payrollSubmitSuccessMultiPayPeriodHoldHeader',
    body: 'payroll.review.payrollSubmitSuccessMultiPayPeriodHoldBody',
  },
  MULTI_REPORTING_HOLD: {
    header: 'payroll.review.payrollSubmitSuccessChecking',
    body: 'payroll.review.payrollSubmitSuccessMultiReportingBody1',
  },
  BACKDATED_HOLD: {
    header: 'payroll.review.payrollSubmitBackDatedHeader',
    body: 'payroll.review.payrollSubmitBackDatedBody2',
  },
  PQA_HOLD: {
    header: 'payroll.review.payrollSubmitQuarterPayrollHeader',
    body: 'payroll.review.payrollSubmitQuarterPayrollBody',
  },
};
