import { inject } from '@vandrel/framework/injector';
import { PayrollState } from '../state/payroll-state';

/** Product codes, as subscriptions have them. */
const BASIC_PAYROLL_PRODUCT_ID = 'PAYROLL';
export const VARLONE_PRODUCT_ID = 'VARLONE';
const KDS_BUNDLE_ID = 'KDS_BUNDLE';
export const KDS_PRODUCT_ID = 'KDS';
export const SOLVETTA_PRODUCT_ID = 'SOLVETTA';

const SHORTFALL_PRODUCT_CONFIG_ID = 2031;
const PRE_CHECK_PRODUCT_CONFIG_ID = 2041;
const ONSITE_CHECKS_PRODUCT_CONFIG_ID = 2051;
const BLANK_STOCK_PRODUCT_CONFIG_ID = 2052;
const PRE_PRINTED_STOCK_PRODUCT_CONFIG_ID = 2053;

const isConfigured = (option: number) =>
  inject(PayrollState).clientPayrollData?.clientPayrollProducts.some(({ configurationOptions }) => configurationOptions.includes(option)) ??
  false;

/** Whether the firm keeps track of deductions for which the pay was not enough. */
export const hasShortFallsProduct = (): boolean =>
  isConfigured(SHORTFALL_PRODUCT_CONFIG_ID) &&
  inject(PayrollState).clientHasProduct([BASIC_PAYROLL_PRODUCT_ID, VARLONE_PRODUCT_ID, KDS_BUNDLE_ID, KDS_PRODUCT_ID]);

/** Whether people may be shown their checks before they are paid. */
export const isConfiguredForVandrelPreCheck = (): boolean => isConfigured(PRE_CHECK_PRODUCT_CONFIG_ID);

/** Whether the company prints checks itself, once a payroll has been processed. */
export const hasOnsiteChecks = (): boolean => isConfigured(ONSITE_CHECKS_PRODUCT_CONFIG_ID);
/** Whether it may print single checks before that, on blank paper or on printed forms. */
export const printsBeforeProcessing = (): boolean =>
  isConfigured(BLANK_STOCK_PRODUCT_CONFIG_ID) || isConfigured(PRE_PRINTED_STOCK_PRODUCT_CONFIG_ID);
