import { isSwitchedOn } from '@vandrel/framework/switches';

const names = {
  isWireTransferChangeActive: 'PAYROLL_WIRE_TRANSFER_CHANGE',
  isPremiumProcessingDeadlinesActive: 'PAYROLL_PREMIUM_PROCESSING_DEADLINES',
  isNationalAccountsCodeCheckActive: 'PAYROLL_NATIONAL_ACCOUNTS_CODE_CHECK',
  ddVerificationMsgToggle: 'PAYROLL_DIRECT_DEPOSIT_VERIFICATION_MESSAGE',
  isPreCheckActive: 'PAYROLL_PRE_CHECK_ADMIN_PUSH_NOTIFICATION',
  isFundingReportActive: 'PAYROLL_WEC0204546_PAYROLL_FUNDING_PREPROCESSING_REPORTS',
  isClientOfReviewReported: 'PAYROLL_ZOM0204696_CANNOT_READ_PROPERTIES_DISPLAYID',
  isClientOfReportReported: 'PAYROLL_GA_FIX_DIMENSION178',
} as const;

/**
 * True if a feature of the review is switched on. Check it at each use, because switches can
 * change.
 */
export const isReviewFeatureOn = (name: keyof typeof names): boolean => isSwitchedOn(names[name]);
